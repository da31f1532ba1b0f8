using Client.Core;
using static Client.Res.LocalResourceStatus;

namespace Client.Res;

// Resolves which storage location a file is read from, and gets its path or bytes.
sealed partial class ResService
{
    readonly WritableFolder written = new();
    readonly DataDatabase stored = new();
    readonly GamePackage packaged = new();
    /// <summary>In order of precedence: the first wins if versions are equal.</summary>
    readonly ResourcePlace[] places;

    /// <summary>Loose files of the writable folder come first, whatever their version. For developers.</summary>
    public bool BResReadOutSide { get; set; }

    public LocalResourceStatus GetLocalResourceStatus(string path)
    {
        path = Locations.Normalize(path);
        JLog.Log("GetLocalJsonResVersion(normalPath) :" + packaged.VersionOf(path));
        JLog.Log("normalPath :" + path);
        return Find(path)?.Status ?? RESOURCE_NOT_FOUND;
    }

    /// <summary>Resolves a path. Keep the result: it caches the file's path and bytes.</summary>
    public ResLoadInfo GetResLoadInfo(string path)
    {
        path = Locations.Normalize(path);
        return new(this, path, PlaceOf(path, GetLocalResourceStatus(path))?.Status ?? RESOURCE_NOT_FOUND);
    }

    /// <summary>Bytes from a database are returned as stored, possibly encrypted.</summary>
    public byte[]? ReadFileWithVersion(string path) => ReadFileWithVersion(path, GetLocalResourceStatus(path));

    public byte[]? ReadFileWithVersion(string path, LocalResourceStatus status)
    {
        if (BResReadOutSide) return written.Read(path); // falls back to the package's file
        if (PlaceOf(path, status) is { } place) return place.Read(path);
        LogMissing(nameof(ReadFileWithVersion), path);
        return null;
    }

    /// <summary>For ordinary file access.</summary>
    public string? GetFilePathWithVersion(string path) => GetFilePathWithVersion(path, GetLocalResourceStatus(path));

    public string? GetFilePathWithVersion(string path, LocalResourceStatus status) =>
        PathIn(PlaceOf(path, status), static (place, path) => place.FileOf(path), path, nameof(GetFilePathWithVersion));

    /// <summary>For opening a bundle: packaged bundles need a special path.</summary>
    public string? GetFilePathWithVersionForLoadFromFile(string path) =>
        GetFilePathWithVersionForLoadFromFile(path, GetLocalResourceStatus(path));

    public string? GetFilePathWithVersionForLoadFromFile(string path, LocalResourceStatus status) =>
        PathIn(PlaceOf(path, status), static (place, path) => place.BundleFileOf(path), path, nameof(GetFilePathWithVersionForLoadFromFile));

    /// <summary>
    /// Call when a downloaded file is corrupt. Clears its record, so that the other copies apply again and the file is stale if
    /// the server has a newer version.
    /// </summary>
    public void ForgetDownload(string path)
    {
        path = Locations.Normalize(path);
        if (written.IsTemporarilyUnreadable(path)) return;
        JLog.LogWarningOrError("the downloaded file {0} is missing or damaged, and counts as not downloaded", path);
        written.Forget(path);
    }

    /// <summary>The location with the highest version.</summary>
    ResourcePlace? Find(string path)
    {
        if (BResReadOutSide) return FirstThatHolds(path);
        ResourcePlace? best = null;
        int highest = 0;
        foreach (var place in places)
        {
            int version = place.VersionOf(path);
            if (version > highest)
            {
                best = place;
                highest = version;
            }
        }
        return best;
    }

    ResourcePlace? FirstThatHolds(string path) => Array.Find(places, place => place.Holds(path));

    /// <summary>Download records are trusted until here, where the file's existence is checked.</summary>
    ResourcePlace? PlaceOf(string path, LocalResourceStatus status)
    {
        foreach (var place in places)
        {
            if (place.Status != status) continue;
            if (place != written || BResReadOutSide || written.Holds(path)) return place;
            ForgetDownload(path);
            return Find(Locations.Normalize(path));
        }
        return null;
    }

    static string? PathIn(ResourcePlace? place, Func<ResourcePlace, string, string?> pathIn, string path, string asked)
    {
        if (place is null) LogMissing(asked, path);
        else if (pathIn(place, path) is { } file) return file;
        else JLog.LogWarning("[KeyPath]ResService->{0}: resource is in database, cannot load with path\tpath[{1}]", asked, path);
        return null;
    }

    static void LogMissing(string asked, string path) => JLog.Log("[KeyPath]ResService->{0}: Local resource {1} not found", asked, path);
}
