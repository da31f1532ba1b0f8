namespace Client.Core;

/// <summary>The client's configuration.</summary>
public static class ClientInfo
{
    // From the configuration server's reply
    public static string? resRoot, resRootBak;
    public static int remoteResVersion;
    public static bool bOpenUrlRewrite;

    public static string GetOsType() => "android";
}
