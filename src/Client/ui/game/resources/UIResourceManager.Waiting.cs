using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Who waits for a bundle. Windows open only when each of their widgets has been answered, so nobody is forgotten: every
// request ends in one call of Answer, whatever has become of it, and what fails in one listener keeps nothing from the others.
public sealed partial class UIResourceManager
{
    /// <summary>Whom a bundle's end is told, by the bundle's path. One request serves all who ask while it is under way.</summary>
    readonly Dictionary<string, List<voidDelegate>> awaited = [];

    /// <summary>
    /// What could not be had in this frame. Whoever hears of it asks for it once more, and is not kept waiting for a second
    /// attempt.
    /// </summary>
    readonly HashSet<string> failedNow = [];
    int failureFrame;

    /// <param name="take">Takes over the content. The bundle may have failed.</param>
    void Await(string path, AssetPRI priority, voidDelegate? fun, Action<WWWLoader> take)
    {
        if (awaited.TryGetValue(path, out var listeners))
        {
            if (fun is not null) listeners.Add(fun);
            return;
        }
        awaited[path] = fun is null ? [] : [fun];
        AddWWWLoaderQueueToBatch(path, null, batch =>
        {
            take(batch.dependentLoaderQueue[0]);
            batch.BatchRefCount--;
        }, priority);
    }

    void Answer(string path)
    {
        if (!awaited.Remove(path, out var listeners)) return;
        foreach (var listener in listeners) Tell(listener, path);
    }

    static void Tell(voidDelegate? listener, string resource)
    {
        try { listener?.Invoke(); }
        catch (Exception e) { JLog.LogError("[Key path: err happens!] who waited for {0} failed: {1}", resource, e); }
    }

    void NoteFailure(string path)
    {
        if (failureFrame != Time.Frame) failedNow.Clear();
        failureFrame = Time.Frame;
        failedNow.Add(path);
    }

    bool HasJustFailed(string path) => failureFrame == Time.Frame && failedNow.Contains(path);
}
