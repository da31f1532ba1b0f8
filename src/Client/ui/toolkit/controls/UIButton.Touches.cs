using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Press, release and click handling.
partial class UIButton
{
    const float DragPixels = 10;

    [Stored] internal bool mEnableScale = true;
    TweenScale? mTweenScale;
    ButtonPress? press;

    /// <summary>
    /// Moves the button at each press. An animation that a script has begun with it ends there; functions that a script has given it are not
    /// called for presses.
    /// </summary>
    public TweenScale? tweenScale => mTweenScale == null ? mTweenScale = Get<TweenScale>() : mTweenScale;

    /// <summary>The button shrinks when pressed, and clicks when it has sprung back.</summary>
    public void EnableScale() => SetScale(true);
    /// <summary>The button does not move, and clicks as soon as it is released.</summary>
    public void DisableScale() => SetScale(false);
    void SetScale(bool on) { if (tweenScale is not null) mEnableScale = on; }

    void OnPress(bool isPressed)
    {
        if (!isPressed) EndPress();
        else if (Enabled) BeginPress();
    }

    void BeginPress()
    {
        press = GameObject.GetOrAdd<ButtonPress>();
        if (!press.Begin(mEnableScale ? tweenScale : null, Click)) return;
        (onPlaySound ?? onPlayDefaultSound)?.Call(GameObject);
        onPress?.Call(GameObject);
    }

    void EndPress()
    {
        bool isHeldByAnother = press?.End() == false;
        // The click inside End may have destroyed the button.
        if (!isHeldByAnother && this != null) onRelease?.Call(GameObject);
    }

    /// <summary>The move that starts a drag is not sent as <see cref="OnDrag"/>.</summary>
    void OnDragStart() => OnDrag(UICamera.currentTouch?.delta ?? Vector2.Zero);

    /// <summary>Each move counts alone, not their sum: small ones are finger jitter and do not cancel the click.</summary>
    void OnDrag(Vector2 delta)
    {
        if (delta.Length() > DragPixels * UICamera.ThresholdScale) press?.CancelClick();
    }
}
