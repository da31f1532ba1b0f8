using System.Numerics;
using System.Runtime.CompilerServices;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Moves the "_Disslove" value of a model that wears a dissolve material by a fixed step per frame. The dissolved look stays when it
/// ends; the script removes it.
/// </summary>
sealed class DynamicDisslove : ModelEffect
{
    const string GpuShaderName = "Skelvo/Skelvo_Unlit_Skin2DynamicDissloveStone";

    /// <summary>GPU-skinned models of one animation share a copy of the dissolve material, because they need another shader.</summary>
    static readonly ConditionalWeakTable<SkelvoPlayerResources, Material> gpuMaterials = [];

    readonly Material dissolve;
    readonly float dissloveSpeed, endDisslove;
    float curDisslove;

    public DynamicDisslove(Material dissolve, float speed, float startValue, float endValue, Vector4 zeroPos)
    {
        this.dissolve = dissolve;
        dissloveSpeed = speed;
        curDisslove = startValue;
        endDisslove = endValue;
        Values.Set(ShaderManager.DissloveId, startValue);
        Values.Set(ShaderManager.ZeroPosId, zeroPos);
    }

    public override bool Stays => true;
    bool IsFinished => dissloveSpeed > 0 ? curDisslove > endDisslove : curDisslove < endDisslove;

    public override bool Step()
    {
        curDisslove += dissloveSpeed;
        if (IsFinished) return false;
        Values.Set(ShaderManager.DissloveId, curDisslove);
        return true;
    }

    /// <summary>Turns one of the model's own materials into the dissolve material. Only the texture stays.</summary>
    public void ApplyTo(Material material)
    {
        var texture = material.MainTexture;
        material.Shader = dissolve.Shader;
        material.RenderQueue = dissolve.RenderQueue;
        material.CopyFrom(dissolve);
        material.MainTexture = texture;
    }

    /// <summary>Puts the dissolve material on a GPU-skinned model, unless it wears one.</summary>
    public void ApplyToGpuModel(SkelvoPlayer player)
    {
        if (player.isUseExtend || player.res is not { } shared) return;
        if (!gpuMaterials.TryGetValue(shared, out var material) || material == null) gpuMaterials.AddOrUpdate(shared, material = new Material(dissolve));
        material.CopyFrom(dissolve);
        material.Shader = ShaderManager.Instance.FindShader(GpuShaderName)!;
        material.MainTexture = player.GetCurrentMaterial()?.material?.MainTexture;
        player.ReplaceExtendMat(material);
        player.isUseExtend = true;
    }
}
