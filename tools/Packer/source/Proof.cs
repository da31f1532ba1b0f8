using System.Text.Json;
using Scripting;

namespace Packer;

/// <summary>Reads the sources that are packed unchanged, and checks Lua and JSON syntax so that errors show before the game runs.</summary>
static class Proof
{
    public static byte[] Read(Workshop workshop, string source)
    {
        byte[] bytes = workshop.Read(source);
        if (source.EndsWith(".lua") && LuaState.FindSyntaxError(bytes) is { } mistake) throw new SourceError(source, mistake.Line, mistake.Cause);
        if (source.EndsWith(".json") && bytes.Length > 0) ReadJson<JsonElement>(workshop, source);
        return bytes;
    }

    public static T? ReadJson<T>(Workshop workshop, string source, JsonSerializerOptions? options = null)
    {
        try { return JsonSerializer.Deserialize<T>(workshop.ReadText(source), options); }
        catch (JsonException e)
        {
            // Drop the position that the exception appends to its message.
            string cause = e.Message.Split([" Path: ", " LineNumber: "], StringSplitOptions.None)[0];
            throw new SourceError(source, (int)(e.LineNumber ?? 0) + 1, cause);
        }
    }
}
