namespace EbonEngine;

/// <summary>Frame times in seconds. All except <see cref="RealNow"/> are constant during a frame.</summary>
public static class Time
{
    static FrameClock Clock => Engine.Current.Clock;

    public static int Frame => Clock.Frame;
    /// <summary>The scaled time since start-up, at the beginning of this frame.</summary>
    public static float Now => (float)Clock.Now;
    public static float Delta => Clock.Delta * Clock.Scale;
    public static float UnscaledNow => (float)Clock.UnscaledNow;
    public static float UnscaledDelta => Clock.Delta;
    public static float RealNow => (float)Clock.RealNow;
    public static float Scale { get => Clock.Scale; set => Clock.Scale = value; }
    public static float FixedStep { get => Clock.FixedStep; set => Clock.FixedStep = value; }
}
