using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Client.Actor;
using Client.Core;
using Client.Script;
using Client.Update;
using EbonEngine;
using Host;

namespace Actor.Tests;

/// <summary>
/// The whole client, started on the test models of the folder "content". A client can start only once per process, so each job runs in
/// a child process. An error in the engine's log fails the job, unless <see cref="ErrorsOf"/> expects it; one in the client's log
/// fails it only after <see cref="WatchClientLog"/>.
/// </summary>
sealed class ModelGame : IDesktop, IDisposable
{
    public const float FrameSeconds = 1 / 30f;
    public const int Width = 480, Height = 320;

    const string TestModels = "tests/Actor.Tests/content";

    /// <summary>The packed games by their sources.</summary>
    static readonly ConcurrentDictionary<string, Lazy<string>> packages = [];

    readonly Engine engine;
    readonly RecordingDevice? recorder;
    readonly HostActivity activity;
    readonly List<string> log = [], errors = [];
    double seconds;

    /// <summary>Runs the job once the scripts have started.</summary>
    /// <param name="job">It may capture plain values, such as a theory's arguments, but not the test class.</param>
    /// <param name="openGl">Draws into a real window, for <see cref="Screenshot"/>.</param>
    /// <param name="sources">Another game, below the project's root. Its scripts set "started" to true.</param>
    public static void Play(Action<ModelGame> job, bool openGl = false, string sources = TestModels)
    {
        var folder = Directory.CreateTempSubdirectory("models");
        try
        {
            TestFolders.Copy(PackageOf(sources), Path.Combine(folder.FullName, "package"));
            ChildProcess.Run(job, new Settings(folder.FullName, openGl));
        }
        finally { folder.Delete(recursive: true); }
    }

    /// <summary>The sources' folder.</summary>
    public static string Content => TestFolders.InRepository(TestModels);
    /// <summary>The packed content, for tests that open its bundles without a client.</summary>
    public static string Package => PackageOf(TestModels);

    /// <summary>Every line since the start.</summary>
    public IReadOnlyList<string> LogLines => log;
    /// <summary>What the last frame drew, unless it went to a real window.</summary>
    public IReadOnlyList<RecordedDraw> Draws => recorder!.LastFrame;
    public Camera Camera { get; }
    /// <summary>For touches and keys, unless the game has a real window.</summary>
    public HiddenWindow Window => (HiddenWindow)engine.Window;

    /// <summary>What the scripts have recorded with "hear(...)" since the last read, the arguments joined by commas.</summary>
    public string[] Heard
    {
        get
        {
            string all = Eval<string>("table.concat(heard, '\\n')");
            Run("heard = {}");
            return all.Length == 0 ? [] : all.Split('\n');
        }
    }

    public object?[] Run(string script)
    {
        object?[]? results = LuaScriptMgr.Instance.DoString(script, out string? error);
        Assert.True(error is null, error);
        FailOnErrors();
        return results ?? [];
    }

    /// <summary>The value of a Lua expression. Numbers are converted.</summary>
    public T Eval<T>(string expression) => Run("return " + expression).FirstOrDefault() switch
    {
        T value => value,
        null => default!,
        var other => (T)Convert.ChangeType(other, typeof(T), System.Globalization.CultureInfo.InvariantCulture),
    };

    public void Step(int frames = 1, double delta = FrameSeconds)
    {
        for (; frames > 0; frames--)
        {
            seconds += delta;
            engine.Step();
            FailOnErrors();
        }
    }

    /// <summary>Steps frames until a Lua expression holds.</summary>
    public void StepUntil(string condition) => StepUntil(() => Eval<bool>($"not not ({condition})"), condition);

    public void StepUntil(Func<bool> happened, [CallerArgumentExpression(nameof(happened))] string what = "")
    {
        for (var clock = Stopwatch.StartNew(); !happened(); Thread.Sleep(1))
        {
            Assert.True(clock.Elapsed.TotalSeconds < 30, $"It does not happen that {what}");
            Step();
        }
    }

    /// <summary>What is logged as an error while this runs.</summary>
    public string[] ErrorsOf(Action act)
    {
        FailOnErrors();
        errors.Clear();   // of a time when they did not fail
        ErrorsFail = false;
        act();
        ErrorsFail = true;
        string[] logged = [.. errors];
        errors.Clear();
        return logged;
    }

    public bool ErrorsFail { get; set; } = true;

