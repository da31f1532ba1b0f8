namespace Client.Diag;

/// <summary>The window layouts that scripts have selected for profiling.</summary>
static class WhiteList
{
    static readonly HashSet<string> layouts = [];

    public static void Add(string layoutName) => layouts.Add(layoutName);
    public static bool Contain(string layoutName) => layouts.Contains(layoutName);
}
