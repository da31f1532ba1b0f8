using System.Collections.Concurrent;
using Client.Core;

namespace Host;

/// <summary>
/// The host application on a desktop. It answers device queries with the machine's real values. Features that need a phone or a
/// distribution platform fail in the form that scripts expect: a string whose first field is "error".
/// </summary>
public sealed partial class HostActivity : HostObject, IHostActivity, IDisposable
{
    readonly HostSettings settings;
    readonly IDesktop desktop;
    readonly ConcurrentQueue<HostMessage> messages = new();
    Action? startAgain;

    public HostActivity(HostSettings settings, IDesktop desktop) : base("the host activity")
    {
        this.settings = settings;
        this.desktop = desktop;
        recorder = new VoiceRecorder(Send);
        reminders = new Reminders(desktop.Notify);
        AnswerForMachine();
        AnswerForFiles();
        AnswerForWindow();
        AnswerForPlatform();
        AnswerForReminders();
        AnswerForVoice();
        AnswerForMedia();
    }

    /// <summary>Queues a message for the client's next frame. Thread-safe.</summary>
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
        // External code is never loaded, so every class lookup returns null.
        "dalvik.system.DexClassLoader" => new HostObject(className).Answer("loadClass", (string _) => (object?)null),
        _ => throw new TypeLoadException($"the host has no class {className}"),
    };

    /// <summary>Called at exit, after the engine has shut down.</summary>
    public void Dispose()
    {
        reminders.Dispose();
        recorder.Dispose();
        startAgain?.Invoke();
    }
}
