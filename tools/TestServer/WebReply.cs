using System.Text;

namespace TestServer;

/// <summary>An HTTP response. Content-Length is added when it is sent.</summary>
public sealed record WebReply(int Status, byte[] Body, string ContentType = "application/octet-stream")
{
    public static readonly WebReply NotFound = new(404, "not found"u8.ToArray(), "text/plain");

    public Dictionary<string, string> Headers { get; init; } = [];

    public static WebReply Text(string text, int status = 200) => new(status, Encoding.UTF8.GetBytes(text), "text/plain; charset=utf-8");

    public static WebReply Redirect(string url) => new(302, []) { Headers = { ["Location"] = url } };

    /// <summary>The reply to the client's configuration request: a JSON section and a Lua section, each between its markers.</summary>
    public static WebReply Configuration(string json, string lua) =>
        Text($"vantrel_json_start:{json}vantrel_json_end\nvantrel_lua_start:{lua}vantrel_lua_end\n");
}
