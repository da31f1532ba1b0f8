/*
 * Tests the script host through GameScripts, which serves script files from a dictionary and
 * collects what is logged. The host is a shared instance, so each test ends by disposing
 * GameScripts, which destroys the host's state and puts the debug hooks back. Scripts run through
 * DoFile, DoString or require, and their effects are read back as globals with Get. Tests of
 * print, error and traceback call Start first, which loads core/global.lua. Reading Logged also
 * empties both logs, so each check sees just the lines since the last one.
 */
using System.Runtime.CompilerServices;
using System.Text;
using Client.Core;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Script.Tests;

public sealed class ScriptHostTests : IDisposable
{
    readonly GameScripts scripts = new();
    LuaScriptMgr Host => scripts.Host;

    public void Dispose() => scripts.Dispose();

    [Fact]
    public void A_recursive_tostring_is_an_error_even_on_a_small_stack()
    {
        scripts.Host.Start();
        // print calls __tostring, which calls print again without end. The thread has a stack of
        // 512 KB, so the recursion must be stopped as a Lua error before the native stack runs
        // out, which would end the whole process.
        var thread = new Thread(() => scripts.Host.DoString("t = setmetatable({}, { __tostring = function(t) print(t) return 'x' end }) print(t)"), 512 * 1024);
        thread.Start();
        // The time limit turns a hang into a failed test.
        Assert.True(thread.Join(60_000));
        Assert.Contains(scripts.Logged, line => line.Contains("stack overflow"));
    }

    [Fact]
    public void The_main_script_runs_once_until_the_cache_is_cleared_and_reload_runs_every_time()
    {
        scripts.Files["main.lua"] = "runs = (runs or 0) + 1 return 'done', runs";
        scripts.Files["reload.lua"] = "reloads = (reloads or 0) + 1";
        Assert.Equal(["done", 1.0], Host.DoFile("main.lua")!);
        // A file that has already run is skipped and gives null.
        Assert.Null(Host.DoFile("main.lua"));
        Host.DoFile("reload");
        Host.DoFile("reload");
        // The argument names no existing file. The call runs reload.lua a third time and clears
        // the cache, so main.lua runs again below.
        Host.ReloadFile("any");
        Assert.Equal(3.0, scripts.Get("reloads"));
        Assert.Equal(["done", 2.0], Host.DoFile("main.lua")!);
    }

    [Fact]
    public void Scripts_require_each_other_by_dotted_names_and_once_more_after_a_reset()
    {
        // require passes the module name as the argument, and count tells how often the file has
        // run.
        scripts.Files["a/b.lua"] = "count = (count or 0) + 1 return {name = ...}";
        scripts.Files["broken.lua"] = "local = 1";
        Host.DoString("first, second = require('a.b'), require('a.b')");
        Assert.Equal("a.b", scripts.Get("first == second and first.name"));
        Host.ClearLuaStack();
        // The reset forgets loaded modules but keeps globals: first still holds the old table, and
        // count goes from 1 to 2. The chain of "and" returns its last value, count.
        Assert.Equal(2.0, scripts.Get("require('a.b') ~= first and require('string') == string and require('bit') and count"));
        Assert.Equal(["Reload lua files over"], scripts.Logged);

        // The error reaches the script's pcall and is logged by the host as well.
        Assert.Contains("""[string "broken.lua"]:1:""", (string)scripts.Get("select(2, pcall(require, 'broken'))")!);
        Assert.Contains(scripts.Logged, line => line.StartsWith("file broken.lua failed"));
        Assert.Null(Host.DoFile("a.missing"));
        Assert.Contains(scripts.Logged, line => line.StartsWith("1 Load lua file failed: a/missing.lua"));
    }

    /// <summary>
    /// Up to 48 characters of a path are shown. The second path has exactly 48 and stays whole. The
    /// third has 53, so it becomes three dots and its last 45 characters, again 48.
    /// </summary>
    [Theory]
    [InlineData("windows/bag.lua", "windows/bag.lua")]
    [InlineData("windows/inventory/equipment/detail/weapons_a.lua", "windows/inventory/equipment/detail/weapons_a.lua")]
    [InlineData("windows/inventory/equipment/details/equipment_row.lua", "...inventory/equipment/details/equipment_row.lua")]
    public void An_error_names_its_file_however_long_the_path_is(string file, string shown)
    {
        scripts.Files[file] = "function fail() nothing() end";
        Host.DoFile(file);
        Assert.StartsWith($"[string \"{shown}\"]:1: attempt", (string)scripts.Get("select(2, pcall(fail))")!);
        Host.ClearLuaStack();
        // The function is cleared first, so the second check can only see the one that require has
        // loaded.
        Host.DoString($"fail = nil require '{file}'");
        Assert.StartsWith($"[string \"{shown}\"]:1: attempt", (string)scripts.Get("select(2, pcall(fail))")!);
    }

