using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Render;

/// <summary>
/// Opens and closes the screen effects of the main camera. An effect is a component that is added when it is first
/// opened and stays on the camera, disabled, after it is closed. Without a main camera every operation does nothing.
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
    /// Destroys the main camera's effects that derive from <see cref="ImageEffectBase"/>, at once, so that one can be opened again in the
    /// same frame.
    /// </summary>
    public static void clearEffect()
    {
        if (GetMainCameraGameObject() is not { } host) return;
        foreach (var effect in host.GetAll<ImageEffectBase>()) EngineObject.DestroyNow(effect);
    }

    public static void GrayScreenEffect(bool open)
    {
        if (Open<GrayScreenEffect>(open) is { } effect) effect.ShowSteadily();
    }

    public static void FadeInGrayScreenEffect(float deltaTime, float intensity, bool flashTwice) =>
        Open<GrayScreenEffect>(true)?.FadeGrayScreen(deltaTime, intensity, flashTwice);

    public static void BlurScreenEffect(bool open)
    {
        if (Open<BlurScreenEffect>(open) is { } effect) effect.Enabled = true;
    }

    /// <summary>The blur starts after the delay, so with a delay of 0 it never starts.</summary>
    public static MotionBlurScreenEffect? MotionBlurScreenEffect(
        bool open, int downSampleCount, float SampleDist, float SampleStrength, float lastTime, float delayTime, LuaFunction? callBack)
    {
        if (!IsCameraMainValid()) return null;
        var effect = m_MotionBlurScreenEffect = FindAndDisable<MotionBlurScreenEffect>(addIfMissing: open);
        if (open) effect!.init(downSampleCount, SampleDist, SampleStrength, lastTime, delayTime, callBack);
        else effect?.mDelayTime = 0;
        return effect;
    }

    /// <summary>The wave starts after the delay, so with a delay of 0.01 seconds or less it never starts.</summary>
    public static void ScreenDistortionEffect(
        bool open, Vector2 center, float deltaValue, float maxValue, float waveSize, float delayTime, LuaFunction? endCallBack)
    {
        if (!IsCameraMainValid()) return;
        var effect = m_ScreenDistortionEffect = FindAndDisable<ScreenDistortionEffect>(addIfMissing: open);
        if (open) effect!.Init(center.X, center.Y, deltaValue, maxValue, waveSize, delayTime, endCallBack);
        else effect?.m_DelayTime = 0;
    }

    /// <summary>The wave starts after the delay, so with a delay of 0 it never starts.</summary>
    public static void ScreenDistortionEffect2(
        bool open, Vector2 center, float curValue, float deltaValue, float maxValue, float waveSize, float delayTime, float sampleCnt,
        LuaFunction? endCallBack)
    {
        if (!IsCameraMainValid()) return;
        var effect = m_ScreenDistortionEffect2 = FindAndDisable<ScreenDistortionEffect2>(addIfMissing: open);
        if (open) effect!.Init(center.X, center.Y, curValue, deltaValue, maxValue, waveSize, delayTime, sampleCnt, endCallBack);
        else effect?.mDelayTime = 0;
    }

    public static void ScreenDistortionEffect2(
        bool open, Vector2 center, float deltaValue, float maxValue, float waveSize, float delayTime, LuaFunction? endCallBack) =>
        ScreenDistortionEffect2(open, center, curValue: 0.1f, deltaValue, maxValue, waveSize, delayTime, sampleCnt: 2, endCallBack);

    public static void MaskScreenDistortionEffect(
        bool open, float distortTimeFactor, float distortStrength, float delayTime, float duration, bool useAlphaMask,
        string? noiseTexture, float maskDownSample, float mainDownSample)
    {
        if (Open<MaskScreenDistortionEffect>(open) is not { } effect) return;
        effect.SetArg(distortTimeFactor, distortStrength, delayTime, duration, useAlphaMask, noiseTexture, maskDownSample, mainDownSample);
        effect.Enabled = true;
    }

    public static void ScreenWaveEffect(
        bool open, float sampleCnt, Vector2 center, float distanceFactor, float timeFactor, float totalFactor, float waveWidth)
    {
        if (Open<ScreenWaveEffect>(open) is { } effect)
            effect.Enabled = effect.Init(sampleCnt, center.X, center.Y, distanceFactor, timeFactor, totalFactor, waveWidth);
    }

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
    /// Shows how often each pixel of the main camera is drawn. After closing, the camera goes on clearing to transparent black: set its
    /// Clear and Background again.
    /// </summary>
    public static void OpenOverDrawMode(bool open)
    {
        if (GetMainCameraGameObject() is { } host) setOverDraw?.Invoke(host, open);
    }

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
