using EbonEngine;

namespace Client.Toolkit;

/// <summary>Unscaled time in seconds, which keeps running while the game is paused.</summary>
public static class RealTime
{
    public static float time => Time.UnscaledNow;
    public static float deltaTime => Time.UnscaledDelta;
}
