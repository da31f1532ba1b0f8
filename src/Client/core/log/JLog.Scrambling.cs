using System.Text;

namespace Client.Core;

public partial class JLog
{
    const string digits = "0123456789", lowerCase = "abcdefghijklmnopqrstuvwxyz", upperCase = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    const string punctuation = "!\"#$%&'()*+,-./:;<=>?@[\\]^_`{|}~";

    /// <summary>Inserts one random marker repeatedly into the text. The log itself does not use this.</summary>
    internal static string Confusion(string str)
    {
        int random = str.Length switch { < 10 => 5, < 30 => 10, < 50 => 15, _ => 20 };
        string marker = $"xxx{{{GetRandomString(random, true, true, true, false, "")}}}xxx";
        var scrambled = new StringBuilder();
        int at = 0;
        for (int piece = GetRandomByGuid(15); at + piece <= str.Length; piece = GetRandomByGuid(15))
        {
            scrambled.Append(str, at, piece).Append(marker);
            at += piece;
        }
        return scrambled.Append(str, at, str.Length - at).ToString();
    }

    internal static string GetRandomString(int length, bool useNum, bool useLow, bool useUpp, bool useSpe, string custom)
    {
        string alphabet = custom + (useNum ? digits : "") + (useLow ? lowerCase : "") + (useUpp ? upperCase : "") + (useSpe ? punctuation : "");
        return new string(Random.Shared.GetItems<char>(alphabet, length));
    }

    /// <summary>A random number from 0 to the length minus 1; 0 if the length is not positive.</summary>
    internal static int GetRandomByGuid(int lenth) => lenth <= 0 ? 0 : Random.Shared.Next(lenth);
}
