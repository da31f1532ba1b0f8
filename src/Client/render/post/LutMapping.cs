using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Anti-aliasing, bloom and colour grading of the camera to whose object it is added. Only the grading is off at first: call
/// <see cref="SetLut"/> and <c>lut:OpenLut(true)</c>. The fields of the bloom are those of <see cref="HDRHelper"/>.
/// </summary>
public sealed partial class LutMapping : PostProcessBase
{
    static readonly PropertyId TempId = "_temp1";

    /// <summary>Null when its shader is missing; its step is then left out.</summary>
    public Material? colorGradingmat, bloomMat, fxaaMat, mat_copy;
    [Stored] public bool openBloom = true, openFXAA = true;
    /// <summary>As in <see cref="HDRHelper"/>.</summary>
    [Stored] public bool openNanCheck = true;
    [Stored] public float intensity = 1, threshold = 0.5f, softKnee = 0.5f, diffusion = 5, anamorphicRatio;
    [Stored] public Color bloomColor = Color.White;
    /// <summary>The bloom holds light above 1 where the device allows it.</summary>
    [Stored] public bool doHdr;
    /// <summary>Set <see cref="fxaaHigh"/> instead.</summary>
    [Stored] public bool mfxaaHigh;

    /// <summary>What the last <see cref="OpenLut"/> has set. Writing it changes nothing.</summary>
    public bool openLut;
    /// <summary>Has no effect.</summary>
    public Material? mat_uber;
    /// <summary>Has no effect.</summary>
    [Stored] public float fxaaRuduce = 2;

    /// <summary>Eight bits are too few for the linear light of a faint bloom.</summary>
    bool supportsSmallFloats;
    bool supportsHalf, supportsDefaultHdr;

    public static Mesh fullscreenTriangle => FullscreenTriangle.Mesh;

    /// <summary>Setting it always makes a new <see cref="fxaaMat"/>.</summary>
    public bool fxaaHigh
    {
        get => mfxaaHigh;
        set
        {
            mfxaaHigh = value;
            fxaaMat = NewMaterial(value ? "J/ScreenEffect/FxaaHigh" : "J/ScreenEffect/FxaaLow");
        }
    }

    /// <param name="texture">
    /// From <c>SyncResLoader.LoadTextureFromBundle</c>. The packer makes it from the line "lut NAME texture" of a bundle.
    /// </param>
    public void SetLut(Texture? texture) => colorGradingmat.OrNull()?.Set("_LutTex", texture);

    /// <summary>For all cameras with this component.</summary>
    public void OpenBloom(bool open)
    {
        openBloom = open;
        SetKeyword(Shader.GlobalKeywords, "_BLOOM_ON", open);
        SetKeyword(Shader.GlobalKeywords, "_BLOOM_OFF", !open);
    }

    /// <summary>Switches the grading by <see cref="SetLut"/>, for all cameras with this component.</summary>
    public void OpenLut(bool open)
    {
        openLut = open;
        SetKeyword(Shader.GlobalKeywords, "_COLORGRADING_ON", open);
        SetKeyword(Shader.GlobalKeywords, "_COLORGRADING_OFF", !open);
    }

    /// <summary>Records the bloom pyramid and the grading draw. A null destination is the camera's image.</summary>
    public void Bloom(Texture source, RenderTexture? destination) => RecordGrading(source, new CommandTarget(destination));

    protected override void OnCreated()
    {
        commands.Name = "Post-processing";
        supportsSmallFloats = SystemInfo.SupportsRendering(TextureFormat.R11G11B10Float);
        supportsHalf = SystemInfo.SupportsRendering(TextureFormat.RgbaHalf);
        supportsDefaultHdr = SystemInfo.SupportsRendering(TextureFormat.DefaultHdr);
        colorGradingmat = NewMaterial("J/ScreenEffect/LutMapping");
        bloomMat = NewMaterial(BloomPyramid.ShaderName);
        if (openFXAA) fxaaHigh = mfxaaHigh;
    }

    protected override void OnEnabled()
    {
        mat_copy = NewMaterial("J/ScreenEffect/BlitCopy");
        base.OnEnabled();
    }

    static Material? NewMaterial(string shader) => EffectShaders.NewMaterial(ShaderManager.Instance.FindShader(shader));

    private protected override void Record()
    {
        GetScreenSpaceTemporaryRT(commands, TempId, colorFormat: supportsDefaultHdr ? TextureFormat.DefaultHdr : TextureFormat.Rgba32);
        if (openFXAA) commands.Copy(CommandTarget.Camera, TempId, fxaaMat);
        else CopyCameraImage(TempId, mat_copy, openNanCheck);
        RecordGrading(TempId, CommandTarget.Camera);
        commands.Return(TempId);
    }

    void RecordGrading(CommandTarget source, CommandTarget destination)
    {
        if (colorGradingmat == null)
        {
            commands.Copy(source, destination);
            return;
        }
        if (openBloom && bloomMat != null)
        {
            bool usesHalf = doHdr && supportsHalf;
            var format = usesHalf ? TextureFormat.RgbaHalf : supportsSmallFloats ? TextureFormat.R11G11B10Float : TextureFormat.Rgba32;
            new BloomPyramid(intensity, threshold, softKnee, diffusion, anamorphicRatio, bloomColor).Record(commands, source,
                CameraArea, format, bloomMat, colorGradingmat, limit: usesHalf ? BloomPyramid.NoLimit : 1);
        }
        else BloomPyramid.Skip(colorGradingmat);
        FullscreenTriangle.Draw(commands, source, destination, colorGradingmat, pass: 0);
    }
}
