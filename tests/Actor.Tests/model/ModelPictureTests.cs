/*
 * Drives models by script on real OpenGL and judges them by comparing screenshots pixel by pixel.
 * A test usually freezes the animation, takes a reference picture, runs script calls, steps some
 * frames and counts what differs, so that nothing but the tested calls can alter the image. Lower
 * bounds prove that something shows, and a count of zero proves that nothing is left behind. The
 * scene, the pixel count and the picture paths come from the static helpers at the end of the
 * class. Switches in CommonConst are static, so each test sets those it needs before it takes its
 * pictures.
 */
using System.Numerics;
using Client.Actor;
using Client.Core;
using EbonEngine;

namespace Actor.Tests;

/// <summary>On real OpenGL. Screenshots are saved in the test program's folder "screenshots".</summary>
public class ModelPictureTests
{
    /// <summary>
    /// Script source, not a colour value: it is spliced into the script strings and evaluated
    /// there.
    /// </summary>
    const string Green = "Color.New(0, 1, 0, 1)";

    [Fact]
    public void Each_effect_changes_the_image_and_leaves_no_trace() => ModelGame.Play(game =>
    {
        CommonConst.OpenAnimationInstance = true;
        CommonConst.Use2DHeadLight = false;
        AddGround(game);
        (string Name, string Look, string Start, string End)[] cases =
        [
            ("rim", "hero", $"m:SetBlinkEffectRimLight(0.6, 1, Color.black, {Green})", ""),
            ("flash", "hero", $"m:OpenFlashEffect({Green}, {Green}, 1)", "m:CloseFlashEffect()"),
            ("fade", "hero", "m:SetFadeOutEffect(1, 0, 0.6, nil)", ""),
            ("wave", "hero", "m:SetWaveFadeEffect(0.15, 9, 0.9, nil)", ""),
            ("dissolve", "hero", "m:SetDynamicDissloveEffect(0.045, 0, 1, Vector4.New(), DISSOLVE, nil)", "m:SetNormalEffect()"),
            ("gpu-dissolve", "guard_gpu", "m:SetDynamicDissloveEffect(0.045, 0, 1, Vector4.New(), DISSOLVE, nil)",
                "m:ResetGPUSkinModelMaterial() m:SetNormalEffect()"),
            ("gpu-tint", "guard_gpu", $"m:ChangeMaterialColor('_Color', {Green})", "m:SetNormalEffect()"),
            ("outline", "hero", $"m:ConstantHighLightOn({Green})", "m:ConstantHighLightOff()"),
            ("gpu-outline", "guard_gpu", $"m:FlashHighLightOn({Green}, {Green}, 1)", "m:FlashHighLightOff()"),
            ("rigid-outline", "lantern", $"m:ConstantHighLightOn({Green})", "m:ConstantHighLightOff()"),
            ("head-light", "hero", $"m:OpenHeadLight(2, 2, 6, 0, {Green}, 1, Vector3.New(0, 3, 0))", "m:CloseHeadLight()"),
            ("shadow", "hero", "m:OpenCircleShadow(true) m:SetCircleShadowOffsetPosition(Vector3.New(0, 0.01, 0))", "m:OpenCircleShadow(false)"),
        ];
        // The cases share one game and the name "m", so each must destroy its model before the
        // next arrives. An empty End means that the effect has to run out by itself within the
        // steps below.
        foreach (var (name, look, start, end) in cases)
        {
            game.Arrive("m", look);
            game.Run("m:SetAnimation('attack', ONCE, 0, 0)");
            game.Step(10);
            // The pose must be frozen before the reference picture, or the moving limbs would
            // count as differences.
            game.Run("m:PauseAnimation()");
            var plain = game.Screenshot();
            game.Run(start);
            game.Step(8);
            Assert.True(Differences(plain, game.Screenshot(saveAs: Picture(name))) > 200, name + " does not show");
            // These steps let timed effects finish. Only then does an exact match with the
            // reference show that materials, lights and shadows are back as they were.
            game.Step(25);
            game.Run(end);
            game.Step();
            Assert.True(Differences(plain, game.Screenshot()) == 0, name + " has left a trace");
            game.Run("m:Destroy()");
        }
    }, openGl: true);

