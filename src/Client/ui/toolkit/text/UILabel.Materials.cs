using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Labels of an SDF font share a pooled material. Their outline and shadow settings are vertex attributes.
public partial class UILabel
{
    /// <summary>Set by layouts only, and dropped when the text is first drawn.</summary>
    [Stored] Material? mMaterial;
    /// <summary>The pooled material of the label's SDF font.</summary>
    Material? mDesignedMat;
    /// <summary>The shader expects premultiplied alpha.</summary>
    bool mPremultiply;
    bool matDirty;
    (Shader? Of, Shader? Shader) blinkVariant;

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

    /// <summary>Unlike <see cref="material"/>, it leaves the label at its place among the panel's widgets, which may be looping over them.</summary>
    internal void ShareMaterial(Material? shared)
    {
        mDesignedMat = shared;
        MarkAsChanged();
    }

    /// <summary>A blinking label with a bitmap font uses the "_Blink" variant of the font's shader, where there is one.</summary>
    [HideFromLua]
    public override Shader? shader
    {
        get
        {
            var normal = base.shader;
            if (!blink || normal is null || !PrintsGlyphImages) return normal;
            if (!ReferenceEquals(blinkVariant.Of, normal)) blinkVariant = (normal, ResCommon.FindShader(normal.Name + "_Blink"));
            return blinkVariant.Shader.OrNull() ?? normal;
        }
    }

    internal void ResetMaterial() => mMaterial = null;

    internal bool Uses(Material pooled) => mDesignedMat == pooled || drawCall?.baseMaterial == pooled;

    /// <summary>Takes the pooled material for SDF text. False for other text.</summary>
    bool UseSdfMaterial(ref PentoText layout)
    {
        bool isSdf = !useArtFont && layout.dynamicFont == null && layout.bitmapFont is { isUsingSDF: true }
            && FontCache.HasSdfEntry(mFontName);
        mMaterial = null;
        if (!isSdf) mDesignedMat = null;
        else if (matDirty || mDesignedMat == null) mDesignedMat = GenUILabelMatOutlineUnderlay(mFontName, out layout.effectArgs);
        else layout.effectArgs = EffectArguments(mEffectStyle);
        matDirty = false;
        layout.curSDFMat = mDesignedMat;
        return mDesignedMat != null;
    }

    /// <param name="output">The shadow's offset (x, y) and weight, and the outline's thickness.</param>
    internal Material? GenUILabelMatOutlineUnderlay(string fontName, out Vector4 output)
    {
        output = EffectArguments(mEffectStyle);
        return SdfMaterialPool.Get(fontName, bUseBitmapFont, useArtFont);
    }

    Vector4 EffectArguments(Effect effect)
    {
        float thickness = GetOutLineThickness(effect);
        return effect is Effect.Shadow or Effect.OutlineAndShadow
            ? new(mEffectDistance, mEffectUnderlayDilate, thickness)
            : new(UILabelSDFExt.Default_UnderlayOffsetX, UILabelSDFExt.Default_UnderlayOffsetY, 0, thickness);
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

    /// <summary>The padding that an effect needs around a glyph, in texels.</summary>
    internal static float GetStylePadding(in SdfFace face, bool isBold, Effect style)
    {
        float padding = style switch
        {
            Effect.Shadow or Effect.Outline32 or Effect.OutlineAndShadow => face.Padding * 0.5f,
            Effect.Outline or Effect.Outline8 => face.Padding / 5,
            Effect.Outline16 => face.Padding / 3,
            _ => 0,
        };
        return 2 * (isBold ? MathF.Max(0.5f, padding) : padding);
    }

    /// <summary>For shaders that take the effect from the material.</summary>
    void SetEffectProperties(UIDrawCall? target)
    {
        if (target.OrNull()?.dynamicMaterial is not { } drawn) return;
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

    /// <summary>Applies the effect again.</summary>
    internal void CheckSDFMatStateDirty()
    {
        var style = mEffectStyle;
        effectStyle = Effect.None;
        effectStyle = style;
    }
}
