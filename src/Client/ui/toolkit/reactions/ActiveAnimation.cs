using EbonEngine;
using static Client.Toolkit.AnimationOrTween;

namespace Client.Toolkit;

/// <summary>
/// Drives a clip for the UI, forward or in reverse and in unscaled time, and reports when it ends. It is added to the object of the
/// animation component.
/// </summary>
public sealed partial class ActiveAnimation : ScriptBehaviour
{
    /// <summary>The one whose callbacks are running.</summary>
    public static ActiveAnimation? current;

    [Stored] public List<EventDelegate> onFinished = [];
    [Stored] public GameObject? eventReceiver;
    /// <summary>A method of the components on <see cref="eventReceiver"/>, not a Lua function.</summary>
    [Stored] public string? callWhenFinished;

    Animation? mAnim;
    Animator? mAnimator;
    ClipState? mState;
    Direction mLastDirection = Direction.Toggle;
    DisableCondition mDisable;

    bool IsForward => mLastDirection == Direction.Forward;

    /// <summary>Seconds from the start of the clip.</summary>
    public float playbackTime => mAnimator != null ? mAnimator.CurrentState() is var now ? Math.Clamp(now.NormalizedTime, 0, 1) * now.Length : 0
        : Math.Clamp(mState?.Time ?? 0, 0, mState?.Length ?? 0);

    /// <summary>True until the clip reaches its end in the play direction; always true for a looping clip.</summary>
    public bool isPlaying
    {
        get
        {
            if (mAnimator == null && mAnim == null) return false;
            if (mAnimator != null)
            {
                var now = mAnimator.CurrentState();
                return now.Loops || IsBeforeEnd(now.NormalizedTime);
            }
            bool loops = mState!.WrapMode == PlayMode.Default ? mState.Clip?.Loops == true : mState.WrapMode is PlayMode.Loop or PlayMode.PingPong;
            return loops || IsBeforeEnd(mState.NormalizedTime);
        }
    }

    bool IsBeforeEnd(float normalizedTime) => IsForward ? normalizedTime < 1 : normalizedTime > 0;

    /// <summary>
    /// Null when there is no such clip, or when the target is inactive and may not be activated. The clip keeps its direction: after a
    /// reverse, <c>Animation.Play</c> plays it backwards too.
    /// </summary>
    /// <param name="clipName">Empty for the component's own clip.</param>
    /// <param name="playDirection">Toggle turns around each time, beginning with forward.</param>
    public static ActiveAnimation? Play(Animation? anim, string clipName, Direction playDirection,
        EnableCondition enableBeforePlay = EnableCondition.DoNothing, DisableCondition disableCondition = DisableCondition.DoNotDisable)
    {
        if (anim == null || !Prepare(anim.GameObject, enableBeforePlay)) return null;
        string name = !string.IsNullOrEmpty(clipName) ? clipName : anim.Clip?.Name ?? "";
        if (anim.GetState(name) is not { } state) return null;
        var active = anim.GameObject.GetOrAdd<ActiveAnimation>();
        if (active.mState != state) active.Interrupt();
        active.mAnim = anim;
        active.mAnimator = null;
        active.mState = state;
        anim.IgnoresTimeScale = true;
        active.Begin(playDirection, disableCondition, state.NormalizedTime);
        return active;
    }

    /// <inheritdoc cref="Play(Animation, string, Direction, EnableCondition, DisableCondition)"/>
    public static ActiveAnimation? Play(Animator? anim, string clipName, Direction playDirection,
        EnableCondition enableBeforePlay = EnableCondition.DoNothing, DisableCondition disableCondition = DisableCondition.DoNotDisable)
    {
        if (anim == null || !Prepare(anim.GameObject, enableBeforePlay)) return null;
        var now = anim.CurrentState();
        string name = string.IsNullOrEmpty(clipName) ? now.Name : clipName;
        if (!anim.HasState(name)) return null;
        var active = anim.GameObject.GetOrAdd<ActiveAnimation>();
        active.mAnim = null;
        active.mAnimator = anim;
        active.mState = null;
        anim.IgnoresTimeScale = true;
        bool goesOn = name == now.Name && active.mLastDirection != Direction.Toggle;
        if (!goesOn)
        {
            active.Interrupt();
            anim.Play(name);
        }
        active.Begin(playDirection, disableCondition, goesOn ? now.NormalizedTime : 0);
        return active;
    }

    internal static bool Prepare(GameObject target, EnableCondition condition)
    {
        if (target.ActiveInHierarchy || IsAppearing(target.Transform) || condition == EnableCondition.IgnoreDisabledState) return true;
        if (condition == EnableCondition.DoNothing) return false;
        target.Active = true;
        return true;
    }

    /// <summary>When a window is shown, its buttons may be enabled before what they animate.</summary>
    static bool IsAppearing(Transform? target) => target is null || target.GameObject.Active && IsAppearing(target.Parent);

    void Begin(Direction direction, DisableCondition disable, float at)
    {
        // Toggling plays forward the first time.
        if (direction == Direction.Toggle) direction = IsForward ? Direction.Reverse : Direction.Forward;
        if (direction != mLastDirection) Interrupt();
        mLastDirection = direction;
        mDisable = disable;
        Enabled = true;
        at = Math.Clamp(at, 0, 1);
        bool isAtEnd = at == (IsForward ? 1 : 0);
        Set(isAtEnd ? 1 - at : at);
    }

    /// <summary>Another clip or direction follows: nobody hears of the end of a run that has not come to it.</summary>
    void Interrupt()
    {
        if (Enabled && mLastDirection != Direction.Toggle && isPlaying) onFinished.RemoveAll(static one => one is { oneShot: true });
        mLastDirection = Direction.Toggle;
    }

    /// <summary>Rewinds to the start of the play direction.</summary>
    internal void Reset() => Set(IsForward ? 0 : 1);

    /// <summary>Jumps to the end.</summary>
    public void Finish()
    {
        if (mAnim != null || mAnimator != null) Set(IsForward ? 1 : 0);
    }

    /// <summary>Seeks to a normalised time and samples the clip immediately.</summary>
    void Set(float at)
    {
        Turn((int)mLastDirection);
        if (mAnimator != null)
        {
            mAnimator.Play(mAnimator.CurrentState().Name, 0, at);
            mAnimator.Evaluate(0);
        }
        else if (mAnim != null)
        {
            mAnim.Play(mState!.Name);
            mState.NormalizedTime = at;
            mAnim.Sample();
        }
    }

    /// <param name="direction">1 for forwards, -1 for backwards.</param>
    void Turn(int direction)
    {
        if (mAnimator != null) mAnimator.Speed = Math.Abs(mAnimator.Speed) * direction;
        else mState?.Speed = Math.Abs(mState.Speed) * direction;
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
        if (Enabled) return;   // a listener has played it again
        bool endedInThatDirection = mDisable != DisableCondition.DoNotDisable && (int)mLastDirection == (int)mDisable;
        if (endedInThatDirection) GameObject.Active = false;
        // A popup that has closed can open again by itself. What stays in its place, such as a toggle's mark, stays closed.
        if (IsForward || GameObject.ActiveInHierarchy) return;
        mAnim?.Stop();
        Turn(1);
    }
}
