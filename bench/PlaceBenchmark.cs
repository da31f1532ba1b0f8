/*
 * Plays the packed sample in a real window and times single frames. Setup starts the engine and
 * the host, waits until the first scene stands, then uses Lua to travel to the chosen place, apply
 * its variant and keep the player walking. Frame serves both as the benchmark and as the way Setup
 * lets game time pass. Time comes from a counter and not from a clock, so a slow frame advances
 * the game no further than a fast one.
 */
using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.Script;
using EbonEngine;
using Host;

namespace Bench;

/// <summary>
/// One frame of the sample in a real window of 1280 x 720, at the default quality, while the player walks back and forth. Target:
/// below 33 ms in each place on the software renderer. The crowd of 200 more figures has no target: it shows what
/// <see cref="NativeHeap"/> gains in a heavy frame.
/// </summary>
[SimpleJob(launchCount: 1, warmupCount: 2, iterationCount: 5, invocationCount: 60)]
public class PlaceBenchmark
{
    EbonEngine.Engine engine = null!;
    HostActivity host = null!;
    DirectoryInfo folder = null!;
    /// <summary>
    /// The engine's clock. Frame advances it by 1/30 before the step, so the 60 invocations of an
    /// iteration cover two seconds of play.
    /// </summary>
    double seconds;

    /// <summary>
    /// The first word is the place to travel to, and the endings or the word crowd choose the
    /// variant: "landing crowd, default heap" goes to landing, adds the crowd and leaves the heap
    /// as it is.
    /// </summary>
    [Params("ferry", "landing", "town", "town in the rain", "town behind the wardrobe", "landing crowd", "landing crowd, default heap")]
    public string Place { get; set; } = "";

    [GlobalSetup]
    public void Setup()
    {
        string package = PackedGame.Sample();
        if (!Place.EndsWith("default heap", StringComparison.Ordinal)) NativeHeap.KeepFreedMemory();
        // Without vertical sync a frame does not wait for the display, which would hide its real
        // cost.
        var window = new SdlWindow("Benchmark", 1280, 720) { VsyncCount = 0 };
        engine = new(window, new OpenGlDevice(window.GetGraphicsFunction), () => seconds);
        folder = Directory.CreateTempSubdirectory("places");
        Application.Folders = new(folder.FullName, folder.CreateSubdirectory("writable").FullName, package,
            folder.CreateSubdirectory("cache").FullName);
        Application.RunInBackground = true;
        HostBridge.Activity = host = new HostActivity(new HostSettings(), new NoDesktop());
        FirstScene.Build();
        while (GameObject.Find("Ferry") == null) Frame();

        // travel and player are set as globals because the later scripts, which are separate
        // chunks, use them too.
        Lua($"travel, player = require 'travel', require 'people.player' require('rules.saved').told = true travel.go '{Place.Split(' ')[0]}'");
        while (Lua("return travel.is_under_way()") is true) Frame();
        if (Place.EndsWith("rain", StringComparison.Ordinal)) Lua("require('windows.bank').acts.weather()");
        if (Place.EndsWith("wardrobe", StringComparison.Ordinal)) Lua("require('windows.bank').acts.wardrobe()");
        if (Place.Contains("crowd")) AddCrowd();
        // Each arrival starts the walk to the other side, 6 units left or right of the middle, so
        // the player never runs out of path during the measurement.
        Lua("""
            local middle = travel.place.name == "town" and travel.place.spots.market or { x = 16, y = 10 }
            local function stroll(aside) player.go(middle.x + aside, middle.y, function() stroll(-aside) end) end
            if player.walker then stroll(6) end
            """);
        // Four simulated seconds, to get the start of the walk and of the variant out of the way.
        for (int i = 0; i < 120; i++) Frame();
    }

    /// <summary>Ten rows of running figures in front of the camera.</summary>
    static void AddCrowd() => Lua("""
        local camera, other_role, loop = EbonEngine.Camera.Main.Transform, 1, 2
        figures = {}
        for i = 1, 200 do
          local function run() figures[i]:SetAnimation("run", loop, 0, 0) end
          local position = camera.Position + camera.Forward * (16 + i / 20) + camera.Right * (i % 20 - 10) * 0.7
          figures[i] = ModelDataManager.GetInstance():CreateModelData(5000 + i, other_role, run, player.look())
          figures[i]:SetPosition(position.x, position.y, position.z)
        end
        """);

    [Benchmark]
    public void Frame()
    {
        seconds += 1 / 30.0;
        engine.Step();
    }

    [GlobalCleanup]
    public void Cleanup()
    {
        engine.Dispose();
        host.Dispose();
        // The package lies outside this folder, so it stays for the next run.
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// DoString reports an error through its out parameter, so it is thrown here; otherwise a
    /// failed script would go unnoticed and the wrong scene be measured. Gives the first result, or
    /// null if there is none.
    /// </summary>
    static object? Lua(string script) =>
        LuaScriptMgr.Instance.DoString(script, out string? error) is var results && error is null
            ? results?.FirstOrDefault()
            : throw new InvalidOperationException(error);
}
