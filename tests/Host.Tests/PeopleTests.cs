/*
 * Plays the sample and checks its figures: their gait, clothes, names, blows, and what they do
 * when messages of other players arrive. Tests pack the game and run a static job, which drives it
 * through Player and short Lua calls and reads the result from the model and scene objects. The
 * multiplayer jobs start a GameServer, put its address into the script's table before going to
 * town, and push messages built by Walk. Scripts and messages use map coordinates whose y is the
 * negated Z of the scene, which PlaceOf converts.
 */
using System.Numerics;
using System.Text;
using Client.Actor;
using Client.Core;
using Client.Fx;
using Client.GameUI;
using Client.Toolkit;
using Client.World;
using EbonEngine;
using TestServer;
using static Host.Tests.FarBankTests;
using static Host.Tests.Player;

namespace Host.Tests;

/// <summary>The sample's hero, his wardrobe and his deer, the market's crowd, other players and the straw man.</summary>
public sealed class PeopleTests : IDisposable
{
    readonly PlayedGame game = new();

    /// <summary>
    /// Takes the server's address out of the script, so the game plays alone unless a job sets one.
    /// </summary>
    public PeopleTests() => game.Change("files/platform/platform.lua", "\"127.0.0.1:7100\"", "nil");

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Packs first, so the change made in the constructor is in the game that is played.
    /// </summary>
    string[] Play(Action<GameRun> job)
    {
        game.Pack();
        return game.Play(job);
    }

    [Fact]
    public void Feet_and_hooves_stand_still_while_they_touch_the_ground() => Play(Gaits);

    static void Gaits(GameRun run)
    {
        var player = InTown(run, "practice", west: 12);
        Assert.InRange(Sliding(Hero, "foot_l", restsAt: 0.1f, cells: 8), 0, 0.005f);
        player.Press("bank/ride");
        player.Until(static () => Mount is not null && Hero.GetCurrentAnimationName() == "ride", "he sits on the deer");
        // The dot product of two unit vectors is 1 when they are parallel, so the rider sits
        // upright on the deer's back, whichever way it leans.
        Assert.InRange(Vector3.Dot(Hero.GetUpDir(), Mount!.GetUpDir()), 0.99f, 1.01f);
        Assert.InRange(Sliding(Mount, "hoof_l", restsAt: 0.08f, cells: -14), 0, 0.005f);

        player.Press("bank/ride");
        Assert.Empty(Models(EntityType.Mount));

        // How far a foot slides in a frame while it is on the ground, during a straight run.
        float Sliding(ModelData model, string bone, float restsAt, int cells)
        {
            // The walker gets a path of a single point on the same row: 8 cells towards greater x
            // for the hero, 14 back for the deer.
            Lua($"local self = require('people.player').walker self:follow {{ {{ x = self.x + {cells}, y = self.y }} }}");
            // Half a second lets the figure get into its run before measuring starts.
            player.Wait(0.5);
            var moves = new List<float>();
            Vector3? last = null;
            // Forty frames are 1.25 seconds at 32 frames a second, enough for several steps.
            for (int frame = 0; frame < 40; frame++)
            {
                run.Stage.Step();
                var at = model.GetBoneByName(bone)!.Position;
                // The height is taken in the model's own space, so the ground's height does not
                // matter. Within 0.01 of the resting height, the foot counts as standing.
                bool stands = Math.Abs(model.GetTransform()!.ToLocalPoint(at).Y - restsAt) < 0.01f;
                // Only two standing frames in a row give a distance. A frame in the air clears the
                // last position, so the swing of the leg is never counted as sliding.
                if (stands && last is { } before) moves.Add(Vector3.Distance(before, at));
                last = stands ? at : null;
            }
            // Guards the average: fewer than 3 moves would prove little, and more than 20 of 40
            // frames would mean that the foot hardly leaves the ground.
            Assert.InRange(moves.Count, 3, 20);
            player.Wait(1);
            return moves.Average();
        }
    }

