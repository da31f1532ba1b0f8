using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>
/// What a 2D map lacks because its download has failed. Scripts ask for each part once, so while the map is shown, their bundles are
/// downloaded again from time to time.
/// </summary>
/// <param name="map">Null for images that are no part of a root: they are wanted until their object is destroyed.</param>
sealed class MissingParts(MapRoot? map)
{
    const float SecondsBetweenAttempts = 10;

    readonly Dictionary<object, (string File, Action Request)> parts = [];
    float nextAttempt;

    /// <summary>False when the server does not offer the bundle: it failed for another reason, and will not come.</summary>
    /// <param name="part">Its key. Nothing is requested for an object that has been destroyed.</param>
    /// <param name="request">Called once the bundle has been downloaded, unless the part is forgotten before. Replaces the part's earlier one.</param>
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
            if (!IsWanted(part)) Forget(part);
            else if (ResService.Instance.CheckIsNeedUpdate(file)) ResService.Instance.CreateNewLoadQuest(file, AssetPRI.DownloadPRI_Low, _ => RequestIfDownloaded(part));
            else RequestIfDownloaded(part);
        }
    }

    void RequestIfDownloaded(object part)
    {
        if (!IsWanted(part) || !parts.TryGetValue(part, out var missing) || ResService.Instance.CheckIsNeedUpdate(missing.File)) return;
        parts.Remove(part);
        missing.Request();
    }

    bool IsWanted(object part) => map is not { IsOfActiveScene: false } && (part is not EngineObject owner || owner != null);
}
