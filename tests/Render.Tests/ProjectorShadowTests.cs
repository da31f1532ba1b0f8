/*
 * Checks the projected character shadow by comparing pixels on the ground and by reading the state
 * of its camera, projector and borrowed map. The pixel tests open the gallery scene
 * "projector-shadow" and compare the same spot beside the left traveller, which stays lit, and
 * beside the right one, which is shaded. The others build their own stage and inspect the map
 * size, the values set from Lua and the behaviour without a camera or shader. A change to the
 * shadow or the window shows after the next step, so the checks follow a Step or Run.
 */
using System.Numerics;
using Client.Render;
using Client.Script;
using EbonEngine;
using Pictures;

namespace Render.Tests;

public class ProjectorShadowTests
{
    /// <summary>Below the brim of the hat, beside the feet.</summary>
    static readonly Vector3 underHat = new(0.4f, 0, -0.3f);

    [Fact]
    public void The_map_is_multiplied_onto_the_ground_below_the_casting_layers_until_it_is_switched_off()
    {
        using var view = GroundView.Open(GroundGallery.Scenes["projector-shadow"]);
        var lit = view.At(GroundGallery.Left + underHat);
        // Multiplying by the map leaves 57 percent of the light: a lit value of 200 becomes 114.
        // The casts cut off the fraction, which the tolerance of AssertClose has to cover.
        Color32 shaded = new((byte)(lit.R * 0.57f), (byte)(lit.G * 0.57f), (byte)(lit.B * 0.57f));
        GroundView.AssertClose(shaded, view.At(GroundGallery.Right + underHat));

        // The shadow moves in the same frame as its figure.
        var traveller = GameObject.FindAll<Transform>().Last(found => found.Name == "Traveller");
        // Once the figure has moved, its old place must be lit again and the new one shaded after
        // a single step.
        traveller.Position += Vector3.UnitX * 2;
        view.Step();
        GroundView.AssertClose(lit, view.At(GroundGallery.Right + underHat));
        GroundView.AssertClose(shaded, view.At(traveller.Position + underHat));

        // The scene already has its shadow, and this call hands back that one: disabling it is
        // what makes the ground lit again.
        CharacterShadow.CreateProjectShadow().Enabled = false;
        view.Step();
        GroundView.AssertClose(lit, view.At(traveller.Position + underHat));
        // A disabled shadow has to give its map back to the pool.
        Assert.Equal(0, RenderTexture.BorrowedCount);
    }

    [Fact]
    public void The_shadow_fades_with_its_figure()
    {
        using var view = GroundView.Open(GroundGallery.Scenes["projector-shadow"]);
        var (lit, full) = (view.At(GroundGallery.Left + underHat), view.At(GroundGallery.Right + underHat));
        foreach (float alpha in (float[])[0.75f, 0.25f, 0])
        {
            view.Fade(alpha);
            // The darkening scales with alpha: with 200 lit and 114 in full shadow, an alpha of
            // 0.25 should give about 178.
            Assert.Equal(float.Lerp(lit.G, full.G, alpha), view.At(GroundGallery.Right + underHat).G, tolerance: 8f);
        }
    }

    [Fact]
    public void The_map_takes_the_shape_of_the_window()
    {
        using var stage = new EffectStage();
        using var scene = new ShadowedScene(stage);
        var shadow = CharacterShadow.CreateProjectShadow();
        foreach (int height in (int[])[64, 32, 128])
        {
            stage.Window.Resize(128, height);
            stage.Run(2);
            var camera = shadow.GameObject.GetAllInChildren<Camera>()[0];
            // The width stays at 512 and the height follows the window: 64 of 128 gives 256, 32
            // gives 128, and 128 gives 512.
            Assert.Equal((512, 512 * height / 128), (camera.Target!.Width, camera.Target.Height));
            Assert.Equal(128f / height, camera.Get<Projector>()!.Aspect);
            // After each resize one borrowed map is left, so the previous one must have been
            // returned.
            Assert.Equal(1, RenderTexture.BorrowedCount);
        }
        shadow.SetActive(false);
    }

    [Fact]
    public void Scripts_tune_the_shadow_and_a_new_map_size_waits_for_switching_off_and_on()
    {
        using var scripts = GroundView.OpenScripts();
        var stage = scripts.Host.Stage;
        var caster = GroundGallery.AddTerrace();
        (Camera.Main!.Near, Camera.Main.Far) = (0.75f, 80);
        scripts.Run("""
            shadow = CharacterShadow.CreateProjectShadow()
            shadow.ShadowCullingMask, shadow.ProjectIgnoreLayer = 6, 24
            hear(shadow.ShadowCullingMask, shadow.ProjectIgnoreLayer, shadow.m_targetOffset.y)
            function follow(model) shadow:SetTarget(model, Vector3.New(1, 2, 3), 4) end
            """);
        LuaScriptMgr.Instance.CallLuaFunction("follow", caster);
        stage.Step();
        var camera = GameObject.Find("ProjectShadowObj/ChildCamProjector")!.Get<Camera>()!;
        var projector = camera.Get<Projector>()!;
        var material = projector.Material!;
        // The height is 512 * 9 / 16, from the shape of the window.
        Assert.Equal((512, 288), (camera.Target!.Width, camera.Target.Height));
        Assert.Equal(Camera.Main.Transform.Position, camera.Transform.Position);
        Assert.Equal((0.75f, 80f, 0.75f, 80f), (camera.Near, camera.Far, projector.Near, projector.Far));
        Assert.Equal(-1, camera.Transform.Forward.Y, 0.001f);

        scripts.Run("shadow:SetArg(8, 6, 0.1, 1024, 0.25, 0.5) hear(shadow.ShadowCullingMask, shadow.ProjectIgnoreLayer, shadow.m_targetForward)");
        stage.Step();
        // Reads lag behind writes here. The first line was heard right after 6 and 24 were
        // assigned and still has -1 and -1; the second was heard right after SetArg got 8 and 6
        // and has 6 and 24. The final 4 is the last argument of SetTarget.
        Assert.Equal(["-1,-1,-10", "6,24,4"], scripts.Heard);
        Assert.Equal((512, 0.25f, 0.5f), (camera.Target.Width, material.GetFloat("_OffsetX"), material.Color.R));

        scripts.Run("shadow:SetActive(false) shadow:SetActive(true)");
        // While it followed its target, the shadow camera stood where the main camera stood, so
        // moving that one shows whether the target is still in use.
        Camera.Main.Transform.Position = new(9, 9, 9);
        stage.Step();
        Assert.Equal((1024, 576), (camera.Target.Width, camera.Target.Height));
        // The larger map is a new texture, and a material that kept the old one would project a
        // map that has been given back.
        Assert.Same(camera.Target, material.GetTexture("_ShadowTex"));
        Assert.NotEqual(new(9, 9, 9), camera.Transform.Position);   // the target was forgotten
        Assert.Equal(1, RenderTexture.BorrowedCount);
    }

    [Fact]
    public void Without_main_camera_and_shader_nothing_is_projected()
    {
        using var client = new Installation();
        client.Stage.ErrorsFail = false;
        GroundGallery.Prepare(missingShader: "J/ModelEffect/ProjectorMultiply");
        CharacterShadow.CreateProjectShadow();
        client.Stage.Step(3);
        Assert.Null(Assert.Single(GameObject.FindAll<Projector>()).Material);
        // Three steps ran, yet the message may appear once, not once a frame.
        Assert.Single(client.LogLines, line => line.Contains("Set Shadow camera clip plane failed! main camera is null !!"));
        Assert.Single(client.LogLines, line => line.Contains("ProjectorMultiply"));
    }
}
