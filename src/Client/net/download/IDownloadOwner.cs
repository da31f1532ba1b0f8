namespace Client.Net;

/// <summary>
/// The service that a <see cref="WWWDownloader2"/> works for. Workers read its settings and record files from their own
/// threads; finished downloads are handed back on the main thread.
/// </summary>
public interface IDownloadOwner
{
    /// <summary>How long a server may stay silent.</summary>
    int ResDownloadTimeoutSecond { get; }
    /// <summary>When false, only the size of a file is verified, except for <see cref="FileInstaller.NeedsDigest"/>.</summary>
    bool BCheckMd5 { get; }
    /// <summary>A failed download is retried while its retry count is below this.</summary>
    int MaxRetryTime { get; }

    /// <summary>Records the version and MD5 of a file in the writable folder. False when the record could not be stored.</summary>
    bool UpdateRes(string path, int version, string md5);
    void HttpDownloadComplete(DownResInfo finished);
}
