using System.Diagnostics;
using System.Text;
using Client.Core;
using Client.Res;
using Client.Script;
using Client.Tests.Core;
using EbonEngine;

namespace Client.Tests.Res;

/// <summary>An installed client whose package holds bundles. A frame here includes what loading does in each.</summary>
sealed class PackedGame : IDisposable
{
    readonly HashSet<string> packed = [];

    public Installation Client { get; } = new();
    public ResService Resources => ResService.Instance;
    public BatchManager Batches => BatchManager.instance;

    public PackedGame()
    {
        // Off, so that no client comes up. Work that spans frames runs on it all the same.
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        Restart();
    }

    /// <summary>Puts bundles into the package, each with one text that names it.</summary>
    public void Pack(params string[] names)
    {
        foreach (string name in names) Write(name, new TextAsset(name, Encoding.UTF8.GetBytes(name)));
        Restart();
    }

    public void PackAssets(string name, params EngineObject[] assets)
    {
        Write(name, assets);
        Restart();
    }

    /// <summary>Any other file, by its path.</summary>
    public void PackFile(string path, string content)
    {
        Installation.Put(Client.Package, path[1..], content);
        packed.Add(path);
        Restart();
    }

    public static string PathOf(string name) => Util.GetAssetPath(name + ".ebon3d");

    public static byte[] Bundle(string name, params EngineObject[] assets)
    {
        var writer = new BundleWriter(name);
        foreach (var asset in assets) writer.Add(asset.Name, asset);
        return writer.ToArray();
    }

    /// <summary>Asks for bundles in one batch.</summary>
    public WWWLoaderBatch Load(WWWLoaderBatch.BatchComplete? done, bool immediate, params string[] names)
    {
        var batch = Batches.CreateBatchLoader(done, null, immediate);
        batch.SetBatchName(string.Join(' ', names));
        foreach (string name in names) Batches.AddDependentLoaderToBatch(batch, PathOf(name), null, null, AssetPRI.DownloadPRI_Common, false);
        batch.CmpInsertElementToBatch();
        return batch;
    }

    public void Step(int frames = 1)
    {
        for (; frames > 0; frames--)
        {
            Client.Stage.Step();
            Resources.Update(1 / 32f);
            Batches.OnLateUpdate();
        }
    }

    /// <summary>Steps frames until work on other threads has led to something.</summary>
    public void StepUntil(Func<bool> happened, double seconds = 20)
    {
        for (var clock = Stopwatch.StartNew(); !happened(); Thread.Sleep(1))
        {
            Assert.True(clock.Elapsed.TotalSeconds < seconds, "it does not happen");
            Step();
        }
    }

    public void Dispose()
    {
        CommonConst.MaxConcurrentWWWCnt = 3;
        Resources.CloseAllDB();
        ResService.DestroyInstance();
        Client.Dispose();
        LuaScriptMgr.Instance.Destroy();
    }

    void Write(string name, params EngineObject[] assets)
    {
        string file = Path.Combine(Client.Package, PathOf(name)[1..]);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, Bundle(name, assets));
        packed.Add(PathOf(name));
    }

    /// <summary>The resource service reads the package's list when it starts.</summary>
    void Restart()
    {
        ResService.GetInstance(0)?.CloseAllDB();
        ResService.DestroyInstance();
        Installation.Put(Client.Package, "pack/rawpack/local_res.json",
            $"{{{string.Join(',', packed.Select(static path => $$"""
            "{{path}}": {"version": 1}
            """))}}}");
        Resources.Reset();
    }
}
