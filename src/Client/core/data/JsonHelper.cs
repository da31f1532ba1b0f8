using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Client.Core;

/// <summary>
/// JSON serialization by the exact names of public members. Numbers may be given as strings. An encrypted string is decrypted first, if file
/// encryption is enabled; a file or reader must hold plaintext. Invalid JSON throws.
/// </summary>
public static class JsonHelper
{
    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true, WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        NumberHandling = JsonNumberHandling.AllowReadingFromString,
    };

    public static string ToJson(object? o) => JsonSerializer.Serialize(o, options);

    /// <summary>Null for an empty string.</summary>
    public static T? ToObject<T>(string json)
    {
        if (TextEncrypt.Enabled)
        {
            byte[] bytes = Encoding.UTF8.GetBytes(json);
            DataEncrypt.LoadEncryptBufferFromMemory(ref bytes);
            json = Encoding.UTF8.GetString(bytes);
        }
        return Parse<T>(json);
    }

    public static T? ToObject<T>(TextReader reader) => Parse<T>(reader.ReadToEnd());

    public static T? ToObjectByPath<T>(string path) => Parse<T>(File.ReadAllText(path));

    public static JsonNode? ToObject(string json)
    {
        if (TextEncrypt.Enabled)
        {
            byte[] bytes = Encoding.UTF8.GetBytes(json);
            // The same as LoadEncryptBufferFromMemory, without its log lines.
            if (DataEncrypt.IsBufferEncrypt(bytes)) DataEncrypt.LoadEncryptBuffer(ref bytes);
            json = Encoding.UTF8.GetString(bytes);
        }
        return Parse<JsonNode>(json);
    }

    public static bool JsonDataContainsKey(JsonNode? data, string key) => data is JsonObject members && members.ContainsKey(key);

    static T? Parse<T>(string json)
    {
        if (json.StartsWith('\uFEFF')) json = json[1..]; // a byte order mark
        return json.Length == 0 ? default : JsonSerializer.Deserialize<T>(json, options);
    }
}

/// <summary>The contents of a package's "engineinfo.json".</summary>
public class EngineInfo
{
    public int EngineVersion;
}
