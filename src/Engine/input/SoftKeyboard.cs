namespace EbonEngine;

/// <summary>
/// One line of text being entered. On a phone its keyboard slides over the window; on a desktop the real one types
/// into it, so text fields work alike on both. Return confirms, Escape dismisses.
/// </summary>
public sealed class SoftKeyboard
{
    SoftKeyboard(string text, bool secure) => (Text, Secure) = (text, secure);

    /// <summary>The system has a keyboard on the screen, and no other that the player would rather use.</summary>
    public static bool Supported => Engine.Current.Window.HasSoftKeyboard;
    /// <summary>A keyboard on the screen covers part of the window.</summary>
    public static bool Visible => Engine.Current.Window.SoftKeyboardShown;

    public string Text { get; set; }
    /// <summary>The system neither suggests nor remembers what is typed.</summary>
    public bool Secure { get; }
    public bool Done { get; private set; }
    public bool Cancelled { get; private set; }

    /// <summary>Setting it to false closes the keyboard; a closed one stays closed.</summary>
    public bool Active
    {
        get => Engine.Current.Input.Keyboard == this;
        set { if (!value && Active) Close(); }
    }

    /// <summary>Takes the typing over from the keyboard that was open before.</summary>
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
        (Done, Cancelled) = (!cancelled, cancelled);
        Close();
    }

    static void Close()
    {
        Engine.Current.Input.Keyboard = null;
        Engine.Current.Window.ImeEnabled = false;
    }
}
