using Client.Platform;
using EbonEngine;

namespace Host.Tests;

/// <summary>
/// The desktop's host activity with an engine without a window, and a desktop that nobody sees.
/// The client's bridge leads to it. Whatever it answers can be replaced with <see cref="HostObject.Answer"/>.
/// </summary>
sealed class TestHost : IDesktop, IDisposable
{
    public Stage Stage { get; } = new();
    public HostActivity Activity { get; }
    /// <summary>What the player sees and the desktop is asked for, in order.</summary>
    public List<string> Shown { get; } = [];
    /// <summary>The button that the player presses, and the picture that he chooses.</summary>
    public int Choice { get; set; }
    public string? Picture { get; set; }

    public TestHost(HostSettings? settings = null)
    {
        Directory.CreateDirectory(Application.Folders.Cache);
        HostBridge.Activity = Activity = new HostActivity(settings ?? new HostSettings(), this);
    }

    public void Put(string packedFile, string text)
    {
        string file = Path.Combine(Application.Folders.Package, packedFile);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    public List<HostMessage> Messages()
    {
        var messages = new List<HostMessage>();
        Activity.TakeMessages(messages);
        return messages;
    }

    public void Dispose()
    {
        HostBridge.Activity = null;
        Activity.Dispose();
        Stage.Dispose();
    }

    int IDesktop.Ask(string title, string text, params string[] buttons)
    {
        Shown.Add($"{text} [{string.Join('|', buttons)}]");
        return Choice;
    }

    void IDesktop.PickPicture(Action<string?> picked) => picked(Picture);
    void IDesktop.OpenLink(Uri address) => Shown.Add($"open {address}");
    void IDesktop.Notify(string title, string text) { lock (Shown) Shown.Add($"{title}: {text}"); }
    void IDesktop.ShowBusy(string? text) => Shown.Add($"busy {text}");
    void IDesktop.StartAgain() => Shown.Add("start again");
}
