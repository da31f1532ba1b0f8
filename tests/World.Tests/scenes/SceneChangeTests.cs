/*
 * Checks what a script experiences while it changes the scene through `terrain`: which
 * notifications arrive, in what order, and which callbacks are still held afterwards. The tests
 * run inside Play, build the script call with Change or write it out, and step frames with Settle
 * or StepUntil while notifications collect in the script's list `heard`. Reading game.Heard
 * empties that list, so an assertion sees what came since the previous read, and the order of the
 * reads matters. Failing paths are reached by deleting or damaging bundles, or by a WebServer that
 * answers with an error.
 */
using Actor.Tests;
using Client.Core;
using EbonEngine;
using TestServer;
using static World.Tests.SceneGame;

namespace World.Tests;

/// <summary>The scene change that scripts drive through the facade.</summary>
public class SceneChangeTests
{
    /// <summary>
    /// Builds script text and runs nothing itself. The flags are spelled out because C# would print
    /// True and False, which Lua takes for undefined names. Change("hall", false, true) yields
    /// SetIs2DMap(false) followed by ChangeScene('hall', 'hall', true, ...). The callback 'never'
    /// is so named that a call of it would stand out in an exact comparison of `heard`.
    /// </summary>
    static string Change(string scene, bool is2D, bool noHeights = false) =>
        $"terrain:SetIs2DMap({(is2D ? "true" : "false")}) "
        + $"terrain:ChangeScene('{scene}', '{scene}', {(noHeights ? "true" : "false")}, "
        + "hearing('never'), hearing('config'), hearing('progress'), hearing('tips'))";

    [Fact]
    public void A_2D_map_is_changed_stage_by_stage() => Play(static game =>
    {
        // Two registrations in a row: just 'unloaded' is heard, so the later one displaces the
        // earlier.
        game.Run("terrain:RegisterUnLoadResCompleteCallBack(hearing('old')) "
            + "terrain:RegisterUnLoadResCompleteCallBack(hearing('unloaded')) terrain:UnLoadResourceInPool()");
        Assert.Equal(["unloaded"], game.Heard);
        // Loading counts as begun from the unloading on, before ChangeScene is called, and lasts
        // until loadingEnd.
        Assert.True(game.Eval<bool>("terrain:IsLoadingScene()"));
        game.Run("terrain:LoadLoadingScene() terrain:SetGridSize(64, 64) " + Change("field", is2D: true));
        // No frame has been stepped since the call, so this stage is reported inside ChangeScene
        // itself.
        Assert.Equal(["progress,ChangerScene"], game.Heard);
        game.Settle();
        string[] stages = game.Heard;
        Assert.Contains("progress,OnLoadSceneEbonComplete,0", stages);
        // Stages with "Ebon" in their name are filtered out and checked by Contains above, so the
        // test does not fix where they fall among the configuration stages.
        Assert.Equal(["tips,terrain_init_config", "progress,CoroutineLoadSceneConfig,0", "progress,OnLoadSceneConfigComplete,0"],
            stages.Where(static stage => !stage.Contains("Ebon")));

        game.Run("terrain:LoadSceneObstacleInfo() terrain:UnloadPreScene() terrain:LoadComponentAsync() terrain:LoadTerrainTile(0, 0)");
        game.Run("terrain:DownloadSceneRes(hearing('end')) terrain:ChangeSceneSuccess() terrain:loadingEnd()");
        // No frame is stepped for these either. 'end' is handed to DownloadSceneRes but is heard
        // last, once loadingEnd has run, and carries the result of the download.
        Assert.Equal(["tips,terrain_check_res", "progress,DownloadSceneRes", "tips,scene_loading_finish",
            "progress,DownloadSceneResComplete", "progress,TerrainLoadSuccess", "end,true"], game.Heard);
        Assert.Equal([false, false, 0.0], game.Run("return terrain:IsLoadingScene(), map:IsBlock(150, 150, true), terrain:GetSceneResTotalSize()"));
        game.Settle();
        Assert.Equal("field_0_0", Tile("0_0").Shows());
        Assert.Equal(2, Maps.Map!.Components!.Children.Count);
        // Of the names given to `hearing`, these two are still held after the end of loading,
        // while 'progress', 'tips' and 'end' have been let go.
        Assert.Equal("config unloaded", game.Eval<string>("held_callbacks()"));

        // The map file is cached now, so its stage is reported inside the call.
        game.Run(Change("field", is2D: true));
        Assert.Equal(["progress,ChangerScene", "progress,OnLoadSceneConfigComplete,0"], game.Heard);
    });

