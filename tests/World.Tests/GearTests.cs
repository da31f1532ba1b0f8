/*
 * Tests the lifts, doors, floor triggers and motors that react to the main role. Most tests place
 * a gear and a role, move the role by script, step some frames, and then compare positions, the
 * blocked cells of the map and the reports collected in game.Heard. Reading Heard empties it, so
 * each expectation starts after the previous read. Prepare loads gears from templates onto a free
 * map, while PlaceGears and AddSensor build them in code for tests with mounts and stories. The
 * last three tests need no game and step a bare Stage. Scripts pass a positive z to SetPosition
 * where engine positions have a negative one.
 */
using System.Numerics;
using Actor.Tests;
using Client.Actor;
using Client.PathFinding;
using Client.Script;
using Client.World;
using EbonEngine;
using static World.Tests.Meadow;

namespace World.Tests;

public class GearTests
{
    /// <summary>
    /// Far from the gears of the templates, which lie around x 10 with z from 10 to 20.
    /// </summary>
    const string Outside = "role:SetPosition(1, 0, 1)";

    /// <summary>A free map, a gear from its template, and the main role "role" far from it. Scripts count z as the map does.</summary>
    static GameObject? Prepare(ModelGame game, string? gear)
    {
        game.TakeOver();
        MapInstance.GetInstance().CreateZoneInfo([.. Enumerable.Range(0, 32).Select(static _ => new byte[32])], 32, 32);
        // Lifts report their state through the global SetLiftState. A model loads over several
        // frames, so spawn clears the flag spawned and the callback sets it once the model is
        // there.
        game.Run("""
            function SetLiftState(id, state) hear('lift', id, state) end
            function spawn(key, entityType)
                local look = VisualPropertyInfo.New()
                look:setPrefabName "model/characters/walker.ebon3d"
                spawned = false
                return ModelDataManager.GetInstance():CreateModelData(key, entityType, function() spawned = true end, look)
            end
            """);
        // The role stands outside before the gear appears, so the gear starts without a rider. The
        // two frames after cloning let it settle.
        SpawnRole(game);
        var placed = gear is null ? null : game.Eval<GameObject>($"SyncResLoader.LoadGameObjectFromBundle('map/model/gear/{gear}.ebon3d'):Clone(nil)");
        game.Step(2);
        return placed;
    }

    static void SpawnRole(ModelGame game)
    {
        // Also used to bring in a second main role after the first was removed. It overwrites the
        // script's global role.
        game.Run($"role = spawn(1, 0) {Outside}");
        game.StepUntil("spawned");
    }

    /// <summary>
    /// Positions set by script reach the triggers only as frames pass, so a few are stepped after
    /// each script.
    /// </summary>
    static void Do(ModelGame game, string script, int frames = 3)
    {
        game.Run(script);
        game.Step(frames);
    }

    /// <summary>
    /// Fetches the role anew at each use, since a test may have replaced it.
    /// </summary>
    static float RoleHeight => ((ModelData)LuaScriptMgr.Instance.DoString("return role")![0]!).GetPosition().Y;

    /// <summary>The middles of the lift's four edges.</summary>
    static string Fence => string.Concat(new[] { (10, 8), (12, 10), (10, 12), (8, 10) }
        .Select(static cell => MapInstance.Instance.IsBlock(cell.Item1, cell.Item2, false) ? '#' : '.'));

