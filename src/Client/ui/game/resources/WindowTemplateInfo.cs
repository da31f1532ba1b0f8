using EbonEngine;

namespace Client.GameUI;

/// <summary>A cached layout, kept so that its window reopens without loading.</summary>
sealed class WindowTemplateInfo
{
    public string windowName = "";
    /// <summary>Null while its bundle is loading, and after a failed load.</summary>
    public GameObject? windowObj;
    /// <summary>Seconds after <see cref="startTime"/> at which it expires.</summary>
    public float timeOut;
    /// <summary>When it was last requested, in seconds since the start.</summary>
    public float startTime;
}
