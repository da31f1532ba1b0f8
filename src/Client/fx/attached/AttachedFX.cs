using System.Numerics;
using Client.Core;
using EbonEngine;
using static Client.Fx.FxStickMode.TStickMode;

namespace Client.Fx;

/// <summary>An effect that belongs to a model. The model rents it, steps it every frame and removes it; scripts control it.</summary>
public sealed class AttachedFX : EffectHandle, IDisposable, IPooledObjSupporter
{
    /// <summary>How long the effect lasts: until the model's animation changes, until it is removed, or until it has played once.</summary>
    public enum TAttachedFxType { AnimFx, StaticFx, PlayOnceFx, None }

    /// <summary>The record that scripts fill before they attach an effect.</summary>
    public static AttachFxBuildInfo mStaticBuildInfo = new();

    readonly FxStickMode StickMode = new();
    IFxModel? mModelParent;
    TAttachedFxType mFxType = TAttachedFxType.None;
    Vector3 Offset;
    /// <summary>The world rotation that <see cref="UserBoneNoRotation"/> holds.</summary>
    Vector3 mFixedEulerAngle;
    float TimeOutDate, mPlayDelay, mBreakTime;
    bool mIsPlaying, mHasCalledLuaCB, mIsHided;

    /// <summary>Called once, after the script's callback.</summary>
    internal Action<AttachedFX>? mSuccCallBack;

    [HideFromLua]
    public AttachedFX() { }

    /// <summary><see cref="Follow"/> when its bone was not found, <see cref="Spawn"/> when it has stopped following.</summary>
    public FxStickMode GetStickMode() => StickMode;

    /// <summary>False when the stick mode or the name gives no instance.</summary>
    internal bool Create(IFxModel parent, AttachFxBuildInfo buildInfo)
    {
        mModelParent = parent;
        mPlayDelay = buildInfo.PlayDelay;
        mBreakTime = buildInfo.BreakTime;
        mFxType = buildInfo.FxType;
        if (buildInfo.StickMode is null) return false;
        StickMode.Clone(buildInfo.StickMode);
        Offset = StickMode.Offset;
        if (!ChooseAnchor(parent, out var anchor)) return false;

        var callback = buildInfo.SucCallBack;
        buildInfo.SucCallBack = null;
        FX = FxManager.Instance.CreateParticleInstance(buildInfo.PSName, parent.GetPosition() + Offset, buildInfo.FxWeight, callback,
            buildInfo.ForceCreate, buildInfo.HideFxStrategy, fixScale: false);
        if (FX is null) return false;
        if (anchor is not null)
        {
            FX.Parent(anchor, Offset);
            if (StickMode.Mode is UserBone or UserBoneNoRotation or UserBoneFixedZeroRotation or FollowFixedLocalScale) FX.FixLocalScale(1);
        }
        FX.SetForceLoop(mFxType == TAttachedFxType.StaticFx);
        FX.SetLayer(CommonConst.AttachEffectLayer);
        return true;
    }

    /// <summary>Finds the effect's parent: null leaves it under the scene effect root. False when it cannot be placed.</summary>
    bool ChooseAnchor(IFxModel model, out Transform? anchor)
    {
        var instance = model.ModelInstance;
        anchor = instance?.GetTransform();
        switch (StickMode.Mode)
        {
            case Spawn or FollowNoRotation or SpawnNoPerspective or FollowNoRotationNoPerspective or SpawnNoRotation or FollowFixedRotaion:
                anchor = null;
                return true;
            case UserBone or UserBoneNoRotation or UserBoneFixedZeroRotation or UserBoneNoFixedLocalScale:
                if (anchor is null) return true;
                if (instance!.GetBoneByName(StickMode.BoneName) is { } bone) anchor = bone;
                else StickMode.Mode = Follow;
                return true;
            case Follow or PartFollow or FollowFixedLocalScale:
                return anchor is not null;
            case BoxColiderTop:
                if (anchor is not null && instance!.Boxcollider is { } box) Offset.Y += box.Size.Y;
                return true;
            default:
                return false;
        }
    }

    /// <summary>Hot. Its callbacks may remove it from the model.</summary>
    internal void Update()
    {
        if (mModelParent is not { } model || FX is not { IsCreateComplete: true } instance || instance.Empty()) return;
        if (!mHasCalledLuaCB)
        {
            mHasCalledLuaCB = true;
            if (!CallLuaSucCallBack()) return;
        }
        if (mSuccCallBack is { } ready)
        {
            var lease = new InstanceLease(instance);
            mSuccCallBack = null;
            ready(this);
            if (lease.Instance is null) return;
        }
        if (!mIsHided) TryStartPlay();
        KeepPlace(model, instance);
    }

    void KeepPlace(IFxModel model, ParticleInstance instance)
    {
        switch (StickMode.Mode)
        {
            case UserBoneNoRotation:
                instance.Rotate = Angles.FromEuler(mFixedEulerAngle);
                break;
            case FollowNoRotation or FollowNoRotationNoPerspective or FollowFixedRotaion:
                instance.Pos = model.GetPosition() + Offset;
                break;
            case PartFollow:
                mBreakTime -= Time.Delta;
                if (mBreakTime > 0) break;
                instance.UnParent();
                StickMode.Mode = Spawn;
                break;
        }
    }

    internal void TryStartPlay()
    {
        if (mIsPlaying || mModelParent is null || FX is null) return;
        mPlayDelay -= Time.Delta;
        if (mPlayDelay > 0)
        {
            if (FX.IsActive()) FX.Stop();
            return;
        }
        switch (StickMode.Mode)
        {
            case Spawn or FollowNoRotation:
                FX.Rotate = Angles.FromEuler(mModelParent.GetWantedEulerAngle());
                break;
            case SpawnNoPerspective or FollowNoRotationNoPerspective:
                FX.Rotate = Angles.FromEuler(mModelParent.GetWantedEulerAngleWithoutAdjustAngle());
                break;
            case UserBoneFixedZeroRotation:
                FX.LocalRotate = Quaternion.Identity;
                break;
        }
        Play();
    }

    internal void Play()
    {
        FX?.Play(restart: false);
        CalcTimeOut();
        mPlayDelay = -1;
        mIsPlaying = true;
    }

    /// <summary>The delay has elapsed by now; the excess is subtracted from the lifetime.</summary>
    internal void CalcTimeOut() =>
        TimeOutDate = mFxType == TAttachedFxType.PlayOnceFx && FX is { IsUsingFakeObject: false } ? Time.Now + mPlayDelay + FX.LifeTime : 0;

    public bool IsTimeOut() => HasTimedOut(TimeOutDate, mIsPlaying);

    /// <summary>A hidden effect does not count down its delay.</summary>
    public override void SetHideObject(bool hide)
    {
        base.SetHideObject(hide);
        mIsHided = hide;
    }

    private protected override void OnRotated(Transform transform)
    {
        if (StickMode.Mode == UserBoneNoRotation) mFixedEulerAngle = transform.EulerAngles;
    }

    /// <summary>Releases the instance, whose object leaves the model at once.</summary>
    public void Clear() => ReleaseInstance();

    public void Dispose()
    {
        Clear();
        mModelParent = null;
        mSuccCallBack = null;
    }

    void IPooledObjSupporter.Reset()
    {
        Dispose();
        mFxType = TAttachedFxType.None;
        mFixedEulerAngle = Vector3.Zero;
        TimeOutDate = mPlayDelay = mBreakTime = 0;
        mIsPlaying = mHasCalledLuaCB = mIsHided = false;
    }
}