    [Fact]
    public void A_lift_carries_its_rider_in_step_and_fences_the_map() => Play(static game =>
    {
        var lift = Prepare(game, "lift")!.Transform;
        // The reports carry 2 at the lower end, 0 on the way, 1 at the upper end and -1 once the
        // lift is destroyed.
        Assert.Equal(["lift,0,2"], game.Heard);
        // At the bottom the edges at 10, 8 and 8, 10 are open for boarding. On the way all four
        // are closed, and at the top only 12, 10 is open.
        Assert.Equal(".##.", Fence);

        Do(game, "role:SetPosition(10, 0, 10)");
        Assert.Equal(["lift,0,0"], game.Heard);
        Assert.Equal("####", Fence);
        // Frames last between 5 and 85 milliseconds. The rider must be level with the lift after
        // each one, so a rider lagging by a frame would show at once.
        var uneven = new Random(1);
        while (lift.Position.Y < 3)
        {
            game.Step(delta: 0.005 + uneven.NextDouble() * 0.08);
            Assert.Equal(lift.Position.Y, RoleHeight, 0.0001f);
        }
        game.Step(30);
        Assert.Equal(["lift,0,1"], game.Heard);
        Assert.Equal("#.##", Fence);
        Assert.Equal(3, lift.Position.Y);
        Assert.Equal(-1.5f, lift.Find("bar")!.LocalPosition.X);

        // Leaving at the top does not start the lift: the next reports come from boarding it up
        // there, which sends it down.
        Do(game, Outside);
        Do(game, "role:SetPosition(10, 3, 10)", frames: 100);
        Assert.Equal(["lift,0,0", "lift,0,2"], game.Heard);
        Assert.Equal(".##.", Fence);
        Assert.Equal(0, RoleHeight, 0.0001f);
        Assert.Equal(1.5f, lift.Find("bar")!.LocalPosition.X);

        EngineObject.DestroyNow(lift.GameObject);
        // Destroying the lift reports -1 and opens all its edges again, so no blocked cells stay
        // behind on the map.
        Assert.Equal(["lift,0,-1"], game.Heard);
        Assert.Equal("....", Fence);
    });

    /// <summary>
    /// Each action changes the rider's body during the ride, by new clothes, a mount or hiding, and
    /// then reports 'done'.
    /// </summary>
    [Theory]
    [InlineData("role:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), says 'done')")]
    [InlineData("role:BindMount(horse, Vector3.zero) hear 'done'")]
    [InlineData("role:SetHideObject(true) hear 'done'")]
    public void A_rider_is_on_a_lift_until_he_has_left_it_however_thin_its_trigger_is(string action) => ModelGame.Play(game =>
    {
        game.Run("""
            require 'models'
            function SetLiftState(id, state) hear('lift', state) end
            horse = create('horse', says 'horse') horse:SetPosition(20, 0, 20)
            role = models:CreateModelData(5, 0, says 'role', looks.hero()) role:SetPosition(10, 0, 10)
            """);
        game.StepUntil("#heard == 2");
        // Drops the two loading reports, because the whole list is compared below.
        _ = game.Heard;
        var body = game.Eval<ModelData>("role").GetInstanceObj()!.Get<BoxCollider>()!;
        // The lower face of the body's box. The last sensor is a unit cube centred half a unit
        // below it, so its top lies exactly at the soles.
        float soles = body.Center.Y - body.Size.Y / 2;
        // Thin across and thin above the floor; both beside the middle, where the rider stands. The last one only touches his soles.
        foreach (var (center, size) in ((Vector3, Vector3)[])[(new(0, 1, 0.15f), new(3, 2, 0.02f)), (new(0.2f, 0.02f, 0.2f), new(0.3f, 0.02f, 0.3f)),
            (new(0, soles - 0.5f, 0), new(1))])
        {
            var lift = new GameObject("lift").Add<MobilePlatformBaseOnAvatar>();
            lift.SetVector3PropValue("endPoint", new(1, 3, 0));
            AddSensor<MobilePlatformGear>(lift, center, size);

            game.Run("role:SetPosition(0, 0, 0)");
            game.Step(20);
            game.Run(action);
            // The wait looks at the newest report, so 'done' has to come before the lift arrives.
            // The order expected below says the same.
            game.StepUntil("heard[#heard] == 'done'");
            game.Step(100);
            Assert.Equal(new(1, 3, 0), lift.Transform.Position);
            // The end point lies one unit aside as well, so the rider must be carried sideways and
            // not only up.
            Assert.Equal(0, Vector3.Distance(new(1, 3, 0), game.Eval<ModelData>("role").GetPosition()), 0.001f);
            game.Run("role:SetPosition(0, 3, 4)");
            game.Step(2);
            // Stepping off ends the ride for good: the lift stays at its end, and no further
            // report follows.
            Assert.False(lift.enableMove);
            Assert.Equal(["lift,2", "lift,0", "done", "lift,1"], game.Heard);
            EngineObject.DestroyNow(lift.GameObject);
            // Undoes whichever action was used and clears the reports, including the one from
            // destroying the lift, so the next sensor starts alike.
            game.Run("role:UnBindMount() role:SetHideObject(false) heard = {}");
        }
    });