    /// <summary>
    /// The job reports the hero's vertex count before and after dressing. The second run starts
    /// without packing again, and its first count must equal the last of the first run, which shows
    /// that the outfit was kept.
    /// </summary>
    [Fact]
    public void The_wardrobe_dresses_the_avatar_and_the_hero_and_the_outfit_is_saved()
    {
        string[] reported = Play(Dress);
        Assert.NotEqual(reported[0], reported[1]);
        Assert.Equal(reported[1], game.Play(Dress)[0]);
    }

    static void Dress(GameRun run)
    {
        var player = InTown(run, "market");
        run.Report(Vertices(Hero));
        player.Press("bank/ride");

        // Closed before its model has arrived.
        Lua("require('windows.wardrobe'):open()");
        run.StepUntil(static () => Models(EntityType.OtherRole).Length == 1, "the avatar's model is asked for");
        Lua("require('windows.wardrobe'):close()");
        player.Press("bank/wardrobe");
        player.Await("wardrobe");
        // The pattern matches only a single model, so the one asked for by the wardrobe that was
        // closed early must not linger beside the new one.
        player.Until(static () => Models(EntityType.OtherRole) is [var only] && only.GetInstanceObj() is not null, "the avatar is there");
        var avatar = Models(EntityType.OtherRole).Single();

        var front = avatar.GetForwardDir();
        var grip = GameUIManager.instance!.camera!.WorldToScreen(Part("wardrobe/avatar").Transform.Position);
        run.Stage.Window.TouchDown(grip.X, grip.Y);
        // Six moves of 15 pixels drag the avatar by 90 pixels in all.
        for (int step = 1; step <= 6; step++)
        {
            player.Wait(0);
            run.Stage.Window.TouchMove(grip.X + 15 * step, grip.Y);
        }
        run.Stage.Window.TouchUp();
        player.Wait(0.1);
        var turned = avatar.GetForwardDir();
        // A dot product of 0.8 or less means a turn of at least about 37 degrees.
        Assert.InRange(Vector3.Dot(front, turned), -1, 0.8f);

        // Faster than the parts can load.
        Lua("require('rules.saved').outfit = '444'");
        player.Wait(0);
        Lua("require('rules.saved').outfit = '422'");
        player.Press("wardrobe/fox");
        // The fox turns 422 into 322, changing only the first digit. Waiting for busy_until to be
        // 0 as well makes sure that no part of the overtaken outfits is still being put on.
        player.Until(static () =>
            Lua("local self = require('people.player').walker return self.worn == '322' and self.busy_until == 0") is true, "he is dressed");
        player.Until(() => Vertices(avatar) == Vertices(Hero), "the avatar wears the same");
        run.Report(Vertices(Hero));
        // The changed sprite marks the fox as the chosen piece.
        Assert.Equal("stroke", Part("wardrobe/fox").Get<UIButton>()!.normalSprite);
        // New clothes must not turn the avatar back to the front.
        Assert.InRange(Vector3.Dot(turned, avatar.GetForwardDir()), 0.99f, 1.01f);
        Assert.True(Hero.GetTransform()!.IsChildOf(Mount!.GetTransform()!), "he has stayed in the saddle");

        player.Press("wardrobe/close");
        // Closing the wardrobe takes its avatar away; no other player is in this game.
        Assert.Empty(Models(EntityType.OtherRole));
    }

    [Fact]
    public void The_crowd_walks_greets_shows_its_names_and_exists_only_near_the_view() => Play(Market);

