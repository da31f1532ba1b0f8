using EbonEngine;

namespace Client.Toolkit;

/// <summary>How text made of distances is laid out and drawn. The configuration sets the corrections.</summary>
public static partial class UILabelSDFExt
{
    public static bool enableSDFExtGlobally = true, enableShaderFontStyleGlobally = true;
    public static float baselineCorrection = 12, advanceCorrection = 0.7f, sdfSpaceMultiplier = 2;
    /// <summary>Letters with an effect stand this much farther apart.</summary>
    public static float effect_advance = 1.001f;
    public static float runtimeWeightNormal = 0.1f, runtimeWeightBold, uv2ScaleCorrection = 0.08f;
    public static int defaultFontSize = 24, padding = 2;
}
