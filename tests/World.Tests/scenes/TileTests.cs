/*
 * Tests how map tiles, their masks and the map's components are loaded, shown, cached and
 * released. Most tests play a scripted game: they enter a scene, call the terrain from script,
 * step frames and then look at the renderers, the callbacks heard and the tile cache. Several make
 * the server fail or hold back answers, or limit decoding, to reach a certain moment of a load.
 * Large time steps stand in for waiting, so the order of script calls, steps and checks matters: a
 * check without a step before it demands an immediate effect. One test drives a tile cache
 * directly, without a game.
 */
using System.Numerics;
using Actor.Tests;
using Client.Core;
using Client.Res;
using Client.World;
using EbonEngine;
using TestServer;
using static World.Tests.SceneGame;

namespace World.Tests;

public class TileTests
{
    [Fact]
    public void A_view_of_five_by_five_tiles_loads_at_one_tile_per_frame() => Play(static game =>
    {
        game.Go("field");
        // Each frame waits for the loader and decoder threads; if a busy machine needs longer, the test retries with another view and
        // longer frames.
        Assert.True(FramesFor(5, 5, milliseconds: 60) <= 32 || FramesFor(5, 0, milliseconds: 250) <= 32);

        // The two views, rows 5 to 9 and rows 0 to 4, share no tile, so what the first attempt
        // cached cannot speed up the second. At one tile per frame 25 frames are the minimum,
        // which leaves 7 for the threads to get going.
        int FramesFor(int left, int top, int milliseconds)
        {
            game.Run($"terrain:LoadTerrainTile({left}, {top}, {left + 4}, {top + 4}, hearing('view'))");
            // Names run row by row: with left 5 and top 5, n = 7 gives 7_6.
            string[] tiles = [.. Enumerable.Range(0, 25).Select(n => $"{left + n % 5}_{top + n / 5}")];
            int frames = 0;
            // The cap of 200 frames ends the loop when a tile stays missing, so that the checks
            // below fail instead of the test hanging.
            for (int shown = 0; shown < 25 && frames < 200; frames++)
            {
                Thread.Sleep(milliseconds);
                game.Step();
                int before = shown;
                shown = tiles.Count(static tile => Tile(tile).Shows() is not null);
                Assert.InRange(shown - before, 0, 1);
            }
            Assert.Equal(["view"], game.Heard);
            Assert.All(tiles, static tile => Assert.Equal("field_" + tile, Tile(tile).Shows()));
            // Tiles of one size are expected to share a single mesh instead of each having its
            // own.
            Assert.Single(tiles.Select(static tile => Tile(tile).GameObject.Get<MeshFilter>()!.Mesh).Distinct());
            return frames;
        }
    });

    [Fact]
    public void A_new_tile_size_applies_to_tiles_that_are_loaded_afterwards() => Play(static game =>
    {
        game.Go("field");
        game.Run("terrain:SetTileSize(16) terrain:LoadTerrainTile(1, 1)");
        game.Settle();
        // This range covers 1_1, which is already loaded and keeps its width of 16, and 2_1, which
        // is new and gets 32.
        game.Run("terrain:SetTileSize(32) terrain:LoadTerrainTile(1, 1, 2, 1, nil)");
        game.Settle();
        Assert.Equal([("SceneTileMesh", 16), ("ScriptedMesh", 32)],
            ((string[])["1_1", "2_1"]).Select(static tile => (Tile(tile).Get<MeshFilter>()!.Mesh!.Name, Tile(tile).Bounds.Size.X)));
    });

