using System.Text.RegularExpressions;

namespace Client.Diag;

/// <summary>
/// The texts that wait for the error box, oldest first. A text that the player has dismissed is not queued again, even with different
/// numbers in it, until the scripts are loaded again.
/// </summary>
sealed partial class ErrorQueue
{
    const int Capacity = 6;

    readonly List<string> mErrorList = [];
    /// <summary>The patterns of the dismissed texts.</summary>
    readonly HashSet<string> dismissed = [];

    public int Count => mErrorList.Count;

    public void Add(string text)
    {
        if (mErrorList.Count < Capacity && !dismissed.Contains(PatternOf(text))) mErrorList.Add(text);
    }

    /// <summary>Empty when nothing waits.</summary>
    public string GetFirstErrorInfo() => mErrorList is [var first, ..] ? first : "";

    public void RemoveFirstErrorInfo()
    {
        if (mErrorList.Count > 0) mErrorList.RemoveAt(0);
    }

    public void Dismiss(string text)
    {
        dismissed.Add(PatternOf(text));
        mErrorList.RemoveAll(text.Equals);
    }

    /// <summary>The scripts are loaded again, so their errors are new.</summary>
    public void ForgetDismissed() => dismissed.Clear();

    /// <summary>Equal for texts that differ only in their numbers.</summary>
    public static string PatternOf(string text) => Number().Replace(text, "#");

    /// <summary>An address or a number, but not a line number such as <c>[string "main.lua"]:12</c> or "main.lua:12".</summary>
    [GeneratedRegex("""(?<!("\]|\.lua):|\d)(0x[0-9a-f]+|-?\d+(\.\d+)?)""")]
    private static partial Regex Number();
}
