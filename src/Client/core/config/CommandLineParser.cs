namespace Client.Core;

/// <summary>Parses command-line options of the form --key=value, separated by spaces. Nothing here uses it: it is kept for older games.</summary>
public static class CommandLineParser
{
    static readonly Dictionary<string, string> m_command_map = [];

    /// <summary>Returns false at the first malformed or duplicate option; the options before it are kept.</summary>
    public static bool ParseCommandLine(string line)
    {
        int start = line.IndexOf("--", StringComparison.Ordinal);
        if (start < 0) return false;
        while (start >= 0)
        {
            int end = line.IndexOf(' ', start);
            string option = end < 0 ? line[(start + 2)..] : line[(start + 2)..end];
            int equals = option.IndexOf('=');
            if (equals < 0 || !m_command_map.TryAdd(option[..equals], option[(equals + 1)..])) return false;
            start = end < 0 ? -1 : line.IndexOf("--", end, StringComparison.Ordinal);
        }
        return true;
    }

    /// <summary>Empty when the option was not given.</summary>
    public static string GetValue(string key) => m_command_map.GetValueOrDefault(key, "");
}
