using System.Numerics;
using Client.Core;
using Client.Instances;
using Client.Render;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.Fx;

/// <summary>
/// One playing effect. It holds a real effect object, or a placeholder while its template loads or when the particle budget
/// is used up. <see cref="FxManager"/> creates instances and takes them back; attached and scene effects drive them.
/// </summary>
sealed class ParticleInstance : Instance
{
    enum ObjectState { Loading, LoadFailed, OverBudget, Real }

    /// <summary>Everything that belongs to one use. A released instance gets a new one, so nothing is left to its next user.</summary>
    struct Use()
    {
        static int hashIndex;

        public readonly int mPsKey = ++hashIndex;
        public string mPSName = "", mPSPoolName = "";
        public FxHideStrategy mHideEffectStrategy = FxHideStrategy.NotHide;
        public LuaFunction? mSucCallBack;
        public ObjectState State;

        public bool mPlaying, mIsHide, BearerIsHidden;
        /// <summary>It had not begun when its bearer was hidden, and waits until that is shown.</summary>
        public bool WaitsForBearer;
        /// <summary>When it began to play, or was shown by a script, which plays it again.</summary>
        public float Begun;
        public bool mOptimizeAnimationActive = true;
        public int mLayer = CommonConst.EffectLayer;
        public float mPlaySpeed = 1;
        public bool ForcesLoop;
        /// <summary>The owner has set an absolute local scale, which overrides the template's.</summary>
        public bool ScaleIsFixed;
        /// <summary>What was set while the template was loading, for the parts of the real object.</summary>
        public float ParticleScale = 1;
        public Vector3 PartScale = Vector3.One;
        public bool EmissionIsOff;
        public Vector3? SystemsTarget;
        /// <summary>The object points at a target, whatever the rotation of its root in the template.</summary>
        public bool PointsAtTarget;
        /// <summary>The owner has turned its particle systems or switched their emission.</summary>
        public bool SystemsAreChanged;
        public bool mObjectCanCache = true;
    }

    readonly EffectParts parts = new();
    EffectBody? body;
    Use use = new();

    /// <summary>Serial number of this use: an instance that is rented again has another.</summary>
    public int PSKey => use.mPsKey;
    public string PSName => use.mPSName;
    public string PSPoolName => use.mPSPoolName;
    public bool IsUsingFakeObject => use.State != ObjectState.Real;
    /// <summary>The object is final: the real one, or a placeholder given because the particle budget was used up.</summary>
    public bool IsCreateComplete => use.State is ObjectState.Real or ObjectState.OverBudget;
    /// <summary>Animated effects hide by disabling their components, which is cheaper than deactivating the object.</summary>
    public bool OptimizeAnimationActive { set => use.mOptimizeAnimationActive = value; }

    /// <summary>Seconds at the present play speed; 0 for a placeholder.</summary>
    public float LifeTime => (parts.LifeTime ??= parts.MeasureLifeTime(PSName)) / LifeSpeed;
    /// <summary>One that stands still ends as if it did not.</summary>
    public float LifeSpeed => use.mPlaySpeed != 0 ? use.mPlaySpeed : 1;

    public bool IsInstanceObjValid() => !Empty();
    /// <summary>A play-once effect in this state would never reach its time-out.</summary>
    public bool IsLost => use.State == ObjectState.LoadFailed || Empty();
    bool HasRealObject => !IsUsingFakeObject && !Empty();
    /// <summary>Also those that are off.</summary>
    public List<Renderer> Renderers => parts.Renderers;

    public bool ObjectCanBeCache() => use.mObjectCanCache;
    public void KeepOutOfPool() => use.mObjectCanCache = false;
    public FxHideStrategy GetHideAdvanceEffect() => use.mHideEffectStrategy;
    public void SetForceLoop(bool loop) => use.ForcesLoop = loop;

    /// <param name="sucCallBack">The instance takes ownership of it.</param>
    public void Begin(string name, string poolName, FxWeight weight, FxHideStrategy strategy, LuaFunction? sucCallBack)
    {
        use.mPSName = name;
        use.mPSPoolName = poolName;
        use.mObjectCanCache = use.mOptimizeAnimationActive = weight != FxWeight.UI;
        use.mHideEffectStrategy = strategy;
        use.mSucCallBack = sucCallBack;
    }

