/*
 * Runs scene switches, which scripts start with scenes:SwitchScene and a list of numbered tasks,
 * and checks what each leaves behind: root objects, light, grid, weather, open bundles and held
 * callbacks. Most tests enter scenes with Go, which waits for the end of the switch and asserts
 * that its callback was the one thing heard; others pass their own task lists to isolate a step.
 * The script function states() then shows how single tasks ended. Reading game.Heard empties the
 * script's list, so its entries count from the previous read. A WebServer delays or refuses
 * bundles where timing or failure matters.
 */
using System.Numerics;
using Actor.Tests;
using Client.Core;
using Client.Res;
using Client.Toolkit;
using Client.World;
using EbonEngine;
using TestServer;
using static World.Tests.SceneGame;

namespace World.Tests;

/// <summary>
/// Task states as the tests use them: 100 is done, 200 failed, 0 started, -100 still waiting and
/// -200 not in the list. For a 2D map, tasks 2, 4 and 6 request the scene's bundle, its "Data" and
/// its "Component", and 3, 5 and 7 use what arrived. Task 8 downloads, and 10 and 11 bring a 3D
/// scene and its prefab. A failed task does not stop the switch, so its callback comes in that case
/// too.
/// </summary>
public class SceneSwitchTests
{
    [Fact]
    public void A_switch_loads_the_map_with_its_grid_and_removes_the_previous_scene() => Play(static game =>
    {
        game.Go("field");
        Assert.Equal(["field"], Standing);
        Assert.Equal(new Vector3(24, -120, -40), Tile("1_2").Transform.Position);
        Assert.Equal("100 100 100 100 100 100 100 100 100", game.Eval<string>("states(1, 2, 3, 4, 5, 6, 7, 8, 9)"));
        // The same two questions give 2 and 1 here but 4 and 2 in "cave", so a grid left over from
        // the previous map would be noticed.
        Assert.Equal([2.0, 1.0, true, false],
            game.Run("return map:GetZoneInfo(1, 1, true), map:GetAreaNoOfPosition(1, 1), map:IsBlock(8, 8, true), map:IsBlock(8, 5, true)"));

        game.Go("cave");
        Assert.Equal(["cave"], Standing);
        Assert.Equal([4.0, 2.0, true], game.Run("return map:GetZoneInfo(1, 1, true), map:GetAreaNoOfPosition(1, 1), map:IsBlock(40, 40, true)"));

        // The way back needs neither the map file nor the component list again.
        File.Delete(ModelGame.FileOf("2dmap/fieldData"));
        File.Delete(ModelGame.FileOf("2dmap/fieldComponent"));
        game.Settle();
        game.Go("field");
        // One line for the map file and one for the component list, both of which have been
        // deleted by now.
        Assert.Equal(2, game.Logged("Reason: bundle was cached"));
        Assert.Equal(1, game.Eval<int>("map:GetAreaNoOfPosition(1, 1)"));
        game.Settle();
        Assert.Empty(OpenBundles);
        Assert.Equal("", game.Eval<string>("held_callbacks()"));
    });

    [Fact]
    public void After_an_update_a_visited_map_is_read_again() => Play(static game =>
    {
        game.Go("field");
        game.Run("terrain:LoadTerrainTile(0, 0)");
        game.Settle();
        // Kept from the first visit, to tell after the update whether the tile shows a newly read
        // image or the old one.
        var (material, image) = (Tile("0_0").SharedMaterial!, Tile("0_0").SharedMaterial!.MainTexture);
        Assert.False(game.Eval<bool>("map:IsBlock(1, 1, true)"));
        // The new map is blocked everywhere, while cell (1, 1) of the old one is free, and the new
        // component list is empty. Either value shows which version was read.
        Replace("2dmap/fieldData", new TextAsset("field", Packer.MapRecipe.Make("map", "####\n####\n####")));
        Replace("2dmap/fieldComponent", new TextAsset("component_info", Array.Empty<byte>()));

        game.ReloadAfterUpdate();
        // The update by itself must not take the image away from the map that is still on display;
        // it is replaced on the next visit.
        Assert.Same(image, material.MainTexture);

        game.Go("field");
        Assert.True(game.Eval<bool>("map:IsBlock(1, 1, true)"));
        game.Run("terrain:LoadTerrainTile(0, 0) terrain:LoadComponentAsync()");
        game.Settle();
        Assert.Empty(Maps.Map!.Components!.Children);
        Assert.Equal("field_0_0", Tile("0_0").Shows());
        Assert.NotSame(image, Tile("0_0").SharedMaterial!.MainTexture);
        // The variable still refers to the first image, so this holds once the engine object
        // behind it has been destroyed.
        Assert.True(image == null);
    });

