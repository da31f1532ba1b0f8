using EbonEngine;
using static Client.Toolkit.AnimationOrTween;

namespace Client.Toolkit;

/// <summary>Plays a clip of another object, forward or back, when something happens to this one.</summary>
public sealed partial class UIPlayAnimation : EventPlayer
{
    /// <summary>The one whose callbacks are running.</summary>
    public static UIPlayAnimation? current;

    /// <summary>Without it and without an animator, the first one on or below the object.</summary>
    [Stored] public Animation? target;
    /// <summary>Plays in place of <see cref="target"/>.</summary>
    [Stored] public Animator? animator;
    /// <summary>Without a name it is what the target plays by itself.</summary>
    [Stored] public string clipName = "";
    [Stored] public Trigger trigger;
    [Stored] public Direction playDirection = Direction.Forward;
    /// <summary>Each play starts at its beginning, else from where the last one has come.</summary>
    [Stored] public bool resetOnPlay;
    /// <summary>Nothing is selected any more once the clip plays.</summary>
    [Stored] public bool clearSelection;
    [Stored] public EnableCondition ifDisabledOnPlay;
    [Stored] public DisableCondition disableWhenFinished;
    [Stored] public List<EventDelegate> onFinished = [];
    [Stored] public GameObject? eventReceiver;
    [Stored] public string? callWhenFinished;
    /// <summary>Also plays while something else is dragged over the object.</summary>
    [Stored] public bool dragHighlight;

    private protected override Trigger On => trigger;

    /// <summary>Whether both halves of the event play, the second one back.</summary>
    public bool dualState => trigger is Trigger.OnPress or Trigger.OnHover;

    protected override void OnStart()
    {
        base.OnStart();
        if (animator == null && target == null) animator = GameObject.GetInChildren<Animator>();
        if (animator == null && target == null) target = GameObject.GetInChildren<Animation>();
    }

    public void Play() => Play(true);
    public void PlayForward() => Play(true);
    public void PlayReverse() => Play(false);
    public override void Play(bool forward)
    {
        if (target == null && animator == null) return;
        if (clearSelection && UICamera.selectedObject == GameObject) UICamera.selectedObject = null;
        var direction = forward ? playDirection : (Direction)(-(int)playDirection);
        var active = animator != null
            ? ActiveAnimation.Play(animator, clipName, direction, ifDisabledOnPlay, disableWhenFinished)
            : ActiveAnimation.Play(target, clipName, direction, ifDisabledOnPlay, disableWhenFinished);
        if (active == null) return;
        if (resetOnPlay) active.Reset();
        EventDelegate.Add(active.onFinished, OnFinished, true);
    }

    private protected override void DraggedOver(bool isOver)
    {
        bool isDraggedItself = UICamera.currentTouch?.dragged == GameObject;
        if (dualState && (isDraggedItself || dragHighlight)) React(isOver, trigger, trigger, trigger);
    }

    void OnDrop(GameObject dropped)
    {
        if (trigger == Trigger.OnPress && dropped != GameObject) React(false, trigger, trigger, trigger);
    }

    void OnFinished()
    {
        if (current != null) return;
        using (CurrentScope.Enter(ref current, this))
        {
            EventDelegate.Execute(onFinished);
            if (eventReceiver != null && !string.IsNullOrEmpty(callWhenFinished)) eventReceiver.Send(callWhenFinished);
        }
    }
}