    static void AddSensor<TTrigger>(GearParent gear, Vector3 center, Vector3 size) where TTrigger : MainRoleTrigger, new()
    {
        // The sensor is a child of the gear, so it travels with a moving lift, and center is
        // relative to it.
        var sensor = new GameObject("sensor", gear.Transform);
        sensor.Add<TTrigger>();
        var box = sensor.Add<BoxCollider>();
        box.IsTrigger = true;
        (box.Center, box.Size) = (center, size);
    }

    /// <summary>A door and the floor trigger "spot" at the origin, a lift, and nine units aside the main role "hero" and a horse.</summary>
    static (Transform Door, Transform Lift) PlaceGears(ModelGame game, Vector3 liftPlace)
    {
        var door = new GameObject("door").Add<SlidingDoor>();
        door.SetVector3PropValue("target", new(0, 0, 0.2f));
        AddSensor<SlidingDoorGear>(door, new(0, 1, 0), new(1, 3, 1));
        var lift = new GameObject("lift").Add<MobilePlatformBaseOnAvatar>();
        lift.Transform.Position = liftPlace;
        lift.SetVector3PropValue("endPoint", new(0, 3, 0));
        AddSensor<MobilePlatformGear>(lift, new(0, 1, 0), new(1, 3, 1));
        // The hero waits nine units away, well outside the sensors, which reach half a unit to
        // each side. spawn is a function because another test destroys the hero and calls it
        // again.
        game.Run("""
            require 'models' require 'stories'
            ModelData.AdjustAngleFor2D = 0
            function spawn() hero = models:CreateModelData(5, 0, says 'hero', looks.hero()) hero:SetPosition(9, 0, 0) end
            spawn()
            horse = create('horse', says 'horse') horse:SetPosition(9, 0, 0)
            spot = EbonEngine.GameObject.Create 'spot' spot.Transform.Position = Vector3.New(0, 1.4, 0)
            GearsManager.GetInstance():CreateTreadAboveGear(spot, true, says 'on', says 'off')
            """);
        // Both models must have loaded. Their reports are then dropped, so that tests see only
        // those of the floor trigger.
        game.StepUntil("#heard == 2");
        _ = game.Heard;
        return (door.Transform, lift.Transform);
    }

    /// <summary>
    /// Three ways to be carried without a SetPosition of his own: by a story, on a mount, or bound
    /// to a bone. The horse cases set story themselves, so one wait serves all three.
    /// </summary>
    [Theory]
    [InlineData("loadCrossing()", "director:Play()", "")]
    [InlineData("hero:BindMount(horse, Vector3.zero) story = horse", "horse:SetPosition(0, 0, 0)", "horse:SetPosition(9, 0, 0)")]
    [InlineData("hero:BindModel(onBone 'Ride', horse) story = horse", "horse:SetPosition(0, 0, 0)", "horse:SetPosition(9, 0, 0)")]
    public void Gears_notice_when_a_story_or_another_model_carries_the_main_role_to_them_and_away(string bind, string there, string back) => ModelGame.Play(game =>
    {
        // The lift shares the origin with the door and the floor trigger, so one visit sets off
        // all three.
        var (door, lift) = PlaceGears(game, liftPlace: default);
        game.Run(bind);
        game.StepUntil("story");
        game.Step(20);
        var hero = game.Eval<ModelData>("hero");
        var home = hero.GetTransform()!.Position;
        game.Run(there);
        game.Step(35);
        Assert.NotEqual(0, door.Position.Z);
        // Empty for the story, which brings him back by itself within the following frames.
        game.Run(back);
        game.Step(150);
        Assert.Equal(["on", "off"], game.Heard.Where(static heard => heard is "on" or "off"));
        // The door has closed again. The lift went up, stayed there, and did not take him along,
        // as his unchanged home position shows.
        Assert.Equal((0, 3), (door.Position.Z, lift.Position.Y));
        Assert.Equal(home, hero.GetTransform()!.Position);

        // Afterwards he boards the lift like anybody else.
        game.Run("hero:UnBindMount() hero:UnBindModel() hero:SetPosition(0, 3, 0)");
        game.Step(120);
        Assert.Equal((0, 0), (lift.Position.Y, hero.GetTransform()!.Position.Y));
    });