    [Fact]
    public void A_second_change_replaces_the_first() => Play(static game =>
    {
        // Both changes start in one script, with no frame between them. The second passes a single
        // callback, so the one "progress" entry below belongs to the first change, whose 'config'
        // must not follow.
        game.Run(Change("hall", is2D: true, noHeights: true) + " terrain:ChangeScene('cellar', 'cellar', true, hearing('second'))");
        game.Settle();
        Assert.Equal(["progress,ChangerScene", "second"], game.Heard);
        Assert.Equal(["cellar_floor", "cellar_prefab"], Standing);
        Assert.Equal("", game.Eval<string>("held_callbacks()"));

        game.Run(Change("field", is2D: true) + Change("hall", is2D: false));
        game.Settle();
        // Both changes report their start, but one configuration stage follows instead of two: the
        // change to "field" is given up before it gets that far.
        Assert.Equal(["progress,ChangerScene", "progress,ChangerScene", "tips,terrain_init_config"], game.Heard);
        Assert.Equal(["hall_floor", "hall_prefab"], Standing);
        game.StepUntil("terrain.mLoadSceneModelComplete");
    });

    [Theory]
    [InlineData("tips,terrain_check_res")]
    [InlineData("tips,scene_loading_finish")]
    [InlineData("progress,TerrainLoadSuccess")]
    public void A_notification_that_begins_a_switch_is_the_last_of_its_change(string last) => Play(game =>
    {
        // The function given to `hearing` runs after the entry is in the list, so it can compare
        // the newest entry with the chosen one and leave for "cave" from within the notification.
        // The doubled dollar sign keeps single braces literal and makes {{last}} the hole.
        game.Run($$"""
            local function leaving(name)
              return hearing(name, function() if heard[#heard] == '{{last}}' then go 'cave' end end)
            end
            terrain:SetIs2DMap(true)
            terrain:ChangeScene('field', 'field', false, nil, hearing 'config', leaving 'progress', leaving 'tips')
            """);
        game.Settle();
        game.Run("terrain:DownloadSceneRes(hearing 'end') terrain:ChangeSceneSuccess() terrain:loadingEnd()");
        game.StepUntil("heard[#heard] == 'cave'");
        // The two entries must be neighbours: anything that the abandoned change still reported,
        // 'end' included, would stand between them or after them.
        Assert.Equal([last, "cave"], game.Heard[^2..]);
        Assert.Equal("", game.Eval<string>("held_callbacks()"));
    });

    [Fact]
    public void A_download_may_come_before_its_change() => Play(static game =>
    {
        // The second time it comes after the end of another change.
        for (int round = 0; round < 2; round++)
        {
            // The callback of the download has to outlive the start of the change: 'end' is heard
            // at loadingEnd, after the change has reported 'config'.
            game.Run("terrain:DownloadSceneRes(hearing 'end')" + Change("hall", is2D: false, noHeights: true));
            game.StepUntil("heard[#heard] == 'config'");
            game.Run("terrain:loadingEnd()");
            Assert.Equal("end,true", game.Heard[^1]);
        }
    });

