using System.Collections.Concurrent;
using System.Text;
using Client.Core;
using Client.Res;
using Client.Tests.Core;
using Client.Update;
using TestServer;

namespace Client.Tests.Res;

/// <summary>An installed client with its resource service, and a server that offers it files by a list.</summary>
sealed class OnlineGame : IDisposable
{
    readonly Dictionary<string, ResService.ResInfo> packed = [], offered = [];

    public OnlineGame()
    {
        ClientInfo.resRoot = Server.Url + "/res";
        ClientInfo.resRootBak = Server.Url + "/backup";
        Server.Misbehave = request => Misbehave?.Invoke(request.Path);
    }

    public Installation Client { get; } = new();
    public WebServer Server { get; } = new();
    public ResService Service => ResService.Instance;
    /// <summary>By the path as the server sees it, which begins with "/res" or "/backup".</summary>
    public Func<string, Trouble?>? Misbehave { get; set; }
    public ConcurrentQueue<(string Path, DownloadResult Result)> Answers { get; } = [];
    /// <summary>Paths in the order in which their downloads began; the server may hear of them in another.</summary>
    public IEnumerable<string> Begun => Client.LogLines.Where(line => line.Contains("Request Enqueue")).Select(line => line.Split("res/")[1].Split('?')[0]);
    public string[] Asked => [.. Server.Requests.Select(request => request.Path)];

    public void Pack(string path, string content) => Pack(path, Encoding.UTF8.GetBytes(content));

    public void Pack(string path, byte[] content)
    {
        string file = Client.Package + path;
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
        packed[path] = new() { version = 1, size = content.Length, md5 = Util.MD5Buffer(content) };
    }

    public void Offer(string path, string content, int version = 2) => Offer(path, Encoding.UTF8.GetBytes(content), version);

    /// <summary>A file of the server's list.</summary>
    public void Offer(string path, byte[] content, int version = 2)
    {
        foreach (string root in (string[])["/res", "/backup"]) Server.Put(root + path, content);
        offered[path] = new() { version = version, size = content.Length, md5 = Util.MD5Buffer(content) };
    }

    /// <summary>Makes the lists known.</summary>
    public void Open()
    {
        Installation.Put(Client.Package, "pack/rawpack/local_res.json", JsonHelper.ToJson(packed));
        Installation.Put(Client.Package, "version/remote/android_remote_file.json", JsonHelper.ToJson(offered));
        Installation.Put(Client.Package, "version/remote/android_remain_file.json", JsonHelper.ToJson(offered.Keys));
        Service.Reset();
        Service.ReloadRemoteVersionJson();
    }

    public void Ask(string path, AssetPRI priority) =>
        Service.CreateNewLoadQuest(path, priority, finished => Answers.Enqueue((finished.Path, finished.Result)));

    /// <summary>Lets frames pass until something holds.</summary>
    public void Run(Func<bool> until, string wish)
    {
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Service.Update(0);
            return until();
        }, 20_000), $"{wish} never came");
    }

    public void Dispose()
    {
        Client.Dispose();
        Server.Dispose();
    }
}
