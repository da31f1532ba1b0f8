/*
 * Checks the client's timing records: sections per frame in RealMarker, stages of opening a window
 * in WindowMarker, samples by title in UIProfiler and message times in ProtocalMarker. The tests
 * feed them from C# and read them from C#, from Lua or from the JSON reports, so that the names
 * scripts and tools rely on are checked too. Real time is bounded from below by Thread.Sleep and
 * from above by a Stopwatch that runs around the work, since exact values cannot be expected.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Client.Core;
using Client.Diag;
using Client.Platform;
using TestServer;
using static Client.Diag.WindowOpenStat;
using static Diag.Tests.Steps;

namespace Diag.Tests;

public sealed class TimingTests
{
    /// <summary>
    /// Reads the file anew at each call, so a report has to be written first. It throws if the
    /// content is not a JSON array.
    /// </summary>
    static JsonArray Report(string file) => JsonNode.Parse(File.ReadAllText(Locations.Writable(file)))!.AsArray();
    /// <summary>
    /// Keeps the order of the document, so a comparison fails on a moved member as well as on a
    /// renamed one. An object without members gives an empty string.
    /// </summary>
    static string Members(JsonNode? node) => string.Join(' ', node!.AsObject().Select(static member => member.Key));

    /// <summary>
    /// End takes no key and closes the section begun last, so sections must be nested and never
    /// overlap.
    /// </summary>
    static void Section(string key, Action inside)
    {
        RealMarker.Begin(RealType.Panel, key);
        inside();
        RealMarker.End();
    }

    [Fact]
    public void Nested_sections_report_true_milliseconds() => Play(static game =>
    {
        // Reporting before anything is recorded must write an empty array. The watched type 2 is
        // the one under which the Panel sections appear in the report below.
        game.Run("RealMarker.Report(); RealMarker.recording = true; RealMarker.watchType = 2");
        Assert.Empty(Report("RealTimeReporter.json"));
        // The first section and a frame come before the clock starts, so the measured sections run
        // with the hook in place.
        Section("installs the hook", static () => { });
        game.Step();

        var clock = Stopwatch.StartNew();
        Section("outer", static () =>
        {
            for (int i = 0; i < 2; i++) Section("inner", static () => Thread.Sleep(20));
        });
        // Taken right after the outer section, this is the upper bound for both totals. The lower
        // one for "inner" is two sleeps of 20 ms, and "outer" contains both.
        double elapsed = clock.Elapsed.TotalMilliseconds;
        // MainUI is not the watched type, so this section must leave no trace in the report.
        RealMarker.Begin(RealType.MainUI, "not watched");
        RealMarker.End();
        game.Step(2);

        game.Run("RealMarker.Report(); frame = RealMarker.GetData()[0]; keys = frame:GetData(2):ToData()");
        // "inner" comes first although "outer" began earlier; its two runs are counted under one
        // key.
        Assert.Equal("inner 2 outer 1", game.Eval<string>("table.concat({ keys[0].key, keys[0].count, keys[1].key, keys[1].count }, ' ')"));
        Assert.InRange(game.Eval<double>("keys[0].total"), 40, elapsed);
        Assert.InRange(game.Eval<double>("keys[1].total"), game.Eval<double>("keys[0].total"), elapsed);
        Assert.True(game.Eval<bool>("RealMarker.markerDataQueue ~= nil and frame.frameData ~= nil and KeyData.New().profilerList ~= nil"));

        var report = Report("RealTimeReporter.json");
        var kind = report[0]!["frameData"]!["2"]!;
        // The last entry is the frame after the sections: it is kept, but its frameData is empty.
        Assert.Equal(["frameCount frameData", "2", "timeUse profilerList", "inner outer", "total count profilerList", ""],
            new[] { report[0], report[0]!["frameData"], kind, kind["profilerList"], kind["profilerList"]!["inner"], report[1]!["frameData"] }.Select(Members));
    });

    [Fact]
    public void The_last_350_frames_are_kept() => Play(static game =>
    {
        game.Run("RealMarker.recording = true");
        RealMarker.Begin(RealType.Protocal, "installs the hook");
        // More frames than the 350 that are kept, so the limit is reached.
        game.Step(352);
        game.Run("RealMarker.recording = false");
        // Frames that pass while recording is off must not push out recorded ones, or the numbers
        // below would shift.
        game.Step(5);
        Assert.Equal(Enumerable.Range(1, 350), RealMarker.GetData().Select(static frame => frame.frameCount));
        game.Run("RealMarker.Clear()");
        Assert.Empty(RealMarker.GetData());
    });

    [Fact]
    public void Windows_are_ranked_and_the_report_is_written_before_it_is_uploaded() => Play(static game =>
    {
        // Times are in seconds and the ranks in whole milliseconds: "slow" takes 1.2345 - 1,
        // reported as 234, with 125 of it for loading. The start is marked twice here, which must
        // do no harm.
        Open("quick", (OPEN_WINDOW_START, 1), (OPEN_WINDOW_START, 1), (ON_DISPLAY_END, 1.1), (OPEN_WINDOW_END, 1.125));
        Open("never shown", (OPEN_WINDOW_START, 1));
        Open("slow", (OPEN_WINDOW_START, 1), (LOADBUNDLE_START, 1), (LOADLAYOUT_END, 1.125), (ON_DISPLAY_END, 1.2), (OPEN_WINDOW_END, 1.2345));
        // Goes to the window marked last, "slow", which is why the report shows the counts 0, 0
        // and 1.
        WindowMarker.MarkScrollView(new(0, 1, "bag", 1, [new() { Title = "cells" }]));
        game.Run("ranks = WindowMarker.GetWindowRankList(); WindowMarker.AddWhiteList('slow')");
        Assert.Equal("slow 234 125 quick",
            game.Eval<string>("table.concat({ ranks[0].layoutName, ranks[0].openUse, ranks[0].loadUse, ranks[1].layoutName }, ' ')"));
        // "never shown" has no end and gets no rank, and being on the white list does not take
        // "slow" out of the ranking.
        Assert.Equal(2, WindowMarker.GetWindowRankList().Length);
        Assert.True(WhiteList.Contain("slow"));

        using var server = new WebServer();
        server.Answer("/ui", WebReply.Text(""));
        EbonEngine.GameObject.FindAll<PlatformMsgHandler>().Single().StartPostUIProfilerFile(server.Url + "/ui");
        game.AwaitLog("upload profiler file ok!");
        // Reads what the server received, not the local file, so the content of the upload is what
        // gets checked.
        var report = JsonNode.Parse(server.Requests[0].Parts.Single(static part => part.Name == "profilerData").Text)!.AsArray();
        Assert.Equal("width loadBundleUse loadGameObjectUse instantiateUse layoutCallbackUse initWidgetUse onDisplayUse finished WindowState ScriptsCount "
            + "layoutName recording recordingDetail labelNameAndFontSize unFinishMarker markerList sortedMarkerList resMarkerList layoutCallbackProfiler "
            + "onDisplayProfiler panelUpdateList netUpdateList scrollViewUpdateList drawcallCount", Members(report[0]));
        Assert.Equal([0, 0, 1], report.Select(static marker => marker!["scrollViewUpdateList"]!.AsArray().Count));
        var scrollView = report[2]!["scrollViewUpdateList"]![0]!;
        Assert.Equal("startTime endTime name totalTime profilerList", Members(scrollView));
        Assert.Equal("cpuUsed UseCount Title", Members(scrollView["profilerList"]![0]));

        static void Open(string layout, params (WindowOpenStat Stage, double Time)[] marks)
        {
            // The marker is looked up anew for every stage, so the same layout name has to lead to
            // the same marker.
            foreach (var (stage, time) in marks) WindowMarker.GetMarker(layout).MarkState(stage, time);
        }
    });

    [Fact]
    public void Samples_are_summed_by_title_and_old_message_times_are_dropped() => Play(static game =>
    {
        var clock = Stopwatch.StartNew();
        var outer = UIProfiler.ProfilerInfo.Get("outer");
        for (int i = 0; i < 2; i++)
        {
            var inner = UIProfiler.ProfilerInfo.Get("inner");
            inner.Start();
            Thread.Sleep(10);
            inner.Stop();
        }
        // After "inner" has stopped, "outer" is current again, though it was only fetched and
        // never started.
        Assert.Same(outer, UIProfiler.current);
        Assert.Equal(2, UIProfiler.profilerInfo["inner"].UseCount);
        Assert.InRange(UIProfiler.profilerInfo["inner"].cpuUsed, 20, clock.Elapsed.TotalMilliseconds);

        ProtocalMarker.Add("old", 1);
        // After 300 frames "old" is still first. After one more it still is, until the next Add
        // drops it; the first group is then that of the first round, with 2 + 3 = 5.
        foreach (int frames in new[] { 300, 1 })
        {
            game.Step(frames);
            Assert.Equal("old", ProtocalMarker.firstProtocal!.list[0].name);
            ProtocalMarker.Add("new", 2);
            ProtocalMarker.Add("new", 3);
        }
        Assert.Equal(5, ProtocalMarker.firstProtocal!.totalUse);
    });
}
