using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Res;

// Loads the manifest and the shaders, which every skeleton waits for.
public static partial class PuppetLoader
{
    /// <summary>Requests that wait for the manifest and the shaders. Null once these have loaded or failed.</summary>
    static List<(string Name, LuaFunction Callback)>? pendingRequests = [];
    /// <summary>They stay open until a new manifest replaces them.</summary>
    static AssetBundle[] shaderBundles = [];

    /// <summary>Returns to the state before the first <see cref="LoadManifest"/>.</summary>
    internal static void Reset()
    {
        manifest = null;
        pendingRequests = [];
        puppetCache.Clear();
    }

    public static void LoadManifest()
    {
        string path = Locations.Bundle(ManifestFile);
        if (!ResService.Instance.GetResLoadInfo(path).Exist())
        {
            if (ClientInfo.bPlayResDownload && ResService.Instance.CheckIsNeedUpdate(path))
                JLog.LogError("PuppetLoader: Load puppet.xxx failed. Res not exist. resName = {0}", path);
            LoadPendingRequests();
            return;
        }
        pendingRequests ??= [];
        var batch = CreateBatch("Puppet Manifest", OnManifestLoaded);
        AddDependToBatch(batch, ManifestFile, AssetPRI.DownloadPRI_Necessary);
        batch.CmpInsertElementToBatch();
        if (releasing?.Done != false) releasing = Routines.Start(ReleaseUnused());
    }

    static void OnManifestLoaded(WWWLoaderBatch batch)
    {
        batch.BatchRefCount--;
        if (!WWWLoaderBatch.CheckBatchValid(batch))
        {
            JLog.LogError("[CSKeyPath] Puppet Manifest Bundle Error");
            LoadPendingRequests();
            return;
        }
        JLog.Log("[CSKeyPath] Load Puppet Manifest Bundle Complete");
        var loader = batch.dependentLoaderQueue[0];
        manifest = loader.Load("BundleManifest", typeof(BundleManifest)) as BundleManifest;

        var shaders = CreateBatch("Puppet Shader", OnShadersLoaded);
        foreach (string name in manifest?.Names ?? [])
            if (name.Contains("shader", StringComparison.OrdinalIgnoreCase))
                AddDependToBatch(shaders, "puppet/" + name.Replace("shadernotpackage/puppet", "ShaderNotPackage/Puppet"), AssetPRI.DownloadPRI_Necessary);
        if (shaders.totalDependentAssetNumInQueue > 0)
        {
            shaders.CmpInsertElementToBatch();
            return;
        }
        JLog.LogWarningOrError("[CSKeyPath] Load Puppet Shader error, no shader info in Manifest. res = {0}", loader.url);
        WWWLoaderBatch.ClearBatch(shaders);
        LoadPendingRequests();
    }

    static void OnShadersLoaded(WWWLoaderBatch batch)
    {
        batch.BatchRefCount--;
        if (WWWLoaderBatch.CheckBatchValid(batch)) TakeShaders(batch);
        else JLog.LogError("[CSKeyPath] Puppet Shader Bundle Error");
        LoadPendingRequests();
    }

    static void TakeShaders(WWWLoaderBatch batch)
    {
        AssetBundle[] opened = [.. batch.dependentLoaderQueue.Select(static loader => loader.assetBundle!)];
        foreach (var old in shaderBundles.Except(opened)) old.OrNull()?.Close(keepLoaded: true);
        shaderBundles = opened;
        foreach (var loader in batch.dependentLoaderQueue)
        {
            loader.ClearWithoutUnLoadBundle();
            foreach (var asset in loader.LoadAll() ?? []) ShaderManager.Instance.AddShader(asset as Shader);
        }
    }

    static void LoadPendingRequests()
    {
        var waiting = pendingRequests;
        pendingRequests = null;
        foreach (var (name, callback) in waiting ?? []) LoadPuppet(name, callback);
    }

    static WWWLoaderBatch CreateBatch(string batchName, WWWLoaderBatch.BatchComplete fun)
    {
        var batch = BatchManager.instance.CreateBatchLoader(fun, null, true);
        batch.batchParams.Add(null);
        batch.SetBatchName("Puppet Load " + batchName);
        return batch;
    }

    static void AddDependToBatch(WWWLoaderBatch batch, string asset, AssetPRI pri) =>
        BatchManager.instance.AddDependentLoaderToBatch(batch, NormalizePath(Locations.Bundle(asset)), null, null, pri, false);

    /// <summary>Resolves the first ".." in a path: "a/b/../c" becomes "a/c".</summary>
    internal static string NormalizePath(string url)
    {
        int step = url.IndexOf("/..", StringComparison.Ordinal);
        int above = step > 0 ? url.LastIndexOf('/', step - 1) : -1;
        return above < 0 ? url : url[..above] + url[(step + 3)..];
    }
}
