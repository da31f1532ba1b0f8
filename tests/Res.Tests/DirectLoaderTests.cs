/*
 * Exercises the loaders that return assets straight from bundles or image files, and the
 * asynchronous ones that hand several textures to one callback. A synchronous call needs no frame
 * for its result, but frames must pass before the bundle it opened is closed again. Failures come
 * back as null or false, and several tests also read the last log line, which has to be checked
 * before another call logs. Files are packed first, because the loaders look for them on disk.
 */
using Client.Core;
using Client.Res;
using Client.Script;
using Client.Update;
using EbonEngine;

namespace Res.Tests;

public sealed class DirectLoaderTests : IDisposable
{
    readonly PackedGame game = new();

    public void Dispose() => game.Dispose();

    static Texture Picture(string name, int size) => new(size, size) { Name = name };

    /// <summary>Whether this process has the file open.</summary>
    static bool IsOpen(string file) => Directory.GetFiles("/proc/self/fd").Any(link => File.ResolveLinkTarget(link, false)?.Name == file);

    [Fact]
    public void An_asset_loads_synchronously_and_its_bundle_closes_a_few_frames_later()
    {
        game.PackAssets("tree", GameObject.NewTemplate("tree"));
        var bundle = SyncResLoader.LoadBundle("tree.ebon3d", out bool missing)!;
        Assert.False(missing);
        // Closed by hand, so that the open file seen after the next load belongs to
        // LoadGameObjectFromBundle.
        bundle.Close(keepLoaded: true);

        var tree = SyncResLoader.LoadGameObjectFromBundle("tree.ebon3d")!;
        Assert.True(IsOpen("tree.ebon3d"));
        // Twelve frames are enough for the bundle to close, while the template loaded from it
        // stays alive.
        game.Step(12);
        Assert.Equal((false, true, "tree"), (IsOpen("tree.ebon3d"), tree != null, tree!.Name));

        Assert.Null(SyncResLoader.LoadMaterialFromBundle("tree.ebon3d", false));
        Assert.Equal("tree.ebon3d begins with tree (GameObject), not with a Material.", game.Client.LogLines[^1]);
        Assert.Null(SyncResLoader.LoadTextureFromBundle("stone.ebon3d"));
        Assert.Equal("SyncResLoader: LoadTextureFromBundle Failed. filePath = stone.ebon3d", game.Client.LogLines[^1]);
        Assert.Null(SyncResLoader.LoadGameObjectFromBundle(""));
    }

    [Fact]
    public void A_corrupt_download_falls_back_to_the_packaged_copy()
    {
        game.Pack("a");
        // The first 20 bytes of a bundle are stored as version 2. This copy does not open, so the
        // loader must turn to the packed one.
        Assert.True(game.Online.Service.UpdateResData(PackedGame.PathOf("a"), 2, "", PackedGame.Bundle("a")[..20]));
        Assert.Equal("a", SyncResLoader.LoadBundle("a.ebon3d", out _)?.Name);
    }

    [Fact]
    public void Animator_controllers_and_clips_load_from_bundles()
    {
        var walk = new AnimationClip("walk", 1, PlayMode.Loop, []);
        game.PackAssets("moves", new AnimatorController("moves", walk), walk);
        var animator = new GameObject("figure").Add<Animator>();
        // The name exists in the bundle but belongs to a clip, and an asset must match in type as
        // well, so the result is false.
        Assert.False(SyncResLoader.LoadAnimationControllerFromBundle("walk", "moves.ebon3d", animator));
        Assert.Equal("SyncResLoader: LoadAnimationControllerFromBundle can't find a AnimatorController. filePath = moves.ebon3d", game.Client.LogLines[^1]);
        Assert.True(SyncResLoader.LoadAnimationControllerFromBundle("moves", "moves.ebon3d", animator));
        Assert.Equal("walk", animator.CurrentState().Name);

        animator.Controller = null;
        SyncResLoader.LoadAnimatorFromBundle(animator, "moves.ebon3d");
        Assert.Equal("moves", animator.Controller!.Name);
        Assert.True(SyncResLoader.LoadAnimationClipFromBundle("walk", "moves.ebon3d")!.Loops);
        Assert.Null(SyncResLoader.LoadAnimationClipFromBundle("moves", "moves.ebon3d"));
    }