    static void Market(GameRun run)
    {
        HardWareQuality.canOpen = true;
        var player = InTown(run, "market");
        var crowd = Models(EntityType.NPC);
        Assert.InRange(crowd.Length, 12, 16);
        // Both shaders must occur in the crowd, and no third one.
        Assert.Equal(["J/Character/Lit", "Skelvo/Skelvo_Lit"], crowd.Select(static person => person.GetCurrentShaderName()).Distinct().Order());
        Assert.Contains("Merchant Qian", Names());
        player.Until(static () => NameLabels().Any(static label => label.finalAlpha > 0.5f), "a name can be read");
        Vector3[] places = [.. crowd.Select(static person => person.GetPosition())];
        player.Wait(12);
        // Index pairs each person with the place noted twelve seconds before; at least ten must
        // have moved, while a few may be standing.
        Assert.InRange(crowd.Index().Count(person => person.Item.GetPosition() != places[person.Index]), 10, 16);
        // The bubble and the wave must be seen in the same frame.
        player.Until(static () =>
            Part("signs/bubble").Active && Models(EntityType.NPC).Any(static person => person.GetCurrentAnimationName() == "wave"), "somebody greets");

        // The names have to change while the people are there, without entering the town again.
        Lua("require('words').speak 'zh' require('rules.saved').note_change()");
        player.Wait(0.1);
        Assert.Contains("钱掌柜", Names());

        // Far from the market at most four people may be left, and the merchant is not one of
        // them. Going back brings him again.
        Put(player, 78, 1);
        Assert.InRange(Models(EntityType.NPC).Length, 0, 4);
        Assert.DoesNotContain("钱掌柜", Names());
        Put(player, 40, 40);
        player.Until(static () => Names().Contains("钱掌柜"), "the merchant is back");
        // Leaving the town must remove both the people and their labels.
        Go(player, "landing");
        Assert.Empty(Models(EntityType.NPC));
        Assert.Empty(Names());
    }

    [Fact]
    public void Other_players_join_walk_ride_and_leave_through_the_server() => Play(Company);

