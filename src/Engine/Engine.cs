namespace EbonEngine;

/// <summary>
/// Owns all state of one run. The static classes that scripts call (Time, Input, Screen, Application) hold no state and read it
/// from here, so a new engine is a fresh start and needs no resets.
/// </summary>
public sealed partial class Engine : IDisposable
{
    /// <summary>The engine behind the static classes: the one created last.</summary>
    public static Engine Current { get; private set; } = null!;

    public Window Window { get; }
    public GraphicsDevice Device { get; }
    /// <summary>Has a fixed seed, so that a test draws the same particles and weather in every run. A real program sets its own.</summary>
    public Random Random { get; init; } = new(1);

    internal readonly FrameClock Clock;
    internal readonly InputState Input = new();
    internal readonly ApplicationState Application = new();
    internal readonly LogListeners LogListeners = new();
    internal readonly PreferenceFile Preferences;
    internal int QualityLevel, PixelLightCount = 2;
    internal readonly ScriptList Scripts = new();
    internal readonly RoutineList Routines = new();
    internal readonly ClipPlayerList ClipPlayers = new();
    internal readonly List<EngineObject> PendingDestroy = [];
    internal readonly OrderedList<Transform> RootList = new();
    internal ChildList Roots => new(RootList);
    internal readonly SceneLoader SceneLoader = new();
    internal readonly string[] LayerNames = [.. Enumerable.Repeat("", 32)];
    internal readonly CameraList Cameras = new();
    internal readonly BoneBuffer Bones = new();
    internal readonly RenderTexturePool Targets = new();
    internal Texture?[] LightMaps = [];
    internal readonly Blitter Blitter = new();
    internal readonly OverlayRenderer Overlay = new();
    /// <summary>Every shader that can be found by name.</summary>
    public ShaderLibrary Shaders { get; } = new();
    internal readonly ColliderList Colliders = new();
    internal readonly TriggerSystem Triggers;
    internal readonly SoundScene Sounds;
    internal readonly List<AssetBundle> Bundles = [];
    internal readonly ResourceLibrary Resources = new();
    /// <summary>The screenshots requested for this frame.</summary>
    internal readonly List<string> ScreenshotFiles = [];
    internal readonly LoadingQueue Loading;
    internal Action<Font>? FontTextureRebuilt;
    /// <summary>Null unless a video covers the window.</summary>
    internal FullScreenVideo? FullScreenVideo;

    /// <param name="clock">Monotonic time in seconds. Tests pass their own to step frames by hand.</param>
    /// <param name="sound">Null selects a silent device.</param>
    public Engine(Window window, GraphicsDevice device, Func<double> clock, SoundDevice? sound = null)
    {
        Window = window;
        Device = device;
        Clock = new FrameClock(clock);
        Triggers = new TriggerSystem(Colliders);
        Sounds = new(sound ?? new SilentDevice(clock));
        // A full-screen video pauses the game, but is heard.
        Application.PausedChanged += paused => Sounds.Device.Hold(paused && FullScreenVideo is null);
        Preferences = new(Application);
        Loading = new(Application);
        Current = this;
    }

    /// <summary>Raises the quit event, destroys the scene, then closes the devices and the window.</summary>
    public void Dispose()
    {
        Current = this;
        Application.RaiseQuit();
        foreach (var root in Roots.ToArray()) EngineObject.DestroyNow(root.GameObject);
        foreach (var bundle in Bundles.ToArray()) bundle.Close(keepLoaded: true);
        Preferences.SaveOrLog();
        Sounds.Device.Dispose();
        Device.Dispose();
        Window.Dispose();
    }
}
