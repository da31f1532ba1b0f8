/*
 * Runs the download step of the update flow. The flow sets the list and the file type and then
 * enters the state, which closes the data database, starts one batch download and prepares the
 * texts. While the batch runs, the update callback polls the download manager and redraws the
 * view. The batch's callback picks the next state from the result, and leaving the state opens the
 * database again.
 */
using System.Globalization;
using Client.Core;
using Client.Net;
using Client.Res;

namespace Client.Update;

/// <summary>Downloads the files that the configuration state has chosen, and shows the progress.</summary>
public sealed class FileDownloadState : UpdateState
{
    /// <summary>Where the configuration request has left the progress bar.</summary>
    const float InitialProgress = 0.1f;

    internal DiffFileList DownloadList = new();
    /// <summary>
    /// ToFileDownload sets this and the list before it enters the state, because entry hands both
    /// to the download manager.
    /// </summary>
    internal FileType fileType;

    DottedText tips = new("");
    DownloadLine line = null!;
    /// <summary>The fraction of the progress bar that stands for the download.</summary>
    float share;

    public override string StateName => "FileDownload";

    public override void OnStateEnter(StateMachineState state)
    {
        base.OnStateEnter(state);
        // The update may replace the data database.
        ResService.Instance.CloseDataNetDB();
        // While this target is above the local version, a later start that skips the update does
        // not turn on downloads on demand.
        ResService.Instance.Installed.Target = ClientInfo.remoteResVersion;
        line = DownloadLine.Read(View);
        // The invariant culture reads "0.6" the same way on every system. A failed parse sets
        // share to 0, so the default is assigned again.
        if (!float.TryParse(Text("download_finnish_percent", "0.6"), NumberStyles.Float, CultureInfo.InvariantCulture, out share)) share = 0.6f;
        tips = new(line.Title, dots: 1);
        View.ShowTopTips(line.Title);
        // Read after the base call has counted this entry. Leaving the state changes Visit, so a
        // result that arrives later is ignored.
        int visit = Visit;
        DownloadManager.Instance.AddBatchDownload(DownloadList, (result, _) => { if (visit == Visit) UpdateDownloadCompleted(result); }, fileType);
    }

    public override void OnStateUpdate(StateMachineState state, float elapseTime)
    {
        var download = DownloadManager.Instance;
        float done = download.ShowDownSize, total = download.TotalDownSize;
        View.ShowUpdateTips(line.Text(done, total, download.ShowDownSpeed));
        // With a share of 0.6, half of the bytes put the bar at 0.4 and all of them at 0.7. Until
        // the total is known, the check avoids dividing zero by zero.
        if (total > 0) View.SetProcess(share * (done / total) + InitialProgress);
        if (tips.Next(elapseTime) is { } text) View.ShowTips(text);
    }

    public override void OnStateQuit(StateMachineState state)
    {
        base.OnStateQuit(state);
        ResService.Instance.OpenDataNetDB();
    }

    void UpdateDownloadCompleted(DownloadResult result)
    {
        switch (result)
        {
            case DownloadResult.SUCCESS:
                View.ShowUpdateTips("");
                JLog.Log("key->path>>>>> download complete file completed");
                // Archives still have to be extracted, so the bar is not filled here. Plain files
                // are already in place and go straight to the finish.
                if (fileType == FileType.ZipFile)
                {
                    ResService.Instance.ReloadRemoteVersionJson();
                    // Without the list every entry would be skipped as not needed.
                    if (ResService.Instance.Lists.RemoteListIsValid) Flow.ToFileExtract();
                    else Flow.ToUpdateError(LoadingError.LS_EXTRACT_ERROR);
                    break;
                }
                View.SetProcess(1);
                Flow.ToUpdateFinish();
                break;
            case DownloadResult.FAILED:
                Flow.ToUpdateError(LoadingError.LS_FILE_DOWNLOAD_ERROR);
                break;
            case DownloadResult.TIME_OUT:
                Flow.ToUpdateError(LoadingError.LS_TIMEOUT);
                break;
            case DownloadResult.MD5_NOT_MATCH:
                Flow.ToUpdateError(ClientInfo.LoginMode != 0 ? LoadingError.LS_MD5_NOT_MATCH : LoadingError.LS_SERVER_IS_UPDATING);
                break;
        }
    }
}
