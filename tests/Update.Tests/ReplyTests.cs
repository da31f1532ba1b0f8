/*
 * Feeds malformed input to two readers: MobileJsonTable, which parses a server's reply, and
 * ZipLoader, which queues unzip requests and answers through callbacks while Update is polled.
 */
using Client.Net;
using Client.Update;
using EbonEngine;

namespace Update.Tests;

/// <summary>Malformed input from servers and scripts.</summary>
public sealed class ReplyTests
{
    [Fact]
    public void Numbers_may_be_strings_and_null_counts_as_missing()
    {
        var table = MobileJsonTable.Parse("""
            { "status": null, "zip_mode": "1", "remote_file_md5": null, "remain_file_size": null,
              "diff_file_list": { "list": {"/a": {"size": "5"}}, "file_type": "1" } }
            """);
        Assert.Equal((0, "", 0), (table.status, table.remote_file_md5, table.remain_file_size));
        // The list itself has no size field, so the 5 comes from its only entry, "/a".
        Assert.Equal((FileType.ZipFile, FileType.ZipFile, 5), (table.zip_mode, table.diff_file_list!.file_type, table.diff_file_list.size));
    }

    [Fact]
    public void An_archive_without_a_name_is_answered_and_holds_up_no_other_request()
    {
        using var stage = new Stage { ErrorsFail = false };
        var loader = new ZipLoader();
        var results = new List<ZipLoader.UnzipResult>();
        // The three requests are an array holding a null name, no array at all, and an empty
        // array. Only the first is an error.
        foreach (string[]? names in (string[]?[])[[null!], null, []]) loader.UnzipFile(names!, results.Add);
        // Callbacks are waited for by calling Update repeatedly. If a request got stuck, the wait
        // would end after a minute and the comparison would show the missing results.
        SpinWait.SpinUntil(() => { loader.Update(); return results.Count == 3; }, TimeSpan.FromMinutes(1));
        Assert.Equal([ZipLoader.UnzipResult.UnzipError, ZipLoader.UnzipResult.Success, ZipLoader.UnzipResult.Success], results);
    }
}
