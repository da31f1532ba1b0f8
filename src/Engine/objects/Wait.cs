namespace EbonEngine;

/// <summary>
/// A condition that a routine can yield, polled once per frame. Yielding null waits for the next frame. Routines, bundle requests
/// and web requests are waits too.
/// </summary>
public abstract class Wait
{
    public abstract bool Done { get; }

    /// <summary>Resumes after all cameras have rendered, when the finished frame can be read back.</summary>
    public static Wait EndOfFrame { get; } = new Until(() => true);
    /// <summary>In scaled time, so that it stands still in a pause.</summary>
    public static Wait Seconds(float seconds)
    {
        var clock = Engine.Current.Clock;
        double due = clock.Now + seconds;
        return new Until(() => clock.Now >= due);
    }

    internal static Wait For(Task work) => new Until(() => work.IsCompleted);

    sealed class Until(Func<bool> test) : Wait { public override bool Done => test(); }
}
