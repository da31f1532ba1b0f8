using Host;

namespace Bench;

/// <summary>A desktop without dialogs or notifications, for a client that runs unattended.</summary>
sealed class NoDesktop : IDesktop
{
    public int Ask(string title, string text, params string[] buttons) => 0;
    public void PickPicture(Action<string?> picked) => picked(null);
    public void OpenLink(Uri address) { }
    public void Notify(string title, string text) { }
    public void ShowBusy(string? text) { }
    public Action PrepareRestart() => static () => { };
}
