namespace EbonEngine;

/// <summary>The frame's times in seconds. All but <see cref="RealNow"/> stand still during a frame.</summary>
public static class Time
{
    static FrameClock Clock => Engine.Current.Clock;
    public static int Frame => Clock.Frame;
    public static float Now => (float)Clock.Now;
    public static float Delta => Clock.Delta * Clock.Scale;
    public static float UnscaledDelta => Clock.Delta;
    public static float RealNow => (float)Clock.RealNow;
    public static float Scale { get => Clock.Scale; set => Clock.Scale = value; }
    public static float FixedStep { get => Clock.FixedStep; set => Clock.FixedStep = value; }
}

sealed class FrameClock(Func<double> read)
{
    readonly double start = read();
    double frameStart, nextFrame, fixedDue;

    public int Frame { get; private set; }
    public double Now { get; private set; }
    public float Delta { get; private set; }
    public float Scale = 1, FixedStep = 0.02f;
    public int TargetFrameRate = 30;
    public double RealNow => read() - start;

    /// <param name="paused">The time that passes belongs to no frame.</param>
    public void BeginFrame(bool paused = false)
    {
        double now = RealNow;
        Delta = (float)(now - frameStart);
        frameStart = now;
        if (paused) return;
        Now += Delta * Scale;
        Frame++;
    }

    /// <summary>True once for each fixed step that the frame's time has reached.</summary>
    public bool TakeFixedStep()
    {
        if (fixedDue > Now) return false;
        fixedDue += FixedStep;
        return true;
    }

    /// <summary>
    /// Frames are due at even steps, so one that wakes late does not delay those after it and the rate holds on
    /// average. What is late by more than a whole frame is not made up for.
    /// </summary>
    public void WaitForNextFrame()
    {
        if (TargetFrameRate <= 0) return;
        double step = 1.0 / TargetFrameRate, now = RealNow;
        nextFrame = Math.Clamp(nextFrame + step, now - step, now + step);
        if (nextFrame > now) Thread.Sleep((int)Math.Ceiling((nextFrame - now) * 1000)); // whole milliseconds, never early
    }
}
