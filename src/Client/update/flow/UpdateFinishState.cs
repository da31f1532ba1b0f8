using Client.Core;
using Client.Platform;
using Client.Res;

namespace Client.Update;

/// <summary>Stores the new version, stages the logic module and starts loading the scripts.</summary>
public sealed class UpdateFinishState : UpdateState
{
    public override string StateName => "UpdateFinish";

    public override void OnStateEnter(StateMachineState state)
    {
        base.OnStateEnter(state);
        PlatformMsgHandler.WebLog("update_res_finish", 0);
        View.ShowLoadCircle(false);
        string text = Text("enter_game", "进入游戏中..");
        if (ClientInfo.IsFullPackage)
        {
            View.ShowTips(text);
            View.SetProcess(1);
        }
        else
        {
            View.ShowTopTips(text);
            View.SetDownLoadFinishProcessBarStep();
        }
        if (!ClientInfo.bSkipUpdate)
        {
            ClientInfo.localResVersion = VersionAfterUpdate;
            ResService.Instance.OnUpdateFinish();
            StageModule();
        }
        else if (DownloadsOnDemand) ResService.Instance.CheckRemoteFileList();
        if (Flow.bHasUpdate) ResService.Instance.ClearResourceStatusCache();
        ResService.Instance.ResumeDownloads();
        if (ClientInfo.IsFullPackage) ResService.Instance.StopDownloadThread();
        Flow.isUpdateFinish = true;
        UpdateControllerEx.startReload?.Invoke();
    }

    /// <summary>
    /// After a skipped update: the package lacks files, and there is a server. Not from the list of an interrupted update, whose files
    /// would replace the packaged ones.
    /// </summary>
    static bool DownloadsOnDemand => !ClientInfo.IsFullPackage && !string.IsNullOrEmpty(ClientInfo.resRoot)
        && ResService.Instance.Installed.Target <= ClientInfo.localResVersion;

    /// <summary>A downloaded logic module is code that the next start runs: without the publisher's signature it is deleted.</summary>
    static void StageModule()
    {
        string folder = Locations.Writable($"misc/{ClientInfo.GetOsType()}/");
        string downloaded = folder + LogicModule.DownloadedName, staged = folder + LogicModule.StagedName;
        try
        {
            if (ClientInfo.IsOpenDllUpdate && File.Exists(downloaded))
            {
                if (LogicModule.Verify(File.ReadAllBytes(downloaded)) is null)
                {
                    JLog.LogError("{0} lacks the publisher's signature and is not used", LogicModule.DownloadedName);
                    File.Delete(downloaded);
                    return;
                }
                File.Move(downloaded, staged, overwrite: true);
                DllStatus.SetDllStatus(replace: true, update: false);
            }
            else if (File.Exists(staged)) DllStatus.SetDllStatus(replace: false, update: true);   // an earlier update's stays in use
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            JLog.LogError("the logic module could not be staged: {0}", e.Message);
        }
    }
}
