using System.Text.Json;
using Client.Core;
using Client.Net;
using Client.Res;
using EbonEngine;

namespace Client.Update;

// Chooses the files to download, and checks free space and the player's consent.
public partial class ConfigRequestState
{
    const int ComparedPerFrame = 100;

    static int Local => ClientInfo.localResVersion;
    static int Remote => ClientInfo.remoteResVersion;

    void DoUpdateStaff(MobileJsonTable table)
    {
        table.diff_file_list ??= new();
        var fileType = table.zip_mode;
        if (fileType == FileType.ZipFile)
        {
            bool lacksRemoteList = table.diff_file_list.list.Count > 0 && table.remote_file_md5.Length == 0;
            if (lacksRemoteList)
            {
                JLog.LogError("the reply has archives, but no remote list to verify their entries with");
                Flow.ToUpdateError(LoadingError.LS_EXTRACT_ERROR);
                return;
            }
            Flow.SetZipFileList([.. table.diff_file_list.list.Keys]);
        }
        else
        {
            foreach (var (name, file) in table.diff_file_list.list) file.version = ResService.Instance.VersionOf(name, file.version, file.md5);
        }

        int resumeVersion = ResService.Instance.GetTempVersion();
        if (resumeVersion == Remote && resumeVersion != Local)
        {
            if (!File.Exists(Locations.Writable(DownloadManager.ResumeFile)))
            {
                JLog.Log("[KeyPath] Can't find tmp_download.json");
                Check(table, fileType);
                return;
            }
            JLog.Log("[keypath] update with tmp_download.json");
            if (ReadResumeFile() is { } unfinished) Check(table, fileType, unfinished);
            else GoToDownload(table, fileType);
        }
        else if (!ClientInfo.IsFullPackage)
        {
            JLog.Log("[keypath] mini packege resource check diff_file_list");
            Check(table, fileType);
        }
        else if (resumeVersion == Local) // that update was finished, or the package is newly installed: the reply's list is taken as it is
        {
            JLog.Log("[keypath] update with diff_file_list");
            GoToDownload(table, fileType);
        }
        else
        {
            JLog.Log("[keypath] resource check diff_file_list");
            Check(table, fileType);
        }
    }

    static DiffFileList? ReadResumeFile()
    {
        try
        {
            var left = JsonHelper.ToObject<DiffFileList>(FileHelperEx.ReadAllText(DownloadManager.ResumeFile));
            if (left?.Measure() == true) return left;
        }
        catch (JsonException) { }
        JLog.Log("[KeyPath] tmp_download.json is broken, go to download diff list");
        return null;
    }

    void Check(MobileJsonTable table, FileType fileType, DiffFileList? unfinished = null) => Routines.Start(ResourceCheck(table, fileType, unfinished));

    /// <summary>Removes the installed files from the reply's list. Thousands are compared over several frames.</summary>
    /// <param name="unfinished">
    /// The resume file. Its files need no comparison; it only selects among the reply's entries, since the server may have
    /// added, corrected or withdrawn files within a version.
    /// </param>
    IEnumerator<Wait?> ResourceCheck(MobileJsonTable table, FileType fileType, DiffFileList? unfinished)
    {
        var listed = table.diff_file_list!;
        if (listed.list.Count == 0 || fileType == FileType.ZipFile)
        {
            JLog.Log("[keypath] GoToDownload  ClientInfo.localResVersion[{0}] ClientInfo.remoteResVersion[{1}]", Local, Remote);
            GoToDownload(table, fileType);
            yield break;
        }
        View.ShowSimpleTipsPanel(Text("resource_check", "正在检查资源"));
        int visit = Visit, compared = 0;
        yield return null;

        JLog.Log("[keypath] ResourceCheck begin");
        var outdated = new DiffFileList();
        foreach (var (name, file) in listed.list)
        {
            if (visit != Visit) break; // the flow has been restarted meanwhile
            if (unfinished?.list.ContainsKey(name) == true || ResService.Instance.NeedsDownload(name, file)) outdated.Add(name, file);
            if (++compared % ComparedPerFrame == 0) yield return null;
        }
        View.CloseSimpletipsPanel();
        if (visit == Visit)
        {
            JLog.Log("[keypath] GoToDownload  outResList.list.Count[{0}]  ClientInfo.localResVersion[{1}] ClientInfo.remoteResVersion[{2}]",
                outdated.list.Count, Local, Remote);
            table.diff_file_list = outdated;
            GoToDownload(table, fileType);
        }
        JLog.Log("[keypath] ResourceCheck end");
    }

