using Client.Render;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>Turns the silhouette that its camera has drawn into a blurred rim around it.</summary>
public sealed partial class AvatarHighlighterHelper : ScriptBehaviour
{
    const int RimPass = 0, HollowPass = 1;
    static readonly PropertyId outlineId = "_Outline", intensityId = "_Intensity", offsetScaleId = "_OffsetScale";

    // Shared by all instances, and destroyed with the last one.
    static Material? blitMaterial, blurMaterial, cutMaterial;
    static int instanceCount;

    /// <summary>The blur buffers are this many times smaller than the image in each direction.</summary>
    [Stored] public int _downsampleFactor = 4;
    [Stored] public int iterations = 1;
    /// <summary>Pass i samples at a distance of blurMinSpread + i * blurSpread pixels of the blur buffer.</summary>
    [Stored] public float blurMinSpread = 0.65f, blurSpread = 0.25f;
    /// <summary>The weight of each of a pass's four samples: above 0.25 the rim grows stronger with every pass.</summary>
    [Stored] public float blurIntensity = 0.3f;
    [Stored] public Color outlineColor = new(0.5f, 0.5f, 0, 0.5f);

    /// <summary>The avatar's texture, which this component does not own.</summary>
    RenderTexture? highlightingBuffer;
    RenderTexture? buffer, buffer2;

    /// <summary>Only stored; the component does not read it.</summary>
    public bool isDepthAvailable { get; set; } = true;

    public void Init(RenderTexture? rt, Color color, int blurIter, float _blurMinSpread, float _blurSpread, float intensity)
    {
        outlineColor = color;
        iterations = blurIter;
        blurMinSpread = _blurMinSpread;
        blurSpread = _blurSpread;
        blurIntensity = intensity;
        Shader.Globals.Set(outlineId, color);
        SetTarget(rt);
    }

    internal void SetTarget(RenderTexture? texture)
    {
        highlightingBuffer = texture;
        InitTempRenderTexture();
    }

    protected override void OnCreated()
    {
        if (instanceCount++ > 0) return;
        blitMaterial = NewMaterial("Hidden/Highlighted/Blit");
        blurMaterial = NewMaterial("Hidden/Highlighted/Blur");
        cutMaterial = NewMaterial("Hidden/Highlighted/Cut");

        static Material? NewMaterial(string shader) => EffectShaders.NewMaterial(ShaderManager.Instance.FindShader(shader));
    }

    protected override void OnEnabled() => InitTempRenderTexture();
    protected override void OnDisabled() => ReleaseTempRenderTexture();

    protected override void OnDestroyed()
    {
        highlightingBuffer = null;
        ReleaseTempRenderTexture();
        if (--instanceCount > 0) return;
        DestroyNow(blitMaterial);
        DestroyNow(blurMaterial);
        DestroyNow(cutMaterial);
        blitMaterial = blurMaterial = cutMaterial = null;
    }

    /// <summary>The colour is a global, and each avatar has its own.</summary>
    protected override void OnBeforeRender() => Shader.Globals.Set(outlineId, outlineColor);

    protected override void OnAfterRender()
    {
        if (highlightingBuffer == null) Destroy(this);
        else if (blitMaterial != null && blurMaterial != null && cutMaterial != null) RenderHighlighting(highlightingBuffer);
    }

    void RenderHighlighting(RenderTexture image)
    {
        var (result, spare) = (buffer!, buffer2!);
        Drawing.Copy(image, result, blitMaterial);
        blurMaterial!.Set(intensityId, blurIntensity);
        for (int i = 0; i < iterations; i++)
        {
            FourTapCone(result, spare, i);
            (result, spare) = (spare, result);
        }
        Drawing.Copy(result, image, cutMaterial, RimPass);
        Drawing.Copy(result, image, cutMaterial, HollowPass);
    }

    void FourTapCone(RenderTexture source, RenderTexture dest, int iteration)
    {
        blurMaterial!.Set(offsetScaleId, blurMinSpread + iteration * blurSpread);
        Drawing.Copy(source, dest, blurMaterial);
    }

    void InitTempRenderTexture()
    {
        if (highlightingBuffer == null) return;
        ReleaseTempRenderTexture();
        int factor = Math.Max(_downsampleFactor, 1);
        int width = Math.Max(highlightingBuffer.Width / factor, 1), height = Math.Max(highlightingBuffer.Height / factor, 1);
        buffer = RenderTexture.Borrow(width, height);
        buffer2 = RenderTexture.Borrow(width, height);
    }

    void ReleaseTempRenderTexture()
    {
        AvatarView.Return(ref buffer);
        AvatarView.Return(ref buffer2);
    }
}