    [Fact]
    public void The_callback_of_a_range_comes_once_whatever_its_tiles_are() => Play(static game =>
    {
        game.Go("cave");
        File.Delete(ModelGame.FileOf("2dmap/cave/cave_0_1"));
        Replace("2dmap/cave/cave_1_0", new TextAsset("cave_1_0", new byte[40]));
        // Columns -1 and 2 lie outside the cave, 0_1 has no file and 1_0 holds 40 zero bytes, yet
        // the first range must still report. The second range wants tiles that the first is
        // already loading and must get its own callback.
        game.Run("terrain:LoadTerrainTile(-1, 0, 2, 1, hearing('mixed')) terrain:LoadTerrainTile(0, 0, 1, 1, hearing('joined'))");
        Assert.Empty(game.Heard);
        game.Settle();
        Assert.Equal(["mixed", "joined"], game.Heard);
        Assert.Equal(["cave_0_0", null, null, "cave_1_1"], ((string[])["0_0", "0_1", "1_0", "1_1"]).Select(static tile => Tile(tile).Shows()));
        Assert.Equal(["J/Scene/SpriteOrder2", "J/Scene/SpriteAlphaOrder5"],
            ((string[])["0_0", "1_1"]).Select(static tile => Tile(tile).SharedMaterial!.Shader.Name));

        game.Run("""
            terrain:LoadTerrainTile(1, 1, 2, 1, hearing('cached, then invalid'))
            terrain:LoadTerrainTile(5, 5, 6, 6, hearing('all invalid'))
            terrain:LoadTerrainTile(1, 1, 0, 0, hearing('backwards'))
            """);
        // No frame passes between the calls and this check, so ranges with nothing left to load
        // report within the call. The backwards range, 1 to 0, contains no tile: it neither
        // reports nor leaves a callback held. Reading Heard empties it, so the earlier names do
        // not appear again.
        Assert.Equal(["cached, then invalid", "all invalid"], game.Heard);
        Assert.Equal("", game.Eval<string>("held_callbacks()"));
    });

    [Fact]
    public void What_could_not_be_downloaded_comes_when_the_server_answers_again() => Play(static game =>
    {
        using var server = new WebServer { Misbehave = static _ => new() { Status = 500 } };
        server.Offer("2dmap/field/field_0_0", "2dmap/field/field_1_1", "2dmap/Component/pond");
        game.Go("field");
        game.Run("terrain:LoadComponentAsync() terrain:LoadTerrainTile(0, 0, 1, 1, hearing('view'))");
        // The callback comes although the downloads fail: it tells that the range has been dealt
        // with, not that its tiles are visible.
        game.StepUntil("heard[1]");
        game.Settle();
        // Tile 1_1 is given up while it is still missing, so that the end of the test can show
        // that no later attempt brings it back.
        game.Run("terrain:UnloadTerrainTile(1, 1)");
        Assert.Equal((null, 0), (Tile("0_0").Shows(), Maps.Map!.Components!.Children.Count));

        // Requests are now answered normally except those for masks, so the tile has to appear
        // without waiting for its mask.
        server.Misbehave = static request => request.Path.Contains("mask") ? new() { Status = 500 } : null;
        server.Offer("2dmap/field/field_mask_0_0");
        // One frame of 11 seconds moves the game clock on to the next attempt without waiting in
        // real time.
        game.Step(1, delta: 11);
        game.StepUntil(static () => Tile("0_0").Shows() == "field_0_0" && Maps.Map!.Components!.Children.Count == 2);
        game.Settle();
        Assert.False(Mask("0_0").Enabled);

        server.Misbehave = null;
        game.Step(1, delta: 11);
        game.StepUntil(static () => Mask("0_0").Enabled);
        Assert.Null(Tile("1_1").Shows());
        Assert.Equal(["view"], game.Heard);
    });

