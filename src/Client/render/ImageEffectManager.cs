using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Render;

/// <summary>
/// Opens and closes the screen effects of the main camera. An effect is a component that is added when it is first
/// opened and stays on the camera, disabled, after it is closed. Without a main camera every operation does nothing.
/// The first main camera counts until it is destroyed, also for captures, shadows, rain and snow: move it rather than switch to another.
/// </summary>
public partial class ImageEffectManager
{
    // The effects whose start delay Update counts down, as they were last found on the main camera.
    static ScreenDistortionEffect? m_ScreenDistortionEffect;
    static ScreenDistortionEffect2? m_ScreenDistortionEffect2;
    static MotionBlurScreenEffect? m_MotionBlurScreenEffect;
    static Camera? m_mainCamera;

    // Effects that belong to higher folders, bound at start-up. Each is given the main camera's object.
    /// <summary>Starts a lightning flash: seconds, intensity, number of frames of the sprite.</summary>
    internal static Action<GameObject, float, float, int>? startRainLight { get; set; }
    internal static Action<GameObject, bool>? setOverDraw { get; set; }
    internal static Action<GameObject, bool>? setMipMapVisual { get; set; }

    /// <summary>The main camera, cached until it is destroyed: it is also returned while it is disabled.</summary>
    public static Camera? GetMainCamera() => m_mainCamera.OrNull() ?? (m_mainCamera = Camera.Main);
    public static GameObject? GetMainCameraGameObject() => GetMainCamera()?.GameObject;
    public static bool IsCameraMainValid() => GetMainCamera() is not null;

    /// <summary>
    /// Destroys the main camera's effects that derive from <see cref="ImageEffectBase"/>: gray, blur, motion blur, bloom and the first kind of
    /// shock wave. One can be opened again in the same frame.
    /// </summary>
    public static void clearEffect()
    {
        if (GetMainCameraGameObject() is not { } host) return;
        foreach (var effect in host.GetAll<ImageEffectBase>()) EngineObject.DestroyNow(effect);
    }

    /// <summary>Turns the screen gray until it is closed, or a flash of <see cref="FadeInGrayScreenEffect"/> has ended.</summary>
    public static void GrayScreenEffect(bool open)
    {
        if (Open<GrayScreenEffect>(open) is { } effect) effect.ShowSteadily();
    }

    /// <summary>Turns the screen gray and back.</summary>
    /// <param name="deltaTime">The seconds of a flash. Of two, the first takes half as long.</param>
    /// <param name="intensity">The brightness of the gray; 1 is that of the image.</param>
    public static void FadeInGrayScreenEffect(float deltaTime, float intensity, bool flashTwice) =>
        Open<GrayScreenEffect>(true)?.FadeGrayScreen(deltaTime, intensity, flashTwice);

    public static void BlurScreenEffect(bool open)
    {
        if (Open<BlurScreenEffect>(open) is { } effect) effect.Enabled = true;
    }

    /// <summary>The blur starts after the delay, so with a delay of 0 it never starts.</summary>
    /// <param name="downSampleCount">How many times smaller than the screen the blur is computed, such as 4.</param>
    /// <param name="SampleDist">The length of the streaks, such as 0.26.</param>
    /// <param name="SampleStrength">Such as 2.9.</param>
    /// <param name="lastTime">Seconds until it fades.</param>
    /// <param name="delayTime">Seconds until it starts, such as 0.02.</param>
    /// <param name="callBack">Called when it has faded, and not when it is closed or another takes its place before.</param>
    public static MotionBlurScreenEffect? MotionBlurScreenEffect(
        bool open, int downSampleCount, float SampleDist, float SampleStrength, float lastTime, float delayTime, LuaFunction? callBack)
    {
        if (!IsCameraMainValid()) return null;
        var effect = m_MotionBlurScreenEffect = FindAndDisable<MotionBlurScreenEffect>(addIfMissing: open);
        if (open) effect!.init(downSampleCount, SampleDist, SampleStrength, lastTime, delayTime, callBack);
        else effect?.mDelayTime = 0;
        return effect;
    }

