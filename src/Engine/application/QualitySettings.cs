namespace EbonEngine;

/// <summary>Global rendering quality settings.</summary>
public static class QualitySettings
{
    static Engine Engine => Engine.Current;

    /// <summary>0 (low) to 3 (highest). The engine only stores it; effects read it.</summary>
    public static int Level { get => Engine.QualityLevel; set => Engine.QualityLevel = Math.Clamp(value, 0, 3); }
    /// <summary>Only stored for games: the engine shades with one light.</summary>
    public static int PixelLightCount { get => Engine.PixelLightCount; set => Engine.PixelLightCount = Math.Max(value, 0); }
    /// <summary>Screen refreshes per presented frame; 0 turns vsync off.</summary>
    public static int VsyncCount { get => Engine.Window.VsyncCount; set => Engine.Window.VsyncCount = Math.Clamp(value, 0, 4); }
}
