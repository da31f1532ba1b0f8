namespace EbonEngine;

/// <summary>
/// Single-line text entry: a phone shows its on-screen keyboard, and a desktop uses the physical one. Return confirms, Escape cancels.
/// </summary>
public sealed class SoftKeyboard
{
    SoftKeyboard(string text, bool secure)
    {
        Text = text;
        Secure = secure;
    }

    /// <summary>The system has an on-screen keyboard.</summary>
    public static bool Supported => Engine.Current.Window.HasSoftKeyboard;
    /// <summary>An on-screen keyboard covers part of the window.</summary>
    public static bool Visible => Engine.Current.Window.SoftKeyboardShown;

    public string Text { get; set; }
    /// <summary>Password entry: the system neither suggests nor remembers the text.</summary>
    public bool Secure { get; }
    public bool Done { get; private set; }
    public bool Cancelled { get; private set; }

    /// <summary>Setting it to false closes the keyboard; a closed one stays closed.</summary>
    public bool Active
    {
        get => Engine.Current.Input.Keyboard == this;
        set { if (!value && Active) Close(); }
    }

    /// <summary>Replaces the keyboard that was open before.</summary>
    public static SoftKeyboard Open(string text, bool secure = false)
    {
        var keyboard = new SoftKeyboard(text, secure);
        Engine.Current.Input.Keyboard = keyboard;
        Engine.Current.Window.BeginText(secure);
        return keyboard;
    }

    internal void Type(string text)
    {
        foreach (char c in text)
        {
            if (c == '\n') { End(cancelled: false); return; }
            if (c != '\b') Text += c;
            else if (Text.Length > 0) Text = Text[..^(Text.Length > 1 && char.IsLowSurrogate(Text[^1]) ? 2 : 1)];
        }
    }

    internal void End(bool cancelled)
    {
        Done = !cancelled;
        Cancelled = cancelled;
        Close();
    }

    static void Close()
    {
        Engine.Current.Input.Keyboard = null;
        Engine.Current.Window.ImeEnabled = false;
    }
}
