using Client.Core;
using Client.Update;

namespace Client.Res;

sealed partial class ResService
{
    readonly Queue<DownResInfo> m_finish_queue = new();
    readonly Lock m_finish_queue_locker = new();

    /// <summary>
    /// Downloads a file of the server's list. The callback comes once, in a later <see cref="Update"/>, whatever happens:
    /// the result tells.
    /// </summary>
    public void CreateNewLoadQuest(string path, AssetPRI priority, DownloadFileCompleteCallback? callback)
    {
        path = Util.NormalizePath(path);
        HttpDownloadComplete(new()
        {
            Path = path, priority = (int)priority, md5 = GetRemoteResMd5(path), version = GetRemoteResVersion(path),
            OutputPath = Util.GetWritablePath(path), Callback = callback, Result = DownloadResult.FAILED,
        });
    }

    /// <summary>Takes a finished download. For any thread.</summary>
    public void HttpDownloadComplete(DownResInfo request)
    {
        JLog.Log("HttpDownloadComplete: {0}", request.Path);
        lock (m_finish_queue_locker) m_finish_queue.Enqueue(request);
    }

    /// <summary>Once per frame.</summary>
    public void Update(float deltaTime)
    {
        while (TryTakeFinished(out var request)) request.Callback?.Invoke(request);
    }

    /// <summary>Records a file that has been written. For any thread.</summary>
    public void UpdateRes(string path, int version, string md5)
    {
        lock (databaseLocker) m_info_db?.Record(path, version, md5);
    }

    /// <summary>Writes a file into the writable folder and records it. For any thread.</summary>
    public bool UpdateResData(string path, int version, string md5, byte[] data)
    {
        string file = Util.GetWritablePath(path);
        if (FileHelperEx.WriteFile(data, file, needEncrypt: false))
        {
            UpdateRes(path, version, md5);
            return true;
        }
        JLog.LogError("write to file failed\t\tpath[{0}]\tdstPath[{1}]", path, file);
        return false;
    }

    bool TryTakeFinished(out DownResInfo request)
    {
        lock (m_finish_queue_locker) return m_finish_queue.TryDequeue(out request!);
    }
}
