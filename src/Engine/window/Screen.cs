namespace EbonEngine;

/// <summary>The window's picture, in pixels.</summary>
public static class Screen
{
    static Window Window => Engine.Current.Window;

    public static int Width => Window.Width;
    public static int Height => Window.Height;
    /// <summary>0 where the screen does not tell.</summary>
    public static float Dpi => Window.Dpi;
    public static bool FullScreen { get => Window.FullScreen; set => Window.FullScreen = value; }
    /// <summary>Whether the screen may go dark while nobody touches it.</summary>
    public static bool Sleeps { get => Window.ScreenSleeps; set => Window.ScreenSleeps = value; }

    /// <summary>A window stays a window, and a full screen stays full.</summary>
    public static void SetResolution(int width, int height) => Window.Resize(width, height);
}
