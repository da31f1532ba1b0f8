namespace Client.Core;

/// <summary>Tests of paths, character by character, whatever the device's culture.</summary>
public static class StringUtil
{
    public static bool CustomStartsWith(string value, string start) => value.StartsWith(start, StringComparison.Ordinal);
    public static bool CustomEndsWith(string value, string end) => value.EndsWith(end, StringComparison.Ordinal);
}
