namespace EbonEngine;

/// <summary>The state behind <see cref="Application"/>. It raises the events by comparing the window with the previous frame.</summary>
sealed class ApplicationState
{
    public string ProductName = "Ebon";
    public Folders Folders { get => field ??= Folders.ForProduct(ProductName); set; }
    public bool DevelopmentBuild, RunInBackground;
    public LoadingPriority LoadingPriority = LoadingPriority.BelowNormal;

    public event Action? LowMemory, Quitting;
    public event Action<bool>? FocusChanged, PausedChanged;
    bool focused = true, quit;

    public bool Paused { get; private set; }
    public bool HasQuit { get; private set; }

    /// <param name="covered">A full-screen video covers the game.</param>
    public void RaiseEvents(Window window, bool covered)
    {
        if (window.MemoryLow)
        {
            window.MemoryLow = false;
            Log.Notify(LowMemory);
        }
        bool pause = covered || !window.Visible && !RunInBackground;
        if (pause != Paused) Log.Notify(PausedChanged, Paused = pause);
        if (window.Focused != focused) Log.Notify(FocusChanged, focused = window.Focused);
    }

    public void RaiseQuit()
    {
        if (quit) return;
        quit = true;
        Log.Notify(Quitting);
        HasQuit = true;
    }
}
