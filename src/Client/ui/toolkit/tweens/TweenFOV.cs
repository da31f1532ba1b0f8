using EbonEngine;

namespace Client.Toolkit;

/// <summary>Tweens a camera's field of view, in degrees.</summary>
[Requires<Camera>]
public sealed partial class TweenFOV() : ValueTween<float>(45)
{
    Camera? mCam;

    public Camera cachedCamera => mCam ??= GameObject.Get<Camera>()!;
    public override float value { get => cachedCamera.FieldOfView; set => cachedCamera.FieldOfView = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = from * (1 - factor) + to * factor;

    public static TweenFOV? Begin(GameObject? target, float duration, float to) =>
        RunTo(Begin<TweenFOV>(target, duration), to);
}