    /// <summary>
    /// The rider is taken away by a story, with or without a mount, or by being bound to a horse,
    /// and is then let go.
    /// </summary>
    [Theory]
    [InlineData("", "loadCrossing()", "director:Stop()")]
    [InlineData("hero:BindMount(horse, Vector3.zero)", "loadCrossing()", "director:Stop()")]
    [InlineData("", "hero:BindModel(onBone 'Ride', horse) story = horse", "hero:UnBindModel()")]
    public void A_rider_who_is_carried_off_a_moving_lift_returns_to_his_place_on_it(string mount, string leave, string back) => ModelGame.Play(game =>
    {
        var (_, lift) = PlaceGears(game, liftPlace: new(0, 0, -5));
        game.Run($"{mount} hero:SetPosition(0.2, 0, 5)");
        game.Step(30);
        // The lift is hidden while the story loads, so it does not finish its ride during a wait
        // of unknown length.
        lift.GameObject.Active = false;
        // Sets him to where he already is: GetPosition returns z -5 here, while SetPosition
        // expects 5 for the same place. This must not count as leaving the lift.
        game.Run($"local at = hero:GetPosition() hero:SetPosition(at.x, at.y, -at.z) {leave}");
        game.StepUntil("story");
        lift.GameObject.Active = true;
        game.Run("director:Play()");
        game.Step(30);
        game.Run(back);
        var hero = game.Eval<ModelData>("hero");
        // He must be at his old offset of 0.2 from the first frame on, without a visible jump or a
        // slow approach.
        for (int i = 0; i < 30; i++)
        {
            Assert.Equal(0, Vector3.Distance(lift.Position + new Vector3(0.2f, 0, 0), hero.Placement.ShownPosition), 0.001f);
            game.Step();
        }
        // Confirms that the lift went on while he was away, so that returning to his old height
        // would not have passed.
        Assert.InRange(lift.Position.Y, 2, 3);
    });