    [Fact]
    public void A_3D_scene_comes_with_its_objects_and_its_light_and_leaves_nothing_behind() => Play(static game =>
    {
        // Taken before the first switch, to be compared once a scene without light of its own
        // follows "hall".
        var daylight = (RenderSettings.AmbientSky, RenderSettings.AmbientGround);
        game.Go("field");
        game.Go("hall");
        Assert.Equal(["hall_floor", "hall_prefab"], Standing);
        Assert.Equal((5, 50, new Color(1, 0, 0)), (RenderSettings.FogStart, RenderSettings.FogEnd, RenderSettings.AmbientSky));
        Assert.Equal(new Color(0, 1, 0), RenderSettings.AmbientGround);
        Assert.Equal(0x30 / 255f, RenderSettings.FogColor.B, 0.001f);
        var floor = GameObject.Find("hall_floor")!;
        Assert.Equal("shade", RenderSettings.LightMaps[floor.Get<MeshRenderer>()!.LightMapIndex]!.Name);
        Assert.Equal(new Vector2(0.25f), floor.Get<MeshFilter>()!.Mesh!.GetStream<Vector2>(VertexStream.Uv1)[0]);
        Assert.Equal(3, game.Eval<float>("terrain:GetNowPosHeight(10, 20)"), 0.001f);
        // There is no ground under this point, and -1 stands for that. The point before it, at
        // (10, 20), has ground at height 3.
        Assert.Equal(-1, game.Eval<float>("terrain:GetNowPosHeight(10, -20)"));

        game.Go("cellar");
        Assert.Equal(["cellar_floor", "cellar_prefab"], Standing);
        // "cellar" must not inherit the light of "hall": the fog is gone and the ambient colours
        // are back at the values from before the switches.
        Assert.Equal((0, daylight), (RenderSettings.FogEnd, (RenderSettings.AmbientSky, RenderSettings.AmbientGround)));
        Assert.Empty(RenderSettings.LightMaps);
    });

    [Fact]
    public void A_scenes_objects_are_batched_until_they_move_unless_that_is_skipped_once() => Play(static game =>
    {
        game.Camera.Transform.Position = new(0, 1, -10);
        // The request to skip is used up by the next switch: the first visit draws the single
        // mesh, the second the combined one.
        game.Run("scenes:SetSkipStaticBatchCombine(true)");
        game.Go("hall");
        Assert.Equal(["pillar"], MeshesDrawn());
        game.Go("hall");
        Assert.Equal(["(Combined)"], MeshesDrawn());
        // Moving the door takes it out of the batch, so its own mesh is drawn beside the combined
        // one.
        GameObject.FindAll<SlidingDoor>().Single().Transform.Position += Vector3.UnitY;
        Assert.Equal(["(Combined)", "pillar"], MeshesDrawn());

        // Steps three frames and returns the last word of the name of each mesh drawn with the
        // material "stone", without duplicates and sorted. The order of drawing and the rest of a
        // combined mesh's name thus play no part.
        string[] MeshesDrawn()
        {
            game.Step(3);
            return [.. game.Draws.Where(static draw => draw.Material.Name == "stone").Select(static draw => draw.Mesh.Name.Split(' ')[^1]).Distinct().Order()];
        }
    });

    [Fact]
    public void A_main_camera_on_a_rig_outlives_the_rigs_scene() => Play(static game =>
    {
        var camera = game.Camera;
        // Three ways to leave the scene; the empty text stands for a whole switch with Go. Each
        // round hangs the camera on a new rig, which must vanish while the camera keeps running.
        foreach (string change in (string[])["", "terrain:LoadLoadingScene()", "terrain:ChangeScene('cellar', 'cellar', true, nil)"])
        {
            camera.Transform.SetParent(new GameObject("rig").Transform);
            if (change == "") game.Go("hall");
            else game.Run(change);
            game.Settle();
            Assert.True(camera.Running);
            Assert.Null(GameObject.Find("rig"));
        }
    });