    static void Company(GameRun run)
    {
        // Not declared with using, because the job itself ends this server later to break the
        // connection.
        var server = new GameServer();
        var player = new Player(run);
        Lua($"PlatformTable.common.river_server = '127.0.0.1:{server.Port}'");
        Go(player, "town");
        player.Until(() => server.Received.Count > 0, "he tells where he is");
        ushort own = (ushort)Convert.ToInt32(Lua("return require('rules.saved').traveller"));
        var start = PlaceOfHero();
        // While he stands still, place and goal are the same. The whole message is compared byte
        // by byte, so the layout in Walk must match what the script sends.
        Assert.Equal(Walk(own, "town", "111", rides: false, start, start), server.Received[0]);

        var goal = start - new Vector2(0, 5);
        // Of these three only traveller 7 may appear: 8 is in another place and 9 has a coordinate
        // that is not a number. The odd outfit "x9" must not keep 7 away.
        server.Push(Walk(8, "landing", "111", rides: false, start, start));
        server.Push(Walk(9, "town", "111", rides: false, new(float.NaN, 1), start));
        server.Push(Walk(7, "town", "x9", rides: false, start, goal));
        player.Until(static () => Names().Contains("Traveller 7"), "the other has come");
        var other = Assert.Single(Models(EntityType.OtherRole));
        Assert.Equal("run", other.GetCurrentAnimationName());
        player.Wait(1.5);
        // The other stops exactly at his goal; map y becomes negative Z.
        Assert.Equal(new(goal.X, 0, -goal.Y), other.GetPosition());

        // The goal lies far away, so he keeps galloping while his clothes are exchanged.
        server.Push(Walk(7, "town", "234", rides: true, goal, new(900, 900)));
        player.Until(() => other.GetCurrentAnimationName() == "gallop" && Vertices(other) != Vertices(Hero), "he rides off in other clothes");
        server.Push(Walk(7, "", "", rides: false, default, default));
        player.Until(static () => !Names().Contains("Traveller 7"), "he has left");
        Assert.Empty(Models(EntityType.Mount));

        server.Push(Walk(7, "town", "111", rides: false, goal, goal));
        player.Until(static () => Names().Contains("Traveller 7"), "he is back");
        // Nothing more is sent for him, and after six seconds of silence he must be gone without
        // having said goodbye.
        player.Wait(6);
        Assert.Empty(Models(EntityType.OtherRole));

        // The player sends his goal when he starts walking.
        int told = server.Received.Count;
        // The invariant format keeps the decimal point on machines whose culture writes a comma,
        // which Lua would read as a separate argument.
        Lua(FormattableString.Invariant($"require('people.player').go({goal.X}, {goal.Y})"));
        player.Wait(0.3);
        // Messages sent before the order are skipped. The place must still be more than 2 cells
        // from the goal, and the walk is 5 long, so the message was sent on the way and not on
        // arrival.
        player.Until(() => server.Received.Skip(told).Any(message => GoalOf(message) == goal && PlaceOf(message).Y > goal.Y + 2), "he tells where he is going");

        // Someone else uses the hero's own number. He can be seen under it only if the game no
        // longer takes that number for its own.
        server.Push(Walk(own, "town", "111", rides: false, start, start));
        player.Until(() => Names().Contains($"Traveller {own}"), "another player with his number is seen");
        object? redrawn = Lua("return require('rules.saved').traveller");
        // The new number must then stay; a game that kept drawing numbers would fail here.
        player.Wait(3);
        Assert.Equal(redrawn, Lua("return require('rules.saved').traveller"));

        player.Until(() => Vector2.Distance(PlaceOfHero(), goal) < 0.1f, "he has arrived");
        player.Until(() =>
        {
            // Sent again at each check, since a silent traveller disappears after a while.
            server.Push(Walk(1, "town", "111", rides: false, goal, goal));
            return Vector2.Distance(PlaceOfHero(), goal) > 0.9f;
        }, "he steps aside for one who stands in his place");

        Go(player, "landing");
        // Byte 6 is the first letter of the place, after four bytes of number and two of
        // traveller; zero there means only padding.
        player.Until(() => server.Received.Any(static message => message[6] == 0), "he tells that he has left"); // without a place

        // The connection comes back by itself.
        server.Dispose();
        // Five seconds without a server, so the game has to notice the loss before another one
        // listens on the same port.
        player.Wait(5);
        using var next = new GameServer(server.Port);
        player.Until(() => next.Received.Count > 0, "he tells the next server where he is");

        // The place starts at byte 24: 4 + 2 + 12 + 4 + 2 bytes come before it. The goal follows 8
        // bytes later, so GoalOf cuts off 8 bytes and reads at the same offsets.
        static Vector2 PlaceOf(byte[] message) => new(BitConverter.ToSingle(message, 24), BitConverter.ToSingle(message, 28));
        static Vector2 GoalOf(byte[] message) => PlaceOf(message[8..]);
    }

    [Fact]
    public void Two_players_share_the_lift() => Play(ShareLift);

    static void ShareLift(GameRun run)
    {
        using var server = new GameServer();
        var player = new Player(run);
        Lua($"PlatformTable.common.river_server = '127.0.0.1:{server.Port}'");
        Go(player, "town");
        Put(player, 46.5f, 24);
        Lua("require('people.player').go(40.5, 9.5)");
        var lift = GameObject.FindAll<MobilePlatform>().Single();
        player.Until(() => lift.isMoving, "he is on the lift");

        // The other's own lift leaves a little later.
        var (middle, end) = (new Vector2(46.5f, 20), new Vector2(40.5f, 9.5f));
        float began = Time.Now + 1.5f;
        var beside = new HashSet<Vector2>();
        player.Until(() =>
        {
            // The other rides from y 20 to y 12 in 8 seconds, one cell a second: 3 seconds after
            // the beginning he reports y 17.
            var place = middle - new Vector2(0, Math.Clamp(Time.Now - began, 0, 8));
            server.Push(Time.Now < began + 8 ? Walk(1, "town", "111", rides: false, place, place) : Walk(1, "town", "111", rides: false, new(46, 10), end));
            // Compared only while both rides overlap, as the two games' lifts do not run in step.
            if (lift.isMoving && Time.Now > began && Models(EntityType.OtherRole) is [var other])
            {
                var apart = other.GetPosition() - lift.Transform.Position;
                // Offsets are rounded to a tenth and kept in a set. A passenger who stands still
                // on the platform gives just one entry; one who slides or jumps gives more.
                beside.Add(new(MathF.Round(apart.X, 1), MathF.Round(apart.Z, 1)));
            }
            return Vector2.Distance(PlaceOfHero(), end) < 0.1f;
        }, "he has reached the terrace");
        // Also fails if the set is empty. The one offset is about a cell long, so the other stands
        // beside the platform's centre.
        Assert.InRange(Assert.Single(beside).Length(), 0.8f, 1.2f);
        player.Until(() => Vector2.Distance(PlaceOf(Models(EntityType.OtherRole).Single()), end) < 1.5f, "the other has come after him");
    }

