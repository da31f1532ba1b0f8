using System.Numerics;
using Client.Core;
using Client.Instances;
using Client.Render;
using EbonEngine;
using Scripting;

namespace Client.Fx;

/// <summary>
/// One playing effect. It holds a real effect object, or a placeholder while its template loads or when the particle budget
/// is used up. <see cref="FxManager"/> creates instances and takes them back; attached and scene effects drive them.
/// </summary>
sealed class ParticleInstance : Instance
{
    static int hashIndex;

    readonly EffectParts parts = new();
    EffectBody? body;
    LuaFunction? mSucCallBack;
    FxHideStrategy mHideEffectStrategy = FxHideStrategy.NotHide;
    int mPsKey = -1;
    int mLayer = CommonConst.EffectLayer;
    float? mMaxLifeTime;
    float mPlaySpeed = 1;
    bool mPlaying, mIsHide, mForceLoop;
    bool mObjectCanCache = true;
    /// <summary>How it was last hidden, so that showing undoes it even when the hiding method has changed since.</summary>
    bool partsAreOff, objectIsOff;
    /// <summary>The owner has set an absolute local scale, which overrides the template's.</summary>
    bool scaleIsFixed;
    /// <summary>The owner has turned its particle systems or switched their emission.</summary>
    bool systemsAreChanged;

    /// <summary>Serial number of this use: an instance that is rented again has another.</summary>
    public int PSKey => mPsKey >= 0 ? mPsKey : mPsKey = ++hashIndex;
    public string PSName { get; set; } = "";
    public string PSPoolName { get; set; } = "";
    public bool IsUsingFakeObject { get; set; }
    /// <summary>The object is final: the real one, or a placeholder given because the particle budget is used up.</summary>
    public bool IsCreateComplete { get; set; }
    /// <summary>The template that it waits for did not load. A later request for the effect may still bring it.</summary>
    public bool LoadFailed { get; set; }
    public bool IsUIEffect { get; set; }
    /// <summary>The object came from a pool, with the hide strategy already applied.</summary>
    public bool ReUseFromPool { get; set; }
    /// <summary>Animated effects hide by disabling their components, which is cheaper than deactivating the object.</summary>
    public bool OptimizeAnimationActive { get; set; } = true;
    public int ActiveParticleSystemCnt => parts.Systems.Count;
    /// <summary>The particle systems that <see cref="LiveEffects"/> counts for it at present.</summary>
    public int CountedSystems { get; set; }

    /// <summary>Seconds, at the play speed when it was first read; 0 for a placeholder.</summary>
    public float LifeTime => mMaxLifeTime ??= parts.MeasureLifeTime(PSName) / (mPlaySpeed != 0 ? mPlaySpeed : 1);

    public bool IsInstanceObjValid() => !Empty();
    public bool IsHide() => mIsHide;
    /// <summary>A play-once effect in this state would never reach its time-out.</summary>
    public bool IsLost => LoadFailed || Empty();
    bool HasRealObject => !IsUsingFakeObject && !Empty();

    public void SetObjectCanBeCache(bool flag) => mObjectCanCache = flag;
    public bool ObjectCanBeCache() => mObjectCanCache;
    public void SetHideAdvanceEffect(FxHideStrategy strategy) => mHideEffectStrategy = strategy;
    public FxHideStrategy GetHideAdvanceEffect() => mHideEffectStrategy;
    public void SetForceLoop(bool loop) => mForceLoop = loop;

    // The object

    public override void Cast(GameObject? go, bool destroyOldObject)
    {
        base.Cast(go, destroyOldObject);
        if (go != null && !ReUseFromPool) ApplyHideStrategy(go, mHideEffectStrategy);
        Follow(go);
        if (go == null || !IsUIEffect || IsUsingFakeObject) return;
        OptimizeAnimationActive = false;
        MyFxSetActive(false);
    }

    public override GameObject? UnCast()
    {
        IsUsingFakeObject = false;
        Follow(null);
        return base.UnCast();
    }

    void Follow(GameObject? go)
    {
        body?.User = null;
        body = go == null ? null : EffectBody.Of(go);
        body?.User = this;
        parts.Gather(go);
        mMaxLifeTime = null;
        partsAreOff = false;
        objectIsOff = false;
        UpdateBudget();
    }

    /// <summary>Swaps the placeholder for the real object, once the template is ready.</summary>
    public void LoadResourceComplete(ParticleInstance instance)
    {
        if (!IsUsingFakeObject || Empty()) return;
        var manager = FxManager.Instance;
        var arrived = manager.GetGameObjectFromPool(PSPoolName);
        ReUseFromPool = arrived != null;
        arrived ??= manager.CloneFromTemplate(PSName);
        LoadFailed = arrived == null;
        if (arrived == null)
        {
            JLog.LogError("Error:Load effect failed! name: {0}", PSName);
            return;
        }
        Hierarchy.SetLayer(arrived, mLayer);
        manager.AddFakeGameObjectToPool(ReplaceInstanceObject(arrived));
        if (!scaleIsFixed) Scale *= body!.OriginScale;
        manager.AddActiveParticleCount(PSName, this);
        IsCreateComplete = true;
    }

