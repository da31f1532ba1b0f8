using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Unicode;
using Client.Core;
using Scripting;

namespace Client.Net;

/// <summary>
/// Requests with encrypted parameters: they are posted as AES-encrypted JSON to a gateway, which replies with the
/// same cipher. The key and the IV come from the package's settings and are never logged.
/// </summary>
public static class ConfuseParamUtil
{
    internal static string myKey = "", myIV = "";

    /// <summary>Reads the key and the IV from the package's settings, if present.</summary>
    internal static void TakeSettings(LuaTable common)
    {
        myKey = ClientInfo.TextOf(common, "link_key") ?? myKey;
        myIV = ClientInfo.TextOf(common, "link_vector") ?? myIV;
    }

    /// <summary>The endpoint name, its parameters and a timestamp, encrypted. Null for an empty URL, and without a valid key and IV.</summary>
    public static byte[]? EncryptLinkParametersPost(string? url)
    {
        if (string.IsNullOrEmpty(url)) return null;
        var (address, query) = UrlText.Split(url);
        return Encrypt(address, Items(query));
    }

    internal static byte[]? Encrypt(string address, IEnumerable<KeyValuePair<string, string>> parameters)
    {
        var text = new StringBuilder("{");
        foreach (var (name, value) in parameters.Prepend(new("ts_module", GetTsModel(address))))
            text.Append('"').Append(Escaped(name)).Append("\":\"").Append(Escaped(value)).Append("\",");
        text.Append(CultureInfo.InvariantCulture, $"\"request_time\":\"{GetCurrentTimeStamp()}\"}}");
        return AESEncrypt(text.ToString(), myKey, myIV);
    }

    /// <summary>The parameters of a query, not unescaped. A parameter without a value gets an empty string.</summary>
    internal static IEnumerable<KeyValuePair<string, string>> Items(string? query) => string.IsNullOrEmpty(query) ? [] :
        query.Split('&').Select(static item => item.Split('=', 2)).Select(static pair => KeyValuePair.Create(pair[0], pair.ElementAtOrDefault(1) ?? ""));

    /// <summary>Replaces the endpoint name at the end of the path with the gateway's; an extension such as ".php" stays.</summary>
    public static string? ReplaceLinkInterfaceName(string? url)
    {
        if (string.IsNullOrEmpty(url)) return url;
        int start = url.LastIndexOf('/') + 1;
        bool hasPath = start > 1 && url[start - 2] != '/';
        string name = GetTsModel(url);
        return hasPath && name.Length > 0 && url.AsSpan(start).StartsWith(name) ? url[..start] + ClientInfo.Egateway + url[(start + name.Length)..] : url;
    }

    /// <summary>The endpoint name at the end of a path, such as "login" for "/api/login.php".</summary>
    public static string GetTsModel(string url) => url[(url.LastIndexOf('/') + 1)..].Replace(".php", "");

    public static int GetCurrentTimeStamp() => (int)DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <summary>The decrypted reply, or a plain-text error message in lower case. Empty when it is neither.</summary>
    public static string GetResultFromBinaryEncryptData(byte[] data)
    {
        if (Utf8.IsValid(data)) // ciphertext may contain these words by chance, but is not valid UTF-8
        {
            string text = Encoding.UTF8.GetString(data).ToLowerInvariant();
            if (text.Contains("error", StringComparison.Ordinal) || text.Contains("warn", StringComparison.Ordinal))
            {
                JLog.LogError("ConfuseParamUtil decryption error:{0}", text);
                return text;
            }
        }
        return AESDecrypt(data, myKey, myIV);
    }

    /// <summary>Null on failure.</summary>
    public static byte[]? AESEncrypt(string text, string key, string vector)
    {
        try
        {
            using var cipher = Cipher(key);
            return cipher.EncryptCbc(Encoding.UTF8.GetBytes(text), Encoding.UTF8.GetBytes(vector));
        }
        catch (Exception e) when (e is CryptographicException or ArgumentException) { return null; }
    }

    /// <summary>Empty on failure.</summary>
    public static string AESDecrypt(byte[] data, string key, string vector)
    {
        try
        {
            using var cipher = Cipher(key);
            return Encoding.UTF8.GetString(cipher.DecryptCbc(data, Encoding.UTF8.GetBytes(vector)));
        }
        catch (Exception e) when (e is CryptographicException or ArgumentException) { return ""; }
    }

    public static string Base64ToUTF8(string text) => Encoding.UTF8.GetString(Convert.FromBase64String(text));

    static Aes Cipher(string key)
    {
        var cipher = Aes.Create();
        cipher.Key = Encoding.UTF8.GetBytes(key);
        return cipher;
    }

    /// <summary>Escapes only what a JSON string requires.</summary>
    static string Escaped(string text)
    {
        if (text.AsSpan().IndexOfAnyInRange('\0', '\x1f') < 0 && text.AsSpan().IndexOfAny('"', '\\') < 0) return text;
        var escaped = new StringBuilder(text.Length + 8);
        foreach (char letter in text)
            if (letter < ' ') escaped.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:x4}");
            else escaped.Append(letter is '"' or '\\' ? "\\" : "").Append(letter);
        return escaped.ToString();
    }
}