    [Fact]
    public void What_a_kept_map_lacks_comes_when_the_player_is_back_from_another_scene() => Play(static game =>
    {
        using var server = new WebServer { Misbehave = static _ => new() { Status = 500 } };
        server.Offer("2dmap/field/field_0_0", "2dmap/Component/pond");
        game.Go("field");
        game.Run("terrain:LoadComponentAsync() terrain:LoadTerrainTile(0, 0)");
        game.Settle();
        game.Run("scenes:SwitchScene('hall', { 10 }, nil)");
        game.StepUntil("not scenes.IsSceneSwitching");
        server.Misbehave = null;
        game.Step(1, delta: 6);
        // The missing bundles are fetched while the player is in the hall; this waits for the
        // downloads alone.
        game.StepUntil(static () => !((string[])["2dmap/field/field_0_0", "2dmap/Component/pond"])
            .Any(static bundle => ResService.Instance.CheckIsNeedUpdate(PackedGame.PathOf(bundle))));
        // Thirty more seconds of game time in the hall must not put the finished downloads on the
        // kept map. That is left to the switch back.
        for (int i = 0; i < 5; i++)
        {
            game.Step(1, delta: 6);
            game.Settle();
        }
        Assert.Equal((null, 0), (Tile("0_0").Shows(), Maps.Map!.Components!.Children.Count));

        game.Run("scenes:SwitchScene('field', { 8 }, nil)");
        game.Step(1, delta: 6);
        game.StepUntil(static () => Tile("0_0").Shows() == "field_0_0" && Maps.Map!.Components!.Children.Count == 2);
    });

    [Fact]
    public void A_tile_that_something_else_brings_while_its_download_fails_is_shown() => Play(static game =>
    {
        string path = PackedGame.PathOf("2dmap/field/field_0_0");
        byte[] content = File.ReadAllBytes(ModelGame.FileOf("2dmap/field/field_0_0"));
        var resources = ResService.Instance;
        int attempts = 0;
        using var server = new WebServer();
        server.Misbehave = _ =>
        {
            // The fourth request fails like the others, but just before the reply the content
            // reaches the resource service another way. The tile must appear from it, and the
            // count must stay at 4 because nothing is left to download.
            if (++attempts == 4) resources.UpdateResData(path, 9, "", content);
            return new() { Status = 500 };
        };
        server.Offer("2dmap/field/field_0_0");
        game.Go("field");
        game.Run("terrain:LoadTerrainTile(0, 0)");
        game.StepUntil(static () => Tile("0_0").Shows() == "field_0_0");
        Assert.Equal(4, attempts);
    });

    [Fact]
    public void The_last_call_for_a_tile_decides_in_whichever_frame_of_its_load_it_comes() => Play(static game =>
    {
        CommonConst.SceneTileResMinCacheCnt = 0;
        game.Go("field");
        const string Load = "terrain:LoadTerrainTile(0, 0) ", Unload = "terrain:UnloadTerrainTile(0, 0) ";
        // Four endings at seven moments, from directly after the call to six frames later, make 28
        // cases.
        foreach (string calls in (string[])[Unload, Unload + Load, Load, Unload + Load + Unload])
            for (int frames = 0; frames < 7; frames++)
            {
                game.Run(Unload + Load);
                for (int i = 0; i < frames; i++)
                {
                    Thread.Sleep(3);
                    game.Step();
                }
                game.Run(calls);
                game.Settle();
                // Three frames of 40 seconds let an unwanted tile expire, while a wanted one must
                // outlast them.
                game.Step(3, delta: 40);
                // Unload + Load counts as wanted and Unload + Load + Unload does not, as only the
                // last call decides.
                bool isWanted = calls.EndsWith(Load);
                Assert.Equal(isWanted ? "field_0_0" : null, Tile("0_0").Shows());
                Assert.Equal(isWanted, Mask("0_0").Enabled);
                Assert.Equal(isWanted ? 1 : 0, Maps.Tiles.Cache.Count);
                // Empties the cache again, so that the next case cannot start from a cached tile.
                game.Run(Unload);
                game.Step(3, delta: 40);
            }
    });