    [Fact]
    public void A_scene_may_arrive_after_the_end_of_loading_unless_a_switch_replaces_it() => Play(static game =>
    {
        // loadingEnd is called in the same script as the change, long before the scene's bundles
        // can have arrived.
        string change = Change("hall", is2D: false, noHeights: true) + " terrain:loadingEnd()";
        game.Run(change);
        game.StepUntil("heard[#heard] == 'config'");
        // The list is emptied because Go asserts that "cellar" is the one entry. A late 'config'
        // from the replaced change to "hall" would make that comparison fail.
        game.Run(change + " heard = {}");
        game.Go("cellar");
        Assert.Equal("", game.Eval<string>("held_callbacks()"));
    });

    [Fact]
    public void A_change_during_which_an_update_came_can_still_be_completed() => Play(static game =>
    {
        game.Run(Change("field", is2D: true));
        game.Settle();
        // The update falls between the loading of the configuration and the steps that use it, so
        // those steps must still find the grid and the two components.
        game.ReloadAfterUpdate();
        game.Run("terrain:LoadSceneObstacleInfo() terrain:LoadComponentAsync()");
        game.Settle();
        Assert.True(game.Eval<bool>("terrain.mLoadSceneObstacleComplete"));
        Assert.Equal(2, Maps.Map!.Components!.Children.Count);
    });

    /// <summary>
    /// The third value is an entry that must be heard in spite of the missing bundle. A missing
    /// component list or prefab bundle still lets the change report its configuration, whereas a
    /// missing main bundle or map file is reported as a failed download.
    /// </summary>
    [Theory]
    [InlineData("2dmap/cave", "cave", "tips,terrain_download_failed")]
    [InlineData("2dmap/caveData", "cave", "tips,terrain_download_failed")]
    [InlineData("2dmap/caveComponent", "cave", "progress,OnLoadSceneConfigComplete,0")]
    [InlineData("map/scene/hall", "hall", "tips,terrain_download_failed")]
    [InlineData("map/scene/hall_prefab", "hall", "config")]
    public void A_missing_bundle_does_not_leave_the_script_waiting(string bundle, string scene, string heard) => Play(game =>
    {
        File.Delete(ModelGame.FileOf(bundle));
        // Both flags follow from the scene: "cave" is changed as a 2D map with heights, "hall" as
        // a 3D scene without them.
        game.Run(Change(scene, is2D: scene == "cave", noHeights: scene == "hall"));
        game.Settle();
        Assert.Contains(heard, game.Heard);
        Assert.Equal(scene == "cave", game.Eval<bool>("terrain.mLoadSceneComponentConfigComplete"));
    });

    [Fact]
    public void Pillars_and_doors_that_could_not_be_downloaded_come_later_unless_the_scene_has_been_left() => Play(static game =>
    {
        // Task 4 alone reads the grid of "cave", which the IsBlock calls at the end need, since
        // the 3D changes below bring no map file.
        game.Run("scenes.CurrentSceneData = 'cave' scenes:SwitchScene('cave', { 4 }, nil)");
        game.StepUntil("not scenes.IsSceneSwitching");
        using var server = new WebServer { Misbehave = static _ => new() { Status = 500 } };
        server.Offer("map/scene/hall_prefab", "map/scene/cellar_prefab");
        // "cellar" is left for "hall" while its prefab bundle is still outstanding, so two
        // downloads are open when the server recovers and just one of them is still wanted.
        foreach (string scene in (string[])["cellar", "hall"])
        {
            game.Run(Change(scene, is2D: false, noHeights: true));
            game.StepUntil("heard[#heard] == 'config'");
        }
        Assert.Equal(["hall_floor"], Standing);
        // Read for its side effect: the list is emptied, so that the last assertion covers the
        // late arrival alone.
        _ = game.Heard;

        server.Misbehave = null;
        game.Step(1, delta: 11);
        game.StepUntil(static () => Standing is ["hall_floor", "hall_prefab"]);
        // Gives the prefab of the abandoned "cellar" 200 more frames in which it could wrongly
        // appear.
        game.Step(200);
        // One blocked and one free cell are asked for, so neither a grid that blocks everything
        // nor one that blocks nothing would pass.
        Assert.Equal([true, false], game.Run("return map:IsBlock(16, 12, false), map:IsBlock(16, 14, false)"));
        Assert.Equal(["hall_floor", "hall_prefab"], Standing);
        Assert.Empty(game.Heard);
    });

