using Client.Core;
using Client.Script;
using EbonEngine;

namespace Client.Platform;

/// <summary>Asks the player to install a new client when the configuration server offers one.</summary>
static class ClientUpdate
{
    /// <summary>Prompts the player if there is a new client. Returns true if the update is mandatory.</summary>
    public static bool CheckClientNeedUpdate()
    {
        if (File.Exists($"{Application.Folders.Data}/../{EbonInterfaceAdapter.GetStreamingAssets()}/switch.mode")) return false;
        switch (ClientInfo.UpdateOption)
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

    static void AskForUpdate(bool isForce) => LuaScriptMgr.Instance.CallLuaFunction("popPlatformUpdateAlertView", isForce);
}
