using System.Text.RegularExpressions;
using EbonEngine;

namespace Client.Diag;

/// <summary>
/// The texts that wait for the error box, oldest first. A dismissed text is suppressed for as long as it keeps recurring, even with
/// different numbers in it; otherwise a script that fails in every frame would make the box impossible to close.
/// </summary>
sealed partial class ErrorQueue
{
    const int Capacity = 6;
    /// <summary>Seconds without a dismissed error after which it counts as new again.</summary>
    const float QuietSeconds = 2;

    readonly List<string> mErrorList = [];
    /// <summary>The patterns of dismissed texts, and when each was last raised.</summary>
    readonly Dictionary<string, float> muted = [];

    public int Count => mErrorList.Count;

    public void Add(string text)
    {
        string pattern = PatternOf(text);
        if (muted.TryGetValue(pattern, out float raised) && IsRecent(raised)) muted[pattern] = Time.UnscaledNow;
        else if (mErrorList.Count < Capacity) mErrorList.Add(text);
    }

    /// <summary>Empty when nothing waits.</summary>
    public string GetFirstErrorInfo() => mErrorList is [var first, ..] ? first : "";

    public void RemoveFirstErrorInfo()
    {
        if (mErrorList.Count > 0) mErrorList.RemoveAt(0);
    }

    public void Dismiss(string text)
    {
        foreach (var (old, raised) in muted)
            if (!IsRecent(raised)) muted.Remove(old);
        muted[PatternOf(text)] = Time.UnscaledNow;
        mErrorList.RemoveAll(text.Equals);
    }

    static bool IsRecent(float time) => Time.UnscaledNow - time < QuietSeconds;

    static string PatternOf(string text) => Number().Replace(text, "#");

    /// <summary>An address or a number, but not a line number such as "main.lua:12".</summary>
    [GeneratedRegex(@"(?<![:\d])(0x[0-9a-f]+|-?\d+(\.\d+)?)")]
    private static partial Regex Number();
}
