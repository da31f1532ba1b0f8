using System.Numerics;
using System.Runtime.CompilerServices;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>
/// Gives a model a dissolve material and moves its "_Disslove" value by a fixed step per frame. The dissolved look stays when it ends;
/// the script removes it.
/// </summary>
sealed partial class DynamicDisslove : ModelEffect
{
    const string GpuShaderName = "Skelvo/Skelvo_Unlit_Skin2DynamicDissloveStone";

    /// <summary>GPU-skinned models of one animation dissolve with one material. The loaded one keeps its shader for other models.</summary>
    static readonly ConditionalWeakTable<SkelvoPlayerResources, Material> gpuMaterials = [];

    float dissloveSpeed, curDisslove, endDisslove;

    public bool IsFinished() => dissloveSpeed > 0 ? curDisslove > endDisslove : curDisslove < endDisslove;

    public void SetArg(ModelData model, float speed, float startValue, float endValue, Vector4 zeroPos, string matBundlePath, LuaFunction? callBack)
    {
        dissloveSpeed = speed;
        curDisslove = startValue;
        endDisslove = endValue;
        Begin(model, callBack);
        if (SyncResLoader.LoadMaterialFromBundle(matBundlePath, false).OrNull() is not { } dissolve)
        {
            Clear();
            return;
        }
        var materials = model.Materials;
        if (materials.GpuPlayer is { } player) ApplyToGpuPlayer(player, dissolve, zeroPos);
        else materials.SetCurrentMaterials(Array.ConvertAll(materials.GetCopyMaterials(), worn => Prepare(new Material(dissolve), worn, zeroPos)));
        Apply(materials);
    }

    void ApplyToGpuPlayer(SkelvoPlayer player, Material dissolve, Vector4 zeroPos)
    {
        if (player.isUseExtend || player.res is not { } shared) return;
        if (!gpuMaterials.TryGetValue(shared, out var material) || material == null) gpuMaterials.AddOrUpdate(shared, material = new Material(dissolve));
        material.CopyFrom(dissolve);
        material.Shader = ShaderManager.Instance.FindShader(GpuShaderName)!;
        player.ReplaceExtendMat(Prepare(material, player.GetCurrentMaterial()?.material, zeroPos));
        player.isUseExtend = true;
    }

    Material Prepare(Material material, Material? worn, Vector4 zeroPos)
    {
        material.MainTexture = worn?.MainTexture;
        material.Set(ShaderManager.DissloveId, curDisslove);
        material.Set(ShaderManager.ZeroPosId, zeroPos);
        return material;
    }

    protected override bool Step(ModelMaterials materials)
    {
        curDisslove += dissloveSpeed;
        if (IsFinished()) return false;
        Apply(materials);
        return true;
    }

    void Apply(ModelMaterials materials)
    {
        materials.GetRenderPropertyBlock().Set(ShaderManager.DissloveId, curDisslove);
        materials.SetRenderPropertyBlock();
    }

    protected override void OnDisabled() => Clear();
}
