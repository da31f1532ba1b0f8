using Client.Toolkit;
using EbonEngine;

namespace Client.Diag;

/// <summary>Renders its camera with a shader that counts layers: the brighter a pixel, the more often it was drawn.</summary>
sealed partial class OverDraw : ScriptBehaviour
{
    /// <summary>What one layer adds to a pixel's red channel, which saturates at 20 layers.</summary>
    const float mOverDrawBaseValue = 0.05f;
    /// <summary>Seconds between measurements; each reads the image back from the GPU.</summary>
    const float MeasureInterval = 0.5f;

    static readonly PropertyId BaseValueId = "overBaseValue";

    public bool ShowGUI = true;

    Shader? mCalcOverDrawShader;
    Texture? readBack;
    bool mEnableCalcOverDraw;
    float nextMeasurement;

    /// <summary>Layers per pixel, averaged over the image; -1 before the first measurement.</summary>
    public float mOverDrawRatio { get; private set; } = -1;
    public float maxOverDraw { get; private set; }
    public string str_info => $"width: {Screen.Width}, height:{Screen.Height}, overDraw:{mOverDrawRatio}, maxOverDraw:{maxOverDraw}";

    /// <summary>After closing, the camera goes on clearing to transparent black.</summary>
    public void SetEnableOverDraw(bool open)
    {
        mEnableCalcOverDraw = open;
        if (open) SetUpCamera();
        else ResetCamera();
        Enabled = open;
    }

    protected override void OnBeforeRender()
    {
        if (mEnableCalcOverDraw) SetUpCamera();
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (mEnableCalcOverDraw && Time.RealNow >= nextMeasurement) Measure(source);
        Drawing.Copy(source, destination);
    }

    protected override void OnOverlay()
    {
        if (mEnableCalcOverDraw && ShowGUI && mOverDrawRatio > 0)
            Overlay.Label(new(0, 100, 400, 200), $"width: {Screen.Width}, height:{Screen.Height}, overDraw:{mOverDrawRatio:F2}");
    }

    protected override void OnDisabled() => DestroyNow(readBack);

    void SetUpCamera()
    {
        if (Get<Camera>() is not { } camera) return;
        if (mCalcOverDrawShader == null) mCalcOverDrawShader = ResCommon.FindShader("J/Util/CalOverDraw");
        Shader.Globals.Set(BaseValueId, mOverDrawBaseValue);
        camera.Replacement = mCalcOverDrawShader;
        camera.ReplacementTag = "Queue";
        camera.Clear = ClearMode.Color;
        camera.Background = Color.Clear;
    }

    void ResetCamera()
    {
        if (Get<Camera>() is not { } camera) return;
        camera.Target = null;
        camera.Replacement = null;
        camera.ReplacementTag = null;
        Drawing.Target = null;
    }

    void Measure(RenderTexture picture)
    {
        nextMeasurement = Time.RealNow + MeasureInterval;
        if (readBack == null) readBack = new(picture.Width, picture.Height) { Name = "Overdraw" };
        else if (readBack.Width != picture.Width || readBack.Height != picture.Height) readBack.Resize(picture.Width, picture.Height, TextureFormat.Rgba32);
        readBack.ReadFrom(picture);

        var pixels = readBack.GetPixels();
        long red = 0;
        for (int i = 0; i < pixels.Length; i += 4) red += pixels[i];
        // An 8-bit target rounds each layer.
        float redPerLayer = MathF.Round(mOverDrawBaseValue * 255);
        mOverDrawRatio = red / redPerLayer / (picture.Width * picture.Height);
        maxOverDraw = Math.Max(maxOverDraw, mOverDrawRatio);
    }
}
