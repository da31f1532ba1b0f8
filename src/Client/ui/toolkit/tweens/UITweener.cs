using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// Animates one value of a scene object. A factor runs from 0 to 1 in <see cref="duration"/> seconds, or back when played in reverse; an
/// easing function or a curve shapes it, and the subclass applies the result. All enabled tweeners are ticked together, once per frame. To stop
/// one, set its Enabled to false: after Destroy, a Begin function of the same frame would still use it.
/// </summary>
public abstract partial class UITweener : ScriptBehaviour
{
    /// <summary>True when the tween ran forward.</summary>
    public delegate void OnFinishedCallBack(bool forward);

    public enum Style { Once, Loop, PingPong }

    /// <summary>The tweener whose <see cref="onFinished"/> list is running.</summary>
    public static UITweener? current;

    /// <summary>
    /// Called each time the tween finishes, after the others. The Begin functions keep it, so set it to null if it was for the last tween
    /// only.
    /// </summary>
    public OnFinishedCallBack? onfinishedCallBack;
    /// <summary>Called once per play, right after <see cref="onFinishedCallBack"/>.</summary>
    public voidDelegate? onfinishedDelegate;

    /// <summary>With None, <see cref="animationCurve"/> is used.</summary>
    [Stored] public TweenType method = TweenType.None;
    [Stored] public Style style = Style.Once;
    /// <summary>
    /// From 0 at the start value to 1 at the end value, over times from 0 to 1. Used while <see cref="method"/> is None; the Begin
    /// functions reset it.
    /// </summary>
    [Stored] public Curve? animationCurve = EaseOutOfRest();
    /// <summary>Uses real time, so it also runs while the game is slowed down or paused. On at first.</summary>
    [Stored] public bool ignoreTimeScale = true;
    /// <summary>Seconds before it begins, and again before it goes on when it has been switched off and on.</summary>
    [Stored] public float delay;
    /// <summary>Seconds from the start value to the end value.</summary>
    [Stored] public float duration = 1;
    /// <summary>Distinguishes several tweeners of one type on an object.</summary>
    [Stored] public int tweenGroup;
    [Stored] public List<EventDelegate>? onFinished = [];
    [Stored] public GameObject? eventReceiver;
    /// <summary>
    /// The name of a method of the components on <see cref="eventReceiver"/>. For a Lua function, use <see cref="onFinishedCallBack"/>.
    /// </summary>
    [Stored] public string? callWhenFinished;

    /// <summary>
    /// Called once per play, without arguments, at the end of a tween whose style is Once; not when the tween or its object is disabled
    /// before. The Begin functions keep it.
    /// </summary>
    public LuaFunction? onFinishedCallBack;

    /// <summary>The callbacks that are called once per play have been called.</summary>
    bool callbackExcute;
    /// <summary>A press plays it: the functions that scripts have given it for good are not called.</summary>
    bool isSilent;
    bool mStarted;
    float mStartTime, mDuration, mAmountPerDelta = 1000, mFactor;
    /// <summary>The frame in which it was last rewound to the end value, as a tween that plays in reverse is.</summary>
    int rewoundToEnd = -1;

    /// <summary>The signed change of the factor per second.</summary>
    public float amountPerDelta
    {
        get
        {
            if (duration == mDuration) return mAmountPerDelta;
            mDuration = duration;
            float amount = duration > 0 ? 1 / duration : 1000;
            return mAmountPerDelta = mAmountPerDelta < 0 ? -amount : amount;
        }
    }

    /// <summary>How far it has come, from 0 to 1.</summary>
    public float tweenFactor { get => mFactor; set => mFactor = Math.Clamp(value, 0, 1); }
    public AnimationOrTween.Direction direction =>
        amountPerDelta < 0 ? AnimationOrTween.Direction.Reverse : AnimationOrTween.Direction.Forward;

    /// <inheritdoc cref="Play(bool)"/>
    public void Play() => Play(true);
    /// <inheritdoc cref="Play(bool)"/>
    public void PlayForward() => Play(true);
    /// <summary>
    /// Plays towards the start value, from where it is. A loop stands still when it gets there: to go on, call <see cref="PlayForward"/> and then
    /// <see cref="ResetToBeginning"/>.
    /// </summary>
    public void PlayReverse() => Play(false);
    /// <summary>Goes on from where it is, so a finished tween ends at once: call <see cref="ResetToBeginning"/> to play it anew.</summary>
    /// <param name="forward">False plays towards the start value.</param>
    public virtual void Play(bool forward)
    {
        callbackExcute = isSilent = false;
        float amount = MathF.Abs(amountPerDelta);
        mAmountPerDelta = forward ? amount : -amount;
        Enabled = true;
        if (forward && mFactor == 1 && rewoundToEnd == Time.Frame) ResetToBeginning();
    }

