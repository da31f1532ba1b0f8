using Client.Core;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Fx;

/// <summary>
/// The templates that are loading, and the instances and preload callbacks that wait for them. Every load ends in
/// <see cref="Finish"/>, successfully or not, so that a failure never blocks the next request for that effect.
/// </summary>
sealed class EffectLoads(FxManager manager)
{
    /// <summary>From the start of an effect's batch until its textures are decoded.</summary>
    readonly HashSet<string> mLoadingFxMap = new(64);
    readonly Dictionary<string, LuaFunction?> mPreLoadCallBackMap = new(32);
    /// <summary>The instances that wait for each effect's template, also after a failed load.</summary>
    readonly Dictionary<string, List<InstanceLease>> LoadSuccessDic = new(32);

    /// <summary>The instances whose templates load, except hidden ones.</summary>
    public int WaitingCount => LoadSuccessDic.Values.Sum(static waiting =>
        waiting.Count(static lease => lease.Instance is { IsLoading: true, UsesBudget: true }));

    /// <summary>The template is being built or something waits for it, so it must not be released.</summary>
    public bool IsAwaited(string name) => mLoadingFxMap.Contains(name) || mPreLoadCallBackMap.ContainsKey(name);

    /// <summary>False when the template exists or a preload of it is in progress: the callback is then never called.</summary>
    public bool PreLoad(string name, LuaFunction? sucCallBack, string mainRoleInstanceKey)
    {
        if (manager.Templates.Find(name) is not null || !mPreLoadCallBackMap.TryAdd(name, sucCallBack)) return false;
        CreateLoaderBatch(name, mainRoleInstanceKey);
        return true;
    }

    /// <summary>The instance gets its real object when the template is ready.</summary>
    public void Await(ParticleInstance instance)
    {
        if (!LoadSuccessDic.TryGetValue(instance.PSName, out var waiting)) LoadSuccessDic.Add(instance.PSName, waiting = []);
        waiting.Add(new(instance));
        CreateLoaderBatch(instance.PSName, "");
    }

    void CreateLoaderBatch(string name, string mainRoleInstanceKey)
    {
        if (!mLoadingFxMap.Add(name)) return;
        var bundles = new BundleRequest(name, AssetPRI.DownloadPRI_Common);
        bundles.Add(Locations.Bundle($"effect/{name}_prefab.ebon3d"));
        // Not Locations.Bundle: like the list that names them, these follow the platform that scripts have set.
        foreach (string key in manager.FxdependInfo.BundlesOf(name)) bundles.Add($"assetbundle/{Locations.Platform}/effect/{key}.ebon3d");
        bundles.Start(() =>
        {
            if (bundles.IsValid()) Routines.Start(CoroutineDelegateAddTemplete(bundles.Keep(), name, mainRoleInstanceKey));
            else
            {
                if (bundles.NotDownloaded is { } bundle)
                    ResService.Instance.FailedDownloads.TryRequestLater(("effect", name), bundle,
                        () => CreateLoaderBatch(name, ""), () => IsWanted(name));
                Finish(name);
            }
        });
    }

    bool IsWanted(string name) => LoadSuccessDic.TryGetValue(name, out var waiting) && waiting.Exists(static lease => lease.Instance is not null);

    IEnumerator<Wait?> CoroutineDelegateAddTemplete(BundleRequest bundles, string name, string mainRoleInstanceKey)
    {
        var build = new TemplateBuild(name, bundles.Loaders, manager);
        using (bundles)
        using (var steps = build.Run().GetEnumerator())
            while (TryStep(steps, name)) yield return null;

        if (build.Template is null) Finish(name);
        else if (EffectNames.LoadsDirectly(name))
        {
            manager.Templates.Add(build.Template, EffectDecodeLevel.end, mainRoleInstanceKey);
            Finish(name);
        }
        else
        {
            manager.Templates.Add(build.Template, EffectDecodeLevel.begin, mainRoleInstanceKey);
            foreach (var texture in build.LargeTextures) TexDecoder.Instance.AddDecodeRequestInfo(name, texture);
            TexDecoder.StartMultiDecode(name, TexDecodeType.WebP, TexDecodePriority.PARTICLE);
        }
    }

    /// <summary>A damaged bundle throws when its assets are read; the build then ends without a template.</summary>
    static bool TryStep(IEnumerator<Wait?> steps, string name)
    {
        try { return steps.MoveNext(); }
        catch (Exception e)
        {
            JLog.LogError("The effect {0} cannot be built: {1}", name, e.Message);
            return false;
        }
    }

    /// <summary>Called when the decoder has finished a key, which may belong to another subsystem.</summary>
    public void OnDecoded(string name)
    {
        if (manager.Templates.MarkDecoded(name)) Finish(name);
    }

    /// <summary>The script's callback comes last, when the state is consistent: it may ask for the effect or clear the caches.</summary>
    void Finish(string name)
    {
        mLoadingFxMap.Remove(name);
        bool preloaded = mPreLoadCallBackMap.Remove(name, out var callback);
        if (manager.Templates.Find(name) is not { } template) FailWaiting(name);
        else
        {
            if (preloaded && template.MainRoleInstanceKey.Length > 0) manager.StoreMainRoleClone(name, template.MainRoleInstanceKey);
            TryLoadSuccessCallBack(name);
        }
        using (callback) callback?.Call();
    }

    void TryLoadSuccessCallBack(string name)
    {
        if (!LoadSuccessDic.Remove(name, out var waiting)) return;
        foreach (var lease in waiting) lease.Instance?.LoadResourceComplete();
    }

    /// <summary>The waiting instances keep their placeholders and stay registered for the next attempt.</summary>
    void FailWaiting(string name)
    {
        if (!LoadSuccessDic.TryGetValue(name, out var waiting)) return;
        waiting.RemoveAll(static lease => lease.Instance is null);
        foreach (var lease in waiting) lease.Instance!.LoadFailed();
        if (waiting.Count == 0) LoadSuccessDic.Remove(name);
    }
}
