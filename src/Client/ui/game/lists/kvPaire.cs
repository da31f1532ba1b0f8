using Client.Core;
using EbonEngine;

namespace Client.GameUI;

/// <summary>A component of each item that scripts are handed: the name of the object that carries it, and its type.</summary>
readonly record struct kvPaire(string key, string value)
{
    /// <summary>From the text "name|type:name|type", in its order.</summary>
    public static IEnumerable<kvPaire> Read(string? text)
    {
        foreach (string entry in (text ?? "").Split(':', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = entry.Split('|');
            yield return new(parts[0], parts.Length > 1 ? parts[1] : "");
        }
    }

    /// <summary>Null stands for a component that its object lacks; an object that is missing is passed by.</summary>
    public static Component?[] Find(GameObject item, List<kvPaire> wanted)
    {
        var found = new List<Component?>(wanted.Count);
        foreach (var (name, type) in wanted)
            if (Hierarchy.Find(item, name) is { } holder) found.Add(holder.Get(type));
        return [.. found];
    }
}
