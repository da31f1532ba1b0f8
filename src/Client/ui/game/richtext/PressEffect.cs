using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>Gives a rich-text piece a button's press animation. The click fires when it has sprung back; a drag cancels it.</summary>
sealed class PressEffect
{
    readonly TweenScale spring;
    readonly Action click;
    /// <summary>Whether the current press can still become a click, and whether its click has fired.</summary>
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
        pressed = true;
        executed = false;
        spring.from = UIButton.from;
        spring.to = UIButton.to;
        spring.duration = UIButton.PressSeconds;
        spring.method = TweenType.Linear;
        spring.PlayForward();
    }

    void Release()
    {
        spring.onfinishedCallBack = pressed ? ClickAtRest : null;
        pressed = false;
        spring.duration = UIButton.ReleaseSeconds;
        spring.method = TweenType.None;
        spring.animationCurve = UIButton.animationCurve;
        spring.PlayReverse();
    }

    void ClickAtRest(bool forward)
    {
        if (forward || executed) return;
        executed = true;
        click();
    }
}
