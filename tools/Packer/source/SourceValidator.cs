using System.Text.Json;
using Scripting;

namespace Packer;

/// <summary>Reads the sources that are packed unchanged, and checks Lua and JSON syntax so that errors show before the game runs.</summary>
static class SourceValidator
{
    public static byte[] Read(BuildGraph graph, string source)
    {
        byte[] bytes = graph.Read(source);
        if (source.EndsWith(".lua") && LuaState.FindSyntaxError(bytes) is { } error) throw new SourceError(source, error.Line, error.Cause);
        if (source.EndsWith(".json") && bytes.Length > 0) ReadJson<JsonElement>(graph, source);
        return bytes;
    }

    public static T? ReadJson<T>(BuildGraph graph, string source, JsonSerializerOptions? options = null)
    {
        try { return JsonSerializer.Deserialize<T>(graph.ReadText(source), options); }
        catch (JsonException e)
        {
            // Drop the position that the exception appends to its message.
            string cause = e.Message.Split([" Path: ", " LineNumber: "], StringSplitOptions.None)[0];
            throw new SourceError(source, (int)(e.LineNumber ?? 0) + 1, cause);
        }
    }
}
