/*
 * Checks which draw calls cameras send to the device, in which order, and how renderers are
 * merged, culled, replaced or combined. A test makes a Stage and a camera, places objects with
 * Add, steps a frame and reads stage.Draws. Add names a new material after its object, so Drawn
 * shows the order as a list of names. Unless a test moves them, the camera is at the origin
 * looking along +z and the objects lie straight ahead, so the distance given to Add is their
 * depth. Objects that are to be merged are given one common material.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

/// <summary>The draw calls that cameras send to the device, and their order.</summary>
public class DrawListTests
{
    /// <summary>
    /// Shared by the objects of a test, so that a difference in mesh does not keep them from being
    /// merged.
    /// </summary>
    readonly Mesh quad = Mesh.CreateQuad();

    [Fact]
    public void Sorting_order_comes_before_queue_and_queue_before_distance()
    {
        using var stage = new Stage();
        AddCamera();
        Add("near glass", 5, "Sprite");
        Add("far glass", 9, "Sprite");
        Add("solid", 20);
        // The queue of 3001 puts it after the other glass, although it is the farthest and would
        // otherwise be drawn before them.
        Add("late glass", 30, "Sprite").SharedMaterial!.RenderQueue = 3001;
        // The nearest of all, and yet first, because sorting order is compared before queue and
        // distance.
        Add("early", 1, "Sprite").SortingOrder = -1;

        stage.Step();
        Assert.Equal(["early", "solid", "far glass", "near glass", "late glass"], Drawn(stage));
    }

    [Fact]
    public void Ties_keep_creation_order_across_disabling_and_enabling()
    {
        using var stage = new Stage();
        AddCamera();
        // The distance is the same for all five, so creation order alone decides.
        var renderers = Enumerable.Range(0, 5).Select(i => Add($"{i}", 5, "Sprite")).ToList();
        stage.Step();
        renderers[1].Enabled = renderers[3].Enabled = false;
        stage.Step();
        Assert.Equal(["0", "2", "4"], Drawn(stage));
        // Renderers that come back take their old places. Added at the end, they would give 0 2 4
        // 1 3.
        renderers[3].Enabled = renderers[1].Enabled = true;
        stage.Step();
        Assert.Equal(["0", "1", "2", "3", "4"], Drawn(stage));
    }

    [Fact]
    public void Of_two_equal_lights_the_one_that_was_enabled_first_shines_also_after_it_was_off()
    {
        using var stage = new Stage();
        AddCamera();
        Color Shown()
        {
            stage.Step();
            return Shader.Globals.GetColor("_LightColor");
        }
        var lamp = new GameObject("Lamp") { Active = false }.Add<Light>();   // created first, and off until the end
        var (sun, moon) = (new GameObject("Sun").Add<Light>(), new GameObject("Moon").Add<Light>());
        (sun.Color, moon.Color, lamp.Color) = (Color.Red, Color.Blue, Color.Green);
        Assert.Equal(Color.Red, Shown());
        sun.Enabled = false;
        Assert.Equal(Color.Blue, Shown());
        sun.Enabled = true;
        // The lamp was created first but is enabled last, so it ranks behind the sun. The sun has
        // its old rank back, since it counts from its first enabling.
        lamp.GameObject.Active = true;
        Assert.Equal(Color.Red, Shown());
        // Equal lights only are ranked by age: a brighter one wins at once. The shader gets the
        // colour times the intensity.
        moon.Intensity = 2;
        Assert.Equal(Color.Blue * 2, Shown());
    }

    [Fact]
    public void Transparent_renderers_with_an_explicit_order_keep_it_at_any_distance_and_follow_the_others()
    {
        using var stage = new Stage();
        AddCamera();
        Add("third", 2, "Sprite").OrderInQueue = 7;
        // By distance the three would come as second, first, third. Even the smallest number is an
        // explicit order, so this one still follows the renderer that has none.
        Add("first", 5, "Sprite").OrderInQueue = int.MinValue;
        Add("second", 9, "Sprite").OrderInQueue = 0;
        Add("by distance", 1, "Sprite");
        stage.Step();
        Assert.Equal(["by distance", "first", "second", "third"], Drawn(stage));
    }

    [Fact]
    public void Renderers_with_different_regions_of_one_light_map_are_one_call_and_clones_keep_their_region()
    {
        using var stage = new Stage();
        AddCamera();
        RenderSettings.LightMaps = [new Texture(4, 4), new Texture(4, 4)];
        var paint = new Material(Shader.Find("Lit"));
        var first = Add("a", 5, material: paint);
        first.LightMapIndex = 1;
        first.LightMapPlace = new(0.5f, 0.5f, 0, 0);
        // The clone must take over both the index and the region of the light map.
        var second = first.GameObject.Clone().Get<MeshRenderer>()!;
        Assert.Equal(new(0.5f, 0.5f, 0, 0), second.LightMapPlace);
        second.LightMapPlace = new(0.5f, 0.5f, 0.5f, 0);
        Add("without", 5, material: paint);
        stage.Step();
        // The regions differ within the first call, so they are passed for each place. Having no
        // light map at all needs a call of its own.
        Assert.Equal([(2, RenderSettings.LightMaps[1]), (1, null)], stage.Draws.Select(d => (d.Places.Length, d.Call.LightMap)));
    }

    [Fact]
    public void Adjacent_renderers_with_one_mesh_and_material_are_one_call()
    {
        using var stage = new Stage();
        AddCamera();
        Add("other", 5);   // materials are drawn in the order in which they were made
        var paint = new Material(Shader.Find("Unlit"));
        for (int i = 0; i < 1000; i++) Add("quad", 5 + i * 0.01f, material: paint);
        Add("another shape", 5, material: paint).GameObject.Get<MeshFilter>()!.Mesh = Mesh.CreateCube();
        var glaze = Add("plain", 5).SharedMaterial;
        // Shares mesh and material with "plain", but its own overrides keep it out of that call.
        Add("with a value of its own", 5, material: glaze).Overrides = new();

        stage.Step();
        // The single ones are "other", the cube, "plain" and the one with overrides.
        Assert.Equal([1, 1, 1, 1, 1000], stage.Draws.Select(d => d.Places.Length).Order());
        // Solid objects within a call are ordered from near to far, so place 50 is at 5 + 50 *
        // 0.01.
        Assert.Equal(5.5f, stage.Draws.Single(d => d.Places.Length == 1000).Places.Span[50].Translation.Z, 0.001f);
    }

    [Fact]
    public void Cameras_draw_their_layers_in_the_order_of_their_depths()
    {
        using var stage = new Stage();
        // Created in the reverse of the expected order, so that depth has to decide. The masks
        // share no layer, so each object is drawn by one camera.
        var (last, first) = (AddCamera(), AddCamera());
        last.Depth = 2;
        last.LayerMask = 1 << 5;
        first.Depth = -3;
        first.LayerMask = ~(1 << 5);
        first.Target = new RenderTexture(64, 64);
        Add("shown last", 5).GameObject.Layer = 5;
        Add("shown first", 5);

        stage.Step();
        Assert.Equal(["shown first", "shown last"], Drawn(stage));
        Assert.Equal([first.Target, null], stage.Draws.Select(d => d.Target));
        last.Enabled = false;
        stage.Step();
        Assert.Equal(["shown first"], Drawn(stage));
    }

    [Fact]
    public void Renderers_outside_the_frustum_or_beyond_their_layer_distance_are_culled()
    {
        using var stage = new Stage();
        var camera = AddCamera();
        camera.Transform.Position = new(0, 0, -10);
        // One limit for each layer, measured from the camera at z = -10. An entry of 0 sets no
        // limit, which is why "far" is drawn at a distance of 70 on layer 0.
        camera.LayerDistances = new float[32];
        camera.LayerDistances[3] = 60;
        Add("behind", -15);
        foreach (var aside in (Vector3[])[new(50, 0, 5), new(-50, 0, 5), new(0, 50, 5), new(0, -50, 5)]) Add("aside", 5).Transform.Position = aside;
        Add("too far", 2000);
        Add("far", 60);
        Add("far for its layer", 60).GameObject.Layer = 3;
        // Its centre is 69 away, beyond the limit of 60. Lying flat and 30 long, it begins at z =
        // 44, which is 54 away, so the nearest part counts and not the centre.
        var floor = Add("floor from 44 on", 59);
        floor.GameObject.Layer = 3;
        floor.Transform.EulerAngles = new(90, 0, 0);
        floor.Transform.LocalScale = new(30);
        Add("near", 40).GameObject.Layer = 3;

        stage.Step();
        Assert.Equal(["far", "floor from 44 on", "near"], Drawn(stage));
    }

    [Fact]
    public void Each_material_draws_its_sub_mesh_and_surplus_ones_draw_the_last()
    {
        using var stage = new Stage();
        AddCamera();
        var mesh = Mesh.CreateQuad();
        mesh.SetTriangles([0, 1, 2], 1);
        var renderer = Add("two parts", 5);
        renderer.GameObject.Get<MeshFilter>()!.Mesh = mesh;
        // Three materials for two sub-meshes: the third draws the last sub-mesh again. The rising
        // queues fix the order of the calls.
        renderer.SharedMaterials = [.. Enumerable.Range(0, 3).Select(i => new Material(Shader.Find("Sprite")) { RenderQueue = 3000 + i })];

        stage.Step();
        Assert.Equal([0, 1, 1], stage.Draws.Select(d => d.Call.SubMesh));
    }

    [Fact]
    public void A_replacement_shader_draws_in_place_of_all_others_or_of_those_with_its_tag()
    {
        using var stage = new Stage();
        var camera = AddCamera();
        Shader.Parse("shader \"Tree\"\ntag Kind Plant", "tree.shader");
        Add("tree", 5, "Tree");
        Add("stone", 6);
        // The value of the object's tag picks the pass of the same name. "Plant" is the second
        // one, so pass 1 is expected, and "stone" is left out for want of the tag.
        camera.Replacement = Shader.Parse("shader \"Marks\"\npass Animal\npass Plant", "marks.shader");
        camera.ReplacementTag = "Kind";
        stage.Step();
        Assert.Equal([("tree", "Marks", 1)], stage.Draws.Select(d => (d.Material.Name, d.Call.Shader.Name, d.Call.Pass)));

        camera.Replacement = Shader.Find("Unlit");
        // Without a tag the replacement applies to both objects.
        camera.ReplacementTag = null;
        stage.Step();
        Assert.Equal([("tree", "Unlit"), ("stone", "Unlit")], stage.Draws.Select(d => (d.Material.Name, d.Call.Shader.Name)));
    }

    [Fact]
    public void Static_meshes_can_be_combined_and_each_part_hidden_alone()
    {
        using var stage = new Stage();
        AddCamera();
        var (root, paint) = (new GameObject("Village"), new Material(Shader.Find("Lit")));
        var meshes = new[] { Mesh.CreateQuad(), Mesh.CreateCube(), Mesh.CreateSphere(), Mesh.CreatePlane() };
        var parts = meshes.Select((mesh, i) =>
        {
            var part = Add($"{i}", 5 + i, material: paint);
            part.Transform.SetParent(root.Transform);
            part.GameObject.Get<MeshFilter>()!.Mesh = mesh;
            return part;
        }).ToList();
        var alone = Add("other", 6);
        alone.Transform.SetParent(root.Transform);
        // Places an object with another material between the parts, so combining has to work
        // although they are not adjacent children.
        alone.Transform.SiblingIndex = 1;
        var bounds = parts.ConvertAll(part => part.Bounds);
        stage.Step();
        // Four different meshes and the other object. One material alone does not merge them.
        Assert.Equal(5, stage.Draws.Count);

        StaticParts.Combine(root);
        stage.Step();
        // The call with 3 more sub-meshes draws the four parts at once. The 0 is the other object.
        Assert.Equal([0, 3], stage.Draws.Select(d => d.Call.MoreSubMeshes).Order());
        Assert.Equal(bounds.Select(b => b.Center), parts.Select(part => part.Bounds.Center));
        parts[1].Enabled = false;
        stage.Step();
        // Hiding the second part splits the call into the first part alone and the last two
        // together, next to the other object.
        Assert.Equal([0, 0, 1], stage.Draws.Select(d => d.Call.MoreSubMeshes).Order());
        // A part that gets a new mesh has to leave the combined one and show it.
        parts[2].GameObject.Get<MeshFilter>()!.Mesh = quad;
        stage.Step();
        Assert.Contains(stage.Draws, d => d.Mesh == quad);
    }

    [Fact]
    public void What_moves_after_it_was_combined_is_drawn_where_it_is()
    {
        using var stage = new Stage();
        var camera = AddCamera();
        var root = new GameObject("yard");
        Transform[] places = [.. ((string[])["wall", "mill", "wheel", "boat", "lost"]).Select((name, i) => Add(name, 5 + i).Transform)];
        var (wall, mill, wheel, boat, lost) = (places[0], places[1], places[2], places[3], places[4]);
        foreach (var place in places) place.SetParent(root.Transform);
        wheel.SetParent(mill);
        var cart = Add("cart", 9).Transform;
        cart.SetParent(root.Transform);
        cart.LocalPosition = new(200, 0, 9);   // out of sight
        StaticParts.Combine(root);
        // Root and camera move by the same amount after combining. The parts keep their places
        // relative to the root, so they must stay combined.
        root.Transform.Position = new(0.1f, 1000.1f, 0);
        camera.Transform.Position += new Vector3(0.1f, 1000.1f, 0);
        stage.Step();
        Assert.Equal(["boat", "lost", "mill", "wall", "wheel"], Combined());

        // From here on, parts leave their combined places in different ways: the mill is turned,
        // the wheel moves with its parent, the boat is animated and the lost one changes its
        // parent. Only the wall is left.
        mill.LocalEulerAngles = new(0, 0, 30);
        var track = BoneTrack.Of("boat", BoneParts.Position, 2, static at => new(new(at, 0, 9), Quaternion.Identity, Vector3.One));
        var animation = root.Add<Animation>();
        animation.Clip = new AnimationClip("sail", 1, PlayMode.Loop, [track]);
        animation.Play();
        lost.SetParent(null);
        // Out of sight since it was combined, the cart has moved by the time it is seen and must
        // be drawn at its new place.
        cart.LocalPosition = new(0, 0, 11);
        stage.Step(delta: 0.5);
        Assert.Equal(["wall"], Combined());
        Assert.Contains("cart", Drawn(stage));
        Assert.Equal(boat.Position, boat.GameObject.Get<Renderer>()!.Bounds.Center);

        string[] Combined() => [.. stage.Draws.Where(static draw => draw.Mesh.Name.EndsWith("(Combined)")).Select(static draw => draw.Material.Name).Order()];
    }

    [Fact]
    public void A_projector_draws_its_receivers_again()
    {
        using var stage = new Stage();
        AddCamera();
        Add("near", 5);
        Add("ignored", 5).GameObject.Layer = 4;
        // The projector reaches one unit to either side, while this quad begins at x = 2.5.
        Add("aside", 5).Transform.Position = new(3, 0, 5);
        Add("map", 5, "Sprite").SharedMaterial!.RenderQueue = 2605;
        Add("glass", 5, "Sprite");
        // The figure is in the transparent queue like the glass, but its shader has a _Cutoff
        // property, and so it receives the light while the glass does not.
        Shader.Parse("shader \"Fading\"\nqueue transparent\nproperty _Cutoff float 0.5", "fading.shader");
        Add("figure", 6, "Fading");
        var projector = new GameObject("Lamp").Add<Projector>();
        projector.Orthographic = true;
        projector.OrthographicSize = 1;
        projector.IgnoredLayers = 1 << 4;
        projector.Material = new(Shader.Find("Sprite")) { Name = "light" };
        stage.Step();
        Assert.Equal(["aside", "figure", "glass", "ignored", "light", "map", "near"], Drawn(stage).Order());
        var light = stage.Draws.Single(d => d.Material.Name == "light").Call;
        Assert.Equal(3, light.Count);   // on "near", "map" and "figure"
        var matrix = light.Overrides!.GetMatrix("_Projector");
        // The matrix maps the projector's box to 0 to 1 on its three axes, so a point on its axis
        // and midway in depth becomes 0.5 three times.
        Assert.Equal(new(0.5f, 0.5f, 0.5f), Vector3.Transform(new Vector3(0, 0, 50.05f), matrix));
        projector.Enabled = false;
        stage.Step();
        Assert.DoesNotContain("light", Drawn(stage));
    }

    [Theory]
    [InlineData(null, "any any any glass glass glass")]
    [InlineData("", "any any any glass glass glass")]
    [InlineData("Queue", "any any any glass")]
    [InlineData("Mirror", "any")]
    public void A_replacement_shader_draws_what_has_its_tag(string? tag, string passes)
    {
        const string Bodies = "vertex\n    void main() { }\nfragment\n    void main() { }\n";
        using var stage = new Stage();
        var camera = AddCamera();
        // The first pass has no name and fits whatever is drawn. The second is meant for the value
        // "transparent".
        camera.Replacement = Shader.Parse($"shader \"Other\"\npass\n{Bodies}pass transparent\n{Bodies}", "other.shader");
        // Null and the empty string both mean no tag: three objects with two passes give six
        // calls. "Queue" adds the second pass for the sprite alone, and "Mirror" leaves just the
        // object that has this tag.
        camera.ReplacementTag = tag;
        Shader.Parse($"shader \"Tagged\"\ntag Mirror On\n{Bodies}", "tagged.shader");
        Add("solid", 5);
        Add("glass", 5, "Sprite");
        Add("tagged", 5, "Tagged");
        // A projector is in the scene, yet the expected calls are used up by the three objects, so
        // it must add none.
        new GameObject("Lamp").Add<Projector>().Material = new(Shader.Find("Sprite"));
        stage.Step();
        Assert.Equal(passes.Split(' '), stage.Draws.Select(draw => draw.Call.Pass == 0 ? "any" : "glass").Order());
    }

    [Fact]
    public void A_frame_of_an_idle_scene_allocates_nothing()
    {
        using var stage = new Stage();
        AddCamera();
        var paint = new Material(Shader.Find("Sprite"));
        // Half of the quads share a material and the others have their own, so merged and single
        // calls are both measured.
        for (int i = 0; i < 100; i++) Add("quad", 5 + i, "Sprite", i % 2 == 0 ? paint : null);
        // Lets lists and caches grow to their size before the counting begins.
        stage.Step(3);

        long before = GC.GetAllocatedBytesForCurrentThread();
        stage.Step(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    static Camera AddCamera() => new GameObject("Camera").Add<Camera>();

    /// <summary>Creates a material named after the object, unless one is given.</summary>
    MeshRenderer Add(string name, float distance, string shader = "Unlit", Material? material = null)
    {
        var target = new GameObject(name);
        target.Transform.Position = new(0, 0, distance);
        target.Add<MeshFilter>().Mesh = quad;
        var renderer = target.Add<MeshRenderer>();
        // Without a given material each object gets a new one, which also keeps it out of the
        // calls of others.
        renderer.SharedMaterial = material ?? new Material(Shader.Find(shader)) { Name = name };
        return renderer;
    }

    /// <summary>
    /// Evaluated when it is enumerated, so the result has to be used before the next step changes
    /// the draws.
    /// </summary>
    static IEnumerable<string> Drawn(Stage stage) => stage.Draws.Select(d => d.Material.Name);
}
