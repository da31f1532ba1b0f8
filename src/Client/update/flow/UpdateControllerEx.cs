using Client.Core;
using Client.Net;
using Client.Platform;

namespace Client.Update;

/// <summary>
/// The update flow between program start and game start: request the configuration, download and extract the files and load
/// the scripts, or show an error. Each step is a state, which chooses the next.
/// </summary>
public class UpdateControllerEx : Singleton<UpdateControllerEx>
{
    const string m_main_sink_name = "update_main";

    readonly GameStateMachine m_state_machine = new();
    readonly ShowLoadingPanelState m_show_loading_panel = new();
    readonly FirstTimeGameState m_first_time_game = new();
    readonly ConfigRequestState m_config_request = new();
    readonly FileDownloadState m_file_download = new();
    readonly FileExtractState m_file_extract = new();
    readonly UpdateFinishState m_update_finish = new();
    readonly UpdateErrorState m_update_error = new();
    bool m_is_inited;

    /// <summary>Starts the main component's reload of configuration, scripts and shaders. Bound at start-up.</summary>
    internal static Action? startReload;

    /// <summary>The update has ended: the game is loading or running, and the state machine is not updated.</summary>
    internal bool isUpdateFinish;
    /// <summary>Files have changed since the game was loaded.</summary>
    public bool bHasUpdate;

    public void Init()
    {
        JLog.Log("Init Update StateMachine");
        m_state_machine.CreateSink(m_main_sink_name);
        UpdateState[] states = [m_show_loading_panel, m_first_time_game, m_config_request, m_file_download, m_file_extract, m_update_finish, m_update_error];
        foreach (var state in states)
            m_state_machine.CreateNormalState(state.StateName, m_main_sink_name)!.SetCallbackAsCListner(state);
        m_state_machine.FindState(m_update_error.StateName)!.SetStateCanReEnter(true);
        m_is_inited = true;
    }

    /// <summary>Once per frame.</summary>
    public void Update(float deltaTime)
    {
        if (!isUpdateFinish) m_state_machine.Update(deltaTime);
    }

    /// <summary>Starts the flow, also when the host restarts it.</summary>
    public void ToShowPanel()
    {
        isUpdateFinish = false;
        To(m_show_loading_panel);
    }

    public void ToFirstTimeGame() => To(m_first_time_game);
    public void ToConfigRequest() => To(m_config_request);
    public void ToFileExtract() => To(m_file_extract);
    public void ToUpdateFinish() => To(m_update_finish);

    public void ToFileDownload(DiffFileList downloadList, FileType fileType)
    {
        m_file_download.DownloadList = downloadList;
        m_file_download.fileType = fileType;
        // A package that is not full gets the archives of its own version again, and they may hold nothing new.
        bHasUpdate |= fileType == FileType.NormalFile || ClientInfo.localResVersion != ClientInfo.remoteResVersion;
        To(m_file_download);
    }

    /// <summary>The archives to extract after the download.</summary>
    public void SetZipFileList(string[] names) => m_file_extract.extractList = names;

    public void ToUpdateError(LoadingError code)
    {
        m_update_error.m_update_error = code;
        To(m_update_error);
        YDevice.Instance.PostUploadLog(m_main_sink_name);   // sent as the user name
        JLog.Log("[Key-Path] ToUpdateError , upload log");
    }

    public bool IsUpdateError() => m_is_inited && m_state_machine.IsInState(m_update_error.StateName);

    void To(UpdateState state) => m_state_machine.ChangeStateForce(state.StateName);
}
