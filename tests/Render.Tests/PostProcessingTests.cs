/*
 * Checks what HDRHelper and LutMapping do to the picture: bloom, colour grading, vignette,
 * fringes, anti-aliasing and the scene HUD. xUnit creates the class anew for each test case, so
 * each has its own EffectStage, whose Dispose also fails the test on logged errors or borrowed
 * textures. Tests set options directly or through Lua, step frames, and then read pixels or the
 * passes that the device listed. The lookup table and the global shader keywords are static; the
 * stage starts with a table that changes no colour.
 */
using System.Numerics;
using Client.Render;
using Client.Toolkit;
using EbonEngine;
using Pictures;

namespace Render.Tests;

public sealed class PostProcessingTests : IDisposable
{
    const string Pyramid = "J/ScreenEffect/Bloom";

    readonly EffectStage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Each read builds a new table. It turns the grey 0.25 used below into 0.75, or 191 of 255.
    /// </summary>
    static Texture Inverting => EffectGallery.LookupTable(static color => new(1 - color.R, 1 - color.G, 1 - color.B));

    /// <summary>
    /// The expected values fit this sum for 1920 by 1080: log2(960) = 9.907, plus diffusion 7,
    /// minus 10, gives 6.907, so 6 levels and a scale of 0.5 + 0.907. Diffusion 14 counts as 10 and
    /// gives 9 levels. A ratio of -1 keeps the full width and 5 the full height, and a tiny picture
    /// still gets one level.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 7, 0, 6, 960, 540, 1.4069f)]
    [InlineData(1920, 1080, 5, 0, 4, 960, 540, 1.4069f)]
    [InlineData(1920, 1080, 14, 0, 9, 960, 540, 1.4069f)]
    [InlineData(64, 32, 7, 0, 2, 32, 16, 0.5f)]
    [InlineData(64, 32, 7, -1, 3, 64, 16, 0.5f)]
    [InlineData(64, 32, 7, 5, 2, 32, 32, 0.5f)]
    [InlineData(1, 1, 7, 0, 1, 1, 1, 0.5f)]
    public void The_pyramid_follows_size_diffusion_and_ratio(
        int width, int height, float diffusion, float ratio, int levels, int firstWidth, int firstHeight, float scale)
    {
        stage.Camera.Target = new RenderTexture(width, height);
        var hdr = stage.Host.Add<HDRHelper>();
        hdr.diffusion = diffusion;
        hdr.anamorphicRatio = ratio;
        stage.Step();
        var passes = stage.Device.Passes.FindAll(static pass => pass.Shader == Pyramid);
        // Each level is one draw down, and all but the smallest are drawn once more on the way up:
        // 6 levels make 6 + 5 = 11 passes.
        Assert.Equal((2 * levels - 1, firstWidth, firstHeight), (passes.Count, passes[0].Width, passes[0].Height));
        Assert.Equal(scale, hdr.bloomMat!.GetFloat("_SampleScale"), 0.0001f);
    }

    /// <summary>
    /// HDR without alpha uses R11G11B10Float and with alpha RgbaHalf. If the device lacks the
    /// wanted one, or HDR is off, Rgba32 takes its place.
    /// </summary>
    [Theory]
    [InlineData("", null, TextureFormat.R11G11B10Float)]
    [InlineData("hdr.UseHDR = false", null, TextureFormat.Rgba32)]
    [InlineData("hdr.OpenAlpha = true", null, TextureFormat.RgbaHalf)]
    [InlineData("hdr.OpenAlpha = true", TextureFormat.RgbaHalf, TextureFormat.Rgba32)]
    [InlineData("", TextureFormat.R11G11B10Float, TextureFormat.Rgba32)]
    public void The_intermediate_format_falls_back_with_the_device(string script, TextureFormat? lacking, TextureFormat expected)
    {
        if (lacking is { } format) stage.Device.Lacks.Add(format);
        stage.Lua("hdr = ImageEffectManager.GetMainCameraGameObject():Add('HDRHelper') " + script);
        stage.Step();
        // If there is no such pass, Find returns a default Pass whose format is null, so the
        // assertion fails in that case too.
        Assert.Equal(expected, stage.Device.Passes.Find(static pass => pass.Shader == Pyramid).Format);
    }

