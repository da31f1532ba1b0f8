/*
 * Renders a gradient through the distorting camera effects and measures how far the image is
 * displaced. On a gradient a displaced pixel changes its colour, so Shift can read movement from
 * the colour difference to the plain frame, which the constructor takes before any effect is open.
 * Tests compare the left and right parts of the 128 columns to see where an effect acts, and count
 * frames to see when it starts and ends. Most effects are opened through the script binding,
 * others directly or as components.
 */
using System.Numerics;
using Client.Core;
using Client.Render;
using EbonEngine;
using Pictures;

namespace Render.Tests;

public sealed class DistortionTests : IDisposable
{
    readonly EffectStage stage = new();
    readonly GameObject gradient;
    readonly Frame plain;

    public DistortionTests()
    {
        gradient = stage.AddGradient();
        // Must be taken after the gradient is added and before an effect opens, as Shift compares
        // each frame with it.
        plain = stage.Step();
    }

    public void Dispose() => stage.Dispose();

    /// <summary>The largest shift among the columns from <paramref name="left"/> up to <paramref name="right"/>, in colour steps.</summary>
    int Shift(Frame frame, int left, int right) => Enumerable.Range(left, right - left).Max(x =>
        Enumerable.Range(2, 60).Max(y => Math.Abs(frame[x, y].R - plain[x, y].R) + Math.Abs(frame[x, y].G - plain[x, y].G)));

    [Theory]
    [InlineData("ScreenDistortionEffect(true, Vector2.New(x, 0.2), 0.01, 1.34, 0.3, 0.02, done)")]
    [InlineData("ScreenDistortionEffect2(true, Vector2.New(x, 0.2), 0, 0.01, 1.34, 0.3, 0.02, 1, done)")]
    public void A_shock_wave_spreads_from_its_latest_centre_and_ends_in_its_23rd_frame(string call)
    {
        // The parameter x of open ends up inside the inserted call. With x = 0.1 the centre lies
        // near column 13 of 128, so just the left half may move.
        stage.Lua($"ended = 0 function done() ended = ended + 1 end function open(x) ImageEffectManager.{call} end open(0.1)");
        var frame = stage.Step(8);
        Assert.Equal((true, 0), (Shift(frame, 2, 60) > 3, Shift(frame, 68, 126)));
        Assert.Equal(plain[12, 60], frame[12, 60]);   // it has not come so far up

        // Reopened while the first wave is still running, now centred near column 115. The left
        // half must be still at once, so the old wave is replaced and not continued beside the new
        // one.
        stage.Lua("open(0.9)");
        frame = stage.Step(8);
        Assert.Equal((0, true), (Shift(frame, 2, 60), Shift(frame, 68, 126) > 3));

        // The first frame after opening only counted the delay down.
        stage.Step(15);
        // 8 + 15 steps less the one for the delay make 22 frames of the wave. The count is still
        // 0, which also shows that the interrupted first wave did not call done.
        Assert.Equal(0.0, stage.Lua("return ended"));
        // The frame that calls done already shows the undistorted image.
        Assert.Equal(0, stage.Step().Difference(plain));
        Assert.Equal(1.0, stage.Lua("return ended"));
    }

    [Fact]
    public void The_screen_wave_moves_within_its_reach_at_the_resolution_asked_for()
    {
        stage.Lua("ImageEffectManager.ScreenWaveEffect(true, 1, Vector2.New(0.25, 0.2), 20, -8, 8, 0.45)");
        var frame = stage.Step();
        Assert.Equal((true, 0, plain[32, 60]), (Shift(frame, 2, 60) > 5, Shift(frame, 64, 126), frame[32, 60]));
        // No parameter has changed between the two frames, so a difference means that the wave
        // moves by itself.
        Assert.True(stage.Step(6).Difference(frame) > 5);

        stage.Lua("ImageEffectManager.ScreenWaveEffect(true, 2, Vector2.New(0.25, 0.5), 20, -8, 8, 0.45)");
        // Emptied so that the list holds the passes of a single frame.
        stage.Device.Passes.Clear();
        stage.Step();
        // The second argument divides the resolution: the scene is drawn 128 / 2 = 64 wide, and
        // the wave pass brings it back to 128.
        Assert.Equal([("Unlit", 64), ("J/ScreenEffect/ScreenWave", 128)], stage.Device.Passes.Select(static pass => (pass.Shader, pass.Width)));

        stage.Lua("ImageEffectManager.ScreenWaveEffect(false, 0, Vector2.New(0, 0), 0, 0, 0, 0)");
        Assert.Equal(0, stage.Step().Difference(plain));
    }

