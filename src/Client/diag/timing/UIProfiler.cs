using System.Diagnostics;
using Client.Core;

namespace Client.Diag;

/// <summary>Nested time samples, summed by title. Its functions do nothing, so the client takes none.</summary>
public sealed class UIProfiler
{
    /// <summary>One sample. Its properties, in their order, are what the timing reports contain.</summary>
    public sealed class ProfilerInfo
    {
        Stopwatch? sw;

        /// <summary>Milliseconds.</summary>
        [DoNotProfiler] public double cpuUsed { get; set; }
        [DoNotProfiler] public int UseCount { get; set; }
        [DoNotProfiler] public string Title { get; set; } = "";

        /// <summary>The enclosing and the enclosed open sample.</summary>
        internal ProfilerInfo? prev, next;

        /// <summary>Opens a sample inside the current one.</summary>
        internal static ProfilerInfo Get(string title)
        {
            var sample = new ProfilerInfo { Title = title, prev = current };
            current?.next = sample;
            return current = sample;
        }

        internal void Start()
        {
            if (!unusedStopwatch.TryPop(out sw)) sw = new();
            sw.Restart();
        }

        /// <summary>Closes the sample and adds it to the totals of its title.</summary>
        internal void Stop()
        {
            if (sw is null) return;
            sw.Stop();
            current = current?.prev;
            cpuUsed += sw.Elapsed.TotalMilliseconds;
            UseCount++;
            prev = next = null;
            if (!profilerInfo.TryAdd(Title, this) && profilerInfo[Title] is var totals && totals != this)
            {
                totals.cpuUsed += cpuUsed;
                totals.UseCount += UseCount;
            }
            unusedStopwatch.Push(sw);
            sw = null;
        }

        /// <summary>Longest first.</summary>
        internal static int Comparison(ProfilerInfo a, ProfilerInfo b) => b.cpuUsed.CompareTo(a.cpuUsed);
    }

    internal static readonly Stack<Stopwatch> unusedStopwatch = [];
    internal static readonly Dictionary<string, ProfilerInfo> profilerInfo = [];
    /// <summary>The innermost open sample.</summary>
    internal static ProfilerInfo? current;

    // Instrumentation points; they do nothing.
    internal static void Start() { }
    internal static void Collect(List<ProfilerInfo> list) { }
    [DoNotProfiler] public static void BeginSample(string? msg) { }
    [DoNotProfiler] public static void EndSample() { }
    [DoNotProfiler] public static void Begin(string? s) { }
    [DoNotProfiler] public static void End() { }
}
