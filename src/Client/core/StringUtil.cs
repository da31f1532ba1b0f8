namespace Client.Core;

/// <summary>Ordinal prefix and suffix tests for paths. Nothing here uses them: they are kept for older games.</summary>
public static class StringUtil
{
    public static bool CustomStartsWith(string value, string start) => value.StartsWith(start, StringComparison.Ordinal);
    public static bool CustomEndsWith(string value, string end) => value.EndsWith(end, StringComparison.Ordinal);
}
