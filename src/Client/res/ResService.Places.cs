using Client.Core;
using static Client.Res.LocalResourceStatus;

namespace Client.Res;

// Where a file is read from, and its path or bytes there.
sealed partial class ResService
{
    /// <summary>Loose files of the writable folder come first, whatever their version. For developers.</summary>
    public bool BResReadOutSide { get; set; }

    /// <summary>The highest version wins; of equal ones the writable folder's, then the data database's.</summary>
    public LocalResourceStatus GetLocalResourceStatus(string path)
    {
        path = Util.NormalizePath(path);
        int packaged = GetLocalJsonResVersion(path), stored = m_data_db_from_net?.VersionOf(path) ?? 0;
        JLog.Log("GetLocalJsonResVersion(normalPath) :" + packaged);
        JLog.Log("normalPath :" + path);
        if (BResReadOutSide)
        {
            return File.Exists(Util.GetWritablePath(path)) ? READ_PERSISTENTDATA
                : stored > 0 ? READ_DATABASE_FROM_NET
                : packaged > 0 ? READ_STREAMINGASSETS : RESOURCE_NOT_FOUND;
        }
        int written = m_info_db?.VersionOf(path) ?? 0;
        if (written == 0 && stored == 0 && packaged == 0) return RESOURCE_NOT_FOUND;
        return written >= stored && written >= packaged ? READ_PERSISTENTDATA
            : stored >= packaged ? READ_DATABASE_FROM_NET : READ_STREAMINGASSETS;
    }

    /// <summary>The answer for one path, to ask once and keep: it remembers the file's path and bytes.</summary>
    public ResLoadInfo GetResLoadInfo(string path)
    {
        path = Util.NormalizePath(path);
        return new(this, path, Confirm(path, GetLocalResourceStatus(path)));
    }

    /// <summary>Bytes of a database come as they are stored, perhaps enciphered.</summary>
    public byte[]? ReadFileWithVersion(string path) => ReadFileWithVersion(path, GetLocalResourceStatus(path));

    public byte[]? ReadFileWithVersion(string path, LocalResourceStatus status)
    {
        if (BResReadOutSide) return FileHelperEx.ReadAllBytes(path);
        switch (Confirm(path, status))
        {
            case READ_PERSISTENTDATA:
                return FileHelperEx.ReadAllBytes(path);
            case READ_DATABASE_FROM_NET:
                return m_data_db_from_net?.DataOf(Util.NormalizePath(path));
            case READ_STREAMINGASSETS:
                return FileHelperEx.ReadAllBytesInStreamingAsset(path);
            default:
                JLog.Log("[KeyPath]ResService->ReadFileWithVersion: Local resource {0} not found", path);
                return null;
        }
    }

    /// <summary>For ordinary file access.</summary>
    public string? GetFilePathWithVersion(string path) => GetFilePathWithVersion(path, GetLocalResourceStatus(path));

    public string? GetFilePathWithVersion(string path, LocalResourceStatus status)
    {
        switch (Confirm(path, status))
        {
            case READ_PERSISTENTDATA:
                return Util.GetWritablePath(path);
            case READ_STREAMINGASSETS:
                return IsScript(path) ? Util.GetWritablePath(Exported(path)) : Util.GetReadOnlyPath(path);
            case READ_DATABASE_FROM_NET:
                JLog.LogWarning("[KeyPath]ResService->GetFilePathWithVersion: resource is in database, cannot load with path\tpath[{0}]", path);
                return null;
            default:
                JLog.Log("[KeyPath]ResService->GetFilePathWithVersion: Local resource {0} not found", path);
                return null;
        }
    }

    /// <summary>For opening a bundle: those of the package have a path of their own for that.</summary>
    public string? GetFilePathWithVersionForLoadFromFile(string path) =>
        GetFilePathWithVersionForLoadFromFile(path, GetLocalResourceStatus(path));

    public string? GetFilePathWithVersionForLoadFromFile(string path, LocalResourceStatus status)
    {
        switch (Confirm(path, status))
        {
            case READ_PERSISTENTDATA:
                return Util.GetReadablePathForLoadFromFile(path);
            case READ_STREAMINGASSETS:
                return IsScript(path) ? Util.GetReadablePathForLoadFromFile(Exported(path)) : Util.GetReadOnlyPathForLoadFromFile(path);
            case READ_DATABASE_FROM_NET:
                JLog.LogWarning("[KeyPath]ResService->GetFilePathWithVersionForLoadFromFile: resource is in database, cannot load with path\tpath[{0}]", path);
                return null;
            default:
                JLog.Log("[KeyPath]ResService->GetFilePathWithVersionForLoadFromFile: Local resource {0} not found", path);
                return null;
        }
    }

    /// <summary>
    /// For whoever finds that a downloaded file is damaged: its record goes, what else there is of the file counts again, and
    /// it is stale when the server has something newer.
    /// </summary>
    public void ForgetDownload(string path)
    {
        path = Util.NormalizePath(path);
        JLog.LogWarningOrError("the downloaded file {0} is missing or damaged, and counts as not downloaded", path);
        UpdateRes(path, 0, "");
    }

    /// <summary>A record counts as proof of a download until the file is needed.</summary>
    LocalResourceStatus Confirm(string path, LocalResourceStatus status)
    {
        if (status != READ_PERSISTENTDATA || BResReadOutSide || File.Exists(Util.GetWritablePath(path))) return status;
        ForgetDownload(path);
        return GetLocalResourceStatus(path);
    }

    // The package's script archives are read from where they were exported to.
    static bool IsScript(string path) => path.StartsWith("/scriptspak", StringComparison.Ordinal);
    static string Exported(string path) => path.Replace("scriptspak", "scriptspak_source");
}