    [Theory]
    [InlineData("cave", "{ 1, 2, 9 }")]
    [InlineData("field", "{ 2 }")]
    public void A_tile_that_is_decoded_after_a_switch_only_ages_in_the_cache(string scene, string tasks) => Play(game =>
    {
        CommonConst.SceneTileResMinCacheCnt = 0;
        game.Go("field");
        // With no decoding allowed, the tile's data arrives and is reported, but its image stays
        // undecoded throughout the switch. The limit goes back to 1 only when the new scene
        // stands, which forces the late decoding under test.
        CommonConst.MaxOneFrameDecodeTextureCount = 0;
        game.Run("terrain:LoadTerrainTile(0, 0, 0, 0, hearing('arrived'))");
        game.StepUntil("heard[1]");
        game.Run($"scenes:SwitchScene('{scene}', {tasks}, nil)");
        game.StepUntil("not scenes.IsSceneSwitching");
        CommonConst.MaxOneFrameDecodeTextureCount = 1;
        game.Settle();
        Assert.False(Tile("0_0").Enabled || Mask("0_0").Enabled);
        // The late tile enters the cache without being shown and then expires like an unloaded
        // one.
        Assert.Equal(1, Maps.Tiles.Cache.Count);
        game.Step(2, delta: 40);
        Assert.Equal(0, Maps.Tiles.Cache.Count);
    });

    [Fact]
    public void A_tile_and_its_mask_come_back_from_the_cache_at_once_also_on_a_new_root() => Play(static game =>
    {
        game.Go("field");
        game.Run("terrain:LoadTerrainTile(0, 0)");
        game.Settle();
        // No frame runs between this unloading, the loading and their checks, so the tile must
        // come back within the call itself.
        game.Run("terrain:UnloadTerrainTile(0, 0)");
        Assert.False(Tile("0_0").Enabled || Mask("0_0").Enabled);
        game.Run("terrain:LoadTerrainTile(0, 0)");
        Assert.True(Tile("0_0").Enabled && Mask("0_0").Enabled);
        game.Run("terrain:UnloadTerrainTile(0, 0)");
        game.Go("field");
        // On the new root, loading with disabled renderers shows nothing. The same call after
        // enabling them must show the cached tile, again without a frame in between.
        game.Run("terrain:EnableMeshRenderer(false) terrain:LoadTerrainTile(0, 0)");
        Assert.Null(Tile("0_0").Shows());
        game.Run("terrain:EnableMeshRenderer(true) terrain:LoadTerrainTile(0, 0)");
        // The mask renderer shows the tile's own image and takes the mask as a second texture.
        Assert.Equal(("field_0_0", "field_0_0"), (Tile("0_0").Shows(), Mask("0_0").Shows()));
        Assert.Equal("field_mask_0_0", Mask("0_0").SharedMaterial!.GetTexture("_MaskTex")!.Name);

        // A switch that keeps the root must not unload the visible tiles.
        CommonConst.SceneTileResMinCacheCnt = 0;
        game.Run("scenes:SwitchScene('field', { 8 }, nil)");
        game.Step(3, delta: 40);
        Assert.Equal("field_0_0", Tile("0_0").Shows());
    });

    [Fact]
    public void A_colour_is_the_same_on_a_tile_with_a_hole_and_on_one_without() => Play(static game =>
    {
        foreach (string tile in (string[])["0_0", "1_0"])
        {
            var image = new Image(160, 160);
            for (int i = 0; i < 160 * 160; i++) ((ReadOnlySpan<byte>)[232, 200, 160, 255]).CopyTo(image.Pixels.AsSpan(i * 4));
            // Byte 3 is the alpha of the first pixel; making this one pixel transparent is enough
            // to turn 1_0 into the tile with a hole.
            if (tile == "1_0") image.Pixels[3] = 0;
            Replace("2dmap/cave/cave_" + tile, new TextAsset("cave_" + tile, image.EncodeWebP()));
        }
        game.Go("cave");
        game.Run("terrain:LoadTerrainTile(0, 0, 1, 0, nil)");
        game.Settle();
        // The camera looks straight down on x = 16, where tiles 0_0 and 1_0 meet if each is 16
        // wide. The hole is a corner pixel, away from the middle of the edge at z = -8, so a
        // single colour must fill the picture.
        game.Camera.Transform.Position = new(16, 100, -8);
        game.Camera.Transform.EulerAngles = new(90, 0, 0);
        game.Camera.Orthographic = true;
        game.Camera.OrthographicSize = 2;
        Assert.Equal([new Color32(232, 200, 160)], game.Screenshot().Distinct());
    }, openGl: true);