    /// <summary>
    /// A ring that bends the image as it spreads. It starts after the delay, so with a delay of 0.01 seconds or less it never starts.
    /// </summary>
    /// <param name="center">From 0, 0 at the lower left of the screen to 1, 1.</param>
    /// <param name="deltaValue">By how much its radius grows in the first frame, in screen widths, such as 0.01. It grows faster later.</param>
    /// <param name="maxValue">The radius at which it ends, such as 1.34.</param>
    /// <param name="waveSize">The width of the ring in screen widths, such as 0.3.</param>
    /// <param name="delayTime">Seconds, such as 0.02.</param>
    /// <param name="endCallBack">Called at its end, and not when it is closed or another takes its place before.</param>
    public static void ScreenDistortionEffect(
        bool open, Vector2 center, float deltaValue, float maxValue, float waveSize, float delayTime, LuaFunction? endCallBack)
    {
        if (!IsCameraMainValid()) return;
        var effect = m_ScreenDistortionEffect = FindAndDisable<ScreenDistortionEffect>(addIfMissing: open);
        if (open) effect!.Init(center.X, center.Y, deltaValue, maxValue, waveSize, delayTime, endCallBack);
        else effect?.m_DelayTime = 0;
    }

    /// <summary>As <see cref="ScreenDistortionEffect"/>, but cheaper, with a coarser image. With a delay of 0 it never starts.</summary>
    /// <param name="center">From 0, 0 at the lower left of the screen to 1, 1.</param>
    /// <param name="curValue">The radius at first, such as 0.1.</param>
    /// <param name="deltaValue">By how much its radius grows in the first frame, in screen widths, such as 0.01.</param>
    /// <param name="maxValue">The radius at which it ends, such as 1.34.</param>
    /// <param name="waveSize">The width of the ring in screen widths, such as 0.3.</param>
    /// <param name="delayTime">Seconds, such as 0.02.</param>
    /// <param name="sampleCnt">How many times smaller than the screen the image is meanwhile, such as 2.</param>
    /// <param name="endCallBack">Called at its end, and not when it is closed or another takes its place before.</param>
    public static void ScreenDistortionEffect2(
        bool open, Vector2 center, float curValue, float deltaValue, float maxValue, float waveSize, float delayTime, float sampleCnt,
        LuaFunction? endCallBack)
    {
        if (!IsCameraMainValid()) return;
        var effect = m_ScreenDistortionEffect2 = FindAndDisable<ScreenDistortionEffect2>(addIfMissing: open);
        if (open) effect!.Init(center.X, center.Y, curValue, deltaValue, maxValue, waveSize, delayTime, sampleCnt, endCallBack);
        else effect?.mDelayTime = 0;
    }

    /// <inheritdoc cref="ScreenDistortionEffect2(bool, Vector2, float, float, float, float, float, float, LuaFunction)"/>
    public static void ScreenDistortionEffect2(
        bool open, Vector2 center, float deltaValue, float maxValue, float waveSize, float delayTime, LuaFunction? endCallBack) =>
        ScreenDistortionEffect2(open, center, curValue: 0.1f, deltaValue, maxValue, waveSize, delayTime, sampleCnt: 2, endCallBack);

    /// <summary>Lets the air shimmer where objects of the layer "AirWall" (22) are on the screen. It ends by itself.</summary>
    /// <param name="distortTimeFactor">How fast it moves, in screens per second, such as 0.15.</param>
    /// <param name="distortStrength">By how much the image shifts, in screens, such as 0.01.</param>
    /// <param name="delayTime">Seconds until it begins.</param>
    /// <param name="duration">Seconds until it ends.</param>
    /// <param name="useAlphaMask">With true, it is as strong as the objects are opaque.</param>
    /// <param name="noiseTexture">The texture NAME in "bundles/model/auxTexture/commonTexture/NAME.bundle". Without it nothing shimmers.</param>
    /// <param name="maskDownSample">How many times smaller than the screen the objects are drawn for it, such as 4.</param>
    /// <param name="mainDownSample">How many times smaller the image is meanwhile; 1 keeps it sharp.</param>
    public static void MaskScreenDistortionEffect(
        bool open, float distortTimeFactor, float distortStrength, float delayTime, float duration, bool useAlphaMask,
        string? noiseTexture, float maskDownSample, float mainDownSample)
    {
        if (Open<MaskScreenDistortionEffect>(open) is not { } effect) return;
        effect.SetArg(distortTimeFactor, distortStrength, delayTime, duration, useAlphaMask, noiseTexture, maskDownSample, mainDownSample);
        effect.Enabled = true;
    }

