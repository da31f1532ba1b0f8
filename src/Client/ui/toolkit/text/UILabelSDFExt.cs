using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Layout corrections and shader settings for SDF text. The configuration may override the corrections; fonts are built for the defaults
/// here.
/// </summary>
public static class UILabelSDFExt
{
    /// <summary>Scales the distance from the top of the line to the baseline.</summary>
    public static float baselineCorrection = 12;
    public static float advanceCorrection = 0.7f, sdfSpaceMultiplier = 2;
    /// <summary>Scales the advance of letters that have an effect.</summary>
    public static float effect_advance = 1.001f;
    public static float runtimeWeightBold;
    public static float uv2ScaleCorrection = 0.08f;

    /// <summary>Scripts may set it; it has no effect.</summary>
    public static bool enableSDFExtGlobally = true, enableShaderFontStyleGlobally = true;
    /// <summary>Scripts may set it; it has no effect.</summary>
    public static float runtimeWeightNormal = 0.1f;
    /// <summary>Scripts may set it; it has no effect.</summary>
    public static int defaultFontSize = 24, padding = 2, m_clamp = 1;

    // Font bundles: the object, its SDF font, and the font's texture and material
    public const string sdfFontSuffix = "_sdf", sdfFontAssetSuffix = "_sdf_fa", sdfTexSuffix = "_t", sdfMatSuffix = "_m";
    internal const string artFontSuffix = "_bitmap";

    public const string sdfShaderEtyma = "Glint/Mobile/SDF", sdfOutlinePrefix = "_Outline", sdfUnderlayPrefix = "_Underlay";
    public const string defaultFontShaderName = sdfShaderEtyma + sdfOutlinePrefix + sdfUnderlayPrefix;

    // Default material values, most of them for scripts only
    public static readonly Color32 Default_FaceColor = Color.White;
    public static readonly Color Default_OutlineColor = Color.Clear, Default_UnderlayColor = Color.Clear;
    public const float Default_FaceDilate = 0, Default_OutlineWidth = 6, Default_OutlineSoftness = 0;
    public const float Default_WeightNormal = 0.1f, Default_WeightBold = 0.2f;
    public const float Default_UnderlayOffsetX = 1, Default_UnderlayOffsetY = -1, Default_UnderlayDilate = 1, Default_UnderlaySoftness = 0;
    public const float Default_ScaleRatio_A = 1, Default_ScaleRatio_C = 1, Default_ScaleX = 1, Default_ScaleY = 1;
    public const float Default_TextureWidth = 2048, Default_TextureHeight = 2048, Default_GradientScale = 2, Default_PerspectiveFilter = 0.875f;
    public const int Default_StencilID = 0, Default_StencilOp = 0, Default_StencilComp = 8;
    public const int Default_StencilReadMask = 255, Default_StencilWriteMask = 255, Default_ColorMask = 15;

    public static PropertyId ID_MainTex, ID_FaceColor, ID_UnderlayColor, ID_UnderlayOffsetX, ID_UnderlayOffsetY, ID_UnderlayDilate, ID_UnderlaySoftness,
        ID_WeightNormal, ID_WeightBold, ID_OutlineWidth, ID_OutlineSoftness, ID_OutlineColor, ID_GradientScale, ID_TextureWidth, ID_TextureHeight,
        ID_Stencil, ID_StencilOp, ID_StencilComp, ID_StencilReadMask, ID_StencilWriteMask, ID_PerspectiveScaleCorrection, ID_ColorMask;
    public static bool isInitialized;
    static Shader? _cachedOutlineUnderlayShader;

    /// <summary>A missing key keeps the default: a correction of 0 would put all letters at the same position.</summary>
    internal static void ReadSettings()
    {
        Read("sdf_baseline_correction", ref baselineCorrection);
        Read("sdf_advance_correction", ref advanceCorrection);
        Read("sdf_space_correction", ref sdfSpaceMultiplier);
        Read("effect_advance_percentage_addition", ref effect_advance);

        static void Read(string key, ref float value)
        {
            if (ClientInfo.HasConfig(key)) ClientInfo.ReadConfigFloat(key, ref value);
        }
    }

    // Scripts may read the ids before the first label is drawn.
    static UILabelSDFExt() => GetShaderPropertyIDs();

    /// <summary>Looks up the shader property ids, once.</summary>
    public static void GetShaderPropertyIDs(bool force = false)
    {
        if (isInitialized && !force) return;
        isInitialized = true;
        ID_MainTex = "_MainTex";
        ID_FaceColor = "_FaceColor";
        ID_GradientScale = "_GradientScale";
        (ID_TextureWidth, ID_TextureHeight) = ("_TextureWidth", "_TextureHeight");
        ID_UnderlayColor = "_UnderlayColor";
        ID_UnderlayOffsetX = "_UnderlayOffsetX";
        ID_UnderlayOffsetY = "_UnderlayOffsetY";
        ID_UnderlayDilate = "_UnderlayDilate";
        ID_UnderlaySoftness = "_UnderlaySoftness";
        ID_WeightNormal = "_WeightNormal";
        ID_WeightBold = "_WeightBold";
        ID_OutlineWidth = "_OutlineWidth";
        ID_OutlineSoftness = "_OutlineSoftness";
        ID_OutlineColor = "_OutlineColor";
        ID_Stencil = "_Stencil";
        ID_StencilOp = "_StencilOp";
        ID_StencilComp = "_StencilComp";
        ID_StencilReadMask = "_StencilReadMask";
        ID_StencilWriteMask = "_StencilWriteMask";
        ID_PerspectiveScaleCorrection = "_PerspectiveScaleCorrection";
        ID_ColorMask = "_ColorMask";
    }

    /// <summary>The shader that draws SDF fonts with outline and shadow; null until the game's shaders are loaded.</summary>
    internal static Shader? FindShader()
    {
        if (_cachedOutlineUnderlayShader == null) _cachedOutlineUnderlayShader = ResCommon.FindShader(defaultFontShaderName);
        return _cachedOutlineUnderlayShader;
    }

    internal static void TakeShader(Shader? shader) => _cachedOutlineUnderlayShader = shader;

    public static bool IsSDFMat(Material? mat) => mat != null && mat.Shader.Name.Contains(sdfShaderEtyma, StringComparison.Ordinal);

    /// <summary>Takes outline and shadow off an SDF font's material.</summary>
    public static void InitSDFMat(Material? mat)
    {
        if (!IsSDFMat(mat)) return;
        GetShaderPropertyIDs();
        mat!.Set(ID_OutlineColor, Default_OutlineColor);
        mat.Set(ID_UnderlayColor, Default_UnderlayColor);
        mat.Set(ID_WeightBold, runtimeWeightBold);
        mat.Set(ID_FaceColor, (Color)Default_FaceColor);
    }

    /// <summary>Makes every label look up the font of its name again. To give one another font, set <see cref="UILabel.FontName"/>.</summary>
    public static void SwitchFont()
    {
        UILabel.ResetBitmapFont();
        UILabel.OnStaticFontChanged();
    }
}