    [Fact]
    public void A_projected_shadow_falls_on_a_tile_but_not_on_its_mask() => Play(static game =>
    {
        game.Go("field");
        game.Run("terrain:LoadTerrainTile(0, 0)");
        game.Settle();
        game.Camera.Transform.Position = new(8, 100, -8);
        game.Camera.Transform.EulerAngles = new(90, 0, 0);
        var projector = game.Camera.GameObject.Add<Projector>();
        projector.Far = 500;
        projector.Material = new(ShaderManager.Instance.FindShader("J/ModelEffect/ProjectorMultiply"));
        game.Step();
        // Proves that the mask is drawn at all; otherwise its missing shadow would mean nothing.
        Assert.Contains(game.Draws, static draw => draw.Call.Material == Mask("0_0").SharedMaterial);
        var shaded = game.Draws.Where(draw => draw.Call.Material == projector.Material);
        // Comparing whole lists also checks the number of draws: a shadow on the mask would add a
        // second entry.
        Assert.Equal([Tile("0_0").Get<MeshFilter>()!.Mesh!.Name], shaded.Select(static draw => draw.Call.Mesh.Name));
    });

    [Fact(DisableParallelization = true)]
    public void Aged_tiles_are_released_three_a_frame_and_sooner_when_the_cache_is_full()
    {
        using var stage = new Stage();
        var cache = new TileCache();
        var parts = new List<EngineObject>();
        Add(25, hidden: true);
        // Age alone releases nothing here: 25 hidden entries are all kept even after 100 seconds.
        Assert.Equal([25], CountsAfter(seconds: 100, frames: 1));
        Add(1, hidden: false);
        // The 26th entry starts the release: three go in one frame, 26 - 3 = 23, and the next
        // frame takes no more, although the other hidden ones are just as old.
        Assert.Equal([23, 23], CountsAfter(seconds: 6, frames: 2));
        // Each entry consists of an image, a mask and a material, and a destroyed engine object
        // equals null, so three released entries make nine.
        Assert.Equal(3 * 3, parts.Count(static part => part == null));

        cache = new();
        Add(10, hidden: true);
        Add(50, hidden: false);
        Assert.Equal([60], CountsAfter(seconds: 11, frames: 1));
        // Only the ten hidden entries may go: three in each of three frames, the last one in the
        // fourth. The 50 visible ones stay, however many they are.
        Assert.Equal([57, 54, 51, 50, 50], CountsAfter(seconds: 1.5, frames: 5));

        void Add(int count, bool hidden)
        {
            for (int i = 0; i < count; i++)
            {
                Texture image = new(1, 1), mask = new(1, 1);
                var material = new Material(shader: null) { MainTexture = image };
                parts.AddRange([image, mask, material]);
                // The list of parts grows by three per entry and is not cleared with the new
                // cache, so the keys tile3, tile6 and so on stay unique.
                var entry = cache.AddTileResCache($"tile{parts.Count}", material);
                entry.Masks["piece"] = mask;
                if (hidden) entry.Hide();
            }
        }

        int[] CountsAfter(double seconds, int frames)
        {
            // The time passes once, before the first frame. Building the array then runs the steps
            // in order and takes one count per frame.
            stage.Wait(seconds);
            return [.. Enumerable.Range(0, frames).Select(_ =>
            {
                stage.Step();
                cache.TryClearTileResCache();
                return cache.Count;
            })];
        }
    }