    [Fact]
    public void Each_option_of_the_final_draw_takes_effect_and_can_be_undone()
    {
        stage.Camera.Background = new(0.25f, 0.25f, 0.25f);
        stage.AddBox(Color.White, 0.75f, 0, 0.25f, 0.25f);
        // The picture before any helper exists, to which every undone option has to return.
        var plain = stage.Step();
        HDRHelper.lutTexture = Inverting;
        stage.Lua("hdr = ImageEffectManager.GetMainCameraGameObject():Add('HDRHelper') hdr.OpenBloom = false hdr.UseHDR = false");
        stage.Step().Expect(10, 10, 191, 191, 191);

        // Draws one frame with the option on, then undoes it and demands the plain picture within
        // 1 per channel, so that no option leaks into the next check.
        Frame With(string on, string off)
        {
            stage.Lua(on);
            var frame = stage.Step();
            stage.Lua(off);
            Assert.InRange(stage.Step().Difference(plain), 0, 1);
            return frame;
        }

        // Exposure 1 doubles the light. In linear light, taking a gamma of 2.2, 0.25 becomes 0.25
        // * 2^(1/2.2) = 0.343, about 87 of 255. Without the conversion, the next line expects 0.5,
        // or 128. OpenLut stays false from here on, which lets later frames return to plain.
        With("hdr.OpenLut = false hdr.postExposure = 1", "hdr.postExposure = 0").Expect(10, 10, 88, 88, 88);
        With("hdr.OpenLinear = false hdr.postExposure = 1", "hdr.postExposure = 0 hdr.OpenLinear = true").Expect(10, 10, 128, 128, 128);

        // The box begins at pixel 64 + 0.625 * 64 = 104, so this pixel lies just outside it. Red
        // bloom must raise its red and leave green at the background's 64.
        var bloom = With("hdr.OpenBloom = true hdr.intensity = 10 hdr.bloomColor = Color.New(1, 0, 0, 1)", "hdr.OpenBloom = false")[101, 32];
        Assert.Equal((true, 64), (bloom.R > 100, bloom.G));

        // Two pixels inside the left edge of the box, where shifted channels pull red and blue
        // apart.
        var fringe = With("hdr.OpenChromaticAberration = true hdr.ca_intensity = 2", "hdr.OpenChromaticAberration = false")[106, 32];
        Assert.True(fringe.R > fringe.B + 100);

        const string Vignette = "hdr.OpenVignette = true hdr:SetVignetteParam(Vector2.New(0, 0.5), Color.New(0, 0, 1, 1), ";
        // The centre lies at the middle of the left edge, so the far right gets the full blue tint
        // and the left edge none. Switching the helper off and on is the undo, since the frame
        // after it has to be plain.
        var classic = With(Vignette + "0, 0.6, 1, 1, 1, false, nil)", "hdr.Enabled = false hdr.Enabled = true");
        classic.Expect(127, 32, 0, 0, 64);
        classic.Expect(0, 32, 64, 64, 64);
        // This variant and the round one each change one argument of the classic call, so the
        // compared pixel shows the effect of that argument alone.
        var soft = With(Vignette + "0, 0.6, 0.2, 1, 1, false, nil)", "hdr.Enabled = false hdr.Enabled = true");
        Assert.True(soft[32, 32].R > classic[32, 32].R + 15);
        soft.Expect(32, 0, 0, 0, 64);   // an ellipse leaves out the corners
        var round = With(Vignette + "0, 0.6, 1, 1, 1, true, nil)", "hdr.Enabled = false hdr.Enabled = true");
        Assert.True(round[32, 32].R < classic[32, 32].R - 10);

        // The mask is clear on the left and solid on the right. It is stored in defaultLutTex so
        // that the script below can reach it.
        stage.Host.Get<HDRHelper>()!.defaultLutTex = Props.Draw(8, static (x, _) => new(1, 1, 1, x < 0.5f ? 0 : 1));
        var masked = With(Vignette + "1, 0, 0, 0, 0.5, false, hdr.defaultLutTex)", "hdr.OpenVignette = false");
        // Where the mask is clear, half of the blue tint applies: red and green fall from 64 to 32
        // and blue stays. Where it is solid, nothing changes.
        masked.Expect(32, 5, 32, 32, 64);
        masked.Expect(96, 5, 64, 64, 64);
    }