    /// <summary>Counts the errors of <see cref="JLog"/> too, such as those of script callbacks. They reach the engine's log as Info.</summary>
    /// <param name="expected">Errors that contain one of these texts do not count.</param>
    public void WatchClientLog(params string[] expected)
    {
        int mainThread = Environment.CurrentManagedThreadId;
        JLog.alertWindow = (_, text, _) =>
        {
            if (Environment.CurrentManagedThreadId == mainThread && !expected.Any(text.Contains)) errors.Add(text);
        };
    }

    /// <summary>The file of a bundle such as "model/monster/slime_body" in this job's own copy of the package, to delete or to damage.</summary>
    public static string FileOf(string bundle) => Path.Combine(Application.Folders.Package, $"assetbundle/android/{bundle}.ebon3d");

    /// <summary>Steps a frame and returns the window's pixels, row after row from the lower left.</summary>
    /// <param name="saveAs">A PNG file to save them to.</param>
    public Color32[] Screenshot(double delta = FrameSeconds, string? saveAs = null)
    {
        var picture = new Texture(Width, Height);
        var reader = new GameObject("Reader");
        reader.Add<Pictures.EndOfFrame>().Action = () => picture.ReadFrom(null);
        Step(1, delta);
        EngineObject.DestroyNow(reader);
        var image = new Image(Width, Height);
        picture.GetPixels().CopyTo(image.Pixels);
        EngineObject.DestroyNow(picture);
        if (saveAs is not null) File.WriteAllBytes(saveAs, image.EncodePng());
        return MemoryMarshal.Cast<byte, Color32>(image.Pixels).ToArray();
    }

    ModelGame(Settings settings)
    {
        if (settings.OpenGl)
        {
            var window = new SdlWindow("Test models", Width, Height);
            engine = new Engine(window, new OpenGlDevice(window.GetGraphicsFunction), () => seconds);
        }
        else engine = new Engine(new HiddenWindow(Width, Height), recorder = new RecordingDevice(), () => seconds, new SilentDevice(() => seconds));
        Log.Received += Keep;
        Application.Folders = new(settings.Folder, Below("writable"), Below("package"), Below("cache"));
        Application.RunInBackground = true;
        HostBridge.Activity = activity = new HostActivity(new HostSettings(), this);
        FirstScene.Build();
        Camera = GameObject.FindByTag("MainCamera")!.Get<Camera>()!;
        Camera.Transform.Position = new(0, 1, -4);
        StepUntil(() => LuaScriptMgr.GetInstance(0) is not null && Eval<bool>("started == true"), "the scripts start");
        // It waits for a window, which these games do not have.
        UILoadPanel.Instance.Destroy();
        // Otherwise the first model's id would often equal its scene key.
        ModelDataManager.Instance.mIdCount = 700;

        string Below(string name) => Directory.CreateDirectory(Path.Combine(settings.Folder, name)).FullName;
    }

    public void Dispose()
    {
        engine.Dispose();
        activity.Dispose();
    }

    void Keep(string text, string trace, LogKind kind)
    {
        log.Add(text);
        if (kind is LogKind.Error or LogKind.Exception or LogKind.Assertion) errors.Add($"{text}\n{trace}");
    }

    void FailOnErrors()
    {
        if (ErrorsFail && errors.Count > 0) Assert.Fail("Logged: " + string.Join('\n', errors));
    }

    sealed record Settings(string Folder, bool OpenGl);

    [ModuleInitializer]
    internal static void RunJob() => ChildProcess.RunRequestedJob<ModelGame, Settings>(static (job, settings) =>
    {
        var game = new ModelGame(settings);
        job(game);
        game.Dispose();
        game.FailOnErrors();
    });

    static string PackageOf(string sources) => packages.GetOrAdd(sources, static sources => new(() => Pack(sources))).Value;

    static string Pack(string sources)
    {
        string output = Path.Combine(AppContext.BaseDirectory, "packed", sources.Replace('/', '.'));
        OneEngineAttribute.Run(() => Packer.Package.Build(TestFolders.InRepository(sources), output));
        return Path.Combine(output, "package");
    }

    int IDesktop.Ask(string title, string text, params string[] buttons) => throw new InvalidOperationException(text);
    void IDesktop.PickPicture(Action<string?> picked) => picked(null);
    void IDesktop.OpenLink(Uri address) { }
    void IDesktop.Notify(string title, string text) { }
    void IDesktop.ShowBusy(string? text) { }
    Action IDesktop.PrepareRestart() => static () => { };
}
