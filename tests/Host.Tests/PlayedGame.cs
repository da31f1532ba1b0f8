using Packer;

namespace Host.Tests;

/// <summary>A copy of the sample game's sources, for a test to change, and a player who keeps his files from run to run.</summary>
public sealed class PlayedGame : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("game").FullName;
    string Sources => Path.Combine(folder, "sources");
    string Output => Path.Combine(folder, "output");
    string Released => Path.Combine(folder, "released");

    public PlayedGame()
    {
        string root = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(root, "EbonClient.slnx"))) root = Path.GetDirectoryName(root)!;
        root = Path.Combine(root, "sample");
        foreach (string file in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(Sources, Path.GetRelativePath(root, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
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

    /// <summary>Packs what has changed.</summary>
    public void Pack() => new Package(new Workshop(Sources, Output, "test")).Make(static _ => { });

    /// <summary>From now on the player has the game as it is. What is packed later is an update for him.</summary>
    public void Release()
    {
        Pack();
        Directory.Move(Path.Combine(Output, "package"), Released);
        File.Copy(Path.Combine(Released, "pack/rawpack/local_res.json"), Path.Combine(Sources, "released.json"));
    }

    /// <summary>One run of the whole client, and what the job told.</summary>
    internal string[] Play(Action<GameRun> job) =>
        GameRun.Play(job, Directory.Exists(Released) ? Released : Path.Combine(Output, "package"), Path.Combine(folder, "writable"));
}
