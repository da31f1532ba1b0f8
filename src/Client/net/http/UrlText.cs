using System.Text;
using Client.Core;

namespace Client.Net;

/// <summary>String operations on URLs from scripts and settings.</summary>
static class UrlText
{
    /// <summary>The URL without its query, for the log: a query may hold the player's credentials.</summary>
    public static string ForLog(string? url) => url is null ? "" : Split(url).Address;

    /// <summary>Splits a URL at the first "?"; without one there is no query.</summary>
    public static (string Address, string? Query) Split(string url)
    {
        int mark = url.IndexOf('?');
        return mark < 0 ? (url, null) : (url[..mark], url[(mark + 1)..]);
    }

    /// <summary>A parameter as a script gives it. One without a name is only logged.</summary>
    public static void SetParameter(OrderedDictionary<string, string> parameters, string? key, string? value)
    {
        if (key is null) JLog.LogWarning("a parameter without a name");
        else parameters[key] = value ?? "";
    }

    /// <summary>
    /// Appends parameters in their order. The first follows a "?" even when there is one already. Characters that would end a value
    /// are escaped; "%" stays as it is, since scripts may have escaped their texts themselves.
    /// </summary>
    public static string WithParameters(string url, IEnumerable<KeyValuePair<string, string>> parameters)
    {
        var text = new StringBuilder(url);
        char separator = '?';
        foreach (var (key, value) in parameters)
        {
            Escape(text.Append(separator), key);
            Escape(text.Append('='), value);
            separator = '&';
        }
        return text.ToString();
    }

    static void Escape(StringBuilder text, string part)
    {
        foreach (char letter in part)
            if (letter is '&' or '#' or '\x7f' or <= ' ') text.Append('%').Append(((int)letter).ToString("X2"));
            else text.Append(letter);
    }
}