    /// <summary>The effect has copied one of its own parts: the copy plays like the rest.</summary>
    public void OnPartsAdded()
    {
        // The copy has inherited the changes, and nothing could undo them for the next user.
        if (systemsAreChanged) mObjectCanCache = false;
        parts.Gather(InstanceObject);
        UpdateBudget();
        if (mPlaying) ApplyPlaySettings();
        if (partsAreOff) parts.Switch(false);
    }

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

    // Playing

    public void Play(bool restart)
    {
        if (!HasRealObject) return;
        MyFxSetActive(true);
        SetActive(true);
        parts.Play(restart);
        ApplyPlaySettings();
        mPlaying = true;
    }

    void ApplyPlaySettings()
    {
        parts.SetSpeed(mPlaySpeed);
        if (!mForceLoop) return;
        foreach (var system in parts.Systems) system.Loop = true;
    }

    public void Stop()
    {
        MyFxSetActive(false);
        mPlaying = false;
    }

    public void Pause()
    {
        foreach (var system in parts.Systems) system.OrNull()?.Pause(withChildren: false);
    }

    public void Resume()
    {
        foreach (var system in parts.Systems) system.OrNull()?.Play(withChildren: false);
    }

    public void EnableEmission(bool flag)
    {
        foreach (var system in parts.Systems) system.OrNull()?.Emitting = flag;
        systemsAreChanged = true;
    }

    public void SetHideObject(bool hide) => MyFxSetActive(!hide);

    void MyFxSetActive(bool active)
    {
        if (Empty()) return;
        mIsHide = !active;
        bool byParts = OptimizeAnimationActive && parts.IsAnimated;
        if (!byParts || active && objectIsOff)
        {
            objectIsOff = !active;
            SetActive(active);
            parts.SwitchAnimations(active);
        }
        if (byParts || active && partsAreOff)
        {
            partsAreOff = !active;
            parts.Switch(active);
        }
    }

    public void SetPlaySpeed(float speed)
    {
        if (!(Math.Abs(speed - mPlaySpeed) > float.Epsilon)) return;
        mPlaySpeed = speed;
        if (mPlaying && HasRealObject) parts.SetSpeed(speed);
    }

    // Appearance

    public void FixLocalScale(float scale)
    {
        Scale = new(scale);
        scaleIsFixed = true;
    }

    /// <summary>Multiplies the particles' start sizes. A scaled object is not pooled.</summary>
    public void SetScale(float scale)
    {
        if (scale is >= 0.9999f and <= 1.00001f) return;
        foreach (var system in parts.Systems) system.StartSize *= scale;
        mObjectCanCache = false;
    }

    public void SetLocalScaleForAllChild(Vector3 scale)
    {
        if (GetTransform() is not { } root) return;
        Multiply(root);
        mObjectCanCache = false;

        void Multiply(Transform part)
        {
            part.LocalScale *= scale;
            foreach (var child in part.Children)
                if (child.GameObject.Active) Multiply(child);
        }
    }

    public override void SetLayer(int layer)
    {
        mLayer = layer;
        if (GetLayer() != layer) Hierarchy.SetLayer(InstanceObject, layer);
    }

    public void LookAtTarget(Vector3 worldPosTarget, bool onlyParent)
    {
        GetTransform()?.LookAt(worldPosTarget);
        if (onlyParent) return;
        foreach (var system in parts.Systems) system.OrNull()?.Transform.LookAt(worldPosTarget);
        systemsAreChanged = true;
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
            line.Enabled = !partsAreOff;
            parts.Lines.Add(line);
            parts.Renderers.Add(line);
            parts.Lightning.OrNull()?.FindLines();
        }
        if (parts.Lightning == null)
        {
            parts.Lightning = InstanceObject!.Add<ChainLightingFx>();
            parts.Lightning.Enabled = !partsAreOff;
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

    // The success callback

    public void RegisterLuaSucCB(LuaFunction? cb)
    {
        mSucCallBack?.Dispose();
        mSucCallBack = cb;
    }

    /// <summary>The callback may release this instance and rent it again.</summary>
    public void CallLuaSucCallBack()
    {
        if (IsUIEffect) mIsHide = false;
        using var callback = mSucCallBack;
        mSucCallBack = null;
        callback?.Call();
    }

    // Release

    public void DestroyOrCacheObject()
    {
        Stop();
        FxManager.Instance.DestroyParticleInstance(this);
    }

    public void SafeDestroyOrCacheObject()
    {
        if (!Empty()) DestroyOrCacheObject();
    }

    public override void Dispose() => SafeDestroyOrCacheObject();

    public override void Reset()
    {
        SafeDestroyOrCacheObject();
        Follow(null);
        base.Reset();
        RegisterLuaSucCB(null);
        mHideEffectStrategy = FxHideStrategy.NotHide;
        mPsKey = -1;
        mLayer = CommonConst.EffectLayer;
        mPlaySpeed = 1;
        mPlaying = mIsHide = mForceLoop = scaleIsFixed = systemsAreChanged = false;
        mObjectCanCache = OptimizeAnimationActive = true;
        PSName = PSPoolName = "";
        IsUsingFakeObject = IsCreateComplete = LoadFailed = IsUIEffect = ReUseFromPool = false;
    }
}
