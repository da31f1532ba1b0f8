using Client.Core;
using Client.Net;
using Client.Res;
using Client.Update;
using static Client.World.TerrainHelper;

namespace Client.World;

/// <summary>The files that a scene needs from a package that is not complete, and their download as one batch.</summary>
sealed class SceneResources
{
    /// <summary>The same paths as the list, for fast lookups: only scripts empty the list, so searching it would be slow.</summary>
    readonly HashSet<string> listed = [];

    public ResCheckType checkType { get; set; } = ResCheckType.None;
    /// <summary>Full, normalised paths.</summary>
    public List<string> TmpResEnsureList { get; } = [];

    public static bool CanBeMissing => ClientInfo.bSceneResDownload && !ClientInfo.IsFullPackage;

    public void AddSceneResInfo(string? res_name)
    {
        bool hasShrunk = TmpResEnsureList.Count < listed.Count;
        if (hasShrunk) listed.IntersectWith(TmpResEnsureList);
        if (FullPathOf(res_name) is { } path && listed.Add(path)) TmpResEnsureList.Add(path);
    }

    public static void AddPriorResInfo(string? res_name)
    {
        if (FullPathOf(res_name) is { } path) ResService.Instance.AddPriorResInfo(path);
    }

    /// <summary>Those of the package's remaining files that the check type asks for.</summary>
    public IEnumerable<string> RemainingToCheck() => checkType switch
    {
        ResCheckType.CheckUI => ResService.Instance.remainFileList.Where(static path => path.Contains("/gui/", StringComparison.Ordinal)),
        ResCheckType.CheckAll => ResService.Instance.remainFileList,
        _ => [],
    };

    /// <summary>
    /// Downloads those of the files that are missing or outdated. The callback is told whether that succeeded. False when no file is:
    /// the callback is not called then.
    /// </summary>
    public bool TryDownload(IEnumerable<string> paths, Action<bool> ended)
    {
        var needed = new List<string>();
        int size = ResService.Instance.BatchEnsureFileList([.. paths.Select(Locations.Normalize).Distinct()], needed);
        if (needed.Count == 0) return false;
        bool checksAll = checkType == ResCheckType.CheckAll;
        DownloadManager.Instance.AddBatchDownload(needed, size, (result, _) =>
        {
            bool succeeded = result == DownloadResult.SUCCESS;
            if (succeeded && checksAll) ResService.Instance.CheckRemainFileComplete(atOnce: true);
            ended(succeeded);
        }, FileType.NormalFile);
        return true;
    }

    static string? FullPathOf(string? name) =>
        name is not null && Locations.WithoutSlash(name) is var relative && SceneBundles.IsAllowed(relative)
            ? Locations.Normalize(Locations.Bundle(relative)) : null;
}
