using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>Fades a skinned model from one alpha to another.</summary>
sealed class FadeOutObject : ModelEffect
{
    readonly float mDuration;
    /// <summary>The change per frame, fixed by the length of the frame in which the fade starts.</summary>
    readonly float mDeltaAlpha;
    float mCurDuration;

    public FadeOutObject(float beginAlpha, float endAlpha, float duration)
    {
        mDuration = duration;
        mDeltaAlpha = Time.Delta / duration * (endAlpha - beginAlpha);
        Alpha = beginAlpha;
    }

    public override Action<Material> ChangeMaterial => static material =>
    {
        if (material.Has(ShaderManager.ColorId)) ModelMaterials.MakeTransparent(material);
    };

    public override bool Step()
    {
        mCurDuration += Time.Delta;
        if (mCurDuration >= mDuration) return false;
        Alpha += mDeltaAlpha;
        return true;
    }
}
