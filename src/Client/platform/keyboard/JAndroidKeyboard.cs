using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// The on-screen keyboard for the toolkit's text fields. The engine owns the keyboard; the host reports how much of the window it
/// covers.
/// </summary>
public sealed class JAndroidKeyboard : IScreenKeyboard
{
    /// <summary>The height of the system's input line above the keys, in pixels.</summary>
    const int LineHeight = 180;

    static JAndroidKeyboard? instance;
    static SoftKeyboard? mKeyboard;

    /// <summary>Replaces any open keyboard. Only <paramref name="initialText"/> and <paramref name="secure"/> are used.</summary>
    public static JAndroidKeyboard Open(string initialText, int type, bool correction, bool multiline, bool secure, bool alert, string placeholder,
        int keyboardtype)
    {
        mKeyboard = SoftKeyboard.Open(initialText, secure);
        return instance ??= new();
    }

    public bool active
    {
        get => mKeyboard is { Active: true };
        set { if (!value && mKeyboard is not null) mKeyboard.Active = false; }
    }

    public bool wasCanceled => mKeyboard is { Cancelled: true };
    public bool done => mKeyboard is { Done: true };

    public string text
    {
        get => mKeyboard?.Text ?? "";
        set { if (mKeyboard is not null) mKeyboard.Text = value; }
    }

    public int akeyboardheight
    {
        get
        {
            var area = GetKeyboardRect();
            JLog.Log("keyboard rect is ({0}, {1}, {2}, {3})", area.X, area.Y, area.Width, area.Height);
            return area.Height > 0 ? (int)area.Height + LineHeight : 0;
        }
    }

    /// <summary>The covered area, in window pixels from the top. Empty if the keyboard is hidden or the host cannot tell.</summary>
    public Rect GetKeyboardRect()
    {
        if (!SoftKeyboard.Visible || HostBridge.Activity is not { } host) return default;
        try
        {
            var view = Child(Child(host, "getWindow"), "getDecorView");
            int height = Measure("getHeight"), viewBottom = Measure("getBottom"), width = Measure("getWidth"), viewTop = Measure("getTop");
            JLog.Log("decorView is {0}, {1}, {2}, {3}", height, viewBottom, width, viewTop);

            var visible = host.Create("android.graphics.Rect");
            view.Call("getWindowVisibleDisplayFrame", visible);
            int bottom = Edge("bottom"), top = Edge("top"), left = Edge("left"), right = Edge("right");
            JLog.Log("rect is {0}, {1}, {2}, {3}", top, bottom, left, right);

            bool isCovered = height - bottom >= 1 && bottom > 0;
            return isCovered ? new(0, bottom, width, height - bottom + top) : default;   // the height includes that of the status bar

            int Measure(string method) => (int)view.Call(method)!;
            int Edge(string field) => (int)visible.Get(field)!;
        }
        catch (Exception e)
        {
            JLog.LogError("get android keyboard rect error {0}", e.Message);
            return default;
        }
    }

    static IHostObject Child(IHostObject parent, string method) => (IHostObject)parent.Call(method)!;

    // No-ops: the system positions the keyboard.
    public void SetPosition(float x, float y) { }
    public void SetUIScreenSize() { }
}
