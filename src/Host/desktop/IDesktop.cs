namespace Host;

/// <summary>What the player sees of the host outside of the game's picture.</summary>
public interface IDesktop
{
    /// <summary>Waits for the player's choice: the number of the button, or that of the last one when the question is dismissed.</summary>
    int Ask(string title, string text, params string[] buttons);
    /// <summary>Lets the player choose a picture file; the answer, possibly none, may come on any thread.</summary>
    void PickPicture(Action<string?> picked);
    /// <summary>Only web addresses come here.</summary>
    void OpenLink(Uri address);
    void Notify(string title, string text);
    /// <summary>Shows that the program is at work, until it is called with none.</summary>
    void ShowBusy(string? text);
    /// <summary>Starts the program again, with the options it was started with.</summary>
    void StartAgain();
}
