/*
 * Drives the engine through a Stage, whose window the tests hide, resize and unfocus by hand, and
 * compares what Application, Time and Screen report after stepped frames. The event test calls the
 * window first and Step second, because listeners hear nothing before the next frame. The frame
 * rate test builds its own engine on a real clock instead, since it measures frames against
 * elapsed time.
 */
using System.Diagnostics;
using EbonEngine;

namespace Engine.Tests;

public sealed class ApplicationTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so the frame count starts at 0
    /// in each.
    /// </summary>
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    [Fact]
    public void System_events_are_raised_in_the_next_frame_and_a_failing_listener_blocks_none()
    {
        List<string> told = [];
        Application.LowMemory += () => throw new InvalidOperationException("of no use");
        Application.LowMemory += () => told.Add("low memory");
        Application.FocusChanged += focused => told.Add($"focus {focused}");
        Application.Paused += paused => told.Add($"paused {paused}");
        stage.Window.RunLowOnMemory();
        stage.Window.SetFocus(false);
        stage.Window.SetVisible(false);
        Assert.Empty(told);
        Assert.Single(stage.ErrorsOf(() => stage.Step()));
        // The pause is told before the focus although the focus was lost first, so the order
        // within a frame is not that of the window calls. The throwing listener was added first
        // and still did not stop "low memory".
        Assert.Equal(["low memory", "paused True", "focus False"], told);
        stage.Step(2);
        Assert.Equal(3, told.Count);
    }

    [Fact]
    public void A_hidden_window_pauses_the_frames_unless_running_in_the_background()
    {
        stage.Window.SetVisible(false);
        stage.Step(10);
        Assert.Equal(0, Time.Frame);
        stage.Window.SetVisible(true);
        // The ten hidden steps counted no frame, so this one is frame 1, and its delta is just the
        // 0.5 passed here.
        stage.Step(delta: 0.5);
        Assert.Equal((1, 0.5f), (Time.Frame, Time.Delta));

        Application.RunInBackground = true;
        stage.Window.SetVisible(false);
        stage.Step();
        Assert.Equal(2, Time.Frame);
    }

    [Fact]
    public void A_hidden_window_runs_in_the_background_without_drawing()
    {
        new GameObject("camera").Add<Camera>();
        var box = new GameObject("box");
        box.Transform.Position = new(0, 0, 5);
        box.Add<MeshFilter>().Mesh = Mesh.CreateCube();
        box.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Unlit"));
        Application.RunInBackground = true;
        stage.Step();
        Assert.Single(stage.Draws);
        stage.Window.SetVisible(false);
        stage.Step();
        // The count falls from 1 to 0, so Draws holds the latest step only and is not a running
        // total.
        Assert.Equal((2, 0), (Time.Frame, stage.Draws.Count));
        stage.Window.SetVisible(true);
        stage.Step();
        Assert.Single(stage.Draws);
    }

    [Fact]
    public void A_resize_to_zero_keeps_the_previous_size()
    {
        stage.Window.Resize(640, 480);
        stage.Window.Resize(640, 0);
        stage.Window.Resize(0, 480);
        stage.Step();
        Assert.Equal((640, 480), (Screen.Width, Screen.Height));
    }

    [Fact]
    public void Quitting_ends_the_run_and_raises_its_event_while_the_scene_still_exists()
    {
        var scene = new GameObject("scene");
        bool existed = false;
        Application.Quitting += () => existed = scene != null;
        Application.Quit();
        stage.Engine.Run();
        // The test class disposes the stage again afterwards, so Stage.Dispose has to bear a
        // second call.
        stage.Dispose();
        Assert.True(existed);
        Assert.True(scene == null);
    }

    [Fact]
    public void No_more_frames_run_than_the_target_rate_allows()
    {
        var time = Stopwatch.StartNew();
        using var engine = new EbonEngine.Engine(new HiddenWindow(8, 8), new RecordingDevice(), () => time.Elapsed.TotalSeconds);
        Application.TargetFrameRate = 10;
        // The timer closes the window from another thread after 200 ms, which is what lets Run
        // return.
        using var end = new Timer(_ => engine.Window.Closed = true, null, 200, Timeout.Infinite);
        engine.Run();
        // The limit grows with the measured time, so a slow machine does not fail: 0.2 s at 10
        // frames a second allows 2 + 2 = 4 frames.
        Assert.InRange(Time.Frame, 1, time.Elapsed.TotalSeconds * 10 + 2);
    }

    [Theory]
    [InlineData("en-GB", "English")]
    [InlineData("zh-CN", "ChineseSimplified")]
    [InlineData("zh-Hant-HK", "ChineseTraditional")]
    [InlineData("tlh", "Unknown")]
    [InlineData("", "Unknown")]
    public void The_system_language_is_one_English_word(string code, string name)
    {
        stage.Window.Language = code;
        Assert.Equal(name, Application.SystemLanguage);
    }

    [Fact]
    public void System_info_has_plausible_values()
    {
        Assert.NotEmpty(SystemInfo.ProcessorType);
        Assert.InRange(SystemInfo.SystemMemorySize, 64, 100_000_000);
        Assert.InRange(Profiler.ManagedUsedMemory, 1, Profiler.TotalReservedMemory);
    }
}
