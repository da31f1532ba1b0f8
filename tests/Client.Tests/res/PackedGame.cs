using System.Diagnostics;
using System.Text;
using Client.Core;
using Client.Res;
using Client.Script;
using Client.Tests.Core;
using EbonEngine;

namespace Client.Tests.Res;

/// <summary>An installed client with bundles in its package and on a server. A frame here includes what loading does in each.</summary>
sealed class PackedGame : IDisposable
{
    public OnlineGame Online { get; } = new();
    public Installation Client => Online.Client;
    public BatchManager Batches => BatchManager.instance;

    public PackedGame()
    {
        // Off, so that no client comes up. Work that spans frames runs on it all the same.
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        Open();
    }

    /// <summary>Puts bundles into the package, each with one text that names it.</summary>
    public void Pack(params string[] names)
    {
        foreach (string name in names) Online.Pack(PathOf(name), Bundle(name));
        Open();
    }

    public void PackAssets(string name, params EngineObject[] assets)
    {
        Online.Pack(PathOf(name), Bundle(name, assets));
        Open();
    }

    /// <summary>Makes the lists of files known. The package's own is read once in a service's life.</summary>
    public void Open()
    {
        ResService.GetInstance(0)?.OnDestroy();
        ResService.DestroyInstance();
        Online.Open();
    }

    public static string PathOf(string name) => Util.GetAssetPath(name + ".ebon3d");

    /// <summary>Without assets it has a text that names it.</summary>
    public static byte[] Bundle(string name, params EngineObject[] assets)
    {
        var writer = new BundleWriter(name);
        if (assets.Length == 0) assets = [new TextAsset(name, Encoding.UTF8.GetBytes(name))];
        foreach (var asset in assets) writer.Add(asset.Name, asset);
        return writer.ToArray();
    }

    /// <summary>Asks for bundles in one batch.</summary>
    public WWWLoaderBatch Load(WWWLoaderBatch.BatchComplete? done, bool immediate, params string[] names) =>
        Load(done, immediate, AssetPRI.DownloadPRI_Common, names);

    public WWWLoaderBatch Load(WWWLoaderBatch.BatchComplete? done, bool immediate, AssetPRI priority, params string[] names)
    {
        var batch = Batches.CreateBatchLoader(done, null, immediate);
        batch.SetBatchName(string.Join(' ', names));
        foreach (string name in names) Batches.AddDependentLoaderToBatch(batch, PathOf(name), null, null, priority, false);
        batch.CmpInsertElementToBatch();
        return batch;
    }

    public void Step(int frames = 1)
    {
        for (; frames > 0; frames--)
        {
            Client.Stage.Step();
            Online.Service.Update(1 / 32f);
            Batches.OnLateUpdate();
        }
    }

    /// <summary>Steps frames until work on other threads has led to something.</summary>
    public void StepUntil(Func<bool> happened)
    {
        for (var clock = Stopwatch.StartNew(); !happened(); Thread.Yield())
        {
            Assert.True(clock.Elapsed.TotalSeconds < 20, "it does not happen");
            Step();
        }
    }

    public void Dispose()
    {
        CommonConst.MaxConcurrentWWWCnt = 3;
        Online.Dispose();
        LuaScriptMgr.Instance.Destroy();
    }
}
