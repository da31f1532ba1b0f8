/*
 * Builds the scenes that show the client's image effects, looked up by name in a dictionary of
 * actions. Most go through Compare, which renders the same avenue with two cameras and opens the
 * effect on the right one only; captures, ripples and transitions have set-ups of their own. Each
 * scene calls Prepare first, because it resets static state and creates the EffectClock that
 * drives ImageEffectManager and runs the timed routines.
 */
using System.Numerics;
using Client.Core;
using Client.GameUI;
using Client.Render;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

/// <summary>One scene for each image effect: a lantern-lit avenue without the effect on the left and with it on the right.</summary>
public static class EffectGallery
{
    /// <summary>
    /// The avenue cameras draw layer 0 only and the final camera draws this layer only, so the
    /// quads that show the two pictures never appear inside them.
    /// </summary>
    const int PanelLayer = 30;
    static readonly Color dusk = new(0.20f, 0.22f, 0.36f), mist = new(0.62f, 0.64f, 0.76f);

    /// <summary>
    /// Nothing is built until an action is invoked. Effects that play once, such as the shock
    /// waves, are started again and again through Every, so that a picture taken later still shows
    /// them.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Action> Scenes = new Dictionary<string, Action>
    {
        ["gray"] = static () => Compare("Gray screen", static _ => ImageEffectManager.GrayScreenEffect(true)),
        ["blur"] = static () => Compare("Blur", static _ => ImageEffectManager.BlurScreenEffect(true)),
        ["motion-blur"] = static () => Compare("Motion blur", static _ =>
            Every(2, static () => ImageEffectManager.MotionBlurScreenEffect(true, 2, 0.26f, 2.94f, 1, 0.001f, null))),
        ["bloom"] = static () => Compare("Bloom", static _ => ImageEffectManager.BloomEffect(true, 1, 0, 0.55f, 2.2f, 1, 3)),
        ["scene-bloom"] = static () => Compare("Scene bloom", static camera => camera.Add<SceneBloomOptimized>().SetArg(0, 1, 0.6f, 2.4f, 1.5f, 2)),
        ["masked-bloom"] = static () => Compare("Masked bloom", static camera => camera.Add<BloomOptimizedMask>().SetArg(0, 0, 0.01f, 1.2f, 2, 2)),
        ["streak-bloom"] = static () => Compare("Bloom with streaks", static camera =>
            camera.Add<BloomEffect>().SetArgs(new(0.65f), new(0, 0.6f, 0, 0), 3, 3.5f, 0)),
        ["hdr"] = static () => Compare("Bloom, colour lookup, vignette, aberration", Hdr),
        ["grading"] = static () => Compare("Anti-aliasing, bloom, colour lookup", Grading, samples: 1),
        ["depth-fog"] = static () => Compare("Depth fog", DepthFog, samples: 1),
        ["shock-wave"] = static () => Compare("Shock wave", static _ =>
            Every(1.5f, static () => ImageEffectManager.ScreenDistortionEffect(true, new(0.5f, 0.4f), 0.01f, 1.34f, 0.3f, 0.02f, null))),
        ["grid-wave"] = static () => Compare("Shock wave on a grid", static _ =>
            Every(1.5f, static () => ImageEffectManager.ScreenDistortionEffect2(true, new(0.5f, 0.4f), 0, 0.01f, 1.34f, 0.4f, 0.02f, 1.25f, null))),
        ["screen-wave"] = static () =>
            Compare("Screen wave", static _ => ImageEffectManager.ScreenWaveEffect(true, 1.02f, new(0.5f, 0.4f), 60, -8, 0.9f, 0.7f)),
        ["heat-haze"] = static () => Compare("Heat haze", HeatHaze),
        ["ripple"] = Ripple,
        ["captured-blur"] = CapturedBlur,
        ["transition-mask"] = static () => Transition(static kit => kit.TransitionMaskFXNotEffect("J/Transition/Mask", "clouds")),
        ["transition-rim"] = static () => Transition(static kit => kit.TransitionRimMaskFX("J/Transition/RimMask", "clouds", "", 0.6f, 0.8f)),
        ["transition-ripple"] = static () => Transition(static kit => kit.TransitionRippleFX("J/Transition/Ripple", 30, 50)),
        ["transition-wind"] = static () => Transition(static kit => kit.TransitionWindFX("J/Transition/Wind", 0.3f, 100, 0, null, 0, 0)),
        ["transition-water"] = static () => Transition(static kit => kit.TransitionWaterWave("J/Transition/WaterWave", 60, -30, 1, 0.3f)),
    };

