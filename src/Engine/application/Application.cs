using System.Net.NetworkInformation;

namespace EbonEngine;

/// <summary>How much of the machine loading in the background may take from the frames.</summary>
public enum LoadingPriority { Low = 0, BelowNormal = 1, Normal = 2, High = 4 }

/// <summary>The running program and what the system tells it. Its events are raised on the main thread, before a frame's updates.</summary>
public static class Application
{
    static Engine Engine => Engine.Current;
    static ApplicationState State => Engine.Application;

    public static string ProductName { get => State.ProductName; set => State.ProductName = value; }
    public static Folders Folders { get => State.Folders; set => State.Folders = value; }
    /// <summary>Set by hosts that start it for developers.</summary>
    public static bool DevelopmentBuild { get => State.DevelopmentBuild; set => State.DevelopmentBuild = value; }
    public static string EngineVersion { get; } = typeof(Engine).Assembly.GetName().Version!.ToString(3);

    /// <summary>Frames per second; 0 or less leaves the speed to <see cref="QualitySettings.VsyncCount"/>.</summary>
    public static int TargetFrameRate { get => Engine.Clock.TargetFrameRate; set => Engine.Clock.TargetFrameRate = value; }
    /// <summary>Doesn't wait for the frame rate after this frame: there is work to do that should not take long, such as a start.</summary>
    public static void HurryNextFrame() => Engine.Clock.Hurries = true;
    /// <summary>Whether frames go on while the window is out of sight.</summary>
    public static bool RunInBackground { get => State.RunInBackground; set => State.RunInBackground = value; }
    /// <summary>The higher, the more files are read at the same time.</summary>
    public static LoadingPriority BackgroundLoadingPriority { get => State.LoadingPriority; set => State.LoadingPriority = value; }

    /// <summary>The system is short of memory: what can be loaded again should go.</summary>
    public static event Action? LowMemory { add => State.LowMemory += value; remove => State.LowMemory -= value; }
    /// <summary>True when frames are about to stand still, false when they go on.</summary>
    public static event Action<bool>? Paused { add => State.PausedChanged += value; remove => State.PausedChanged -= value; }
    public static event Action<bool>? FocusChanged { add => State.FocusChanged += value; remove => State.FocusChanged -= value; }
    /// <summary>The last call of all: every object of the scene still exists.</summary>
    public static event Action? Quitting { add => State.Quitting += value; remove => State.Quitting -= value; }

    /// <summary>Ends the program after this frame. Any thread may ask for it.</summary>
    public static void Quit() => Engine.Window.Closed = true;

    /// <summary>One short vibration, where there is a motor.</summary>
    public static void Vibrate() => Engine.Window.Vibrate();

    public static bool NetworkReachable => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>The language's English name in one word, such as English or ChineseSimplified; Unknown when it has none here.</summary>
    public static string SystemLanguage => Languages.NameOf(Engine.Window.Language);
}
