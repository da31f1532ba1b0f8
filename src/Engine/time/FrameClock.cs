namespace EbonEngine;

/// <summary>Divides the time that somebody else's clock tells into frames and fixed steps.</summary>
sealed class FrameClock(Func<double> read)
{
    /// <summary>After a pause longer than these the fixed steps start afresh: catching up would take longer still.</summary>
    const int MostFixedSteps = 10;

    readonly double start = read();
    double lastFixedStep, nextFrame;
    int fixedSteps;

    public int Frame { get; private set; }
    public double Now { get; private set; }
    public double UnscaledNow { get; private set; }
    public float Delta { get; private set; }
    public float Scale = 1;
    public float FixedStep { get; set => field = value > 0 ? value : throw new ArgumentOutOfRangeException(nameof(value), "A fixed step takes time."); } = 0.02f;
    public int TargetFrameRate = 30;
    /// <summary>The next frame begins as soon as this one has ended.</summary>
    public bool Hurries;
    public double RealNow => read() - start;

    /// <param name="paused">The time that passes belongs to no frame.</param>
    public void BeginFrame(bool paused = false)
    {
        double now = RealNow;
        Delta = (float)(now - UnscaledNow);
        UnscaledNow = now;
        if (paused) return;
        Now += Delta * Scale;
        Frame++;
        fixedSteps = 0;
    }

    /// <summary>True once for each fixed step that the frame's time has reached.</summary>
    public bool TakeFixedStep()
    {
        if (Now - lastFixedStep < FixedStep) return false;
        if (fixedSteps++ < MostFixedSteps)
        {
            lastFixedStep += FixedStep;
            return true;
        }
        lastFixedStep = Now;
        return false;
    }

    /// <summary>
    /// Frames are due at even steps, so one that wakes late does not delay those after it and the rate holds on
    /// average. What is late by more than a whole frame is not made up for.
    /// </summary>
    public void WaitForNextFrame()
    {
        bool isDue = Hurries || TargetFrameRate <= 0;
        Hurries = false;
        if (isDue) return;
        double step = 1.0 / TargetFrameRate, now = RealNow;
        nextFrame = Math.Clamp(nextFrame + step, now - step, now + step);
        if (nextFrame > now) Thread.Sleep((int)Math.Ceiling((nextFrame - now) * 1000)); // whole milliseconds, never early
    }
}
