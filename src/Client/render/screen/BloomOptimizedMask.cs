using EbonEngine;

namespace Client.Render;

/// <summary>
/// A bloom for scene content that is limited to objects with bright materials. A second camera renders the mask from
/// where this camera stood when the component was created.
/// </summary>
public sealed partial class BloomOptimizedMask : ScriptBehaviour
{
    [Stored, Inline] BloomSettings settings = BloomSettings.Default with { threshold = 0.01f, intensity = 2, blurSize = 2 };

    Shader? shader;
    Material? material;
    RenderTexture? mBloomMaskTexture;
    Camera? mBloomMaskCam;

    public void SetArg(int _resolution, int _blurType, float _threshold, float _intensity, float _blurSize, int _iterations) =>
        settings = new(_resolution, _blurType, _threshold, _intensity, _blurSize, _iterations);

    public void SetArg(int _resolution, int _blurType, float _threshold, float _intensity, float _blurSize, int _iterations, Texture? maskRT)
    {
        SetArg(_resolution, _blurType, _threshold, _intensity, _blurSize, _iterations);
        material?.Set(BloomChain.BloomMaskId, maskRT);
    }

    protected override void OnCreated()
    {
        shader = Shader.Find(BloomChain.MaskedShaderName);
        material = EffectShaders.NewMaterial(shader);
        CreateBloomMaskCamera();
    }

    void CreateBloomMaskCamera()
    {
        if (Get<Camera>() is not { } camera) return;
        mBloomMaskTexture = RenderTexture.Borrow(Math.Max(Screen.Width / 4, 1), Math.Max(Screen.Height / 4, 1), depthBits: 32);
        mBloomMaskTexture.Filter = FilterMode.Point;
        // Not a child of this camera: the effect is for one that stays where it is.
        mBloomMaskCam = MaskCamera.SetUp(new GameObject("BloomMaskCamera").Add<Camera>(), camera, mBloomMaskTexture, Color.Black);
        mBloomMaskCam.Replacement = Shader.Find("J/ScreenEffect/FastBloomMaskHelper");
        mBloomMaskCam.Enabled = Enabled;
        Shader.Globals.Set("_GlobalBloomThresold", 0.6f);
        material?.Set(BloomChain.BloomMaskId, mBloomMaskTexture);
    }

    protected override void OnEnabled() => mBloomMaskCam.OrNull()?.Enabled = true;
    protected override void OnDisabled() => mBloomMaskCam.OrNull()?.Enabled = false;

    /// <summary>Keeps the mask on the image when the window's shape changes.</summary>
    protected override void OnBeforeCulling() => mBloomMaskCam.OrNull()?.Aspect = Camera.Current!.Aspect;

    protected override void OnDestroyed()
    {
        DestroyNow(mBloomMaskCam.OrNull()?.GameObject);
        DestroyNow(material);
        mBloomMaskTexture?.Return();
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (material is null) Drawing.Copy(source, destination);
        else BloomChain.Draw(material, source, destination, settings);
    }
}
