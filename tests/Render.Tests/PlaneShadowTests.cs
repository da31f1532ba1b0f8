/*
 * Checks the flat shadow that CharacterPlaneShadow lays on the ground, mostly by comparing pixels
 * at world positions. The figure at Right casts it; the same offset from Left gives lit ground, so
 * the expected colour comes from the picture itself. Tests open a view, change the camera, figures
 * or effects, step a frame and sample again, because a change does not show before the next step.
 * The last two tests look at script calls, shader globals and logged messages instead of pixels.
 */
using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Script;
using EbonEngine;
using Pictures;
using static Pictures.GroundGallery;

namespace Render.Tests;

public class PlaneShadowTests
{
    /// <summary>The shadow of the middle of a traveller's robe, where both sleeves and both sides overlap.</summary>
    static readonly Vector3 robe = new(0, 0.85f, 0), robeShadow = robe + SunDirection.AsVector3() * robe.Y;

    [Fact]
    public void The_shadow_darkens_the_ground_once_and_follows_camera_and_ground()
    {
        using var view = GroundView.Open(static () => OpenPlaneShadow(AddTerrace()));
        AssertShadow(view);

        var camera = Camera.Main!;
        camera.Transform.Position = new(2, 5, -6);
        camera.Transform.EulerAngles = new(32, -18, 0);
        camera.FieldOfView = 48;
        // With HasChanged cleared, a shadow that follows the camera only when this flag is set
        // would stay behind and fail the next check.
        camera.Transform.HasChanged = false;
        view.Step();
        AssertShadow(view);

        // The camera now moves during the frame, when the BeforeCulling action runs, so a position
        // copied from it earlier in the frame would put the shadow in the wrong place.
        camera.GameObject.Add<BeforeCulling>().Action = () => camera.Transform.Position = new(4, 5, -7);
        view.Step();
        AssertShadow(view);

        // The ground and the figures rise together, so the sampled spots rise by 1 too and the
        // plane of the shadow has to follow.
        foreach (var root in GameObject.FindAll<Transform>().Where(found => found.Name is "Ground" or "Traveller")) root.Position += Vector3.UnitY;
        view.Step();
        AssertShadow(view, groundHeight: 1);
    }

    [Fact]
    public void The_others_keep_their_shadows_when_the_target_is_gone()
    {
        // Declared outside the lambda so that the test can destroy it after the scene has been
        // built.
        GameObject? target = null;
        using var view = GroundView.Open(() =>
        {
            AddTerrace();
            target = new("Target");
            OpenPlaneShadow(new(target));
        });
        // One unit above the plane on which shadows lie if nothing has set another.
        foreach (var root in GameObject.FindAll<Transform>().Where(static found => found.Name is "Ground" or "Traveller" or "Target"))
            root.Position += Vector3.UnitY;
        // This frame runs while the target still exists at height 1. After it is destroyed, the
        // shadow has to stay at that height although the camera moves.
        view.Step();
        EngineObject.DestroyNow(target);
        Camera.Main!.Transform.Position = new(2, 5, -6);
        Camera.Main.Transform.EulerAngles = new(32, -18, 0);
        view.Step();
        AssertShadow(view, groundHeight: 1);
    }

    [Fact]
    public void The_shadow_stays_at_its_figure_when_the_camera_gets_another_part_of_the_window()
    {
        using var view = GroundView.Open(static () => OpenPlaneShadow(AddTerrace()));
        // The camera now fills 0.7 by 0.6 of the window. A shadow camera that kept the whole
        // window would draw the shadow away from its figure.
        Camera.Main!.Viewport = new(0.2f, 0.3f, 0.7f, 0.6f);
        view.Step();
        AssertShadow(view);
    }

