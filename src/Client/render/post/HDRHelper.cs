using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Post-processing in one final draw: bloom, colour lookup, vignette, chromatic aberration, exposure and gamma correction. Add it to the main
/// camera's object, where it also draws the scene HUD, which stays untouched by all of these. Bloom and colour lookup are on at first. Of the
/// bloom, "intensity" is the strength, "threshold" the brightness from which it begins and "softKnee" how softly (each from 0 to 1), "diffusion"
/// how far it spreads (1 to 10), and "anamorphicRatio" whether more upwards (-1) or sideways (1).
/// </summary>
public sealed partial class HDRHelper : PostProcessBase
{
    public enum VignetteMode { Classic, Masked }

    const string NoLutMaterial = "LUT mat empty.", NoBloomMaterial = "Bloom mat empty.";
    static readonly PropertyId tempID = "_temp", PostExposureId = "_PostExposure";
    static readonly PropertyId AberrationAmountId = "_ChromaticAberration_Amount", SpectralLutId = "_ChromaticAberration_SpectralLut";
    static readonly PropertyId VignetteColorId = "_Vignette_Color", VignetteModeId = "_Vignette_Mode", VignetteCenterId = "_Vignette_Center";
    static readonly PropertyId VignetteSettingsId = "_Vignette_Settings", VignetteMaskId = "_Vignette_Mask", VignetteOpacityId = "_Vignette_Opacity";

    /// <summary>The bundle of the lookup table, read when the first component is enabled.</summary>
    public static string lutTexBytesPath = "/model/auxTexture/commonBytes/lut_bytes.ebon3d";
    /// <summary>The bundle of the lookup table for a device without half floats.</summary>
    public static string lutTexPngPath = "/model/auxTexture/commonTexture/hdr_lut_png.ebon3d";
    /// <summary>
    /// The lookup table of all instances, loaded when the first one needs it. Each takes it when it is first enabled; to give it another one
    /// later, call helper.lutMat:Set("_LutTex", texture).
    /// </summary>
    public static Texture? lutTexture;

    /// <summary>The materials of the final draw and of the bloom pyramid; null when their shaders are missing.</summary>
    public Material? lutMat, bloomMat;
    [Stored] public float intensity = 1, threshold = 0.5f, softKnee = 0.5f, diffusion = 7, anamorphicRatio;
    [Stored] public Color bloomColor = Color.White;
    /// <summary>Replaces NaN values of the camera's image, which the bloom would spread.</summary>
    [Stored] public bool openNanCheck;
    /// <summary>The colours of the chromatic aberration, from one side of an edge to the other. Destroyed with the component.</summary>
    public Texture? ca_spectralLut;
    /// <summary>The strength of the chromatic aberration, such as 0.25; at first 0, which shows none.</summary>
    [Stored] public float ca_intensity;
    [Stored] VignetteMode vi_mode;
    [Stored] public Color vi_color = Color.Black;
    [Stored] public Vector2 vi_center = new(0.5f, 0.5f);
    [Stored] public float vi_intensity = 0.2f, vi_smoothness = 0.6f, vi_roundness = 0.55f, vi_opacity = 1;
    [Stored] public bool vi_rounded;
    [Stored] public Texture? vi_mask;
    /// <summary>In stops: 1 is twice as bright.</summary>
    [Stored] public float postExposure;
    /// <summary>For scripts to keep a lookup texture in; the component does not read it.</summary>
    [Stored] public Texture? defaultLutTex;

    [Stored] bool bUseHDR = true, bNeedAlpha, openBloom = true, openLut = true, openLinear = true;
    bool openChromaticAberration, openVignette;
    /// <summary>The keywords of the final material are out of date.</summary>
    bool bChange = true;
    bool bSupportRGB111110Float, bSupportRGBAHALF;
    Material? mMatCopy;
    readonly SceneHud sceneHud = new();
    readonly HashSet<string> warned = [];

    public static Mesh fullscreenTriangle => FullscreenTriangle.Mesh;

