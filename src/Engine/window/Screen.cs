namespace EbonEngine;

/// <summary>The window's drawable area, in pixels.</summary>
public static class Screen
{
    static Window Window => Engine.Current.Window;

    public static int Width => Window.Width;
    public static int Height => Window.Height;
    /// <summary>0 if unknown.</summary>
    public static float Dpi => Window.Dpi;
    public static bool FullScreen { get => Window.FullScreen; set => Window.FullScreen = value; }
    /// <summary>Whether the screen may turn off while there is no input.</summary>
    public static bool Sleeps { get => Window.ScreenSleeps; set => Window.ScreenSleeps = value; }

    /// <summary>
    /// <see cref="Width"/> and <see cref="Height"/> follow some frames later. Does not change between windowed and full-screen mode.
    /// </summary>
    public static void SetResolution(int width, int height) => Window.Resize(width, height);
}