    [Fact]
    public void The_shadow_belongs_to_its_camera_whether_that_is_off_or_captured()
    {
        using var view = GroundView.Open(static () => OpenPlaneShadow(AddTerrace()));
        // These two colours serve as references for the whole test, which works because the view
        // stays the same throughout.
        var (shadow, lit) = (view.At(Right + robeShadow), view.At(Left + robeShadow));
        AssertCaptured(shadow);

        var scene = Camera.Main!;
        var other = new GameObject("Other") { Tag = "MainCamera" }.Add<Camera>();
        other.CopyFrom(scene);
        // The other camera copies the same view, so the spot can turn lit only because the shadow
        // went away with the scene's camera.
        scene.Enabled = false;
        view.Step();
        GroundView.AssertClose(lit, view.At(Right + robeShadow));
        scene.Enabled = true;
        // With a texture as its target, the other camera leaves the window to the scene's camera,
        // and the shadow is expected there again.
        other.Target = new RenderTexture(320, 180, depthBits: 24);
        view.Step();
        GroundView.AssertClose(shadow, view.At(Right + robeShadow));

        CharacterPlaneShadow.CreatePlaneShadow().Clear();
        view.Step();
        // The shadow is now opened for the other camera by name. The capture must therefore show
        // lit ground, and the shadow's camera must share the other's target.
        CharacterPlaneShadow.CreatePlaneShadow().OpenPlaneShadow(true, ShadowColor, SunDirection, 1 << CastingLayer, null, other);
        AssertCaptured(lit);
        Assert.Equal(other.Target, CharacterPlaneShadow.PlaneShadowCam!.Target);

        // Opened without a camera, the shadow stays with the other one while that is enabled, so
        // the window shows lit ground. Once the other is off, the shadow goes to the scene's
        // camera and is back in the window.
        foreach (bool staysOn in (bool[])[true, false])
        {
            other.Enabled = staysOn;
            CharacterPlaneShadow.CreatePlaneShadow().OpenPlaneShadow(true, ShadowColor, SunDirection, 1 << CastingLayer, null);
            view.Step();
            GroundView.AssertClose(staysOn ? lit : shadow, view.At(Right + robeShadow));
        }

        static void AssertCaptured(Color32 expected)
        {
            // Frame counts rows from the bottom, as the screen position does, so y is used
            // directly here, whereas GroundView.At has to flip it.
            var spot = Camera.Main!.WorldToScreen(Right + robeShadow);
            var capture = Frame.Of((RenderTexture)BlurScreen.GrepSceneWithoutBlur(1).mainTexture!);
            GroundView.AssertClose(expected, capture[(int)spot.X, (int)spot.Y]);
        }
    }

    [Fact]
    public void The_shadow_is_in_the_texture_that_its_camera_draws_into()
    {
        using var view = GroundView.Open(static () => OpenPlaneShadow(AddTerrace()));
        var shadow = view.At(Right + robeShadow);
        var scene = Camera.Main!;
        // Taken while the camera still draws to the window. The texture has the same 320 by 180
        // pixels, so the spot is valid in both.
        var spot = scene.WorldToScreen(Right + robeShadow);
        var picture = scene.Target = new RenderTexture(320, 180, depthBits: 24);
        view.Step();
        GroundView.AssertClose(shadow, Frame.Of(picture)[(int)spot.X, (int)spot.Y]);
        scene.Target = null;
        view.Step();
        GroundView.AssertClose(shadow, view.At(Right + robeShadow));
    }

    [Fact]
    public void A_shadow_fades_with_its_figure()
    {
        using var view = GroundView.Open(static () => OpenPlaneShadow(AddTerrace()));
        var (full, lit) = (view.At(Right + robeShadow), view.At(Left + robeShadow));
        foreach (float alpha in (float[])[0.5f, 0])
        {
            view.Fade(alpha);
            // Alpha 0.5 expects a colour halfway between lit ground and full shadow, and alpha 0
            // expects lit ground. Fade has already stepped the frame.
            GroundView.AssertClose(Mix(lit, full, alpha), view.At(Right + robeShadow));
        }
        view.Fade(0, queue: 2000);   // the alpha of an opaque figure means nothing
        GroundView.AssertClose(full, view.At(Right + robeShadow));
    }

    [Fact]
    public void A_shadow_lies_in_the_same_fog_as_its_ground()
    {
        using var view = GroundView.Open(static () => OpenPlaneShadow(AddTerrace()));
        var clear = view.At(Right + robeShadow);
        RenderSettings.FogStart = 0;
        // Fog from 0 to twice the distance d covers d / 2d = 0.5 of the colour at this spot, hence
        // the mix by one half below.
        RenderSettings.FogEnd = 2 * Vector3.Distance(Camera.Main!.Transform.Position, Right + robeShadow);
        view.Step();
        GroundView.AssertClose(Mix(clear, RenderSettings.FogColor, 0.5f), view.At(Right + robeShadow));
    }

