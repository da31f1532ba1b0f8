/*
 * Checks when the Aoi reports that markers enter or leave the surroundings of a watcher. Two tests
 * drive it from Lua: Prepare registers callbacks and one watcher, and After runs a script, steps
 * the game and returns the new reports. The third applies random changes both to an Aoi and to
 * PlainAoi, a simple reference, and expects identical reports in identical order. Changes take
 * effect in a pass, made by a game step or by OnUpdate.
 */
using System.Numerics;
using Actor.Tests;
using Client.World;

namespace World.Tests;

public class AoiTests
{
    static void Prepare(ModelGame game)
    {
        game.TakeOver();
        // Reports are registered for type 2 only. The watcher has type 1 and id -3 and stands at
        // 0, 0. The global onEnter is nil until a test defines it.
        game.Run("""
            aoi = Aoi.GetInstance()
            aoi:SetEnable(true)
            aoi:RegisterEnterCallBack(2, function(type, id) hear('enter', id) if onEnter then onEnter(id) end end)
            aoi:RegisterLeaveCallBack(2, function(type, id) hear('leave', id) end)
            role = aoi:AddEntity(true, 1, -3, 0, 0)
            """);
    }

    static string After(ModelGame game, string script)
    {
        game.Run(script);
        game.Step();
        return string.Join(' ', game.Heard);
    }

    [Fact]
    public void Scripts_are_notified_of_markers_that_enter_and_leave() => Meadow.Play(static game =>
    {
        Prepare(game);
        // The key is type * 10000000 + id, here 10000000 - 3.
        Assert.Equal(9999997, game.Eval<int>("role"));
        // Only the marker at 19.9 enters: a distance of exactly 20 is not yet inside.
        Assert.Equal("enter,1", After(game, "for id, x in ipairs { 19.9, 20, 31.7 } do aoi:AddEntity(false, 2, id, x, 0) end"));
        // The id wraps to 1, so this is the key of marker 1. Marker 1 stays where it was, or it
        // would be reported as leaving below.
        Assert.Equal(20000001, game.Eval<int>("aoi:AddEntity(true, 2, 10000001, 900, 0)"));
        Assert.Equal("enter,2", After(game, "aoi:EntityUpdate(role, 1, 0)"));
        // From -10 the first two markers are 29.9 and 30 away, too far to enter but not far enough
        // to leave.
        Assert.Equal("", After(game, "aoi:EntityUpdate(role, -10, 0)"));
        Assert.Equal("", After(game, "aoi:SetEnable(false) aoi:EntityUpdate(role, -11, 0)"));
        // The move to -11 made the distances 30.9 and 31. It was stored while disabled and is
        // noticed now.
        Assert.Equal("leave,1 leave,2", After(game, "aoi:SetEnable(true)"));
        // The hot list comes first, from its end.
        Assert.Equal("enter,2 enter,1 enter,3", After(game, "aoi:SetRadis(2, -1, 5) aoi:SetRadis(2, 50, 60)"));
        // A watcher that is removed and added within one frame starts with no memory: all three
        // enter again and none leaves.
        Assert.Equal("enter,1 enter,2 enter,3", After(game, "aoi:DelEntity(1, -3) aoi:AddEntity(true, 1, -3, 0, 0)"));
        Assert.False(game.Eval<bool>("pcall(aoi.SetRadis, aoi, 15, 5, 8)"));
        Assert.Equal("", After(game, "aoi:ClearAll() aoi:AddEntity(true, 1, 1, 0, 0)"));
    });

