/*
 * Tests how CookieManager keeps the Lua table Cookies in .cfg files. A typical test fills the
 * table by script, saves it, calls Restart to empty the store, loads the file with CreateCookie
 * and examines the result with Get. WriteSingleCookie and WriteAllCookie start a save at once,
 * while WriteAutoCookie queues one until a later Update, a load of the same file or OnDestroy.
 * Workers write the files, so a test calls CookieSaves.WaitForAll before it looks at them, and
 * steps the stage before it reads the workers' log lines.
 */
using Client.Core;
using Client.Script;
using Scripting;

namespace Core.Tests;

public sealed class SavedSettingsTests : IDisposable
{
    readonly Installation client = new();
    /// <summary>
    /// Field initialisers run in textual order, so the Installation exists before the Lua manager
    /// is used.
    /// </summary>
    readonly LuaState lua = LuaScriptMgr.Instance.lua;
    readonly CookieManager store;

    public SavedSettingsTests()
    {
        // An error in a test's script fails that test instead of passing unnoticed.
        lua.OnError = error => Assert.Fail(error);
        // The manager is a singleton; dropping an existing one makes Instance create one for this
        // Lua state.
        CookieManager.DestroyInstance();
        store = CookieManager.Instance;
    }

    public void Dispose()
    {
        CookieManager.DestroyInstance();
        LuaScriptMgr.Instance.Destroy();
        client.Dispose();
    }

    /// <summary>
    /// Gives the first result only. Lua numbers arrive as doubles, which is why tests compare with
    /// 1.0 and not 1.
    /// </summary>
    object? Get(string expression) => lua.DoString("return " + expression)![0];
    string Folder => client.Writable + "/cookies";

    /// <summary>Simulates a new run: empties the store and loads the files.</summary>
    void Restart(params string[] names)
    {
        // A save still running would otherwise be missed by the loads below.
        CookieSaves.WaitForAll();
        CookieManager.DestroyInstance();
        // The store field still refers to the destroyed manager, so tests go through
        // CookieManager.Instance after a restart.
        foreach (string name in names) CookieManager.Instance.CreateCookie(name, null);
    }

    [Fact]
    public void Every_supported_value_is_restored_in_the_next_run()
    {
        // Assigning a function to a stored table is refused, so rawset goes round that check to
        // put one in. The save has to leave out this entry and keep its neighbours.
        lua.DoString("""
            Cookies.common = { [1] = 1/3, [-2.5] = true, [-3] = false, name = 'a"b\\c\nd\re\0f\255界', deep = { deeper = { x = 1e300 } } }
            Cookies.common.huge, Cookies.common.least, Cookies.common.none = 1/0, -1/0, 0/0
            Cookies.common.long = 1234567890123456
            Cookies.common.deep.skipped = 1
            rawset(Cookies.common.deep, "skipped", print)
            """);
        // The name's case is ignored: "Common" stands for Cookies.common and common.cfg. Without a
        // table path, the file's name also names the table.
        store.WriteSingleCookie("Common", null, null);
        Restart("COMMON");
        Assert.Equal(true, Get("""Cookies.common.name == 'a"b\\c\nd\re\0f\255界' and Cookies.common[-2.5] and Cookies.common.deep.deeper.x == 1e300"""));
        Assert.Equal(true, Get("Cookies.common[-3] == false and Cookies.common.least == -1/0"));
        // Numbers are written with 15 significant digits, so 1/3 loses its tail, and the 16 digits
        // of 1234567890123456 are rounded to end in 460.
        Assert.Equal(0.333333333333333, Get("Cookies.common[1]"));
        Assert.Equal(1234567890123460.0, Get("Cookies.common.long"));
        // NaN is the one value that differs from itself, so the inequality proves that 0/0 was
        // restored.
        Assert.Equal(true, Get("Cookies.common.huge == 1/0 and Cookies.common.none ~= Cookies.common.none and Cookies.common.deep.skipped == nil"));
        Assert.Equal([Folder + "/common.cfg"], Directory.GetFiles(Folder));
    }