    /// <summary>
    /// The cast cuts off fractions: from 201 to 0 by 0.5 gives 100.5, stored as 100. The tolerance
    /// of AssertClose absorbs this.
    /// </summary>
    static Color32 Mix(Color32 from, Color32 to, float part) =>
        new((byte)float.Lerp(from.R, to.R, part), (byte)float.Lerp(from.G, to.G, part), (byte)float.Lerp(from.B, to.B, part));

    /// <summary>
    /// Each string is a list of steps taken from left to right, so the cases differ in which effect
    /// joins a camera that already has others.
    /// </summary>
    [Theory]
    [InlineData("shadow bloom wave")]
    [InlineData("wave shadow")]
    [InlineData("depth shadow")]
    [InlineData("shadow depth")]
    [InlineData("depth shadow wave")]
    [InlineData("shadow wave depth bloom")]
    [InlineData("shadow wave calm")]
    public void The_shadow_stays_on_the_ground_and_behind_the_figure_under_other_effects(string steps)
    {
        Caster caster = null!;
        using var view = GroundView.Open(() => caster = AddTerrace());
        // A spot low on the figure, sampled before there is any shadow. It has to look the same at
        // the end, which shows that the shadow is not painted over the figure.
        var figure = view.At(Right + new Vector3(0.14f, 0.1f, -0.1f));
        foreach (string step in steps.Split(' '))
        {
            if (step == "shadow") OpenPlaneShadow(caster);
            else if (step == "depth") Camera.Main!.GameObject.Add<DepthHelper>();
            else if (step == "bloom") ImageEffectManager.BloomEffect(true, 0, 0, 1, 0, 1, 1);
            else ImageEffectManager.ScreenWaveEffect(step == "wave", 1, new(0.5f), 60, 0, 0, 0.3f);
            // Every step is drawn before the next one is applied, so a later effect meets earlier
            // ones that are already running.
            view.Step(2);
        }
        AssertShadow(view);
        GroundView.AssertClose(figure, view.At(Right + new Vector3(0.14f, 0.1f, -0.1f)));
    }

    [Fact]
    public void A_shadow_that_is_switched_off_does_not_come_back_with_a_screen_wave()
    {
        // The shadow is opened and closed again before the first frame. The wave must not bring it
        // back, so both spots have to match in the end.
        using var view = GroundView.Open(() => OpenPlaneShadow(AddTerrace()).OpenPlaneShadow(false, default, default, 0, null));
        ImageEffectManager.ScreenWaveEffect(true, 1, new(0.5f), 60, 0, 0, 0.3f);
        view.Step(2);
        GroundView.AssertClose(view.At(Left + robeShadow), view.At(Right + robeShadow));
    }

    static void AssertShadow(Viewer view, float groundHeight = 0)
    {
        // A point of the robe at 0.4 of its height casts its shadow at 0.4 of the way to
        // robeShadow, so scaling the vector is enough.
        foreach (float part in (float[])[0.4f, 1])   // the shadows of the hem and of the middle
        {
            var spot = robeShadow * part + Vector3.UnitY * groundHeight;
            var lit = view.At(Left + spot);
            // Makes sure that the reference really is bright ground; on a dark spot the comparison
            // below would prove little.
            Assert.True(lit.R > 180, $"The ground is {lit}.");
            // One layer of shadow leaves half of the lit colour. Where parts of the figure
            // overlap, a second layer would leave a quarter and fail.
            GroundView.AssertClose(Mix(lit, ShadowColor, 0.5f), view.At(Right + spot));
        }
    }

