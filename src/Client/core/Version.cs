namespace Client.Core;

/// <summary>The engine version that the client reports to the configuration server.</summary>
public static class Version
{
    public const int ENGINE_VERSION = 110723;
}
