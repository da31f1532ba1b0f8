namespace Client.Diag;

// What a WindowMarker keeps about an opening. The members, in their order, are part of the format of "ProfilerReporter.json".

readonly record struct LabelFontSizeMarker(string labelName, int fontSize);

sealed record ResLoadMarker(double initStartTime = -1, double initEndTime = -1, string resName = "");

sealed record PanelMarker(double startTime = -1, double endTime = -1)
{
    /// <summary>Latest first.</summary>
    public static int Comparison(PanelMarker a, PanelMarker b) => b.startTime.CompareTo(a.startTime);
}

sealed record NetMarker(double startTime = -1, double endTime = -1, string label = "")
{
    /// <summary>Longest first.</summary>
    public static int Comparison(NetMarker a, NetMarker b) => (b.endTime - b.startTime).CompareTo(a.endTime - a.startTime);
}

static class ScrollViewMarker
{
    public sealed record ScrollViewProfiler(double startTime, double endTime, string name, double totalTime, List<UIProfiler.ProfilerInfo> profilerList);

    // Instrumentation points; they do nothing.
    public static void Start() { }
    public static void End(string name) { }
}
