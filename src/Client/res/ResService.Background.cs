using System.Text.Json;
using Client.Core;
using Client.Update;
using EbonEngine;
using static Client.Res.AssetPRI;

namespace Client.Res;

// What a full package still lacks is fetched while the game is played, little by little.
sealed partial class ResService
{
    /// <summary>Files that are here already cost a look at the databases each.</summary>
    const int ChecksPerFrame = 10;

    /// <summary>In the order in which they are fetched, each once.</summary>
    readonly List<string> silencedownloadList = [];
    readonly HashSet<string> listed = [];
    Routine? silenceCoroutine;
    /// <summary>A download has failed. The package will not count as full before the next start.</summary>
    bool doNotUpToFullPkg;

    /// <summary>The number of threads is that of the first call.</summary>
    public void StartDownLoadResSilence(int threadNum)
    {
        JLog.Log("[KeyPath] ResService.StartDownLoadResSilence  threadNum[{0}]", threadNum);
        if (m_back_downloader2 is null) (m_back_downloader2, backgroundThreads) = (new(this), threadNum);
        m_back_downloader2.Start(backgroundThreads);
        StopDownLoadResSilence();
        silenceCoroutine = yClientProxy.StartCoroutineFunc(DownloadMissing());
    }

    /// <summary>What is queued already still comes.</summary>
    public void StopDownLoadResSilence()
    {
        silenceCoroutine?.Stop();
        silenceCoroutine = null;
    }

    /// <summary>Has a file fetched before those of the lists.</summary>
    public void AddPriorResInfo(string path)
    {
        if (listed.Add(path)) silencedownloadList.Add(path);
    }

    /// <summary>Looks whether anything is missing still; if not, the package is a full one.</summary>
    public void CheckRemainFileComplete() => yClientProxy.StartCoroutineFunc(CheckRemainFileCompleteCor());

    IEnumerator<Wait?> CheckRemainFileCompleteCor()
    {
        bool complete = true;
        string[] files = remainFileList;
        for (int i = 0; i < files.Length; i++)
        {
            if (CheckIsNeedUpdate(files[i]))
            {
                JLog.Log("[KeyPath]CheckRemainFileCompleteCor file not download:  {0}", files[i]);
                complete = false;
            }
            if (i % ChecksPerFrame == ChecksPerFrame - 1) yield return null;
        }
        if (complete)
        {
            JLog.Log("[KeyPath]Close remain file download");
            ClientInfo.IsFullPackage = true;
        }
        JLog.Log("[KeyPath]Check remian file download complete");
    }

    IEnumerator<Wait?> DownloadMissing()
    {
        allResDownloadCallback = null;
        yield return null;

        ReloadRemainFileJson();
        int preferred = ListMissingFiles(), fresh = 0;
        for (int i = 0; i < silencedownloadList.Count; i++)
        {
            string path = silencedownloadList[i].Trim();
            if (path.Length == 0 || !CheckIsNeedUpdate(path))
            {
                if (++fresh % ChecksPerFrame == 0) yield return null;
                continue;
            }
            fresh = 0;
            CreateNewLoadQuest(path, i < preferred || path.Contains("/gui/") ? DownloadPRI_VeryLow : DownloadPRI_Bottom, OnBackgroundFile);
            for (int frame = 0; frame < CommonConst.BackGDownloadCntPerF; frame++) yield return null;
        }
        if (!doNotUpToFullPkg) allResDownloadCallback = AllResDownLoad;
        silencedownloadList.Clear();
        listed.Clear();
        JLog.Log("[keypath] Add all res in download list");
    }

    /// <summary>Adds the preferred files, then all others. Tells how many the former are.</summary>
    int ListMissingFiles()
    {
        int before = silencedownloadList.Count;
        foreach (string path in ReadPriorityList()) AddPriorResInfo(path);
        int preferred = silencedownloadList.Count - before;

        var seen = new HashSet<string>(remainFileList.Length);
        foreach (string path in remainFileList)
        {
            if (seen.Add(path)) AddPriorResInfo(path);
            else JLog.LogError("CheckRes ex:{0}", path);
        }
        JLog.Log("[keypath]silencedownload list count: {0}", silencedownloadList.Count);
        return preferred;
    }

    static string[] ReadPriorityList()
    {
        string json = FileHelperEx.ReadAllText($"/misc/{Util.GetOsType()}/res_priority.json");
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
        allResDownloadCallback = null;
    }

    void AllResDownLoad()
    {
        JLog.Log("ResService AllResDownLoad");
        ClientInfo.IsFullPackage = true;
        StopDownloadThread();
    }
}