    [Fact]
    public void The_light_of_a_lamp_fades_with_the_figure_that_it_falls_on() => ModelGame.Play(static game =>
    {
        CommonConst.Use2DHeadLight = false;
        AddGround(game);
        var model = game.Arrive("m", "hero");
        // Moves the centre of the ground from z 0 to z -2, towards the camera at z -2.8.
        GameObject.Find("Ground")!.Transform.Position -= 2 * Vector3.UnitZ;   // its light is drawn after the figure
        game.Run("m:OpenHeadLight(2, 2, 6, 0, Color.white, 1, Vector3.New(0, 3, 0)) m:PauseAnimation()");
        // With the skin switched off, the reference holds the ground and its light but no figure,
        // so what is measured later comes from the figure alone.
        model.Skin().Enabled = false;
        var empty = game.Screenshot();
        model.Skin().Enabled = true;
        // The collection expression runs the calls at once and in order, so the model is left at
        // alpha 0 for the last check.
        int[] seen = [.. ((string[])["1", "0.1", "0"]).Select(alpha => Change($"m:ChangeMaterialAlpha({alpha})", "lit-" + alpha))];
        // Light that ignored alpha would still show at alpha 0, where the sum must be exactly
        // zero.
        Assert.True(seen[0] > 4 * seen[1] && seen[1] > 0 && seen[2] == 0, string.Join(", ", seen));
        Assert.Equal(seen[0], Change("m:ChangeMaterialColor('_Color', Color.white)", "lit-again"));

        // Sums the strength of the change in green instead of counting pixels: a pixel going from
        // 10 to 250 adds 240. A count could not tell a faint figure from a bright one.
        int Change(string script, string name)
        {
            game.Run(script);
            return empty.Zip(game.Screenshot(saveAs: Picture(name))).Sum(static pair => Math.Abs(pair.First.G - pair.Second.G));
        }
    }, openGl: true);

    [Fact]
    public void An_outline_disappears_with_its_model() => ModelGame.Play(game =>
    {
        CommonConst.OpenAnimationInstance = true;
        AddGround(game);
        game.Step(2);
        var empty = game.Screenshot();
        (string Name, string Look, string Effect)[] cases =
        [
            ("fade", "hero", "m:SetFadeOutEffect(1, -0.3, 0.8, nil)"),
            ("wave", "hero", "m:SetWaveFadeEffect(0.15, 9, 0.666, function() m:SetHideObject(true) end)"),
            ("dissolve", "hero", "m:SetDynamicDissloveEffect(0.051, 0, 1, Vector4.New(), DISSOLVE, nil)"),
            ("gpu-dissolve", "guard_gpu", "m:SetDynamicDissloveEffect(0.051, 0, 1, Vector4.New(), DISSOLVE, nil)"),
        ];
        // One empty picture serves all cases, so a model or outline that outlived its case would
        // spoil the next one. The wave case hides its model in its own callback.
        foreach (var (name, look, effect) in cases)
        {
            game.Arrive("m", look);
            game.Run($"m:ConstantHighLightOn({Green})");
            game.Step(2);
            var whole = game.Screenshot();
            game.Run(effect);
            game.Step(10);
            var half = game.Screenshot(saveAs: Picture("outline-" + name));
            game.Step(8);
            int left = Differences(empty, game.Screenshot(saveAs: Picture("outline-" + name + "-end")));
            Assert.True(left < 20, $"{name} leaves {left} pixels");
            // Halfway, the image must differ from both ends. An effect that hid the model at once
            // would equal the empty picture, and one that waited until the end would equal the
            // whole one.
            Assert.True(Differences(empty, half) > 500 && Differences(whole, half) > 500, name);
            game.Run("m:Destroy()");
            game.Step();
        }
    }, openGl: true);

