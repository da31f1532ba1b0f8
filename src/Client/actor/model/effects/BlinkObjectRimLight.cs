using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>Fades a rim light on a model in and out once, in unscaled time.</summary>
sealed class BlinkObjectRimLight : ModelEffect
{
    readonly Shader? sh = ShaderManager.Instance.FindShader("J/ModelEffect/RimLight");
    readonly float duration;
    readonly Color srcColor, dstColor;
    float accuTime;

    public BlinkObjectRimLight(float duration, float rimPower, Color srcColor, Color dstColor)
    {
        this.duration = duration;
        this.srcColor = srcColor;
        this.dstColor = dstColor;
        Values.Set(ShaderManager.RimPower, rimPower);
        Values.Set(ShaderManager.RimColorId, srcColor);
    }

    /// <summary>A shader that shows the rim light itself stays, so that a blink reveals no model that is transparent or dissolved.</summary>
    public override Action<Material> ChangeMaterial => material =>
    {
        if (!material.Has(ShaderManager.RimColorId)) material.Shader = sh ?? material.Shader;
    };

    public override bool Step()
    {
        if (duration > 0) Values.Set(ShaderManager.RimColorId, Color.Lerp(srcColor, dstColor, MathF.Sin(accuTime / duration * MathF.PI)));
        accuTime += Time.UnscaledDelta;
        return accuTime < duration;
    }
}