    [Fact]
    public void A_callback_may_change_the_entities() => Meadow.Play(static game =>
    {
        Prepare(game);
        // While 1 is reported, 2 is deleted and must not be reported any more. Marker 4 comes into
        // reach but has to wait for the next pass, and the nested OnUpdate reports nothing.
        Assert.Equal("enter,1 enter,3", After(game, """
            for id = 1, 3 do aoi:AddEntity(false, 2, id, id, 0) end
            function onEnter(id)
                if id == 1 then aoi:DelEntity(2, 2) aoi:EntityUpdate(aoi:AddEntity(false, 2, 4, 900, 0), 4, 0) aoi:OnUpdate() end
                if id == 4 then aoi:ClearAll() end
            end
            """));
        // Marker 4 is reported now and clears everything, so 5 is dropped though it was in reach.
        Assert.Equal("enter,4", After(game, "aoi:AddEntity(false, 2, 5, 5, 0)"));
        // The report of 6 deletes the watcher, so 7 has nobody left to enter for.
        Assert.Equal("enter,6", After(game, """
            aoi:AddEntity(true, 1, -3, 0, 0)
            for id = 6, 7 do aoi:AddEntity(false, 2, id, id, 0) end
            function onEnter() aoi:DelEntity(1, -3) end
            """));
    });

    [Theory(DisableParallelization = true)]
    [InlineData(1, 1)]
    [InlineData(2, 8)]
    [InlineData(3, 40)]
    public void The_callbacks_match_the_all_pairs_reference(int seed, int watchers)
    {
        const int Entities = 400, Side = 400;
        int[] types = [2, 3, 5, 20];
        var random = new Random(seed);
        List<string> expected = [], heard = [];
        var plain = new PlainAoi(expected);
        var aoi = new Aoi();
        aoi.SetEnable(true);
        foreach (int type in types)
        {
            aoi.RegisterEnterCallBackDelegate(type, (type, id) => heard.Add($"enter {type} {id}"));
            aoi.RegisterLeaveCallBackDelegate(type, (type, id) => heard.Add($"leave {type} {id}"));
        }
        // Coordinates are multiples of one half, which a float holds exactly, so rounding does not
        // blur the edges of the radii.
        Vector2 Within(int side) => new(random.Next(-side, side + 1) / 2f, random.Next(-side, side + 1) / 2f);
        Vector2[] places = [.. Enumerable.Range(0, Entities).Select(_ => Within(Side))];

        for (int frame = 0; frame < 1500; frame++)
        {
            for (int change = 0; change < 25; change++)
            {
                // Five of the 25 changes go to the first ids, the initial watchers, to keep them
                // busy. The type follows from the id: id 5 has type 3 and key 30000005.
                int id = random.Next(change < 5 ? watchers : Entities), type = types[id % types.Length], key = type * 10000000 + id;
                // Of 1,000 draws 150 add, 15 remove, 20 change the role, one sets radii and the
                // rest move. Adding a present entity or moving an absent one happens too, and must
                // have the same effect on both sides.
                switch (random.Next(1000))
                {
                    case < 150:
                        aoi.AddEntity(id < watchers, type, id, places[id].X, places[id].Y);
                        plain.Add(id < watchers, type, id, places[id]);
                        break;
                    case < 165:
                        aoi.DelEntity(type, id);
                        plain.Remove(type, id);
                        break;
                    case < 185:
                        bool watches = id < watchers * 2 && random.Next(3) > 0;
                        aoi.ChangeType(key, watches);
                        plain.ChangeRole(type, id, watches);
                        break;
                    // Type 20 takes no radii of its own, so for it this draw falls through to a
                    // move.
                    case 185 when type < 15:
                        int enter = random.Next(8, 60);
                        aoi.SetRadis(type, enter, enter + 5);
                        plain.SetRadii(type, enter, enter + 5);
                        break;
                    default:
                        // A step is at most 8 units along each axis, and the field ends at 200 in
                        // each direction.
                        places[id] = Vector2.Clamp(places[id] + Within(16), new(-Side / 2), new(Side / 2));
                        aoi.EntityUpdate(key, places[id].X, places[id].Y);
                        plain.MoveTo(type, id, places[id]);
                        break;
                }
            }
            aoi.OnUpdate();
            plain.Pass();
        }
        Assert.Equal(expected, heard);
        // Two empty lists would be equal too, so a minimum of callbacks proves that the run tested
        // something.
        Assert.True(heard.Count > 1000, $"only {heard.Count} callbacks");
    }
}
