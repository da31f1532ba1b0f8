using Client.Core;
using Client.Net;

namespace Client.Res;

// Keeps the stored version consistent with the files. The server lists only files newer than the stored version, so after a
// download is lost, the version and level are reset to the package's. The next update then compares all files and fetches the
// missing ones. "versions/README.md" explains the numbers of Installed.
sealed partial class ResService
{
    /// <summary>
    /// Call before an update: verifies the script archives, and the server's lists while the package lacks files, and makes the update
    /// fetch every file found corrupt. The records of those files go last, so a repair that is cut short starts over at the next call.
    /// </summary>
    internal void PrepareRepair()
    {
        string[] damagedLists = [.. ServerLists.Paths.Where(IsDamagedList)];
        if (damagedLists.Length > 0 && Installed.ReturnTo(Installed.Origin)) Discard(damagedLists); // the package's are then in use

        foreach (string path in written.FilesAfter(0).Where(IsDamagedScriptArchive)) ForgetDownload(path);
        string[] forgotten = written.ForgottenFiles;
        // The server's lists stay in use, and may be older than the package.
        if (forgotten.Length == 0 || !Installed.ReturnTo(Math.Min(Installed.Local, Installed.Origin))) return;
        foreach (string path in forgotten) written.RemoveRecord(path);
    }

    /// <summary>Deletes all downloads of later versions. False when that fails; the next start then tries again.</summary>
    internal bool RollBack(int remoteVersion)
    {
        JLog.Log("[keypath] the server is back at version {0}: later downloads are discarded", remoteVersion);
        if (!Installed.ReturnTo(Installed.Origin)) return false;
        if (Discard([.. written.FilesAfter(remoteVersion), .. ServerLists.Paths])) Installed.Target = remoteVersion;
        return !Installed.IsAheadOf(remoteVersion);
    }

    /// <summary>
    /// Call when another program has been installed: deletes the downloads that its package replaces. Most files of the writable folder
    /// are read without comparing versions, so old ones would hide the package's for ever.
    /// </summary>
    internal void DiscardReplacedDownloads(int packageVersion, int packageLevel)
    {
        JLog.Log("[keypath] the package has version {0}: older downloads are discarded", packageVersion);
        bool isFull = packageLevel == ClientInfo.FullLevel;
        // A package that is not full still needs the downloads of what it lacks.
        var replaced = written.FilesUpTo(packageVersion)
            .Where(path => isFull || packaged.VersionOf(path) > 0 || path.EndsWith(".pak", StringComparison.Ordinal));
        // The player reads copies of packaged videos.
        var copied = packaged.Paths.Where(path => IsVideo(path) && written.VersionOf(path) == 0);
        Discard([.. replaced, .. copied, .. ServerLists.Paths.Where(list => written.VersionOf(list) <= packageVersion)]);
    }

    /// <summary>Only a package that lacks files needs them. Those that came with archives have no record, or that of an earlier release.</summary>
    bool IsDamagedList(string path) => !ClientInfo.IsFullPackage && written.VersionOf(path) == Installed.Target && IsDamaged(path);

    bool IsDamagedScriptArchive(string path) => path.EndsWith(".pak", StringComparison.Ordinal) && IsDamaged(path);

    bool IsDamaged(string path) => written.VersionOf(path) > 0
        && !(written.Holds(path) && Digests.Md5file(written.FileOf(path)).Equals(written.Md5Of(path), StringComparison.OrdinalIgnoreCase));

    bool Discard(IEnumerable<string> paths)
    {
        CloseDataNetDB(); // it may be one of them
        bool areDiscarded = true;
        foreach (string path in paths) areDiscarded &= Discard(path);
        OpenDataNetDB();
        return areDiscarded;
    }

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
        string file = WritableFolder.DestinationOf(path);
        yield return file;
        yield return WWWDownloader2.SideFileOf(file);
        if (Path.GetFileName(file) == LogicModule.DownloadedName) yield return Path.Combine(Path.GetDirectoryName(file)!, LogicModule.StagedName);
        if (IsVideo(path)) yield return Path.ChangeExtension(file, ".mp4");
    }

    static bool IsVideo(string path) => path.Contains("/videos/", StringComparison.Ordinal);
}
