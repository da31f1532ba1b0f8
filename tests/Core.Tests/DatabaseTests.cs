/*
 * Exercises the SQLite wrapper on real files in a temporary installation: how values are bound and
 * read back, and what opening does with a file that is damaged, locked, empty or in write-ahead
 * mode. Tests open by the relative Name, while Path gives the full path for looking at the file
 * and its side files. A test closes its connection before it changes the file or checks what is
 * left on disk.
 */
using Client.Core;
using SQLitePCL;

namespace Core.Tests;

public sealed class DatabaseTests : IDisposable
{
    const string Name = "pack/rawpack/res.jwdb";
    readonly Installation client = new();
    /// <summary>
    /// Within this class the name hides System.IO.Path.
    /// </summary>
    string Path => client.Writable + "/" + Name;
    public void Dispose() => client.Dispose();

    [Fact]
    public void Values_come_back_by_column_as_they_were_bound()
    {
        Assert.True(SQLTools.OpenOrCreateDB(out var db, Name, false));
        // The quote and the SQL in the path would break the statement if values were pasted into
        // its text instead of bound.
        Assert.True(SQLTools.UpdatefileDataInfo(db, "/界'; DROP TABLE client_info;", 3, "ff", [1, 0, 2]));
        Assert.True(SQLTools.UpdatefileDataInfo(db, "empty", 4, "", []));
        SQLTools.ExecuteQuery(db, "REPLACE INTO client_info VALUES(?,?)", "wide", null);
        // 4294967297 is 2^32 + 1. Integers are read back as 32 bits, so the query below sees 1.
        SQLTools.ExecuteQuery(db, "UPDATE client_info SET info_value = 4294967297 WHERE info_type = ?", "wide");

        var table = SQLTools.ExecuteQuery(db, "SELECT *, 1.5 AS half, NULL AS data_len FROM update_file_info WHERE path LIKE ?", "/%")!;
        var row = Assert.Single(table.Rows);
        Assert.Equal(["path", "md5", "version", "data", "data_len", "half", "data_len"], table.Columns);
        Assert.Equal(("/界'; DROP TABLE client_info;", 3, 1.5), (row["path"], row["version"], row["half"]));
        Assert.Equal([1, 0, 2], (byte[])row["data"]!);
        Assert.Null(row["data_len"]); // the later column of that name
        Assert.Null(row["missing"]);
        Assert.Equal(1, SQLTools.ExecuteQuery(db, "SELECT info_value FROM client_info")![0]["info_value"]);
        // An empty blob comes back as an empty array, which callers can tell from null.
        Assert.Equal([], (byte[])SQLTools.ExecuteQuery(db, "SELECT data FROM update_file_info WHERE path='empty'")![0]["data"]!);

        // Without matching rows there is still a table with its column names; null is kept for a
        // query that could not run.
        Assert.Equal(["path"], SQLTools.ExecuteQuery(db, "SELECT path FROM update_file_info WHERE version = 9")!.Columns);
        Assert.Null(SQLTools.ExecuteQuery(db, "SELECT 1 FROM nowhere"));
        Assert.Equal("no such table: nowhere", client.LogLines[^1]);
        Assert.Null(SQLTools.ExecuteQuery(db, ""));
        Assert.Null(SQLTools.ExecuteQuery(null, "SELECT 1"));
        SQLTools.RetDBTable(db!);
        // RetDBTable empties the table but leaves it in place, or this query would return null.
        Assert.Empty(SQLTools.ExecuteQuery(db, "SELECT * FROM update_file_info")!.Rows);
        SQLTools.CloseDB(db);
    }

    [Fact]
    public void A_reused_statement_does_not_keep_its_previous_parameters()
    {
        Assert.True(SQLTools.OpenOrCreateDB(out var db, Name, false));
        // The statement is reused for all three calls, so the null must replace "first". It is
        // wrapped in brackets to pass one null parameter rather than a null array.
        using (var echo = new PreparedQuery(db!, "SELECT ?"))
            Assert.Equal(("first", null, "last"), (echo.First("first"), echo.First([null]), echo.First("last")));
        SQLTools.CloseDB(db);
    }

    [Fact]
    public void A_damaged_database_is_set_aside_with_its_side_files_only_when_the_caller_allows_it()
    {
        Installation.Put(client.Writable, Name, "no database");
        // SQLite takes a journal that begins with a zero byte for a finished one, so it neither
        // plays it back nor deletes it during the attempts to open.
        Installation.Put(client.Writable, Name + "-journal", "\0its journal");
        Installation.Put(client.Writable, Name + ".broken", "an older one");
        Assert.False(SQLTools.OpenDB(out var db, Path));
        Assert.False(SQLTools.OpenOrCreateDB(out db, Name, false));
        Assert.Null(db);
        Assert.Equal("no database", File.ReadAllText(Path));

        Assert.True(SQLTools.OpenOrCreateDB(out db, Name, true));
        Assert.True(SQLTools.DBQuickCheck(db));
        SQLTools.CloseDB(db);
        // The file replaces the older broken one.
        Assert.Equal("no database", File.ReadAllText(Path + ".broken"));
        Assert.Equal("\0its journal", File.ReadAllText(Path + ".broken-journal"));
        // The journal has to move along with its database: left here, it would lie beside the new
        // database, to which it does not belong.
        Assert.False(File.Exists(Path + "-journal"));
    }