    [Fact]
    public void The_callback_comes_a_frame_after_the_last_task_and_may_start_the_next_switch() => Play(static game =>
    {
        // Both are set to Low so that the rise to High during a switch and the return afterwards
        // can be seen.
        Application.BackgroundLoadingPriority = TerrainHelper.DefaultThreadPriority = LoadingPriority.Low;
        // Eleven seconds outlast the delay flag, which, as the end of the test shows, runs out
        // between 8 and 10 seconds after a switch.
        game.Step(11, delta: 1);
        Assert.False(game.Eval<bool>("terrain:GetChangingScenetimeDelayFlag()"));
        // The task number '9' is given as text and is accepted like a number.
        game.Run("scenes:SwitchScene('void', { 1, '9' }, hearing('void', function() go('cave') end))");
        // Both tasks are done within the call, yet the switch still counts as running, because its
        // end and the callback wait for the next frame.
        Assert.Equal(["100 100", true, "void"], game.Run("return states(1, 9), scenes.IsSceneSwitching, scenes.CurrentScene"));
        Assert.Equal(LoadingPriority.High, Application.BackgroundLoadingPriority);
        Assert.Empty(game.Heard);
        game.Step();
        Assert.Equal(["void"], game.Heard);
        Assert.True(game.Eval<bool>("terrain:GetChangingScenetimeDelayFlag()"));

        // This waits for the switch to "cave" that the callback started. It would return at once
        // if the end of the first switch cleared the flag after calling back.
        game.StepUntil("not scenes.IsSceneSwitching");
        Assert.Equal(["cave"], game.Heard);
        Assert.Equal(LoadingPriority.Low, Application.BackgroundLoadingPriority);
        game.Step(8, delta: 1);
        Assert.True(game.Eval<bool>("terrain:GetChangingScenetimeDelayFlag()"));
        game.Step(2, delta: 1);
        Assert.False(game.Eval<bool>("terrain:GetChangingScenetimeDelayFlag()"));
    });

    [Fact]
    public void A_bad_list_of_tasks_is_logged_and_the_switch_ends_all_the_same() => Play(static game =>
    {
        // Each list is paired with a text that must be logged exactly once more. { 3 } names a
        // step without the request it depends on, { 12 } an unknown task, and { 9 } a lone task
        // that runs by itself.
        foreach (var (ids, message) in new[]
        {
            ("nil", "Lua Table Expected."), ("{}", "Did Not Regist Any Switch Scene Task."),
            ("{ 2, 'x' }", "Number Expected."), ("{ 1.5 }", "Number Expected."),
            ("{ 3 }", "TaskIndex[LOAD_EBON_SCENE_PREFAB]"), ("{ 12 }", "TaskIndex[12]"), ("{ 9 }", "Unload Last Scene End."),
        })
        {
            // Counted beforehand because "Number Expected." occurs in two rows, so the total alone
            // would prove nothing.
            int before = game.Logged(message);
            game.Run($"scenes:SwitchScene('field', {ids}, hearing('done'))");
            game.Step(2); // the log only counts what comes again in the very next frame
            Assert.Equal(["done"], game.Heard);
            Assert.False(game.Eval<bool>("scenes.IsSceneSwitching"));
            Assert.True(game.Logged(message) == before + 1, ids);
        }
        Assert.Empty(Standing);
    });