    [Fact]
    public void Walking_over_a_large_map_keeps_the_cache_bounded_and_standing_allocates_nothing() => Play(static game =>
    {
        game.Go("field");
        // Loads the 3 by 3 tiles around a position and unloads the rest of the 10 by 10 map, so 9
        // tiles are wanted in the middle and 4 in a corner.
        game.Run("""
            function view(i, j)
              for y = 0, 9 do for x = 0, 9 do
                if math.abs(x - i) <= 1 and math.abs(y - j) <= 1 then terrain:LoadTerrainTile(x, y) else terrain:UnloadTerrainTile(x, y) end
              end end
            end
            """);
        var seen = new HashSet<Texture>();
        for (int step = 0; step < 200; step++)
        {
            // The path turns at the end of each row: step 9 is column 9 of row 0, step 10 column 9
            // of row 1, step 13 column 6. Each step goes to a neighbour, except step 100, which
            // jumps from (0, 9) back to (0, 0).
            int row = step / 10 % 10, column = row % 2 == 0 ? step % 10 : 9 - step % 10;
            game.Run($"view({column}, {row})");
            game.StepUntil(static () => Maps.Tiles.IsIdle);
            game.Step(4, delta: 0.5);
            Assert.Equal($"field_{column}_{row}", Tile($"{column}_{row}").Shows());
            seen.Add(Tile($"{column}_{row}").SharedMaterial!.MainTexture!);
            // Released textures equal null, so those still alive may not outnumber the cache
            // entries. A higher count would mean that a released tile left its texture behind.
            Assert.InRange(seen.Count(static texture => texture != null), 1, Maps.Tiles.Cache.Count);
            Assert.InRange(Maps.Tiles.Cache.Count, 1, 50 + 9);
        }

        game.Settle();
        // The walk ended at (0, 9), so this asks for the view that is already there.
        game.Run("function update() view(0, 9) end");
        game.Step(600);
        // The 600 frames before let one-time allocations pass. The counter covers this thread
        // alone, not the loader threads.
        long before = GC.GetAllocatedBytesForCurrentThread();
        game.Step(200);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    });

    [Fact]
    public void Each_component_is_placed_once_by_its_own_record_and_in_its_own_map() => Play(static game =>
    {
        // Both calls run in one go, so the components are requested before the switch has ended.
        // That must log an error and place nothing.
        game.Run("go('field') terrain:LoadComponentAsync()");
        Assert.Equal(1, game.Logged("Load scene component error field!"));
        game.StepUntil("not scenes.IsSceneSwitching");
        // The two calls must give two components, not four.
        game.Run("terrain:LoadComponentAsync() terrain:LoadComponentAsync()");
        game.Settle();
        var placed = Maps.Map!.Components!.Children;
        Assert.Equal(2, placed.Count);
        Assert.Equal((new Vector3(3, 5, -4), new Vector3(20, 0, -30)), (placed[0].Position, placed[1].Position));
        Assert.Equal((Quaternion.Identity, Vector3.One), (placed[0].Rotation, placed[0].LocalScale));
        Assert.Equal(0, Vector3.Distance(new(2, 3, 4), placed[1].LocalScale), 0.001f);
        Assert.Equal(90, placed[1].EulerAngles.Y, 0.01f);
        Assert.Equal(("pond", Layers.Find("Water")), (placed[0].GameObject.Name, placed[0].GameObject.Layer));

        // The bundle of the field's components is held back until the cave has loaded.
        game.Run("go('field')");
        game.StepUntil("not scenes.IsSceneSwitching");
        // Reading Heard empties it, so the arrival in the field is gone before the switch to the
        // cave.
        _ = game.Heard;
        // Being declared before the server, the event is disposed after it, which matters because
        // the request handler waits on it. After 60 seconds the handler gives up with a 500 rather
        // than blocking for ever.
        using var arrive = new ManualResetEventSlim();
        using var server = new TestServer.WebServer { Misbehave = _ => arrive.Wait(60_000) ? null : new() { Status = 500 } };
        server.Offer("2dmap/Component/pond");
        game.Run("terrain:LoadComponentAsync()");
        game.Go("cave");
        arrive.Set();
        game.Settle();
        // The pond was requested for the field, so its late arrival must add nothing to the cave.
        Assert.Empty(Maps.Map!.Components!.Children);
    });
}