    [Fact]
    public void A_locked_database_is_waited_for_and_never_treated_as_corrupt()
    {
        Assert.True(SQLTools.OpenOrCreateDB(out var db, Name, false));
        SQLTools.CloseDB(db);
        raw.sqlite3_open(Path, out var other);
        // A second connection holds the lock, so the file is sound but cannot be read for now.
        raw.sqlite3_exec(other, "BEGIN EXCLUSIVE");
        SQLTools.busyTimeoutMilliseconds = 50;
        // Giving up after 50 milliseconds must end in a plain failure, even though the caller
        // allows the file to be set aside.
        Assert.False(SQLTools.OpenOrCreateDB(out db, Name, allowDeleteDB: true));

        SQLTools.busyTimeoutMilliseconds = 60_000;
        bool isOpen = false;
        var opening = new Thread(() => isOpen = SQLTools.OpenOrCreateDB(out db, Name, allowDeleteDB: true));
        opening.Start();
        // Join returning false shows that the other thread is still waiting; the commit below is
        // what lets it go on.
        Assert.False(opening.Join(100));
        raw.sqlite3_exec(other, "COMMIT");
        raw.sqlite3_close(other);
        opening.Join();
        // The timeout is static, so it is put back for the other tests.
        SQLTools.busyTimeoutMilliseconds = 5_000;
        Assert.True(isOpen);
        SQLTools.CloseDB(db);
        Assert.False(File.Exists(Path + ".broken"));
    }

    [Theory]
    [InlineData(18)] // the write version: an unknown one makes the file read-only
    [InlineData(47)] // the schema format
    public void A_database_whose_header_names_an_unknown_version_is_damaged(int offset)
    {
        // The database is created properly first, so that the single changed byte is the only
        // thing wrong with it.
        Assert.True(SQLTools.OpenOrCreateDB(out var db, Name, false));
        SQLTools.CloseDB(db);
        byte[] bytes = File.ReadAllBytes(Path);
        bytes[offset] = 9;
        File.WriteAllBytes(Path, bytes);
        Assert.True(SQLTools.OpenOrCreateDB(out db, Name, allowDeleteDB: true));
        // Opening alone would not reveal a read-only file, so a write has to succeed as well.
        Assert.True(SQLTools.UpdatefileDataInfo(db, "/a", 1, "", []));
        SQLTools.CloseDB(db);
        Assert.True(File.Exists(Path + ".broken"));
    }

    [Fact]
    public void An_interrupted_database_creation_is_completed_at_the_next_open()
    {
        // An empty file stands for a creation that stopped before anything was written. It must
        // gain its tables without permission to set files aside.
        Installation.Put(client.Writable, Name, "");
        Assert.True(SQLTools.OpenOrCreateDB(out var db, Name, false));
        Assert.Empty(SQLTools.ExecuteQuery(db, "SELECT * FROM client_info")!.Rows);
        SQLTools.CloseDB(db);
    }

    [Fact]
    public void Turning_off_synchronous_writes_also_enables_write_ahead_logging()
    {
        SQLTools.OpenOrCreateDB(out var db, Name, false);
        SQLTools.SetDBSyncModeOff(db);
        SQLTools.SetDBSyncModeOff(null);
        // SQLite reports 0 for OFF. The call with null above must simply do nothing.
        Assert.Equal(0, SQLTools.ExecuteQuery(db, "PRAGMA synchronous")![0]["synchronous"]);
        Assert.Equal("wal", SQLTools.ExecuteQuery(db, "PRAGMA journal_mode")![0]["journal_mode"]);
        SQLTools.CloseDB(db);
    }

    [Fact]
    public void A_database_with_write_ahead_logging_opens_without_room_for_its_shared_memory()
    {
        SQLTools.OpenOrCreateDB(out var db, Name, false);
        SQLTools.SetDBSyncModeOff(db);
        // Write-ahead mode is stored in the database file and outlasts the connection. Closing the
        // last connection removes the -shm file, which frees its name for the link.
        SQLTools.CloseDB(db);
        File.CreateSymbolicLink(Path + "-shm", "nowhere/file"); // so that it cannot be created, as on a full disk
        Assert.True(SQLTools.OpenOrCreateDB(out db, Name, false));
        Assert.Empty(SQLTools.ExecuteQuery(db, "SELECT * FROM client_info")!.Rows);
        SQLTools.CloseDB(db);
    }
}