    [Fact]
    public void Tasks_run_once_in_the_order_of_their_list_and_downloads_wait_for_each_request() => Play(static game =>
    {
        // Task 2 is listed twice, and the download, task 8, comes first in the list although it
        // has to wait for the requests.
        game.Run("scenes.CurrentSceneData = 'cave' scenes:SwitchScene('cave', { 8, 2, 3, 4, 2, 1 }, nil)");
        // Task 1 is done at once, the requests 2 and 4 have started, and 3 and 8 are waiting. 0
        // and 6 are not in the list.
        Assert.Equal("-200 100 0 -100 0 -200 -100", game.Eval<string>("states(0, 1, 2, 3, 4, 6, 8)"));
        // The mask has three bits set, so the result is the count 3 followed by three states.
        Assert.Equal([3.0, 100.0, -100.0, -200.0], game.Run("return scenes:GetTaskStateByMask(1 + 8 + 16)"));
        Assert.Equal(2, game.Logged("Unknow Task Index!"));
        // LineOf gives -1 for a text that was not logged, and the lower bound of 0 keeps that from
        // passing as "earlier".
        Assert.InRange(LineOf("Request Bundle Begin.Bundle: ebon scene prefab[cave]"), 0, LineOf("Load Empty Scene Begin"));
        game.StepUntil("not scenes.IsSceneSwitching");
        // Task 5 is not in the list but ends as done: it comes along with task 4, as 11 does with
        // 10 in the tests of doors.
        Assert.Equal("100 100 100", game.Eval<string>("states(3, 5, 8)"));
        Assert.Equal(1, game.Logged("Request Bundle Begin.Bundle: ebon scene prefab[cave]"));
        Assert.Equal(1, game.Logged("Callback Func is null."));

        using var arrive = new ManualResetEventSlim();
        // Holds back the answer until `arrive` is set, then returns null to let the bundle be
        // served. After a minute without the signal it answers with an error instead of blocking
        // on.
        using var server = new WebServer { Misbehave = _ => arrive.Wait(60_000) ? null : new() { Status = 500 } };
        game.Run("scenes.CurrentSceneData, scenes.CurrentSceneComponent = 'field', 'field'");
        // One round for each kind of request. The event is reset before the switch starts;
        // otherwise the signal of the round before would let the answer through and task 8 could
        // begin.
        foreach (var (step, bundle) in new[] { (2, "2dmap/field"), (4, "2dmap/fieldData"), (6, "2dmap/fieldComponent") })
        {
            arrive.Reset();
            server.Offer(bundle);
            game.Run($"scenes:SwitchScene('field', {{ 8, {step} }}, nil)");
            game.Step(3);
            Assert.Equal("-100", game.Eval<string>("states(8)"));
            arrive.Set();
            game.StepUntil("not scenes.IsSceneSwitching");
        }

        int LineOf(string text) => game.LogLines.ToList().FindIndex(line => line.Contains(text));
    });

    [Theory]
    [InlineData("go", "go")]
    [InlineData("go", "change")]
    [InlineData("change", "go")]
    [InlineData("change", "change")]
    public void A_second_change_in_any_frame_of_the_first_shows_the_second(string first, string second) => Play(game =>
    {
        // For each pair of scenes the second change starts 0, 1, 2 and more frames after the
        // first, until the first completes before the second can begin. This covers each frame of
        // the first change without fixing how many there are.
        foreach (var (from, to) in new[] { ("field", "cave"), ("field", "field"), ("field", "hall"), ("hall", "cave"), ("hall", "cellar") })
            for (int frames = 0; ; frames++)
            {
                // Each round starts from a settled "arena", so that nothing from the round before
                // is still loading.
                game.Go("arena");
                game.Settle();
                game.Run($"{first}('{from}')");
                for (int i = 0; i < frames; i++)
                {
                    // Gives background loading a little real time, so that later rounds interrupt
                    // the first change at later stages.
                    Thread.Sleep(2);
                    game.Step();
                }
                if (game.Heard.Length > 0) break;

                // Put in front of both sides of the comparisons, so that a failure tells which
                // pair and frame it belongs to.
                string when = $"from {from} to {to} after {frames} frames: ";
                game.Run($"{second}('{to}')");
                game.StepUntil("heard[1]");
                game.Settle();
                // Steps on after everything has settled, so that a late callback or object of the
                // first change would still be caught.
                game.Step(3);
                Assert.Equal(when + to, when + string.Join(' ', game.Heard));
                Assert.Equal(when + (to is "hall" or "cellar" ? $"{to}_floor {to}_prefab" : to), when + string.Join(' ', Standing));
                Assert.Equal(when + "false false", when + game.Eval<string>("tostring(scenes.IsSceneSwitching) .. ' ' .. tostring(terrain:IsLoadingScene())"));
                // The area number tells the two maps apart: 1 on "field", 2 on "cave".
                if (to is "field" or "cave") Assert.Equal(when + (to == "field" ? 1 : 2), when + game.Eval<int>("map:GetAreaNoOfPosition(1, 1)"));
                Assert.Equal(when, when + game.Eval<string>("held_callbacks()"));
            }
    });

