using System.Numerics;
using Client.Core;
using EbonEngine;
using static Client.Fx.FxStickMode.TStickMode;

namespace Client.Fx;

/// <summary>
/// An effect that belongs to a model, from <c>ModelData.AttachFx</c>. The model steps it every frame and removes it; scripts control it.
/// </summary>
public sealed class AttachedFX : EffectHandle, IDisposable, IPooledObjSupporter
{
    /// <summary>
    /// How long the effect lasts: until the model's animation changes, until it is removed, or until it has played once. None is like
    /// StaticFx, but does not force the effect to loop.
    /// </summary>
    public enum TAttachedFxType { AnimFx, StaticFx, PlayOnceFx, None }

    /// <summary>The record that scripts fill before they attach an effect.</summary>
    public static AttachFxBuildInfo mStaticBuildInfo = new();

    /// <summary>Everything that belongs to one effect. A handle that returns to its pool gets a new one.</summary>
    struct Use()
    {
        public IFxModel? mModelParent;
        public TAttachedFxType mFxType = TAttachedFxType.None;
        public Action<AttachedFX>? mSuccCallBack;
        public Vector3 Offset;
        /// <summary>The world rotation that <see cref="UserBoneNoRotation"/> holds.</summary>
        public Vector3 mFixedEulerAngle;
        public float TimeOutDate, mPlayDelay, mBreakTime;
        public bool mIsPlaying, mHasCalledLuaCB;
        /// <summary>The mode that was asked for, which may need a bone that the present object lacks.</summary>
        public FxStickMode.TStickMode WantedMode;
        /// <summary>The part of the model's object on which it has been hung; null when it does not follow that.</summary>
        public Transform? Anchor;
        /// <summary>A script has turned it, which overrides the rotation of its mode.</summary>
        public bool IsTurned;
    }

    readonly FxStickMode StickMode = new();
    Use use = new();

    [HideFromLua]
    public AttachedFX() { }

    /// <summary>Called once, after the script's callback.</summary>
    internal Action<AttachedFX>? mSuccCallBack { set => use.mSuccCallBack = value; }

    /// <summary>What the effect has been hung on; null when it does not follow the model's object.</summary>
    internal Transform? Anchor => use.Anchor;

    /// <summary><see cref="Follow"/> when its bone was not found, <see cref="Spawn"/> when it has stopped following.</summary>
    public FxStickMode GetStickMode() => StickMode;

    /// <summary>False when the stick mode or the name gives no instance.</summary>
    internal bool Create(IFxModel parent, AttachFxBuildInfo buildInfo)
    {
        use.mModelParent = parent;
        use.mPlayDelay = buildInfo.PlayDelay;
        use.mBreakTime = buildInfo.BreakTime;
        use.mFxType = buildInfo.FxType;
        if (buildInfo.StickMode is null) return false;
        StickMode.Clone(buildInfo.StickMode);
        use.WantedMode = StickMode.Mode;
        if (!ChooseAnchor(parent, buildInfo.PSName, out var anchor)) return false;

        var callback = buildInfo.SucCallBack;
        buildInfo.SucCallBack = null;
        FX = FxManager.Instance.CreateParticleInstance(buildInfo.PSName, parent.ShownPosition + use.Offset, buildInfo.FxWeight, callback,
            buildInfo.ForceCreate, buildInfo.HideFxStrategy, fixScale: false);
        if (FX is null) return false;
        if (anchor is not null) HangOn(anchor, FX);
        Turn(parent, FX);
        FX.SetForceLoop(use.mFxType == TAttachedFxType.StaticFx);
        FX.SetLayer(CommonConst.AttachEffectLayer);
        FX.SetBearerHidden(parent.IsHidden, isNew: true);
        return true;
    }

    /// <summary>
    /// Call when the model has got another object: the effect has the place there that it would get if it were attached now. One that a
    /// script has moved keeps its local place, and one that it has hung elsewhere stays there.
    /// </summary>
    internal void FollowObject()
    {
        if (use.Anchor == null || FX is not { } instance || instance.GetTransform()?.Parent != use.Anchor) return;
        var place = instance.LocalPos;
        bool isMoved = place != use.Offset;
        StickMode.Mode = use.WantedMode;
        if (ChooseAnchor(use.mModelParent!, instance.PSName, out var anchor) && anchor is not null) HangOn(anchor, instance);
        if (isMoved) instance.LocalPos = place;
    }

    void HangOn(Transform anchor, ParticleInstance instance)
    {
        var (rotation, scale) = (instance.LocalRotate, instance.Scale);
        instance.ParentReserveRotation(anchor, use.Offset);
        instance.LocalRotate = rotation;
        if (instance.ScaleIsFixed) instance.Scale = scale;
        else if (StickMode.Mode is UserBone or UserBoneNoRotation or UserBoneFixedZeroRotation or FollowFixedLocalScale) instance.FixLocalScale(1);
        use.Anchor = anchor;
    }

