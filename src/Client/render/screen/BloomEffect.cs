using System.Numerics;
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// A bloom with streaks, on the camera to whose object it is added: <c>camera.GameObject:Add("BloomEffect")</c>. <see cref="SetArgs"/> explains
/// its fields.
/// </summary>
public sealed partial class BloomEffect : ImageEffectBase
{
    const int FilterPass = 0, BlurPass = 1, StretchPass = 2, CombinePass = 3;
    static readonly PropertyId FilterValueId = "_FilterValue", OffsetsId = "_Offsets", AlphaMaskId = "_AlphaMask";
    static readonly PropertyId StretchWidthId = "_StretchWidth", CombineId = "_Combine";

    bool hasChange;
    [Stored] public Vector4 _FilterValue, _Offsets;
    [Stored] public float _StretchWidth, _AlphaMask, _Combine;
    /// <summary>
    /// Writes the fields to the material for every image, not only after <see cref="SetArgs"/>. Before that call they are 0.
    /// </summary>
    [Stored] public bool testMode;

    /// <summary>Before this call, and when the effect has been disabled since, the picture glows with values like these examples.</summary>
    /// <param name="filterValue">The brightness of red, green and blue from which they glow, such as 0.6, 0.6, 0.6, 0.</param>
    /// <param name="offsets">The strides of the blur in x and y, and of that along the streaks, such as 0, 1, 1, 0.</param>
    /// <param name="stretchWidth">The length of the streaks, such as 2.</param>
    /// <param name="combine">The strength, such as 1.</param>
    /// <param name="alphaMask">How far the image's alpha limits it, from 0 to 1.</param>
    public void SetArgs(Vector4 filterValue, Vector4 offsets, float stretchWidth, float combine, float alphaMask)
    {
        _FilterValue = filterValue;
        _Offsets = offsets;
        _StretchWidth = stretchWidth;
        _Combine = combine;
        _AlphaMask = alphaMask;
        hasChange = true;
    }

    protected override void OnStart()
    {
        shader = ShaderManager.Instance.FindShader("J/ScreenEffect/Bloom_Effect_Shader");
        base.OnStart();
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (PassesThrough(source, destination)) return;
        if (hasChange || testMode) WriteParameters();

        int width = Math.Max(source.Width / 4, 1), height = Math.Max(source.Height / 4, 1);
        using var targets = TemporaryTargets.Begin();
        var bloom = targets.Borrow(width, height);
        var between = targets.Borrow(width, height);
        Drawing.Copy(source, bloom, material, FilterPass);
        Drawing.Copy(bloom, between, material, BlurPass);
        Drawing.Copy(between, bloom, material, StretchPass);
        material.Set(BloomChain.BloomId, bloom);
        Drawing.Copy(source, destination, material, CombinePass);
    }

    void WriteParameters()
    {
        material.Set(FilterValueId, _FilterValue);
        material.Set(OffsetsId, _Offsets);
        material.Set(AlphaMaskId, _AlphaMask);
        material.Set(StretchWidthId, _StretchWidth);
        material.Set(CombineId, _Combine);
        hasChange = false;
    }
}
