using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>
/// The callbacks that wait for a bundle, and the bundles that failed in this frame. Each callback runs exactly once, whether
/// the load succeeds or not: a window opens only when all of its widgets have an answer.
/// </summary>
sealed class PendingBundles
{
    /// <summary>By bundle path. One request serves all callbacks that are added while it runs.</summary>
    readonly Dictionary<string, List<voidDelegate>> callbacks = [];
    readonly HashSet<string> failed = [];
    int failureFrame;

    /// <param name="register">Takes over the bundle's content before the callbacks run. The load may have failed.</param>
    public void Load(string path, AssetPRI priority, Action<WWWLoader> register, voidDelegate? callback)
    {
        bool isRequested = callbacks.TryGetValue(path, out var waiting);
        callbacks[path] = waiting ??= [];
        if (callback is not null) waiting.Add(callback);
        if (isRequested) return;
        UIBundles.Load(path, priority, loader =>
        {
            RunSafely(() => register(loader), path);
            callbacks.Remove(path);
            foreach (var waiter in waiting) RunSafely(waiter, path);
        });
    }

    /// <summary>An exception in one callback is logged and does not keep the others from running.</summary>
    public static void RunSafely(voidDelegate? callback, string resource)
    {
        try { callback?.Invoke(); }
        catch (Exception e) { JLog.LogError("[Key path: err happens!] a callback for {0} failed: {1}", resource, e); }
    }

    public void MarkFailed(string path)
    {
        if (failureFrame != Time.Frame) failed.Clear();
        failureFrame = Time.Frame;
        failed.Add(path);
    }

    /// <summary>Such a bundle is not requested again before the next frame, so a callback that asks again gets its answer at once.</summary>
    public bool FailedThisFrame(string path) => failureFrame == Time.Frame && failed.Contains(path);
}
