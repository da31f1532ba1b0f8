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
    public static Wait Seconds(float seconds)
    {
        var clock = Engine.Current.Clock;
        double due = clock.Now + seconds;
        return new Until(() => clock.Now >= due);
    }

    sealed class Until(Func<bool> test) : Wait { public override bool Done => test(); }
}