    /// <summary>Sets up what a running client would have: layers, a shader registry with the effects' shaders, and cloud noise.</summary>
    public static void Prepare(Func<string, bool>? hasShader = null)
    {
        // The order matters to callers: whatever they want different, such as another findShader,
        // has to be set after Prepare, which overwrites it.
        GameLayers.SetNames();
        CommonConst.initLayers();
        // A null hasShader admits all effect shaders, since null != false is true. A filter can
        // only narrow the set, never add names that IsEffectShader turns down.
        UseClientShaders(name => IsEffectShader(name) && hasShader?.Invoke(name) != false);
        // Effect shaders come from the client's registry, all others from the engine's own
        // look-up.
        ResCommon.instance.findShader = static name => IsEffectShader(name) ? ShaderManager.Instance.FindShader(name) : Shader.Find(name);
        // The field is static, so a table set by the Hdr scene would otherwise carry over into the
        // next scene.
        HDRHelper.lutTexture = null;

        // Every and Transition take the first EffectClock they find and would fail on an empty
        // list without this object.
        new GameObject("Main loop").Add<EffectClock>();

        var clouds = Draw(128, Clouds);
        // Cleared first, so that a second scene in the same process can register the same names
        // again. One texture serves under both names.
        CommonAssets.Clear();
        CommonAssets.AddCommTexture2D("clouds", clouds);
        CommonAssets.AddCommTexture2D("model/auxTexture/commonTexture/clouds.ebon3d", clouds);
    }

    static bool IsEffectShader(string name) =>
        Array.Exists(["J/ScreenEffect/", "J/FX/Screen", "J/Transition/", "J/Util/", "J/Scene/Ripple",
            "J/ModelEffect/", "Hiden/", "Hidden/PostProcessing/"], name.StartsWith);

    /// <summary>Each camera renders into a texture of half the window, and a third one shows both.</summary>
    static void Compare(string title, Action<GameObject> open, int samples = 4)
    {
        // Both avenue cameras exist before the effect is opened. Only the right one is handed to
        // open, and the tags of the other two are cleared, which leaves it as the only one with
        // the tag from AddCamera for effects that are started without naming a camera.
        Prepare();
        AddAvenue();
        var plain = AddHalf(-1);
        plain.GameObject.Tag = "";
        var main = AddHalf(1);

        var screen = AddFlatCamera(0.5f, Color.Black);
        screen.GameObject.Tag = "";
        // With a half height of 0.5 and an aspect of 2 the view reaches from -1 to 1 across and
        // from -0.5 to 0.5 up, which the two unit quads at x = -0.5 and 0.5 fill exactly.
        screen.Aspect = 2;
        screen.Depth = 10;
        screen.Samples = 1;
        screen.LayerMask = 1 << PanelLayer;
        screen.GameObject.Add<Captions>().Title = title;
        open(main.GameObject);

        // The side is -1 for left or 1 for right. A window of 1280 by 720 gives each camera a
        // texture of 640 by 720.
        Camera AddHalf(int side)
        {
            var camera = AddAvenueCamera();
            camera.Samples = samples;
            camera.Target = new RenderTexture(Screen.Width / 2, Screen.Height, depthBits: 24);
            Add(Mesh.CreateQuad(), Paint("Unlit", Color.White, camera.Target), new(side * 0.5f, 0, 0)).Layer = PanelLayer;
            return camera;
        }
    }

