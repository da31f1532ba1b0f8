using EbonEngine;
using static Client.Toolkit.AnimationOrTween;

namespace Client.Toolkit;

/// <summary>The base of components that play something on a UI event: forward when it begins, in reverse when it ends.</summary>
public abstract partial class EventPlayer : ScriptBehaviour
{
    /// <summary>The triggering event. Each subclass has its own stored field for it, which scripts access.</summary>
    private protected abstract Trigger On { get; }

    bool mStarted, mActivated;

    public abstract void Play(bool forward);

    protected override void OnStart() => mStarted = true;

    protected override void OnEnabled()
    {
        if (mStarted && UICamera.IsHighlighted(GameObject)) OnHover(true);
        if (GameObject.Get<UIToggle>() is { } toggle) EventDelegate.Add(toggle.onChange, OnToggle);
    }

    protected override void OnDisabled()
    {
        if (GameObject.Get<UIToggle>() is { } toggle) EventDelegate.Remove(toggle.onChange, OnToggle);
    }

    void OnHover(bool isOver) => React(isOver, Trigger.OnHover, Trigger.OnHoverTrue, Trigger.OnHoverFalse);
    void OnPress(bool isPressed) => React(isPressed, Trigger.OnPress, Trigger.OnPressTrue, Trigger.OnPressFalse);
    void OnSelect(bool isSelected) => React(isSelected, Trigger.OnSelect, Trigger.OnSelectTrue, Trigger.OnSelectFalse);
    void OnClick() { if (Running && On == Trigger.OnClick) Play(true); }
    void OnDoubleClick() { if (Running && On == Trigger.OnDoubleClick) Play(true); }

    // Dragging over the object counts as hovering.
    void OnDragOver() => DraggedOver(true);
    void OnDragOut() => DraggedOver(false);

    private protected virtual void DraggedOver(bool isOver) => OnHover(isOver);

    void OnToggle()
    {
        if (UIToggle.current is { } toggle) React(toggle.value, Trigger.OnActivate, Trigger.OnActivateTrue, Trigger.OnActivateFalse);
    }

    /// <summary>A two-way trigger plays forward when the event begins and in reverse when it ends; a one-way trigger always plays forward.</summary>
    private protected void React(bool begins, Trigger both, Trigger first, Trigger second)
    {
        if (!Running) return;
        if (On == both && begins != mActivated)
        {
            mActivated = begins;
            Play(begins);
        }
        else if (On == (begins ? first : second)) Play(true);
    }
}
