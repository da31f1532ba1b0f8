namespace EbonEngine;

public static class Screen
{
    public static int Width => Engine.Current.Window.Width;
    public static int Height => Engine.Current.Window.Height;
    public static float Dpi => Engine.Current.Window.Dpi;
}