    [Fact]
    public void Scripts_open_change_close_and_clear_the_shadow()
    {
        using var scripts = GroundView.OpenScripts();
        var caster = AddTerrace();
        var rig = new GameObject("Rig");
        // The camera gets a parent so that the check below can tell that the shadow's camera is
        // put under the same one.
        Camera.Main!.Transform.SetParent(rig.Transform);
        // The light (0, -3, 0, 4) has length 5, so its normalised form is (0, -0.6, 0, 0.8), which
        // is what mLightDir and _LightDirection are checked for. The mask 16384 is 1 << 14.
        scripts.Run("""
            function open(model)
                shadow = CharacterPlaneShadow.CreatePlaneShadow()
                hear(shadow:OpenPlaneShadow(true, Color.New(0, 0, 0, 0.5), Vector4.New(0, -3, 0, 4), 16384, model), shadow.mLightDir.y < -0.59)
            end
            """);
        LuaScriptMgr.Instance.CallLuaFunction("open", caster);
        scripts.Host.Stage.Step();
        var camera = CharacterPlaneShadow.GetPlaneShadowCamera()!;
        Assert.Equal(["true,true"], scripts.Heard);
        // Clearing nothing keeps the picture that is already there, so that the shadow is added to
        // it.
        Assert.Equal(("planeShadowCamera", rig.Transform, 1f, ClearMode.Nothing), (camera.Name, camera.Transform.Parent, camera.Depth, camera.Clear));
        Assert.Equal(new(0, -0.6f, 0, 0.8f), Shader.Globals.GetVector("_LightDirection"));
        Assert.Equal(caster.Root.Transform.WorldToLocal, Shader.Globals.GetMatrix("_World2Receiver"));
        Assert.Contains(scripts.Host.Stage.Draws, draw => draw.Call.Shader.Name == "J/ModelEffect/ScenePlaneShadow");

        // Opening again without closing changes the colour and the layers of the shadow that is
        // already there.
        scripts.Run("""
            shadow:OpenPlaneShadow(true, Color.New(1, 0, 0, 1), Vector4.New(0, -1, 0, 0), 6, nil, nil)
            hear(CharacterPlaneShadow.PlaneShadowCam.LayerMask)
            """);
        Assert.Equal(new(1, 0, 0, 1), Shader.Globals.GetVector("_ShadowColor"));
        // Closing makes GetPlaneShadowCamera return nil while PlaneShadowCam still holds the
        // camera. Clear then gives it up, and the next open has to make a new one.
        scripts.Run("""
            shadow:OpenPlaneShadow(false, Color.New(0, 0, 0, 0), Vector4.New(0, 0, 0, 0), 0, nil)
            hear(CharacterPlaneShadow.GetOpenPlaneShadow(), CharacterPlaneShadow.GetPlaneShadowCamera(), CharacterPlaneShadow.PlaneShadowCam ~= nil)
            shadow:Clear()
            open(nil)
            """);
        scripts.Host.Stage.Step(2);
        Assert.Equal(["6", "false,nil,true", "true,true"], scripts.Heard);
        // The variable still refers to the object, so Assert.Null would fail; the == operator is
        // what reports a destroyed object as null.
        Assert.True(camera == null);
        Assert.NotNull(CharacterPlaneShadow.GetPlaneShadowCamera());   // destroying the cleared one has not affected its successor

        // Loading a scene has to reset the open state, which is static and would otherwise outlive
        // the objects of the old scene.
        EbonEngine.Scenes.Load("Loading");
        Assert.False(CharacterPlaneShadow.GetOpenPlaneShadow());
    }

    /// <summary>
    /// A missing stencil buffer makes the call return false without a message. A missing camera or
    /// shader logs one, yet the call returns true and the state counts as open. None of the three
    /// cases leaves a shadow camera.
    /// </summary>
    [Theory]
    [InlineData("stencil", null)]
    [InlineData("camera", "Open scene plane shadow failed, main camera is null.")]
    [InlineData("shader", "Open scene plane shadow failed, plane shadow shader is null !")]
    public void Without_what_it_needs_there_is_no_shadow_camera(string missing, string? message)
    {
        using var client = new Installation();
        client.Stage.ErrorsFail = false;
        Prepare(missing == "shader" ? "J/ModelEffect/ScenePlaneShadow" : null);
        if (missing != "camera") new GameObject { Tag = "MainCamera" }.Add<Camera>();
        HardWareQuality.supportStencilBuffer = missing == "stencil" ? 0 : 1;
        bool opened = CharacterPlaneShadow.CreatePlaneShadow().OpenPlaneShadow(true, ShadowColor, SunDirection, 1, null);
        // Restored before the assertions, so that a failing one does not leave the static value at
        // 0 for other tests.
        HardWareQuality.supportStencilBuffer = 1;
        client.Stage.Step();

        Assert.Equal(message is not null, opened);
        Assert.Equal(opened, CharacterPlaneShadow.GetOpenPlaneShadow());
        Assert.Null(CharacterPlaneShadow.PlaneShadowCam);
        if (message is not null) Assert.Single(client.LogLines, line => line.Contains(message));
    }
}
