using Client.Core;
using EbonEngine;

namespace Client.Platform;

/// <summary>A keyboard drawn by the host, which also holds all its state. For scripts: text fields use <see cref="JAndroidKeyboard"/>.</summary>
public sealed class JKeyboard
{
    static JKeyboard? instance;

    /// <summary>Returns the keyboard without showing it.</summary>
    public static JKeyboard Open(float x, float y, float width, int fontSize, string holder, string text, int keyboardType, int anchorHorizontal,
        int anchorVertical) =>
        instance ??= new();

    /// <summary>
    /// Shows the keyboard. Only the text, <paramref name="secure"/> and <paramref name="keyboardtype"/> are passed to the host.
    /// </summary>
    public static JKeyboard Open(string initialText, int type, bool correction, bool multiline, bool secure, bool alert, string placeholder, int keyboardtype)
    {
        HostBridge.Call("showSoftInput", initialText, 0, false, false, secure, false, "", keyboardtype);
        return instance ??= new();
    }

    /// <summary>Setting it to false closes the keyboard.</summary>
    public bool active
    {
        get => HostBridge.Call<bool>("hostkeyboardIsActive");
        set { if (!value) HostBridge.Call("hostkeyboardSetActive", false); }
    }

    public bool wasCanceled => false;
    public bool done => HostBridge.Call<bool>("hostkeyboardIsDone");
    public int akeyboardheight => HostBridge.Call<int>("hostKeyboardGetHeight");

    public string text
    {
        get => HostBridge.Call<string>("hostkeyboardGetText") ?? "";
        set => HostBridge.Call("hostkeyboardSetText", value);
    }

    /// <summary>Has no effect.</summary>
    public Color fontColor { get; set; }

    // No-ops: the host handles position and size.
    public void SetPosition(float x, float y) { }
    public static void SetUIScreenSize() { }
}
