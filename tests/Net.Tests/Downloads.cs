using System.Collections.Concurrent;
using Client.Core;
using Client.Net;
using Client.Toolbox;
using TestServer;

namespace Net.Tests;

/// <summary>A downloader with its owner and a server of resources. Files above 20,000 bytes count as large.</summary>
public sealed class Downloads : IDownloadOwner, IDisposable
{
    readonly Installation client = new();
    readonly WWWDownloader2 downloader;
    readonly List<DownResInfo> finished = [];

    public Downloads()
    {
        WWWDownloader2.sizeAllowResumeDownload = 20_000;
        WWWDownloader2.retryPauseMilliseconds = 1;
        ClientInfo.resRoot = Server.Url + "/res";
        ClientInfo.resRootBak = Server.Url + "/backup";
        downloader = new(this);
        downloader.Start(6);
    }

    public WebServer Server { get; } = new();
    public WWWDownloader2 Downloader => downloader;
    public string[] LogLines => client.LogLines;
    public bool BCheckMd5 { get; set; } = true;
    public int ResDownloadTimeoutSecond { get; set; } = 60;
    public int MaxRetryTime => 3;
    /// <summary>Version and MD5 by path. The download threads write them.</summary>
    public ConcurrentDictionary<string, (int Version, string Md5)> Records { get; } = [];
    /// <summary>Simulates a full database: only the marks of files that are being replaced can be recorded.</summary>
    public bool IsFull { get; set; }

    /// <summary>Offers a file of random bytes and returns the request for it.</summary>
    public DownResInfo Offer(string path, int size)
    {
        byte[] content = new byte[size];
        new Random(size).NextBytes(content);
        foreach (string root in (string[])["/res", "/backup"]) Server.Put(root + path, content);
        return new() { Path = path, size = size, version = 7, md5 = Util.MD5Buffer(content), OutputPath = Util.GetWritablePath(path) };
    }

    /// <summary>Runs frames until that many downloads have finished.</summary>
    public DownResInfo[] Wait(int count = 1, Action? eachFrame = null)
    {
        finished.Clear();
        Assert.True(SpinWait.SpinUntil(() =>
        {
            downloader.OnUpdate();
            eachFrame?.Invoke();
            return finished.Count >= count;
        }, 60_000), $"{finished.Count} of {count} downloads came back");
        client.Stage.Step();
        return [.. finished];
    }

    public DownResInfo Fetch(DownResInfo file)
    {
        downloader.StartRequestGetEx(file);
        return Wait()[0];
    }

    public void Dispose()
    {
        downloader.OnDestroy();
        WWWDownloader2.sizeAllowResumeDownload = 10 * 1024 * 1024;
        Server.Dispose();
        client.Dispose();
    }

    bool IDownloadOwner.UpdateRes(string path, int version, string md5) => !IsFull && Record(path, version, md5);
    bool IDownloadOwner.BeginReplacing(string path, int version) => Record(path, -version, "");
    bool IDownloadOwner.Forget(string path) => !IsFull && Record(path, 0, "");

    bool Record(string path, int version, string md5)
    {
        Records[path] = (version, md5);
        return true;
    }

    void IDownloadOwner.HttpDownloadComplete(DownResInfo record) => finished.Add(record);
}
