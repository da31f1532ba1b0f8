using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>An effect that changes a model's alpha for some seconds. It ends without its callback when the object is deactivated.</summary>
abstract partial class ModelFade : ModelEffect
{
    /// <summary>The alpha that a tint in the property block had before the fade.</summary>
    float? tintAlpha;

    protected float mDuration = 2, mCurDuration;

    protected void SetAlpha(ModelMaterials materials, Material?[] faded, float alpha)
    {
        foreach (var material in faded)
            if (material != null && material.Has(ShaderManager.ColorId)) material.Color = material.Color with { A = alpha };

        // A tint overrides the materials' colour, and so has to fade with them.
        var block = materials.GetRenderPropertyBlock();
        if (!block.Has(ShaderManager.ColorId)) return;
        var tint = block.GetColor(ShaderManager.ColorId);
        tintAlpha ??= tint.A;
        block.Set(ShaderManager.ColorId, tint with { A = alpha });
    }

    protected override void Undo(ModelMaterials materials)
    {
        if (tintAlpha is not { } alpha) return;
        tintAlpha = null;
        var block = materials.GetRenderPropertyBlock();
        block.Set(ShaderManager.ColorId, block.GetColor(ShaderManager.ColorId) with { A = alpha });
    }

    protected override void OnDisabled() => Clear();
}
