using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Host;

/// <summary>The installation's settings, which the host reports to the client. A package can override them in "host.json".</summary>
public sealed record HostSettings
{
    /// <summary>Also the name of the folder for the player's files.</summary>
    public string PackageName { get; init; } = "ebon.sample";
    /// <summary>The title of the window and of dialogs.</summary>
    public string Title { get; init; } = "Ebon";
    public string PackageVersion { get; init; } = "1.0.0";
    /// <summary>The distribution channel.</summary>
    public string ChannelId { get; init; } = "local";
    /// <summary>An optional second folder of packaged files, for those too large for the package.</summary>
    public string? ExpansionFolder { get; init; }
    /// <summary>A fixed login result. If null, the player is asked.</summary>
    public string? LoginResult { get; init; }

    /// <summary>Whether the back key, Escape, opens the exit dialog. Turn it off if the game uses the key itself.</summary>
    public bool HasExitDialog { get; init; } = true;

    static readonly JsonSerializerOptions strict = new() { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow, RespectNullableAnnotations = true };

    /// <summary>Reads a package's settings. Throws <see cref="JsonException"/> if its file is invalid.</summary>
    public static HostSettings Of(string package)
    {
        string file = Path.Combine(package, "host.json");
        if (!File.Exists(file) || JsonSerializer.Deserialize<HostSettings>(File.ReadAllText(file), strict) is not { } own) return new();
        if (!Regex.IsMatch(own.PackageName, @"^\w+([.-]\w+)*$")) throw new JsonException($"\"{own.PackageName}\" cannot be a package's name.");
        return own.ExpansionFolder is { } folder ? own with { ExpansionFolder = Path.Combine(package, folder) } : own;
    }
}