    // The object

    public void TakePlaceholder(GameObject placeholder, bool overBudget)
    {
        use.State = overBudget ? ObjectState.OverBudget : ObjectState.Loading;
        Cast(placeholder, destroyOldObject: false);
    }

    /// <summary>Returns the placeholder that the object replaces.</summary>
    /// <param name="fromPool">The hide strategy has been applied already.</param>
    public GameObject? TakeRealObject(GameObject effect, bool fromPool)
    {
        if (!fromPool) ApplyHideStrategy(effect, use.mHideEffectStrategy);
        use.State = ObjectState.Real;
        var turned = LocalRotate;
        var placeholder = ReplaceInstanceObject(effect);
        if (placeholder is not null) LocalRotate = turned;
        return placeholder;
    }

    public override void Cast(GameObject? go, bool destroyOldObject)
    {
        base.Cast(go, destroyOldObject);
        BindParts(go);
    }

    public override GameObject? UnCast()
    {
        var effect = base.UnCast();
        BindParts(null);
        return effect;
    }

    void BindParts(GameObject? go)
    {
        body?.User = null;
        body = go == null ? null : EffectBody.Of(go);
        body?.User = this;
        parts.Gather(go);
        UpdateBudget();
    }

    /// <summary>Swaps the placeholder for the real object, once the template is ready.</summary>
    public void LoadResourceComplete()
    {
        if (!IsUsingFakeObject || Empty()) return;
        var manager = FxManager.Instance;
        var pooled = manager.GetGameObjectFromPool(PSPoolName);
        if ((pooled ?? manager.CloneFromTemplate(PSName)) is not { } arrived)
        {
            JLog.LogError("Error:Load effect failed! name: {0}", PSName);
            LoadFailed();
            return;
        }
        Hierarchy.SetLayer(arrived, use.mLayer);
        var mark = InstanceObject!.Get<UIDepthHelper>();
        manager.AddFakeGameObjectToPool(TakeRealObject(arrived, fromPool: pooled is not null));
        if (mark is not null) UIDepthHelper.Begin(arrived, mark.isShareMaterial).depth = mark.depth;
        arrived.GetInParents<UIDepthHelper>()?.Add(arrived);
        if (!use.ScaleIsFixed) Scale *= body!.OriginScale;
        manager.AddActiveParticleCount(PSName, this);
        SetScale(use.ParticleScale);
        if (use.PartScale != Vector3.One) SetLocalScaleForAllChild(use.PartScale);
        if (use.EmissionIsOff) EnableEmission(false);
        if (use.SystemsTarget is not { } target) return;
        var turned = LocalRotate;
        LookAtTarget(target, onlyParent: false);
        LocalRotate = turned;   // the object itself keeps the placeholder's rotation
    }

    /// <summary>A later request for the effect may still bring its template.</summary>
    public void LoadFailed()
    {
        use.State = ObjectState.LoadFailed;
        UpdateBudget();
    }

    /// <summary>The effect has copied one of its own parts: the copy plays like the rest.</summary>
    public void OnPartsAdded()
    {
        // The copy has inherited the changes, and nothing could undo them for the next user.
        if (use.SystemsAreChanged) use.mObjectCanCache = false;
        bool areOff = parts.AreOff;
        parts.Gather(InstanceObject);
        UpdateBudget();
        if (use.mPlaying) ApplyPlaySettings();
        if (areOff) parts.Switch(false);
    }

    // The particle budget

    public int ActiveParticleSystemCnt => parts.Systems.Count;
    /// <summary>What <see cref="LiveEffects"/> counts for it at present.</summary>
    public int CountedSystems { get; set; }

    /// <summary>From its creation until it is hidden or ends. While it loads it has no particle systems, but counts as waiting.</summary>
    public bool UsesBudget => InstanceObject is { } go && !IsConcealed && (!use.mPlaying || go.ActiveInHierarchy);
    public bool IsLoading => use.State == ObjectState.Loading;

    public void UpdateBudget() => FxManager.GetInstance(0)?.Live.Recount(this);

    // Quality levels

    public static void ApplyHideStrategy(GameObject effect, FxHideStrategy strategy)
    {
        if (strategy == FxHideStrategy.HideHighLevel) HideHighLevelEffect(effect);
        if (strategy == FxHideStrategy.HideMiddleLevel) HideMiddelLevelEffect(effect);
    }

