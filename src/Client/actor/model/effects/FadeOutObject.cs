using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>Fades a skinned model from one alpha to another on transparent copies of its materials, then restores the originals.</summary>
sealed partial class FadeOutObject : ModelFade
{
    /// <summary>The change per frame, fixed by the length of the frame in which the fade starts.</summary>
    float mDeltaAlpha;
    float mCurAlpha;
    Material?[] mRawMaterials = [], mMaterials = [];

    public void SetArg(ModelData model, float beginAlpha, float endAlpha, float duration, LuaFunction? callBack)
    {
        // A running fade has lost its materials to new parts or to SetNormalEffect.
        if (model.Materials.Skin?.SharedMaterials != mMaterials) Clear();
        mDuration = duration;
        mCurDuration = 0;
        mCurAlpha = beginAlpha;
        mDeltaAlpha = Time.Delta / duration * (endAlpha - beginAlpha);
        bool opened = Materials is not null;
        Begin(model, callBack);
        if (opened || Init(model.Materials)) SetAlpha(model.Materials, mMaterials, beginAlpha);
        else Clear();
    }

    bool Init(ModelMaterials materials)
    {
        if (materials.Skin is not { } skin || materials.GetCopyMaterials() is not [_, ..] copies) return false;
        mRawMaterials = copies;
        mMaterials = materials.Own(Array.ConvertAll(copies, TransparentCopy));
        skin.SharedMaterials = mMaterials;
        return true;
    }

    static Material? TransparentCopy(Material? source)
    {
        if (source == null) return null;
        var copy = new Material(source);
        if (source.Has(ShaderManager.ColorId)) ModelMaterials.MakeTransparent(copy);
        return copy;
    }

    protected override bool Step(ModelMaterials materials)
    {
        mCurDuration += Time.Delta;
        if (mCurDuration >= mDuration) return false;
        mCurAlpha += mDeltaAlpha;
        SetAlpha(materials, mMaterials, mCurAlpha);
        return true;
    }

    protected override void Undo(ModelMaterials materials)
    {
        base.Undo(materials);
        ResetBackMaterial(materials);
        foreach (var material in mMaterials) materials.Destroy(material);
        mRawMaterials = mMaterials = [];
    }

    /// <summary>If a dissolve or a part change has replaced the fade's materials meanwhile, those are kept.</summary>
    void ResetBackMaterial(ModelMaterials materials)
    {
        if (materials.Skin is not { } skin || skin.SharedMaterials != mMaterials) return;
        if (Array.Exists(mRawMaterials, WasDestroyed)) materials.SetNormalEffect();
        else skin.SharedMaterials = mRawMaterials;
    }

    /// <summary>A destroyed object compares equal to null. An empty slot is really null, and does not count.</summary>
    static bool WasDestroyed(Material? material) => material is not null && material == null;
}
