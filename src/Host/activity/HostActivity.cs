using System.Collections.Concurrent;
using Client.Core;

namespace Host;

/// <summary>
/// The application that the client runs in, on a desktop. What the machine has it answers truly. What only a phone or a
/// distribution platform has it refuses in the form that scripts know for a failure: a text whose first field is "error".
/// </summary>
public sealed partial class HostActivity : HostObject, IHostActivity, IDisposable
{
    readonly HostSettings settings;
    readonly IDesktop desktop;
    readonly ConcurrentQueue<HostMessage> messages = new();
    bool startAgain;

    public HostActivity(HostSettings settings, IDesktop desktop) : base("the host activity")
    {
        (this.settings, this.desktop) = (settings, desktop);
        (recorder, reminders) = (new VoiceRecorder(Send), new Reminders(desktop.Notify));
        AnswerForMachine();
        AnswerForFiles();
        AnswerForWindow();
        AnswerForPlatform();
        AnswerForReminders();
        AnswerForVoice();
        AnswerForMedia();
    }

    /// <summary>Tells the client something, from any thread. It hears it in its next frame.</summary>
    public void Send(string operation, string text) => messages.Enqueue(new(operation, text));

    public void TakeMessages(List<HostMessage> taken)
    {
        recorder.Listen();
        while (messages.TryDequeue(out var message)) taken.Add(message);
    }

    public IHostObject Create(string className, params object?[] arguments) => className switch
    {
        "android.graphics.Rect" => new ScreenArea(0, 0, 0, 0),
        "android.content.IntentFilter" => new HostObject(className),
        // Code from outside is not run here, so there is no class to be found.
        "dalvik.system.DexClassLoader" => new HostObject(className).Answer("loadClass", (string _) => (object?)null),
        _ => throw new TypeLoadException($"the host has no class {className}"),
    };

    /// <summary>The end of the program, after the engine's.</summary>
    public void Dispose()
    {
        reminders.Dispose();
        recorder.Dispose();
        if (startAgain) desktop.StartAgain();
    }
}