    public static void HideHighLevelEffect(GameObject effect) => Deactivate(effect, FxManager.Instance.HighLevelEffectPostFixName);

    public static void HideMiddelLevelEffect(GameObject effect)
    {
        HideHighLevelEffect(effect);
        Deactivate(effect, FxManager.Instance.MidLevelEffectPostFixName);
    }

    static void Deactivate(GameObject part, string suffix)
    {
        foreach (var child in part.Transform.Children)
            if (child.GameObject.Active) Deactivate(child.GameObject, suffix);
        if (part.Name.EndsWith(suffix, StringComparison.Ordinal)) part.Active = false;
    }

    public static void DisableAllAnimation(GameObject effect)
    {
        foreach (var animation in effect.GetAllInChildren<Animation>(includeInactive: true))
        {
            animation.Stop();
            animation.Enabled = false;
        }
    }

    // Visibility

    bool IsConcealed => use.mIsHide || use.BearerIsHidden;
    /// <summary>False for one that waits to be shown. Once it has begun, it goes on unseen.</summary>
    public bool MayBegin => !use.mIsHide && !use.WaitsForBearer;

    public void SetHideObject(bool hide)
    {
        if (use.mIsHide && !hide) use.Begun = Time.Now;
        use.mIsHide = hide;
        MyFxSetActive();
    }

    /// <param name="isNew">An effect that a hidden model gets begins unseen.</param>
    public void SetBearerHidden(bool hidden, bool isNew = false)
    {
        if (use.BearerIsHidden == hidden) return;
        use.BearerIsHidden = hidden;
        use.WaitsForBearer = hidden && !isNew && !use.mPlaying;
        MyFxSetActive();
        if (use.mPlaying && !IsConcealed) parts.Advance(Time.Now - use.Begun);
    }

    /// <summary>The only place that shows and hides the object: it is seen while it plays and neither a script nor its bearer hides it.</summary>
    void MyFxSetActive()
    {
        if (Empty()) return;
        bool seen = use.mPlaying && !IsConcealed;
        bool partsAreOff = use.mPlaying && !seen && use.mOptimizeAnimationActive && parts.IsAnimated;
        if (partsAreOff != parts.AreOff) parts.Switch(!partsAreOff);
        SetActive(seen || partsAreOff);
        if (!partsAreOff) parts.SwitchAnimations(seen);
        UpdateBudget();
    }

    // Playing

    /// <summary>Does nothing with a placeholder.</summary>
    public void Play(bool restart)
    {
        if (!HasRealObject) return;
        use.mPlaying = true;
        use.Begun = Time.Now;
        MyFxSetActive();
        parts.Play(restart);
        ApplyPlaySettings();
    }

    void ApplyPlaySettings()
    {
        parts.SetSpeed(use.mPlaySpeed);
        if (!use.ForcesLoop) return;
        foreach (var system in parts.Systems) system.Loop = true;
    }

    public void Pause()
    {
        foreach (var system in parts.Systems) system.OrNull()?.Pause(withChildren: false);
    }

    public void Resume()
    {
        foreach (var system in parts.Systems)
            if (system != null && !system.Playing) system.Play(withChildren: false); // one that plays would repeat its bursts
    }

    public void EnableEmission(bool flag)
    {
        use.EmissionIsOff = !flag;
        foreach (var system in parts.Systems) system.OrNull()?.Emitting = flag;
        use.SystemsAreChanged = true;
    }

    public void SetPlaySpeed(float speed)
    {
        if (!(Math.Abs(speed - use.mPlaySpeed) > float.Epsilon)) return;
        use.mPlaySpeed = speed;
        if (use.mPlaying && HasRealObject) parts.SetSpeed(speed);
    }

    // Appearance

    /// <summary>The rotation that its owner and scripts give it. That of the root in the template is applied first, and does not show here.</summary>
    public override Quaternion Rotate
    {
        get => base.Rotate * Quaternion.Inverse(RootRotation);
        set => base.Rotate = value * RootRotation;
    }

    public override Quaternion LocalRotate
    {
        get => base.LocalRotate * Quaternion.Inverse(RootRotation);
        set => base.LocalRotate = value * RootRotation;
    }

