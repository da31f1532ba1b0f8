using EbonEngine;
using static Client.Toolkit.AnimationOrTween;

namespace Client.Toolkit;

/// <summary>
/// Plays an object's tweens, forward or in reverse, on a UI event. A new tween also plays at once, unless a script sets its Enabled to
/// false, or its lines in the window's source say <c>enabled no</c>.
/// </summary>
public sealed partial class UIPlayTween : EventPlayer
{
    /// <summary>The one whose callbacks are running.</summary>
    public static UIPlayTween? current;

    /// <summary>Defaults to this object.</summary>
    [Stored] public GameObject? tweenTarget;
    /// <summary>Only the tweeners of this group play.</summary>
    [Stored] public int tweenGroup;
    /// <summary>Restarts only the tweens that are not running.</summary>
    [Stored] public bool resetIfDisabled;
    [Stored] public bool includeChildren;

    readonly List<UITweener> mTweens = [];
    int mActive;
    Direction played;

    GameObject Target => tweenTarget.OrNull() ?? GameObject;

    /// <inheritdoc cref="EventPlayer.Play(bool)"/>
    public override void Play(bool forward)
    {
        var target = Target;
        if (!ActiveAnimation.Prepare(target, ifDisabledOnPlay)) return;
        CollectTweens(target);
        mActive = mTweens.Count;
        if (mActive == 0)
        {
            if (disableWhenFinished != DisableCondition.DoNotDisable) target.Active = false;
            return;
        }
        if (playDirection == Direction.Reverse) forward = !forward;
        played = forward ? Direction.Forward : Direction.Reverse;
        foreach (var tween in mTweens.ToArray())
        {
            if (ButtonPress.Uses(tween))
            {
                tween.PlaySilently(tween.direction == Direction.Forward);   // it is only waited for
                continue;
            }
            bool resets = resetOnPlay || resetIfDisabled && !tween.Enabled;
            if (playDirection == Direction.Toggle) tween.Toggle(); else tween.Play(forward);
            if (resets) tween.ResetToBeginning();   // last: the direction decides where it begins
        }
        // What is on a hidden page plays when the page is shown: the others do not wait for it.
        if (mTweens.Exists(IsVisible)) mTweens.RemoveAll(static tween => !IsVisible(tween));
        mActive = mTweens.Count;
        foreach (var tween in mTweens) EventDelegate.Add(tween.onFinished, OnFinished, oneShot: true);
    }

    static bool IsVisible(UITweener tween) => tween.GameObject.ActiveInHierarchy;

    void CollectTweens(GameObject target)
    {
        mTweens.Clear();
        if (includeChildren) target.GetAllInChildren(mTweens, includeInactive: true);
        else
            foreach (var component in target.Components)
                if (component is UITweener tween) mTweens.Add(tween);
        mTweens.RemoveAll(tween => tween.tweenGroup != tweenGroup);
    }

    void OnFinished()
    {
        if (mActive == 0 || --mActive > 0) return;
        HideTarget();
        NotifyFinished(ref current);
    }

    void HideTarget()
    {
        var own = mTweens.FindAll(static tween => tween != null && !ButtonPress.Uses(tween));
        bool endedInThatDirection = own.Count > 0 ? own.TrueForAll(tween => (int)tween.direction == (int)disableWhenFinished)
            : (int)played == (int)disableWhenFinished;
        if (disableWhenFinished != DisableCondition.DoNotDisable && endedInThatDirection) Target.Active = false;
    }
}