    [Fact]
    public void In_any_order_of_stories_mounts_and_clothes_the_gears_know_where_the_main_role_is() => ModelGame.Play(static game =>
    {
        // The places are the origin with door and floor trigger, a far spot, and the lift at
        // script z 5. The last move replaces the hero with a new one.
        string[] moves =
        [
            "hero:SetPosition(0, 0, 0)", "hero:SetPosition(9, 0, 0)", "hero:SetPosition(0, 0, 5)",
            "horse:SetPosition(0, 0, 0)", "horse:SetPosition(9, 0, 0)", "horse:SetPosition(0, 0, 5)",
            "hero:BindMount(horse, Vector3.zero)", "hero:UnBindMount()", "hero:BindModel(onBone 'Ride', horse)", "hero:UnBindModel()",
            "director:Stop() loadCrossing()", "director:Play()", "director:Stop()", "hero:SetHideObject(true)", "hero:SetHideObject(false)",
            "hero:ChangeElement(clothes('body', 'hero_robe', 'hero_red', 'hero_bone'), nil)", "hero:Destroy() spawn()",
        ];
        var (door, _) = PlaceGears(game, liftPlace: new(0, 0, -5));
        var random = new Random(2);
        bool reported = false;
        for (int round = 0; round < 400; round++)
        {
            string done = "";
            // Two to seven moves with 0 to 19 frames after each, so some moves fall into the same
            // frame and others interrupt loading or a ride.
            for (int count = random.Next(2, 8); count > 0; count--)
            {
                string move = moves[random.Next(moves.Length)];
                done += $"\n{move}";
                game.Run(move);
                game.Step(random.Next(20));
            }
            // The round is judged at rest: no story may still carry him, a changed or new body
            // must have loaded, and the gears get 20 frames to react.
            game.Run("director:Stop()");
            game.StepUntil("hero:GetInstanceObj() ~= nil");
            game.Step(20);

            var hero = game.Eval<ModelData>("hero");
            // Of the three places only the origin has both x below 0.5 and z above -0.5.
            bool isThere = hero.GetTransform()!.Position is { X: < 0.5f, Z: > -0.5f };
            // Reading Heard empties it, so a round without a report keeps the answer of the round
            // before. The start is false, since the hero spawns nine units away.
            reported = game.Heard.LastOrDefault(static heard => heard is "on" or "off") is { } last ? last == "on" : reported;
            // Both the floor trigger and the door must agree with his real place. The message
            // lists the moves of the round so that a failure can be replayed.
            Assert.True((isThere, isThere) == (reported, door.Position.Z > 0), $"There: {isThere}, reported: {reported}, door: {door.Position.Z}, after{done}");
            // Height other than 0 is allowed only near the lift at z -5. Elsewhere it would mean
            // that the lift still drags him along.
            Assert.True(hero.GetPosition() is { Y: 0 } or { Z: < -1 }, $"The lift has moved him to {hero.GetPosition()}, after{done}");
        }
    });

    [Fact]
    public void A_lift_on_which_a_player_logs_in_waits_for_the_end_of_the_scene_switch() => Play(static game =>
    {
        var lift = Prepare(game, "lift")!.Transform;
        // The callback of each scene switch starts the next one, so the game stays in a switch
        // until arrived is set.
        game.Run("""
            function switch() if not arrived then SceneLoadHelper.Instance:SwitchScene('meadow', { 9 }, switch) end end
            switch()
            """);
        Do(game, "role:SetPosition(10, 0, 10)", frames: 30);
        Assert.Equal(0, lift.Position.Y);
        // The ride begins only now: about one unit in 33 frames, not the two it would be had the
        // earlier 30 counted.
        Do(game, "arrived = true", frames: 33);
        Assert.InRange(lift.Position.Y, 0.9f, 1.1f);
    });

    [Fact]
    public void A_lift_whose_rider_left_midway_finishes_empty_and_does_not_displace_its_next_rider() => Play(static game =>
    {
        var lift = Prepare(game, "lift")!.Transform;
        Do(game, "role:SetPosition(10, 0, 10)", frames: 30);
        // The lift needs about 90 frames for its three units, so 100 more are enough to finish
        // without him.
        Do(game, Outside, frames: 100);
        Assert.Equal(3, lift.Position.Y);
        Assert.Equal(0, RoleHeight);

        // Boarding at the top sends it down by about one unit in 30 frames, from 3 to roughly 2.
        Do(game, "role:SetPosition(10, 3, 10)", frames: 30);
        Assert.InRange(lift.Position.Y, 1.9f, 2.2f);
        Assert.Equal(lift.Position.Y, RoleHeight, 0.0001f);

        // The rider is removed on the way, and the next main role reuses its pooled model elsewhere.
        game.Run("ModelDataManager.GetInstance():RemoveModelData(role:GetId())");
        SpawnRole(game);
        game.Step(100);
        // The new role stands at Outside and must stay on the ground while the old ride ends.
        Assert.Equal(0, RoleHeight);
        _ = game.Heard;
        // Boarding once more proves that the lift is at the bottom and still works for the new
        // role.
        Do(game, "role:SetPosition(10, 0, 10)", frames: 100);
        Assert.Equal(["lift,0,0", "lift,0,1"], game.Heard);
    });