    [Fact]
    public void A_scene_that_a_script_leaves_while_the_old_objects_are_destroyed_for_it_is_not_built() => Play(static game =>
    {
        game.Run("go('hall')");
        game.Step();
        // The lamp belongs to the scene that is being left, so the switch to "hall" destroys it,
        // and its handler starts another switch in the middle of that work. "hall" must then
        // neither stand nor be heard.
        game.Run("""
            local lamp = EbonEngine.GameObject.Create('lamp', nil)
            lamp:Add('BehaviourHelper'):RigisterOnDestroy(function() go('cave') end)
            """);
        game.StepUntil("heard[1]");
        game.Settle();
        Assert.Equal(["cave"], game.Heard);
        Assert.Equal(["cave"], Standing);
    });

    [Theory]
    [InlineData("go")]
    [InlineData("change")]
    public void A_3D_scene_is_entered_when_rays_find_its_large_ground_without_delay(string way) => Play(game =>
    {
        const int Triangles = 300_000;
        var mesh = new Mesh
        {
            Vertices = [.. Enumerable.Range(0, Triangles * 3).Select(static i => new Vector3(i / 3 % 500 + i % 3 / 2, 0, i / 1500 + i % 3 % 2))],
            Triangles = [.. Enumerable.Range(0, Triangles * 3)],
        };
        game.Run($"{way}('hall')");
        // The mesh is added once the hall's floor exists but before the end of the change is
        // heard, so the change itself has to wait for its preparation.
        game.StepUntil(static () => GameObject.Find("hall_floor") != null);
        new GameObject("plain").Add<MeshCollider>().Mesh = mesh;
        game.StepUntil("heard[1]");
        // Checked without a further frame: the preparation must be finished by the time the script
        // hears of the end.
        Assert.True(Physics.Preparation.Done);
    });

    /// <summary>
    /// The states are those of tasks 2 to 7, in pairs of request and use. A missing bundle fails
    /// both tasks of its pair. Damage "empty" leaves a bundle that opens but whose asset has
    /// another name, so the use alone fails, except for the component list, where that is accepted.
    /// "cave" and "component_info" are the expected names with unreadable content.
    /// </summary>
    [Theory]
    [InlineData("2dmap/cave", "missing", "200 200 100 100 100 100")]
    [InlineData("2dmap/cave", "empty", "100 200 100 100 100 100")]
    [InlineData("2dmap/caveData", "missing", "100 100 200 200 100 100")]
    [InlineData("2dmap/caveData", "empty", "100 100 100 200 100 100")]
    [InlineData("2dmap/caveData", "cave", "100 100 100 200 100 100")]
    [InlineData("2dmap/caveComponent", "missing", "100 100 100 100 200 200")]
    [InlineData("2dmap/caveComponent", "empty", "100 100 100 100 100 100")]
    [InlineData("2dmap/caveComponent", "component_info", "100 100 100 100 100 200")]
    public void A_missing_or_damaged_file_of_a_map_fails_its_step_and_nothing_of_the_previous_map_stays(
        string bundle, string damage, string states) => Play(game =>
    {
        game.Go("field");
        byte[] whole = File.ReadAllBytes(ModelGame.FileOf(bundle));
        if (damage == "missing") File.Delete(ModelGame.FileOf(bundle));
        else Replace(bundle, new TextAsset(damage, "\n\u007fthis is cut off"u8.ToArray()));
        game.Go("cave");
        Assert.Equal(states, game.Eval<string>("states(2, 3, 4, 5, 6, 7)"));
        Assert.DoesNotContain("field", Standing);
        // Without a readable grid the cell is blocked and no way is found. Cell (1, 1) of "field"
        // is free, so its old grid cannot be what answers here.
        Assert.Equal(bundle.EndsWith("Data"), game.Eval<bool>("map:IsBlock(1, 1, true)"));
        Assert.NotEqual(bundle.EndsWith("Data"), game.Eval<bool>("map:FindWay(Vector2.New(1, 1), Vector2.New(9, 2), 0, false)"));

        game.Settle();
        // The file is restored after loading has settled. All six tasks must now succeed, so the
        // failure was not remembered.
        File.WriteAllBytes(ModelGame.FileOf(bundle), whole);
        game.Go("cave");
        Assert.Equal("100 100 100 100 100 100", game.Eval<string>("states(2, 3, 4, 5, 6, 7)"));
    });

