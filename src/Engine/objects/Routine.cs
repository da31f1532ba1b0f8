namespace EbonEngine;

/// <summary>A coroutine and its handle. It ends when its iterator does, on <see cref="Stop"/>, or when its component is destroyed.</summary>
public sealed class Routine : Wait
{
    readonly ScriptBehaviour owner;
    readonly IEnumerator<Wait?> steps;
    bool done;
    int lastFrame;

    internal Routine(ScriptBehaviour owner, IEnumerator<Wait?> steps)
    {
        this.owner = owner;
        this.steps = steps;
    }

    public override bool Done => done || owner == null;
    internal bool AtEndOfFrame => ReferenceEquals(steps.Current, EndOfFrame);

    /// <summary>Prevents further steps; a step in progress runs to its next yield.</summary>
    public void Stop() => done = true;

    /// <summary>Runs at most one step per frame, counting the first step inside the start call.</summary>
    internal void StepWhenDue(int frame)
    {
        if (lastFrame != frame) Step(frame, unlessWaiting: true);
    }

    internal void Step(int frame, bool unlessWaiting = false)
    {
        try
        {
            if (unlessWaiting && steps.Current is { Done: false }) return;
            lastFrame = frame;
            if (!steps.MoveNext()) done = true;   // the step may have called Stop
        }
        catch (Exception e) { done = true; Log.Exception(e, owner); }
    }

    internal bool Ended { get; private set; }

    /// <summary>Disposes the iterator, which runs its finally blocks.</summary>
    internal void End()
    {
        Ended = true;
        try { steps.Dispose(); }
        catch (Exception e) { Log.Exception(e, owner); }
    }
}
