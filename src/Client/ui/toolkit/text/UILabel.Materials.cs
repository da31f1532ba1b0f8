using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// All labels of a distance font share a material. Their outlines and shadows travel with the corners of their letters.
public partial class UILabel
{
    sealed record SDFMatPoolInfo(Material material, float time);

    const float poolSeconds = 180;
    const int framesBetweenChecks = 30;

    /// <summary>By the font's name, and whether the labels prefer it to the dynamic font.</summary>
    static readonly Dictionary<(string Font, bool IsPreferred), SDFMatPoolInfo> sdfMatPool = [];
    static int checkFrameCount;
    /// <summary>Left the pool while labels were still drawn with them.</summary>
    static readonly List<Material> leftPool = [];

    [Stored] Material? mMaterial;
    /// <summary>The shared material of the label's distance font.</summary>
    Material? mDesignedMat;
    /// <summary>The shader multiplies colours by their alpha.</summary>
    bool mPremultiply;
    bool matDirty;

    public override Material? material
    {
        get => mDesignedMat.OrNull() ?? mMaterial.OrNull() ?? bitmapFont?.material ?? trueTypeFont?.Material;
        set
        {
            if (mDesignedMat == value) return;
            mDesignedMat = value;
            MarkAsChanged();
            RebindPanel();
        }
    }

    internal void ResetMaterial() => mMaterial = null;

    /// <summary>Takes the shared material when this text is made of distances.</summary>
    bool UseSdfMaterial()
    {
        bool isSdf = !useArtFont && PentoText.dynamicFont == null && PentoText.bitmapFont is { isUsingSDF: true }
            && sdfFontPair.ContainsKey((PlainName(mFontName), false));
        mMaterial = null;
        if (!isSdf) mDesignedMat = null;
        else if (matDirty || mDesignedMat == null) mDesignedMat = GenUILabelMatOutlineUnderlay(mFontName, out PentoText.effectArgs);
        else PentoText.effectArgs = EffectArguments(mEffectStyle);
        matDirty = false;
        PentoText.curSDFMat = mDesignedMat;
        return mDesignedMat != null;
    }

    /// <param name="output">The shadow's offset (x, y) and weight, and the outline's thickness.</param>
    internal Material? GenUILabelMatOutlineUnderlay(string fontName, out Vector4 output)
    {
        output = EffectArguments(mEffectStyle);
        PurgeMaterials();
        var key = (fontName, bUseBitmapFont);
        if (sdfMatPool.TryGetValue(key, out var pooled) && pooled.material != null) return pooled.material;
        if (GetSDFFont(fontName, useArtFont)?.material is not { } source) return null;
        var made = new Material(source);
        sdfMatPool[key] = new(made, RealTime.time);
        return made;
    }

    Vector4 EffectArguments(Effect effect)
    {
        float thickness = GetOutLineThickness(effect);
        return effect is Effect.Shadow or Effect.OutlineAndShadow
            ? new(mEffectDistance, mEffectUnderlayDilate, thickness)
            : new(UILabelSDFExt.Default_UnderlayOffsetX, UILabelSDFExt.Default_UnderlayOffsetY, 0, thickness);
    }

    /// <summary>One old material at a time leaves the pool. It ends when no label is drawn with it any more.</summary>
    static void PurgeMaterials()
    {
        if (Time.Frame - checkFrameCount <= framesBetweenChecks) return;
        checkFrameCount = Time.Frame;
        foreach (var (key, info) in sdfMatPool)
        {
            if (RealTime.time - info.time <= poolSeconds) continue;
            sdfMatPool.Remove(key);
            leftPool.Add(info.material);
            break;
        }
        for (int i = leftPool.Count - 1; i >= 0; i--)
        {
            if (IsUsed(leftPool[i])) continue;
            Destroy(leftPool[i]);
            leftPool.RemoveAt(i);
        }

        static bool IsUsed(Material material)
        {
            for (int i = 0; i < mList.size; i++)
                if (mList[i].mDesignedMat == material || mList[i].drawCall?.baseMaterial == material) return true;
            return false;
        }
    }

    internal void UpdateMat(Effect effect, out Vector4 output, bool persistent)
    {
        if (GenUILabelMatOutlineUnderlay(mFontName, out _) is { } made) mDesignedMat = made;
        output = EffectArguments(effect);
    }

    internal float GetOutLineThickness(Effect effect) => effect switch
    {
        Effect.Outline or Effect.Outline8 or Effect.Outline16 or Effect.Outline32 => UILabelSDFExt.Default_OutlineWidth,
        Effect.OutlineAndShadow => mEffectOutlineDilate,
        _ => 0,
    };

    /// <summary>The room that an effect needs around a character, in pixels of the font's texture.</summary>
    internal static float GetStylePadding(bool isBold, Effect style)
    {
        float reach = PentoText.bitmapFont.OrNull()?.sdfFontAsset.OrNull()?.Face.Padding ?? 0;
        float room = style switch
        {
            Effect.Shadow or Effect.Outline32 or Effect.OutlineAndShadow => reach * 0.5f,
            Effect.Outline or Effect.Outline8 => reach / 5,
            Effect.Outline16 => reach / 3,
            _ => 0,
        };
        return 2 * (isBold ? MathF.Max(0.5f, room) : room);
    }

    /// <summary>For shaders that take the effect from the material.</summary>
    void TellDrawCall(UIDrawCall? shown)
    {
        if (shown.OrNull()?.dynamicMaterial is not { } drawn) return;
        UILabelSDFExt.GetShaderPropertyIDs();
        bool hasOutline = mEffectStyle is not (Effect.None or Effect.Shadow), hasShadow = mEffectStyle is Effect.Shadow or Effect.OutlineAndShadow;
        var distance = hasShadow ? mEffectDistance : new(UILabelSDFExt.Default_UnderlayOffsetX, UILabelSDFExt.Default_UnderlayOffsetY);
        drawn.Set(UILabelSDFExt.ID_OutlineWidth, GetOutLineThickness(mEffectStyle));
        drawn.Set(UILabelSDFExt.ID_OutlineColor, hasOutline ? mEffectColor : Color.Clear);
        drawn.Set(UILabelSDFExt.ID_UnderlayOffsetX, distance.X);
        drawn.Set(UILabelSDFExt.ID_UnderlayOffsetY, distance.Y);
        drawn.Set(UILabelSDFExt.ID_UnderlayDilate, hasShadow ? mEffectUnderlayDilate : UILabelSDFExt.Default_UnderlayDilate);
        drawn.Set(UILabelSDFExt.ID_UnderlayColor, hasShadow ? mEffectColor : Color.Clear);
    }

    /// <summary>The effect is read anew.</summary>
    internal void CheckSDFMatStateDirty()
    {
        var style = mEffectStyle;
        effectStyle = Effect.None;
        effectStyle = style;
        MarkMatDirty();
    }
}
