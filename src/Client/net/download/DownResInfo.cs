namespace Client.Net;

/// <summary>One file to download: the request and its result.</summary>
public class DownResInfo : DataInfo
{
    /// <summary>The resource's relative name.</summary>
    public string Path = "";
    public int RetryTime;
    /// <summary>The download has failed, and another attempt may succeed. Only the downloader decides this.</summary>
    public bool AwaitsRetry;
    /// <summary>Of a failed download: the connection has failed. Otherwise the server does not have the listed file, or it cannot be stored.</summary>
    public bool MayComeLater;
    /// <summary>The MD5 of the last file that has come in place of the listed one, if any has.</summary>
    public string OtherMd5 = "";
    /// <summary>The same other file has come twice in a row: the server has replaced the listed one.</summary>
    public bool IsReplaced;
    public DownloadFileCompleteCallback? Callback;
    public DownloadResult Result;
    /// <summary>The content of a file that was buffered in memory.</summary>
    public byte[]? Buffer;
    /// <summary>The full path of the file to write.</summary>
    public string OutputPath = "";
    public FileType FileType;
    /// <summary>Buffered in memory however large it is, so that failures are retried. Otherwise a large file is resumable and is not retried.</summary>
    public bool IsBufferedInMemory;
}

public delegate void DownloadFileCompleteCallback(DownResInfo finished);

public enum DownloadResult { UNHANDLE, SUCCESS, FAILED, TIME_OUT, MD5_NOT_MATCH }

/// <summary>A <see cref="ZipFile"/> is an archive to unpack; it is not itself a resource and is not recorded as one.</summary>
public enum FileType { NormalFile, ZipFile }
