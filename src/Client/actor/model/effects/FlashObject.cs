using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>Pulses a model's colour between two colours, in real time, until it is switched off.</summary>
sealed partial class FlashObject : ModelEffect
{
    /// <summary>Pulses in two seconds.</summary>
    float frequency = 2;
    Color srcColor = Color.White, dstColor = Color.Red, rawColor = Color.White;

    public void SetArg(ModelData model, Color src, Color dst, float fre)
    {
        if (model.Materials.GetCurrentMaterials() is not [{ } first, ..] || !first.Has(ShaderManager.ColorId))
        {
            JLog.LogWarning("Material doesn't have _Color property, can't use flashobject component!");
            Clear();
            return;
        }
        srcColor = src;
        dstColor = dst;
        frequency = Math.Max(fre, 0);
        rawColor = first.Color;
        Begin(model);
    }

    public void SetEnable(bool flag)
    {
        if (flag) Enabled = Materials is not null;
        else Clear();
    }

    protected override bool Step(ModelMaterials materials)
    {
        float amount = MathF.Sin(Time.RealNow * frequency * MathF.PI) * 0.5f + 0.5f;
        materials.Set(ShaderManager.ColorId, Color.Lerp(srcColor, dstColor, amount));
        return true;
    }

    protected override void Undo(ModelMaterials materials) => materials.Set(ShaderManager.ColorId, rawColor);
}
