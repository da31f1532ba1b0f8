/*
 * Chooses a shader variant, builds the material copy and hands it to the renderer. UpdateMaterials
 * compares the wanted clipping with that of the last build and calls RebuildMaterial on a
 * difference, a marked input or a missing copy. CreateMaterial then records the clip count and
 * mode, which ChooseVariant reads to pick the shader and WriteClipping reads to decide which
 * properties to fill.
 */
using Client.Core;
using EbonEngine;
using static Client.Toolkit.ResCommon;

namespace Client.Toolkit;

/// <summary>
/// A draw call renders with its own copy of the widgets' material, using the shader variant for the panel's number of clip regions. The
/// copy is rebuilt only when one of these inputs changes.
/// </summary>
partial class UIDrawCall
{
    /// <summary>With more nested regions, only the innermost ones clip.</summary>
    const int MaxClipRegions = 4;
    const string PlainShader = "Unlit/Transparent Colored";

    static readonly PropertyId mainTextureId = "_MainTex";
    static bool loggedTooManyClips;

    Material? mMaterial;
    Texture? mTexture;
    Shader? mShader;
    Material? mDynamicMat;
    int mClipCount;
    bool mRebuildMat, mTextureClip, mLegacyShader;

    /// <summary>The widgets' material.</summary>
    public Material? baseMaterial
    {
        get => mMaterial.OrNull();
        // Compares references and only marks the change, so setting several inputs costs one
        // rebuild at the next UpdateMaterials.
        set { if (!ReferenceEquals(mMaterial, value)) { mMaterial = value; mRebuildMat = true; } }
    }
    public Texture? mainTexture
    {
        get => mTexture.OrNull();
        set { if (!ReferenceEquals(mTexture, value)) { mTexture = value; mRebuildMat = true; } }
    }
    public Shader? shader
    {
        get => mShader.OrNull();
        set { if (!ReferenceEquals(mShader, value)) { mShader = value; mRebuildMat = true; } }
    }

    /// <summary>The material copy that is rendered.</summary>
    public Material? dynamicMaterial => mDynamicMat.OrNull();
    public bool isClipped => mClipCount != 0;

    /// <summary>
    /// Six nested regions give 4, and no panel gives 0.
    /// </summary>
    int WantedClips => Math.Min(panel.OrNull()?.clipCount ?? 0, MaxClipRegions);
    bool WantsTextureClip => panel != null && panel.clipping == Clipping.TextureMask;

    void UpdateMaterials()
    {
        if (mRebuildMat || mDynamicMat == null || mClipCount != WantedClips || mTextureClip != WantsTextureClip) RebuildMaterial();
        if (!ReferenceEquals(mRenderer.SharedMaterial, mDynamicMat)) mRenderer.SharedMaterial = mDynamicMat;
    }

    void RebuildMaterial()
    {
        // Read before CreateMaterial overwrites mClipCount.
        bool wasClipped = isClipped;
        DestroyNow(mDynamicMat);
        mDynamicMat = CreateMaterial();
        mDynamicMat.RenderQueue = mRenderQueue;
        if (mTexture != null) mDynamicMat.Properties.Set(mainTextureId, mTexture);   // Material.Set could switch the texture to Repeat
        mRebuildMat = false;
        // The new copy holds none of the clip values written before. The cache becomes NaN, which
        // equals nothing, so the next WriteClipping writes them again.
        ForgetClipping();
        if (panel is { IsScrollView: true }) BlendAlphasAsSum();
        // WriteClipping returns early once no regions and no texture mask are left, so listeners
        // learn here that clipping has ended.
        if (wasClipped && !isClipped) onClipChanged?.Invoke();
    }

    /// <summary>Adds to the target's alpha, because a list's render texture is blended again when it is shown.</summary>
    internal void BlendAlphasAsSum() => SetAlphaBlending(BlendFactor.One, BlendFactor.One);

    /// <summary>
    /// Without a material copy, both fields become the enum value 0.
    /// </summary>
    internal void RememberAlphaBlending()
    {
        SrcAlphaBlendMode = (BlendFactor)(mDynamicMat?.GetFloat(UIPanel.SrcAlphaBendModeID) ?? 0);
        DstAlphaBlendMode = (BlendFactor)(mDynamicMat?.GetFloat(UIPanel.DstAlphaBendModeID) ?? 0);
    }

    /// <summary>
    /// Has no effect without a material copy, and lasts only until the next rebuild, which starts
    /// again from the base material or shader.
    /// </summary>
    internal void SetAlphaBlending(BlendFactor source, BlendFactor target)
    {
        mDynamicMat?.Set(UIPanel.SrcAlphaBendModeID, (float)source);
        mDynamicMat?.Set(UIPanel.DstAlphaBendModeID, (float)target);
    }

    Material CreateMaterial()
    {
        // Must be set before ChooseVariant, which builds the variant's name from it.
        mClipCount = WantedClips;
        if (panel.OrNull()?.clipCount > MaxClipRegions && !loggedTooManyClips)
        {
            loggedTooManyClips = true;
            JLog.LogMistake("{0}: only the innermost {1} of its {2} clip regions cut", panel!.Name, MaxClipRegions, panel.clipCount);
        }
        mTextureClip = WantsTextureClip;
        // An explicit shader wins over the base material's own, and the plain shader stands in
        // when there is neither.
        string name = PlainName(shader?.Name ?? baseMaterial?.Shader.Name ?? PlainShader);
        var chosen = ChooseVariant(name);

        if (baseMaterial is not { } source) return new Material(chosen) { Name = "[Pento] " + (chosen?.Name ?? name) };
        var material = new Material(source) { Name = "[Pento] " + source.Name };
        // Without a chosen shader, the copy keeps the one it took from the source material.
        if (chosen is not null) material.Shader = chosen;
        else if (mClipCount > 0) JLog.LogMistake("{0} shader doesn't have a clipped shader version for {1} clip regions", name, mClipCount);
        return material;
    }

    /// <summary>The name of the shader's unclipped variant.</summary>
    static string PlainName(string name)
    {
        if (name == "GUI/Text Shader") name = "Unlit/Text";
        // The digit goes before the prefix: "Hidden/Unlit/Text 2" becomes "Hidden/Unlit/Text",
        // then "Unlit/Text". ChooseVariant can thus append a new count without stacking suffixes.
        if (name is [.., ' ', >= '1' and <= '9']) name = name[..^2];
        if (name.StartsWith("Hidden/", StringComparison.Ordinal)) name = name["Hidden/".Length..];
        return name.Replace(" (SoftClip)", "").Replace(" (TextureClip)", "");
    }

    Shader? ChooseVariant(string name)
    {
        // Reset on each build, because only the "(SoftClip)" branch sets it and WriteClipping uses
        // it to choose where the region goes.
        mLegacyShader = false;
        if (mTextureClip) return FindShader($"Hidden/{name} (TextureClip)") ?? FindShader(PlainShader);
        if (mClipCount == 0) return FindShader(name) ?? FindShader(PlainShader);
        // For two regions, "Unlit/Text" is looked up as "Hidden/Unlit/Text 2", then as "Unlit/Text
        // 2".
        if ((FindShader($"Hidden/{name} {mClipCount}") ?? FindShader($"{name} {mClipCount}")) is { } clipped) return clipped;
        // A legacy shader takes just one region, through the main texture's scale and offset, so
        // it is tried only for a count of 1.
        if (mClipCount == 1 && FindShader(name + " (SoftClip)") is { } legacy)
        {
            mLegacyShader = true;
            return legacy;
        }
        return FindShader(PlainShader);
    }
}
