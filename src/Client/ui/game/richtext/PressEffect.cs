using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>Lets a piece give way under the finger as buttons do. The click comes when it has sprung back; a drag is no click.</summary>
sealed class PressEffect
{
    readonly TweenScale spring;
    readonly Action click;
    /// <summary>A press is under way that may still become a click, and the last one has been told.</summary>
    bool pressed, executed;

    public PressEffect(GameObject target, Action click)
    {
        this.click = click;
        spring = target.GetOrAdd<TweenScale>();
        spring.Enabled = false;
    }

    public void Join(UIEventListener listener)
    {
        listener.onPress = (_, isPressed) =>
        {
            if (isPressed) Press();
            else Release();
        };
        listener.onDragStart = _ => pressed = false;
    }

    void Press()
    {
        (pressed, executed) = (true, false);
        (spring.from, spring.to, spring.duration, spring.method) = (UIButton.from, UIButton.to, UIButton.PressSeconds, TweenType.Linear);
        spring.PlayForward();
    }

    void Release()
    {
        spring.onfinishedCallBack = pressed ? ClickAtRest : null;
        pressed = false;
        (spring.duration, spring.method, spring.animationCurve) = (UIButton.ReleaseSeconds, TweenType.None, UIButton.animationCurve);
        spring.PlayReverse();
    }

    void ClickAtRest(bool forward)
    {
        if (forward || executed) return;
        executed = true;
        click();
    }
}