    [Fact]
    public void The_lift_moves_for_another_player_and_returns() => Play(WatchLift);

    static void WatchLift(GameRun run)
    {
        using var server = new GameServer();
        var player = new Player(run);
        Lua($"PlatformTable.common.river_server = '127.0.0.1:{server.Port}'");
        Go(player, "town");
        Put(player, 43, 24);
        // Messages pushed before the game has connected would reach nobody.
        player.Until(() => server.Connections == 1, "he is connected");
        var cabin = GameObject.FindAll<MobilePlatformGear>().Single().Transform;
        Ride(from: new(46.5f, 20), to: new(46.5f, 12), off: new(43, 9));
        Ride(from: new(46.5f, 12), to: new(46.5f, 20), off: new(46.5f, 25));

        // The player here needs the lift while the other one is at the top.
        server.Push(Walk(1, "town", "111", rides: false, new(46.5f, 12), new(46.5f, 12)));
        // The upper stop is at y 12, so a Z above -13 means that the cabin is nearly there.
        player.Until(() => cabin.Position.Z > -13, "the lift has come for the other");
        // The hero needs the lift at the bottom, so it has to come down again although the other
        // called it up.
        Lua("require('people.player').go(40.5, 9.5)");
        player.Until(static () => Vector2.Distance(PlaceOfHero(), new(40.5f, 9.5f)) < 0.1f, "he has reached the terrace");

        void Ride(Vector2 from, Vector2 to, Vector2 off)
        {
            // Two seconds at the starting point give the other's figure time to appear and to step
            // in.
            float began = Time.Now + 2;
            player.Until(() =>
            {
                // Goes from 0 to 1 in 8 seconds; half way up, the place is y 16. Clamp gives
                // exactly 1 at the end, so the comparison below is exact.
                float part = Math.Clamp((Time.Now - began) / 8, 0, 1);
                var place = Vector2.Lerp(from, to, part);
                server.Push(Walk(1, "town", "111", rides: false, place, place));
                if (part > 0 && Models(EntityType.OtherRole) is [var other])
                {
                    // The figure may trail behind the reported place by up to 1.8 cells, but the
                    // cabin must stay within 0.6 of it.
                    Assert.InRange(Vector2.Distance(PlaceOf(other), place), 0, 1.8f);
                    Assert.InRange(-cabin.Position.Z - place.Y, -0.6f, 0.6f);
                }
                return part == 1;
            }, "the other has ridden");
            server.Push(Walk(1, "town", "111", rides: false, off, off));
            // After either ride the cabin must come to rest at y 20, even when it was left at the
            // top.
            player.Until(() => cabin.Position.Z == -20, "the lift is back");
        }
    }

    [Fact]
    public void A_passer_bys_name_gives_way_to_another_players() => Play(OverlappingNames);

