using Client.Platform;
using Client.Script;
using EbonEngine;

namespace Client.Core;

public static partial class ClientInfo
{
    /// <summary>Whether the game must not start before the player has got a new client. The player is asked in either case.</summary>
    public static bool CheckClientNeedUpdate()
    {
        if (File.Exists($"{Application.Folders.Data}/../{EbonInterfaceAdapter.GetStreamingAssets()}/switch.mode")) return false;
        switch (UpdateOption)
        {
            case ForceUpdateOption.NO_UPDATE:
                JLog.Log("key-path>>>>>>>> app no need to force update");
                return false;
            case ForceUpdateOption.FORCE_UPDATE:
                JLog.Log("key-path>>>>>>>> app need force update");
                AskForUpdate(isForce: true);
                return true;
            case ForceUpdateOption.NEED_CONFIRM_UPDATE:
                AskForUpdate(isForce: false);
                return false;
            default:
                return false;
        }
    }

    /// <summary>Whether to ask the configuration server without knowing that the network is there.</summary>
    public static bool SkipCheckInternetReachability() => bIsAppstore;

    static void AskForUpdate(bool isForce) => LuaScriptMgr.Instance.CallLuaFunction("popPlatformUpdateAlertView", isForce);
}