    public static Camera AddAvenueCamera()
    {
        var camera = AddCamera(new(0, 2.6f, -8), new(12, 0, 0), dusk);
        camera.FieldOfView = 52;
        camera.Near = 2;
        camera.Far = 70;
        // A mask of 1 is layer 0 alone; objects moved to other layers stay out of this camera's
        // normal picture.
        camera.LayerMask = 1;
        return camera;
    }

    public static void AddAvenue()
    {
        AddSun(new(28, 50, 0), new(1, 0.72f, 0.50f), 0.55f);
        RenderSettings.FogColor = dusk;
        RenderSettings.FogStart = 10;
        RenderSettings.FogEnd = 55;
        var floor = Paint("Lit", Color.White, Draw(64, Tiles, mipmaps: true));
        floor.MainTextureScale = new(70, 70);
        floor.Set("_Gloss", 0);
        Add(Mesh.CreatePlane(), floor, Vector3.Zero, new(12, 1, 12));

        var cube = Mesh.CreateCube();
        var sphere = Mesh.CreateSphere();
        var post = Paint("Lit", new(0.42f, 0.16f, 0.14f));
        Material[] lights = [Paint("Unlit", new(1, 0.86f, 0.52f)), Paint("Unlit", new(0.62f, 0.95f, 1))];
        // The lowest bit of i picks the side, x = -2.3 or 2.3, and i / 2 picks the row, 4.5 apart.
        // The last lantern, i = 13, stands at x = 2.3 and z = 6 * 4.5 - 0.5 = 26.5. The light's
        // colour changes from row to row.
        for (int i = 0; i < 14; i++)
        {
            var foot = new Vector3(i % 2 * 4.6f - 2.3f, 0, i / 2 * 4.5f - 0.5f);
            Add(cube, post, foot with { Y = 1.3f }, new(0.16f, 2.6f, 0.16f));
            Add(sphere, lights[i / 2 % 2], foot with { Y = 2.8f }, new(0.5f, 0.6f, 0.5f));
            Add(cube, post, foot with { Y = 3.12f }, new(0.6f, 0.07f, 0.6f));
        }
        Add(sphere, Paint("Lit", new(0.80f, 0.22f, 0.18f)), new(-0.9f, 0.6f, -1.2f), new(1.2f));
        Add(cube, Paint("Lit", new(0.16f, 0.48f, 0.56f)), new(0.9f, 0.5f, -0.2f), new(1), new(0, 28, 0));
        Add(sphere, Paint("Unlit", new(0.98f, 0.96f, 0.88f)), new(9, 12, 48), new(3.4f));
    }

    /// <summary>
    /// One period of a chequerboard: light where both coordinates lie in the same half, dark
    /// elsewhere. Repeating the texture continues the pattern.
    /// </summary>
    static Color Tiles(float x, float y) => (x < 0.5f) == (y < 0.5f) ? new(0.56f, 0.52f, 0.48f) : new(0.36f, 0.35f, 0.37f);

    /// <summary>Seamless noise from a few crossing waves.</summary>
    static Color Clouds(float x, float y)
    {
        // Whole numbers for along and up make each wave complete full periods between 0 and 1, so
        // opposite edges meet. The phases passed below are waves of the same kind and keep this
        // true; a fractional factor would leave a seam.
        float Wave(int along, int up, float phase) => MathF.Sin(MathF.Tau * (along * x + up * y) + phase);
        // The weights add up to 0.46, so the value stays between 0.04 and 0.96 and needs no
        // clamping.
        float value = 0.5f + 0.17f * Wave(1, 2, Wave(2, -1, 1)) + 0.15f * Wave(3, -1, 2 * Wave(1, 1, 0))
            + 0.09f * Wave(-4, 5, Wave(3, 2, 2) * 2) + 0.05f * Wave(9, 7, Wave(-5, 6, 0) * 2);
        return new(value, value, value);
    }

