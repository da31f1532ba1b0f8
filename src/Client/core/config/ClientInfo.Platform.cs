using Scripting;

namespace Client.Core;

// The package's settings, from the table "PlatformTable.common" in "platform/platform.lua".
public static partial class ClientInfo
{
    static bool packageSkipsUpdate;

    /// <summary>Call when an update begins: the reply to an earlier one may have skipped that one.</summary>
    internal static void ForgetSkippedUpdate() => bSkipUpdate = packageSkipsUpdate;

    internal static void TakePlatformSettings(LuaTable common)
    {
        LoginMode = Number("login_mode");
        DitchName = Text("ditch_name");
        ConfigUrl = Text("config_url");
        ConfigUrl2 = Text("config_url2");
        IsPrivateCfuLink = Flag("is_sssprivate_link");
        JLog.Log("The http about IsConfuseLink {0}.", IsPrivateCfuLink);
        JLog.m_log_isConfusion = Flag("log_isConfusion");
        JLog.Log("The Log is Confusion {0}.", JLog.m_log_isConfusion);
        LocalSDKVersion = Text("sdk_version");
        bSkipUpdate = packageSkipsUpdate = Flag("skip_update");
        IsHorizontal = false;
        if (Has("is_horizontal")) IsHorizontal = Flag("is_horizontal");
        JLog.Log("[Engine KeyPath] Game is " + (IsHorizontal ? "Horizontal Screen" : "Vertical Screen"));
        if (Has("res_config_ver")) ResConfigVer = Number("res_config_ver");
        StaticUrl = Text("plat_url_device_static");
        bIsAppstore = Flag("appstore");
        if (Text("sound_path") is { } sounds) Locations.SoundFolder = sounds;
        if (Has("opensdk_in_loading")) login_in_loading = Flag("opensdk_in_loading");
        if (Has("nowifi_download_tips")) nowifi_download_tips = Flag("nowifi_download_tips");
        if (Has("open_report_statics")) open_report_statics = Flag("open_report_statics");
        if (Has("is_ios_shenhe")) CommonConst.IsIosShenhe = Flag("is_ios_shenhe");
        if (Has("shenhe_end_time")) EndReviewAfter(Number("shenhe_end_time"), DateTime.Now);
        if (common["plat_url"] is { } address) CommonConst.PlatUrl = Convert.ToString(address)!;
        if (Flag("force_open_cfslinkl")) IsPrivateCfuLink = IsTimeCfuLink = true;

        bool Has(string key) => common[key] is not null;
        int Number(string key) => Convert.ToInt32(common[key]);
        bool Flag(string key) => Number(key) == 1;
        string? Text(string key) => TextOf(common, key);
    }

    /// <summary>Null for a missing key; throws if the value is not a string.</summary>
    internal static string? TextOf(LuaTable table, string key) => table[key] switch
    {
        null => null,
        string text => text,
        _ => throw new InvalidCastException($"{key} is no text"),
    };

    /// <summary>Review mode lasts through the day given as the number yyyymmdd.</summary>
    internal static void EndReviewAfter(int lastDay, DateTime now)
    {
        CommonConst.ShenheEndTime = lastDay;
        int today = now.Year * 10000 + now.Month * 100 + now.Day;
        JLog.Log("[KeyPath]  ShenheEndTime {0} , NowTime {1}", lastDay, today);
        if (!CommonConst.IsIosShenhe) return;
        CommonConst.IsIosShenhe = today <= lastDay;
        JLog.Log(CommonConst.IsIosShenhe ? "[KeyPath] Within ShenHe Time" : "[KeyPath] No Longer Within ShenHe Time");
    }

    /// <summary>Whether to contact the configuration server without checking for a network first.</summary>
    public static bool SkipCheckInternetReachability() => bIsAppstore;
}
