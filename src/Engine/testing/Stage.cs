namespace EbonEngine;

/// <summary>
/// A fresh engine without a window, on a clock that only <see cref="Step"/> moves, with folders of its own that go with it.
/// </summary>
public sealed class Stage : IDisposable
{
    double seconds;
    readonly RecordingDevice device = new();
    public HiddenWindow Window { get; } = new(1280, 720);
    public Engine Engine { get; }
    public IReadOnlyList<RecordedDraw> Draws => device.LastFrame;

    public Stage()
    {
        Engine = new Engine(Window, device, () => seconds);
        string files = Path.Combine(Path.GetTempPath(), "stage-" + Guid.NewGuid().ToString("N"));
        Application.Folders = new(files, Path.Combine(files, "writable"), Path.Combine(files, "package"), Path.Combine(files, "cache"));
    }

    public void Step(int frames = 1, double delta = 1 / 30.0)
    {
        for (; frames > 0; frames--)
        {
            seconds += delta;
            Engine.Step();
        }
    }

    public void Dispose()
    {
        string files = Engine.Application.Folders.Data;
        Engine.Dispose();
        if (Directory.Exists(files)) Directory.Delete(files, recursive: true);
    }
}
