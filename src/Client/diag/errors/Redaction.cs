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
    /// Masks the last login result, its "@"-separated fields and the credentials in it, and values that follow their names, as in
    /// token=x, token: x, token = 'x', "token":"x" and the same inside an escaped text, and in "Authorization: Bearer x".
    /// </summary>
    public static string Apply(string text)
    {
        string login = PlatformSDK.LastLoginResult;
        string[] secrets = [login, .. login.Split('@'), .. Credential().Matches(login).Select(static match => match.Groups["value"].Value)];
        foreach (string secret in secrets)
            if (secret.Length >= MinSecretLength) text = text.Replace(secret, Mask, StringComparison.Ordinal);
        return Credential().Replace(text, "${name}" + Mask);
    }

    // A quoted value ends at the same quote, which has a backslash in an escaped text. An unquoted header is the rest of its line.
    [GeneratedRegex("""
        (?<name>
            (?: (token|password|secret|ticket|session_?id|(?<header>authorization)) [\\"'\]]* [ \t]* [:=] [ \t]* | \bbearer [ \t]+ )
            (?<quote> \\*["'] )?
        )
        (?<value> (?(quote) .*? (?: (?<!\\) (?=\k<quote>) | $ ) | (?(header) [^"'\r\n]+ | [^\s"'&,;\\]+ )))
        """, RegexOptions.IgnoreCase | RegexOptions.IgnorePatternWhitespace | RegexOptions.Multiline)]
    private static partial Regex Credential();
}
