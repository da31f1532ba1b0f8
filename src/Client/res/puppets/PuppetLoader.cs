using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Res;

/// <summary>
/// Loads 2D skeletons for scripts by name, and caches recently used ones. The folder "puppet" holds their bundles, a dependency
/// manifest, and shared shader bundles that are opened once.
/// </summary>
public static partial class PuppetLoader
{
    const string ManifestFile = "puppet/puppet.xxx";

    static BundleManifest? manifest;
    static readonly Dictionary<string, PuppetResInfo> puppetCache = [];
    static Routine? releasing;

    /// <summary>
    /// Passes a new GameObject to the callback, which is not called when loading fails. Without an earlier <see cref="LoadManifest"/> it waits
    /// for ever.
    /// </summary>
    /// <param name="puppetName">NAME in "bundles/puppet/NAME.bundle".</param>
    public static void LoadPuppet(string puppetName, LuaFunction? callback)
    {
        if (callback is null)
        {
            JLog.LogError("PuppetLoader: no callback receives the puppet {0}", puppetName);
            return;
        }
        if (puppetCache.TryGetValue(puppetName, out var known))
        {
            known.time = Time.RealNow;
            Routines.Start(CallbackLater(puppetName, callback));
        }
        else if (pendingRequests is not null) pendingRequests.Add((puppetName, callback));
        else LoadBundles(puppetName, callback);
    }

    /// <summary>Calls back at the end of this frame. The puppet is made then, or it would be drawn before the script has placed it.</summary>
    static IEnumerator<Wait?> CallbackLater(string puppetName, LuaFunction callback)
    {
        yield return Wait.EndOfFrame;
        if (puppetCache.TryGetValue(puppetName, out var known)) Deliver(known.puppet.Clone(), callback);
        else LoadPuppet(puppetName, callback);
    }

    static void Deliver(GameObject puppet, LuaFunction callback)
    {
        callback.Call(puppet);
        callback.Dispose();
    }

    static void LoadBundles(string puppetName, LuaFunction callback)
    {
        var bundles = new List<string>();
        CollectDepends(puppetName + ".ebon3d", bundles);
        bundles.Add(puppetName + ".ebon3d");
        Load("Puppet " + puppetName, bundles.Select(static bundle => "puppet/" + bundle), loaders => OnPuppetLoaded(loaders, puppetName, callback));
    }

    /// <summary>Adds a bundle's dependencies in load order. Skips shader bundles, which are already open.</summary>
    internal static void CollectDepends(string abname, List<string> pathList)
    {
        foreach (string bundle in manifest?.GetDependencies(abname) ?? [])
            if (!bundle.Contains("shader", StringComparison.Ordinal) && !pathList.Contains(bundle)) pathList.Add(bundle);
    }

    static void OnPuppetLoaded(IReadOnlyList<WWWLoader>? loaders, string puppetName, LuaFunction callback)
    {
        if (loaders is null) JLog.Log("[CSKeyPath] Puppet Bundle Error {0}", puppetName);
        else if (TakePuppet(loaders) is { } template)
        {
            if (puppetCache.TryGetValue(puppetName, out var known)) known.time = Time.RealNow;
            else puppetCache.Add(puppetName, new(template));
            Deliver(template.Clone(), callback);
            return;
        }
        callback.Dispose();
    }

    /// <summary>The first scene object of the last bundle. Its dependencies must be loaded first.</summary>
    static GameObject? TakePuppet(IReadOnlyList<WWWLoader> loaders)
    {
        foreach (var loader in loaders) loader.LoadAll();
        return loaders[^1].LoadAll()?.OfType<GameObject>().FirstOrDefault();
    }

    /// <summary>Evicts at most one expired template per frame, to avoid a frame spike. Callers own their instances.</summary>
    static IEnumerator<Wait?> ReleaseUnused()
    {
        while (true)
        {
            yield return null;
            foreach (var (name, kept) in puppetCache)
            {
                if (Time.RealNow - kept.time <= CommonConst.PuppetResCacheTime) continue;
                JLog.Log("Puppet Cache Time out, release {0}", name);
                puppetCache.Remove(name);
                EngineObject.DestroyNow(kept.puppet);
                UnusedAssets.Mark(1);
                break;
            }
        }
    }
}
