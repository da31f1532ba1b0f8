using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>
/// Tiles, masks and components of a 2D map whose download has failed. Scripts ask for each of them once, so while the map is shown, their
/// bundles are downloaded again from time to time.
/// </summary>
sealed class MissingParts(MapRoot map)
{
    const float SecondsBetweenAttempts = 10;

    readonly Dictionary<object, (string File, Action Request)> parts = [];
    float nextAttempt;

    /// <summary>False when the server does not offer the bundle: it failed for another reason, and will not come.</summary>
    /// <param name="request">Called when the bundle has been downloaded, unless the part is requested or forgotten before.</param>
    public bool TryRequestLater(object part, string bundle, Action request)
    {
        string file = Locations.Bundle(bundle);
        if (!ResService.Instance.CheckIsNeedUpdate(file)) return false;
        if (parts.Count == 0) nextAttempt = Time.RealNow + SecondsBetweenAttempts;
        parts[part] = (file, request);
        return true;
    }

    public void Forget(object part) => parts.Remove(part);

    /// <summary>Once per frame while the map is shown.</summary>
    public void Update()
    {
        if (parts.Count == 0 || Time.RealNow < nextAttempt) return;
        nextAttempt = Time.RealNow + SecondsBetweenAttempts;
        foreach (var (part, (file, _)) in parts.ToArray())
        {
            if (ResService.Instance.CheckIsNeedUpdate(file)) ResService.Instance.CreateNewLoadQuest(file, AssetPRI.DownloadPRI_Low, _ => RequestIfDownloaded(part));
            else RequestIfDownloaded(part);
        }
    }

    void RequestIfDownloaded(object part)
    {
        if (!map.IsOfActiveScene || !parts.TryGetValue(part, out var missing) || ResService.Instance.CheckIsNeedUpdate(missing.File)) return;
        parts.Remove(part);
        missing.Request();
    }
}
