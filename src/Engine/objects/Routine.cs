namespace EbonEngine;

/// <summary>Work spread over frames, and its handle. It ends by itself, by <see cref="Stop"/> or with its component.</summary>
public sealed class Routine : Wait
{
    readonly ScriptBehaviour owner;
    readonly IEnumerator<Wait?> steps;
    bool done;
    int lastFrame;

    internal Routine(ScriptBehaviour owner, IEnumerator<Wait?> steps) => (this.owner, this.steps) = (owner, steps);

    public override bool Done => done || owner == null;
    internal bool AtEndOfFrame => ReferenceEquals(steps.Current, EndOfFrame);

    /// <summary>No further step; a step under way goes on to its end.</summary>
    public void Stop() => done = true;

    /// <summary>The frame number keeps a routine from a second step in one frame, that of its start included.</summary>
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
            done |= !steps.MoveNext();
        }
        catch (Exception e) { done = true; Log.Exception(e, owner); }
    }

    internal bool Ended { get; private set; }

    /// <summary>Runs what the routine has left to clean up.</summary>
    internal void End()
    {
        Ended = true;
        try { steps.Dispose(); }
        catch (Exception e) { Log.Exception(e, owner); }
    }
}
