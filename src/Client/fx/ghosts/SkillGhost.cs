using System.Numerics;
using Client.Res;
using EbonEngine;

namespace Client.Fx;

/// <summary>
/// A row of translucent copies ahead of a model at the start of a skill, each in a later pose of its animation. The row
/// fades out as a whole at the end of its life.
/// </summary>
public sealed partial class SkillGhost : ScriptBehaviour
{
    readonly GhostCopies copies = new(nameof(SkillGhost));

    IGhostModel? mModel;
    /// <summary>In seconds: the row's lifetime, its fade-out, the interval between two copies, and the time since <see cref="Open"/>.</summary>
    float mLifeTime = 2, mFadeOutTime = 1, mCreateIntervalTime = 0.2f, mCurLifeTime;
    /// <summary>The alpha that each copy loses in each frame of the fade-out.</summary>
    float mFadeOutDeltaAlpha;
    float mAlpha = 0.75f;
    /// <summary>World units between two copies.</summary>
    float mDeltaDis = 5;
    int mMaxCntGhostObj = 3, mCurIndex;
    bool mOpen;

    // The model's state when the row was opened.
    Vector3 mRawForward, mRawPosition;
    Quaternion mRawRotation = Quaternion.Identity;
    /// <summary>Only tells that an animation was playing: each copy shows the one that plays when it is made.</summary>
    string? mAniName;

    /// <summary>The fade-out step per frame is computed from the frame time at this call.</summary>
    public void SetArg(IGhostModel? m, float alpha, int maxCount, float lifeTime, float fadeOutTime, float intervalTime, float intervalDis)
    {
        mModel = m;
        mAlpha = alpha;
        mMaxCntGhostObj = maxCount;
        mLifeTime = lifeTime;
        mFadeOutTime = fadeOutTime;
        mFadeOutDeltaAlpha = fadeOutTime > 0 ? Time.Delta / fadeOutTime : 0;
        mCreateIntervalTime = intervalTime;
        mDeltaDis = intervalDis;
    }

    public void Open()
    {
        copies.CacheGameObject();
        if (mModel is null)
        {
            Close();
            return;
        }
        Enabled = true;
        mCurIndex = 0;
        mCurLifeTime = 0;
        mOpen = true;
        InitSomeArg(mModel);
    }

    public void Close()
    {
        mOpen = false;
        Enabled = false;
        mModel = null;
        mAniName = null;
        copies.CacheGameObject();
    }

    // The copies are not children of the model. A row that is interrupted by hiding the model does not go on later.
    protected override void OnDisabled() => Close();

    protected override void OnDestroyed()
    {
        mModel = null;
        mAniName = null;
        copies.Destroy();
    }

    protected override void OnUpdate()
    {
        if (!mOpen) return;
        mCurLifeTime += Time.Delta;
        if (mCurIndex < mMaxCntGhostObj && mCurLifeTime >= mCurIndex * mCreateIntervalTime) CreateOneGhostObject();
        if (mCurLifeTime >= mLifeTime) Close();
        else if (mCurLifeTime >= mLifeTime - mFadeOutTime) copies.Fade(mFadeOutDeltaAlpha);
    }

    void InitSomeArg(IGhostModel model)
    {
        mAniName = model.GetCurrentAnimationName();
        if (model.GetInstanceObj().OrNull()?.Transform is not { } place) return;
        mRawForward = Vector3.Transform(place.Forward, Angles.About(Vector3.UnitX, -model.Tilt));
        mRawPosition = place.Position;
        mRawRotation = place.Rotation;
    }

    void CreateOneGhostObject()
    {
        if (mModel is not { } model || model.GetInstanceObj().OrNull() is not { } original || string.IsNullOrEmpty(mAniName)) return;
        mCurIndex++;
        if (copies.Add(model) is not { } copy) return;
        copy.Show(mRawPosition + mRawForward * mDeltaDis * mCurIndex, mRawRotation, original.Transform.LossyScale);
        copy.Pose(model.GetCurrentAnimationName(), mCurIndex / (mMaxCntGhostObj + 2f));
        foreach (var material in copy.Materials)
        {
            material.Shader = ShaderManager.Instance.GetTransparentVersion(material.Shader)!;
            material.Color = material.Color with { A = mAlpha };
            if (material.HasIntensity()) material.Set(ShaderManager.IntensityId, Intensity.Neutral);
        }
    }
}
