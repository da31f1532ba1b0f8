namespace EbonEngine;

/// <summary>
/// The test fixture: a fresh headless engine with temporary folders, on a clock that only the test advances. Exceptions in
/// scripts and logged errors fail the test at the next step or on disposal, except inside <see cref="ErrorsOf"/>.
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
    /// <summary>The draw calls of the last frame.</summary>
    public IReadOnlyList<RecordedDraw> Draws => device.LastFrame;

    public Stage(int width = 1280, int height = 720)
    {
        Window = new HiddenWindow(width, height);
        Sound = new SilentDevice(() => seconds);
        Engine = new Engine(Window, device, () => seconds, Sound);
        Log.Received += Keep;   // the engine's own event, which ends with it
        Application.Folders = new(files, Path.Combine(files, "writable"), Path.Combine(files, "package"), Path.Combine(files, "cache"));
    }

    /// <summary>Turn it off in tests that do not care about logged errors.</summary>
    public bool ErrorsFail { get; set; } = true;

    /// <param name="delta">Seconds per frame; the default is a power of two, so that the times of frames are exact.</param>
    public void Step(int frames = 1, double delta = 1 / 32.0)
    {
        for (; frames > 0; frames--)
        {
            seconds += delta;
            Engine.Step();
            FailOnErrors();
        }
    }

    /// <summary>Advances the clock without running a frame.</summary>
    public void Wait(double delta) => seconds += delta;

    /// <summary>
    /// Runs an action and returns the errors that it logged. They do not fail the test; later ones do, even if <see cref="ErrorsFail"/> was off.
    /// </summary>
    public string[] ErrorsOf(Action act)
    {
        FailOnErrors();
        errors.Clear();   // of a time when they did not fail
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

    /// <summary>Retries, because a background thread may still be writing a file.</summary>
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