    static void OverlappingNames(GameRun run)
    {
        var player = new Player(run);
        Go(player, "landing");
        Name("seller", "3");
        Name("friend", "nil");
        // Both signs hang on the same walker, so their labels overlap and only one may stay
        // readable.
        var names = Part("signs/sign").Transform.Parent!.GameObject.GetAllInChildren<UILabel>()
            .Where(static label => label.text is "seller" or "friend" && label.finalAlpha > 0.5f);
        Assert.Equal("friend", Assert.Single(names).text);

        void Name(string name, string range)
        {
            // The table passes on everything but name_range to the hero's walker. With nil the
            // field is absent, so the lookup falls through to the walker's own value.
            Lua($$"""
                local figure = setmetatable({ name_range = {{range}} }, { __index = require('people.player').walker })
                require('windows.signs').add(figure, function() return '{{name}}' end, 'ffffff')
                """);
            player.Wait(0.5);
        }
    }

    static Vector2 PlaceOfHero() => PlaceOf(Hero);
    static Vector2 PlaceOf(ModelData model) => new(model.GetPosition().X, -model.GetPosition().Z);

    /// <summary>
    /// Builds the message in the byte layout of the game: number at 0, traveller at 4, place at 6
    /// in 12 bytes, outfit at 18 in 4, riding at 22, four floats from 24, and two closing bytes, 42
    /// in all. "landing" gets 5 zero bytes of padding. PadRight does not shorten, so a longer name
    /// would shift all that follows.
    /// </summary>
    static byte[] Walk(ushort who, string place, string outfit, bool rides, Vector2 at, Vector2 goal)
    {
        var message = new MemoryStream();
        using var writer = new BinaryWriter(message);
        writer.Write(1003);
        writer.Write(who);
        writer.Write(Encoding.ASCII.GetBytes(place.PadRight(12, '\0') + outfit.PadRight(4, '\0')));
        writer.Write((ushort)(rides ? 1 : 0));
        foreach (float number in (float[])[at.X, at.Y, goal.X, goal.Y]) writer.Write(number);
        writer.Write((ushort)0);
        return message.ToArray();
    }

    [Fact]
    public void Three_blows_dissolve_the_straw_man_which_reappears_and_leaving_the_place_ends_a_blow() => Play(Strike);

    static void Strike(GameRun run)
    {
        var player = InTown(run, "practice", west: 5);
        player.Press("bank/ride");
        var target = Models(EntityType.Monster).Single();
        // Remembered because the straw man changes his shader while he dissolves and must get this
        // one back.
        string shader = target.GetCurrentShaderName();
        var seen = new HashSet<string>();
        // Each touch must bring the next blow of the series, in this order.
        foreach (string blow in (string[])["chop", "whirl", "dash"])
        {
            Touch(player, target.GetPosition() + target.GetUpDir());
            // Watch gives true each time, so it only looks for effects in each frame of the wait.
            // Short effects would be missed by a single look afterwards.
            player.Until(() => Watch() && Hero.GetCurrentAnimationName() == blow, $"the {blow} begins");
        }
        player.Until(() => Watch() && target.GetCurrentShaderName() != shader, "he dissolves");
        player.Until(() => Watch() && target.GetCurrentShaderName() == shader, "he is whole again");
        Assert.Equal(["afterimage", "effect", "flash", "number", "trail"], seen.Order());
        // The last blow leaves him 1 to 3 units from the straw man, on the side of greater x.
        Assert.InRange(Hero.GetPosition().X - target.GetPosition().X, 1, 3);
        Assert.Equal("stat", Hero.GetCurrentAnimationName());

        // A touch on the ground waits for the end of the blow.
        Touch(player, target.GetPosition() + target.GetUpDir());
        player.Until(static () => Hero.GetCurrentAnimationName() == "chop", "he begins anew");
        Touch(player, target.GetPosition() - new Vector3(4, 0, 0));
        // Checked right after the touch: the blow goes on, and the walk starts only later.
        Assert.Equal("chop", Hero.GetCurrentAnimationName());
        player.Until(() => Hero.GetPosition().X < target.GetPosition().X - 3.5f, "he walks off");

        Touch(player, target.GetPosition() + target.GetUpDir());
        // The series goes on where it stopped, so the blow after the chop is the whirl even though
        // he has walked in between.
        player.Until(static () => Hero.GetCurrentAnimationName() == "whirl", "he strikes again");
        // He leaves in the middle of the blow. Its trail must vanish and the busy mark must be
        // cleared, or he could not walk in the new place.
        Go(player, "landing");
        Assert.Null(GameObject.Find("WeaponTrail"));
        Assert.Equal(false, Lua("return require('people.player').is_busy"));
        Touch(player, new(16, 0.6f, -12));
        player.Until(static () => Vector2.Distance(PlaceOfHero(), new(16, 12)) < 0.5f, "he is free to walk");

        bool Watch()
        {
            Note("trail", GameObject.Find("WeaponTrail")?.Get<MeshRenderer>()!.Enabled == true);
            Note("effect", target.GetBoneByName("belly")!.GameObject.GetAllInChildren<ParticleSystem>().Any());
            Note("flash", target.GetSingleRender()!.Overrides?.GetFloat("_intensity") > 1.2f);
            Note("number", Part("signs/numbers").GetAllInChildren<UILabel>().Any(static label => label.text.StartsWith("-7")));
            // The hero's own renderer shares this mesh and counts as one, so more than 2 means at
            // least two copies behind him.
            Note("afterimage", GameObject.FindAll<SkinnedMeshRenderer>().Count(static skin => skin.SharedMesh == Skin(Hero).SharedMesh && skin.Enabled) > 2);
            return true;
        }

        void Note(string what, bool isSeen)
        {
            // The set keeps an effect once it was seen, even if it is over in the next frame.
            if (isSeen) seen.Add(what);
        }
    }