    [Fact]
    public void The_file_body_has_the_length_of_its_text_and_holds_Lua_source()
    {
        lua.DoString("Cookies.a = { b = { [1] = true } }");
        store.WriteSingleCookie("f", "a.b", null);
        Restart();
        const string Text = """
            Cookies = Cookies or {}
            Cookies["a"] = Cookies["a"] or {}
            Cookies["a"]["b"] = Cookies["a"]["b"] or {}
            Cookies["a"]["b"][1] = true

            """;
        // Each level is created only if it is missing, so loading "a.b" leaves other entries of
        // Cookies.a alone.
        Assert.Equal(Text, System.Text.Encoding.UTF8.GetString(CookieFile.Read(Folder + "/f.cfg")));
        byte[] file = File.ReadAllBytes(Folder + "/f.cfg");
        // A header of 12 bytes precedes the text. The 130 characters here give 142 bytes.
        Assert.Equal(12 + Text.Length, file.Length);
        // Four identifying bytes come first, then the version as a little-endian 1, then the
        // text's length, which is below 256 here and so fits into its lowest byte.
        Assert.Equal([0x4B, 0x4F, 0x4F, 0x43, 1, 0, 0, 0, (byte)Text.Length], file[..9]);
    }

    [Fact]
    public void Incompressible_text_is_still_saved()
    {
        // Random bytes do not shrink when compressed; the seed makes them the same in each run.
        byte[] noise = new byte[100_000];
        new Random(1).NextBytes(noise);
        // Sets the global "noise" through the stack, since these raw bytes could not be written in
        // a script's text.
        LuaStack.Push(lua.L, "noise");
        LuaNative.PushBytes(lua.L, noise);
        LuaNative.RawSet(lua.L, LuaNative.GlobalsIndex);
        lua.DoString("Cookies.common = { noise = noise }");
        store.WriteSingleCookie("common", "common", null);
        Restart("common");
        Assert.Equal(true, Get("Cookies.common.noise == noise"));
    }

    /// <summary>
    /// Functions, boolean keys and cyclic tables are refused at any depth, and then the whole
    /// assigned value is dropped. A table with 50 subtables is accepted, one with 51 is not.
    /// Assigning nil is allowed, as it only removes an entry.
    /// </summary>
    [Theory]
    [InlineData("Cookies.x = print", false)]
    [InlineData("Cookies[true] = 1", false)]
    [InlineData("Cookies.x = { y = { [true] = 1 } }", false)]
    [InlineData("Cookies.x = { y = { z = print } }", false)]
    [InlineData("local t = {} t.t = t Cookies.x = t", false)]
    [InlineData("local t = {} for i = 1, 51 do t[i] = {} end Cookies.x = t", false)]
    [InlineData("local t = {} for i = 1, 50 do t[i] = {} end Cookies.x = t", true)]
    [InlineData("Cookies.x = {} Cookies.x.y = {} Cookies.x.y.z = false Cookies.x.y.gone = nil", true)]
    public void Only_serializable_values_are_accepted_into_the_store(string script, bool accepted)
    {
        lua.DoString(script);
        Assert.Equal(accepted, Get("next(Cookies) ~= nil"));
        Assert.Equal(accepted, client.LogLines.Length == 0);
        // Tables nested in an accepted value are guarded as well, so a later assignment deep
        // inside is also checked.
        lua.DoString("Cookies.outer = { inner = { list = {} } } Cookies.outer.inner.f = print");
        Assert.Equal(true, Get("Cookies.outer.inner.f == nil"));
    }

