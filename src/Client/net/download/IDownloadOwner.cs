namespace Client.Net;

/// <summary>
/// The service that a <see cref="WWWDownloader2"/> works for. Workers ask and record from threads of their own; finished
/// downloads are handed back on the main thread.
/// </summary>
public interface IDownloadOwner
{
    /// <summary>How long a server may keep silent.</summary>
    int ResDownloadTimeoutSecond { get; }
    /// <summary>Off, a file is taken as the server gives it, unless it will be executed.</summary>
    bool BCheckMd5 { get; }
    /// <summary>A failed download is sent again while its count of retries is below this.</summary>
    int MaxRetryTime { get; }

    /// <summary>Records a file that has been written.</summary>
    void UpdateRes(string path, int version, string md5);
    /// <summary>Writes a resource to its place and records it.</summary>
    bool UpdateResData(string path, int version, string md5, byte[] data);
    void HttpDownloadComplete(DownResInfo finished);
}
