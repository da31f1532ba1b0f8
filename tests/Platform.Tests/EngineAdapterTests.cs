/*
 * Checks EbonInterfaceAdapter, the static layer through which client code reaches engine features:
 * texture formats, bundles, components, scenes and lightmaps. The tests call it directly and
 * compare the results with engine objects they create themselves. The Stage field supplies the
 * engine for each test and is disposed afterwards; a scene change also needs its Step.
 */
using Client.Core;
using Client.Platform;
using EbonEngine;

namespace Platform.Tests;

public sealed class EngineAdapterTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Each_texture_format_has_its_bits_per_pixel()
    {
        // The position in the list is the format number, and 0 means that the number has no size:
        // 3 gives 24, 6 gives 0.
        int[] sizes = [0, 8, 16, 24, 32, 32, 0, 16, 0, 0, 4, 0, 8, 16, 32];
        Assert.Equal(sizes, Enumerable.Range(0, 15).Select(EbonInterfaceAdapter.GetBitsPerPixel));
        // Starts at 29, so the list covers 29 to 37: 30 and 31 have 2 bits, 32 to 35 have 4, 36
        // has 8, and both ends have none.
        Assert.Equal([0, 2, 2, 4, 4, 4, 4, 8, 0], Enumerable.Range(29, 9).Select(EbonInterfaceAdapter.GetBitsPerPixel));
    }

    [Fact]
    public void Assets_load_by_name_and_type_and_a_missing_bundle_or_name_is_logged()
    {
        var writer = new BundleWriter("texts");
        writer.Add("a", new TextAsset("a", "hello"u8.ToArray()));
        var bundle = EbonInterfaceAdapter.LoadFromMemory(writer.ToArray());
        List<string> log = [];
        // Subscribed after the bundle is loaded, so the list holds messages from the calls below.
        Log.Received += (text, _, _) => log.Add(text);

        Assert.IsType<TextAsset>(EbonInterfaceAdapter.Load(bundle, "a"));
        // The asset exists but has another type, which gives null without a message, like the
        // unknown name on the next line.
        Assert.Null(EbonInterfaceAdapter.Load(bundle, "a", typeof(Texture)));
        Assert.Null(EbonInterfaceAdapter.Load(bundle, "b"));
        Assert.Single(EbonInterfaceAdapter.LoadAll(bundle)!);
        Assert.Null(EbonInterfaceAdapter.LoadAll(null));
        EbonInterfaceAdapter.GetAllScenePaths(bundle);
        // Nothing so far may log, not even LoadAll without a bundle. Only an empty name or a null
        // bundle passed to Load does, as the next calls show.
        Assert.Empty(log);

        Assert.Null(EbonInterfaceAdapter.Load(bundle, ""));
        Assert.Null(EbonInterfaceAdapter.Load(null, "a"));
        Assert.Equal([$"Load asset failed, bundle or resName is null. bundle = {bundle}, resName = ",
            "Load asset failed, bundle or resName is null. bundle = , resName = a"], log);
    }

    [Fact]
    public void A_corrupt_asset_loads_as_null_and_does_not_affect_the_others()
    {
        var writer = new BundleWriter("texts");
        writer.Add("a", new TextAsset("a", "hello"u8.ToArray()));
        // The large asset is added last, so that the byte changed near the end of the file damages
        // it and leaves the first one readable.
        writer.Add("b", new TextAsset("b", new byte[1000]));
        byte[] file = writer.ToArray();
        // Flips one bit of the fifth byte from the end.
        file[^5] ^= 1;
        var bundle = EbonInterfaceAdapter.LoadFromMemory(file);
        Assert.Null(EbonInterfaceAdapter.Load(bundle, "b"));
        Assert.NotNull(EbonInterfaceAdapter.Load(bundle, "a"));
        // One damaged asset makes LoadAll return null for the whole bundle, although the other
        // still loads by name.
        Assert.Null(EbonInterfaceAdapter.LoadAll(bundle));
    }

    [Fact]
    public void Components_are_added_by_the_name_of_the_clients_or_the_engines_class()
    {
        var target = new GameObject("target");
        // Short names work for classes of the client and of the engine; the engine's also work
        // with their namespace, as with Light below.
        Assert.IsType<PlatformMsgHandler>(EbonInterfaceAdapter.AddChildComp("PlatformMsgHandler", target));
        Assert.IsType<Camera>(EbonInterfaceAdapter.AddChildComp("Camera", target));
        // A real type that is not a component is refused.
        Assert.Null(EbonInterfaceAdapter.AddChildComp("System.String", target));
        Assert.IsType<Light>(EbonInterfaceAdapter.AddChildComp("EbonEngine.Light", target));
        // Unknown, empty and malformed names must give null and not throw.
        foreach (string name in new[] { "Nothing", "", "a,b,c", "List`1[[" }) Assert.Null(EbonInterfaceAdapter.AddChildComp(name, target));
    }

    [Fact]
    public void A_loaded_scene_replaces_the_current_one_in_a_later_frame()
    {
        Scenes.Add("next", () => _ = new GameObject("new"));
        _ = new GameObject("old");
        var loading = EbonInterfaceAdapter.LoadLevelAsync("next");
        // The call merely starts the change: the old object is still there and the builder has not
        // run. The next Step does both and sets Done.
        Assert.True(!loading.Done && GameObject.Find("new") == null && GameObject.Find("old") != null);
        stage.Step();
        Assert.True(loading.Done && GameObject.Find("new") != null && GameObject.Find("old") == null);
    }

    [Fact]
    public void A_renderer_keeps_its_own_lightmap_scale_and_offset()
    {
        Renderer renderer = new GameObject("mesh").Add<MeshRenderer>(), other = new GameObject("other").Add<MeshRenderer>();
        // Scale 1, 1 and offset 0, 0 is the state before anything is set.
        Assert.Equal(new(1, 1, 0, 0), EbonInterfaceAdapter.GetLightmapOffset(renderer));
        EbonInterfaceAdapter.SetLightmapOffset(renderer, 0.5f, 0.25f, 0.1f, 0.2f);
        Assert.Equal(new(0.5f, 0.25f, 0.1f, 0.2f), EbonInterfaceAdapter.GetLightmapOffset(renderer));
        // Guards against a value shared between renderers, for example through a common material.
        Assert.Equal(new(1, 1, 0, 0), EbonInterfaceAdapter.GetLightmapOffset(other));
    }
}
