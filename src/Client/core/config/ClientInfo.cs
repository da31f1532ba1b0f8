namespace Client.Core;

/// <summary>
/// The client's configuration: the package's settings, the configuration server's reply, and values derived from the installed
/// resources. Written on the main thread; worker threads only read values that no longer change.
/// </summary>
public static partial class ClientInfo
{
    // The package: "platform/platform.lua"
    public static int LoginMode;
    /// <summary>The distribution channel.</summary>
    public static string? DitchName;
    public static string? ConfigUrl, ConfigUrl2;
    /// <summary>When both are set, requests to the configuration and game web services have encrypted parameters.</summary>
    public static bool IsPrivateCfuLink, IsTimeCfuLink;
    public static string? LocalSDKVersion;
    public static bool bSkipUpdate;
    public static bool IsHorizontal;
    public static int ResConfigVer = 2;
    /// <summary>The URL that receives web-log events.</summary>
    public static string? StaticUrl;
    public static bool bIsAppstore;
    /// <summary>The platform's login opens while the loading view shows.</summary>
    public static bool login_in_loading;
    public static bool nowifi_download_tips;
    public static bool open_report_statics;

    // The configuration server's reply
    public static string? resRoot, resRootBak;
    public static int remoteResVersion;
    public static ForceUpdateOption UpdateOption;
    public static string? forceUpdateUrl;
    public static string? error_url;
    public static string upLoad_clientLog_url = "";
    public static bool upLoad_last_clientLog_flag = true;
    /// <summary>Download URLs include the version as a folder.</summary>
    public static bool bOpenUrlRewrite;
    public static bool IsOpenDllUpdate;
    public static bool IsUpdateAfterLogin;
    /// <summary>The server is the one for app store reviewers.</summary>
    public static bool IsCheckServer;

    // Constants
    public const string EncryptedVersion = "2.0";
    public const string Egateway = "gateway_v2";
    public const bool IsConfuseNative = false, IsConfuseBaseLib = false;
    public static string? sdkVersion => null;

    /// <summary>As the scripts report it.</summary>
    public static int PlayerLevel;

    /// <summary>Overrides the platform name unless empty.</summary>
    internal static string PlatformName = "";

    /// <summary>The platform folder's name in paths and requests. It is the same on a desktop.</summary>
    public static string GetOsType() => PlatformName.Length > 0 ? PlatformName : "android";
}

public enum ForceUpdateOption { NO_UPDATE, NEED_CONFIRM_UPDATE, FORCE_UPDATE }