    /// <summary>
    /// Plays it for a press, once and without delay. Functions that scripts have given it are called only if the press interrupts their tween.
    /// </summary>
    internal void PlaySilently(bool forward)
    {
        bool interrupts = Enabled && style == Style.Once && !isSilent;
        style = Style.Once;
        delay = 0;
        Play(forward);
        mStarted = false;
        isSilent = !interrupts;
    }

    /// <summary>Rewinds to the start of the play direction and shows that value. It does not start a tween that is disabled.</summary>
    public void ResetToBeginning()
    {
        callbackExcute = isSilent = mStarted = false;
        mFactor = amountPerDelta < 0 ? 1 : 0;
        if (mFactor == 1) rewoundToEnd = Time.Frame;
        Sample(mFactor, false);
    }

    /// <summary>
    /// Turns back from where it is; at the start value it plays forward. If the tween had finished, <see cref="onFinishedCallBack"/> is not
    /// called again, but a function given to <see cref="AddOnFinished(EventDelegate.Callback)"/> is.
    /// </summary>
    public void Toggle()
    {
        mAmountPerDelta = mFactor > 0 ? -amountPerDelta : MathF.Abs(amountPerDelta);
        Enabled = true;
    }

    /// <summary>Shows the value at this point, without callbacks.</summary>
    /// <param name="factor">From 0 to 1.</param>
    /// <param name="isFinished">Only for <see cref="TweenTransform.parentWhenFinished"/>.</param>
    public void Sample(float factor, bool isFinished)
    {
        factor = Math.Clamp(factor, 0, 1);
        OnUpdate(method == TweenType.None && animationCurve != null ? animationCurve.Evaluate(factor) : Tween.tweenTo(factor, method), isFinished);
    }

    /// <summary>Applies the eased factor, which may overshoot 0..1.</summary>
    protected abstract void OnUpdate(float factor, bool isFinished);
    /// <summary>Ignored by <see cref="TweenTransform"/> and <see cref="TweenLetters"/>.</summary>
    public virtual void SetStartToCurrentValue() { }
    /// <inheritdoc cref="SetStartToCurrentValue"/>
    public virtual void SetEndToCurrentValue() { }

    /// <summary>A window can be seen before its tweens' first tick.</summary>
    protected override void OnStart()
    {
        callbackExcute = false;
        if (!mStarted && delay <= 0) Sample(mFactor, false);
    }

    protected override void OnEnabled() => tweenerList.Add(this);

    protected override void OnDisabled()
    {
        mStarted = false;
        tweenerList.Remove(this);
        tweenerRemoved = true;
    }

    protected override void OnDestroyed()
    {
        onFinishedCallBack?.Dispose();
        onFinishedCallBack = null;
    }

    /// <summary>
    /// Tweens once, from the present value. The object's component of this type is used, or one is added; its callbacks, its
    /// <see cref="method"/> and its <see cref="delay"/> stay from the last time, so set them on the result. With a duration of 0 the value
    /// changes at once, without a callback.
    /// </summary>
    public static T? Begin<T>(GameObject? target, float duration) where T : UITweener
    {
        if (target == null) return null;
        if ((FindUngrouped<T>(target) ?? target.Add(typeof(T)) as T) is not { } tweener)
        {
            JLog.LogMistake($"Unable to add {typeof(T).Name} to {PentoTools.GetHierarchy(target)}", target);
            return null;
        }
        tweener.callbackExcute = tweener.isSilent = tweener.mStarted = false;
        tweener.duration = duration;
        tweener.mFactor = 0;
        tweener.mAmountPerDelta = MathF.Abs(tweener.amountPerDelta);
        tweener.style = Style.Once;
        tweener.animationCurve = EaseOutOfRest();
        tweener.eventReceiver = null;
        tweener.callWhenFinished = null;
        tweener.Enabled = true;
        return tweener;
    }

    static T? FindUngrouped<T>(GameObject target) where T : UITweener
    {
        foreach (var component in target.Components)
            if (component is T { tweenGroup: 0 } found) return found;
        return null;
    }

    /// <summary>For the Begin methods: a tween of duration 0 finishes immediately, without callbacks.</summary>
    private protected void FinishIfInstant()
    {
        if (duration > 0) return;
        Sample(1, true);
        Enabled = false;
    }

    static Curve EaseOutOfRest() => new(new CurveKey(0, 0, 0, 1), new CurveKey(1, 1, 1, 0));
}
