using EbonEngine;
using static Client.Toolkit.AnimationOrTween;

namespace Client.Toolkit;

/// <summary>Plays an animation clip, forward or in reverse, on a UI event.</summary>
public sealed partial class UIPlayAnimation : EventPlayer
{
    /// <summary>The one whose callbacks are running.</summary>
    public static UIPlayAnimation? current;

    /// <summary>
    /// If neither this nor an animator is set, the first one on the object or its children is used. Set one, if the clip is to play in the
    /// frame in which this component was added.
    /// </summary>
    [Stored] public Animation? target;
    /// <summary>Used instead of <see cref="target"/> if set.</summary>
    [Stored] public Animator? animator;
    /// <summary>Empty plays the target's default clip.</summary>
    [Stored] public string clipName = "";
    /// <summary>Deselects this object when the clip plays.</summary>
    [Stored] public bool clearSelection;
    /// <summary>Also plays while something else is dragged over the object.</summary>
    [Stored] public bool dragHighlight;

    /// <summary>True for OnPress and OnHover only, although OnSelect and OnActivate also play in reverse when the event ends.</summary>
    public bool dualState => trigger is Trigger.OnPress or Trigger.OnHover;

    protected override void OnStart()
    {
        base.OnStart();
        if (animator == null && target == null) animator = GameObject.GetInChildren<Animator>();
        if (animator == null && target == null) target = GameObject.GetInChildren<Animation>();
    }

    /// <summary>Plays in the direction of <see cref="EventPlayer.playDirection"/>.</summary>
    public void PlayForward() => Play(true);
    /// <summary>Plays against <see cref="EventPlayer.playDirection"/>.</summary>
    public void PlayReverse() => Play(false);
    /// <inheritdoc cref="EventPlayer.Play(bool)"/>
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
        EventDelegate.Add(active.onFinished, OnFinished, oneShot: true);
    }

    private protected override void DraggedOver(bool isOver)
    {
        bool isDraggedItself = UICamera.currentTouch?.dragged == GameObject;
        if (dualState && (isDraggedItself || dragHighlight)) Activate(isOver);
    }

    void OnDrop(GameObject dropped) { if (trigger == Trigger.OnPress && dropped != GameObject) Activate(false); }

    void OnFinished() => NotifyFinished(ref current);
}
