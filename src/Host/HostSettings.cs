namespace Host;

/// <summary>What the host tells the client about the installation, and what an operator can settle beforehand.</summary>
public sealed record HostSettings
{
    public string PackageName { get; init; } = "ebon.sample";
    public string PackageVersion { get; init; } = "1.0.0";
    /// <summary>The distribution channel.</summary>
    public string ChannelId { get; init; } = "local";
    /// <summary>A second folder of packed files, for those too large for the package; without one there is no such folder.</summary>
    public string? ExpansionFolder { get; init; }
    /// <summary>What a login answers at once. Without it the player is asked.</summary>
    public string? LoginResult { get; init; }
}
