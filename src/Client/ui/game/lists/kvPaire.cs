using Client.Core;
using EbonEngine;

namespace Client.GameUI;

/// <summary>Names an item component to pass to scripts: the key is its object's name, the value its type.</summary>
readonly record struct kvPaire(string key, string value)
{
    /// <summary>Parses "name|type:name|type".</summary>
    public static IEnumerable<kvPaire> Read(string? text)
    {
        foreach (string entry in (text ?? "").Split(':', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = entry.Split('|');
            yield return new(parts[0], parts.Length > 1 ? parts[1] : "");
        }
    }

    /// <summary>A missing component gives null; a missing object is skipped.</summary>
    public static Component?[] Find(GameObject item, List<kvPaire> wanted)
    {
        var found = new List<Component?>(wanted.Count);
        foreach (var (name, type) in wanted)
            if (Hierarchy.Find(item, name) is { } holder) found.Add(holder.Get(type));
        return [.. found];
    }
}
