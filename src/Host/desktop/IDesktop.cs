namespace Host;

/// <summary>The host's desktop UI outside the game view: dialogs, links and notifications.</summary>
public interface IDesktop
{
    /// <summary>Shows a modal dialog. Returns the index of the chosen button, or of the last one if it is dismissed.</summary>
    int Ask(string title, string text, params string[] buttons);
    /// <summary>Opens a file dialog for an image. The callback gets the path or null, on any thread.</summary>
    void PickPicture(Action<string?> picked);
    /// <summary>Only HTTP and HTTPS URLs are passed.</summary>
    void OpenLink(Uri address);
    void Notify(string title, string text);
    /// <summary>Shows a busy indicator with the text; null hides it.</summary>
    void ShowBusy(string? text);
    /// <summary>Call while the window is open. The action, called when it has closed, starts the program again with the same arguments and window.</summary>
    Action PrepareRestart();
}