    [Theory]
    [InlineData(false, 1, true)]
    [InlineData(false, 0, true)]
    [InlineData(true, 1, true)]
    [InlineData(true, 0, false)]
    public void Heat_haze_covers_the_mask_objects_between_its_delay_and_its_end(bool useAlphaMask, float alpha, bool distorts)
    {
        // The mask limits the camera to layer 0, so the box on the air wall layer is seen by the
        // effect but does not show in the image itself.
        stage.Camera.LayerMask = 1;
        stage.AddBox(new(1, 1, 1, alpha), -0.5f, 0.25f, 0.8f, 0.5f).Layer = CommonConst.AirWallLayer;
        // The second round proves that the effect can be opened again after it has ended by
        // itself.
        for (int round = 0; round < 2; round++)
        {
            stage.Lua($"ImageEffectManager.MaskScreenDistortionEffect(true, 0.2, 0.1, 0.25, 0.5, {(useAlphaMask ? "true" : "false")}, 'clouds', 4, 1)");
            // The first seven frames fall within the delay. The haze shows from the 8th to the
            // 23rd frame, and the 24th is plain again.
            Assert.Equal(0, stage.Step(7).Difference(plain));
            var frame = stage.Step();
            Assert.Equal((distorts, 0, plain[32, 12]), (Shift(frame, 2, 60) > 5, Shift(frame, 68, 126), frame[32, 12]));
            Assert.Equal(distorts, Shift(stage.Step(15), 2, 60) > 5);
            Assert.Equal(0, stage.Step().Difference(plain));
            // At its end the effect has returned its borrowed textures and left no camera besides
            // the stage's own.
            Assert.Equal((0, 1), (RenderTexture.BorrowedCount, Camera.All.Count));
        }
    }

    [Fact]
    public void A_second_heat_haze_on_one_camera_stays_off()
    {
        stage.Host.Add<MaskScreenDistortionEffect>();
        var second = stage.Host.Add<MaskScreenDistortionEffect>();
        stage.Step();
        Assert.False(second.Enabled);
        Assert.Contains("Already have one MaskScreenDistortionEffect running", Assert.Single(stage.Logged));
    }

    [Fact]
    public void Two_effects_that_redirect_the_camera_both_show()
    {
        ImageEffectManager.ScreenWaveEffect(true, 1, new(0.15f, 0.5f), 20, 0, 8, 0.45f);
        ImageEffectManager.ScreenDistortionEffect2(true, new(0.9f, 0.5f), 0.15f, 0, 1.34f, 0.3f, 0.02f, 1, null);
        var frame = stage.Step(2);
        // The centres lie near columns 19 and 115. If one effect's redirection displaced the
        // other's, one side would show no shift; the columns between them must stay still.
        Assert.Equal((true, 0, true), (Shift(frame, 2, 45) > 3, Shift(frame, 52, 66), Shift(frame, 75, 126) > 3));
    }