    /// <summary>
    /// With isMissing false the bundle exists but holds no assets. The scene's bundle then still
    /// passes task 10, and task 11 fails in each of the four cases.
    /// </summary>
    [Theory]
    [InlineData("map/scene/hall", true, "200 200")]
    [InlineData("map/scene/hall", false, "100 200")]
    [InlineData("map/scene/hall_prefab", true, "100 200")]
    [InlineData("map/scene/hall_prefab", false, "100 200")]
    public void A_missing_part_of_a_3D_scene_fails_its_step(string bundle, bool isMissing, string states) => Play(game =>
    {
        if (isMissing) File.Delete(ModelGame.FileOf(bundle));
        else Replace(bundle);
        game.Go("hall");
        Assert.Equal(states, game.Eval<string>("states(10, 11)"));
        // Waits until no bundle of a scene is open or loading, which must also come about after a
        // failure.
        game.Settle();
    });

    [Fact]
    public void A_closed_door_of_a_3D_scene_blocks_although_the_grid_arrives_late() => Play(static game =>
    {
        using var arrive = new ManualResetEventSlim();
        using var server = new TestServer.WebServer { Misbehave = _ => arrive.Wait(60_000) ? null : new() { Status = 500 } };
        server.Offer("2dmap/caveData");
        game.Run("scenes.CurrentSceneData = 'cave' scenes:SwitchScene('hall', { 1, 10, 4, 9 }, nil)");
        game.StepUntil("states(10) == '100'");
        int frames = 0;
        // The test does not fix whether task 11 may finish before the grid is there: it goes on
        // when that happens or after 200 frames.
        game.StepUntil(() => ++frames > 200 || game.Eval<string>("states(11)") == "100");
        // Two frames in which the closed door can report its line while there is still no grid to
        // hold it.
        game.Step(2);
        arrive.Set();
        game.StepUntil("not scenes.IsSceneSwitching");
        game.Step();
        Assert.Equal([true, false], game.Run("return map:IsBlock(20, 12, false), map:IsBlock(20, 14, false)"));
    });

    [Fact]
    public void A_grid_that_is_read_again_has_the_lines_of_doors_and_lifts_as_they_are() => Play(static game =>
    {
        game.Run("scenes.CurrentSceneData = 'cave' scenes:SwitchScene('hall', { 1, 10, 4, 9 }, nil)");
        game.StepUntil("not scenes.IsSceneSwitching");
        var lift = new GameObject("lift").Add<MobilePlatformBaseOnAvatar>();
        // The points 2 to 4 and the default of the first span a square with sides of 6.5. Sides 1
        // to 3 are closed and the fourth is left as it is.
        lift.SetVector3PropValue("blockPoint2", new(6.5f, 0, 0));
        lift.SetVector3PropValue("blockPoint3", new(6.5f, 6.5f, 0));
        lift.SetVector3PropValue("blockPoint4", new(0, 6.5f, 0));
        foreach (int closedSide in (int[])[1, 2, 3]) lift.SetIntPropValue($"is_open_line_{closedSide}", 2);
        game.Step();

        // Task 4 alone replaces the grid while door and lift stay in place, so their lines have to
        // be entered into the new one. Cell (6, 3) lies on the closed edge between the points 2
        // and 3, and (0, 3) on the fourth side, which does not block.
        game.Run("scenes:SwitchScene('hall', { 4 }, nil)");
        game.StepUntil("not scenes.IsSceneSwitching");
        Assert.Equal([true, true, false, false],
            game.Run("return map:IsBlock(20, 12, false), map:IsBlock(6, 3, false), map:IsBlock(0, 3, false), map:IsBlock(0, 6, false)"));
    });