    [Fact]
    public void A_lift_that_is_hidden_midway_continues_with_the_riders_still_on_board() => Play(static game =>
    {
        var lift = Prepare(game, "lift")!;
        // Hides the lift for the three frames of Do, with the script run in between, then shows it
        // and lets it move for 20 frames.
        void HideDuring(string script)
        {
            lift.Active = false;
            Do(game, script);
            lift.Active = true;
            game.Step(20);
        }
        Do(game, "role:SetPosition(10, 0, 10)", frames: 20);
        HideDuring("");
        // Frames spent hidden do not count: 20 before and 20 after make about 1.3 units.
        Assert.InRange(RoleHeight, 1.1f, 1.4f);
        Assert.Equal(lift.Transform.Position.Y, RoleHeight, 0.0001f);
        // He leaves while the lift cannot notice it. When it is shown again, it must not pull him
        // back.
        HideDuring(Outside);
        Assert.Equal(0, RoleHeight);
    });

    [Fact]
    public void A_rider_who_is_hidden_midway_is_still_carried_unless_moved_elsewhere() => Play(static game =>
    {
        var lift = Prepare(game, "lift")!.Transform;
        // Hiding a model of several meshes deactivates its object, and so its collider.
        var body = game.Eval<ModelData>("role").GetInstanceObj()!;
        Do(game, "role:SetPosition(10, 0, 10)", frames: 20);
        body.Active = false;
        // With the earlier 20 frames this is enough for the lift to arrive while the body is
        // inactive, so the rider has to be carried without his collider.
        game.Step(90);
        body.Active = true;
        game.Step(10);
        Assert.Equal(3, lift.Position.Y);
        Assert.Equal(3, RoleHeight, 0.0001f);
        Assert.Equal(["lift,0,2", "lift,0,0", "lift,0,1"], game.Heard);

        Do(game, Outside);
        Do(game, "role:SetPosition(10, 3, 10)", frames: 20);
        body.Active = false;
        game.Step(3);
        // Here the script moves him while he is hidden. That ends the ride, although no collider
        // can report it.
        Do(game, Outside, frames: 20);
        Assert.Equal(0, RoleHeight);
    });

    [Fact]
    public void A_door_blocks_the_path_search_until_it_begins_to_open_and_from_when_it_has_closed() => Play(static game =>
    {
        var leaf = Prepare(game, "gate")!.Transform.Find("leaf")!;
        // The way from z 15 to z 25 has to cross the line of the door at z 20.
        bool Passable() => game.Eval<bool>("MapInstance.GetInstance():FindWay(Vector2.New(10, 15), Vector2.New(10, 25), 0, false)");
        Assert.False(Passable());

        // Another entity type at the sensor does not open the door; only the main role does.
        game.Run("other = spawn(2, 1) other:SetPosition(10, 0, 19)");
        game.StepUntil("spawned");
        game.Step(3);
        Assert.False(Passable());

        // A single frame is enough: the line opens as the leaf starts to move, not when it has
        // arrived.
        Do(game, "role:SetPosition(10, 0, 19)", frames: 1);
        Assert.True(Passable());
        game.Step(29);
        Assert.Equal(12, leaf.Position.X, 0.01f);
        // Closing takes 20 frames per unit, so the leaf goes from 12 back to 11. The way stays
        // open while it moves, and re-entering turns it round from there.
        Do(game, Outside, frames: 20);
        Assert.Equal(11, leaf.Position.X, 0.01f);
        Assert.True(Passable());
        Do(game, "role:SetPosition(10, 0, 19)", frames: 60);
        Assert.Equal(new(13, 0, -20), leaf.Position);
        Assert.True(Passable());
        // The full three units at 20 frames each take 60, plus two to spare. Only then is the line
        // blocked again.
        Do(game, Outside, frames: 62);
        Assert.Equal(new(10, 0, -20), leaf.Position);
        Assert.False(Passable());
    });

    [Fact]
    public void A_destroyed_door_opens_its_line_unless_another_closes_it_too() => Play(static game =>
    {
        // Two doors on the same line. The first round destroys one and the line must stay blocked,
        // and the second destroys the other and opens it.
        var gates = new[] { Prepare(game, "gate")!, Prepare(game, "gate")! };
        foreach (bool passable in (bool[])[false, true])
        {
            EngineObject.DestroyNow(gates[passable ? 1 : 0]);
            Assert.Equal(passable, !MapInstance.Instance.IsBlock(10, 20, false));
        }
    });