    public bool OpenBloom { get => openBloom; set => Switch(ref openBloom, value); }
    public bool OpenLut { get => openLut; set => Switch(ref openLut, value); }
    /// <summary>Bloom and exposure are applied in linear light.</summary>
    public bool OpenLinear { get => openLinear; set => Switch(ref openLinear, value); }
    /// <summary>Enabling the component always switches this and the vignette off.</summary>
    public bool OpenChromaticAberration { get => openChromaticAberration; set => Switch(ref openChromaticAberration, value); }
    public bool OpenVignette { get => openVignette; set => Switch(ref openVignette, value); }
    /// <summary>The intermediate textures hold values above 1 where the device allows it.</summary>
    public bool UseHDR { get => bUseHDR; set => bUseHDR = value; }
    /// <summary>The intermediate textures keep the alpha channel.</summary>
    public bool OpenAlpha { set => bNeedAlpha = value; }

    /// <summary>Queues a renderer for this frame. False if no main camera will draw it; the caller then draws it itself.</summary>
    internal static bool AddSceneHudRender(Renderer renderer)
    {
        if (Camera.Main?.Get<HDRHelper>() is not { Running: true } helper) return false;
        helper.sceneHud.Add(renderer);
        return true;
    }

    /// <summary>Sets the fields that begin with "vi_". It does not switch the vignette on: <see cref="OpenVignette"/> does.</summary>
    /// <param name="center">0.5, 0.5 is the middle of the screen.</param>
    /// <param name="mode">0 darkens towards the edges, 1 where the mask is transparent.</param>
    /// <param name="intensity">From 0 to 1. Only for mode 0, like the next two.</param>
    /// <param name="smoothness">From 0 to 1.</param>
    /// <param name="roundness">From 0, nearly a rectangle, to 1, an ellipse.</param>
    /// <param name="opacity">From 0 to 1, for mode 1.</param>
    /// <param name="rounded">With true, a circle on any screen.</param>
    /// <param name="mask">For mode 1.</param>
    public void SetVignetteParam(Vector2 center, Color color, int mode, float intensity, float smoothness, float roundness,
        float opacity, bool rounded, Texture? mask)
    {
        vi_center = center;
        vi_color = color;
        vi_mode = (VignetteMode)mode;
        vi_intensity = intensity;
        vi_smoothness = smoothness;
        vi_roundness = roundness;
        vi_opacity = opacity;
        vi_rounded = rounded;
        vi_mask = mask;
    }

    /// <summary>The format of the intermediate textures.</summary>
    internal TextureFormat GetFormat()
    {
        if (!bUseHDR || !bSupportRGB111110Float) return TextureFormat.Rgba32;
        if (!bNeedAlpha) return TextureFormat.R11G11B10Float;
        return bSupportRGBAHALF ? TextureFormat.RgbaHalf : TextureFormat.Rgba32;
    }

    void Switch(ref bool field, bool value)
    {
        field = value;
        bChange = true;
    }

    protected override void OnEnabled()
    {
        commands.Name = "HDRHelper";
        if (mMatCopy == null) mMatCopy = NewMaterial("Hidden/PostProcessing/CopyStd");
        if (bloomMat == null) bloomMat = NewMaterial(BloomPyramid.ShaderName);
        if (lutMat == null)
        {
            lutMat = NewMaterial("J/ScreenEffect/Uber");
            lutMat?.Set("_LutTex", LoadLutTexture());
        }
        base.OnEnabled();
    }

    private protected override void OnAttached()
    {
        OpenChromaticAberration = OpenVignette = false;
        bSupportRGB111110Float = SystemInfo.SupportsRendering(TextureFormat.R11G11B10Float);
        bSupportRGBAHALF = SystemInfo.SupportsRendering(TextureFormat.RgbaHalf);
    }

    /// <summary>The materials that scripts can reach stay.</summary>
    protected override void OnDestroyed()
    {
        DestroyNow(ca_spectralLut);
        DestroyNow(mMatCopy);
        ca_spectralLut = null;
        mMatCopy = null;
    }

