namespace EbonEngine;

/// <summary>
/// What a routine can wait for, asked once per frame. Yielding null waits for the next frame. Routines, bundle
/// requests and web requests are waits themselves.
/// </summary>
public abstract class Wait
{
    public abstract bool Done { get; }

    /// <summary>Resumes after all cameras have drawn, with the finished picture readable.</summary>
    public static Wait EndOfFrame { get; } = new Until(() => true);
    public static Wait Seconds(float seconds) { double due = Time.Now + seconds; return new Until(() => Time.Now >= due); }

    sealed class Until(Func<bool> test) : Wait { public override bool Done => test(); }
}

/// <summary>The handle of a started routine.</summary>
public sealed class Routine(ScriptBehaviour owner, IEnumerator<Wait?> steps) : Wait
{
    bool done;
    internal int LastFrame;

    public override bool Done => done || owner == null;
    internal bool AtEndOfFrame => ReferenceEquals(steps.Current, EndOfFrame);
    public void Stop() => done = true;

    internal void Step()
    {
        try { done |= !steps.MoveNext(); }
        catch (Exception e) { done = true; Log.Exception(e, owner); }
    }

    internal bool Ready => steps.Current is not { } wait || wait.Done;
}

sealed class RoutineList
{
    readonly List<Routine> routines = [];

    public Routine Start(ScriptBehaviour owner, IEnumerator<Wait?> steps)
    {
        var routine = new Routine(owner, steps) { LastFrame = Time.Frame };
        routine.Step();
        if (!routine.Done) routines.Add(routine);
        return routine;
    }

    /// <summary>The frame number keeps a routine from a second step in the frame of its start.</summary>
    public void Step(int frame)
    {
        for (int i = 0; i < routines.Count; i++)
        {
            var routine = routines[i];
            if (routine.Done || routine.LastFrame == frame || routine.AtEndOfFrame || !routine.Ready) continue;
            routine.LastFrame = frame;
            routine.Step();
        }
        routines.RemoveAll(static r => r.Done);
    }

    public void StepEndOfFrame()
    {
        int end = routines.Count;
        for (int i = 0; i < end; i++)
            if (!routines[i].Done && routines[i].AtEndOfFrame) routines[i].Step();
    }
}
