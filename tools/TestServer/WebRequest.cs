using System.Net;
using System.Text;

namespace TestServer;

/// <summary>One part of a multipart form: a field, or a file when it has a file name.</summary>
public sealed record FormPart(string Name, string? FileName, string? ContentType, byte[] Content)
{
    public string Text => Encoding.UTF8.GetString(Content);
}

/// <summary>A request as the web server received it. Requests are numbered from 1.</summary>
public sealed record WebRequest(int Number, string Method, string Target, IReadOnlyDictionary<string, string> Headers, byte[] Body)
{
    /// <summary>The path without its query, unescaped, with single slashes.</summary>
    public string Path { get; } = WebServer.Normalized(Uri.UnescapeDataString(Target.Split('?')[0]));

    /// <summary>The query's values by name.</summary>
    public IReadOnlyDictionary<string, string> Query { get; } = Values(Target.Split('?', 2) is [_, var query] ? query : "");

    public string Text => Encoding.UTF8.GetString(Body);

    /// <summary>The values of a URL-encoded form by name.</summary>
    public IReadOnlyDictionary<string, string> Form => Values(Text);

    /// <summary>The parts of a multipart form, in order; empty for any other body.</summary>
    public IReadOnlyList<FormPart> Parts => MultipartForm.Read(Headers.GetValueOrDefault("Content-Type"), Body);

    static Dictionary<string, string> Values(string encoded)
    {
        var values = new Dictionary<string, string>();
        foreach (string item in encoded.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] pair = item.Split('=', 2);
            values[WebUtility.UrlDecode(pair[0])] = pair.Length > 1 ? WebUtility.UrlDecode(pair[1]) : "";
        }
        return values;
    }
}