    [Fact]
    public void A_damaged_map_file_fails_the_change_and_is_read_again_by_the_next() => Play(static game =>
    {
        byte[] whole = File.ReadAllBytes(ModelGame.FileOf("2dmap/caveData"));
        // The bundle itself opens and its asset has the expected name. The failure therefore comes
        // from reading the content, not from fetching the file.
        Replace("2dmap/caveData", new TextAsset("cave", "\n\u007fthis is cut off"u8.ToArray()));
        Assert.False(Installs());
        Assert.Equal("tips,terrain_download_failed", game.Heard[^1]);
        File.WriteAllBytes(ModelGame.FileOf("2dmap/caveData"), whole);
        // Passes only if the failed attempt left nothing behind in the cache that would be used in
        // place of the restored file.
        Assert.True(Installs());

        // Runs a whole change and tells whether the grid could be put in place. The notifications
        // stay unread, which the check of the last entry relies on.
        bool Installs()
        {
            game.Run(Change("cave", is2D: true));
            game.Settle();
            game.Run("terrain:LoadSceneObstacleInfo()");
            return game.Eval<bool>("terrain.mLoadSceneObstacleComplete");
        }
    });

    [Fact]
    public void Rain_wets_the_new_maps_tiles_when_a_change_keeps_the_weather() => Play(static game =>
    {
        foreach (string scene in (string[])["field", "cave"])
        {
            game.Run(Change(scene, is2D: true));
            game.Settle();
            game.Run("terrain:UnloadPreScene() terrain:LoadTerrainTile(0, 0) RainManager.GetInstance():OpenRain 'weather/rain.ebon3d'");
            // The wait is the check. In the second round the rain from "field" is still on, as
            // nothing has closed it, and the tile of "cave" must get the wet shader too.
            game.StepUntil(static () => Tile("0_0").SharedMaterial?.Shader.Name == "J/Scene/ScenefloorWaterFlow");
        }
    });

    [Fact]
    public void The_end_of_loading_tells_whether_the_download_succeeded() => Play(static game =>
    {
        using var server = new WebServer { Misbehave = static _ => new() { Status = 404 } };
        server.Offer("map/scene/hall", "map/scene/cellar");
        Assert.Equal(["tips,terrain_check_res", "tips,terrain_download_res", "tips,DownLoadError", "tips,terrain_download_failed", "end,false"],
            Download(checkType: 1));
        // "cellar" is on offer as well, but check type 1 asks for the named file alone.
        Assert.Equal(["hall"], server.Asked());

        server.Misbehave = null;
        Assert.Equal(["tips,terrain_check_res", "tips,terrain_download_res", "tips,scene_loading_finish", "end,true"], Download(checkType: 1));
        // Still incomplete because "cellar" is outstanding. The next call, with check type 3,
        // fetches it as well and completes the package.
        Assert.False(ClientInfo.IsFullPackage);
        Assert.Equal("end,true", Download(checkType: 3)[^1]);
        Assert.True(ClientInfo.IsFullPackage);
        Assert.Equal("", game.Eval<string>("held_callbacks()"));

        // Calls loadingEnd from within the tip that closes the download, good or bad, since 'end'
        // is delivered by loadingEnd. The file is named anew in each call, and the wait looks for
        // an entry that starts with "end", whatever its result.
        string[] Download(int checkType)
        {
            game.Run($$"""
                terrain.checkType = {{checkType}}
                terrain.NotifyTipsStage = hearing('tips', function(stage)
                  if stage == 'scene_loading_finish' or stage == 'terrain_download_failed' then terrain:loadingEnd() end
                end)
                terrain:AddSceneResInfo('map/scene/hall.ebon3d')
                terrain:DownloadSceneResEx(hearing('end'), false)
                """);
            game.StepUntil("heard[#heard]:find('^end')");
            return game.Heard;
        }
    });
}
