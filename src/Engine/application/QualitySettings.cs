namespace EbonEngine;

/// <summary>How much work a picture may be.</summary>
public static class QualitySettings
{
    static Engine Engine => Engine.Current;

    /// <summary>0 low to 3 highest. It changes nothing by itself: those who draw ask for it.</summary>
    public static int Level { get => Engine.QualityLevel; set => Engine.QualityLevel = Math.Clamp(value, 0, 3); }
    /// <summary>Lights that shade each pixel; the others are left out.</summary>
    public static int PixelLightCount { get => Engine.PixelLightCount; set => Engine.PixelLightCount = Math.Max(value, 0); }
    /// <summary>Refreshes of the screen that each picture waits for; 0 waits for none.</summary>
    public static int VsyncCount { get => Engine.Window.VsyncCount; set => Engine.Window.VsyncCount = Math.Clamp(value, 0, 4); }
}
