using Client.Core;
using Client.Net;

namespace Client.Res;

// Compares local file versions with the server's.
sealed partial class ResService
{
    // The server's list takes paths as they are; callers normalise them.
    public string GetRemoteResMd5(string path) => Lists[path]?.md5 ?? "";
    public int GetRemoteResSize(string path) => Lists[path]?.size ?? 0;
    public int GetRemoteResVersion(string path)
    {
        if (Lists[path] is { } listed) return VersionOf(path, listed.version, listed.md5);
        if (Lists.IsRemoteListRead) JLog.LogWarning("GetRemoteResVersion error {0} not exist in remote_res_list  resLevel:{1}", path, GetLocalLevel());
        return 0;
    }

    /// <summary>
    /// The version of a listed file. Where the list gives none, the MD5 decides: unless that content is installed, the file is new in
    /// the current release. Thread-safe.
    /// </summary>
    internal int VersionOf(string path, int listedVersion, string? md5)
    {
        if (listedVersion > 0) return listedVersion;
        path = Locations.Normalize(path);
        int installed = GetLocalResVersion(path);
        string? known = written.VersionOf(path) > 0 ? written.Md5Of(path) : packaged.Md5Of(path);
        bool isInstalled = installed > 0 && string.Equals(known, md5, StringComparison.OrdinalIgnoreCase);
        return isInstalled ? installed : Math.Max(ClientInfo.remoteResVersion, 1);
    }

    /// <summary>The files of the server's list.</summary>
    internal IEnumerable<KeyValuePair<string, DataInfo>> ListedFiles() => Lists.Files.Select(file =>
        KeyValuePair.Create(file, new DataInfo { version = GetRemoteResVersion(file), md5 = GetRemoteResMd5(file), size = GetRemoteResSize(file) }));

    /// <summary>The recorded MD5 of a downloaded file; null if it has no record.</summary>
    public string? GetDownloadedMd5(string path) => written.Md5Of(Locations.Normalize(path)) is { Length: > 0 } md5 ? md5 : null;

    public int GetLocalJsonResVersion(string path) => packaged.VersionOf(path);

    /// <summary>
    /// The first version found, not necessarily the highest: a download takes precedence over a newer copy in the data database.
    /// </summary>
    public int GetLocalResVersion(string path)
    {
        path = Locations.Normalize(path);
        foreach (var place in places)
            if (place.VersionOf(path) is > 0 and var version) return version;
        return 0;
    }

    /// <summary>Whether the server has a newer version. False for files that it does not list.</summary>
    public bool CheckIsNeedUpdate(string file) => CheckIsNeedUpdate(file, GetRemoteResVersion(Locations.Normalize(file)));

    public bool CheckIsNeedUpdate(string file, int remoteVersion)
    {
        if (remoteVersion != 0) return GetLocalResVersion(file) < remoteVersion;
        JLog.Log("[KeyPath]CheckIsNeedUpdate remote version not exist   {0} ", file);
        return false;
    }

    /// <summary>
    /// Whether a file is stale, or has the listed version but a different MD5, which the server has since corrected. Thread-safe.
    /// </summary>
    internal bool NeedsDownload(string file, DataInfo listed)
    {
        if (CheckIsNeedUpdate(file, listed.version)) return true;
        string path = Locations.Normalize(file);
        bool isComparable = listed.version > 0 && written.VersionOf(path) == listed.version
            && !string.IsNullOrEmpty(listed.md5) && FileInstaller.NeedsDigest(this, path);
        return isComparable && !written.Md5Of(path).Equals(listed.md5, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Adds the normalised paths of the stale files to the output list, and returns their total size in bytes.</summary>
    public int BatchEnsureFileList(IReadOnlyCollection<string> filelist, List<string> output_filelist)
    {
        JLog.Log("[KeyPath] BatchEnsureFileList input_filelist_count[{0}]", filelist.Count);
        long size = 0;
        foreach (string file in filelist)
        {
            string path = Locations.Normalize(file);
            if (!CheckIsNeedUpdate(path)) continue;
            output_filelist.Add(path);
            size += GetRemoteResSize(path);
        }
        JLog.Log("[KeyPath] BatchEnsureFileList output_filelist_count[{0}]  download_size[{1}]", output_filelist.Count, size);
        return (int)Math.Min(size, int.MaxValue);
    }
}
