namespace EbonEngine;

/// <summary>Divides the time of an external clock into frames and fixed steps.</summary>
sealed class FrameClock(Func<double> read)
{
    /// <summary>The limit per frame. After a longer stall the backlog is dropped, since catching up would stall even longer.</summary>
    const int MaxFixedSteps = 10;

    readonly double start = read();
    double lastFixedStep, nextFrame;
    int fixedSteps;

    public int Frame { get; private set; }
    public double Now { get; private set; }
    public double UnscaledNow { get; private set; }
    /// <summary>In real seconds: <see cref="Scale"/> does not change it.</summary>
    public float Delta { get; private set; }
    public float Scale
    {
        get;
        set => field = float.IsFinite(value) ? value : throw new ArgumentOutOfRangeException(nameof(value), "Time would never go on.");
    } = 1;
    public float FixedStep
    {
        get;
        set => field = value > 0 ? value : throw new ArgumentOutOfRangeException(nameof(value), "A fixed step takes time.");
    } = 0.02f;
    public int TargetFrameRate = 30;
    /// <summary>Skips the wait before the next frame.</summary>
    public bool SkipsWait;
    public double RealNow => read() - start;

    /// <param name="paused">No frame starts, and <see cref="Now"/> stands still. The unscaled time goes on, so the next frame is short.</param>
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
        if (fixedSteps++ < MaxFixedSteps)
        {
            lastFixedStep += FixedStep;
            return true;
        }
        lastFixedStep = Now;
        return false;
    }

    /// <summary>
    /// Frames are scheduled at fixed intervals, so a late wake-up does not delay later frames and the average rate holds. A delay
    /// of more than one frame is not made up for.
    /// </summary>
    public void WaitForNextFrame()
    {
        bool isDue = SkipsWait || TargetFrameRate <= 0;
        SkipsWait = false;
        if (isDue) return;
        double step = 1.0 / TargetFrameRate, now = RealNow;
        nextFrame = Math.Clamp(nextFrame + step, now - step, now + step);
        if (nextFrame > now) Thread.Sleep((int)Math.Ceiling((nextFrame - now) * 1000)); // whole milliseconds, never early
    }
}
