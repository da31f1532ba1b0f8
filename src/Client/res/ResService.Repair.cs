using Client.Core;
using Client.Net;

namespace Client.Res;

// Keeps the stored version consistent with the files. The server lists only files newer than the stored version, so after a
// download is lost, that version is reset to the package's. The next update then compares all files and fetches the missing
// ones.
sealed partial class ResService
{
    /// <summary>Call before an update: verifies the script archives, and makes the update fetch every file found corrupt.</summary>
    internal void PrepareRepair()
    {
        foreach (string path in written.PathsWithVersion(1, int.MaxValue).Where(IsDamagedScriptArchive)) ForgetDownload(path);
        string[] forgotten = written.PathsWithVersion(0, 0);
        if (forgotten.Length == 0 || !Installed.ReturnToOrigin()) return;
        foreach (string path in forgotten) written.RemoveRecord(path);
    }

    /// <summary>Deletes all downloads of later versions. False when that fails; the next start then tries again.</summary>
    internal bool RollBack(int remoteVersion)
    {
        JLog.Log("[keypath] the server is back at version {0}: later downloads are discarded", remoteVersion);
        if (!Installed.ReturnToOrigin()) return false;
        CloseDataNetDB();
        bool areDiscarded = written.PathsWithVersion(remoteVersion + 1, int.MaxValue).All(Discard);
        OpenDataNetDB();
        if (areDiscarded) Installed.Target = remoteVersion;
        return !Installed.IsAheadOf(remoteVersion);
    }

    bool IsDamagedScriptArchive(string path) => path.EndsWith(".pak", StringComparison.Ordinal) && written.VersionOf(path) > 0
        && !(written.Holds(path) && Digests.Md5file(written.FileOf(path)).Equals(written.Md5Of(path), StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// Deletes the file as well as its record, because loose files in the writable folder are read without checking the record.
    /// </summary>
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

    /// <summary>Every path where a download may be: its destination, or where its first use has moved it.</summary>
    IEnumerable<string> FilesOf(string path)
    {
        string file = path.EndsWith("jwdb", StringComparison.Ordinal) ? DataDatabase.FilePath : written.FileOf(path);
        yield return file;
        yield return WWWDownloader2.SideFileOf(file);
        if (Path.GetFileName(file) == LogicModule.DownloadedName) yield return Path.Combine(Path.GetDirectoryName(file)!, LogicModule.StagedName);
        if (path.Contains("/videos/", StringComparison.Ordinal)) yield return Path.ChangeExtension(file, ".mp4");
    }
}
