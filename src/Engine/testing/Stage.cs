namespace EbonEngine;

/// <summary>
/// A fresh engine without a window, on a clock that only <see cref="Step"/> moves, with folders of its own that go with it.
/// What a script throws, and what the code under test logs as an error, fails the test with the next step or at the end,
/// unless it asks for <see cref="ErrorsOf"/>.
/// </summary>
public sealed class Stage : IDisposable
{
    readonly RecordingDevice device = new();
    readonly List<string> errors = [];
    readonly string files = Path.Combine(Path.GetTempPath(), "stage-" + Guid.NewGuid().ToString("N"));
    double seconds;

    public HiddenWindow Window { get; }
    public Engine Engine { get; }
    public SilentDevice Sound { get; }
    /// <summary>What the last frame drew.</summary>
    public IReadOnlyList<RecordedDraw> Draws => device.LastFrame;

    public Stage(int width = 1280, int height = 720)
    {
        Window = new HiddenWindow(width, height);
        Sound = new SilentDevice(() => seconds);
        Engine = new Engine(Window, device, () => seconds, Sound);
        Log.Received += Keep;
        Application.Folders = new(files, Path.Combine(files, "writable"), Path.Combine(files, "package"), Path.Combine(files, "cache"));
    }

    /// <summary>Off for tests in which errors are nothing special.</summary>
    public bool ErrorsFail { get; set; } = true;

    /// <param name="delta">Seconds from frame to frame.</param>
    public void Step(int frames = 1, double delta = 1 / 32.0)
    {
        for (; frames > 0; frames--)
        {
            seconds += delta;
            Engine.Step();
            FailOnErrors();
        }
    }

    /// <summary>Lets time pass within a frame.</summary>
    public void Wait(double delta) => seconds += delta;

    /// <summary>What is logged as an error while this runs, for tests of failures.</summary>
    public string[] ErrorsOf(Action act)
    {
        FailOnErrors();
        ErrorsFail = false;
        try
        {
            act();
            return [.. errors];
        }
        finally
        {
            ErrorsFail = true;
            errors.Clear();
        }
    }

    public void Dispose()
    {
        Engine.Dispose();
        DeleteFiles();
        FailOnErrors();
    }

    /// <summary>Another thread may just be writing its last file.</summary>
    void DeleteFiles()
    {
        for (int tries = 1; Directory.Exists(files); tries++)
            try { Directory.Delete(files, recursive: true); }
            catch (IOException) when (tries < 100) { Thread.Sleep(10); }
    }

    void Keep(string text, string trace, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Exception or LogKind.Assertion) errors.Add($"{text}\n{string.Join('\n', trace.Split('\n').Take(8))}");
    }

    void FailOnErrors()
    {
        if (errors.Count == 0 || !ErrorsFail) return;
        string all = string.Join("\n", errors);
        errors.Clear();
        throw new InvalidOperationException("Logged: " + all);
    }
}