    /// <summary>A lookup table in the layout of the post-processing shaders.</summary>
    public static Texture LookupTable(Func<Color, Color> grade, TextureFormat format = TextureFormat.RgbaHalf)
    {
        // The table is a strip of 32 tiles of 32 by 32 texels: red runs across a tile, green up
        // the rows and blue from tile to tile. The divisions by 1024 and 32 are integer divisions
        // and must come before the one by 31f. For i = 5190 the row is 5 and the column 70, so red
        // is 6/31, green 5/31 and blue 2/31.
        var table = new Texture(1024, 32, format);
        for (int i = 0; i < 1024 * 32; i++) table.Format.Write(grade(new(i % 32 / 31f, i / 1024 / 31f, i % 1024 / 32 / 31f)), table.GetPixels(), i);
        table.Apply();
        return table;
    }

    /// <summary>
    /// Results can leave the range from 0 to 1: white becomes (1.15, 1.03, 0.88) and black (-0.03,
    /// 0.01, 0.06). The default half-float format of LookupTable can hold such values.
    /// </summary>
    static Color WarmLightCoolShade(Color color) => new(color.R * 1.18f - 0.03f, color.G * 1.02f + 0.01f, color.B * 0.82f + 0.06f);

    static void Hdr(GameObject camera)
    {
        // This effect takes its table from a static field, unlike LutMapping in Grading, which is
        // given one through SetLut.
        HDRHelper.lutTexture = LookupTable(WarmLightCoolShade);
        var hdr = camera.Add<HDRHelper>();
        hdr.intensity = 8;
        hdr.threshold = 0.75f;
        hdr.ca_intensity = 0.25f;
        hdr.vi_intensity = 0.36f;
        hdr.vi_smoothness = 0.4f;
        hdr.vi_roundness = 1;
        hdr.OpenVignette = hdr.OpenChromaticAberration = true;
    }

    static void Grading(GameObject camera)
    {
        var grading = camera.Add<LutMapping>();
        grading.fxaaHigh = true;
        grading.intensity = 6;
        grading.threshold = 0.75f;
        grading.diffusion = 6;
        grading.doHdr = true;
        grading.SetLut(LookupTable(WarmLightCoolShade));
        grading.OpenLut(true);
    }

    static void DepthFog(GameObject camera)
    {
        camera.Add<DepthHelper>();
        var fog = camera.Add<DepthFog>();
        fog.color = mist;
        fog.strength = 0.85f;
        fog.fogStart = 0.08f;
        fog.fogEnd = 0.5f;
        // Called by hand once all the fields are set, so that it works on the final values.
        fog.OnValidate();
    }

    static void HeatHaze(GameObject camera)
    {
        Add(Mesh.CreateQuad(), Paint("Sprite", Color.White, SoftSpot()), new(0, 1.2f, -2), new(7)).Layer = CommonConst.AirWallLayer;
        // The name "clouds" refers to the noise that Prepare registered in CommonAssets.
        ImageEffectManager.MaskScreenDistortionEffect(true, 0.3f, 0.015f, 0, float.MaxValue, true, "clouds", 4, 1.02f);
    }

    /// <summary>The backdrop of a dialog: a widget with the blurred capture of the scene covers the right half.</summary>
    static void CapturedBlur()
    {
        Prepare();
        AddAvenue();
        AddAvenueCamera().GameObject.Add<Captions>().Title = "Blurred capture";
        // Replaces the look-up that Prepare has just installed, so that all shaders come from
        // Shader.Find here. It must stand after Prepare and before the widget is made.
        ResCommon.instance.findShader = Shader.Find;
        UIResourceManager.CreateInstance();
        GameUIManager.CreateInstance();
        var backdrop = BlurScreen.GrepScene(1, 5, 2)!;
        // The widget shows the right half of the capture and starts at the centre of the screen,
        // because its pivot is on its left edge. The height is set first since the width derives
        // from it: an active height of 720 in a window of 1280 by 720 gives 720 * 1280 / 720 / 2 =
        // 640.
        backdrop.uvRect = new(0.5f, 0, 0.5f, 1);
        backdrop.pivot = UIWidget.Pivot.Left;
        backdrop.Transform.LocalPosition = Vector3.Zero;
        backdrop.height = backdrop.root!.activeHeight;
        backdrop.width = backdrop.height * Screen.Width / Screen.Height / 2;
    }

