/*
 * Checks where the resource service finds a file and which version it takes for the local one.
 * `Install` gives one file different content in the package, the data database and the writable
 * folder, so the text that `Read` returns reveals its origin. The lists in the package are plain
 * JSON that the tests write themselves, and the service sees a change only after `Reset` or the
 * matching reload. The service is a single shared instance, so each test starts by resetting or
 * reloading what it depends on.
 */
using System.Text;
using Client.Core;
using Client.Res;
using Client.Toolbox;
using static Client.Res.LocalResourceStatus;

namespace Res.Tests;

public sealed class ResServiceTests : IDisposable
{
    readonly Installation client = new();
    readonly ResService service = ResService.Instance;

    public void Dispose()
    {
        // The service outlives the test, so the developer switch that one test turns on would
        // otherwise affect the next.
        service.BResReadOutSide = false;
        client.Dispose();
    }

    /// <summary>Versions of one file in the package, in the data database, in the writable folder's records and on the server; 0 for none.</summary>
    void Install(string path, int packaged, int stored = 0, int written = 0, int offered = 0)
    {
        Installation.Put(client.Package, path[1..], "packaged");
        // In this raw string only doubled braces insert a value, while single ones belong to the
        // JSON; the space before the last brace keeps two closing ones from being read as the end
        // of an insertion.
        Installation.Put(client.Package, "pack/rawpack/local_res.json", $$"""{"{{path}}": {"size": 8, "md5": "", "version": {{packaged}} } }""");
        Installation.Put(client.Package, "version/remote/android_remote_file.json", $$"""{"{{path}}": {"size": 8, "md5": "", "version": {{offered}} } }""");
        // The database is opened by a name relative to the data folder, so that folder is cut off
        // the full path.
        string name = DataDatabase.FilePath[Util.m_persistent_data_path.Length..];
        Assert.True(SQLTools.OpenOrCreateDB(out var db, name, false));
        Assert.True(SQLTools.UpdatefileDataInfo(db, path, stored, "", "stored"u8.ToArray()));
        SQLTools.CloseDB(db);
        service.Reset();
        service.ReloadRemoteVersionJson();
        // The service itself stores this copy, so the file and its record agree.
        if (written > 0) Assert.True(service.UpdateResData(path, written, "", "written"u8.ToArray()));
    }

    /// <summary>
    /// A resource that is not found reads as an empty text, which the table below expects for it.
    /// </summary>
    string Read(string path) => Encoding.UTF8.GetString(service.ReadFileWithVersion(path) ?? []);

    [Theory]
    [InlineData(0, 5, 5, READ_PERSISTENTDATA, "written")]
    [InlineData(5, 5, 0, READ_DATABASE_FROM_NET, "stored")]
    [InlineData(5, 4, 3, READ_STREAMINGASSETS, "packaged")]
    [InlineData(0, 0, 0, RESOURCE_NOT_FOUND, "")]
    public void A_resource_is_read_from_the_location_with_its_highest_version(int packaged, int stored, int written, LocalResourceStatus place, string content)
    {
        Install("/a.txt", packaged, stored, written);
        Assert.Equal(place, service.GetLocalResourceStatus("a.txt"));
        Assert.Equal(content, Read("/a.txt"));
        var info = service.GetResLoadInfo("//a.txt");
        // Only these two places hold a separate file with a path; content from the database has to
        // be fetched as data.
        Assert.Equal(place is READ_PERSISTENTDATA or READ_STREAMINGASSETS, info.CanLoadWithPath());
        Assert.Equal(info.CanLoadWithPath() ? content : null, info.GetPathForRead() is { } file ? File.ReadAllText(file) : null);
        // Repeated calls must return the same array and not read the content again.
        Assert.Same(info.GetData(), info.GetData());
    }

    [Fact]
    public void For_developers_a_loose_file_comes_first_whatever_its_version()
    {
        Install("/a.txt", packaged: 5, stored: 4);
        service.BResReadOutSide = true;
        // With the switch on, the database's version 4 is taken although the package has 5.
        Assert.Equal(READ_DATABASE_FROM_NET, service.GetLocalResourceStatus("/a.txt"));
        // The loose file is put there without any record, so only its existence can bring it
        // forward.
        Installation.Put(client.Writable, "a.txt", "loose");
        Assert.Equal((READ_PERSISTENTDATA, "loose"), (service.GetLocalResourceStatus("/a.txt"), Read("/a.txt")));
    }

    [Fact]
    public void A_download_whose_file_is_missing_loses_its_record_on_first_use()
    {
        Install("/a.txt", packaged: 1, written: 3, offered: 3);
        Assert.False(service.CheckIsNeedUpdate("/a.txt"));
        File.Delete(Util.GetWritablePath("/a.txt"));
        // This read has to come before the checks below: it finds the file missing, drops the
        // record of version 3 and falls back to the package. Local version 1 is then below the
        // offered 3.
        Assert.Equal("packaged", Read("/a.txt"));
        Assert.Equal(READ_STREAMINGASSETS, service.GetLocalResourceStatus("/a.txt"));
        Assert.True(service.CheckIsNeedUpdate("/a.txt"));
    }

