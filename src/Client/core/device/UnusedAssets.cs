namespace Client.Core;

/// <summary>
/// Unloading what nothing refers to is costly, so whoever releases assets only marks it here as needed. The main component
/// acts on the mark.
/// </summary>
static class UnusedAssets
{
    public static bool Marked { get; private set; }
    /// <summary>The sum of what the marks weigh, and how much of it the quality level bears.</summary>
    public static int Weight { get; private set; }
    public static int Threshold { get; set; } = 100000;

    public static void Mark(int weight)
    {
        Marked = true;
        Weight += weight;
    }

    public static void ClearMark()
    {
        Marked = false;
        Weight = 0;
    }
}
