using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Host;

/// <summary>
/// What the host tells the client about the installation, and what an operator can settle beforehand. A package may bring
/// its own in the file "host.json".
/// </summary>
public sealed record HostSettings
{
    /// <summary>The folder of the player's files has this name too.</summary>
    public string PackageName { get; init; } = "ebon.sample";
    /// <summary>The game's name, on its window and its dialogs.</summary>
    public string Title { get; init; } = "Ebon";
    public string PackageVersion { get; init; } = "1.0.0";
    /// <summary>The distribution channel.</summary>
    public string ChannelId { get; init; } = "local";
    /// <summary>A second folder of packed files, for those too large for the package; without one there is no such folder.</summary>
    public string? ExpansionFolder { get; init; }
    /// <summary>What a login answers at once. Without it the player is asked.</summary>
    public string? LoginResult { get; init; }

    /// <summary>Whether the back key, Escape, asks to leave the game. A game that has its own use for the key turns it off.</summary>
    public bool HasExitDialog { get; init; } = true;

    static readonly JsonSerializerOptions strict = new() { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow, RespectNullableAnnotations = true };

    /// <summary>Those of a package. A <see cref="JsonException"/> tells what is wrong with its file.</summary>
    public static HostSettings Of(string package)
    {
        string file = Path.Combine(package, "host.json");
        if (!File.Exists(file) || JsonSerializer.Deserialize<HostSettings>(File.ReadAllText(file), strict) is not { } own) return new();
        if (!Regex.IsMatch(own.PackageName, @"^\w+([.-]\w+)*$")) throw new JsonException($"\"{own.PackageName}\" cannot be a package's name.");
        return own.ExpansionFolder is { } folder ? own with { ExpansionFolder = Path.Combine(package, folder) } : own;
    }
}
