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

    // Each returns false when the record could not be stored.
    /// <summary>Records a complete file in the writable folder.</summary>
    bool UpdateRes(string path, int version, string md5);
    /// <summary>Call before the file is touched: until it is complete, its record says that there is none.</summary>
    bool BeginReplacing(string path, int version);
    /// <summary>The file is lost or damaged, and the next update fetches it again.</summary>
    bool Forget(string path);
    void HttpDownloadComplete(DownResInfo finished);
}
