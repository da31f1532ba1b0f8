using Client.Core;
using Client.Net;
using Client.Res;

namespace Client.Update;

/// <summary>Extracts the downloaded update archives.</summary>
public sealed class FileExtractState : UpdateState
{
    internal string[] extractList = [];
    DottedText tips = new("");
    bool mWorking;

    public override string StateName => "FileExtract";

    public override void OnStateEnter(StateMachineState state)
    {
        base.OnStateEnter(state);
        string text = Text("extracting_file", "正在解压文件");
        tips = new(text);
        View.ShowTips(text);
        mWorking = false;
    }

    public override void OnStateUpdate(StateMachineState state, float elapseTime)
    {
        if (!mWorking)
        {
            int visit = Visit;
            ZipLoader.Instance.UnzipFile(extractList, result => { if (visit == Visit) Finish(result); });
            mWorking = true;
        }
        if (tips.Next(elapseTime) is { } text) View.ShowTips(text);
    }

    /// <summary>
    /// The new files of the release that are not installed now, except those that a mini package downloads during play. Older ones may be
    /// gone from the server, so their downloads begin here and the update does not wait for them.
    /// </summary>
    static DiffFileList DownloadOldAndListNewFiles()
    {
        var resources = ResService.Instance;
        if (!ClientInfo.IsFullPackage) resources.ReloadRemainFileJson();
        var later = ClientInfo.IsFullPackage ? [] : resources.remainFileList.ToHashSet();
        var missing = new DiffFileList();
        foreach (var (name, file) in resources.ListedFiles())
        {
            if (later.Contains(name) || !resources.NeedsDownload(name, file)) continue;
            if (file.version > ClientInfo.localResVersion) missing.Add(name, file);
            else resources.CreateNewLoadQuest(name, AssetPRI.DownloadPRI_Low, callback: null);
        }
        return missing;
    }

    static void Finish(ZipLoader.UnzipResult result)
    {
        Flow.bHasUpdate |= ZipLoader.Instance.GetUnzipBytes(0) > 0;   // the id is ignored
        if (result != ZipLoader.UnzipResult.Success)
        {
            Flow.ToUpdateError(LoadingError.LS_EXTRACT_ERROR);
            return;
        }
        JLog.Log("key->path>>>>> unzip file completed");
        var missing = DownloadOldAndListNewFiles();
        if (missing.list.Count > 0)
        {
            JLog.LogWarning("[keypath] the archives lack {0} files of the remote list, which are downloaded one by one", missing.list.Count);
            Flow.ToFileDownload(missing, FileType.NormalFile);
            return;
        }
        View.SetProcess(1);
        Flow.ToUpdateFinish();
    }
}