    [Fact]
    public void A_script_from_bytes_may_be_encrypted_and_returns_its_error_to_the_caller()
    {
        byte[]? plain = "return 7"u8.ToArray(), wrong = "nothing()"u8.ToArray(), none = null;
        Assert.Equal([7.0], Host.DoFile(ref plain, "config.lua")!);
        Assert.Null(Host.DoFile(ref none, "config.lua"));
        // With the out parameter the caller gets the error and nothing is logged. The overload
        // without it logs the same error.
        Assert.Null(Host.DoFile(ref wrong, "config.lua", out string? error));
        Assert.StartsWith("""[string "config.lua"]:1: attempt to call global 'nothing'""", error);
        Assert.DoesNotContain(scripts.LuaLog, line => line.Contains("nothing"));
        Assert.Null(Host.DoFile(ref wrong, "config.lua"));
        Assert.Contains(scripts.LuaLog, line => line.Contains("nothing"));

        bool enabled = TextEncrypt.Enabled;
        TextEncrypt.Enabled = true;
        // An encrypted script is a header of 12 bytes with the body's length, followed by the
        // body, which is encrypted in place.
        byte[] header = new byte[12], body = "return 8"u8.ToArray();
        DataEncrypt.WriteHeader(header, (uint)body.Length);
        DataEncrypt.EncryptHashTableData(body, TextEncrypt.Key);
        byte[]? enciphered = [.. header, .. body];
        Assert.Equal([8.0], Host.DoFile(ref enciphered, "config.lua")!);
        // The buffer is passed by reference and afterwards holds the plain body without its
        // header.
        Assert.Equal("return 8", Encoding.UTF8.GetString(enciphered!));
        // The setting is static and would otherwise carry over into other tests.
        TextEncrypt.Enabled = enabled;
    }

    [Fact]
    public void Functions_are_called_by_name_and_a_missing_one_is_a_warning()
    {
        Host.DoString("a = {b = {}} function a.b.join(...) return table.concat({...}, '-'), select('#', ...) end function fail() nothing() end");
        Assert.Equal("1-x-2.5", Host.InvokeLuaFunction<int, string, double, string>("a.b.join", 1, "x", 2.5));
        // This call returns all results, where the typed one above converts the first. The long 2
        // arrives as a plain number, as it joins to "2".
        Assert.Equal(["1-2", 2.0], Host.LazyCallLuaFunction("a.b.join", 1, 2L)!);
        // A function that fails gives the default of the result type, and its error goes to the
        // log.
        Assert.Equal(0, Host.InvokeLuaFunction<int>("fail"));
        Assert.Contains("attempt to call global 'nothing'", string.Join('\n', scripts.LuaLog));
        scripts.Log.Clear();

        Host.CallLuaFunction("a.c.join", 1);
        Assert.Null(Host.InvokeLuaFunction<string>("missing"));
        Assert.Null(Host.GetLuaTable("a.c"));
        Assert.Null(Host.GetLuaTable("a.c", true));
        // Four lookups leave three warnings, because the true passed to GetLuaTable silences the
        // last one. GetLuaFunction throws instead of warning.
        Assert.Equal(["Lua function a.c.join not exists", "Lua function missing not exists", "Lua table a.c not exists"], scripts.Log);
        Assert.Equal("Lua function missing not exists", Assert.Throws<InvalidOperationException>(() => Host.GetLuaFunction("missing")).Message);
        Assert.False(Host.PushGlobalIndexToLua("", true));
        Assert.True(Host.PushGlobalIndexToLua("OPEN_DEBUG_MODULE", true));
        Assert.Equal(true, scripts.Get("OPEN_DEBUG_MODULE"));
    }

