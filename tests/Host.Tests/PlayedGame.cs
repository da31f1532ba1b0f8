using System.Text.Json;
using System.Text.Json.Nodes;

namespace Host.Tests;

/// <summary>A copy of the sample's sources for a test to change, pack and play. The writable folder is kept between runs.</summary>
public sealed class PlayedGame : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("game").FullName;
    string Sources => Path.Combine(folder, "sources");
    string Output => Path.Combine(folder, "output");
    string Released => Path.Combine(folder, "released");

    /// <summary>The unchanged sample, packed once. Each game starts from a copy and repacks only what its test has changed.</summary>
    static readonly Lazy<string> packed = new(static () =>
    {
        string output = Path.Combine(AppContext.BaseDirectory, "packed/sample");
        Pack(TestFolders.InRepository("sample"), output);
        return output;
    });

    public PlayedGame()
    {
        TestFolders.Copy(TestFolders.InRepository("sample"), Sources);
        TestFolders.Copy(packed.Value, Output);
        // A fixed seed in place of the time of day.
        Change("scripts/rules/saved.lua", "math.randomseed(os.time() + EbonEngine.Time.RealNow * 1e6)", "math.randomseed(1)");
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    public void Change(string source, string old, string wanted)
    {
        string file = Path.Combine(Sources, source), text = File.ReadAllText(file);
        Assert.Contains(old, text);
        File.WriteAllText(file, text.Replace(old, wanted));
    }

    public void Write(string source, string text)
    {
        string file = Path.Combine(Sources, source);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    public void Remove(string part) => Directory.Delete(Path.Combine(Sources, part), recursive: true);

    /// <summary>Replaces the game with scripts that only print which callbacks are called.</summary>
    public void UseMinimalScripts()
    {
        Remove("scripts");
        Remove("maps");
        Remove("bundles/map");
        Remove("bundles/model");
        Remove("bundles/gui");
        Write("scripts/reload.lua", "print 'reload'");
        Write("scripts/main.lua", """
            print 'main'
            for _, name in ipairs { 'start', 'OnCreateUiManager', 'ReConnectSuccess', 'Stop' } do
              _G[name] = function() print(name) end
            end
            function update() end
            function OnNetRecv() end
            """);
    }

    /// <summary>Packs what has changed.</summary>
    public void Pack() => Pack(Sources, Output);

    static void Pack(string sources, string output) => OneEngineAttribute.Run(() => Packer.Package.Build(sources, output));

    /// <summary>Freezes the current package as the installed one. Whatever is packed later is an update to it.</summary>
    public void Release()
    {
        Pack();
        Directory.Move(Path.Combine(Output, "package"), Released);
        File.Copy(Path.Combine(Released, "pack/rawpack/local_res.json"), Path.Combine(Sources, "released.json"));
    }

    /// <summary>Makes the installed package a mini package, which lacks these folders of bundles.</summary>
    public void LeaveOut(params string[] folders)
    {
        const string Installed = "pack/rawpack/local_res.json", Remaining = "version/remote/android_remain_file.json";
        var files = JsonNode.Parse(File.ReadAllText(Path.Combine(Package, Installed)))!.AsObject();
        string[] later = [.. files.Select(static file => file.Key).Where(path => folders.Any(folder => path.StartsWith($"/assetbundle/android/{folder}/")))];
        foreach (string path in later)
        {
            File.Delete(Package + path);
            files.Remove(path);
        }
        File.WriteAllText(Path.Combine(Package, Installed), files.ToJsonString());
        foreach (string root in (string[])[Package, Update]) File.WriteAllText(Path.Combine(root, Remaining), JsonSerializer.Serialize(later));
        File.WriteAllText(Path.Combine(Package, "version/level.txt"), "0");
    }

    /// <summary>The installed package: the released one, or else the last packed one.</summary>
    public string Package => Directory.Exists(Released) ? Released : Path.Combine(Output, "package");
    public string LastPacked => Path.Combine(Output, "package");
    /// <summary>The update folder of the last packing.</summary>
    public string Update => Path.Combine(Output, "update");
    public string Writable => Path.Combine(folder, "writable");

    /// <summary>From now on the client asks this server for updates.</summary>
    public void AskForUpdates(string server) => AskForUpdates(server, Package);

    internal static void AskForUpdates(string server, string package) => File.AppendAllText(Path.Combine(package, "platform/platform.lua"), $"""

        PlatformTable.common.skip_update = nil
        PlatformTable.common.config_url, PlatformTable.common.config_url2 = '{server}/config', '{server}/config'
        """);

    /// <summary>Runs the whole client once and returns the lines that the job reported.</summary>
    internal string[] Play(Action<GameRun> job) => GameRun.Play(job, Package, Writable);

    /// <summary>Runs the client and kills it after this time.</summary>
    internal void Kill(Action<GameRun> job, TimeSpan after) => GameRun.Kill(job, Package, Writable, after);
}
