using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Fx;

/// <summary>
/// What scripts can do with a playing effect, attached or in the scene. Without an instance or its object every operation
/// does nothing.
/// </summary>
public abstract class EffectHandle
{
    static int lastId;
    readonly int id = ++lastId;

    internal ParticleInstance? FX { get; private protected set; }

    /// <summary>Unique, because pools use it as the key.</summary>
    public sealed override int GetHashCode() => id;

    /// <summary>The placeholder, until the success callback has run.</summary>
    public GameObject? GetGameobject() => FX?.InstanceObject;

    /// <summary>Scripts turn an effect as if the root of its source were not rotated.</summary>
    public void SetRotate(Vector3 axis, float angle, Space relativeTo)
    {
        if (FX is not { } instance || instance.Empty()) return;
        var turn = Angles.About(axis, angle);
        instance.Rotate = relativeTo == Space.Own ? instance.Rotate * turn : turn * instance.Rotate;
        OnRotated(instance);
    }

    /// <summary>Turns it about its own up axis.</summary>
    public void SetRotateZ(float angle) => SetRotate(Vector3.UnitY, angle, Space.Own);

    /// <summary>Sets its heading in the world.</summary>
    public void SetAbsoluteZ(float angle)
    {
        if (FX is not { } instance || instance.Empty()) return;
        instance.Rotate = Angles.FromEuler(new(0, angle, 0));
        OnRotated(instance);
    }

    public void LookAtTarget(Vector3 worldPosTarget, bool onlyParent)
    {
        if (FX is not { } instance || instance.Empty()) return;
        instance.LookAtTarget(worldPosTarget, onlyParent);
        OnRotated(instance);
    }

    private protected virtual void OnRotated(ParticleInstance instance) { }

    public void SetLightningEffect(Vector3 dstPos) => SetLightningEffect(dstPos, default(Color), 0, 0, 0, 0);

    public void SetLightningEffect(Vector3 dstPos, Color clr, float width, float segmentFac, float noiseFac) =>
        SetLightningEffect(dstPos, clr, width, width, segmentFac, noiseFac);

    public void SetLightningEffect(Vector3 dstPos, Color clr, float startWidth, float endWidth, float segmentFac, float noiseFac) =>
        FX?.SetLightningEffect(dstPos, null, Vector3.Zero, clr, startWidth, endWidth, segmentFac, noiseFac);

    public void SetLightningEffect(Transform? targetTra, Vector3 offset) => SetLightningEffect(targetTra, offset, default, 0, 0, 0, 0);

    public void SetLightningEffect(Transform? targetTra, Vector3 offset, Color clr, float width, float segmentFac, float noiseFac) =>
        SetLightningEffect(targetTra, offset, clr, width, width, segmentFac, noiseFac);

    public void SetLightningEffect(Transform? targetTra, Vector3 offset, Color clr, float startWidth, float endWidth, float segmentFac, float noiseFac) =>
        FX?.SetLightningEffect(Vector3.Zero, targetTra, offset, clr, startWidth, endWidth, segmentFac, noiseFac);

    public void SetMaskDistortionEffect(string nodeName, float timeFactor, float strength, float delayTime, float duration, bool useAlphaMask,
        string? noiseTexture, float maskDownSample, float mainDownSample) =>
        FX?.SetMaskDistortionEffect(nodeName, timeFactor, strength, delayTime, duration, useAlphaMask, noiseTexture, maskDownSample, mainDownSample);

    public void SetHideObject(bool hide) => FX?.SetHideObject(hide);
    public void SetLayer(int layer) => FX?.SetLayer(layer);

    /// <summary>Scales the object and the size of its particles.</summary>
    public void SetScale(float scale)
    {
        FX?.FixLocalScale(scale);
        FX?.SetScale(scale);
    }

    public void SetLocalScaleForAllChild(Vector3 scale) => FX?.SetLocalScaleForAllChild(scale);
    public void EnableEmission(bool flag) => FX?.EnableEmission(flag);
    public void Pause() => FX?.Pause();
    public void Resume() => FX?.Resume();
    public void SetPlaySpeed(float speed) => FX?.SetPlaySpeed(speed);
    public void SetOptimizeAnimationActive(bool flag) => FX?.OptimizeAnimationActive = flag;

    /// <summary>True when the effect has only a placeholder.</summary>
    public bool IsFxHideByPerformance()
    {
        if (FX is null) JLog.LogWarning("IsFxHideByPerformance: fx instance is null");
        return FX?.IsUsingFakeObject ?? true;
    }

    public FxHideStrategy GetHideAdvanceEffect()
    {
        if (FX is null) JLog.LogWarning("GetHideAdvanceEffect: fx instance is null");
        return FX?.GetHideAdvanceEffect() ?? FxHideStrategy.NotHide;
    }

    private protected void ReleaseInstance()
    {
        var released = FX;
        FX = null;
        released?.DestroyOrCacheObject();
    }

    /// <summary>False when the callback has cleared this effect, which may already have been reused.</summary>
    private protected bool CallLuaSucCallBack()
    {
        var lease = new InstanceLease(FX!);
        FX!.CallLuaSucCallBack();
        return lease.Instance is { } instance && instance.IsInstanceObjValid();
    }

    /// <summary>Also true for an effect that has no instance, has lost its object or did not load.</summary>
    private protected bool HasTimedOut(float timeOutDate, bool playing) => FX is null || FX.IsLost || playing && Time.Now > timeOutDate;
}