    static Player InTown(GameRun run, string spot, float west = 0)
    {
        var player = new Player(run);
        Go(player, "town");
        // The spot can be read only after the journey, because travel.place is the place where the
        // hero is now.
        Put(player, Coordinate("x") - west, Coordinate("y"));
        return player;

        float Coordinate(string axis) => Convert.ToSingle(Lua($"return require('travel').place.spots.{spot}.{axis}"));
    }

    static void Put(Player player, float x, float y)
    {
        Lua(FormattableString.Invariant($"require('people.player').walker:put({x}, {y})"));
        player.Wait(0.5);
        // A model without a shader name has not finished loading; waiting for all of them lets the
        // jobs use the models at once.
        player.Until(static () => Enum.GetValues<EntityType>().SelectMany(Models).All(static model => model.GetCurrentShaderName().Length > 0),
            "all models have come");
    }

    /// <summary>
    /// Throws if there are two, so each use also checks that no second mount was left behind.
    /// </summary>
    static ModelData? Mount => Models(EntityType.Mount).SingleOrDefault();

    /// <summary>
    /// Looks through the numbers 0 to 499 at each call, so the result is a picture of this moment.
    /// </summary>
    static ModelData[] Models(EntityType type) =>
        [.. Enumerable.Range(0, 500).Select(ModelDataManager.Instance.GetModelData).OfType<ModelData>().Where(model => model.GetEntityType() == type)];

    static SkinnedMeshRenderer Skin(ModelData model) => (SkinnedMeshRenderer)model.GetSingleRender()!;
    /// <summary>
    /// Stands for the clothes: figures with equal counts are taken to wear the same, so outfits
    /// compared here must differ in their number of vertices.
    /// </summary>
    internal static int Vertices(ModelData model) => Skin(model).SharedMesh!.VertexCount;

    static string[] Names() => [.. NameLabels().Select(static label => label.text)];
    /// <summary>
    /// The name labels are siblings of the numbers or lie below them, so the search starts at their
    /// common parent.
    /// </summary>
    static IEnumerable<UILabel> NameLabels() =>
        Part("signs/numbers").Transform.Parent!.GameObject.GetAllInChildren<UILabel>().Where(static label => label.GameObject.Name == "name");
}
