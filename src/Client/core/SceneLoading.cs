namespace Client.Core;

/// <summary>Tells the folders below the scene code that a scene is loading. Only the scene code sets it.</summary>
static class SceneLoading
{
    /// <summary>The old scene's bundles then close all at once, and released assets are not marked for unloading.</summary>
    public static bool InProgress { get; set; }

    /// <summary>A scene switch is in progress or has just ended, so the frame rate is not representative.</summary>
    public static bool IsSettling { get; set; }
}
