using Client.GameUI;
using EbonEngine;

namespace Client.Actor;

/// <summary>The size of an avatar's sprite in UI units, and the size in pixels that its render texture needs on the present screen.</summary>
readonly record struct AvatarSize(int Width, int Height, float Scale)
{
    /// <summary>Smaller screens are treated as having this size.</summary>
    const float MinScreenWidth = 720, MinScreenHeight = 1440;
    const int MaxPixels = 8192;

    public int rtWidth => Pixels(Width, Screen.Width, MinScreenWidth);
    public int rtHeight => Pixels(Height, Screen.Height, MinScreenHeight);

    int Pixels(int units, int screenSide, float leastScreenSide)
    {
        var root = GameUIManager.instance!.uiRootComponent;
        float pixelsPerUnit = root.fitWidth ? (float)Screen.Width / root.manualWidth : (float)Screen.Height / root.manualHeight;
        float boost = screenSide < leastScreenSide ? leastScreenSide / screenSide : 1;
        return Math.Clamp((int)(Scale * (pixelsPerUnit * boost * units)), 1, MaxPixels);
    }
}
