using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>Fades a rim light on a model in and out once, in unscaled time.</summary>
sealed partial class BlinkObjectRimLight : ModelEffect
{
    const string shaderName = "J/ModelEffect/RimLight";

    float duration = 0.3f, accuTime, rimPower = 1;
    Color srcColor = Color.Black, dstColor = new(1, 0.92f, 0.016f);

    public void SetArg(ModelData model, float dur, float power, Color src, Color dst)
    {
        duration = dur;
        rimPower = power;
        srcColor = src;
        dstColor = dst;
        Begin(model);
    }

    public void SetEnable(bool flag)
    {
        if (!flag || Materials is not { } materials)
        {
            Clear();
            return;
        }
        accuTime = 0;
        // Do this first, or a model without a skin would record the rim shader as its original.
        materials.TrySaveRawMats();
        materials.SetShader(ShaderManager.Instance.FindShader(shaderName));
        materials.Set(ShaderManager.RimPower, rimPower);
        SetRim(materials, srcColor);
    }

    protected override bool Step(ModelMaterials materials)
    {
        if (duration > 0) SetRim(materials, Color.Lerp(srcColor, dstColor, MathF.Sin(accuTime / duration * MathF.PI)));
        accuTime += Time.UnscaledDelta;
        return accuTime < duration;
    }

    /// <summary>A shader that a script has set meanwhile stays.</summary>
    protected override void Undo(ModelMaterials materials)
    {
        if (materials.GetCurrentMaterials() is [{ Shader.Name: shaderName }, ..]) materials.SetNormalEffect();
    }

    static void SetRim(ModelMaterials materials, Color color)
    {
        materials.GetRenderPropertyBlock().Set(ShaderManager.RimColorId, color);
        materials.SetRenderPropertyBlock();
    }
}