    /// <summary>The ripple changes an object's material, not a camera: two tiled floors seen from above.</summary>
    static void Ripple()
    {
        Prepare();
        var camera = AddFlatCamera(0.5f, dusk);
        camera.Aspect = 1280 / 720f;
        camera.GameObject.Add<Captions>().Title = "Ripple";
        // Taking x * 6 % 1 runs through the pattern six times in each direction within one
        // texture, so the quads need no texture scale.
        var tiles = Draw(512, static (x, y) => Tiles(x * 6 % 1, y * 6 % 1) * new Color(0.7f, 1.15f, 1.35f));
        tiles.Wrap = WrapMode.Clamp;
        Add(Mesh.CreateQuad(), Paint("Unlit", Color.White, tiles), new(-0.43f, -0.03f, 0), new(0.8f));
        // The floors share the texture, but each has a Paint call of its own, so the effect is
        // attached to the right one while the left serves for comparison.
        var ripple = Add(Mesh.CreateQuad(), Paint("Unlit", Color.White, tiles), new(0.43f, -0.03f, 0), new(0.8f)).Add<SceneRippleEffect>();
        Every(2.5f, () => ripple.Init(0.5f, 0.5f, 0.03f, 0.2f, 0.8f, 0.04f, 0.012f, 0.0015f));
    }

    /// <summary>Moves between two views of the avenue, one at dusk and one in mist, again and again.</summary>
    static void Transition(Action<Fadewick> start)
    {
        Prepare();
        AddAvenue();
        var camera = AddAvenueCamera();
        // The routine runs on the clock object and never ends by itself; it lasts as long as the
        // scene does.
        GameObject.FindAll<EffectClock>()[0].StartRoutine(Steps());

        IEnumerator<Wait?> Steps()
        {
            for (bool misty = true; ; misty = !misty)
            {
                yield return null;
                start(Fadewick.Instance);
                // The view changes only after this frame, so the old one is still drawn once after
                // the transition has started.
                yield return null;
                RenderSettings.FogColor = camera.Background = misty ? mist : dusk;
                camera.Transform.Position = misty ? new(7, 3, -5) : new(0, 2.6f, -8);
                camera.Transform.EulerAngles = new(12, misty ? -38 : 0, 0);
                // Progress rises from 0 to 1 in about 1.5 seconds whatever the frame rate. The
                // value 1 itself is never passed on; cleanup ends the transition instead.
                for (float progress = 0; progress < 1; progress += Time.Delta / 1.5f)
                {
                    Fadewick.Instance.SetProgress(progress);
                    yield return null;
                }
                Fadewick.Instance.cleanup();
                yield return Wait.Seconds(1);
            }
        }
    }

    /// <summary>
    /// Needs the clock from Prepare, so it can only be used once that has run.
    /// </summary>
    static void Every(float seconds, Action play) => GameObject.FindAll<EffectClock>()[0].Repeat(seconds, play);
}

/// <summary>Stands in for the client's main component.</summary>
public sealed partial class EffectClock : ScriptBehaviour
{
    protected override void OnUpdate() => ImageEffectManager.Update();
}

/// <summary>Labels the two halves of a comparison.</summary>
public sealed partial class Captions : ScriptBehaviour
{
    public string Title = "";

    protected override void OnOverlay()
    {
        // The captions start 16 pixels inside the left edge of each half.
        Overlay.Label(new(16, 12, 300, 30), "Off", 20, Color.White);
        Overlay.Label(new(Screen.Width / 2 + 16, 12, 600, 30), Title, 20, Color.White);
    }
}