    [Fact]
    public void A_door_that_closes_behind_the_player_does_not_block_the_next_map() => Play(static game =>
    {
        game.Run("scenes.CurrentSceneData = 'cave' scenes:SwitchScene('hall', { 1, 10, 4, 9 }, nil)");
        game.StepUntil("not scenes.IsSceneSwitching");
        game.Step();
        // This list has neither task 1 nor task 9, and the hall's door still exists afterwards, so
        // it can be closed while the grid of "field" is in use.
        game.Run("scenes.CurrentSceneData = 'field' scenes:SwitchScene('field', { 2, 4 }, nil)");
        game.StepUntil("not scenes.IsSceneSwitching");
        GameObject.FindAll<SlidingDoor>().Single().MoveClose();
        game.Step(2);
        // The same cell is blocked by the closed door in the tests above, but there it is the
        // hall's own grid.
        Assert.False(game.Eval<bool>("map:IsBlock(20, 12, false)"));
    });

    [Fact]
    public void The_grid_size_of_the_scripts_applies_to_the_next_map_file() => Play(static game =>
    {
        // Set before the switch, because the size is used when the map file is read.
        game.Run("terrain:SetGridSize(64, 32)");
        game.Go("cave");
        var grid = TerrainHelper.Instance.GetTerrainLoader();
        Assert.Equal((16, 32), (grid.mask_width, grid.mask_height));
    });

    [Fact]
    public void Names_that_leave_their_folder_are_refused() => Play(static game =>
    {
        // The last name passes through two languages: C# turns the four backslashes into two, and
        // Lua turns those into one.
        foreach (string name in (string[])["../2dmap/cave", "/cave", "..\\\\cave"])
        {
            game.Run($"scenes:SwitchScene('{name}', {{ 2, 10 }}, nil) terrain:AddSceneResInfo('2dmap/{name}/../x')");
            game.StepUntil("not scenes.IsSceneSwitching");
            Assert.Equal("200 200", game.Eval<string>("states(2, 10)"));
        }
        // Three names, each refused in three places: by task 2, by task 10 and by AddSceneResInfo.
        Assert.Equal(9, game.Logged("is refused"));
        Assert.Empty(TerrainHelper.Instance.TmpResEnsureList);
    });

    /// <summary>
    /// Type 1 fetches the named file, type 2 also the remaining file outside the scenes, and type 3
    /// the other scene too, which completes the package. The expected names are sorted, so the
    /// order of the downloads is not checked.
    /// </summary>
    [Theory]
    [InlineData(1, "hall", false)]
    [InlineData(2, "hall plain", false)]
    [InlineData(3, "cellar hall plain", true)]
    public void The_download_step_fetches_what_the_check_type_asks_for(int checkType, string asked, bool isFull) => Play(game =>
    {
        using var server = new WebServer();
        server.Offer("map/scene/hall", "map/scene/cellar", "gui/Atlas/plain");
        // The same file with and without a leading slash must count as one entry.
        game.Run($"terrain.checkType = {checkType} terrain:AddSceneResInfo('map/scene/hall.ebon3d') terrain:AddSceneResInfo('/map/scene/hall.ebon3d')");
        Assert.Single(TerrainHelper.Instance.TmpResEnsureList);
        game.Go("cave");
        Assert.Equal("100", game.Eval<string>("states(8)"));
        Assert.Equal(asked, string.Join(' ', server.Asked()));
        Assert.Equal(isFull, ClientInfo.IsFullPackage);
        game.Go("cave");   // has nothing left to fetch
    });

    [Fact]
    public void A_file_that_was_named_for_an_earlier_scene_can_be_named_again_when_a_script_has_emptied_the_list() => Play(static game =>
    {
        const string Name = "terrain:AddSceneResInfo('map/scene/hall.ebon3d') ";
        // The script empties the list directly. The file must then be accepted again, but its
        // repetition must not, so the check for duplicates has to agree with what the list holds
        // now.
        game.Run(Name + "terrain.TmpResEnsureList:Clear() " + Name + Name);
        Assert.Single(TerrainHelper.Instance.TmpResEnsureList);
    });

