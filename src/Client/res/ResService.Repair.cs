using Client.Core;
using Client.Net;

namespace Client.Res;

// Keeps the stored version true of the files. The server lists only what is newer than the stored version, so when a download
// is lost that version goes back to the package's; the next update then compares all files and fetches those that are missing.
sealed partial class ResService
{
    /// <summary>Before an update: finds damaged script archives, and makes the update fetch whatever has been found damaged.</summary>
    internal void PrepareRepair()
    {
        foreach (string path in written.PathsWithVersion(1, int.MaxValue).Where(IsDamagedScriptArchive)) ForgetDownload(path);
        string[] forgotten = written.PathsWithVersion(0, 0);
        if (forgotten.Length == 0 || !ReturnToOriginVersion()) return;
        foreach (string path in forgotten) written.RemoveRecord(path);
    }

    /// <summary>Whether an update to a later version has begun here, which the server has taken back since.</summary>
    internal bool IsAheadOf(int remoteVersion) => Math.Max(GetGlobalVersion(), TargetVersion) > Math.Max(remoteVersion, GetOriginVersion());

    /// <summary>Deletes all downloads of later versions. False when that fails; the next start then tries again.</summary>
    internal bool RollBack(int remoteVersion)
    {
        JLog.Log("[keypath] the server is back at version {0}: later downloads are discarded", remoteVersion);
        if (!ReturnToOriginVersion()) return false;
        CloseDataNetDB();
        bool areDiscarded = written.PathsWithVersion(remoteVersion + 1, int.MaxValue).All(Discard);
        OpenDataNetDB();
        if (areDiscarded) TargetVersion = remoteVersion;
        return !IsAheadOf(remoteVersion);
    }

    bool IsDamagedScriptArchive(string path) => path.EndsWith(".pak", StringComparison.Ordinal) && written.VersionOf(path) > 0
        && !(written.Holds(path) && Digests.Md5file(written.FileOf(path)).Equals(written.Md5Of(path), StringComparison.OrdinalIgnoreCase));

    bool ReturnToOriginVersion()
    {
        int origin = GetOriginVersion();
        TargetVersion = Math.Max(GetGlobalVersion(), TargetVersion);
        SetTempVersion(-1);
        SetGlobalVersion(origin);
        return GetGlobalVersion() == origin;
    }

    /// <summary>The file goes too: loose files of the writable folder are read without a look at their record.</summary>
    bool Discard(string path)
    {
        try
        {
            foreach (string found in FilesOf(path).Where(File.Exists)) File.Delete(found);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            JLog.LogError("the download {0} cannot be deleted: {1}", path, e.Message);
            return false;
        }
        return written.RemoveRecord(path);
    }

    /// <summary>Everywhere that a download may lie: at its destination, or where its first use has moved it.</summary>
    IEnumerable<string> FilesOf(string path)
    {
        string file = path.EndsWith("jwdb", StringComparison.Ordinal) ? DataDatabase.FilePath : written.FileOf(path);
        yield return file;
        yield return WWWDownloader2.SideFileOf(file);
        if (Path.GetFileName(file) == LogicModule.DownloadedName) yield return Path.Combine(Path.GetDirectoryName(file)!, LogicModule.StagedName);
        if (path.Contains("/videos/", StringComparison.Ordinal)) yield return Path.ChangeExtension(file, ".mp4");
    }
}
