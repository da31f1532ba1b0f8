using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Fx;

/// <summary>A trail of translucent copies behind a moving model: one more at each interval, while the older ones fade.</summary>
public sealed partial class MotionGhost2 : ScriptBehaviour
{
    /// <summary>A copy at or below this alpha is removed.</summary>
    const float InvisibleAlpha = 0.01f;
    const float GhostCutoff = 0.05f;
    /// <summary>The number of extra intervals to wait before the first copy.</summary>
    const int LeadIntervals = 4;

    readonly GhostCopies copies = new(nameof(MotionGhost2));

    IGhostModel? mModel;
    /// <summary>Seconds between two copies, and seconds since the last one.</summary>
    float mSampleInterval = 0.03f, mCurSampleTime;
    /// <summary>Seconds from <see cref="Close"/> until the trail is removed, and seconds elapsed since then.</summary>
    float mDelayCloseTime = 1.5f, mCurDelayTime;
    /// <summary>The alpha that each copy loses at each interval.</summary>
    float mFalloffFactor = 0.2f;
    int mMaxCntGhostObj = 3;
    Color mColor = Color.White;
    bool mOpen, mUseSoulModel;
    /// <summary>The soul shader. The transparent versions are looked up for each material.</summary>
    Shader? mTranspartShader;

    /// <param name="useSoulModel">Copies get the soul shader in place of the transparent version of their own.</param>
    /// <param name="clr">The colour of the copies, and the alpha that they start with.</param>
    /// <param name="maxCount">The number of old copies kept when another is made.</param>
    public void SetArg(IGhostModel? m, bool useSoulModel, Color clr, float sampleInterval, float maxCount, float delayCloseTime)
    {
        mModel = m;
        mUseSoulModel = useSoulModel;
        mColor = clr;
        mSampleInterval = sampleInterval;
        mMaxCntGhostObj = Math.Max(0, (int)maxCount);
        mFalloffFactor = 1 / (mMaxCntGhostObj + 1f);
        mDelayCloseTime = delayCloseTime;
    }

    /// <summary>One that is open goes on, with its new settings.</summary>
    public void Open()
    {
        if (mOpen && Enabled && mModel is not null)
        {
            mCurSampleTime = Math.Max(mCurSampleTime, -LeadIntervals * mSampleInterval); // the earlier wait may be longer than this trail
            return;
        }
        copies.CacheGameObject();
        if (mModel is null)
        {
            Stop();
            return;
        }
        Enabled = true;
        mOpen = true;
        mCurSampleTime = -LeadIntervals * mSampleInterval;
    }

    /// <summary>No more copies are made, and those that are there fade out.</summary>
    public void Close()
    {
        mCurDelayTime = 0;
        mOpen = false;
    }

    protected override void OnCreated() => mTranspartShader = ShaderManager.Instance.FindShader("J/ModelEffect/SoulModel");
    // The copies are not children of the model, and nothing would fade them while it is hidden.
    protected override void OnDisabled() => copies.CacheGameObject();
    protected override void OnDestroyed() => copies.Destroy();

    protected override void OnUpdate()
    {
        mCurSampleTime += Time.Delta;
        // After Close nothing restarts the timer: once it is due, the copies fade in every frame.
        bool isDue = mCurSampleTime >= mSampleInterval;
        if (isDue) copies.ShrinkOldGhostByCount(copies.Fade(mFalloffFactor, InvisibleAlpha));
        if (!mOpen)
        {
            mCurDelayTime += Time.Delta;
            if (mCurDelayTime >= mDelayCloseTime) Stop();
        }
        else if (isDue)
        {
            copies.ShrinkOldGhostByCount(copies.Count - mMaxCntGhostObj);
            mCurSampleTime = 0;
            CreateOneGhostObject();
        }
    }

    void Stop()
    {
        copies.CacheGameObject();
        Enabled = false;
        mModel = null;
    }

    void CreateOneGhostObject()
    {
        if (mModel is not { } model) return;
        if (model.GetInstanceObj().OrNull()?.Transform is not { } place)
        {
            JLog.LogWarning("MotionGhost2: the model's object is missing, so the motion ghost closes.");
            Stop();
            return;
        }
        if (copies.Add(model) is not { } copy) return;
        copy.Show(place.Position, place.Rotation, place.LossyScale);
        string? animation = model.GetCurrentAnimationName();
        if (model.GetAnimateLength(animation) > 0) copy.Pose(animation, model.GetCurrentAnimationNormalizedTime());
        foreach (var material in copy.Materials) ApplyGhostShader(material);
    }

    void ApplyGhostShader(Material material)
    {
        material.Shader = (mUseSoulModel ? mTranspartShader : ShaderManager.Instance.GetTransparentVersion(material.Shader))!;
        if (!mUseSoulModel && material.Has(ShaderManager.CutOffId)) material.Set(ShaderManager.CutOffId, GhostCutoff);
        if (!mUseSoulModel && material.HasIntensity()) material.Set(ShaderManager.IntensityId, Intensity.Neutral);
        material.Color = mColor;
    }
}
