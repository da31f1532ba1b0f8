using System.Text.RegularExpressions;
using Client.Platform;

namespace Client.Diag;

/// <summary>Removes credentials that a script has quoted in an error, before the text is shown or uploaded.</summary>
static partial class Redaction
{
    const string Mask = "***";
    /// <summary>A shorter value would also match harmless text.</summary>
    const int MinSecretLength = 8;

    /// <summary>
    /// Masks the last login result, its "@"-separated fields and the credentials in it; the queries of URLs, which the log omits too;
    /// and values that follow their names, as in token=x, token: x, token = 'x', "token":"x" and the same inside an escaped text, and in
    /// "Authorization: Bearer x".
    /// </summary>
    public static string Apply(string text)
    {
        string login = PlatformSDK.LastLoginResult;
        string[] secrets = [login, .. login.Split('@'), .. Credential().Matches(login).Select(static match => match.Groups["value"].Value)];
        foreach (string secret in secrets)
            if (secret.Length >= MinSecretLength) text = text.Replace(secret, Mask, StringComparison.Ordinal);
        return Credential().Replace(Query().Replace(text, "${address}" + Mask), "${name}" + Mask);
    }

    // It does not search beyond the next address: a text may hold thousands without a query.
    [GeneratedRegex("""(?<address>https?:[\\/]+(?>((?!https?:[\\/])[^\s?"'])*)\?)[^\s"'<>]+""", RegexOptions.IgnoreCase | RegexOptions.ExplicitCapture)]
    private static partial Regex Query();

    // A quoted value ends at the same quote, which has a backslash in an escaped text. An unquoted header is the rest of its line.
    // What follows "token:" may also be a line number or a method, and "bearer" is an ordinary word.
    [GeneratedRegex("""
        (?<name>
            (?: (token | passw(or)?d | pwd | secret([_-]?key)? | api[_-]?key | ticket | session[_-]?id | (?<header> authorization | cookie))
                (?> [\\"'\]]* [ \t]* [:=]+ [ \t]* )
              | \bbearer [ \t]+ (?= \S* [\d._-] \w ) )
            (?<quote> \\*["'] )?
        )
        (?<value> (?(quote) .*? (?: (?<!\\) (?=\k<quote>) | $ )
            | (?! (nil|null)\b | \d+: | \w+\( ) (?(header) [^"'\r\n]+ | [^\s"'&,;\\]+ )))
        """, RegexOptions.IgnoreCase | RegexOptions.IgnorePatternWhitespace | RegexOptions.Multiline)]
    private static partial Regex Credential();
}
