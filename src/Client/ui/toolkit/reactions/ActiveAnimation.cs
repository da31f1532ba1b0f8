using EbonEngine;
using static Client.Toolkit.AnimationOrTween;

namespace Client.Toolkit;

/// <summary>
/// Looks after a clip that the user interface plays: forward or back, whatever the game's time does, and tells when it is
/// at its end. It stands beside the component that plays.
/// </summary>
public sealed partial class ActiveAnimation : ScriptBehaviour
{
    /// <summary>The one whose callbacks are running.</summary>
    public static ActiveAnimation? current;

    [Stored] public List<EventDelegate> onFinished = [];
    [Stored] public GameObject? eventReceiver;
    [Stored] public string? callWhenFinished;

    Animation? mAnim;
    Animator? mAnimator;
    ClipState? mState;
    Direction mLastDirection = Direction.Toggle;
    DisableCondition mDisable;

    bool IsForward => mLastDirection == Direction.Forward;

    /// <summary>Seconds from the clip's beginning.</summary>
    public float playbackTime => mAnimator != null ? mAnimator.CurrentState() is var now ? Math.Clamp(now.NormalizedTime, 0, 1) * now.Length : 0
        : Math.Clamp(mState?.Time ?? 0, 0, mState?.Length ?? 0);

    /// <summary>Until the clip has come to the end that it goes towards; one that goes round never does.</summary>
    public bool isPlaying
    {
        get
        {
            if (mAnimator == null && mAnim == null) return false;
            var (at, loops) = mAnimator != null ? mAnimator.CurrentState() is var now ? (now.NormalizedTime, now.Loops) : default
                : (mState!.NormalizedTime, mState.WrapMode == PlayMode.Default ? mState.Clip?.Loops == true : mState.WrapMode is PlayMode.Loop or PlayMode.PingPong);
            return loops || (IsForward ? at < 1 : at > 0);
        }
    }

    /// <summary>None when there is no such clip, or when the target is inactive and may not be activated.</summary>
    public static ActiveAnimation? Play(Animation? anim, string clipName, Direction playDirection,
        EnableCondition enableBeforePlay = EnableCondition.DoNothing, DisableCondition disableCondition = DisableCondition.DoNotDisable)
    {
        if (anim == null || !Prepare(anim.GameObject, enableBeforePlay)) return null;
        string name = !string.IsNullOrEmpty(clipName) ? clipName : anim.Clip?.Name ?? "";
        if (anim.GetState(name) is not { } state) return null;
        var active = anim.GameObject.GetOrAdd<ActiveAnimation>();
        (active.mAnim, active.mAnimator, active.mState) = (anim, null, state);
        anim.IgnoresTimeScale = true;
        active.Begin(playDirection, disableCondition, state.NormalizedTime);
        return active;
    }

    public static ActiveAnimation? Play(Animator? anim, string clipName, Direction playDirection,
        EnableCondition enableBeforePlay = EnableCondition.DoNothing, DisableCondition disableCondition = DisableCondition.DoNotDisable)
    {
        if (anim == null || !Prepare(anim.GameObject, enableBeforePlay)) return null;
        var now = anim.CurrentState();
        string name = string.IsNullOrEmpty(clipName) ? now.Name : clipName;
        if (!anim.HasState(name)) return null;
        var active = anim.GameObject.GetOrAdd<ActiveAnimation>();
        (active.mAnim, active.mAnimator, active.mState) = (null, anim, null);
        anim.IgnoresTimeScale = true;
        bool goesOn = name == now.Name && active.mLastDirection != Direction.Toggle;
        if (!goesOn) anim.Play(name);
        active.Begin(playDirection, disableCondition, goesOn ? now.NormalizedTime : 0);
        return active;
    }

    internal static bool Prepare(GameObject target, EnableCondition condition)
    {
        if (target.ActiveInHierarchy || condition == EnableCondition.IgnoreDisabledState) return true;
        if (condition == EnableCondition.DoNothing) return false;
        target.Active = true;
        return true;
    }

    void Begin(Direction direction, DisableCondition disable, float at)
    {
        // To and fro: the first time it goes forward.
        if (direction == Direction.Toggle) direction = IsForward ? Direction.Reverse : Direction.Forward;
        (mLastDirection, mDisable) = (direction, disable);
        Enabled = true;
        at = Math.Clamp(at, 0, 1);
        bool isAtEnd = at == (IsForward ? 1 : 0);
        Set(isAtEnd ? 1 - at : at);
    }

    /// <summary>Back to where the clip starts from in its direction.</summary>
    internal void Reset() => Set(IsForward ? 0 : 1);

    /// <summary>To the end at once.</summary>
    public void Finish()
    {
        if (mAnim != null || mAnimator != null) Set(IsForward ? 1 : 0);
    }

    /// <summary>Goes on from a part of the clip, which is seen from now on.</summary>
    void Set(float at)
    {
        if (mAnimator != null)
        {
            mAnimator.Speed = Math.Abs(mAnimator.Speed) * (int)mLastDirection;
            mAnimator.Play(mAnimator.CurrentState().Name, 0, at);
            mAnimator.Evaluate(0);
        }
        else if (mAnim != null)
        {
            mState!.Speed = Math.Abs(mState.Speed) * (int)mLastDirection;
            mAnim.Play(mState.Name);
            mState.NormalizedTime = at;
            mAnim.Sample();
        }
    }

    protected override void OnLateUpdate()
    {
        if (isPlaying) return;
        Enabled = false;
        using (CurrentScope.Enter(ref current, this))
        {
            EventDelegate.Execute(onFinished);
            if (eventReceiver != null && !string.IsNullOrEmpty(callWhenFinished)) eventReceiver.Send(callWhenFinished);
        }
        bool ranThere = mDisable != DisableCondition.DoNotDisable && (int)mLastDirection == (int)mDisable;
        if (ranThere && !Enabled) GameObject.Active = false;
    }
}
