using Client.Core;
using Client.Platform;
using Client.Res;
using Client.Script;
using EbonEngine;

namespace Client.Tests.Core;

/// <summary>
/// An engine without a window and an installed client in the stage's folders: a package to read, a folder to write. The
/// lines that the client logs are kept.
/// </summary>
public sealed class Installation : IHostActivity, IDisposable
{
    readonly List<string> log = [];

    public Stage Stage { get; } = new();
    public string Writable { get; } = Application.Folders.Writable;
    public string Package { get; } = Application.Folders.Package;
    /// <summary>Level and scale; none for a host that cannot tell.</summary>
    public (int Level, int Scale)? Battery { get; set; }
    public string PackageName { get; set; } = "game.sample";

    public Installation()
    {
        // Some files lie beside the program's own folder.
        Application.Folders = Application.Folders with { Data = Path.Combine(Application.Folders.Data, "data") };
        foreach (string folder in (string[])[Application.Folders.Data, Writable, Package]) Directory.CreateDirectory(folder);
        HostBridge.Activity = this;
        Log.Received += Keep;
        GameLayers.SetNames();
        Util.Initpath();
    }

    public string[] LogLines => [.. log];
    /// <summary>What the platform was asked to do: key and data.</summary>
    public List<string> HostCalls { get; } = [];

    /// <summary>Writes a file below one of the folders.</summary>
    public static string Put(string folder, string name, string content)
    {
        string file = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, content);
        return file;
    }

    public void Dispose()
    {
        LuaScriptMgr.GetInstance(0)?.Destroy();
        ResService.GetInstance(0)?.OnDestroy();
        ResService.DestroyInstance();
        Log.Received -= Keep;
        HostBridge.Activity = null;
        Stage.Dispose();
    }

    /// <summary>Workers that an earlier test has stopped may still say farewell while this one runs: no line of this client's.</summary>
    void Keep(string text, string trace, LogKind kind)
    {
        if (!text.StartsWith("[KeyPath] Download thread ")) log.Add(text);
    }

    object? IHostObject.Call(string method, params object?[] arguments) => method switch
    {
        "getPkgName" => PackageName,
        "readBytesFromAssets" or "readObbBytesFromAssets4K" when Path.Combine(Package, (string)arguments[0]!) is var file => File.Exists(file) ? File.ReadAllBytes(file) : null,
        "getNativeHeapAllocateSize" => 64L << 20,
        "getNumberOfCPUCores" or "getCPUMaxFreqKHz" or "IsOpenObb" => 0,
        "CallPlatformFunc" => Record($"{arguments[0]} {arguments[1]}"),
        "registerReceiver" when Battery is not null => this,
        "getIntExtra" => arguments[0] is "level" ? Battery!.Value.Level : Battery!.Value.Scale,
        _ => throw new MissingMethodException(method),
    };

    string Record(string call)
    {
        HostCalls.Add(call);
        return "";
    }

    object? IHostObject.Get(string field) => throw new MissingFieldException(field);
    IHostObject IHostActivity.Create(string className, params object?[] arguments) => this;
    void IHostActivity.TakeMessages(List<HostMessage> messages) { }
}
