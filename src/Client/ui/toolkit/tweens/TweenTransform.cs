using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Tweens position, rotation and scale between two transforms, both of which may move meanwhile.</summary>
public sealed partial class TweenTransform : UITweener
{
    /// <summary>Defaults to the pose at the start of the tween.</summary>
    [Stored] public Transform? from;
    /// <summary>The object takes over its local scale, so a card from a hand that is scaled to 0.8 keeps that size in its slot.</summary>
    [Stored] public Transform? to;
    /// <summary>
    /// Makes the object a child of <see cref="to"/> at the end. The Begin functions keep it. Widgets stay in their old panel: for a list to clip
    /// them too, give them a higher depth than the cell's and call <c>item:Broadcast("ParentHasChanged")</c> in
    /// <see cref="UITweener.onFinishedCallBack"/>.
    /// </summary>
    [Stored] public bool parentWhenFinished;

    (Vector3 Position, Quaternion Rotation, Vector3 Scale)? start;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (to == null) return;
        start ??= (Transform.Position, Transform.Rotation, Transform.LocalScale);
        var (position, rotation, scale) = from != null ? (from.Position, from.Rotation, from.LocalScale) : start.Value;
        Transform.Position = position * (1 - factor) + to.Position * factor;
        Transform.LocalScale = scale * (1 - factor) + to.LocalScale * factor;
        Transform.Rotation = Quaternion.Slerp(rotation, to.Rotation, factor);
        if (parentWhenFinished && isFinished) Transform.SetParent(to);
    }

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="duration">Seconds.</param>
    public static TweenTransform? Begin(GameObject? target, float duration, Transform? to) => Begin(target, duration, null, to);
    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="duration">Seconds.</param>
    /// <param name="from">Null for the object's present pose.</param>
    public static TweenTransform? Begin(GameObject? target, float duration, Transform? from, Transform? to)
    {
        if (Begin<TweenTransform>(target, duration) is not { } tween) return null;
        tween.from = from;
        tween.to = to;
        tween.start = null;
        tween.FinishIfInstant();
        return tween;
    }
}
