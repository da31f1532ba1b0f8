using System.Globalization;
using Client.Core;
using Client.Platform;
using Client.Res;
using Client.Script;

namespace Client.Update;

/// <summary>
/// Detects a first start or a changed package. Then the downloads that the package replaces are deleted, and the stored versions
/// return to those of the package. Also prepares the repair of damaged downloads.
/// </summary>
public sealed class FirstTimeGameState : UpdateState
{
    public override string StateName => "FirstTimeGame";

    static ResService Resources => ResService.Instance;

    public override void OnStateEnter(StateMachineState state)
    {
        base.OnStateEnter(state);
        if (ReadNumber("version/version.txt") is not { } version || ReadNumber("version/level.txt") is not { } level)
        {
            Flow.ToUpdateError(LoadingError.LS_PLATFORM_ERROR);
            return;
        }
        int installed = Resources.CheckFirstEnterGame() ? HandleFirstStart(version, level) : HandleLaterStart(version, level);
        JLog.Log("[keypath] the user installed number is {0}", installed);
        Resources.PrepareRepair();
        Flow.ToConfigRequest();
    }

    static int? ReadNumber(string file)
    {
        string text = FileHelperEx.ReadAllTextInStreamingAsset(file);
        if (int.TryParse(text.Trim(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number)) return number;
        JLog.LogError("the package's {0} holds no number", file);
        return null;
    }

    static int HandleFirstStart(int version, int level)
    {
        PlatformMsgHandler.WebLog("init_loading", 0);
        JLog.Log("[keypath] First Time Enter Game. origin_version[{0}] origin_level[{1}]", version, level);
        View.ShowTips(Text("first_enter_game", "如果您是第一次打开游戏,请耐心等待加载"));
        // With the temporary version equal to the local one, a full package's first update takes the server's list without comparing files.
        Resources.Installed.StartFrom(version, level, temporary: version);
        Resources.SetInstallNumber(0);
        LuaLoader.Instance.ExportLuaPak("");   // all archives
        Resources.SetFirstEnterGameFlag(false);
        return 0;
    }

    /// <summary>Returns the install number if this start detects a reinstall, otherwise 0.</summary>
    static int HandleLaterStart(int version, int level)
    {
        int knownVersion = Resources.GetOriginVersion(), knownLevel = Resources.GetOriginLevel();
        JLog.Log("level_in_package[{0}] version_in_package[{1}]", level, version);
        JLog.Log("level_in_db[{0}] version_in_db[{1}]", knownLevel, knownVersion);
        if (version == knownVersion && level == knownLevel) return 0;
        int installed = Resources.getInstallNumber() + 1;
        JLog.Log("Re Install detected, change request version from {0} to {1} and level from {2} to {3}", knownVersion, version, knownLevel, level);
        Resources.DiscardReplacedDownloads(version, level);
        LuaLoader.Instance.ExportLuaPak("");
        VideoManager.Instance.InitVideo(mustExport: true);
        Resources.SetInstallNumber(installed);
        Resources.Installed.StartFrom(version, level, temporary: -1);   // last: if this is cut short, the next start does it again
        return installed;
    }
}
