using System.Collections.Concurrent;
using System.IO.Compression;
using Client.Core;
using Client.Net;
using Client.Res;
using EbonEngine;

namespace Client.Update;

/// <summary>
/// Extracts update archives into the writable folder on a worker thread, one request at a time. Only files of the remote
/// list that are newer than the installed ones are written, through <see cref="FileInstaller"/>.
/// </summary>
public sealed class ZipLoader : Singleton<ZipLoader>
{
    public enum UnzipResult { Waiting, Success, UnzipError, ResMd5Error, ResWriteError, UserCancel }

    sealed record UnzipRequest(string[] FileList, Action<UnzipResult> UnzipCallbackList)
    {
        public UnzipResult Result = UnzipResult.Waiting;
    }

    readonly BlockingCollection<UnzipRequest> _unzipList = [];
    readonly ConcurrentQueue<UnzipRequest> _unzipFinishList = [];
    Thread? _zipThread;
    volatile bool _stopUnzipFlag;
    volatile int _currentUnzippedByte;
    int _taskId;

    /// <summary>The callback is called exactly once, in a later frame.</summary>
    public int UnzipFile(string[] fileList, Action<UnzipResult> callback)
    {
        if (_zipThread is null)
        {
            _zipThread = new Thread(Work, Math.Max(HttpAccessor.threadStackSize, 1 << 20)) { IsBackground = true, Name = "archives" };
            _zipThread.Start();
        }
        _stopUnzipFlag = false;
        _unzipList.Add(new(fileList ?? [], callback));
        return GetTaskId();
    }

    /// <summary>Each call consumes an id.</summary>
    public int GetTaskId() => _taskId++;

    /// <summary>Compressed bytes of the files written for the current request.</summary>
    public int GetUnzipBytes(int id) => _currentUnzippedByte;

    /// <summary>True cancels the current request after its current file, and those that wait. A request added meanwhile revokes that.</summary>
    public void StopZipFile(bool flag) => _stopUnzipFlag = flag;

    /// <summary>Once per frame: calls at most one callback.</summary>
    public void Update()
    {
        if (_unzipFinishList.TryDequeue(out var request)) request.UnzipCallbackList(request.Result);
    }

    void Work()
    {
        foreach (var request in _unzipList.GetConsumingEnumerable())
        {
            request.Result = Unpack(request.FileList);
            JLog.Log("[keypath] ZipLoader unzip_finish\tresult[{0}]", request.Result);
            _unzipFinishList.Enqueue(request);
        }
    }

    /// <summary>Returns the last failure, or success.</summary>
    UnzipResult Unpack(string[] archives)
    {
        JLog.Log("[keypath] ZipLoader unzip_begin");
        _currentUnzippedByte = 0;
        var result = UnzipResult.Success;
        foreach (string name in archives)
        {
            try
            {
                string path = Paths.Below(Locations.WritableFolder, name) ?? throw new InvalidDataException("its name leads out of the writable folder");
                using var archive = ZipFile.OpenRead(path);
                foreach (var entry in archive.Entries)
                {
                    if (_stopUnzipFlag) break;
                    if (entry.FullName.EndsWith('/')) continue;
                    var written = Write(entry);
                    if (written != UnzipResult.Success) result = written;
                    if (written == UnzipResult.ResWriteError) break;
                }
            }
            catch (Exception e) // the worker must survive: this request's callback and the queued requests wait for it
            {
                JLog.LogError("[keypath]\tZipLoader unzip_error\tzip_file[{0}]\terror[{1}]", Locations.Writable(name ?? ""), e.Message);
                return UnzipResult.UnzipError;
            }
            if (!_stopUnzipFlag) continue;
            JLog.Log("[keypath]\tZipLoader user_cancel");
            return UnzipResult.UserCancel;
        }
        return result;
    }

    UnzipResult Write(ZipArchiveEntry entry)
    {
        string name = Locations.Normalize(entry.FullName);
        if (Paths.Below(Locations.WritableFolder, name) is not { } target) return CannotWrite(name);
        var resources = ResService.Instance;
        var listed = new DownResInfo
        {
            Path = name, OutputPath = target,
            version = resources.GetRemoteResVersion(name), md5 = resources.GetRemoteResMd5(name), size = resources.GetRemoteResSize(name),
        };
        if (!resources.NeedsDownload(name, listed))
        {
            JLog.Log("[keypath] ZipLoader res_not_need_update\t[{0}]", name);
            return UnzipResult.Success;
        }
        try
        {
            var installer = new FileInstaller(resources, listed);
            using var content = entry.Open();
            if (!installer.Install(content))
            {
                JLog.LogError("[keypath] ZipLoader res_md5_error\tres[{0}]\tres_md5[{1}]\tremote_md5[{2}]", name, installer.Md5, listed.md5);
                return UnzipResult.ResMd5Error;
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return CannotWrite(name);
        }
        _currentUnzippedByte += (int)entry.CompressedLength;
        return UnzipResult.Success;
    }

    static UnzipResult CannotWrite(string name)
    {
        JLog.LogError("[keypath]\tZipLoader res_write_error\tres[{0}]", name);
        return UnzipResult.ResWriteError;
    }
}