    [Fact]
    public void A_missing_lookup_table_and_a_global_bloom_keyword_change_nothing()
    {
        stage.AddGradient();
        var plain = stage.Step();
        var hdr = stage.Host.Add<HDRHelper>();
        hdr.lutMat!.Set("_LutTex", (Texture?)null);
        hdr.UseHDR = false;
        hdr.intensity = 20;
        // A frame with strong bloom comes first, so that its light would show if the global
        // keyword could switch bloom back on.
        stage.Step();
        hdr.OpenBloom = false;
        Shader.GlobalKeywords.Add("_BLOOM_ON");
        Assert.InRange(stage.Step().Difference(plain), 0, 1);
    }

    [Fact]
    public void A_device_without_half_floats_grades_with_the_ordinary_texture_which_a_later_helper_tries_again()
    {
        stage.Device.Lacks.Add(TextureFormat.RgbaHalf);
        stage.Camera.Background = new(0.25f, 0.25f, 0.25f);
        HDRHelper.lutTexture = null;
        Texture? table = null;
        // Throws so that the test fails if the helper asks for the half float table although the
        // device lacks the format.
        ResCommon.instance.loadTextureFromBytes = static (_, _, _, _) => throw new InvalidOperationException("Half floats were asked for.");
        // The lambda captures the variable: the first helper gets null and leaves the colours
        // alone, the second gets the table assigned later.
        ResCommon.instance.loadTextureFromBundle = path => path == "/model/auxTexture/commonTexture/hdr_lut_png.ebon3d" ? table : null;
        var first = stage.Host.Add<HDRHelper>();
        stage.Step().Expect(10, 10, 64, 64, 64);

        EngineObject.DestroyNow(first);
        table = EffectGallery.LookupTable(static color => new(1 - color.R, color.G, 0), TextureFormat.Rgba32);
        stage.Host.Add<HDRHelper>();
        stage.Step().Expect(10, 10, 191, 64, 0);
    }

    [Fact]
    public void The_nan_check_keeps_a_broken_pixel_from_spreading()
    {
        // An ordinary 8-bit target could hold neither infinity nor NaN.
        stage.Camera.Hdr = true;
        stage.Camera.Background = new(0.25f, 0.25f, 0.25f);
        stage.AddBox(new(float.PositiveInfinity, float.NaN, 0), 0, 0, 0.05f, 0.05f);
        stage.Host.Add<HDRHelper>().openNanCheck = true;
        var frame = stage.Step();
        frame.Expect(64, 32, 0, 0, 0);
        // The box covers about pixels 62 to 66, so these two lie just outside. Without the check,
        // the blur of the bloom would carry NaN into them.
        foreach (int x in (int[])[60, 68]) frame.Expect(x, 32, 64, 64, 64);
    }

    [Fact]
    public void The_scene_hud_is_drawn_after_the_grading_and_draws_itself_again_when_the_helper_is_gone()
    {
        ResCommon.instance.findShader = Shader.Find;
        var panel = new GameObject("Hud").Add<UIPanel>();
        var follower = UIWidget.Create(panel.GameObject);
        follower.SetFollowTarget(panel.Transform, true);
        panel.Transform.LocalScale = new Vector3(0.01f);
        var label = PentoTools.AddChild<UITexture>(panel.GameObject);
        label.mainTexture = Texture.White;
        label.color = new(1, 0, 0);
        label.width = label.height = 20;

        HDRHelper.lutTexture = Inverting;
        var hdr = stage.Host.Add<HDRHelper>();
        hdr.OpenBloom = false;
        var frame = stage.Step(3);
        // The label stays red while the black background is inverted to white, so it was drawn
        // after the grading.
        frame.Expect(64, 32, 255, 0, 0);
        frame.Expect(5, 5, 255, 255, 255);

        panel.clipping = UIDrawCall.Clipping.SoftClip;
        panel.clipSoftness = Vector2.Zero;
        // Centred at -50 and 100 wide, the region ends at x = 0, which is pixel 64: the label
        // stays visible at 60 and is cut off at 68.
        panel.baseClipRegion = new(-50, 0, 100, 100);
        frame = stage.Step(2);
        frame.Expect(60, 32, 255, 0, 0);
        frame.Expect(68, 32, 255, 255, 255);

        hdr.Enabled = false;
        stage.Step().Expect(60, 32, 255, 0, 0);
        hdr.Enabled = true;
        stage.Step().Expect(60, 32, 255, 0, 0);
        // Without a target to follow, the panel is graded with the rest of the scene, and its red
        // is inverted to cyan.
        follower.SetFollowTarget(null, false);
        stage.Step().Expect(60, 32, 0, 255, 255);
        stage.Camera.Enabled = false;
        Assert.False(HDRHelper.AddSceneHudRender(stage.AddBox(Color.White, 0, 0, 1, 1).Get<Renderer>()!));
    }

