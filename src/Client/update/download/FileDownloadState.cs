using System.Globalization;
using Client.Core;
using Client.Net;
using Client.Res;

namespace Client.Update;

/// <summary>Fetches what the configuration state has listed, and tells how far it is.</summary>
public sealed class FileDownloadState : UpdateState
{
    internal DiffFileList DownloadList = new();
    internal FileType fileType;

    DottedText tips = new("");
    string downloading_tips1 = "", downloading_tips2 = "", downloading_tips3 = "", downloading_tips4 = "";
    /// <summary>The part of the progress bar that stands for the download.</summary>
    float share;

    public override string StateName => "FileDownload";

    public override void OnStateEnter(StateMachineState state)
    {
        base.OnStateEnter(state);
        // A new data database may come, and takes the place of the one that is open.
        ResService.Instance.CloseDataNetDB();
        downloading_tips1 = Text("downloading_tips1", "已下载");
        downloading_tips2 = Text("downloading_tips2", "M/");
        downloading_tips3 = Text("downloading_tips3", "M, 下载速度:");
        downloading_tips4 = Text("downloading_tips4", "KB/s");
        if (!float.TryParse(Text("download_finnish_percent", "0.6"), NumberStyles.Float, CultureInfo.InvariantCulture, out share)) share = 0.6f;
        string downloading = Text("downing_files", "正在下载最新文件");
        tips = new(downloading, dots: 1);
        View.ShowTopTips(downloading);
        DownloadManager.Instance.AddBatchDownload(DownloadList, UpdateDownloadCompleted, fileType);
    }

    public override void OnStateUpdate(StateMachineState state, float elapseTime)
    {
        var download = DownloadManager.Instance;
        float done = download.ShowDownSize, total = download.TotalDownSize;
        View.ShowUpdateTips($"{downloading_tips1}{done:N2}{downloading_tips2}{total:N2}{downloading_tips3}{download.ShowDownSpeed:N2}{downloading_tips4}");
        if (total > 0) View.SetProcess(share * (done / total) + 0.1f);
        if (tips.Next(elapseTime) is { } text) View.ShowTips(text);
    }

    public override void OnStateQuit(StateMachineState state)
    {
        base.OnStateQuit(state);
        ResService.Instance.OpenDataNetDB();
    }

    void UpdateDownloadCompleted(DownloadResult result, string[]? fileList)
    {
        switch (result)
        {
            case DownloadResult.SUCCESS:
                View.ShowUpdateTips("");
                JLog.Log("key->path>>>>> download complete file completed");
                if (fileType == FileType.ZipFile)
                {
                    ResService.Instance.ReloadRemoteVersionJson();
                    Flow.ToFileExtract();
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