    [Fact]
    public void Materials_and_textures_are_loaded_once()
    {
        game.PackAssets("bark", new Material(Shader.Find("Unlit")) { Name = "bark" });
        game.PackAssets("sky", Picture("sky", 4));
        // RgbaHalf has four channels of two bytes, 8 bytes a pixel. A 2 by 3 texture takes exactly
        // these 48 bytes, while 3 by 3 would need 72 and gives null.
        game.PackAssets("table", new TextAsset("table", new byte[2 * 3 * 8]));
        var copy = SyncResLoader.LoadMaterialFromBundle("bark.ebon3d", true);
        // With true each call yields a copy of its own; with false the calls share one material.
        Assert.NotSame(copy, SyncResLoader.LoadMaterialFromBundle("bark.ebon3d", true));
        Assert.Same(SyncResLoader.LoadMaterialFromBundle("bark.ebon3d", false), SyncResLoader.LoadMaterialFromBundle("bark.ebon3d", false));
        Assert.Same(SyncResLoader.LoadTextureFromBundle("sky.ebon3d"), SyncResLoader.LoadTextureFromBundle("sky.ebon3d"));

        Assert.Null(SyncResLoader.LoadTextureFromBytes("table.ebon3d", 3, 3, TextureFormat.RgbaHalf));
        var table = SyncResLoader.LoadTextureFromBytes("table.ebon3d", 2, 3, TextureFormat.RgbaHalf)!;
        Assert.Equal((2, 3, false), (table.Width, table.Height, table.Readable));
        Assert.Same(table, SyncResLoader.LoadTextureFromBytes("table.ebon3d", 2, 3, TextureFormat.RgbaHalf));
    }

    [Fact]
    public void Image_files_load_as_textures()
    {
        game.Online.Pack("/misc/dot.png", new Image(3, 2).EncodePng());
        game.Open();
        var dot = SyncResLoader.LoadTexture("dot.png")!;
        Assert.Equal((3, 2, false), (dot.Width, dot.Height, dot.Readable));
        Assert.Same(dot, SyncResLoader.LoadTexture("dot.png"));
        // LoadTexture hands out the same texture again, while LoadTextureFromPng reads the file
        // anew, which is why it notices the content replaced below.
        Assert.NotSame(dot, SyncResLoader.LoadTextureFromPng("misc/dot.png"));
        game.Online.Pack("/misc/dot.png", "no picture");
        Assert.Null(SyncResLoader.LoadTextureFromPng("misc/dot.png"));
        Assert.Equal("SyncResLoader: LoadTextureFromPng Failed. filePath = /misc/dot.png", game.Client.LogLines[^1]);
    }

    [Fact]
    public void A_damaged_bundle_has_no_texture_for_the_loading_view()
    {
        game.Online.Pack("/platform/logo.ebon3d", PackedGame.Bundle("logo", Picture("logo", 4)));
        Assert.Equal(4, UpdateRes.ReadBundleTexture("logo")!.Width);
        game.Online.Pack("/platform/logo.ebon3d", "no bundle");
        Assert.Null(UpdateRes.ReadBundleTexture("logo"));
        Assert.Equal("Can't Load Bundle logo", game.Client.LogLines[^1]);
    }

    [Fact]
    public void Several_textures_arrive_in_one_callback_in_request_order_including_failures()
    {
        game.PackAssets("icon/a", Picture("a", 1));
        game.PackAssets("icon/b", Picture("b", 2));
        // Registered by name and not packed, so this entry must be served from the common assets
        // in between the bundles' textures.
        CommonAssets.AddCommTexture2D("kept", Picture("kept", 3));
        string[] names = ["icon/a.ebon3d", "kept", "icon/missing.ebon3d", "icon/b.ebon3d"];
        var arrived = new List<Texture?[]>();
        AsyncResLoader.AsyncLoadCommTexFromEngine(names, (textures, _) => arrived.Add(textures), null);
        Assert.Empty(arrived);
        game.StepUntil(() => arrived.Count > 0);
        // The extra frames give a second callback the chance to arrive, which Assert.Single would
        // catch. The widths 1, 3, null, 2 follow the order of names, with null for the missing
        // file.
        game.Step(3);
        Assert.Equal([1, 3, null, 2], Assert.Single(arrived).Select(static texture => texture?.Width));
    }

    [Fact]
    public void Scripts_load_textures_and_find_shaders()
    {
        game.PackAssets("icon/a", Picture("a", 1));
        game.PackAssets("icon/b", Picture("b", 2));
        ShaderManager.Instance.AddShader(Shader.Find("Unlit"));
        var scripts = LuaScriptMgr.Instance;
        // The classes must be bound before the script below uses them; register_over is static and
        // is cleared before the binding starts.
        LuaBinder.register_over = false;
        LuaBinder.BindFirst(scripts.GetL());
        LuaBinder.Bind(scripts.GetL());
        LuaBinder.RegisterAll();
        // The callback gets the textures as separate arguments, with nil for the missing one. It
        // alone sets "heard", and b == kept holds if the bundle loaded synchronously and the
        // asynchronous load yield the same texture.
        scripts.DoString("""
            kept = SyncResLoader.LoadTextureFromBundle("icon/b.ebon3d")
            none = ShaderManager.GetInstance():FindShader("no such shader")
            unlit = ShaderManager.GetInstance():FindShader("Unlit").Name
            AsyncResLoader.AsyncLoadCommTexFromLua({"icon/a.ebon3d", "icon/missing.ebon3d", "icon/b.ebon3d"}, function(a, missing, b)
                heard = a.Width == 1 and missing == nil and b == kept and none == nil and unlit == "Unlit"
            end)
            """);
        // Waits for any value, so a false result ends the wait and fails the next check.
        game.StepUntil(() => scripts.DoString("return heard")?[0] is not null);
        Assert.Equal(true, scripts.DoString("return heard")![0]);
    }
}
