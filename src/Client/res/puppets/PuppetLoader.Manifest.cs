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

    /// <summary>Call after an update: later requests get the new files.</summary>
    internal static void OutdateFiles()
    {
        bool wasManifestRequested = releasing is not null || pendingRequests is null; // the second for a game without a manifest
        if (!wasManifestRequested) return;
        Reset();
        LoadManifest();
    }

    /// <summary>Requests wait until the manifest is loaded again.</summary>
    internal static void Reset()
    {
        foreach (var kept in puppetCache.Values) EngineObject.DestroyNow(kept.puppet);
        puppetCache.Clear();
        manifest = null;
        pendingRequests ??= [];
    }

    /// <summary>
    /// Call it once, before the first <see cref="LoadPuppet"/>: that waits for it. It reads "bundles/puppet/puppet.xxx", and without that file
    /// skeletons load alone.
    /// </summary>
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
        Load("Puppet Manifest", [ManifestFile], OnManifestLoaded);
        if (releasing?.Done != false) releasing = Routines.Start(ReleaseUnused());
    }

    static void OnManifestLoaded(IReadOnlyList<WWWLoader>? loaders)
    {
        if (loaders is null)
        {
            JLog.LogError("[CSKeyPath] Puppet Manifest Bundle Error");
            LoadPendingRequests();
            return;
        }
        JLog.Log("[CSKeyPath] Load Puppet Manifest Bundle Complete");
        manifest = loaders[0].Load("BundleManifest", typeof(BundleManifest)) as BundleManifest;

        // A manifest may have the folder "ShaderNotPackage/Puppet" in lower case.
        string[] shaders = [.. (manifest?.Names ?? []).Where(static name => name.Contains("shader", StringComparison.OrdinalIgnoreCase))
            .Select(static name => "puppet/" + name.Replace("shadernotpackage/puppet", "ShaderNotPackage/Puppet"))];
        if (shaders.Length > 0)
        {
            Load("Puppet Shader", shaders, OnShadersLoaded);
            return;
        }
        JLog.LogWarningOrError("[CSKeyPath] Load Puppet Shader error, no shader info in Manifest. res = {0}", loaders[0].url);
        LoadPendingRequests();
    }

    static void OnShadersLoaded(IReadOnlyList<WWWLoader>? loaders)
    {
        if (loaders is not null) TakeShaders(loaders);
        else JLog.LogError("[CSKeyPath] Puppet Shader Bundle Error");
        LoadPendingRequests();
    }

    static void TakeShaders(IReadOnlyList<WWWLoader> loaders)
    {
        AssetBundle[] opened = [.. loaders.Select(static loader => loader.assetBundle!)];
        foreach (var old in shaderBundles.Except(opened)) old.OrNull()?.Close(keepLoaded: true);
        shaderBundles = opened;
        foreach (var loader in loaders)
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

    /// <param name="use">Gets null when a bundle has failed.</param>
    static void Load(string name, IEnumerable<string> assets, Action<IReadOnlyList<WWWLoader>?> use)
    {
        var bundles = new BundleRequest("Puppet Load " + name, AssetPRI.DownloadPRI_Necessary, immediate: true);
        foreach (string asset in assets) bundles.Add(NormalizePath(Locations.Bundle(asset)));
        bundles.Start(() => use(bundles.IsValid() ? bundles.Loaders : null));
    }

    /// <summary>Resolves the first ".." in a path: "a/b/../c" becomes "a/c".</summary>
    internal static string NormalizePath(string url)
    {
        int step = url.IndexOf("/..", StringComparison.Ordinal);
        int above = step > 0 ? url.LastIndexOf('/', step - 1) : -1;
        return above < 0 ? url : url[..above] + url[(step + 3)..];
    }
}
