namespace EbonEngine;

/// <summary>Frame times in seconds. All except <see cref="RealNow"/> are constant during a frame.</summary>
public static class Time
{
    static FrameClock Clock => Engine.Current.Clock;

    /// <summary>The number of frames since start-up.</summary>
    public static int Frame => Clock.Frame;
    /// <summary>
    /// The scaled time since start-up, at the beginning of this frame. It stops while a hidden window pauses the game, as sounds and
    /// animations do. So at normal speed it tells how far a sound has played; the sound itself does not.
    /// </summary>
    public static float Now => (float)Clock.Now;
    /// <summary>Scaled seconds since the last frame.</summary>
    public static float Delta => Clock.Delta * Clock.Scale;
    /// <summary>The time since start-up, which also goes on while <see cref="Scale"/> is 0 or a hidden window pauses the game.</summary>
    public static float UnscaledNow => (float)Clock.UnscaledNow;
    public static float UnscaledDelta => Clock.Delta;
    /// <summary>The time since start-up at this very moment, for measuring within a frame.</summary>
    public static float RealNow => (float)Clock.RealNow;
    /// <summary>1 is normal speed, 0 a pause.</summary>
    public static float Scale { get => Clock.Scale; set => Clock.Scale = value; }
    public static float FixedStep { get => Clock.FixedStep; set => Clock.FixedStep = value; }
}