    static Material? NewMaterial(string shader) => EffectShaders.NewMaterial(ResCommon.FindShader(shader));

    static Texture? LoadLutTexture()
    {
        if (lutTexture != null || ResCommon.instance is not { loadTextureFromBytes: { } fromBytes, loadTextureFromBundle: { } fromBundle }) return lutTexture;
        return lutTexture = SystemInfo.Supports(TextureFormat.RgbaHalf)
            ? fromBytes(lutTexBytesPath, 1024, 32, TextureFormat.RgbaHalf) : fromBundle(lutTexPngPath);
    }

    private protected override void Record()
    {
        if (lutMat != null) RecordEffects(lutMat);
        else WarnOnce(NoLutMaterial);
        sceneHud.Record(commands);
    }

    void RecordEffects(Material uber)
    {
        GetScreenSpaceTemporaryRT(commands, tempID, colorFormat: GetFormat());
        CopyCameraImage(tempID, mMatCopy, openNanCheck);
        if (bChange) ApplyKeywords(uber.Keywords);
        if (openChromaticAberration) ApplyChromaticAberration(uber);
        RecordBloom(uber);
        if (openVignette) ApplyVignette(uber);
        uber.Set(PostExposureId, Exp2(postExposure));
        FullscreenTriangle.Draw(commands, tempID, CommandTarget.Camera, uber, pass: 0);
        commands.Return(tempID);
    }

    void ApplyKeywords(KeywordSet keywords)
    {
        SetKeyword(keywords, "_BLOOM_ON", openBloom);
        SetKeyword(keywords, "_VIGNETTE_ON", openVignette);
        SetKeyword(keywords, "_CHROMATIC_ABERRATION_ON", openChromaticAberration);
        SetKeyword(keywords, "_LUT_ON", openLut);
        SetKeyword(keywords, "_GAMMACORRECT_ON", openLinear);
        bChange = false;
    }

    void RecordBloom(Material uber)
    {
        if (openBloom && bloomMat != null)
        {
            new BloomPyramid(intensity, threshold, softKnee, diffusion, anamorphicRatio, bloomColor).Record(commands, tempID,
                CameraArea, GetFormat(), bloomMat, uber);
            return;
        }
        if (openBloom) WarnOnce(NoBloomMaterial);
        BloomPyramid.Skip(uber);
    }

    void ApplyChromaticAberration(Material uber)
    {
        if (ca_spectralLut == null)
        {
            ca_spectralLut = new Texture(3, 1, TextureFormat.Rgb24) { Name = "Chromatic Aberration Spectrum Lookup", Wrap = WrapMode.Clamp };
            ca_spectralLut.SetPixels([255, 0, 0, 0, 255, 0, 0, 0, 255]);
        }
        // For a game's own shader that reads the keyword without the underscore. It is never switched off again.
        uber.Keywords.Add("CHROMATIC_ABERRATION_ON");
        uber.Set(AberrationAmountId, ca_intensity * 0.05f);
        uber.Set(SpectralLutId, ca_spectralLut);
    }

    void ApplyVignette(Material uber)
    {
        uber.Set(VignetteColorId, vi_color);
        if (vi_mode == VignetteMode.Masked)
        {
            uber.Set(VignetteModeId, 1);
            if (vi_mask != null) uber.Set(VignetteMaskId, vi_mask);
            uber.Set(VignetteOpacityId, Math.Clamp(vi_opacity, 0, 1));
            return;
        }
        uber.Set(VignetteModeId, 0);
        uber.Set(VignetteCenterId, new Vector4(vi_center, 0, 0));
        uber.Set(VignetteSettingsId, new Vector4(vi_intensity * 3, vi_smoothness * 5, vi_roundness, vi_rounded ? 1 : 0));
    }

    void WarnOnce(string message)
    {
        if (warned.Add(message)) JLog.LogWarning(message);
    }
}
