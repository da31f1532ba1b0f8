using EbonEngine;

namespace Client.GameUI;

/// <summary>A window's layout, kept for a while so that the window opens again at once.</summary>
sealed class WindowTemplateInfo
{
    public string windowName = "";
    /// <summary>None while its bundle is still on the way, and when it did not come.</summary>
    public GameObject? windowObj;
    /// <summary>How many seconds it stays after <see cref="startTime"/>.</summary>
    public float timeOut;
    /// <summary>When it was last asked for, in seconds since the start.</summary>
    public float startTime;
}
