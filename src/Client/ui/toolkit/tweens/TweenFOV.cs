using EbonEngine;

namespace Client.Toolkit;

/// <summary>Tweens a camera's field of view, in degrees. The camera must be on the same object, which otherwise gets a new one.</summary>
[Requires<Camera>]
public sealed partial class TweenFOV() : ValueTween<float>(45)
{
    Camera? mCam;

    public Camera cachedCamera => mCam ??= GameObject.Get<Camera>()!;
    public override float value { get => cachedCamera.FieldOfView; set => cachedCamera.FieldOfView = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = from * (1 - factor) + to * factor;

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="target">The camera's object.</param>
    /// <param name="duration">Seconds.</param>
    /// <param name="to">Degrees.</param>
    public static TweenFOV? Begin(GameObject? target, float duration, float to) =>
        RunTo(Begin<TweenFOV>(target, duration), to);
}
