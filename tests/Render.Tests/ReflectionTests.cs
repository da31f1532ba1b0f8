/*
 * Tests the planar reflections: the mirror mathematics of PlanarMirror, the plain mirror
 * JReflection and the fading one, FadeOutPlanarReflection. The gallery scenes have one traveller
 * with a reflection on the right and one without on the left, so many checks compare the floor
 * under the two. Others count recorded draws whose camera has a replacement shader, which is how
 * reflection and shadow cameras are told from ordinary ones. Settings, moves and destroyed objects
 * take effect in a step, so the tests change something, step and then look.
 */
using System.Numerics;
using Client.Render;
using Client.Toolkit;
using EbonEngine;
using Pictures;

namespace Render.Tests;

public class ReflectionTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_mirror_camera_sees_points_at_their_reflected_positions_and_clips_at_the_plane(bool orthographic)
    {
        using var stage = new Stage();
        var viewer = new GameObject().Add<Camera>();
        var mirrored = new GameObject().Add<Camera>();
        viewer.Orthographic = orthographic;
        viewer.Transform.Position = new(1, 10, -12);
        viewer.Transform.EulerAngles = new(35, 5, 10);
        var normal = Vector3.Normalize(new(0.2f, 1, -0.1f));
        new PlanarMirror(new(0, 1, 0), normal, 0.5f).Aim(mirrored, viewer);

        // The plane passes through (0, 1, 0) and is shifted by 0.5 along its normal. The cross
        // product is perpendicular to the normal, so adding it moves the point sideways without
        // leaving the shifted plane.
        var onPlane = new Vector3(0, 1, 0) + normal * 0.5f + Vector3.Cross(normal, Vector3.UnitZ);
        // A point 2 units behind the plane and its twin 2 units in front must land on the same
        // spot, the first seen by the viewer and the second by the mirrored camera.
        var image = viewer.WorldToViewport(onPlane - normal * 2);
        Assert.True(Vector3.Distance(image, mirrored.WorldToViewport(onPlane + normal * 2)) < 0.001f);
        // A depth of -1 is the near limit of clip space. The plane itself must lie there, so that
        // what is in front of it is kept and what is behind it is cut away.
        Assert.Equal(-1, Depth(onPlane), 0.001f);
        Assert.InRange(Depth(onPlane + normal * 2), -0.999f, 1);
        Assert.True(Depth(onPlane - normal * 2) < -1);

        // The var pattern matches whatever the product is and serves to name it; the 0 is never
        // reached. Dividing by W turns the clip position into a depth.
        float Depth(Vector3 point) => Vector4.Transform(point, mirrored.View * mirrored.Projection) is var clip ? clip.Z / clip.W : 0;
    }

    [Theory]
    [InlineData("mirror", false)]
    [InlineData("fading-mirror", true)]
    public void The_floor_shows_the_chosen_layers_upside_down(string scene, bool fades)
    {
        using var view = GroundView.Open(GroundGallery.Scenes[scene]);
        // Even light, so that only the fade tells hem and collar apart.
        Assert.Single(GameObject.FindAll<Light>()).Enabled = false;
        RenderSettings.AmbientSky = RenderSettings.AmbientGround = Color.White;
        // An avatar's mirror has been opened meanwhile.
        Shader.Globals.Set("_WorldPosMirrorFadeHeight", -100f);
        view.Step();
        // The fade height is a global that an avatar's mirror shares, so the floor's mirror must
        // leave it as it found it.
        Assert.Equal(-100, Shader.Globals.GetFloat("_WorldPosMirrorFadeHeight"));
        // The lower height falls on the hem of the robe, the upper one on its collar.
        int low = Redness(0.45f), high = Redness(1.05f);
        Assert.True(low > 40, $"The robe's hem adds {low}.");
        // With fading, the collar must lose at least a quarter against the hem but remain visible.
        // Without it, the collar keeps more than 80 percent.
        Assert.True(fades ? high < low * 0.75f && high > 10 : high > low * 0.8f, $"Its hem adds {low}, its collar {high}.");
        if (fades)
        {
            view.Fade(0.5f);
            Assert.Equal(low * 0.5f, Redness(0.45f), tolerance: 8f);
            view.Fade(0);
            Assert.Equal(0, Redness(0.45f), tolerance: 3f);
        }

        // How much redder the floor is at the image of the right traveller's robe than at that of the left one's.
        int Redness(float height)
        {
            // A mirror image seems to stand below the floor, so the pixel to read is the one where
            // a point at minus the height would appear.
            var image = new Vector3(0, -height, -0.2f);
            var (reflected, plain) = (view.At(GroundGallery.Right + image), view.At(GroundGallery.Left + image));
            // Red minus blue cancels grey brightness, and subtracting the plain floor cancels its
            // own colour. If the reflected pixel has red 120 and blue 60, and the plain one 80 and
            // 70, the result is 60 - 10 = 50.
            return reflected.R - reflected.B - (plain.R - plain.B);
        }
    }

    [Fact]
    public void A_figure_that_moves_leaves_no_trail_in_a_mirror_while_another_camera_draws_the_sky()
    {
        using var view = GroundView.Open(GroundGallery.Scenes["mirror"]);
        var camera = Camera.Main!;
        new GameObject("Sky").Add<Camera>().CopyFrom(camera);
        GameObject.Find("Sky")!.Get<Camera>()!.Depth = camera.Depth - 1;
        // The sky camera draws first and the main one keeps its colours. If the reflection were
        // rendered with this clear mode too, the image of the last frame would stay in its texture
        // and a moving figure would leave a trail.
        camera.Clear = ClearMode.Depth;
        view.Step();
        var image = GroundGallery.Right + new Vector3(0, -0.45f, -0.2f);
        var reflected = view.At(image);
        // The casting figures go 100 units away, so the floor on the right must then look like the
        // floor on the left.
        foreach (var part in GameObject.FindAll<MeshRenderer>())
            if (part.GameObject.Layer == GroundGallery.CastingLayer) part.Transform.Position += new Vector3(0, 0, 100);
        view.Step();
        Assert.NotEqual(reflected, view.At(image));
        GroundView.AssertClose(view.At(GroundGallery.Left + new Vector3(0, -0.45f, -0.2f)), view.At(image));
    }

    [Fact]
    public void A_figure_keeps_its_reflection_while_its_edges_glow()
    {
        using var view = GroundView.Open(GroundGallery.Scenes["mirror"]);
        var image = GroundGallery.Right + new Vector3(0, -0.45f, -0.2f);
        var reflected = view.At(image);
        // The glow replaces the shader on the figure's shared material, and the reflection must
        // not depend on which shader the figure has at the moment.
        foreach (var part in GameObject.FindAll<MeshRenderer>())
            if (part.GameObject.Layer == GroundGallery.CastingLayer) part.SharedMaterial!.Shader = Shader.Find("J/ModelEffect/RimLight");
        view.Step();
        GroundView.AssertClose(reflected, view.At(image));
    }

    [Fact]
    public void Each_mirror_keeps_its_reflection_when_another_has_the_same_material()
    {
        using var view = GroundView.Open(GroundGallery.Scenes["mirror"]);
        var image = GroundGallery.Right + new Vector3(0, -0.45f, -0.2f);
        var reflected = view.At(image);
        var ground = GameObject.Find("Ground")!;
        // The clone brings its own JReflection at another height but has the same material, so a
        // texture stored on that material by one mirror could be overwritten by the other.
        var inside = ground.Clone(ground.Transform);
        inside.Transform.LocalPosition = new(0, -3, 0);
        view.Step();
        GroundView.AssertClose(reflected, view.At(image));
        // With both mirrors off, no reflection may remain on the shared material.
        ground.Get<JReflection>()!.Enabled = inside.Get<JReflection>()!.Enabled = false;
        view.Step();
        GroundView.AssertClose(view.At(GroundGallery.Left + new Vector3(0, -0.45f, -0.2f)), view.At(image));
    }

    [Fact]
    public void A_tint_of_one_piece_of_a_mirror_does_not_show_on_the_others()
    {
        using var view = GroundView.Open(GroundGallery.Scenes["mirror"]);
        var image = GroundGallery.Right + new Vector3(0, -0.45f, -0.2f);
        var reflected = view.At(image);
        var ground = GameObject.Find("Ground")!;
        var piece = ground.Clone(ground.Transform);
        // Without this component the piece is no mirror of its own, just more floor with the same
        // material.
        EngineObject.DestroyNow(piece.Get<JReflection>());
        piece.Transform.LocalPosition = new(0, -3, 0);
        view.Step();
        (piece.Get<Renderer>()!.Overrides ??= new()).Set("_Color", Color.White);
        // The tint sits in the overrides of this one renderer, added after a frame in which the
        // piece was already drawn. The original floor must not pick it up.
        view.Step();
        GroundView.AssertClose(reflected, view.At(image));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void Another_camera_sees_the_reflection_only_from_the_place_of_the_main_one(float distance, bool seesIt)
    {
        using var view = GroundView.Open(GroundGallery.Scenes["mirror"]);
        var photo = new GameObject("Photo").Add<Camera>();
        photo.CopyFrom(Camera.Main!);
        // Disabled, the camera renders just when Render is called, so no step overwrites the
        // picture.
        photo.Enabled = false;
        photo.Target = new RenderTexture(320, 180, depthBits: 24);
        photo.Transform.Position += new Vector3(distance, 0, 0);
        photo.Render();
        var picture = Frame.Of(photo.Target);
        // The second photo is taken without the mirror. A difference between the two means that
        // the first one had the reflection in it, which is right at distance 0 and wrong one unit
        // aside, where the image would not fit the viewpoint.
        Assert.Single(GameObject.FindAll<JReflection>()).Enabled = false;
        photo.Render();
        Assert.Equal(seesIt, Frame.Of(photo.Target).Difference(picture) > 0);
    }

    [Fact]
    public void Scripts_tune_the_mirror_and_only_the_main_camera_gets_a_reflection()
    {
        using var scripts = GroundView.OpenScripts();
        var stage = scripts.Host.Stage;
        GroundGallery.Scenes["mirror"]();
        new GameObject("Other").Add<Camera>().CopyFrom(Camera.Main!);
        var mirror = Assert.Single(GameObject.FindAll<JReflection>());
        stage.Step();
        var first = Reflection();
        string cameraName = $"Mirror Refl Camera id{mirror.InstanceId} for {Camera.Main!.InstanceId}";
        // Two cameras draw the scene, but there is one reflection camera, and its name ties it to
        // the mirror and the main camera.
        Assert.Equal([cameraName], ReflectionCameras(stage));

        scripts.Run("mirror = EbonEngine.GameObject.Find('Ground'):Get('JReflection') mirror.m_TextureSize = 512 mirror.m_ClipPlaneOffset = 0.07");
        stage.Step();
        // The local still holds the reference it was given, so it is the comparison with == that
        // reports a destroyed texture as null. The change of size must have destroyed it.
        Assert.True(first == null);
        Assert.Equal((512, "__MirrorReflection" + mirror.InstanceId), (Reflection()!.Width, Reflection()!.Name));
        // The previous step has created the new texture, so this one shows the steady state, in
        // which a frame with a mirror may not allocate managed memory on this thread.
        long before = GC.GetAllocatedBytesForCurrentThread();
        stage.Step();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        // The plane lies at the offset of 0.07, so a camera at 0.14 is mirrored to 2 * 0.07 - 0.14
        // = 0. No reflection is rendered from there.
        Camera.Main.Transform.Position = new(0, 0.14f, -7);   // mirrored, it stands at a height of 0
        stage.Step();
        Assert.Empty(ReflectionCameras(stage));

        scripts.Run("mirror.Enabled = false");
        // Disabling removes the texture from the material and the camera from the scene at once,
        // without a step.
        Assert.Null(Reflection());
        Assert.Null(GameObject.Find(cameraName));

        scripts.Run("JReflection.openReflection = false");
        // A mirror added while reflections are closed switches itself off, and opening them again
        // does not bring it back.
        var late = mirror.GameObject.Add<JReflection>();
        stage.Step();
        scripts.Run("JReflection.openReflection = true");
        stage.Step();
        Assert.False(late.Enabled);

        Texture? Reflection() => mirror.Get<Renderer>()!.SharedMaterial!.GetTexture("_ReflectionTex");
    }

    [Fact]
    public void An_error_while_a_mirror_is_set_up_leaves_nothing_changed()
    {
        using var stage = new Stage();
        GroundGallery.Scenes["mirror"]();
        var findShader = ResCommon.instance.findShader;
        // The lookup fails in the middle of the step, when the mirror may already have changed
        // global drawing state.
        ResCommon.instance.findShader = static _ => throw new InvalidOperationException("The registry is broken.");
        Assert.NotEmpty(stage.ErrorsOf(() => stage.Step()));
        // Inverted culling or a lowered light count left behind would spoil everything drawn
        // later, so both must be back even after the exception.
        Assert.Equal((false, 2), (Drawing.InvertCulling, QualitySettings.PixelLightCount));
        ResCommon.instance.findShader = findShader;
        stage.Step();
        Assert.Single(ReflectionCameras(stage));
        Assert.Equal((false, 2), (Drawing.InvertCulling, QualitySettings.PixelLightCount));
    }

    [Fact]
    public void A_fading_mirror_renders_once_for_each_camera_and_frame_and_never_for_itself()
    {
        using var stage = new Stage();
        GroundGallery.Scenes["fading-mirror"]();
        var mirror = Assert.Single(GameObject.FindAll<FadeOutPlanarReflection>());
        Shader.Globals.Set("_WorldPosMirrorFadeHeight", 3f);   // an avatar's mirror is open
        stage.Step();
        // The draws of one reflection serve as the unit for the count below.
        int drawsOfOne = ReflectionDraws();
        Assert.Equal(["GroundReflectionCamera"], ReflectionCameras(stage));
        Assert.Equal(3, Shader.Globals.GetFloat("_WorldPosMirrorFadeHeight"));

        var other = new GameObject("Other").Add<Camera>();
        other.CopyFrom(Camera.Main!);
        // The other camera now renders twice in a frame, once in its turn and once at the end. The
        // total of two units, one for the main camera and one for this, shows that the second
        // render reused the reflection.
        mirror.GameObject.Add<EndOfFrame>().Action = other.Render;
        stage.Step();
        Assert.Equal(2 * drawsOfOne, ReflectionDraws());

        // The surface now belongs to a layer that its own reflection camera draws, which could
        // make the mirror start another reflection from within.
        mirror.GameObject.Layer = GroundGallery.CastingLayer;
        mirror.clipPlaneOffset = -1;
        stage.Step();   // fails if a camera starts rendering again inside its own render

        // If the material has no texture of that name, the image could not be shown, and the
        // mirror must not spend draws on it.
        mirror.reflectionSampler = "_Unknown";
        stage.Step();
        Assert.Equal(0, ReflectionDraws());

        int ReflectionDraws() => stage.Draws.Count(draw => draw.Camera!.Replacement is not null);
    }

    [Theory]
    [InlineData("mirror")]
    [InlineData("fading-mirror")]
    [InlineData("plane-shadow")]
    [InlineData("projector-shadow")]
    public void A_figure_that_is_too_far_away_to_be_drawn_has_no_reflection_and_no_shadow(string scene)
    {
        using var stage = new Stage();
        GroundGallery.Scenes[scene]();
        stage.Step(2);
        Assert.NotEmpty(Redrawn());
        var camera = Camera.Main!;
        var figure = GameObject.FindAll<Renderer>().Where(static part => part.GameObject.Layer == GroundGallery.CastingLayer);
        camera.LayerDistances = new float[32];
        // The limit ends just short of the figure's nearest point: if the smallest view depth of
        // its parts is 5, the limit is 4.99 and the whole figure lies beyond it.
        camera.LayerDistances[GroundGallery.CastingLayer] = figure.Min(part => part.Bounds.Transform(camera.View).Min.Z) - 0.01f;
        stage.Step();
        Assert.Empty(Redrawn());

        IEnumerable<RecordedDraw> Redrawn() => stage.Draws.Where(static draw => draw.Camera?.Replacement is not null);
    }

    [Fact]
    public void Two_fading_mirrors_with_one_name_show_different_images_and_leave_nothing_behind()
    {
        using var stage = new Stage();
        GroundGallery.Scenes["fading-mirror"]();
        var first = Assert.Single(GameObject.FindAll<FadeOutPlanarReflection>()).GameObject;
        stage.Step();
        int cameras = AllCameras().Count, textures = Textures();
        // The two rounds destroy the parts in different order, since the surface has to cope with
        // a camera that is already gone.
        foreach (bool cameraGoesFirst in (bool[])[false, true])
        {
            var second = first.Clone();
            second.Name = first.Name;
            second.Transform.Position += Vector3.UnitY;
            // With a material of its own the second surface has its own place for the image; with
            // a shared one, the comparison would read the same texture twice.
            second.Get<Renderer>()!.SharedMaterial = new Material(first.Get<Renderer>()!.SharedMaterial!);
            stage.Step(2);
            Assert.NotSame(ImageOf(first), ImageOf(second));

            if (cameraGoesFirst) EngineObject.DestroyNow(AllCameras().Single(camera => camera.Target == ImageOf(second)).GameObject);
            EngineObject.DestroyNow(second);
            stage.Step();
            // Cameras and textures must be back to the numbers from before the second mirror.
            Assert.Equal((cameras, textures), (AllCameras().Count, Textures()));
        }

        static Texture ImageOf(GameObject surface) => surface.Get<Renderer>()!.SharedMaterial!.GetTexture("_ReflectionTex")!;
        static List<Camera> AllCameras() => GameObject.FindAll<Camera>(includeInactive: true);
        static int Textures() => LiveObjects.All().OfType<RenderTexture>().Count();
    }

    [Theory]
    [InlineData("mirror", "J/Model/MirrorTexture")]
    [InlineData("fading-mirror", "J/ModelEffect/ReflectionModelWorldPos")]
    public void A_mirror_without_its_shader_switches_itself_off(string scene, string shader)
    {
        using var client = new Installation();
        GroundGallery.Scenes[scene]();
        GroundGallery.Prepare(missingShader: shader);
        client.Stage.Step(3);
        // The missing shader is reported once in three steps, because the mirror switches itself
        // off after the first failure.
        Assert.Single(client.LogLines, line => line.Contains(shader));
        Assert.False(GameObject.FindAll<ScriptBehaviour>().Single(static part => part is JReflection or FadeOutPlanarReflection).Enabled);
        Assert.Empty(ReflectionCameras(client.Stage));
        // The floor itself must still be drawn.
        Assert.Contains(client.Stage.Draws, draw => draw.Mesh.Name == "Plane");
    }

    /// <summary>
    /// Lists by name the cameras that drew with a replacement shader. The names come from recorded
    /// draws, so a camera that rendered nothing does not show up.
    /// </summary>
    static IEnumerable<string> ReflectionCameras(Stage stage) =>
        stage.Draws.Select(draw => draw.Camera!).Where(camera => camera.Replacement is not null).Select(camera => camera.Name).Distinct();
}
