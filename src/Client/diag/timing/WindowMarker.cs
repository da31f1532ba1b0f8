/*
 * Collects stage times of window openings and turns them into a ranking and a JSON report.
 * GetMarker keeps one marker per layout name in static collections, and MarkState drives it:
 * OPEN_WINDOW_START wipes the previous opening, each stage stores its time, and OPEN_WINDOW_END
 * sorts the results. Durations are computed from pairs of stage times on each read. The static
 * collections are used without locks, so calls belong on one thread.
 */
using Client.Core;
using EbonEngine;

namespace Client.Diag;

/// <summary>The stages of opening a window.</summary>
enum WindowOpenStat
{
    /// <summary>
    /// A stage's number is its index in WindowState, also in the report: OPEN_WINDOW_START is 0 and
    /// OPEN_WINDOW_END is 15. MAX_STAT, 16, only gives the array's length, so a new stage goes
    /// before it and shifts the indices that follow.
    /// </summary>
    OPEN_WINDOW_START, LOADBUNDLE_START, LOADLAYOUT_END, LOAD_GAMEOBJECT_BEGIN, LOAD_GAMEOBJECT_END,
    LAYOUT_INSTANTIATE_START, LAYOUT_INSTANTIATE_END, LAYOUT_CALLBACK_BEGIN, LAYOUT_CALLBACK_END, INIT_ATLAS_BEGIN, INIT_ATLAS_END,
    INIT_WIDGET_BEGIN, INIT_WIDGET_END, ON_DISPLAY_BEGIN, ON_DISPLAY_END, OPEN_WINDOW_END, MAX_STAT,
}

/// <summary>
/// The times of the last opening of one window layout, stage by stage, in seconds. Always empty, since the client marks none.
/// </summary>
public sealed class WindowMarker
{
    /// <summary>Times are in milliseconds.</summary>
    public sealed class WindowRankInfo
    {
        public string layoutName = "";
        public int openUse, scriptCount, loadUse, layoutCallbackUse;
    }

    // Records for reports. The client itself fills none of them.
    internal record struct LuaCallInfo(string name, int time, int CallCount);
    internal record struct ResLoadInfo(string Atlas, int time);
    internal record struct ScrollViewUpdateInfo(string name, int time);

    /// <summary>Scripts may set it; it has no effect.</summary>
    public static bool recording, recordingDetail;

    /// <summary>
    /// Markers between OPEN_WINDOW_START and OPEN_WINDOW_END, each at most once.
    /// </summary>
    static readonly List<WindowMarker> unFinishMarker = [];
    /// <summary>
    /// Holds the same markers as sortedMarkerList: GetMarker adds to both and nothing takes any
    /// out.
    /// </summary>
    static readonly Dictionary<string, WindowMarker> markerList = [];
    /// <summary>Longest opening first, as of the last one that ended.</summary>
    static readonly List<WindowMarker> sortedMarkerList = [];

    /// <summary>
    /// Seconds, indexed by stage; 0 stands for a stage not marked since the last Restart.
    /// </summary>
    readonly double[] WindowState = new double[(int)WindowOpenStat.MAX_STAT];

    internal string layoutName = "";
    internal readonly List<LabelFontSizeMarker> labelNameAndFontSize = [];
    internal readonly List<ResLoadMarker> resMarkerList = [];
    internal readonly List<UIProfiler.ProfilerInfo> layoutCallbackProfiler = [], onDisplayProfiler = [];
    internal readonly List<PanelMarker> panelUpdateList = [];
    internal readonly List<NetMarker> netUpdateList = [];
    internal readonly List<ScrollViewMarker.ScrollViewProfiler> scrollViewUpdateList = [];

    internal int ScriptsCount { get; set; }
    internal int drawcallCount { get; set; }

    /// <summary>The whole opening.</summary>
    internal double width => Between(WindowOpenStat.OPEN_WINDOW_START, WindowOpenStat.OPEN_WINDOW_END);
    internal double loadBundleUse => Between(WindowOpenStat.LOADBUNDLE_START, WindowOpenStat.LOADLAYOUT_END);
    internal double loadGameObjectUse => Between(WindowOpenStat.LOAD_GAMEOBJECT_BEGIN, WindowOpenStat.LOAD_GAMEOBJECT_END);
    internal double instantiateUse => Between(WindowOpenStat.LAYOUT_INSTANTIATE_START, WindowOpenStat.LAYOUT_INSTANTIATE_END);
    internal double layoutCallbackUse => Between(WindowOpenStat.LAYOUT_CALLBACK_BEGIN, WindowOpenStat.LAYOUT_CALLBACK_END);
    internal double initWidgetUse => Between(WindowOpenStat.INIT_WIDGET_BEGIN, WindowOpenStat.INIT_WIDGET_END);
    internal double onDisplayUse => Between(WindowOpenStat.ON_DISPLAY_BEGIN, WindowOpenStat.ON_DISPLAY_END);
    /// <summary>
    /// Depends on ON_DISPLAY_END, which comes before OPEN_WINDOW_END in the stage order, so a
    /// marker can be finished while its width still lacks an end time.
    /// </summary>
    internal bool finished => WindowState[(int)WindowOpenStat.ON_DISPLAY_END] > 0;

    internal static WindowMarker GetMarker(string layoutName)
    {
        if (markerList.TryGetValue(layoutName, out var marker)) return marker;
        marker = markerList[layoutName] = new() { layoutName = layoutName };
        sortedMarkerList.Add(marker);
        return marker;
    }