    /// <summary>Rings that run through the image until it is closed.</summary>
    /// <param name="sampleCnt">How many times smaller than the screen the image is meanwhile; 1 keeps it sharp.</param>
    /// <param name="center">From 0, 0 at the lower left of the screen to 1, 1.</param>
    /// <param name="distanceFactor">How close the rings are, in radians per screen height, such as 60.</param>
    /// <param name="timeFactor">How fast they run, in radians per second. Below 0, such as -8, they run outwards.</param>
    /// <param name="totalFactor">By how much they shift the image, in hundredths of its height, such as 1.</param>
    /// <param name="waveWidth">How far they reach, in screen heights.</param>
    public static void ScreenWaveEffect(
        bool open, float sampleCnt, Vector2 center, float distanceFactor, float timeFactor, float totalFactor, float waveWidth)
    {
        if (Open<ScreenWaveEffect>(open) is { } effect)
            effect.Enabled = effect.Init(sampleCnt, center.X, center.Y, distanceFactor, timeFactor, totalFactor, waveWidth);
    }

    /// <summary>Lets the bright parts of the image glow.</summary>
    /// <param name="_resolution">1 is finer than 0, and slower.</param>
    /// <param name="_blurType">1 is faster than 0.</param>
    /// <param name="_threshold">The brightness from which they glow, from 0 to 1, such as 0.55.</param>
    /// <param name="_intensity">Such as 2.</param>
    /// <param name="_blurSize">Such as 1.</param>
    /// <param name="_iterations">Each makes the glow wider, such as 3.</param>
    public static void BloomEffect(bool open, int _resolution, int _blurType, float _threshold, float _intensity, float _blurSize, int _iterations)
    {
        if (Open<BloomOptimized>(open) is not { } effect) return;
        effect.SetArg(_resolution, _blurType, _threshold, _intensity, _blurSize, _iterations);
        effect.Enabled = true;
    }

    internal static void RainLightEffect(float m_LightEffectTime, float m_LightScreenIntensity, int lightSpriteFrame)
    {
        if (GetMainCameraGameObject() is { } host) startRainLight?.Invoke(host, m_LightEffectTime, m_LightScreenIntensity, lightSpriteFrame);
    }

    /// <summary>
    /// For developers: the brighter a pixel, the more often it is drawn. After closing, the camera goes on clearing to transparent black: set
    /// its Clear and Background again.
    /// </summary>
    public static void OpenOverDrawMode(bool open)
    {
        if (GetMainCameraGameObject() is { } host) setOverDraw?.Invoke(host, open);
    }

    /// <summary>For developers: a button that colours all textures by the size in which they are drawn.</summary>
    public static void OpenMipMapVisual(bool open)
    {
        if (GetMainCameraGameObject() is { } host) setMipMapVisual?.Invoke(host, open);
    }

    /// <summary>Counts the start delays down. The main component calls this once per frame.</summary>
    public static void Update()
    {
        if (m_ScreenDistortionEffect.OrNull() is { } wave) CountDown(wave, ref wave.m_DelayTime, threshold: 0.01f);
        if (m_MotionBlurScreenEffect.OrNull() is { } blur) CountDown(blur, ref blur.mDelayTime, threshold: 0.0001f);
        if (m_ScreenDistortionEffect2.OrNull() is { } gridWave) CountDown(gridWave, ref gridWave.mDelayTime, threshold: 0.0001f);
    }

    static void CountDown(Behaviour effect, ref float delay, float threshold)
    {
        if (delay <= threshold) return;
        delay -= Time.Delta;
        if (delay <= threshold) effect.Enabled = true;
    }

    /// <summary>
    /// When opening, returns the component (added if missing) for the caller to set up and enable. When closing, disables it and
    /// returns null.
    /// </summary>
    static T? Open<T>(bool open) where T : Behaviour, new()
    {
        if (GetMainCameraGameObject() is not { } host) return null;
        if (open) return host.GetOrAdd<T>();
        host.Get<T>()?.Enabled = false;
        return null;
    }

    /// <summary>Disabling destroys an effect's material, so its parameters are set after this.</summary>
    static T? FindAndDisable<T>(bool addIfMissing) where T : Behaviour, new()
    {
        var host = GetMainCameraGameObject()!;
        var effect = addIfMissing ? host.GetOrAdd<T>() : host.Get<T>();
        effect?.Enabled = false;
        return effect;
    }
}