    [Fact]
    public void Grading_and_bloom_follow_their_global_keywords()
    {
        stage.AddBox(Color.White, 0, 0, 0.25f, 0.25f);
        stage.Lua("lut = ImageEffectManager.GetMainCameraGameObject():Add('LutMapping') lut.intensity = 10 lut.diffusion = 7 lut:OpenBloom(true)");
        stage.Host.Get<LutMapping>()!.SetLut(Inverting);
        // The box ends at pixel 72, so light at 75 can come only from the bloom.
        Assert.InRange(stage.Step()[75, 32].R, 40, 250);
        Assert.Single(Shader.GlobalKeywords, "_BLOOM_ON");

        stage.Lua("lut:OpenBloom(false) lut:OpenLut(true)");
        // Forgets the bloom passes of the earlier frame, which would break the check below.
        stage.Device.Passes.Clear();
        stage.Step().Expect(75, 32, 255, 255, 255);
        Assert.DoesNotContain(stage.Device.Passes, static pass => pass.Shader == Pyramid);

        stage.Lua("lut:OpenLut(false)");
        stage.Step().Expect(75, 32, 0, 0, 0);
        Assert.Equal(["_BLOOM_OFF", "_COLORGRADING_OFF"], Shader.GlobalKeywords.Order());
    }

    [Fact]
    public void A_faint_bloom_fades_without_steps()
    {
        stage.AddBox(Color.White, 0, 0, 0.1f, 0.1f);
        var grading = stage.Host.Add<LutMapping>();
        grading.diffusion = 7;
        grading.intensity = 8;
        var frame = stage.Step();
        // The box ends near pixel 67, so this row of 60 pixels holds only its glow, from the edge
        // of the box to the edge of the view.
        int[] light = [.. Enumerable.Range(68, 60).Select(x => (int)frame[x, 32].R)];
        Assert.InRange(light[0], 40, 200);
        // The light may not rise on the way out, nor fall by more than a third at once: from 90 to
        // no less than 60. Dark pixels may drop by 2 because of rounding.
        Assert.All(light.Zip(light.Skip(1)), static pair => Assert.InRange(pair.First - pair.Second, 0, Math.Max(2, pair.First / 3)));
    }

    [Theory]
    [InlineData(false, 12)]
    [InlineData(true, 5)]
    [InlineData(true, 80)]
    public void Anti_aliasing_brings_a_slanted_edge_nearer_to_a_multisampled_one(bool high, float degrees)
    {
        // The box is far wider than the view, so only its two long slanted edges are seen.
        stage.AddBox(Color.White, 0, 0, 9, 0.4f).Transform.EulerAngles = new(0, 0, degrees);
        var jagged = stage.Step();
        stage.Camera.Samples = 4;
        var smooth = stage.Step();
        stage.Camera.Samples = 1;

        var grading = stage.Host.Add<LutMapping>();
        grading.OpenBloom(false);
        grading.fxaaHigh = high;
        // The multisampled frame is the reference: anti-aliasing has to at least halve the squared
        // error of the jagged one.
        Assert.InRange(Error(stage.Step()), 0, Error(jagged) / 2);
        grading.openFXAA = false;
        // With anti-aliasing off, the helper must give back the jagged picture exactly.
        Assert.Equal(0, stage.Step().Difference(jagged));

        double Error(Frame frame) => frame.Pixels.Zip(smooth.Pixels, static (a, b) => Math.Pow(a - b, 2)).Sum();
    }
}
