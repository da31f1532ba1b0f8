using System.Diagnostics;
using Client.Core;
using Client.Toolkit;

namespace Client.Diag;

/// <summary>The kinds of marked sections.</summary>
public enum RealType { Protocal, MainUI, Panel, HeadName, MaxCount }

/// <summary>
/// Measures marked sections of one kind, frame by frame. Sections nest; an outer one includes the time of those in it. Always
/// empty, since the client marks none.
/// </summary>
public sealed class RealMarker
{
    readonly record struct Section(RealType Type, string Key, long Start);

    public static bool recording;
    /// <summary>Also collects the nested samples of <see cref="UIProfiler"/>.</summary>
    public static bool recordingDetail;
    public static RealType watchType;
    /// <summary>Finished frames, oldest first.</summary>
    public static Queue<RealMarkerData> markerDataQueue = [];
    public static int maxFrameCount = 350;

    static readonly Stack<Section> open = [];
    static RealMarkerData? frameMarkerData;
    static int nowFrame;

    /// <summary>The first call only installs the frame hook: measuring starts with the next frame.</summary>
    internal static void Begin(RealType type, string key)
    {
        if (!recording || type != watchType) return;
        UIPanel.profilerUpdate ??= Update;
        if (frameMarkerData is null) return;
        if (recordingDetail) UIProfiler.Start();
        open.Push(new(type, key, Stopwatch.GetTimestamp()));
    }

    /// <summary>Closes the innermost open section, if there is one.</summary>
    internal static void End()
    {
        if (!recording || frameMarkerData is null || !open.TryPeek(out var section) || section.Type != watchType) return;
        float milliseconds = (float)Stopwatch.GetElapsedTime(section.Start).TotalMilliseconds;
        List<UIProfiler.ProfilerInfo>? details = null;
        if (recordingDetail) UIProfiler.Collect(details = []);
        frameMarkerData.Add(section.Type, section.Key, details, milliseconds);
        open.Pop();
    }

    internal static void Update()
    {
        if (!recording) return;
        if (frameMarkerData is not null)
        {
            markerDataQueue.Enqueue(frameMarkerData);
            if (markerDataQueue.Count > maxFrameCount) markerDataQueue.Dequeue();
        }
        frameMarkerData = new() { frameCount = nowFrame++ };
    }

    /// <summary>Writes the finished frames to "RealTimeReporter.json" in the writable folder, and forgets the open sections.</summary>
    public static void Report()
    {
        open.Clear();
        UIProfiler.unusedStopwatch.Clear();
        File.WriteAllText(Locations.Writable("RealTimeReporter.json"), JsonHelper.ToJson(markerDataQueue));
    }

    public static void Clear() => markerDataQueue.Clear();
    /// <summary>The finished frames, oldest first.</summary>
    public static RealMarkerData[] GetData() => [.. markerDataQueue];
}