    [Theory]
    [InlineData("cut"), InlineData("header only"), InlineData("magic"), InlineData("version"), InlineData("huge"), InlineData("noise"), InlineData("")]
    public void A_corrupt_file_logs_one_error_and_the_backup_of_an_interrupted_save_is_used(string damage)
    {
        lua.DoString("Cookies.common = { kept = 1 }");
        store.WriteSingleCookie("common", null, null);
        Restart();
        string path = Folder + "/common.cfg";
        byte[] file = File.ReadAllBytes(path);
        // The backup is taken while the file is intact, as an interrupted save would leave it.
        File.Copy(path, Folder + "/common_bak.cfg");
        // Each case breaks one part: the body's end, the whole body, the first identifying byte,
        // the version in byte 4, the length in bytes 8 to 11 (2147483647, far beyond the file),
        // the body's order, or everything.
        byte[] damaged = damage switch
        {
            "cut" => file[..30],
            "header only" => file[..12],
            "magic" => [0, .. file[1..]],
            "version" => [.. file[..4], 2, .. file[5..]],
            "huge" => [.. file[..8], 255, 255, 255, 127, .. file[12..]],
            "noise" => [.. file[..12], .. file[12..].Reverse()],
            _ => [],
        };
        File.WriteAllBytes(path, damaged);
        CookieManager.Instance.CreateCookie("common", null);
        Assert.Equal(1.0, Get("Cookies.common.kept"));
        Assert.StartsWith("Read cookie failed , error : ", Assert.Single(client.LogLines));
        // The damaged file is deleted, so the next load does not stumble over it again.
        Assert.False(File.Exists(path));
    }

    [Fact]
    public void A_file_that_cannot_be_read_now_is_kept()
    {
        lua.DoString("Cookies.common = { kept = 1 }");
        store.WriteSingleCookie("common", null, null);
        Restart();
        string path = Folder + "/common.cfg";
        byte[] file = File.ReadAllBytes(path);
        // FileShare.None locks the file, so the load fails although the content is good. Such a
        // file may not be treated as corrupt and deleted.
        using (new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) CookieManager.Instance.CreateCookie("common", null);
        Assert.Equal(true, Get("next(Cookies.common) == nil"));
        Assert.Equal(file, File.ReadAllBytes(path));

        CookieManager.Instance.WriteSingleCookie("common", null, null);
        CookieSaves.WaitForAll();
        Assert.NotEqual(file, File.ReadAllBytes(path));
        // The new save took the file's place, but the unread content was first moved aside under
        // this name.
        Assert.Equal(file, File.ReadAllBytes(path + ".unread"));
    }

    [Fact]
    public void A_file_that_does_not_fit_into_the_tables_that_are_there_is_kept()
    {
        lua.DoString("Cookies.options = { sound = { music = 1 } }");
        store.WriteSingleCookie("options", "options", null);
        // The file's text indexes Cookies.options.sound as a table, so running it fails while
        // sound is a number.
        lua.DoString("Cookies.options = { sound = 0.5 }");
        store.CreateCookie("options", null);
        Assert.Equal(true, Get("next(Cookies.options) == nil"));
        // The failed load left an empty table, so the same file now fits and its content proves
        // that it was not deleted.
        store.CreateCookie("options", null);
        Assert.Equal(1.0, Get("Cookies.options.sound.music"));
    }

    [Fact]
    public void A_full_disk_leaves_the_last_save_whole()
    {
        lua.DoString("Cookies.common = { kept = 1 }");
        store.WriteSingleCookie("common", null, null);
        CookieSaves.WaitForAll();
        var saved = new FileInfo(Folder + "/common.cfg");
        // FileInfo caches its values, so the old length is copied here and Refresh is needed
        // before the comparison.
        long length = saved.Length;
        File.CreateSymbolicLink(Folder + "/common_bak.cfg", "/dev/full"); // accepts no byte
        File.CreateSymbolicLink(Folder + "/common.cfg.part", "nowhere/file"); // cannot be created
        lua.DoString("Cookies.common.kept = 2");
        store.WriteSingleCookie("common", null, null);
        CookieSaves.WaitForAll();
        saved.Refresh();
        Assert.Equal(length, saved.Length);
        Restart("common");
        Assert.Equal(1.0, Get("Cookies.common.kept"));
    }

