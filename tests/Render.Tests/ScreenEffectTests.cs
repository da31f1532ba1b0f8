/*
 * Tests the full-screen effects: grey, blur, distortion, blooms, fog, scene captures and scripted
 * effects. A test places coloured boxes before the camera of an EffectStage, starts an effect from
 * C# or Lua, steps some frames and reads single pixels. The window is 128 by 64 unless it is
 * resized, and box positions run from -1 to 1 across it, so a box at 0.5 has its centre at pixel
 * 96. Timed effects depend on the number of steps taken, so adding or removing a step shifts the
 * later checks of the same test.
 */
using Client.Core;
using Client.GameUI;
using Client.Render;
using Client.Toolkit;
using EbonEngine;
using Pictures;

namespace Render.Tests;

public sealed class ScreenEffectTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each gets its own stage and
    /// Dispose ends it.
    /// </summary>
    readonly EffectStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Gray_stays_until_it_is_closed_also_after_a_fade()
    {
        stage.Camera.Background = new(1, 0, 0);
        stage.Lua("ImageEffectManager.FadeInGrayScreenEffect(1, 0.2, false)");
        stage.Step(5);
        // The lasting grey is switched on while the fade still runs. The 64 steps outlast the
        // fade, whose end must not take the grey with it.
        stage.Lua("ImageEffectManager.GrayScreenEffect(true)");
        // Grey is the brightness of the colour: full red counts for 0.299, and 255 * 0.299 is 76.
        stage.Step(64).Expect(5, 5, 76, 76, 76);
        stage.Lua("ImageEffectManager.GrayScreenEffect(false)");
        stage.Step().Expect(5, 5, 255, 0, 0);
    }

    [Fact]
    public void A_double_flash_is_a_short_weak_one_and_then_the_full_one()
    {
        stage.Camera.Background = Color.White;
        ImageEffectManager.FadeInGrayScreenEffect(1, 0.8f, true);
        stage.Step(8).Expect(5, 5, 157, 157, 157);
        // Between the two flashes the picture is back to plain white.
        stage.Step(8).Expect(5, 5, 255, 255, 255);
        stage.Step(16).Expect(5, 5, 204, 204, 204);
        // Frame 47 must still have the effect enabled, and frame 48 must switch it off.
        stage.Step(15);
        Assert.True(stage.Host.Get<GrayScreenEffect>()!.Enabled);
        stage.Step();
        Assert.False(stage.Host.Get<GrayScreenEffect>()!.Enabled);
    }

    [Fact]
    public void Blur_softens_an_edge()
    {
        stage.Window.Resize(256, 256);
        stage.AddBox(Color.White, 0.5f, 0, 1, 1);
        ImageEffectManager.BlurScreenEffect(true);
        var frame = stage.Step();
        // The edge lies between pixels 127 and 128. Just beside it the black turns grey, while 8
        // pixels to either side the colours are untouched, which limits the reach of the blur.
        Assert.InRange(frame[127, 100].R, 60, 128);
        frame.Expect(120, 100, 0, 0, 0);
        frame.Expect(136, 100, 255, 255, 255);
    }

    [Fact]
    public void Motion_blur_waits_holds_fades_and_calls_back_once()
    {
        // The box covers pixels 102 to 115. Pixel 118 lies beyond its outer side and 98 before its
        // inner one, so light at 118 but not at 98 shows that the streaks run away from the
        // centre.
        stage.AddBox(Color.White, 0.7f, 0, 0.2f, 1);
        stage.Lua("ended = 0 blur = ImageEffectManager.MotionBlurScreenEffect(true, 1, 0.26, 3, 0.2, 0.1, function() ended = ended + 1 end)");
        // The delay of 0.1 seconds keeps the picture plain for three frames, and the fourth is the
        // first with blur.
        Assert.Equal(0, stage.Step(3)[118, 32].R);
        var streaked = stage.Step();
        Assert.InRange(streaked[118, 32].R, 60, 250);
        Assert.Equal(0, streaked[98, 32].R);

        // Seven frames cover the 0.2 seconds, and thirteen steps of 0.02 use up the 0.26.
        Assert.Equal(0, stage.Step(7).Difference(streaked));
        Assert.NotEqual(0, stage.Step().Difference(streaked));
        // With the step above, these make twelve of the thirteen fading steps, so the callback
        // must not have run yet.
        stage.Step(11);
        Assert.Equal(0.0, stage.Lua("return ended"));
        Assert.Equal(0, stage.Step()[118, 32].R);
        // Enabling the finished effect by hand lets it run out again but must not repeat the
        // callback.
        stage.Lua("blur.Enabled = true");
        stage.Step(30);
        Assert.Equal(1.0, stage.Lua("return ended"));

        // With a strength of 1 the blur grows with the distance from the centre, which is 0.426 here; with 3 it was full.
        stage.Lua("ImageEffectManager.MotionBlurScreenEffect(true, 1, 0.26, 1, 0.2, 0.1, nil)");
        Assert.Equal(streaked[118, 32].R * 0.426f, stage.Step(4)[118, 32].R, tolerance: 3);
    }

    /// <summary>
    /// OPEN, DELAY and CALLBACK are the parameter names of the Lua function built below, which lets
    /// one test drive three effects with different argument lists.
    /// </summary>
    [Theory]
    [InlineData("MotionBlurScreenEffect(OPEN, 4, 0.26, 3, 1, DELAY, CALLBACK)")]
    [InlineData("ScreenDistortionEffect(OPEN, Vector2.New(0.5, 0.5), 0.01, 1.34, 0.2, DELAY, CALLBACK)")]
    [InlineData("ScreenDistortionEffect2(OPEN, Vector2.New(0.5, 0.5), 0.01, 1.34, 0.2, DELAY, CALLBACK)")]
    public void A_delayed_effect_never_starts_without_a_delay_or_once_closed_and_can_reopen_from_its_callback(string call)
    {
        stage.Lua($"function set(OPEN, DELAY, CALLBACK) ImageEffectManager.{call} end set(false, 0.5)");
        // Closing an effect that was not opened must not create its component.
        Assert.Empty(stage.Host.GetAll<ScriptBehaviour>());

        // A delay of 0 adds the component but leaves it switched off.
        stage.Lua("set(true, 0)");
        var effect = stage.Host.Get<ScriptBehaviour>()!;
        stage.Step(4);
        Assert.False(effect.Enabled);

        // Closing within the delay cancels the start, so nothing may begin when the 0.1 seconds
        // are over.
        stage.Lua("set(true, 0.1) set(false, 0.1)");
        stage.Step(6);
        Assert.False(effect.Enabled);

        // The callback opens the effect again from inside its own ending, twice. If the ending
        // switched the component off after the callback, the second round would not run and rounds
        // would stay at 1.
        stage.Lua("rounds = 0 function again() rounds = rounds + 1 if rounds < 3 then set(true, 0.05, again) end end set(true, 0.05, again)");
        stage.Run(200);
        Assert.Equal((3.0, false), (stage.Lua("return rounds"), effect.Enabled));
    }

    /// <summary>
    /// The passes are the shader's pass numbers in the order drawn. Blur type 0 uses the pair 2 3
    /// and type 1 the pair 4 5, once per iteration; without iterations just 1 and 0 remain.
    /// Resolution 0 works at a quarter of the width, 32 pixels, and resolution 1 at half, 64.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1, "1 2 3 0", 32)]
    [InlineData(1, 1, 2, "1 4 5 4 5 0", 64)]
    [InlineData(0, 0, 0, "1 0", 32)]
    public void Bloom_spreads_what_is_above_its_threshold_and_costs_only_its_passes(int resolution, int blurType, int iterations, string passes, int width)
    {
        stage.AddBox(Color.White, -0.5f, 0, 0.25f, 0.25f);
        stage.AddBox(new(0.4f, 0.4f, 0.4f), 0.5f, 0, 0.25f, 0.25f);
        stage.Lua($"ImageEffectManager.BloomEffect(true, {resolution}, {blurType}, 0.5, 2, 1, {iterations})");
        var frame = stage.Step();
        // The white box ends before pixel 40, so light there is bloom. The grey box ends before
        // 104 and, at 0.4, is under the threshold of 0.5, so nothing may spread from it. Its own
        // colour stays 0.4 * 255 = 102.
        Assert.InRange(frame[40, 32].R, 40, 200);
        frame.Expect(104, 32, 0, 0, 0);
        frame.Expect(96, 32, 102, 102, 102);

        // The boxes are drawn with Unlit, so leaving that shader out keeps the passes of the
        // bloom.
        var drawn = stage.Device.Passes.Where(static pass => pass.Shader != "Unlit").ToArray();
        Assert.Equal(passes, string.Join(' ', drawn.Select(static pass => pass.Index)));
        // The last pass is left out of the width check, since it writes the full-size picture.
        Assert.All(drawn[..^1], pass => Assert.Equal(width, pass.Width));
    }

    [Fact]
    public void A_mask_limits_the_bloom_until_the_effect_is_disabled()
    {
        stage.AddBox(Color.White, -0.5f, 0, 0.25f, 0.25f);
        stage.AddBox(Color.White, 0.5f, 0, 0.25f, 0.25f);
        var bloom = stage.Host.Add<BloomOptimized>();
        // The mask is white on the left and black on the right, and the two boxes are equally
        // bright, so any difference in glow comes from the mask.
        bloom.SetArg(1, 0, 0.5f, 2, 1, 1, Props.Draw(16, static (x, _) => x < 0.5f ? Color.White : Color.Black));
        var frame = stage.Step();
        Assert.Equal((true, false), (frame[41, 32].R > 20, frame[105, 32].R > 20));
        // Disabling drops the mask, so after enabling the right box glows as well.
        bloom.Enabled = false;
        bloom.Enabled = true;
        Assert.True(stage.Step()[105, 32].R > 20);
    }

    [Fact]
    public void The_masked_scene_bloom_takes_bright_materials_only_and_leaves_no_camera_behind()
    {
        stage.AddBox(new(1, 1, 0.2f), -0.5f, 0, 0.25f, 0.25f);
        stage.AddBox(new(0.5f, 0.5f, 0.5f), 0.5f, 0, 0.25f, 0.25f);
        var bloom = stage.Host.Add<BloomOptimizedMask>();
        var frame = stage.Step(2);
        // Both pixels lie two beyond the right edge of their box, the bright yellow one on the
        // left and the half grey one on the right.
        Assert.Equal((true, false), (frame[42, 32].R > 20, frame[106, 32].R > 2));
        bloom.SetArg(0, 0, 0.01f, 2, 2, 1);   // with which it has begun
        // The same values as the initial ones must give the same picture.
        Assert.Equal(0, stage.Step().Difference(frame));
        // The bloom renders through a helper camera, which has to go when the component is
        // destroyed.
        EngineObject.DestroyNow(bloom);
        Assert.Null(GameObject.Find("BloomMaskCamera"));
    }

    [Fact]
    public void The_scripted_bloom_streaks_sideways_and_clearEffect_spares_the_scene_bloom()
    {
        stage.AddBox(Color.White, 0, 0, 0.25f, 0.25f);
        stage.Lua("""
            camera = ImageEffectManager.GetMainCameraGameObject()
            camera:Add("BloomEffect"):SetArgs(Vector4.New(0.5, 0.5, 0.5, 0), Vector4.New(0, 0, 0, 0), 2, 4, 0)
            """);
        var frame = stage.Step();
        // The box covers pixels 56 to 71 across and 24 to 39 down. Both points lie 8 pixels beyond
        // an edge, one sideways and one vertically, and just the sideways one may be lit.
        Assert.Equal((true, false), (frame[80, 32].R > 20, frame[64, 48].R > 2));

        stage.Lua("camera:Add('SceneBloomOptimized'):SetArg(1, 1, 0.5, 2, 1, 1) ImageEffectManager.clearEffect()");
        frame = stage.Step();
        // The sideways streak is gone, while light one pixel beyond the box vertically now comes
        // from the scene bloom.
        Assert.Equal((false, true), (frame[84, 32].R > 2, frame[64, 41].R > 20));
    }

    /// <summary>
    /// The settings repeat in a call or assignment what the component should start with. The
    /// picture before must already glow, and setting them must not change it, so a changed default
    /// makes this fail.
    /// </summary>
    [Theory]
    [InlineData("BloomOptimized", "ImageEffectManager.BloomEffect(true, 0, 0, 0.25, 0.75, 1, 1)")]
    [InlineData("SceneBloomOptimized", "bloom:SetArg(0, 0, 0.25, 0.75, 1, 1)")]
    [InlineData("HDRHelper", "bloom.intensity, bloom.threshold, bloom.softKnee, bloom.diffusion, bloom.anamorphicRatio = 1, 0.5, 0.5, 7, 0")]
    [InlineData("LutMapping", "bloom.intensity, bloom.threshold, bloom.softKnee, bloom.diffusion, bloom.anamorphicRatio = 1, 0.5, 0.5, 5, 0")]
    public void A_bloom_that_no_script_has_set_up_glows_with_its_first_settings(string component, string settings)
    {
        stage.AddBox(new(1, 0.8f, 0.6f), 0, 0, 0.5f, 0.25f);
        var plain = stage.Step();
        stage.Lua($"bloom = ImageEffectManager.GetMainCameraGameObject():Add('{component}')");
        var frame = stage.Step(2);
        Assert.True(frame.Difference(plain) > 5);
        stage.Lua(settings);
        Assert.Equal(0, stage.Step().Difference(frame));
    }

    [Fact]
    public void Scripts_read_and_write_the_values_of_the_scene_bloom_and_a_clone_keeps_them()
    {
        stage.Lua("""
            local bloom = EbonEngine.GameObject.Create("Blooming"):Add("SceneBloomOptimized")
            assert(bloom.threshold == 0.25 and bloom.intensity == 0.75 and bloom.blurSize == 1 and bloom.blurIterations == 1)
            bloom.threshold, bloom.intensity, bloom.blurSize = 0.5, 2, 3
            bloom.resolution, bloom.blurIterations, bloom.blurType = 1, 4, 1
            """);
        // The clone is made after the script has written its values, so they must be copied from
        // the object and not be the defaults checked above.
        var copy = GameObject.Find("Blooming")!.Clone().Get<SceneBloomOptimized>()!;
        Assert.Equal((0.5f, 2f, 3f), (copy.threshold, copy.intensity, copy.blurSize));
        Assert.Equal((1, 4, 1), (copy.resolution, copy.blurIterations, copy.blurType));
    }

    [Fact]
    public void Fog_follows_the_depth_and_shows_new_values_only_after_validation()
    {
        // Fog grows with distance as a share of the far plane. The near box is 10 units away and
        // gets 10 percent red, about 26; the far one is 50 units away and gets 128. Where nothing
        // is drawn the fog is full.
        stage.Camera.Far = 100;
        stage.AddBox(Color.Black, -0.5f, 0, 0.5f, 1, z: 0);
        stage.AddBox(Color.Black, 0.5f, 0, 0.5f, 1, z: 40);
        stage.Lua("""
            local camera = ImageEffectManager.GetMainCameraGameObject()
            helper = camera:Add("DepthHelper")
            fog = camera:Add("DepthFog")
            fog.color = Color.New(1, 0, 0, 1)
            """);
        // The colour has been assigned but not taken over, so the box is still black.
        stage.Step().Expect(96, 32, 0, 0, 0);
        stage.Lua("fog:OnValidate()");
        var frame = stage.Step();
        frame.Expect(32, 32, 26, 0, 0);
        frame.Expect(96, 32, 128, 0, 0);
        frame.Expect(64, 32, 255, 0, 0);

        stage.Window.Resize(64, 32);
        stage.Step().Expect(48, 16, 128, 0, 0);
        // The helper keeps its 128 pixel texture in the smaller window, and the fog must still fit
        // the picture.
        Assert.Equal(128.0, stage.Lua("return helper.colorRT.Width"));
        // The fog reads the depth that the helper provides, so it disappears with it.
        stage.Lua("EbonEngine.GameObject.Destroy(helper)");
        stage.Step().Expect(48, 16, 0, 0, 0);
    }

    [Fact]
    public void A_camera_that_clears_only_depth_draws_over_the_others_also_with_a_depth_helper()
    {
        var sky = new GameObject("Sky").Add<Camera>();
        sky.CopyFrom(stage.Camera);
        sky.Depth = -5;
        sky.LayerMask = 0;
        sky.Background = new(0, 0, 1);
        // The main camera must draw over the blue of the sky camera, which has the lower depth and
        // renders first. If the helper's own texture kept colours from the last frame, the box
        // would stay visible at its old place.
        stage.Camera.Clear = ClearMode.Depth;
        stage.Host.Add<DepthHelper>();
        var box = stage.AddBox(new(1, 0, 0), -0.5f, 0, 0.5f, 1);
        stage.Step().Expect(32, 32, 255, 0, 0);
        // The box moves from the left half to the right, and the left must show the sky again.
        box.Transform.Position = new(0.5f, 0, 0);
        var frame = stage.Step();
        frame.Expect(32, 32, 0, 0, 255);
        frame.Expect(96, 32, 255, 0, 0);
    }

    [Fact]
    public void Without_a_depth_format_the_helper_passes_the_image_on_and_the_fog_stays_off()
    {
        DepthHelper.support = false;
        // With support off and this format lacking, the helper has nothing to store depth in: Init
        // returns false and there is no texture, but the image still gets through.
        stage.Device.Lacks.Add(TextureFormat.RHalf);
        stage.Camera.Background = new(0, 1, 0);
        var helper = stage.Host.Add<DepthHelper>();
        Assert.False(stage.Host.Add<DepthFog>().Enabled);
        stage.Step().Expect(5, 5, 0, 255, 0);
        Assert.Equal((false, null), (helper.Init(), helper.colorRT));
    }

    [Fact]
    public void The_captured_scene_goes_to_a_widget_also_under_a_wave_and_none_without_a_camera()
    {
        // The capture is shown by a widget below the object of GameUIManager, so both managers
        // must exist before the first call.
        UIResourceManager.CreateInstance();
        GameUIManager.CreateInstance();
        ResCommon.instance.findShader = Shader.Find;
        stage.AddBox(Color.White, 0.5f, 0, 1, 1);
        ImageEffectManager.ScreenWaveEffect(true, 1, new(0.5f), 0, 0, 0, 1);

        // The argument scales the capture: 0.5 of 128 pixels gives a width of 64.
        var plain = (UITexture)stage.Lua("return BlurScreen.GrepSceneWithoutBlur(0.5)")!;
        var capture = Frame.Of((RenderTexture)plain.mainTexture!);
        Assert.Equal(("Screen", GameUIManager.instance!.Transform, 64), (plain.Name, plain.Transform.Parent, capture.Width));
        // The edge stays sharp between two neighbouring pixels, which shows that this call does
        // not blur.
        Assert.Equal((0, 255), (capture[31, 16].R, capture[32, 16].R));
        Assert.Null(stage.Camera.Target);
        EngineObject.DestroyNow(plain.GameObject);

        // The box stands in for a window, 2000 units away from the scene. The main camera cannot
        // see it, so its blue may appear only in the capture that includes the UI.
        var window = stage.AddBox(new(0, 0, 1), -2001.5f, -2000, 1, 2);
        window.Layer = CommonConst.UILayer;
        foreach (var (call, showsWindow) in ((string, bool)[])[("GrepScene(1, 30, 2)", false), ("GrepSceneAndUI(1, 30, 2)", true)])
        {
            var blurred = (UITexture)stage.Lua($"return BlurScreen.{call}")!;
            var image = Frame.Of((RenderTexture)blurred.mainTexture!);
            // The same edge is now soft, so the formerly black pixel has a middle value.
            Assert.InRange(image[31, 16].R, 30, 128);
            Assert.Equal(showsWindow, image[4, 16].B > 200);
            EngineObject.DestroyNow(blurred.GameObject);
        }

        // Without a camera the calls return early: a blurred capture and an effect give null,
        // while the plain capture still gives a widget, just without a texture.
        EngineObject.DestroyNow(stage.Host);
        Assert.Null(BlurScreen.GrepScene(1, 1, 1));
        Assert.Null(BlurScreen.GrepSceneWithoutBlur(1).mainTexture);
        Assert.Null(ImageEffectManager.MotionBlurScreenEffect(true, 4, 1, 1, 1, 1, null));
    }

    [Theory]
    [InlineData("GrepSceneWithoutBlur(1)", false)]
    [InlineData("GrepSceneAndUI(0, 0, 0)", false)]
    [InlineData("GrepSceneWithoutBlur(1)", true)]
    public void A_capture_has_the_sky_of_another_camera_and_leaves_both_their_target(string call, bool intoTexture)
    {
        stage.AddBox(new(1, 0, 0), 0.5f, 0, 1, 1);
        var sky = new GameObject("Sky").Add<Camera>();
        sky.CopyFrom(stage.Camera);
        sky.Depth = -5;
        sky.LayerMask = 0;
        sky.Background = new(0, 0, 1);
        stage.Camera.Clear = ClearMode.Depth;
        // Null stands for the window, so the cases cover cameras that draw to the window and
        // cameras that share a texture.
        var target = intoTexture ? new RenderTexture(128, 64, depthBits: 24) : null;
        sky.Target = stage.Camera.Target = target;
        // The second round shows that the first capture left nothing behind that changes the next
        // one.
        for (int i = 0; i < 2; i++)
        {
            var capture = Frame.Of((RenderTexture)((UITexture)stage.Lua($"return BlurScreen.{call}")!).mainTexture!);
            capture.Expect(32, 32, 0, 0, 255);
            capture.Expect(96, 32, 255, 0, 0);
            Assert.Equal((target, target), (stage.Camera.Target, sky.Target));
        }
    }

    [Fact]
    public void A_capture_is_lit_by_a_light_that_no_frame_has_shown_yet()
    {
        Props.Add(Mesh.CreateQuad(), Props.Paint("Lit", Color.White), default);
        Props.AddSun(default, new(1, 0, 0), 1);
        // No step has run yet, so the capture itself has to collect the lights. The first frame
        // afterwards serves as the reference.
        var capture = Frame.Of((RenderTexture)BlurScreen.GrepSceneWithoutBlur(1).mainTexture!);
        Assert.InRange(stage.Step().Difference(capture), 0, 8);
    }

    [Theory]
    [InlineData(TextureFormat.Rgb565)]
    [InlineData(TextureFormat.Rgba32)]
    public void The_capture_and_the_shadow_map_have_sixteen_bits_only_where_the_device_renders_to_them(TextureFormat format)
    {
        // Taking the 16-bit format from the device forces the fallback to 32 bits. A device that
        // lacks it from the start skips the first case.
        if (format != TextureFormat.Rgb565) stage.Device.Lacks.Add(TextureFormat.Rgb565);
        Assert.SkipUnless(SystemInfo.SupportsRendering(format), "This driver has no 5-6-5 targets.");
        stage.Camera.Background = new(1, 0, 1);
        var capture = (RenderTexture)BlurScreen.GrepSceneWithoutBlur(0.5f).mainTexture!;
        Frame.Of(capture).Expect(5, 5, 255, 0, 255);

        var shadow = CharacterShadow.CreateProjectShadow();
        // The shadow gets its map in a step, so the format can be read only after one.
        stage.Step();
        var map = shadow.GameObject.GetAllInChildren<Camera>()[0].Target!;
        Assert.Equal((format, format), (capture.Format, map.Format));
        shadow.SetActive(false);
    }

    /// <summary>
    /// The callback runs while the camera still has other effects to work through. The helpers and
    /// the two effects with times of 1000 are there to be hit by whatever the action removes.
    /// </summary>
    [Theory]
    [InlineData("ImageEffectManager.clearEffect()")]
    [InlineData("EbonEngine.GameObject.DestroyNow(camera)")]
    [InlineData("camera.Active = false")]
    [InlineData("BlurScreen.GrepSceneWithoutBlur(1)")]
    public void An_end_callback_may_take_the_effects_or_their_camera_away(string action)
    {
        stage.Lua($"""
            camera, ended = ImageEffectManager.GetMainCameraGameObject(), 0
            local function finish() ended = ended + 1 {action} end
            camera:Add("HDRHelper")
            camera:Add("DepthHelper")
            ImageEffectManager.MaskScreenDistortionEffect(true, 0, 0.05, 0, 1000, false, "clouds", 2, 1)
            ImageEffectManager.MotionBlurScreenEffect(true, 4, 0.26, 3, 1000, 0.02, nil)
            ImageEffectManager.ScreenDistortionEffect2(true, Vector2.New(0.5, 0.5), 0.1, 0.5, 0.2, 0.02, finish)
            """);
        stage.Run(10);
        // The callback must have run once, and none of the actions may cause an error or a second
        // call.
        Assert.Equal(1.0, stage.Lua("return ended"));
    }

    [Theory]
    [InlineData("effect:Clear()")]
    [InlineData("EbonEngine.GameObject.DestroyNow(effect)")]
    [InlineData("EbonEngine.GameObject.DestroyNow(effect.GameObject)")]
    [InlineData("ScreenEffectBase.Create(self, nil, nil, nil, nil, nil, nil, nil)")]
    public void A_scripted_effect_may_end_itself_while_its_camera_renders(string action)
    {
        PentoTools.CreateUI(false, CommonConst.UILayer);
        // The same function is passed for the events before and after rendering. If it ends the
        // effect in the first, the second must not come, nor any in later frames, so the count
        // stays at 1. In this raw string doubled braces insert a value, and single ones belong to
        // the Lua table.
        stage.Lua($$"""
            state = { renders = 0 }
            local function render(self) self.renders = self.renders + 1 {{action}} end
            effect = ScreenEffectBase.Create(state, render, nil, nil, nil, render, nil, nil)
            """);
        stage.Run(3);
        Assert.Equal(1.0, stage.Lua("return state.renders"));
    }

    [Fact]
    public void A_scripted_effect_covers_the_screen_and_gets_the_frame_events_in_order()
    {
        // Without a UI there is nothing to attach the effect to, and Create returns null.
        Assert.Null(ScreenEffectBase.Create(null, null, null, null, null, null, null, null));
        PentoTools.CreateUI(false, CommonConst.UILayer);
        stage.Lua("""
            heard = {}
            local function say(word) return function(self) heard[#heard + 1] = self.name .. word end end
            function create(name)
              return ScreenEffectBase.Create({ name = name }, say " pre", say " on", say " off", say " gone", say " post", say " update", say " late")
            end
            effect = create "a"
            assert(create "b" == effect)
            local material = EbonEngine.Material.Create(EbonEngine.Shader.Find("Unlit"))
            material.Color = Color.New(0, 0, 1, 1)
            ScreenEffectBase.render.SharedMaterial = material
            """);
        var frame = stage.Step();
        frame.Expect(0, 0, 0, 0, 255);
        frame.Expect(127, 63, 0, 0, 255);
        stage.Lua("EbonEngine.GameObject.DestroyNow(effect)");
        stage.Step().Expect(64, 32, 0, 0, 0);
        // The second Create returned the same effect and replaced its callbacks, so "a" hears its
        // start and nothing more. For "b" the update comes before the rendering, and destroying
        // the effect gives "off" before "gone".
        Assert.Equal("a on,b on,b update,b late,b pre,b post,b off,b gone", stage.Lua("return table.concat(heard, ',')"));
    }

    [Fact]
    public void A_scripted_effect_covers_the_window_also_after_its_shape_has_changed()
    {
        PentoTools.CreateUI(false, CommonConst.UILayer);
        ScreenEffectBase.Create(null, null, null, null, null, null, null, null);
        ScreenEffectBase.render!.SharedMaterial = new Material(Shader.Find("Unlit")) { Color = new(0, 0, 1) };
        stage.Step().Expect(0, 0, 0, 0, 255);
        stage.Window.Resize(256, 64);
        // The cover adapts in a frame after the resize, so this one is not judged.
        stage.Run(1);
        var frame = stage.Step();
        // Two opposite corners are enough to show that the cover spans the wider window.
        frame.Expect(0, 0, 0, 0, 255);
        frame.Expect(255, 63, 0, 0, 255);
    }

    [Fact]
    public void A_scripted_effect_outlasts_a_scene_change_until_it_is_cleared()
    {
        var ui = PentoTools.CreateUI(false, CommonConst.UILayer).GameObject;
        // Loading a scene removes what is not marked to be kept. The mark lets the UI survive, and
        // the effect must survive along with it.
        ui.KeptAcrossScenes = true;
        var effect = ScreenEffectBase.Create(null, null, null, null, null, null, null, null)!;
        ScreenEffectBase.render!.SharedMaterial = new Material(Shader.Find("Unlit")) { Color = new(0, 0, 1) };
        Scenes.Load("Loading");
        stage.Step().Expect(64, 32, 0, 0, 255);
        effect.Clear();
        Scenes.Load("Loading");
        // After Clear the cover is no longer protected, so the next scene change destroys it.
        Assert.True(ScreenEffectBase.render == null);

        effect = ScreenEffectBase.Create(null, null, null, null, null, null, null, null)!;
        // The cover now hangs below the UI, and clearing must withdraw protection from the cover
        // alone, not from the object above it.
        ScreenEffectBase.render!.Transform.SetParent(ui.Transform);
        effect.Clear();
        Assert.True(ui.KeptAcrossScenes);
    }

    [Fact]
    public void The_shared_grid_is_built_once_and_can_only_be_set_to_null()
    {
        var grid = ImageEffectManager.PolygonMesh;
        // The grid has 30 by 25 points, 750 in total, and so 29 by 24 cells of two triangles,
        // which makes 4176 indices.
        Assert.Equal((750, 29 * 24 * 6), (grid.VertexCount, grid.Triangles.Length));
        Assert.Equal([0, 2, 3, 0, 3, 1], ImageEffectManager.SquareMesh.Triangles);
        // Setting another mesh is refused with an error and leaves the grid in place.
        ImageEffectManager.PolygonMesh = Mesh.CreateQuad();
        Assert.Contains("Do not set ImageEffectManager m_PolygonMesh", Assert.Single(stage.TakeErrors()));
        Assert.Same(grid, ImageEffectManager.PolygonMesh);
        // Null drops the grid, and the next read builds a new one.
        ImageEffectManager.PolygonMesh = null;
        Assert.NotSame(grid, ImageEffectManager.PolygonMesh);
    }

    [Fact]
    public void The_quality_level_reaches_the_cached_main_camera_while_it_is_disabled()
    {
        // This first call stores the camera. A later search among enabled cameras would miss it,
        // so the quality setting has to use the stored one.
        Assert.Same(stage.Camera, ImageEffectManager.GetMainCamera());
        stage.Camera.Enabled = false;
        HardWareQuality.SetCameraQuality();
        Assert.Equal(HardWareQuality.GetQualityInfo().mCameraClipFar, stage.Camera.Far);
    }
}
