using EbonEngine;

namespace Client.GameUI;

/// <summary>A window's layout, kept for a while so that the window opens again at once.</summary>
sealed class WindowTemplateInfo
{
    public string windowName = "";
    /// <summary>Null while its bundle is loading, and after a failed load.</summary>
    public GameObject? windowObj;
    /// <summary>How many seconds it stays after <see cref="startTime"/>.</summary>
    public float timeOut;
    /// <summary>When it was last asked for, in seconds since the start.</summary>
    public float startTime;
}