    internal void MarkState(WindowOpenStat stage, double time)
    {
        // Must come before the time is stored, since Restart zeroes the array and would wipe the
        // start time.
        if (stage == WindowOpenStat.OPEN_WINDOW_START) Restart();
        WindowState[(int)stage] = time;
        switch (stage)
        {
            // Begins the sampling that the matching END stage collects, each into its own list.
            // Both UIProfiler calls have empty bodies, so the lists gain nothing here.
            case WindowOpenStat.LAYOUT_CALLBACK_BEGIN or WindowOpenStat.ON_DISPLAY_BEGIN: UIProfiler.Start(); break;
            case WindowOpenStat.LAYOUT_CALLBACK_END: UIProfiler.Collect(layoutCallbackProfiler); break;
            case WindowOpenStat.ON_DISPLAY_END: UIProfiler.Collect(onDisplayProfiler); break;
            case WindowOpenStat.OPEN_WINDOW_END: Finish(); break;
        }
    }

    /// <summary>Adds it to every window that is opening.</summary>
    internal static void MarkScrollView(ScrollViewMarker.ScrollViewProfiler profiler)
    {
        foreach (var marker in unFinishMarker) marker.scrollViewUpdateList.Add(profiler);
    }

    /// <summary>Longest opening first.</summary>
    internal static int Comparison(WindowMarker a, WindowMarker b) => b.width.CompareTo(a.width);

    /// <summary>Has no effect.</summary>
    public static void AddWhiteList(string layoutName) => WhiteList.Add(layoutName);

    /// <summary>The windows that have been displayed, slowest first.</summary>
    public static WindowRankInfo[] GetWindowRankList() =>
        [.. sortedMarkerList.Where(static marker => marker.finished).Select(static marker => marker.ToRank())];

    /// <summary>Writes all markers to "ProfilerReporter.json" in the writable folder.</summary>
    public static void AnalysisData()
    {
        UIProfiler.unusedStopwatch.Clear();
        File.WriteAllText(Locations.Writable("ProfilerReporter.json"), JsonHelper.ToJson(sortedMarkerList.ConvertAll(static marker => marker.ToReport())));
    }

    /// <summary>
    /// A missing stage counts as 0, so an opening that began at 12.5 and has not ended has a width
    /// of -12.5 and sorts behind the completed ones.
    /// </summary>
    double Between(WindowOpenStat begin, WindowOpenStat end) => WindowState[(int)end] - WindowState[(int)begin];

    /// <summary>
    /// Leaves labelNameAndFontSize, ScriptsCount and drawcallCount as they were, so these carry
    /// over from one opening to the next.
    /// </summary>
    void Restart()
    {
        layoutCallbackProfiler.Clear();
        onDisplayProfiler.Clear();
        netUpdateList.Clear();
        panelUpdateList.Clear();
        scrollViewUpdateList.Clear();
        resMarkerList.Clear();
        Array.Clear(WindowState);
        // A window opened again before it ended is still in the list. A second entry would receive
        // each scroll view update twice and outlast the single Remove in Finish.
        if (!unFinishMarker.Contains(this)) unFinishMarker.Add(this);
    }

    void Finish()
    {
        // Relies on MarkState having stored the end time already, so that this marker's width is
        // complete. The sort covers the markers of all layouts, not just this one.
        sortedMarkerList.Sort(Comparison);
        panelUpdateList.Sort(PanelMarker.Comparison);
        netUpdateList.Sort(NetMarker.Comparison);
        unFinishMarker.Remove(this);
    }

    /// <summary>
    /// Sums the load parts before cutting to whole milliseconds: 10.4, 5.4, 2.4 and 2.3 ms give a
    /// loadUse of 20, where cutting each first would give 19.
    /// </summary>
    WindowRankInfo ToRank() => new()
    {
        layoutName = layoutName,
        openUse = (int)(width * 1000),
        scriptCount = ScriptsCount,
        layoutCallbackUse = (int)(layoutCallbackUse * 1000),
        loadUse = (int)((loadBundleUse + loadGameObjectUse + initWidgetUse + instantiateUse) * 1000),
    };

    /// <summary>The report's format. Its readers expect the three registries in each entry, empty.</summary>
    object ToReport() => new
    {
        width, loadBundleUse, loadGameObjectUse, instantiateUse, layoutCallbackUse, initWidgetUse, onDisplayUse, finished,
        WindowState, ScriptsCount, layoutName, recording, recordingDetail, labelNameAndFontSize,
        unFinishMarker = Array.Empty<object>(), markerList = new { }, sortedMarkerList = Array.Empty<object>(),
        resMarkerList, layoutCallbackProfiler, onDisplayProfiler, panelUpdateList, netUpdateList, scrollViewUpdateList, drawcallCount,
    };

    // Instrumentation points; they do nothing.
    internal static void MarkRes(string name, WindowOpenStat stage, double time) { }
    internal static void MarkDrawCall(string windowName, int count) { }
    internal static void MarkAtlas(string atlasName, WindowOpenStat stage) { }
    internal static void MarkPanelUpdate(double start, double end) { }
    internal static void MarkNetRecv(int netid, double start, double end) { }
    internal static void EnableMarker(string windowName, bool active) { }
    /// <summary>
    /// Does not lead to MarkState, so no marker changes.
    /// </summary>
    internal static void Mark(string windowName, WindowOpenStat stage) { }
    internal static void CountObject(string windowName, GameObject target) { }
}