    /// <summary>
    /// The main role is removed by the manager, destroyed, destroyed after its engine object, or
    /// moves off while the gate is inactive. In the first three no ordinary exit is left to rely
    /// on.
    /// </summary>
    [Theory]
    [InlineData("ModelDataManager.GetInstance():RemoveModelData(role:GetId())", "")]
    [InlineData("role:Destroy()", "")]
    [InlineData("EbonEngine.GameObject.DestroyNow(role:GetInstanceObj()) role:Destroy()", "")]
    [InlineData("gate.Active = false role:SetPosition(1, 0, 1)", "gate.Active = true")]
    public void A_door_closes_and_a_floor_trigger_reports_when_the_main_role_is_gone(string leave, string then) => Play(game =>
    {
        var gate = Prepare(game, "gate")!;
        // The floor trigger is a child of the gate, so hiding the gate hides it too. Engine z -19
        // is script z 19, the place where the role opens the door.
        game.Run("""
            gate = EbonEngine.GameObject.Find('gate(Clone)')
            spot = EbonEngine.GameObject.Create('spot', gate.Transform) spot.Transform.Position = Vector3.New(10, 0.2, -19)
            GearsManager.GetInstance():CreateTreadAboveGear(spot, true, function() hear 'on' end, function() hear 'off' end)
            """);
        Do(game, "role:SetPosition(10, 0, 19)", frames: 60);
        Assert.Equal(13, gate.Transform.Find("leaf")!.Position.X);
        Do(game, leave, frames: 10);
        // For the last case the door can start to close only after the gate is shown, so the 62
        // frames for a full close come after this script.
        Do(game, then, frames: 62);
        Assert.Equal(10, gate.Transform.Find("leaf")!.Position.X);
        Assert.Equal(["on", "off"], game.Heard);
    });

    [Fact]
    public void A_floor_trigger_without_repetition_reports_the_first_entry_and_every_exit() => Play(static game =>
    {
        Prepare(game, null);
        game.Run("spot = EbonEngine.GameObject.Create('spot', nil) spot.Transform.Position = Vector3.New(5, 0.8, -5)");
        // Calling it again for the same spot reconfigures the trigger there instead of adding a
        // second one, as the last assertion confirms.
        string[] CrossTwice(bool repeats)
        {
            Do(game, $"GearsManager.GetInstance():CreateTreadAboveGear(spot, {(repeats ? "true" : "false")}, "
                + "function() hear 'on' end, function() hear 'off' end)");
            for (int i = 0; i < 2; i++)
            {
                Do(game, "role:SetPosition(5, 0, 5)");
                Do(game, Outside);
            }
            return game.Heard;
        }
        // The second entry is silent, but both exits are reported.
        Assert.Equal(["on", "off", "off"], CrossTwice(repeats: false));
        // The entry reported earlier still counts, so the first one here is silent too. From its
        // exit on, repetition applies.
        Assert.Equal(["off", "on", "off"], CrossTwice(repeats: true));

        // He leaves it while it is hidden.
        Do(game, "role:SetPosition(5, 0, 5)");
        // The exit happens while the trigger is inactive and must be reported all the same, once.
        Do(game, $"spot.Active = false {Outside}");
        Do(game, "spot.Active = true");
        Assert.Equal(["on", "off"], game.Heard);
        Assert.Single(All("spot")[0].GameObject.GetAll<GearParent>());
    });