    Quaternion RootRotation => use.PointsAtTarget || body is null ? Quaternion.Identity : body.OriginRotation;

    public bool ScaleIsFixed => use.ScaleIsFixed;

    public void FixLocalScale(float scale)
    {
        Scale = new(scale);
        use.ScaleIsFixed = true;
    }

    /// <summary>Multiplies the particles' start sizes. A scaled object is not pooled.</summary>
    public void SetScale(float scale)
    {
        if (scale is >= 0.9999f and <= 1.00001f) return;
        if (!IsCreateComplete)
        {
            use.ParticleScale *= scale;
            return;
        }
        foreach (var system in parts.Systems) system.StartSize *= scale;
        use.mObjectCanCache = false;
    }

    public void SetLocalScaleForAllChild(Vector3 scale)
    {
        if (!IsCreateComplete)
        {
            use.PartScale *= scale;
            return;
        }
        if (GetTransform() is not { } root) return;
        Multiply(root);
        use.mObjectCanCache = false;

        void Multiply(Transform part)
        {
            part.LocalScale *= scale;
            foreach (var child in part.Children)
                if (child.GameObject.Active) Multiply(child);
        }
    }

    public override void SetLayer(int layer)
    {
        use.mLayer = layer;
        if (GetLayer() != layer) Hierarchy.SetLayer(InstanceObject, layer);
    }

    public void LookAtTarget(Vector3 worldPosTarget, bool onlyParent)
    {
        use.PointsAtTarget = true;
        GetTransform()?.LookAt(worldPosTarget);
        if (onlyParent) return;
        use.SystemsTarget = worldPosTarget;
        foreach (var system in parts.Systems) system.OrNull()?.Transform.LookAt(worldPosTarget);
        use.SystemsAreChanged = true;
    }

    /// <summary>A segment factor of 0 sets the target alone.</summary>
    public void SetLightningEffect(Vector3 dstPos, Transform? targetTra, Vector3 offset, Color clr, float startWidth, float endWidth,
        float segmentFac, float noiseFac)
    {
        if (!IsCreateComplete || !HasRealObject) return;
        if (parts.Lines.Count == 0)
        {
            var line = InstanceObject!.Add<LineRenderer>();
            line.SharedMaterial = FxManager.Instance.BoltMaterial;
            line.Enabled = !parts.AreOff;
            parts.Lines.Add(line);
            parts.Renderers.Add(line);
            parts.Lightning.OrNull()?.FindLines();
        }
        if (parts.Lightning == null)
        {
            parts.Lightning = InstanceObject!.Add<ChainLightingFx>();
            parts.Lightning.Enabled = !parts.AreOff;
        }
        parts.Lightning.SetChainTarget(dstPos, targetTra, offset);
        if (segmentFac > 0) parts.Lightning.SetChainArg(clr, startWidth, endWidth, segmentFac, noiseFac);
    }

    /// <summary>The direct children of that name become the mask of a screen distortion.</summary>
    public void SetMaskDistortionEffect(string nodeName, float timeFactor, float strength, float delayTime, float duration, bool useAlphaMask,
        string? noiseTexture, float maskDownSample, float mainDownSample)
    {
        if (!IsCreateComplete || !HasRealObject) return;
        bool found = false;
        foreach (var child in GetTransform()!.Children)
        {
            if (child.Name != nodeName) continue;
            child.GameObject.Layer = MaskScreenDistortionEffect.SPECIALlAYER;
            found = true;
        }
        if (!found) return;
        ImageEffectManager.MaskScreenDistortionEffect(true, timeFactor, strength, delayTime, duration, useAlphaMask, noiseTexture,
            maskDownSample, mainDownSample);
    }

    /// <summary>The callback may release this instance and rent it again.</summary>
    public void CallLuaSucCallBack()
    {
        using var callback = use.mSucCallBack;
        use.mSucCallBack = null;
        callback?.Call();
    }

    // Release

    public void DestroyOrCacheObject() => FxManager.Instance.DestroyParticleInstance(this);

    public override void Dispose()
    {
        if (!Empty()) DestroyOrCacheObject();
    }

    public override void Reset()
    {
        Dispose();
        BindParts(null);
        base.Reset();
        use.mSucCallBack?.Dispose();
        use = new();
    }
}
