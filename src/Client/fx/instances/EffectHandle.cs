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

    /// <summary>A placeholder until the success callback, and for good when there are too many particles.</summary>
    public GameObject? GetGameobject() => FX?.InstanceObject;

    /// <summary>Turns it further. Scripts turn an effect as if the root of its source were not rotated.</summary>
    /// <param name="angle">Degrees.</param>
    /// <param name="relativeTo">About the effect's own axis, or the world's.</param>
    public void SetRotate(Vector3 axis, float angle, Space relativeTo)
    {
        if (FX is not { } instance || instance.Empty()) return;
        var turn = Angles.About(axis, angle);
        instance.Rotate = relativeTo == Space.Own ? instance.Rotate * turn : turn * instance.Rotate;
        OnRotated(instance);
    }

    /// <summary>Turns it further about its own up axis.</summary>
    /// <param name="angle">Degrees.</param>
    public void SetRotateZ(float angle) => SetRotate(Vector3.UnitY, angle, Space.Own);

    /// <summary>Sets its heading in the world.</summary>
    /// <param name="angle">Degrees; 0 looks along z.</param>
    public void SetAbsoluteZ(float angle)
    {
        if (FX is not { } instance || instance.Empty()) return;
        instance.Rotate = Angles.FromEuler(new(0, angle, 0));
        OnRotated(instance);
    }

    /// <summary>Points its z axis at a point in the world.</summary>
    /// <param name="onlyParent">With false, each of its particle systems turns there too.</param>
    public void LookAtTarget(Vector3 worldPosTarget, bool onlyParent)
    {
        if (FX is not { } instance || instance.Empty()) return;
        instance.LookAtTarget(worldPosTarget, onlyParent);
        OnRotated(instance);
    }

    private protected virtual void OnRotated(ParticleInstance instance) { }

    /// <summary>
    /// Draws lightning from the effect to a point in the world, renewed in each frame. Only after the success callback. Without further
    /// arguments it looks as in the effect's source, or is thin and blue.
    /// </summary>
    public void SetLightningEffect(Vector3 dstPos) => SetLightningEffect(dstPos, default(Color), 0, 0, 0, 0);

    /// <summary>As with the point alone.</summary>
    /// <param name="width">World units.</param>
    /// <param name="segmentFac">Corners per unit, such as 5. With 0 the look stays as it was.</param>
    /// <param name="noiseFac">How far a corner strays, in units.</param>
    public void SetLightningEffect(Vector3 dstPos, Color clr, float width, float segmentFac, float noiseFac) =>
        SetLightningEffect(dstPos, clr, width, width, segmentFac, noiseFac);

    /// <inheritdoc cref="SetLightningEffect(Vector3, Color, float, float, float)"/>
    public void SetLightningEffect(Vector3 dstPos, Color clr, float startWidth, float endWidth, float segmentFac, float noiseFac) =>
        FX?.SetLightningEffect(dstPos, null, Vector3.Zero, clr, startWidth, endWidth, segmentFac, noiseFac);

    /// <summary>As with a point, to an object that may move. When that is destroyed, the end stays where it was.</summary>
    /// <param name="offset">From the object, along the world's axes.</param>
    public void SetLightningEffect(Transform? targetTra, Vector3 offset) => SetLightningEffect(targetTra, offset, default, 0, 0, 0, 0);

    /// <summary>As with a point, to an object that may move. When that is destroyed, the end stays where it was.</summary>
    /// <param name="offset">From the object, along the world's axes.</param>
    /// <param name="width">World units.</param>
    /// <param name="segmentFac">Corners per unit, such as 5. With 0 the look stays as it was.</param>
    /// <param name="noiseFac">How far a corner strays, in units.</param>
    public void SetLightningEffect(Transform? targetTra, Vector3 offset, Color clr, float width, float segmentFac, float noiseFac) =>
        SetLightningEffect(targetTra, offset, clr, width, width, segmentFac, noiseFac);

    /// <inheritdoc cref="SetLightningEffect(Transform, Vector3, Color, float, float, float)"/>
    public void SetLightningEffect(Transform? targetTra, Vector3 offset, Color clr, float startWidth, float endWidth, float segmentFac, float noiseFac) =>
        FX?.SetLightningEffect(Vector3.Zero, targetTra, offset, clr, startWidth, endWidth, segmentFac, noiseFac);

    /// <summary>
    /// Lets the air shimmer where children of the effect are, with <c>ImageEffectManager.MaskScreenDistortionEffect</c>. Only after the success
    /// callback.
    /// </summary>
    /// <param name="nodeName">The name of those children, which lie directly below the root of the effect.</param>
    public void SetMaskDistortionEffect(string nodeName, float timeFactor, float strength, float delayTime, float duration, bool useAlphaMask,
        string? noiseTexture, float maskDownSample, float mainDownSample) =>
        FX?.SetMaskDistortionEffect(nodeName, timeFactor, strength, delayTime, duration, useAlphaMask, noiseTexture, maskDownSample, mainDownSample);

    /// <summary>While hidden, it goes on unseen and ends in time. When it is shown before that, it plays from its beginning.</summary>
    public void SetHideObject(bool hide) => FX?.SetHideObject(hide);
    /// <summary>Includes all objects of the effect.</summary>
    public void SetLayer(int layer) => FX?.SetLayer(layer);

    /// <summary>Sets the scale of the object, and multiplies the size of its particles by it, again at each call.</summary>
    public void SetScale(float scale)
    {
        FX?.FixLocalScale(scale);
        FX?.SetScale(scale);
    }

    /// <summary>Multiplies the scale of the object and of each one below it, so that the lower ones grow several times.</summary>
    public void SetLocalScaleForAllChild(Vector3 scale) => FX?.SetLocalScaleForAllChild(scale);
    /// <summary>With false it gives off no more particles; those in the air live on.</summary>
    public void EnableEmission(bool flag) => FX?.EnableEmission(flag);
    /// <summary>Stops its particles. Its animations and its life time go on. In the success callback it is too early.</summary>
    public void Pause() => FX?.Pause();
    public void Resume() => FX?.Resume();
    /// <param name="speed">1 is normal.</param>
    public void SetPlaySpeed(float speed)
    {
        if (FX is not { } instance) return;
        float before = instance.LifeSpeed;
        instance.SetPlaySpeed(speed);
        TimeOutDate = Time.Now + (TimeOutDate - Time.Now) * before / instance.LifeSpeed;
    }

    /// <summary>When an effect that plays once ends. It has a meaning from its first frame on.</summary>
    private protected abstract ref float TimeOutDate { get; }
    /// <summary>With true, as at first, an animated effect is hidden by its components alone, which is faster.</summary>
    public void SetOptimizeAnimationActive(bool flag) => FX?.OptimizeAnimationActive = flag;

    /// <summary>Also true while it loads.</summary>
    public bool IsFxHideByPerformance()
    {
        if (FX is null) JLog.LogWarning("IsFxHideByPerformance: fx instance is null");
        return FX?.IsUsingFakeObject ?? true;
    }

    /// <summary>The hide strategy that it was created with.</summary>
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
