using System.Text.Json.Serialization;
using EbonEngine;

namespace Client.Diag;

// The fields of these records, in their order, are the format of "RealTimeReporter.json". Times are in milliseconds.

/// <summary>One frame.</summary>
public sealed class RealMarkerData
{
    public int frameCount = -1;
    /// <summary>By the number of the <see cref="RealType"/>.</summary>
    public Dictionary<string, RealSingleData> frameData = [];

    public RealSingleData? GetData(int type) => frameData.GetValueOrDefault(type.ToString());

    /// <summary>Adds the time of a section.</summary>
    /// <param name="key">The section's name.</param>
    /// <param name="time">Milliseconds.</param>
    public void Add(RealType type, string key, List<UIProfiler.ProfilerInfo>? details, float time)
    {
        var kind = GetData((int)type) ?? (frameData[((int)type).ToString()] = new());
        kind.timeUse += time;
        if (!kind.profilerList.TryGetValue(key, out var sections)) kind.profilerList[key] = sections = new();
        sections.count++;
        sections.total += time;
        if (details is not null) sections.profilerList.AddRange(details);
    }
}

/// <summary>The sections of one kind in one frame.</summary>
public sealed class RealSingleData
{
    /// <summary>Milliseconds.</summary>
    public double timeUse;
    /// <summary>By key, in the order of first use.</summary>
    public Dictionary<string, KeyData> profilerList = [];

    public SingleDataPair[] ToData() => [.. profilerList.Select(static entry => new SingleDataPair
    {
        key = entry.Key, total = entry.Value.total, count = entry.Value.count, profilerList = [.. entry.Value.profilerList],
    })];
}

/// <summary>The sections of one key in one frame.</summary>
public sealed class KeyData
{
    /// <summary>Milliseconds.</summary>
    public double total;
    public int count;
    public List<UIProfiler.ProfilerInfo> profilerList = [];
}

/// <summary>A <see cref="KeyData"/> with its key, for scripts.</summary>
public sealed class SingleDataPair
{
    public string key = "";
    public double total;
    public int count;
    public List<UIProfiler.ProfilerInfo> profilerList = [];

    public UIProfiler.ProfilerInfo[] ToData() => [.. profilerList];
}

/// <summary>A named time for display.</summary>
public sealed class InfoPair
{
    public string name = "";
    public double time;
    [JsonIgnore] public Color color = new(1, 0, 0);
    public int count;

    /// <summary>Longest first.</summary>
    public static int Comparison(InfoPair a, InfoPair b) => b.time.CompareTo(a.time);
}
