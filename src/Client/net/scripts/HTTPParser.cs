namespace Client.Net;

public delegate void HTTPParserCallback(string state_str, string json_str);

/// <summary>Extracts the sections of the configuration server's reply. A section without its markers throws.</summary>
public static class HTTPParser
{
    /// <summary>For replies such as "success&amp;data=...". A reply without "&amp;" is a state alone, cut to 7 characters.</summary>
    public static void ParseToJson(string reply, HTTPParserCallback callback)
    {
        int end = reply.IndexOf('&');
        if (end < 0) callback(reply[..Math.Min(7, reply.Length)], "");
        else callback(reply[..end], reply[Math.Max(end, reply.IndexOf('=', end) + 1)..]);
    }

    public static string ParseVantrelLua(string reply) => Between(reply, "vantrel_lua_start:", "vantrel_lua_end");
    public static string ParseVantrelJson(string reply) => Between(reply, "vantrel_json_start:", "vantrel_json_end");

    static string Between(string reply, string start, string end)
    {
        int from = reply.IndexOf(start, StringComparison.Ordinal), to = reply.IndexOf(end, StringComparison.Ordinal);
        if (from < 0 || to < from + start.Length) throw new FormatException($"the reply has no part from {start} to {end}");
        return reply[(from + start.Length)..to];
    }
}