    [Fact]
    public void A_backup_that_cannot_be_read_now_is_kept_too()
    {
        lua.DoString("Cookies.common = { kept = 1 }");
        store.WriteSingleCookie("common", null, null);
        Restart();
        string backup = Folder + "/common_bak.cfg";
        // With only the backup present, the load falls back to it and meets the lock there.
        File.Move(Folder + "/common.cfg", backup);
        byte[] file = File.ReadAllBytes(backup);
        using (new FileStream(backup, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) CookieManager.Instance.CreateCookie("common", null);

        CookieManager.Instance.WriteSingleCookie("common", null, null);
        CookieSaves.WaitForAll();
        Assert.Equal(file, File.ReadAllBytes(backup + ".unread"));
    }

    [Fact]
    public void A_file_that_can_be_read_at_the_second_attempt_stays_in_place_until_the_next_save_replaces_it()
    {
        lua.DoString("Cookies.common = { kept = 1 }");
        store.WriteSingleCookie("common", null, null);
        Restart();
        string path = Folder + "/common.cfg";
        using (new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) CookieManager.Instance.CreateCookie("common", null);
        // A successful load ends the file's protection, so the next save simply replaces it and
        // leaves no .unread copy.
        CookieManager.Instance.CreateCookie("common", null);
        Assert.True(File.Exists(path));

        lua.DoString("Cookies.common.kept = 2");
        CookieManager.Instance.WriteSingleCookie("common", null, null);
        CookieSaves.WaitForAll();
        Assert.Equal([path], Directory.GetFiles(Folder));
        Restart("common");
        Assert.Equal(2.0, Get("Cookies.common.kept"));
    }

    [Fact]
    public void Large_tables_round_trip()
    {
        lua.DoString("local t = {} for i = 1, 70000 do t[i] = i + 0.5 end Cookies.common = t");
        store.WriteSingleCookie("common", null, null);
        Restart("common");
        Assert.Equal(70000.5, Get("Cookies.common[70000]"));
        Assert.Equal(1.5, Get("Cookies.common[1]"));
        Assert.Empty(client.LogLines);
    }

    [Theory]
    [InlineData("Cookies = {}"), InlineData("Cookies = nil"), InlineData("Cookies = 5")]
    public void A_new_table_is_added_even_after_a_script_has_replaced_the_store(string script)
    {
        lua.DoString(script);
        // There is no table x now, so this must neither throw nor prevent the following call from
        // adding one.
        store.WriteSingleCookie("x", null, null);
        Assert.True(store.CreateCookie("x", null));
        // The refused function shows that the replacement store checks assignments like the first
        // one.
        lua.DoString("Cookies.x.a = 1 Cookies.f = print");
        Assert.Equal(true, Get("Cookies.x.a == 1 and Cookies.f == nil"));
    }

    [Fact]
    public void An_invalid_file_name_only_logs_an_error()
    {
        lua.DoString("Cookies.common = {}");
        // A file name cannot contain a NUL character. The save and the load each log one line.
        store.WriteSingleCookie("a\0b", null, null);
        store.CreateCookie("a\0b", null);
        CookieSaves.WaitForAll();
        Assert.Equal(2, client.LogLines.Length);
    }

    [Fact]
    public void A_settings_file_can_access_nothing_but_the_settings()
    {
        Directory.CreateDirectory(Folder);
        // The file's code sees neither the real globals nor a way to change them: tostring reads
        // as nil there, and print = nil does not reach the game's print.
        byte[] text =
            "Cookies.common = { found = tostring, n = 1 } print = nil ---------------------------------------------------------------------------"u8.ToArray();
        File.WriteAllBytes(Folder + "/common.cfg", CookieFile.Encode(text)!);
        store.CreateCookie("common", null);
        Assert.Equal(true, Get("print ~= nil and Cookies.common.found == nil and Cookies.common.n == 1"));
    }

    [Fact]
    public void Saves_of_one_file_complete_in_request_order()
    {
        lua.DoString("Cookies.common = { text = ('text'):rep(20000) }"); // so that a save takes longer than the next request
        for (int i = 1; i <= 50; i++)
        {
            lua.DoString($"Cookies.common.n = {i}");
            // Two spellings of one folder alternate. They must be recognised as the same file, or
            // two workers would write it at once.
            store.WriteSingleCookie("common", null, i % 2 == 0 ? Folder : Folder + "/../cookies");
        }
        // No WaitForAll comes first: loading has to wait for the file's pending saves itself, or
        // it would find an n below 50.
        store.CreateCookie("common", null);
        Assert.Equal(50.0, Get("Cookies.common.n"));
        client.Stage.Step(); // flushes the workers' log lines
        Assert.Empty(client.LogLines); // saves at the same time would be in each other's way
    }

    [Fact]
    public void Saves_that_wait_for_another_one_of_their_file_become_one()
    {
        File.WriteAllText(client.Writable + "/file", ""); // no folder, so each attempt to write into it is logged
        byte[] noise = new byte[5_000_000];
        new Random(1).NextBytes(noise);
        // The large first save keeps a worker busy while 19 small ones arrive. Those that wait are
        // replaced by the latest.
        for (int i = 0; i < 20; i++) CookieSaves.Start(client.Writable + "/file/common", i == 0 ? noise : [0]);
        CookieSaves.WaitForAll();
        client.Stage.Step(); // flushes the workers' log lines
        // The first and the last save are attempted in any case, hence at least 2. The upper limit
        // leaves room for timing but excludes 20 separate attempts.
        Assert.InRange(client.LogLines.Count(static line => line.Contains("write file failed")), 2, 10);
    }

    [Fact]
    public void Files_outside_the_writable_folder_are_neither_written_nor_deleted()
    {
        string other = Path.GetFullPath(client.Writable + "/../other");
        File.WriteAllText(other + ".cfg", "not ours");
        File.WriteAllText(other + "_bak.cfg", "not ours either");
        lua.DoString("Cookies.common = {}");
        // Two levels up from the cookies folder is the folder that contains the writable one.
        store.WriteSingleCookie("../../other", null, null);
        CookieSaves.WaitForAll();
        client.Stage.Step(); // flushes the worker's log lines
        Assert.Contains("out of the writable folder", client.LogLines[^1]);
        // Neither file holds valid settings, and inside the writable folder a corrupt file would
        // be deleted.
        store.CreateCookie("../../other", null);
        Assert.Equal(["not ours", "not ours either"], new[] { ".cfg", "_bak.cfg" }.Select(end => File.ReadAllText(other + end)));
    }

    [Fact]
    public void Autosave_writes_five_files_per_pass_each_once()
    {
        for (int i = 0; i < 7; i++)
        {
            lua.DoString($"Cookies['t,{i}'] = {{}}");
            store.WriteAutoCookie("t," + i, "t," + i, null);
            // Differs from the request above only in case, so it means the same file and adds no
            // entry: 14 requests yield 7 files, in passes of 5, 2 and 0.
            store.WriteAutoCookie("T," + i, "common", null);
        }
        Directory.CreateDirectory(Folder);
        foreach (int expected in (int[])[5, 2, 0])
        {
            // A pass comes with every 3600th Update, so the first 3599 must write nothing.
            for (int frame = 1; frame < 3600; frame++) CookieManager.Update();
            CookieSaves.WaitForAll();
            Assert.Empty(Directory.GetFiles(Folder));
            CookieManager.Update();
            CookieSaves.WaitForAll();
            string[] written = Directory.GetFiles(Folder);
            Assert.Equal(expected, written.Length);
            // Removed so that the next pass is counted on its own.
            foreach (string file in written) File.Delete(file);
        }
    }

    [Fact]
    public void A_queued_save_is_done_before_its_file_is_loaded_and_at_exit()
    {
        lua.DoString("Cookies.a, Cookies.b = { n = 1 }, { n = 1 }");
        store.WriteAllCookie(null);
        lua.DoString("Cookies.a.n, Cookies.b.n = 2, 2");
        store.WriteAutoCookie("a", "a", null);
        store.WriteAutoCookie("b", "b", null);
        // The file still holds n = 1 from WriteAllCookie. The queued save has to run first, or the
        // load would bring back the old value.
        store.CreateCookie("a", null);
        Assert.Equal(2.0, Get("Cookies.a.n"));

        // Writes what is still queued, here the table b.
        CookieManager.OnDestroy();
        Restart("a", "b");
        Assert.Equal(true, Get("Cookies.a.n == 2 and Cookies.b.n == 2"));
    }

    [Theory]
    [InlineData("Cookies.role = {}", null), InlineData("Cookies.role = nil", null), InlineData("Cookies = {}", null)]
    [InlineData("", "ann"), InlineData("", "bob"), InlineData("Cookies.role = {}", "ann"), InlineData("Cookies.role = {}", "bob")]
    public void A_queued_save_writes_the_table_that_was_there_as_it_was_when_the_player_left(string logout, string? login)
    {
        lua.DoString("Cookies.role = { name = 'Bob', level = 9 }");
        store.WriteSingleCookie("role", "role", "bob");
        lua.DoString("Cookies.role = { name = 'Ann' }");
        store.WriteAutoCookie("role", "role", "ann");
        // The level changes after the request and still belongs in the save. The logout then
        // empties or removes the table, and a login may load another player's into it, none of
        // which may reach Ann's file.
        lua.DoString("Cookies.role.level = 2 " + logout);
        if (login is not null) store.CreateCookie("role", login);
        CookieManager.OnDestroy();

        Restart();
        CookieManager.Instance.CreateCookie("role", "ann");
        Assert.Equal(true, Get("Cookies.role.name == 'Ann' and Cookies.role.level == 2"));
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_later_request_for_the_same_file_replaces_the_queued_table(bool isQueued)
    {
        lua.DoString("Cookies.role = { n = 1, old = true }");
        store.WriteAutoCookie("role", "role", null);
        lua.DoString("Cookies.role = { n = 2 }");
        // Both ways make the queued entry follow the new table. After the immediate save of n = 2
        // the entry stays queued, so the later change to 3 is also written at exit.
        if (isQueued) store.WriteAutoCookie("role", "role", null);
        else store.WriteSingleCookie("role", "role", null);
        lua.DoString("Cookies.role.n = 3");
        CookieManager.OnDestroy();
        Restart("role");
        Assert.Equal(3.0, Get("Cookies.role.n"));
    }

    /// <summary>
    /// The new table is saved (n = 2) only if it comes in the frame of the request, no player
    /// folder is given, no request for another folder intervenes, and it still has the old table's
    /// entries. Otherwise the queued table is saved (n = 1). An empty bag lacks the earlier entry
    /// 5, so it does not qualify.
    /// </summary>
    [Theory]
    [InlineData(null, "same frame", "{ n = 2, bag = { 5, 6 } }", 2)]
    [InlineData("ann", "same frame", "{ n = 2, bag = { 5, 6 } }", 1)] // a logout's default values may have the same entries
    [InlineData(null, "next frame", "{ n = 2, bag = { 5, 6 } }", 1)]
    [InlineData(null, "same frame, then bob's save", "{ n = 2, bag = { 5, 6 } }", 1)]
    [InlineData(null, "same frame, then bob's request", "{ n = 2, bag = { 5, 6 } }", 1)]
    [InlineData(null, "same frame", "{ n = 2, bag = {} }", 1)]
    public void A_table_that_replaces_the_queued_one_is_saved_in_its_place_unless_it_may_not_be_the_players(
        string? folder, string when, string replacement, double saved)
    {
        lua.DoString("Cookies.role = { n = 1, bag = { 5 } }");
        store.WriteAutoCookie("role", "role", folder);
        // Update marks the end of the frame in which the request was made.
        if (when == "next frame") CookieManager.Update();
        lua.DoString("Cookies.role = " + replacement);
        if (when.EndsWith("bob's save")) store.WriteSingleCookie("role", "role", "bob");
        if (when.EndsWith("bob's request")) store.WriteAutoCookie("role", "role", "bob");
        CookieManager.OnDestroy();
        Restart();
        CookieManager.Instance.CreateCookie("role", folder);
        Assert.Equal(saved, Get("Cookies.role.n"));
    }

    [Fact]
    public void A_save_that_is_queued_before_its_table_exists_writes_what_is_loaded_into_it()
    {
        lua.DoString("Cookies.role = { n = 1 }");
        store.WriteSingleCookie("role", "role", null);
        Restart();
        // Cookies.role does not exist after the restart. The request keeps the path and finds the
        // table once the next line has loaded it.
        CookieManager.Instance.WriteAutoCookie("copy", "role", null);
        CookieManager.Instance.CreateCookie("role", null);
        CookieManager.OnDestroy();
        Restart("copy");
        // The file is called copy, but its text assigns to Cookies.role, so the content returns
        // there.
        Assert.Equal(1.0, Get("Cookies.role.n"));
    }

    [Fact]
    public void Settings_that_an_older_version_saved_where_it_was_started_are_found_until_there_are_newer_ones()
    {
        // A relative folder is looked up below the writable folder first and then in the current
        // directory, where this test creates it. It lies outside the client's folders, so the
        // finally block deletes it.
        string folder = "saves of " + Path.GetFileName(Path.GetDirectoryName(client.Writable)), old = Path.GetFullPath(folder);
        try
        {
            Directory.CreateDirectory(old);
            File.WriteAllBytes(old + "/role.cfg", CookieFile.Encode("Cookies.role = { n = 1 } ------------------------------------------------"u8)!);
            File.WriteAllText(old + "/other.cfg", "not ours");
            store.CreateCookie("Role", folder);
            store.CreateCookie("other", folder);
            Assert.Equal(true, Get("Cookies.role.n == 1 and next(Cookies.other) == nil"));
            // An unreadable file in the old place is ignored but not deleted.
            Assert.Equal("not ours", File.ReadAllText(old + "/other.cfg"));

            lua.DoString("Cookies.role.n = 2");
            store.WriteSingleCookie("role", "role", folder);
            // Both places have a role file now, and the one in the writable folder wins.
            store.CreateCookie("role", folder);
            Assert.Equal(2.0, Get("Cookies.role.n"));
        }
        finally { Directory.Delete(old, recursive: true); }
    }

    [Fact]
    public void Tables_of_any_name_are_saved_in_any_folder_below_the_writable_one()
    {
        lua.DoString("Cookies['ann@mail.com'], Cookies[17], Cookies[1.5], Cookies.a = { n = 1 }, { n = 2 }, { n = 3 }, { b = { n = 4 } }");
        // Backslashes work as separators, and a trailing slash, as in the next call, is tolerated.
        // Numeric keys give the file names 17 and 1.5.
        store.WriteAllCookie("saves\\slot");
        store.WriteSingleCookie("deep", "a.b", "saves/slot/");
        // Goes to the parent folder, so it must not show up in the list for slot.
        store.WriteAutoCookie("queued", "ann@mail.com", "saves");
        CookieManager.OnDestroy();
        Assert.Equal(["1.5.cfg", "17.cfg", "a.cfg", "ann@mail.com.cfg", "deep.cfg"],
            Directory.GetFiles(client.Writable + "/saves/slot").Select(Path.GetFileName).Order(StringComparer.Ordinal));

        Restart();
        foreach (string name in (string[])["ann@mail.com", "17", "1.5", "deep"]) CookieManager.Instance.CreateCookie(name, "saves/slot");
        // Cookies[17] is indexed by a number: the key's type survives although the file name is
        // text.
        Assert.Equal(true, Get("Cookies['ann@mail.com'].n == 1 and Cookies[17].n == 2 and Cookies[1.5].n == 3 and Cookies.a.b.n == 4"));
        CookieManager.Instance.WriteSingleCookie("a", "a.c", null);
        Assert.EndsWith("Cookies has no table \"a.c\" to save", client.LogLines[^1]);
    }

    [Theory]
    [InlineData(10035, "%d", false), InlineData(10035, "%d", true)]
    [InlineData(123456789012345, "%d", false), InlineData(123456789012345, "%s", false)]
    public void The_settings_of_players_with_numeric_IDs_are_kept(long first, string format, bool isQueued)
    {
        string[] players = [.. Enumerable.Range(0, 10).Select(i => $"{first + 10 * i}")];
        // Builds each name as a script would, by formatting the ID in Lua. With "%s" the result
        // need not be the plain digits of a long ID.
        string[] names = [.. players.Select(id => (string)Get($"('{format}'):format({id})")!)];
        foreach (var (id, name) in players.Zip(names))
        {
            store.CreateCookie(name, null);
            // The load used the name as text, but the script now stores the player's table under
            // the number. A save under the text name has to find this one.
            lua.DoString($"Cookies[{id}] = {{}}");
            if (isQueued) store.WriteAutoCookie(name, name, null);
            // A frame passes between the new table and its content, so a queued save must still
            // pick up the level.
            CookieManager.Update();
            lua.DoString($"Cookies[{id}].level = 7");
            if (!isQueued) store.WriteSingleCookie(name, name, null);
        }
        CookieManager.OnDestroy();
        Restart(names);
        Assert.All(players, id => Assert.Equal(7.0, Get($"Cookies[{id}] and Cookies[{id}].level")));
    }

    [Fact]
    public void The_tables_of_similar_long_IDs_and_of_their_texts_are_not_confused()
    {
        string[] names = [.. Enumerable.Range(0, 10).Select(static i => $"{123456789012345 + 100 * i}")];
        // The first two keys differ by only 6 in 15 digits, and the third is the same ID as text.
        // Each needs a file of its own, or one table would overwrite another.
        foreach (string id in names) lua.DoString($"Cookies[{id}], Cookies[{id} + 6], Cookies['{id}'] = {{ n = 1 }}, {{ n = 2 }}, {{ n = 3 }}");
        store.WriteAllCookie(null);
        CookieSaves.WaitForAll();
        // Loads whatever names the save chose, since the test does not rely on their form.
        Restart([.. Directory.GetFiles(Folder).Select(static file => Path.GetFileNameWithoutExtension(file))]);
        Assert.All(names, id => Assert.Equal("1 2 3", Get($"('%s %s %s'):format(Cookies[{id}].n, Cookies[{id} + 6].n, Cookies['{id}'].n)")));
    }

    [Fact]
    public void Stored_objects_keep_their_methods()
    {
        // The methods come from a metatable's __index. The store guards assignments to these
        // objects, and that may not cut them off from their class, even for an object inside
        // another table.
        lua.DoString("""
            local class = { __index = { double = function(object) return 2 * object.n end } }
            local function new(n) return setmetatable({ n = n, tags = {} }, class) end
            Cookies.one = new(1)
            Cookies.more = { new(2) }
            """);
        Assert.Equal(true, Get("Cookies.one:double() == 2 and Cookies.more[1]:double() == 4"));
        store.WriteAllCookie(null);
        Restart("more");
        // Only the data is checked after the restart, as the file holds no functions.
        Assert.Equal(2.0, Get("Cookies.more[1].n"));
    }

    [Fact]
    public void Without_a_table_there_is_no_file_and_without_a_file_an_empty_table()
    {
        store.WriteSingleCookie("common", null, null);
        // The self-reference is set by rawset because an assignment would be refused. It makes
        // common impossible to save, and number is not a table, so only other gets a file.
        lua.DoString("Cookies.common = { old = 1 }  Cookies.other = { 1 }  Cookies.number = 5  rawset(Cookies.common, 'self', Cookies.common)");
        store.WriteAllCookie(null);
        Restart("Common", "other");
        // Loading without a file still creates the table, so scripts can index it at once.
        Assert.Equal(true, Get("next(Cookies.common) == nil and Cookies.other[1] == 1"));
        lua.DoString("Cookies.common.f = print");
        Assert.Equal(true, Get("Cookies.common.f == nil"));
        Assert.Equal([Folder + "/other.cfg"], Directory.GetFiles(Folder));
    }
}