    [Fact]
    public void What_scripts_print_is_logged_unless_the_configuration_silences_it()
    {
        Host.Start();
        Host.DoString("print(nil, 1)");
        // Without a ConfigTable the text is still printed, after a warning. The 4 is the log level
        // of print, and a tab separates the values.
        Assert.Equal(["Lua table ConfigTable not exists", "4 nil\t1"], scripts.Logged);
        Host.DoString("ConfigTable = {open_lua_print = 1} print() ConfigTable.open_lua_print = '0' print('x')");
        // The number 1 lets the empty print through and the string '0' silences the next. Below,
        // true and '1' print while false does not.
        Assert.Equal(["4 "], scripts.Logged);
        Host.DoString("ConfigTable.open_lua_print = true print('y') ConfigTable.open_lua_print = false print('z') ConfigTable.open_lua_print = '1' print('w')");
        Assert.Equal(["4 y", "4 w"], scripts.Logged);
        Assert.Contains("must return a string to print",
            (string)scripts.Get("select(2, pcall(function() ConfigTable = nil tostring = function() end print(1) end))")!);
    }

    [Fact]
    public void An_error_that_a_script_reports_is_logged_with_its_trace_and_the_script_goes_on()
    {
        Host.Start();
        // Once the host has started, error logs and returns instead of raising. The assignment
        // after it therefore runs, and pcall reports success. The 2 is logged as a second value.
        Host.DoString("error('wrong', 2) went_on = pcall(error, 'x')");
        Assert.Equal(true, scripts.Get("went_on"));
        Assert.Equal("1 wrong\t2TRACE \nstatck trace:  TRACE", scripts.Logged[0]);
    }

    [Fact]
    public void A_traceback_that_fails_is_reported_once_and_no_game_starts_without_one()
    {
        scripts.Files["core/global.lua"] = "function traceback() nothing() end";
        Host.Start();
        Host.DoString("error('wrong')");
        // The count is exact, so a failing traceback must not set off further reports of its own
        // failure.
        Assert.Equal(3, scripts.Logged.Length);
        Host.DoString("traceback = nil");
        // The global left by the first Start is removed and the file emptied, so the second Start
        // finds no traceback and throws.
        scripts.Files["core/global.lua"] = "";
        Assert.Equal("Lua function traceback not exists", Assert.Throws<InvalidOperationException>(Host.Start).Message);
    }

    [Fact]
    public void Errors_on_other_threads_are_logged_without_a_Lua_traceback()
    {
        Host.Start();
        var worker = new Thread(() => Debugger.LogError("{0} {{failed", "download"));
        worker.Start();
        // Waiting for the worker fixes the order of the two log entries and keeps the threads from
        // using the log at once.
        worker.Join();
        Debugger.LogError("here");
        Assert.Equal(["download {failed \n Lua statck trace:  ", "here \n Lua statck trace:  TRACE"], scripts.Logged);
    }

    [Fact]
    public void The_update_function_gets_the_delta_time_and_leaked_handles_are_released_after_it()
    {
        Host.DoString("function update(delta) passed = (passed or 0) + delta end function other() passed = 100 end");
        Host.SetLuaUpdateFun("update");
        scripts.Stage.Step(delta: 0.25);
        Host.Update();
        Host.Update();
        // Two updates with a delta of 0.25 each make 0.5.
        Assert.Equal(0.5, scripts.Get("passed"));

        // Weak values do not keep the function alive, so the entry stays only as long as the C#
        // handle refers to it.
        Host.DoString("leaked = setmetatable({}, {__mode = 'v'})");
        Leak();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // The finalizer has run by now, but the Lua reference is released in Update. Lua can then
        // collect the function, which empties the table. This update also adds to passed, hence
        // the reset below.
        Host.Update();
        Host.DoString("collectgarbage() collectgarbage()");
        Assert.Equal(true, scripts.Get("next(leaked) == nil"));
        Host.DoString("passed = 0.5");

        Assert.Throws<InvalidOperationException>(() => Host.SetLuaUpdateFun("missing"));
        Host.DoString("update = other");
        Host.Update();
        // The host keeps the function it looked up, so neither the failed call nor the new value
        // of the global changes what runs: 0.5 + 0.25 = 0.75. Setting the name again picks up the
        // new function, and an empty name stops the calls.
        Assert.Equal(0.75, scripts.Get("passed"));
        Host.SetLuaUpdateFun("update");
        Host.Update();
        Assert.Equal(100.0, scripts.Get("passed"));
        Host.SetLuaUpdateFun("");
        Host.DoString("passed = 0");
        Host.Update();
        Assert.Equal(0.0, scripts.Get("passed"));
    }

    /// <summary>
    /// Inlined into the test, the handle could stay reachable from its frame during the collection,
    /// and the finalizer would not run.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    void Leak() => Assert.IsType<LuaFunction>(scripts.Get("rawset(leaked, 1, function() end)[1]")).Call();
}