    /// <summary>Finds the effect's parent: null leaves it under the scene effect root. False when it cannot be placed.</summary>
    bool ChooseAnchor(IFxModel model, string effect, out Transform? anchor)
    {
        use.Offset = StickMode.Offset;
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
                else
                {
                    StickMode.Mode = Follow;
                    JLog.LogWarning("AttachFx : Can't Find bone socket, boneName = {0}, fx = {1}, {2}", StickMode.BoneName, effect, model.Description);
                }
                return true;
            case Follow or PartFollow or FollowFixedLocalScale:
                return anchor is not null;
            case BoxColiderTop:
                if (anchor is not null && instance!.Boxcollider is { } box) use.Offset.Y += box.Size.Y;
                return true;
            default:
                return false;
        }
    }

    /// <summary>Hot. Its callbacks may remove it from the model.</summary>
    internal void Update()
    {
        if (use.mModelParent is not { } model || FX is not { } instance) return;
        if (instance.Empty())
        {
            instance.UpdateBudget();
            return;
        }
        if (!instance.IsCreateComplete) return;
        if (!use.mHasCalledLuaCB)
        {
            use.mHasCalledLuaCB = true;
            if (!CallLuaSucCallBack()) return;
        }
        if (use.mSuccCallBack is { } ready)
        {
            var lease = new InstanceLease(instance);
            use.mSuccCallBack = null;
            ready(this);
            if (lease.Instance is null) return;
        }
        if (instance.MayBegin) TryStartPlay();
        KeepPlace(model, instance);
    }

    void KeepPlace(IFxModel model, ParticleInstance instance)
    {
        switch (StickMode.Mode)
        {
            case UserBoneNoRotation:
                instance.Rotate = Angles.FromEuler(use.mFixedEulerAngle);
                break;
            case FollowNoRotation or FollowNoRotationNoPerspective or FollowFixedRotaion:
                instance.Pos = model.ShownPosition + use.Offset;
                break;
            case PartFollow:
                use.mBreakTime -= Time.Delta;
                if (use.mBreakTime > 0) break;
                instance.UnParent();
                StickMode.Mode = Spawn;
                use.Anchor = null;
                break;
        }
    }

    internal void TryStartPlay()
    {
        if (use.mIsPlaying || use.mModelParent is not { } model || FX is null) return;
        use.mPlayDelay -= Time.Delta;
        if (use.mPlayDelay > 0) return;
        if (!use.IsTurned) Turn(model, FX);
        Play();
    }

    void Turn(IFxModel model, ParticleInstance instance)
    {
        switch (StickMode.Mode)
        {
            case Spawn or FollowNoRotation:
                instance.Rotate = Angles.FromEuler(model.GetWantedEulerAngle());
                break;
            case SpawnNoPerspective or FollowNoRotationNoPerspective:
                instance.Rotate = Angles.FromEuler(model.GetWantedEulerAngleWithoutAdjustAngle());
                break;
            case UserBoneFixedZeroRotation:
                instance.LocalRotate = Quaternion.Identity;
                break;
        }
    }

    internal void Play()
    {
        FX?.Play(restart: false);
        CalcTimeOut();
        use.mPlayDelay = -1;
        use.mIsPlaying = true;
    }

    /// <summary>The delay has elapsed by now; the excess is subtracted from the lifetime.</summary>
    internal void CalcTimeOut() =>
        use.TimeOutDate = use.mFxType == TAttachedFxType.PlayOnceFx && FX is { IsUsingFakeObject: false } ? Time.Now + use.mPlayDelay + FX.LifeTime : 0;

    private protected override ref float TimeOutDate => ref use.TimeOutDate;

    /// <summary>
    /// For an effect that plays once (type 2): whether it is over or did not load. An endless one gives true while it plays.
    /// </summary>
    public bool IsTimeOut() => HasTimedOut(use.TimeOutDate, use.mIsPlaying);

    /// <summary>Call when the model has been shown or hidden.</summary>
    internal void UpdateVisibility() => FX?.SetBearerHidden(use.mModelParent!.IsHidden);

    private protected override void OnRotated(ParticleInstance instance)
    {
        use.IsTurned = true;
        use.mFixedEulerAngle = instance.Rotate.ToEuler();
    }

    /// <summary>Takes the effect away at once. The model keeps the handle until <c>ModelData.RemoveStaticFx</c>, which does both.</summary>
    public void Clear() => ReleaseInstance();

    /// <inheritdoc cref="Clear"/>
    public void Dispose()
    {
        Clear();
        use = new();
    }

    void IPooledObjSupporter.Reset() => Dispose();
}
