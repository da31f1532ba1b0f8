using EbonEngine;

namespace Client.Toolkit;

/// <summary>Narrows and widens what a camera sees, in degrees.</summary>
[Requires<Camera>]
public sealed partial class TweenFOV : UITweener
{
    [Stored] public float from = 45, to = 45;

    Camera? mCam;

    public Camera cachedCamera => mCam ??= GameObject.Get<Camera>()!;
    public float value { get => cachedCamera.FieldOfView; set => cachedCamera.FieldOfView = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = from * (1 - factor) + to * factor;

    public static TweenFOV? Begin(GameObject? target, float duration, float to)
    {
        if (Begin<TweenFOV>(target, duration) is not { } tween) return null;
        (tween.from, tween.to) = (tween.value, to);
        tween.FinishIfInstant();
        return tween;
    }

    public override void SetStartToCurrentValue() => from = value;
    public override void SetEndToCurrentValue() => to = value;
    public void SetCurrentValueToStart() => value = from;
    public void SetCurrentValueToEnd() => value = to;
}