    [Fact(DisableParallelization = true)]
    public void An_opening_door_that_meets_a_closing_one_of_its_group_turns_back()
    {
        using var stage = new Stage();
        var group = new GameObject("group").Add<SlidingDoorGroupGear>();
        // target is a place and not an offset: the door at 3 with open 7 ends at 7.
        SlidingDoor Door(float x, float open)
        {
            var door = new GameObject("door", group.Transform).Add<SlidingDoor>();
            door.Transform.Position = new(x, 0, 0);
            door.GameObject.Add<BoxCollider>().IsTrigger = true;
            door.SetVector3PropValue("target", new(open, 0, 0));
            return door;
        }
        var (left, right) = (Door(0, open: 5), Door(3, open: 7));
        Door(5.5f, open: 0).Transform.SetParent(null);   // of no group, so nobody turns back for it
        stage.Step();
        // On its way from 0 to 5 the left door runs into the closed right one at 3 and must return
        // to 0.
        left.MoveOpen();
        stage.Step(120);
        Assert.Equal(0, left.Transform.Position.X);

        // When both open, the faster one may catch up with the other.
        right.goSpeed = 1;
        left.MoveOpen();
        right.MoveOpen();
        stage.Step(300);
        Assert.Equal((5, 7), (left.Transform.Position.X, right.Transform.Position.X));
        // The map is a singleton and would outlive the stage, so it is dropped for the tests that
        // follow.
        MapInstance.DestroyInstance();
    }

    [Fact(DisableParallelization = true)]
    public void A_motor_reaches_its_target_once_also_far_from_the_origin_and_then_moves_freely()
    {
        using var stage = new Stage();
        var motor = new GameObject().Add<WexoSimpleMotor>();
        // Near 9,000 neighbouring floats are about 0.001 apart, so small steps do not add up
        // exactly to the target. The motor must still end on it exactly and report it once.
        var target = new Vector3(9003.3f, 7.7f, 9011.1f);
        var arrivals = new List<Vector3>();
        motor.Transform.Position = new(9000, 0, 9000);
        motor.onMoveEnd = () => arrivals.Add(motor.Transform.Position);
        motor.SetMoveTarget(target);
        motor.SetMoveSpeed(new(0, -5, 0));
        // Sixteen seconds in steps that binary fractions represent exactly.
        stage.Step(16 * 128, delta: 1 / 128.0);
        Assert.Equal([target], arrivals);
        // The target is about 13.9 units away. At one unit per second that leaves 2.1 seconds to
        // sink from 7.7, to about 5.6.
        Assert.InRange(motor.Transform.Position.Y, 5, 6.2f);
    }

    [Fact(DisableParallelization = true)]
    public void Saved_values_are_set_by_name_and_exported_in_order()
    {
        using var stage = new Stage();
        var warnings = new List<string>();
        Log.Received += (text, _, _) => warnings.Add(text);
        var platform = new GameObject().Add<MobilePlatform>();
        platform.SetFloatPropValue("range", 3);
        for (int line = 1; line <= 4; line++) platform.SetIntPropValue($"is_open_line_{line}", line * 10);
        string[] points = ["startPoint", "endPoint", "blockPoint1", "blockPoint2", "blockPoint3", "blockPoint4"];
        // Each point carries its index as x, so a mix-up of names or order would show in the
        // exported values.
        foreach (var (i, point) in points.Index()) platform.SetVector3PropValue(point, new(i, 2, 3));
        // range is a float, so setting it as a bool finds no such property. It must log one
        // warning and leave the 3 untouched.
        platform.SetBoolPropValue("range", true);
        stage.Step();

        Assert.Equal(["SetBoolPropValue: No such prop in class, prop = range !"], warnings);
        Assert.Equal(3, platform.GetNeedSaveFloatDic()["range"]);
        Assert.Equal([("is_open_line_1", 10), ("is_open_line_2", 20), ("is_open_line_3", 30), ("is_open_line_4", 40)],
            platform.GetNeedSaveIntDic().Select(static saved => (saved.Key, saved.Value)));
        var saved = platform.GetNeedSaveVector3Dic();
        // Keys and values are compared as sequences, so the order of the export counts and not
        // only its content.
        Assert.Equal(points, saved.Keys);
        Assert.Equal([new(0, 2, 3), new(1, 2, 3), new(2, 2, 3), new(3, 2, 3), new(4, 2, 3), new(5, 2, 3)], saved.Values);
        Assert.Empty(new GameObject().Add<TreadAboveGear>().GetNeedSaveVector3Dic());
    }
}
