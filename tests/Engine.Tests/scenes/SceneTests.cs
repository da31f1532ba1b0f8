/*
 * Checks loading of scenes by name: the "Loading" scene, scenes registered from code, and scenes
 * read from a bundle, at once or in the background. Each test has its own stage, and Bundle
 * supplies a scene whose camera holds a reference to its ground. What a load left behind is judged
 * by searching the live objects.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed partial class SceneTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    public partial class Link : ScriptBehaviour { [Stored] public GameObject? Target; }

    static AssetBundle Bundle(string name)
    {
        GameObject camera = GameObject.NewTemplate("camera"), ground = GameObject.NewTemplate("ground");
        // The reference between two roots must point to the new copy after a load, not to this
        // template.
        camera.Add<Link>().Target = ground;
        var writer = new BundleWriter("map");
        writer.Add(name, new Scene(name, camera, ground));
        return AssetBundle.Open(writer.ToArray(), "map.ebon3d");
    }

    [Fact]
    public void The_loading_scene_is_empty_and_has_no_light_maps()
    {
        _ = new GameObject("old");
        RenderSettings.LightMaps = [new Texture(4, 4)];
        Assert.True(Scenes.Load("Loading"));
        Assert.Empty(GameObject.FindAll<Transform>());
        Assert.Empty(RenderSettings.LightMaps);
    }

    [Fact]
    public void A_scene_replaces_everything_but_what_is_kept()
    {
        var old = new GameObject("old");
        var kept = new GameObject("child", new GameObject("kept").Transform);
        // The flag is set on a child, not on its root, and must still preserve it.
        kept.KeptAcrossScenes = true;
        Scenes.Add("Loading", () => new GameObject("camera"));
        Assert.True(Scenes.Load("Loading"));
        Assert.True(old == null && kept != null);
        Assert.NotNull(GameObject.Find("camera"));
        // A failed load returns false, logs one error and leaves the current scene in place.
        Assert.Single(stage.ErrorsOf(() => Assert.False(Scenes.Load("Nowhere"))));
        Assert.NotNull(GameObject.Find("camera"));
    }

    [Fact]
    public void Each_load_of_a_bundled_scene_creates_new_roots_that_refer_to_each_other()
    {
        Assert.Equal(["1001"], Bundle("1001").ScenePaths);
        for (int time = 0; time < 2; time++)
        {
            Assert.True(Scenes.Load("1001"));
            // Finding a single Link on the second pass shows that the first load's objects are
            // gone.
            Assert.Same(GameObject.Find("ground"), Assert.Single(GameObject.FindAll<Link>()).Target);
        }
    }

    [Fact]
    public void A_background_load_switches_the_scene_in_a_later_frame_without_polling()
    {
        var old = new GameObject("old");
        Bundle("1001").LoadAll();
        var request = Scenes.LoadInBackground("1001");
        Assert.True(!request.Done && old != null);
        // The loop watches the old object and not the request, so the switch must come from
        // stepping alone. The limit of 60,000 rounds ends the wait if it never comes.
        for (int frame = 0; frame < 60_000 && old != null; frame++)
        {
            stage.Step();
            Thread.Sleep(1);
        }
        Assert.True(request.Done);
        Assert.NotNull(GameObject.Find("camera"));

        // An unknown name is reported in the next frame, and the request still becomes done, so
        // that nobody waits for it forever.
        var nowhere = Scenes.LoadInBackground("Nowhere");
        Assert.Single(stage.ErrorsOf(() => stage.Step()));
        Assert.True(nowhere.Done);
    }
}
