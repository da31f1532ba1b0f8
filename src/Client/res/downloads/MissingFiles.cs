using System.Text.Json;
using Client.Core;
using Client.Net;
using EbonEngine;
using static Client.Res.AssetPRI;

namespace Client.Res;

/// <summary>
/// Downloads the rest of the full package in the background during play, and marks the package as full when every file has
/// arrived.
/// </summary>
sealed class MissingFiles(ResService service, ResDownloads downloads)
{
    /// <summary>Each check of an up-to-date file costs a database lookup.</summary>
    const int ChecksPerFrame = 10;

    /// <summary>In download order, without duplicates.</summary>
    readonly List<string> silencedownloadList = [];
    readonly HashSet<string> listed = [];
    Routine? silenceCoroutine;
    /// <summary>The scripts have started the download and not stopped it.</summary>
    bool isWanted;
    /// <summary>A background download has failed. Until the program ends, the end of the others no longer leads to a <see cref="Check"/>.</summary>
    bool doNotUpToFullPkg;

    /// <summary>During an update it begins when that has ended.</summary>
    public void Start()
    {
        Pause();
        isWanted = true;
        if (!service.IsUpdating) silenceCoroutine = Routines.Start(DownloadMissing());
    }

    /// <summary>Downloads that are already queued still complete.</summary>
    public void Stop()
    {
        Pause();
        isWanted = false;
    }

    /// <summary>During an update.</summary>
    public void Pause()
    {
        silenceCoroutine?.Stop();
        silenceCoroutine = null;
    }

    public void Resume()
    {
        if (isWanted) Start();
    }

    /// <summary>A file that is added before the download begins comes ahead of those in the lists.</summary>
    public void Add(string path)
    {
        if (listed.Add(path)) silencedownloadList.Add(path);
    }

    /// <summary>
    /// Marks the package as full if the server's lists show that no file is missing. Besides this, scripts do so, and the installation of a full
    /// package. It does not happen during an update, which has asked the server for the files of a package that is not full.
    /// </summary>
    /// <param name="atOnce">Within this call, for a loading screen: 20,000 files take 0.1 seconds. Otherwise over several frames.</param>
    public void Check(bool atOnce)
    {
        if (service.IsUpdating) return;
        var check = CheckRemainFileCompleteCor();
        if (!atOnce) Routines.Start(check);
        else while (check.MoveNext()) { }
    }

    IEnumerator<Wait?> CheckRemainFileCompleteCor()
    {
        service.CheckRemoteFileList();
        bool complete = service.Lists.AreValid;
        string[] files = service.remainFileList;
        for (int i = 0; i < files.Length; i++)
        {
            if (service.CheckIsNeedUpdate(files[i]))
            {
                JLog.Log("[KeyPath]CheckRemainFileCompleteCor file not download:  {0}", files[i]);
                complete = false;
            }
            if (i % ChecksPerFrame != ChecksPerFrame - 1) continue;
            yield return null;
            if (service.IsUpdating) yield break;
        }
        if (complete) MarkFull();
        JLog.Log("[KeyPath]Check remian file download complete");
    }

    void MarkFull()
    {
        JLog.Log("[KeyPath]Close remain file download");
        ClientInfo.IsFullPackage = true;
        service.remainFileList = [];
        Stop();
        downloads.StopThreads();
    }

    IEnumerator<Wait?> DownloadMissing()
    {
        downloads.allResDownloadCallback = null;
        yield return null;

        service.CheckRemoteFileList();
        service.ReloadRemainFileJson();
        int preferred = ListMissingFiles(), fresh = 0;
        for (int i = 0; i < silencedownloadList.Count; i++)
        {
            string path = silencedownloadList[i].Trim();
            if (path.Length == 0 || !service.CheckIsNeedUpdate(path))
            {
                if (++fresh % ChecksPerFrame == 0) yield return null;
                continue;
            }
            fresh = 0;
            // Files that were added before the priority list use up its places.
            service.CreateNewLoadQuest(path, i < preferred || path.Contains("/gui/") ? DownloadPRI_VeryLow : DownloadPRI_Bottom, OnBackgroundFile);
            for (int frame = 0; frame < CommonConst.BackGDownloadCntPerF; frame++) yield return null;
        }
        if (!doNotUpToFullPkg) downloads.allResDownloadCallback = AllResDownLoad;
        silencedownloadList.Clear();
        listed.Clear();
        JLog.Log("[keypath] Add all res in download list");
    }

    /// <summary>Adds the priority files, then all others. Returns the number of priority files.</summary>
    int ListMissingFiles()
    {
        int before = silencedownloadList.Count;
        foreach (string path in ReadPriorityList()) Add(path);
        int preferred = silencedownloadList.Count - before;

        string[] remaining = service.remainFileList;
        var seen = new HashSet<string>(remaining.Length);
        foreach (string path in remaining)
        {
            if (seen.Add(path)) Add(path);
            else JLog.LogError("CheckRes ex:{0}", path);
        }
        JLog.Log("[keypath]silencedownload list count: {0}", silencedownloadList.Count);
        return preferred;
    }

    static string[] ReadPriorityList()
    {
        string json = FileHelperEx.ReadAllText($"/misc/{Locations.Platform}/res_priority.json");
        JLog.Log("===>> read res_priority.json complete");
        try
        {
            return [.. (JsonHelper.ToObject<string?[]>(json) ?? []).OfType<string>()];
        }
        catch (JsonException e)
        {
            JLog.Log("===>> run into catch with error: {0}", e);
            return [];
        }
    }

    void OnBackgroundFile(DownResInfo finished)
    {
        if (finished.Result == DownloadResult.SUCCESS) return;
        JLog.Log("[KeyPath] res download error  path[{0}]   error[{1}]", finished.Path, finished.Result);
        doNotUpToFullPkg = true;
        downloads.allResDownloadCallback = null;
    }

    void AllResDownLoad()
    {
        JLog.Log("ResService AllResDownLoad");
        Check(atOnce: false);
    }
}