    [Fact]
    public void Without_the_list_of_remaining_files_a_download_does_not_complete_the_package() => Play(static game =>
    {
        using var server = new WebServer();
        server.Offer("map/scene/hall", "map/scene/cellar");
        // A lone bracket is not valid JSON, so reloading loses the list. This has to follow Offer,
        // which fills the list of remaining files itself.
        Installation.Put(Application.Folders.Writable, "version/remote/android_remain_file.json", "[");
        ResService.Instance.ReloadRemainFileJson();
        game.Run("terrain.checkType = 3 terrain:AddSceneResInfo('map/scene/hall.ebon3d')");
        game.Go("cave");
        // Type 3 would also fetch "cellar" if the list were known. Without it just the named file
        // is fetched, and the package must not be taken for complete.
        Assert.Equal(["hall"], server.Asked());
        Assert.False(ClientInfo.IsFullPackage);
    });

    [Fact]
    public void A_download_that_fails_or_is_displaced_by_another_fails_its_step() => Play(static game =>
    {
        using var server = new WebServer { Misbehave = static _ => new() { Status = 404 } };
        server.Offer("map/scene/hall");
        game.Run("terrain.checkType = 3");
        game.Go("cave");
        Assert.Equal("200", game.Eval<string>("states(8)"));
        Assert.False(ClientInfo.IsFullPackage);

        server.Misbehave = null;
        // Both downloads start in one script, so the second takes the place of the switch's own
        // before any frame has passed. The switch must still come to its end, with task 8 failed.
        game.Run("scenes:SwitchScene('cave', { 8 }, nil) terrain:DownloadSceneRes(nil)");
        game.StepUntil("not scenes.IsSceneSwitching");
        Assert.Equal("200", game.Eval<string>("states(8)"));
    });

    [Fact]
    public void A_switch_ends_the_weather_and_releases_a_text_field() => Play(static game =>
    {
        game.Go("field");
        game.Run("terrain:LoadTerrainTile(0, 0) RainManager.GetInstance():OpenRain('weather/rain.ebon3d')");
        game.Run("SnowManager.GetInstance():CreateSnowCamera(60, 1, 100, 10, 45, 0, 0) SnowManager.GetInstance():OpenSnow('weather/snow.ebon3d')");
        game.StepUntil(static () => Tile("0_0").SharedMaterial?.Shader.Name == "J/Scene/ScenefloorWaterFlow" && GameObject.Find("SnowGroup") is not null);
        // The material is kept because its tile goes with the old map, and the test has to see
        // that this very material gets its dry shader back.
        var wet = Tile("0_0").SharedMaterial!;
        // The field is kept across scenes, so the selection has to be released by the switch and
        // cannot vanish merely because its object was destroyed.
        var field = new GameObject("name") { KeptAcrossScenes = true }.Add<UIInput>();
        UIInput.akeyboardtype = 0;
        UICamera.selectedObject = field.GameObject;
        game.Step();

        game.Run("scenes:SwitchScene('cave', { 2 }, nil)");
        game.StepUntil("not scenes.IsSceneSwitching");
        Assert.Equal("J/Scene/SpriteOrder2", wet.Shader.Name);
        Assert.Null(GameObject.Find("RainCamera"));
        Assert.Null(GameObject.Find("SnowCamera"));
        game.Go("cave");
        Assert.Null(UICamera.selectedObject);
    });

    /// <summary>
    /// Seven old entries are not enough for an eviction; with the eighth, old ones go. Asking for
    /// map3 to map6 finds no component list and returns null, yet it renews those entries. That
    /// leaves these four and the new map7, five in all, while map0 to map2 are dropped.
    /// </summary>
    [Fact(DisableParallelization = true)]
    public void Configurations_are_evicted_only_when_they_are_old_and_many()
    {
        using var stage = new Stage();
        var cache = new SceneConfigCache();
        for (int i = 0; i < 7; i++) cache.AddSceneObstacleConfigToCache($"map{i}", []);
        stage.Step(delta: 1300);
        cache.TryClearSceneConfigCache();
        Assert.Equal(7, cache.Count);

        cache.AddSceneComponentConfigToCache("map7", []);
        for (int i = 3; i < 7; i++) Assert.Null(cache.GetSceneComponentConfigFromCache($"map{i}"));
        cache.TryClearSceneConfigCache();
        Assert.Equal(5, cache.Count);
        Assert.Null(cache.GetSceneObstacleConfigFromCache("map2"));
    }
}
