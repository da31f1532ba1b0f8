using EbonEngine;
using static Client.Toolkit.AnimationOrTween;

namespace Client.Toolkit;

/// <summary>The base of components that play something on a UI event: forward when it begins, in reverse when it ends.</summary>
public abstract partial class EventPlayer : ScriptBehaviour
{
    [Stored] public Trigger trigger;
    [Stored] public Direction playDirection = Direction.Forward;
    /// <summary>Restarts on each play instead of continuing from the current time.</summary>
    [Stored] public bool resetOnPlay;
    [Stored] public EnableCondition ifDisabledOnPlay;
    [Stored] public DisableCondition disableWhenFinished;
    /// <summary>Run when all that was started has finished.</summary>
    [Stored] public List<EventDelegate> onFinished = [];
    [Stored] public GameObject? eventReceiver;
    /// <summary>A method of the components on <see cref="eventReceiver"/>, not a Lua function.</summary>
    [Stored] public string? callWhenFinished;

    bool mStarted;
    /// <summary>The event of a two-way trigger has begun.</summary>
    [Stored] bool mActivated;

    /// <summary>Plays in the direction of <see cref="playDirection"/>.</summary>
    public void Play() => Play(true);
    /// <param name="forward">False plays against <see cref="playDirection"/>.</param>
    public abstract void Play(bool forward);

    /// <param name="current">The subclass's static field: the player whose callbacks are running. One that finishes meanwhile calls none.</param>
    private protected void NotifyFinished<T>(ref T? current) where T : EventPlayer
    {
        if (current != null) return;
        using (CurrentScope.Enter(ref current, (T)this))
        {
            EventDelegate.Execute(onFinished);
            if (eventReceiver != null && !string.IsNullOrEmpty(callWhenFinished)) eventReceiver.Send(callWhenFinished);
        }
    }

    protected override void OnStart()
    {
        mStarted = true;
        EndMissed();
    }

    /// <summary>The event may have ended while the object was hidden, or before it was copied.</summary>
    void EndMissed()
    {
        bool goesOn = trigger switch
        {
            Trigger.OnHover => UICamera.IsHighlighted(GameObject),
            Trigger.OnPress => UICamera.IsPressed(GameObject),
            Trigger.OnSelect => UICamera.selectedObject == GameObject,
            _ => true,
        };
        if (mActivated && !goesOn) Activate(false);
    }

    protected override void OnEnabled()
    {
        if (mStarted && UICamera.IsHighlighted(GameObject)) OnHover(true);
        if (mStarted) EndMissed();
        if (GameObject.Get<UIToggle>() is not { } toggle) return;
        EventDelegate.Add(toggle.onChange, OnToggle);
        if (mStarted && trigger == Trigger.OnActivate) Activate(toggle.value);   // it may have changed while it was hidden
    }

    protected override void OnDisabled()
    {
        if (GameObject.Get<UIToggle>() is { } toggle) EventDelegate.Remove(toggle.onChange, OnToggle);
    }

    void OnHover(bool isOver) => React(isOver, Trigger.OnHover, Trigger.OnHoverTrue, Trigger.OnHoverFalse);
    void OnPress(bool isPressed) => React(isPressed, Trigger.OnPress, Trigger.OnPressTrue, Trigger.OnPressFalse);
    void OnSelect(bool isSelected) => React(isSelected, Trigger.OnSelect, Trigger.OnSelectTrue, Trigger.OnSelectFalse);
    void OnClick() { if (Running && trigger == Trigger.OnClick) Play(true); }
    void OnDoubleClick() { if (Running && trigger == Trigger.OnDoubleClick) Play(true); }

    // Dragging over the object counts as hovering.
    void OnDragOver() => DraggedOver(true);
    void OnDragOut() => DraggedOver(false);

    private protected virtual void DraggedOver(bool isOver) => OnHover(isOver);

    void OnToggle()
    {
        if (UIToggle.current is { } toggle) React(toggle.value, Trigger.OnActivate, Trigger.OnActivateTrue, Trigger.OnActivateFalse);
    }

    /// <summary>A two-way trigger plays forward when the event begins and in reverse when it ends; a one-way trigger always plays forward.</summary>
    void React(bool begins, Trigger both, Trigger first, Trigger second)
    {
        if (trigger == both) Activate(begins);
        else if (Running && trigger == (begins ? first : second)) Play(true);
    }

    private protected void Activate(bool begins)
    {
        if (!Running || begins == mActivated) return;
        mActivated = begins;
        Play(begins);
    }
}
