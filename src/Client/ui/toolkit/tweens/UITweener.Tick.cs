using Client.Script;
using EbonEngine;

namespace Client.Toolkit;

// The per-frame update of all tweeners, and their completion callbacks.
partial class UITweener
{
    /// <summary>The enabled tweeners, in the order in which they were enabled.</summary>
    static readonly List<UITweener> tweenerList = [];
    static bool tweenerRemoved;
    static int currentFrame = -1;

    int mFrameCount = -1;
    bool inCallback;
    int stackDepth;
    /// <summary>The completion list while it runs.</summary>
    List<EventDelegate>? mTemp;

    /// <summary>Ticks every enabled tweener. Further calls in the same frame do nothing.</summary>
    [HideFromLua]
    public static void UpdateTweener()
    {
        int frame = Time.Frame;
        if (frame == currentFrame) return;
        currentFrame = frame;
        for (int i = 0; i < tweenerList.Count; i++)
        {
            var tweener = tweenerList[i];
            try { tweener.UpdateSelf(frame); }
            catch (Exception e) { Log.Exception(e, tweener); }
            if (!tweenerRemoved) continue;
            tweenerRemoved = false;
            i = -1;   // the list has shifted; tweeners already ticked in this frame are skipped
        }
    }

    void UpdateSelf(int frame)
    {
        if (frame == mFrameCount) return;
        mFrameCount = frame;
        float delta = ignoreTimeScale ? RealTime.deltaTime : Time.Delta;
        float now = ignoreTimeScale ? RealTime.time : Time.Now;
        if (!mStarted)
        {
            mStarted = true;
            mStartTime = now + delay;
        }
        if (now < mStartTime) return;

        mFactor += delta * amountPerDelta;
        if (style == Style.Once && (duration == 0 || mFactor is > 1 or < 0))
        {
            mFactor = Math.Clamp(mFactor, 0, 1);
            Sample(mFactor, true);
            OnFinishExcute();
            return;
        }
        if (style == Style.Loop && mFactor > 1) mFactor -= MathF.Floor(mFactor);   // in reverse, a loop stops at the start value
        else if (style == Style.PingPong && mFactor is > 1 or < 0) Reflect();
        Sample(mFactor, false);
    }

    void Reflect()
    {
        mFactor = mFactor > 1 ? 1 - (mFactor - MathF.Floor(mFactor)) : -mFactor - MathF.Floor(-mFactor);
        mAmountPerDelta = -mAmountPerDelta;
    }

    /// <summary>A tween that a listener restarts ends in a later frame, so finishes do not nest: the limit is only a safeguard.</summary>
    void OnFinishExcute()
    {
        Enabled = false;
        if (inCallback && ++stackDepth > 2)
        {
            LuaScriptMgr.Instance.DoString("""
                JLog.LuaLog(1, "[Key path! error!] In UITweener , there are infinite loop Possible, break callback!" .. debug.traceback())
                """);
            return;
        }
        inCallback = true;
        try
        {
            if (!isSilent) RunOncePerPlayCallbacks();
            if (current == null) NotifyListeners();
        }
        finally
        {
            stackDepth = 0;
            inCallback = false;
        }
    }

    void RunOncePerPlayCallbacks()
    {
        if (callbackExcute) return;
        callbackExcute = true;
        onFinishedCallBack?.Call();
        onfinishedDelegate?.Invoke();
    }

    void NotifyListeners()
    {
        bool isPress = isSilent;
        if (isPress) onfinishedCallBack?.Invoke(amountPerDelta >= 0);   // the click comes first: a listener may hide the button
        using (CurrentScope.Enter(ref current, this))
        {
            if (onFinished is { Count: > 0 }) RunList(isPress);
            if (!isPress && eventReceiver != null && !string.IsNullOrEmpty(callWhenFinished)) eventReceiver.Send(callWhenFinished, this);
        }
        if (!isPress) onfinishedCallBack?.Invoke(amountPerDelta >= 0);
    }

    /// <summary>Listeners may add or remove listeners for the next run.</summary>
    void RunList(bool isPress)
    {
        var running = mTemp = onFinished!;
        var next = onFinished = [];
        try { EventDelegate.Execute(isPress ? running.FindAll(static listener => listener.oneShot) : running); }
        finally
        {
            mTemp = null;
            foreach (var listener in running)
                if (!listener.oneShot) EventDelegate.Add(next, listener, false);   // without effect if SetOnFinished has begun another list
        }
    }

    /// <summary>Calls the function each time the tween finishes, in place of those added before.</summary>
    public void SetOnFinished(EventDelegate.Callback callback) => onFinished = [new(callback)];
    public void SetOnFinished(EventDelegate listener) => onFinished = [listener];
    /// <summary>Calls the function each time the tween finishes.</summary>
    public void AddOnFinished(EventDelegate.Callback callback) => EventDelegate.Add(onFinished, callback);
    public void AddOnFinished(EventDelegate listener) => EventDelegate.Add(onFinished, listener);
    public void RemoveOnFinished(EventDelegate listener)
    {
        onFinished?.Remove(listener);
        mTemp?.Remove(listener);
    }
}