    void GoToDownload(MobileJsonTable table, FileType fileType)
    {
        var files = table.diff_file_list!;
        if (files.list.Count == 0 && Local == Remote)
        {
            Finish();
            return;
        }
        View.ShowTopTips(Text("downing_files", "正在下载最新文件"));
        AddLists(files, table, fileType);
        if (files.list.Count == 0)
        {
            Finish();
            return;
        }
        long space = Ebon3DHelper.getSDCardAvailaleSize();
        JLog.Log("[KeyPath] Available system space: {0}", space);
        bool hasRoom = space >= files.size || space >= files.list.Sum(file => MissingBytes(file.Key, file.Value, fileType));
        if (!hasRoom) Flow.ToUpdateError(LoadingError.LS_SPACE_NOT_ENOUGH);
        else if (ClientInfo.nowifi_download_tips) AskForConsent(files, fileType);
        else Flow.ToFileDownload(files, fileType);
    }

    /// <summary>The size of a file, less what an interrupted update has left of it on the disk.</summary>
    static long MissingBytes(string name, DataInfo file, FileType fileType)
    {
        string path = WritableFolder.DestinationOf(name);
        if (!Paths.IsBelow(Locations.WritableFolder, path) || !File.Exists(path)) return file.size;
        bool isWhole = fileType == FileType.ZipFile ? new FileInfo(path).Length == file.size : !ResService.Instance.NeedsDownload(name, file);
        return isWhole ? 0 : Math.Max(file.size - WWWDownloader2.ResumableLength(path, file.version), 0);
    }

    static void Finish()
    {
        View.SetProcess(1);
        Flow.ToUpdateFinish();
    }

    /// <summary>
    /// A package that isn't full needs the server's file lists. So do archives: their entries are verified against
    /// the remote list of their version.
    /// </summary>
    static void AddLists(DiffFileList files, MobileJsonTable table, FileType fileType)
    {
        string folder = "/version/remote/" + ClientInfo.GetOsType();
        bool isFull = ClientInfo.IsFullPackage;
        if (!isFull || fileType == FileType.ZipFile && files.list.Count > 0)
            files.Add(folder + "_remote_file.json", new() { size = table.remote_file_size, md5 = table.remote_file_md5, version = Remote });
        if (!isFull && !ResService.Instance.ignoreRemainJson)
            files.Add(folder + "_remain_file.json", new() { size = table.remain_file_size, md5 = table.remain_file_md5, version = Remote });
    }

    void AskForConsent(DiffFileList files, FileType fileType)
    {
        _isConfirmingUpdate = true;
        View.ShowTips(Text("confirm_update_tips", "你当前未使用Wifi，，是否使用手机流量下载资源?"));
        int visit = Visit;
        View.ShowConfirmUpdateButton(true, files.size, agreed =>
        {
            _isConfirmingUpdate = false;
            if (visit != Visit) return;
            JLog.Log(agreed ? "[KeyPath]GoToDownload User sure to download resource without wifi" : "[KeyPath]GoToDownload User cancel download");
            if (agreed) Flow.ToFileDownload(files, fileType);
            else Flow.ToUpdateError(LoadingError.LS_USER_CANCEL_UPDATE);
        });
    }
}
