using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Tweens the position. For an anchored widget it adjusts the anchor offsets, so that the widget stays where it was moved.</summary>
public sealed partial class TweenPosition() : ValueTween<Vector3>(Vector3.Zero)
{
    [Stored] public bool worldSpace;

    UIRect? mRect;

    public override Vector3 value
    {
        get => worldSpace ? Transform.Position : Transform.LocalPosition;
        set
        {
            if (worldSpace) Transform.Position = value;
            else if ((mRect ??= GameObject.Get<UIRect>()) is { isAnchored: true } rect)
            {
                var distance = value - Transform.LocalPosition;
                PentoMath.MoveRect(rect, distance.X, distance.Y);
            }
            else Transform.LocalPosition = value;
        }
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = from * (1 - factor) + to * factor;

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="duration">Seconds.</param>
    /// <param name="pos">Relative to the parent.</param>
    public static TweenPosition? Begin(GameObject? target, float duration, Vector3 pos) => Begin(target, duration, pos, false);
    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="duration">Seconds.</param>
    /// <param name="worldSpace">Whether the position is in the world, or relative to the parent.</param>
    public static TweenPosition? Begin(GameObject? target, float duration, Vector3 pos, bool worldSpace)
    {
        if (Begin<TweenPosition>(target, duration) is not { } tween) return null;
        tween.worldSpace = worldSpace;
        return RunTo(tween, pos);
    }
}
