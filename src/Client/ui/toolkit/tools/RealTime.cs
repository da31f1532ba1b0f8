using EbonEngine;

namespace Client.Toolkit;

/// <summary>The clock of everything that must go on while the game's own time stands still. In seconds.</summary>
public static class RealTime
{
    public static float time => Time.UnscaledNow;
    public static float deltaTime => Time.UnscaledDelta;
}
