/*
 * Turns shader property names into PropertyId values once, when the static fields of ShaderManager
 * are initialized, so code that sets a property often can reuse the value instead of passing its
 * name. The string literals must match the names that the shaders declare.
 */
using EbonEngine;

namespace Client.Res;

// Shader properties that models, effects and scenes set often.
public sealed partial class ShaderManager
{
    internal static readonly PropertyId ColorId = "_Color", MainTexId = "_MainTex", AlphaTexId = "_AlphaTex", AlphaTex2Id = "_AlphaTex2";
    internal static readonly PropertyId MaskTexId = "_MaskTex", IntensityId = "_intensity", GrayPercentId = "_GrayPercent", CutOffId = "_Cutoff";
    internal static readonly PropertyId RimColorId = "_RimColor", RimPower = "_RimPower", NormalMapId = "_Normal", UVStrengthId = "_UVStrength";
    internal static readonly PropertyId ColorIntensityId = "_ColorIntensity", TexAtlasTilingId = "_TexAtlasTiling", DissloveId = "_Disslove",
        ZeroPosId = "_ZeroPos";
}