    /// <summary>
    /// The calls open effects that have nothing to displace: the first two through their zero
    /// arguments, the third because no object is on the mask layer. The image with the effect must
    /// therefore match the one without it.
    /// </summary>
    [Theory]
    [InlineData("ScreenWaveEffect(true, 1, Vector2.New(0.5, 0.5), 0, 0, 0, 1)")]
    [InlineData("ScreenDistortionEffect2(true, Vector2.New(0.5, 0.5), 0, 0, 1, 0, 0.02, 1, nil)")]
    [InlineData("MaskScreenDistortionEffect(true, 0, 0, 0, 100, false, 'clouds', 4, 1)")]
    public void What_an_earlier_camera_has_drawn_stays_in_the_image(string calmEffect)
    {
        var distant = Props.AddFlatCamera(0.5f, Color.Black);
        distant.GameObject.Tag = "";
        distant.Depth = -5;
        // Layer 20 is visible to this camera alone. Its lower depth makes it draw first, so the
        // gradient reaches the image only if the stage's camera keeps what is already there.
        distant.LayerMask = 1 << 20;
        gradient.Layer = 20;
        stage.Camera.LayerMask = 1;
        stage.AddBox(new(0, 0, 1), 0.25f, 0, 0.5f, 0.5f, z: 2);
        string open = $"ImageEffectManager.{calmEffect}";
        foreach (var (clear, viewport) in new[]
        {
            (ClearMode.Depth, new Vector4(0, 0, 1, 1)), (ClearMode.Nothing, new(0, 0, 1, 1)), (ClearMode.Color, new(0.25f, 0.25f, 0.5f, 0.5f)),
        })
        {
            gradient.Transform.EulerAngles += new Vector3(0, 0, 180);   // another picture than before
            stage.Camera.Clear = clear;
            stage.Camera.Viewport = viewport;
            // The reference is taken anew for each clear mode and viewport, with the effect
            // closed.
            var plainImage = stage.Step(2);
            stage.Lua(open);
            Assert.InRange(stage.Step(3).Difference(plainImage), 0, 4);
            // Only the first argument follows a bracket directly, so this turns the opening call
            // into the closing one and leaves the third call's later "false" alone.
            stage.Lua(open.Replace("(true", "(false"));
        }
    }

    [Fact]
    public void The_ripple_borrows_the_material_and_gives_it_back_at_its_end_or_when_destroyed()
    {
        var material = gradient.Get<Renderer>()!.SharedMaterial!;
        var own = material.Shader;
        var ripple = gradient.Add<SceneRippleEffect>();

        // The damping exceeds the start speed, so the ring moves 0.125 per frame from the first frame on; it has 0.75 to go.
        ripple.Init(0.25f, 0.5f, 0.1f, 0.25f, 0.5f, 0.2f, 0.125f, 1);
        // Starting again while the ripple runs must not remember the ripple's own shader as the
        // one to give back; the check after the end would then fail.
        ripple.Init(0.25f, 0.5f, 0.1f, 0.25f, 0.5f, 0.2f, 0.125f, 1);
        var frame = stage.Step(2);
        // Two frames at 0.125 give the distance 0.25.
        Assert.Equal((0.25f, true, 0), (material.GetFloat("_PastDistance"), Shift(frame, 2, 60) > 5, Shift(frame, 68, 126)));
        // These make six frames, and 6 * 0.125 = 0.75 just reaches the end. The effect is still
        // enabled then and stops in the seventh.
        stage.Step(4);
        Assert.True(ripple.Enabled);
        stage.Step();
        Assert.Equal((false, own, null), (ripple.Enabled, material.Shader, material.RenderQueue));

        ripple.Init(0.25f, 0.5f, 0.1f, 0.25f, 0.5f, 0.2f, 0.125f, 1);
        EngineObject.DestroyNow(gradient);
        // The material outlives the destroyed object, so a ripple cut short has to restore the
        // shader as well.
        Assert.Same(own, material.Shader);
    }

    [Fact]
    public void Plane_shadows_stay_behind_the_figure_under_a_distortion_and_come_back_after_it()
    {
        using var scene = new ShadowedScene(stage);
        var expected = stage.Step(2);
        ImageEffectManager.ScreenDistortionEffect2(true, Vector2.Zero, 0, 0.01f, 0.03f, 0, 0.02f, 1, null);
        // Every frame is compared, so shadows that are missing for a single frame, for instance
        // when the effect ends, are noticed.
        for (int i = 0; i < 8; i++) Assert.InRange(stage.Step().Difference(expected), 0, 1);
        Assert.NotNull(CharacterPlaneShadow.GetPlaneShadowCamera());

        scene.SetShadows(false);
        // Counter-check: without shadows the image differs by more than 30, so the tolerance of 1
        // above could not have hidden their loss.
        Assert.True(stage.Step().Difference(expected) > 30);
    }
}
