using System.ComponentModel;
using System.Net.NetworkInformation;

namespace EbonEngine;

/// <summary>How much CPU time background loading may take away from the frames.</summary>
public enum LoadingPriority { Low = 0, BelowNormal = 1, Normal = 2, High = 4 }

/// <summary>The running program and its system events. Events are raised on the main thread, before a frame's updates.</summary>
public static class Application
{
    static Engine Engine => Engine.Current;
    static ApplicationState State => Engine.Application;

    public static string ProductName { get => State.ProductName; set => State.ProductName = value; }
    public static Folders Folders { get => State.Folders; set => State.Folders = value; }
    /// <summary>Set by the host when it starts a development session.</summary>
    public static bool DevelopmentBuild { get => State.DevelopmentBuild; set => State.DevelopmentBuild = value; }
    public static string EngineVersion { get; } = typeof(Engine).Assembly.GetName().Version!.ToString(3);

    /// <summary>Frames per second, at first 30; 0 or less leaves the speed to <see cref="QualitySettings.VsyncCount"/>.</summary>
    public static int TargetFrameRate { get => Engine.Clock.TargetFrameRate; set => Engine.Clock.TargetFrameRate = value; }
    /// <summary>Skips the frame-rate wait after this frame, to speed up work that is spread over frames, such as start-up.</summary>
    public static void HurryNextFrame() => Engine.Clock.SkipsWait = true;
    /// <summary>Whether frames keep running while the window is minimised or hidden.</summary>
    public static bool RunInBackground { get => State.RunInBackground; set => State.RunInBackground = value; }
    /// <summary>A higher priority reads more files concurrently.</summary>
    public static LoadingPriority BackgroundLoadingPriority { get => State.LoadingPriority; set => State.LoadingPriority = value; }

    /// <summary>The system is low on memory: release caches.</summary>
    public static event Action? LowMemory { add => State.LowMemory += value; remove => State.LowMemory -= value; }
    /// <summary>Raised with true before frames stop, and with false when they resume.</summary>
    public static event Action<bool>? Paused { add => State.PausedChanged += value; remove => State.PausedChanged -= value; }
    public static event Action<bool>? FocusChanged { add => State.FocusChanged += value; remove => State.FocusChanged -= value; }
    /// <summary>Raised at shutdown, while all scene objects still exist.</summary>
    public static event Action? Quitting { add => State.Quitting += value; remove => State.Quitting -= value; }
    /// <summary>That event is over, and the scene is being destroyed.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public static bool HasQuit => State.HasQuit;

    /// <summary>Ends the program after this frame. Thread-safe.</summary>
    public static void Quit() => Engine.Window.Closed = true;

    /// <summary>One short vibration, if the device supports it.</summary>
    public static void Vibrate() => Engine.Window.Vibrate();

    public static bool NetworkReachable => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>The language's English name as one word, such as English or ChineseSimplified; Unknown for an unlisted language.</summary>
    public static string SystemLanguage => Languages.NameOf(Engine.Window.Language);
}