    [Theory]
    [InlineData("hero")]
    [InlineData("guard_gpu")]
    public void The_first_frame_of_a_pooled_model_is_that_of_a_new_one(string look) => ModelGame.Play(game =>
    {
        CommonConst.OpenAnimationInstance = true;
        game.Arrive("keeper", look);
        // The function clears everyFrame first, so it creates one model only. No step follows
        // before the screenshot, which means that the picture shows the very frame in which the
        // model was created.
        game.Run("""
            keeper:SetHideObject(true)
            function enter() everyFrame = nil m = create(name, function() end) m:SetBornAnimName('attack') m:SetPosition(0, 0, 0) end
            """);
        var empty = game.Screenshot();
        game.Run($"name = '{look}' everyFrame = enter");
        var fresh = game.Screenshot();
        var go = game.Eval<GameObject>("m:GetInstanceObj()");
        // Leaves the object as dirty as possible: tinted, partly dissolved, half transparent and
        // in another animation. Pausing it before it is destroyed adds a stopped animator.
        game.Run($"""
            m:ChangeMaterialColor('_Color', {Green}) m:SetDynamicDissloveEffect(0.1, 0, 1, Vector4.New(), DISSOLVE, nil) m:ChangeMaterialAlpha(0.5)
            m:SetAnimation('run', LOOP, 0, 0)
            """);
        game.Step(5);
        game.Run("m:PauseAnimation() m:Destroy() everyFrame = enter");
        Assert.Equal(0, Differences(fresh, game.Screenshot()));
        // Without the same object, equal pictures would say nothing about pooling. The next check
        // rules out that both pictures are equal because they are empty.
        Assert.Same(go, game.Eval<GameObject>("m:GetInstanceObj()"));
        Assert.True(Differences(fresh, empty) > 1000);
    }, openGl: true);

    [Fact]
    public void A_swing_leaves_a_trail_that_fades() => ModelGame.Play(game =>
    {
        AddGround(game);
        game.Arrive("m", "guard");
        game.Arrive("unarmed", "slime");
        // The slime opens a trail and is destroyed at once. A trail mesh left by it would make the
        // Single call below throw.
        game.Run("unarmed:OpenWeaponTrail() unarmed:Destroy() m:SetRotateZ(100) m:OpenWeaponTrail() m:SetAnimation('attack', ONCE, 0, 0)");
        game.Step(9);
        var swing = game.Screenshot(saveAs: Picture("trail"));
        // From the blade back to where it was a quarter of a second ago.
        var trail = GameObject.FindAll<MeshFilter>().Single(static filter => filter.Mesh?.Name == "WeaponTrail").Mesh!.GetStream<Color32>(VertexStream.Color);
        // Alpha falls from opaque at the first vertex to fully transparent at the second from the
        // end.
        Assert.Equal((255, 0), (trail[0].A, trail[^2].A));
        game.Run("m:PauseAnimation()");
        game.Step(12);
        var rest = game.Screenshot();
        // Closing the trail must change no pixel, which shows that it had already faded while the
        // animation stood still.
        game.Run("m:CloseWeaponTrail()");
        Assert.True(Differences(swing, rest) > 500);
        Assert.Equal(0, Differences(rest, game.Screenshot()));
    }, openGl: true);

    [Fact]
    public void A_skeleton_is_drawn_for_developers_only() => ModelGame.Play(game =>
    {
        game.Arrive("m", "hero");
        game.Run("m:PauseAnimation()");
        var plain = game.Screenshot();
        // Relies on the debug switch being off at this point; the component is there but must draw
        // nothing until the switch is set.
        game.Run($"assert(m:AddComponent('{nameof(ViewSkeleton)}', false))");
        Assert.Equal(0, Differences(plain, game.Screenshot()));
        CommonConst.EnableStatDebugInfo = true;
        Assert.True(Differences(plain, game.Screenshot(saveAs: Picture("skeleton"))) > 200);
    }, openGl: true);

    static void AddGround(ModelGame game)
    {
        game.Camera.Background = new(0.15f, 0.17f, 0.22f);
        game.Camera.Transform.Position = new(0, 1.8f, -2.8f);
        game.Camera.Transform.LookAt(Vector3.UnitY);
        // The lamp test finds this object by its name, so both strings must agree.
        var ground = new GameObject("Ground");
        ground.Transform.LocalScale = new(8, 0.1f, 8);
        // Half the thickness of 0.1 below zero, which puts the upper face of a cube of side 1 at y
        // 0, where the models stand.
        ground.Transform.Position = new(0, -0.05f, 0);
        ground.Add<MeshFilter>().Mesh = Mesh.CreateCube();
        ground.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Lit")) { Color = new(0.4f, 0.4f, 0.4f) };
    }

    /// <summary>
    /// A pixel counts once, however small its difference. Zip stops at the shorter array, so both
    /// pictures must have the same size.
    /// </summary>
    static int Differences(Color32[] a, Color32[] b) => a.Zip(b).Count(static pair => pair.First != pair.Second);

    /// <summary>
    /// Creating a folder that exists does nothing, so this can be called for each picture. Equal
    /// names give equal paths, so names must differ between tests.
    /// </summary>
    static string Picture(string name) =>
        Path.Combine(Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "screenshots")).FullName, $"model-{name}.png");
}