    [Fact]
    public void A_download_that_temporarily_cannot_be_opened_keeps_its_record()
    {
        Install("/a.ebon3d", packaged: 1, written: 3);
        // An exclusive handle makes opening fail although the file exists, so the record must
        // stay. Once the handle is closed, the same call removes the record and the packaged
        // version 1 counts again.
        using (new FileStream(Util.GetWritablePath("/a.ebon3d"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            service.ForgetDownload("/a.ebon3d");
        Assert.Equal(3, service.GetLocalResVersion("/a.ebon3d"));
        service.ForgetDownload("/a.ebon3d");
        Assert.Equal(1, service.GetLocalResVersion("/a.ebon3d"));
    }

    [Theory]
    [InlineData(1, 7, 3, 5, true)] // a download takes precedence over newer copies elsewhere
    [InlineData(1, 7, 0, 5, false)]
    [InlineData(4, 0, 0, 5, true)]
    [InlineData(5, 0, 0, 5, false)]
    [InlineData(1, 0, 0, 0, false)] // not offered
    public void A_file_is_stale_when_the_servers_version_is_above_the_local_one(int packaged, int stored, int written, int offered, bool isStale)
    {
        Install("/a.txt", packaged, stored, written, offered);
        Assert.Equal(isStale, service.CheckIsNeedUpdate("a.txt"));
        var stale = new List<string>();
        // The result is the total size of the stale files, here 8 bytes for the one entry. The
        // unknown /other adds nothing, and names enter the list with their leading slash.
        Assert.Equal(isStale ? 8 : 0, service.BatchEnsureFileList(["/other", "a.txt"], stale));
        Assert.Equal(isStale ? ["/a.txt"] : [], stale);

        ClientInfo.IsFullPackage = true;
        service.ClearList();
        // In a package marked full nothing counts as stale, not even a file whose local version is
        // lower.
        Assert.False(service.CheckIsNeedUpdate("a.txt"));
    }

    /// <summary>
    /// The copy in capitals has the right length but other content, so comparing sizes alone would
    /// not do.
    /// </summary>
    [Theory]
    [InlineData("packaged", true), InlineData("PACKAGED", false), InlineData("longer than packaged", false), InlineData(null, false)]
    public void Packaged_script_archives_are_read_from_their_exported_copies_if_these_match(string? copy, bool isRead)
    {
        Install("/scriptspak/x.pak", packaged: 1);
        if (copy is not null) Installation.Put(client.Writable, "scriptspak_source/x.pak", copy);
        string expected = isRead ? client.Writable + "/scriptspak_source/x.pak" : client.Package + "/scriptspak/x.pak";
        Assert.Equal(expected, service.GetFilePathWithVersion("/scriptspak/x.pak"));
    }

    /// <summary>
    /// Without a download, or with one of version 4, the packaged version 5 replaces the copy; a
    /// download of version 7 is newer and keeps it.
    /// </summary>
    [Theory]
    [InlineData(0, false), InlineData(4, false), InlineData(7, true)]
    public void A_new_program_replaces_the_playable_copies_of_its_videos_except_newer_downloads(int downloaded, bool stays)
    {
        Install("/assetbundle/android/videos/a.ebon3d", packaged: 5, written: downloaded);
        string copy = Installation.Put(client.Writable, "assetbundle/android/videos/a.mp4", "of the old program, or downloaded");
        service.DiscardReplacedDownloads(packageVersion: 5, packageLevel: 40);
        Assert.Equal(stays, File.Exists(copy));
    }

    [Theory]
    [InlineData("no list"), InlineData("[1"), InlineData("""{"/a.txt": null}"""), InlineData("")]
    public void A_damaged_list_counts_as_an_empty_one(string list)
    {
        Installation.Put(client.Package, "version/remote/android_remote_file.json", """{"/a.txt": {"size": 8, "md5": "", "version": 2} }""");
        Installation.Put(client.Package, "version/remote/android_remain_file.json", """["/a.txt"]""");
        service.ReloadRemoteVersionJson();
        service.ReloadRemainFileJson();
        // The intact lists are read first, so the zeros below can come only from the damaged ones
        // and not from a service that has loaded nothing yet.
        Assert.Equal((2, 1), (service.GetRemoteResVersion("/a.txt"), service.remainFileList.Length));
        foreach (string name in (string[])["pack/rawpack/local_res.json", "version/remote/android_remote_file.json", "version/remote/android_remain_file.json"])
            Installation.Put(client.Package, name, list);
        service.Reset();
        service.ReloadRemoteVersionJson();
        service.ReloadRemainFileJson();
        Assert.Equal((0, 0, ""), (service.GetLocalJsonResVersion("/a.txt"), service.GetRemoteResVersion("/a.txt"), service.GetRemoteResMd5("/a.txt")));
        Assert.Empty(service.remainFileList);
    }

    [Fact]
    public void Installation_settings_persist_across_runs()
    {
        // The line break after the number must not prevent it from being read.
        Installation.Put(client.Package, "version/version.txt", "12\n");
        service.Reset();
        Assert.Equal((12, 0, true), (ClientInfo.localResVersion, ClientInfo.ResLevel, service.CheckFirstEnterGame()));
        ClientInfo.localResVersion = 15;
        ClientInfo.ResLevel = 7;
        service.SetFirstEnterGameFlag(false);
        service.SetTempVersion(20);
        // The same value is set twice, but the log may show it only once, as the last assertion
        // checks.
        service.SetTempVersion(20);
        service.SetInstallNumber(3);
        // A negative number is ignored, so 3 is still there after the reset, which makes the
        // service read its settings again as in a new run.
        service.SetInstallNumber(-1);
        service.Reset();
        Assert.Equal((15, 7, 20, 3), (ClientInfo.localResVersion, ClientInfo.ResLevel, service.GetTempVersion(), service.getInstallNumber()));
        Assert.False(service.CheckFirstEnterGame());
        Assert.Single(client.LogLines, line => line == "[KeyPath] set tmp_version with 20");
    }
}
