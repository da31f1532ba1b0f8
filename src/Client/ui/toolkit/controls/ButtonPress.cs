using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The press of a button or a link, from the touch until the widget is at rest again. The widget shrinks, springs back on release, and
/// clicks when it is at rest. The next press fires that click at once. A drag cancels it, and so does a release elsewhere or hiding the object.
/// </summary>
/// <remarks>Added to an object when it is first pressed.</remarks>
sealed partial class ButtonPress : ScriptBehaviour
{
    internal const float PressSeconds = 0.1f, ReleaseSeconds = 0.2f;

    static readonly Vector3 from = Vector3.One, to = new(0.9f, 0.9f, 1);

    /// <summary>The release animation: from the pressed scale, with overshoot, back to rest.</summary>
    static readonly Curve animationCurve = new(
        new CurveKey(0, 0, -1.606284f, -1.606284f), new CurveKey(0.4998975f, -0.9955795f, -1.960803f, -1.960803f),
        new CurveKey(0.5030023f, -0.9954962f, 3.801933f, 3.801933f), new CurveKey(1, 1, 4.453877f, 4.453877f));

    /// <summary>The tween of the current press; null at rest, and for a widget that does not move.</summary>
    [Stored] TweenScale? spring;
    /// <summary>What the release will lead to, and the click that is due when the widget is at rest.</summary>
    Action? click, pendingClick;
    /// <summary>The scale from which the press shrinks the widget; null while it is not pressed.</summary>
    Vector3? fullScale;

    bool IsHeldByAnother => UICamera.IsPressed(GameObject, except: UICamera.currentTouch);

    /// <summary>False when a script has started an animation of its own with the same tween.</summary>
    bool HoldsTween => spring != null && spring.from == from && spring.to == to;

    /// <summary>Whether the tween is one that presses have used: played by something else, it would leave the widget shrunk.</summary>
    internal static bool Uses(UITweener tween) => tween is TweenScale spring && spring.from == from && spring.to == to
        && tween.Get<ButtonPress>() is not null && tween.Get<UIButton>() is not { mEnableScale: false };

    /// <summary>A copy of a pressed widget is at rest.</summary>
    protected override void OnCreated() => Stop();

    /// <summary>
    /// False when there is no new press, because another pointer holds the widget, or because the click of the press before has hidden,
    /// disabled or destroyed it. Pointers that press together make one press, from the first one's touch to the last one's release.
    /// </summary>
    /// <param name="spring">Null for a widget that does not move and clicks on release.</param>
    internal bool Begin(TweenScale? spring, Action click)
    {
        if (IsHeldByAnother) return false;
        bool isTouchable = UICamera.HasCollider(GameObject);
        FireClick();
        if (!Running || isTouchable != UICamera.HasCollider(GameObject)) return false;

        if (this.spring != spring) Stop();   // a press without a release may still hold the widget shrunk
        this.spring = spring;
        this.click = click;
        fullScale = spring is null ? Transform.LocalScale : from;
        if (spring is null) return true;
        spring.onfinishedCallBack = null;
        spring.from = from;
        spring.to = to;
        spring.duration = PressSeconds;
        spring.method = TweenType.Linear;
        spring.PlaySilently(forward: true);
        return true;
    }

    internal void CancelClick() => click = pendingClick = null;

    /// <summary>The release. False when another pointer holds the widget.</summary>
    internal bool End()
    {
        if (IsHeldByAnother) return false;
        // Another object may pass its presses on to this one, so the pointer need not be here.
        bool isClick = UICamera.currentTouch is not { } pointer || !pointer.isClickCancelled && !pointer.HasLeftObject;
        if (isClick) pendingClick ??= click;
        click = null;
        fullScale = null;
        if (!HoldsTween)
        {
            spring = null;
            FireClick();
            return true;
        }
        spring!.onfinishedCallBack = AtRest;
        spring.duration = ReleaseSeconds;
        spring.method = TweenType.None;
        spring.animationCurve = animationCurve;
        spring.PlaySilently(forward: false);
        return true;
    }

    void AtRest(bool forward)
    {
        spring!.onfinishedCallBack = null;
        spring = null;
        FireClick();
    }

    void FireClick()
    {
        var click = pendingClick;
        pendingClick = null;
        click?.Invoke();
    }

    protected override void OnDisabled() => Stop();

    /// <summary>Ends the press at once: the widget is at rest and does not click.</summary>
    internal void Stop()
    {
        CancelClick();
        fullScale = null;
        if (spring == null) return;
        spring.onfinishedCallBack = null;
        if (HoldsTween)
        {
            spring.PlaySilently(forward: false);   // whatever plays it next leaves the widget at rest
            spring.Enabled = false;
            spring.tweenFactor = 0;
            spring.value = from;
        }
        spring = null;
    }

    /// <summary>
    /// Gives the widget its full size until the result is disposed, while it is pressed and while it springs back. Its pointer's raycasts use
    /// this, so that a finger on its edge stays on it when it shrinks, whether by its own animation or by another one.
    /// </summary>
    internal static FullSize Unshrink(GameObject? pressed) =>
        pressed.OrNull()?.GetInParents<ButtonPress>() is { } press && (press.fullScale ?? press.spring?.from) is { } scale
            ? new(press.Transform, scale) : default;

    internal readonly ref struct FullSize
    {
        readonly Transform? widget;
        readonly Vector3 shrunk;

        public FullSize(Transform widget, Vector3 scale)
        {
            this.widget = widget;
            shrunk = widget.LocalScale;
            widget.LocalScale = Vector3.Max(shrunk, scale);
        }

        public void Dispose()
        {
            if (widget is not null) widget.LocalScale = shrunk;
        }
    }
}
