using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// The system's keyboard on the screen, for the toolkit's text fields. It belongs to the engine; how much of the window it
/// covers is the host's knowledge.
/// </summary>
public sealed class JAndroidKeyboard : IScreenKeyboard
{
    /// <summary>Room for the system's own line above the keys, in pixels.</summary>
    const int LineHeight = 180;

    static JAndroidKeyboard? instance;
    static SoftKeyboard? mKeyboard;

    /// <summary>Text fields open it from now on. Where real keys type into them they need none.</summary>
    internal static void Offer()
    {
        if (SoftKeyboard.Supported) UIInput.openKeyboard = static (text, isSecret, type) => Open(text, 0, false, false, isSecret, false, "", type);
    }

    /// <summary>Takes the place of the one that is open. Only the text counts, and whether it is a secret.</summary>
    public static JAndroidKeyboard Open(string initialText, int type, bool correction, bool multiline, bool secure, bool alert, string placeholder, int keyboardtype)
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

    /// <summary>What it covers, in the window's pixels from the top. Nothing when it is hidden or the host cannot tell.</summary>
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
            return isCovered ? new(0, bottom, width, height - bottom + top) : default;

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

    // The keyboard has its own place on the screen.
    public void SetPosition(float x, float y) { }
    public void SetUIScreenSize() { }
}
