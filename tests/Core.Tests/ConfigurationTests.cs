/*
 * Runs Lua configuration scripts through the client and checks the static settings they leave
 * behind, then covers other start-up decisions: forced updates, review mode and command-line
 * options. The configuration tests go through Configure, which puts a platform script and an
 * engine script into the package and has ClientConfig read them. They then look at the static
 * fields and at Failures, the error lines of the log. Because the settings are static, Dispose
 * puts a list of them back to fixed values after each test.
 */
using System.Numerics;
using Client.Core;
using Client.Platform;
using Client.Net;
using Client.Res;
using Client.Script;
using Client.Start;
using Client.Toolbox;
using EbonEngine;
using static Fixtures.Installation;

namespace Core.Tests;

public sealed class ConfigurationTests : IDisposable
{
    readonly Installation client = new();
    /// <summary>
    /// Readers report bad settings to the log and do not throw, so tests find errors by these
    /// phrases.
    /// </summary>
    string[] Failures => [.. client.LogLines.Where(line => line.StartsWith("Read Config Error") || line.Contains("exception")
        || line.Contains("stop the game"))];

    /// <summary>
    /// These are fixed values, not ones saved before the test, so a test that changes a further
    /// setting which others depend on needs a line here. The installation goes last, after the
    /// script manager.
    /// </summary>
    public void Dispose()
    {
        LuaScriptMgr.Instance.Destroy();
        JLog.m_out_to_file = true;
        JLog.m_log_by_agent = true;
        JLog.m_up_bug_log_level = false;
        JLog.m_out_to_console = false;
        ClientInfo.LoginMode = 0;
        ClientInfo.bSkipUpdate = false;
        ClientInfo.IsPrivateCfuLink = false;
        ClientInfo.IsTimeCfuLink = false;
        ClientInfo.UpdateOption = 0;
        Util.sound_path = "sound";
        Util.lua_key_path = "";
        CommonConst.IsIosShenhe = false;
        HttpAccessor.threadNum = 1;
        HttpAccessor.threadStackSize = 8_192_000;
        client.Dispose();
    }

    /// <summary>
    /// Only the package is written. An engine script that a test has put into the writable folder
    /// before this call is tried ahead of the packaged one.
    /// </summary>
    void Configure(string platform, string engine)
    {
        Put(client.Package, "platform/platform.lua", platform);
        Put(client.Package, "scriptspak/engineconfig.lua", engine);
        ClientConfig.ReadAllConfig();
    }

    [Fact]
    public void The_package_scripts_configure_the_client()
    {
        // These start opposite to what is expected below, so the assertions can hold only if the
        // scripts have changed them.
        JLog.m_out_to_file = JLog.m_log_by_agent = false;
        ClientInfo.login_in_loading = true;
        Configure("""
            PlatformTable = { common = { login_mode = 6, ditch_name = "d", config_url = "u", skip_update = true, sound_path = "s",
                res_config_ver = "7", plat_url = 5, force_open_cfslinkl = 1, opensdk_in_loading = 2 } }
            """, """
            ConfigTable = { log_by_agent_write = 1, lua_key_path = " a\\b ", PrintModule = { out_to_console = 1, out_to_file = 1 },
                GameView = { size = { 1, 2, 3, 4 } },
                EngineModule = { http_thread = 3 }, thread_stack_size = 500000 }
            """);
        Assert.Equal((6, "d", "u", true, "s"), (ClientInfo.LoginMode, ClientInfo.DitchName, ClientInfo.ConfigUrl, ClientInfo.bSkipUpdate, Util.sound_path));
        // Types are converted both ways: the text "7" becomes a number, and the number 5 becomes
        // text.
        Assert.Equal((7, "5", true, false), (ClientInfo.ResConfigVer, CommonConst.PlatUrl, ClientInfo.IsPrivateCfuLink && ClientInfo.IsTimeCfuLink,
            ClientInfo.login_in_loading));
        Assert.True(JLog.m_out_to_file && JLog.m_log_by_agent && JLog.m_out_to_console && JLog.m_up_bug_log_level);
        // Lua reads the key path as a\b with a space on either side; the spaces are trimmed and
        // the backslash becomes a slash.
        Assert.Equal(("a/b", 10), (Util.lua_key_path, Time.FixedStep));
        // The one http_thread value reaches both downloaders.
        Assert.Equal((3, 3, 500_000), (HttpAccessor.threadNum, WWWDownloader2.threadNum, HttpAccessor.threadStackSize));
        // The engine script has no check_md5, so checking stays on.
        Assert.Equal((true, 120), (ResService.Instance.BCheckMd5, ResService.Instance.ResDownloadTimeoutSecond));
        Vector4 size = default;
        ClientInfo.ReadConfigVector4("GameView.size", ref size);
        Assert.Equal(new(1, 2, 3, 4), size);
        Assert.Empty(Failures);
    }

    [Fact]
    public void Each_config_reader_has_its_own_rule_for_a_missing_key()
    {
        Configure("PlatformTable = { common = {} }",
            "ConfigTable = { PrintModule = {}, EngineModule = {}, M = { n = 2.5, t = '3', zero = 0, yes = true, word = 'x' } }");
        // The starting values differ from zero and false, which shows whether a reader keeps the
        // old value or overwrites it.
        int number = 9;
        bool flag = true;
        float real = 9;
        double exact = 9;
        string text = "kept";
        var size = Vector4.One;
        ClientInfo.ReadConfigNumber("M.zero", ref number);
        ClientInfo.ReadConfigNumber("M.missing", ref number);
        // A zero counts like a missing number and leaves the 9 in place. Other values are
        // converted: 2.5 is cut to 2, the text '3' gives 3 and true gives 1. None of this is
        // logged as an error.
        Assert.Equal((9, 2, 3, 1), (number, ClientInfo.ReadConfigNumber("M.n"), ClientInfo.ReadConfigNumber("M.t"), ClientInfo.ReadConfigNumber("M.yes")));
        Assert.Empty(Failures);

        ClientInfo.ReadConfigBool("M.missing", ref flag);
        ClientInfo.ReadConfigFloat("M.missing", ref real);
        ClientInfo.ReadConfigString("M.missing", ref text);
        ClientInfo.ReadConfigDouble("M.missing", ref exact);
        ClientInfo.ReadConfigVector4("M.missing", ref size);
        // For a missing key the bool, float and double readers overwrite with false or 0, while
        // the text and vector readers keep what was there.
        Assert.Equal((false, 0, 0, "kept", Vector4.One), (flag, real, exact, text, size));
        ClientInfo.ReadConfigNumber("M.word", ref number);
        ClientInfo.ReadConfigNumber("Nowhere.n", ref number);
        Assert.Equal(9, number);
        // Just one of the five missing keys above is reported. Text that is no number and a table
        // that does not exist are reported too, each by the last part of its key, and leave the
        // number alone.
        Assert.Equal(["missing", "word", "n"], Failures.Select(line => line.Split("table = ")[1]));
    }

    /// <summary>
    /// Only an explicit 0 turns checking off; no setting at all, or a text that is no number,
    /// leaves it on.
    /// </summary>
    [Theory]
    [InlineData("", true), InlineData("check_md5 = 0", false), InlineData("check_md5 = 1", true), InlineData("check_md5 = 'often'", true)]
    public void Downloads_are_verified_unless_the_configuration_says_no(string setting, bool isChecked)
    {
        Configure("PlatformTable = { common = {} }", $"ConfigTable = {{ {setting} }}");
        Assert.Equal(isChecked, ResService.Instance.BCheckMd5);
    }

    /// <summary>
    /// The pairs go below and far above what a thread can be started with. One request that gets
    /// handled is enough to show that at least one worker came up.
    /// </summary>
    [Theory]
    [InlineData(-1, 1), InlineData(1, -1), InlineData(1_000_000, 2_000_000_000)]
    public void Worker_threads_run_even_with_invalid_thread_settings(int threads, int stack)
    {
        Configure("PlatformTable = { common = {} }", $"ConfigTable = {{ EngineModule = {{ http_thread = {threads} }}, thread_stack_size = {stack} }}");
        using var ran = new ManualResetEventSlim();
        var workers = new RequestWorkers<int, int>((_, _) => ran.Set());
        workers.Start(HttpAccessor.threadNum, HttpAccessor.threadStackSize);
        workers.Add(1);
        Assert.True(ran.Wait(60_000));
        workers.IsRunning = false;
    }

    /// <summary>
    /// Settings are read in a fixed order and the first bad one ends the reading: login_mode comes
    /// before ditch_name and is kept, skip_update comes after it and stays false.
    /// </summary>
    [Fact]
    public void An_invalid_platform_setting_skips_the_remaining_ones()
    {
        Configure("PlatformTable = { common = { login_mode = 3, ditch_name = 5, skip_update = 1 } }", "ConfigTable = { PrintModule = {}, EngineModule = {} }");
        Assert.Equal((3, false), (ClientInfo.LoginMode, ClientInfo.bSkipUpdate));
        Assert.Equal("Load platform error, stop the game : ditch_name is no text", Assert.Single(Failures));
    }

    [Fact]
    public void A_failing_writable_configuration_falls_back_to_the_packaged_one()
    {
        // The unclosed brace is a compile error, which is what leads to the packaged script.
        Put(client.Writable, "scriptspak/engineconfig.lua", "ConfigTable = {");
        Configure("PlatformTable = { common = {} }", "ConfigTable = { PrintModule = { out_to_file = 1 } }");
        Assert.True(JLog.m_out_to_file);
        Assert.Contains(client.LogLines, line =>
            line.StartsWith("EngineConfig Lua may have compile error, try load engineconfig from read only path, error = "));
        // This script compiles, so the packaged one does not step in, and the missing table is
        // logged as an exception.
        Put(client.Writable, "scriptspak/engineconfig.lua", "ConfigTable = nil");
        ClientConfig.ReadAllConfig();
        Assert.Equal("ReadEngineConfig exception. there is no table ConfigTable", client.LogLines[^1]);
    }

    [Theory]
    [InlineData(ForceUpdateOption.NO_UPDATE, false, "none"), InlineData(ForceUpdateOption.NEED_CONFIRM_UPDATE, false, "false")]
    [InlineData(ForceUpdateOption.FORCE_UPDATE, true, "true")]
    public void A_forced_update_blocks_the_game_unless_the_package_disables_it(ForceUpdateOption option, bool needed, string asked)
    {
        var scripts = LuaScriptMgr.Instance;
        // The stub stores its argument as text, so 'none' means that no dialog was asked for, and
        // 'false' that one came up which the player may decline.
        scripts.DoString("asked = 'none' function popPlatformUpdateAlertView(force) asked = tostring(force) end");
        ClientInfo.UpdateOption = option;
        Assert.Equal(needed, ClientUpdate.CheckClientNeedUpdate());
        Assert.Equal(asked, scripts.DoString("return asked")![0]);
        // The mere presence of this file, even empty, lets the game go on, whatever the option is.
        Put(Application.Folders.Data, "../StreamingAssets/switch.mode", "");
        Assert.False(ClientUpdate.CheckClientNeedUpdate());
    }

    [Theory]
    [InlineData(30, true), InlineData(31, false)]
    public void Review_mode_lasts_through_its_last_day(int day, bool on)
    {
        CommonConst.IsIosShenhe = true;
        // The end date is a number of the form year, month, day. Day 30 gives 30 September, still
        // in review; day 31 gives 1 October, the first day outside it.
        ClientInfo.EndReviewAfter(20170930, new DateTime(2017, 9, 1).AddDays(day - 1));
        Assert.Equal(on, CommonConst.IsIosShenhe);
    }

    /// <summary>
    /// A value runs from the first equals sign, so --a1=b=c gives "b=c", and words without dashes
    /// are passed over. A repeated option counts as malformed: c1 keeps its first value, 1, and c2
    /// is not stored.
    /// </summary>
    [Theory]
    [InlineData("no options", false, ""), InlineData("x --a1=b=c rest --a2= --a3", false, "b=c,,"), InlineData("--b1=1 y --b2=2", true, "1,2")]
    [InlineData("--c1=1 --c1=2 --c2=3", false, "1,")]
    public void Command_line_options_are_kept_up_to_the_first_malformed_one(string line, bool sound, string values)
    {
        Assert.Equal(sound, CommandLineParser.ParseCommandLine(line));
        // Options are kept in static state, so each case has its own letter and cannot pass on
        // values left by another.
        string key = line.IndexOf("--", StringComparison.Ordinal) is >= 0 and var at ? line.Substring(at + 2, 1) : "none";
        Assert.Equal(values, string.Join(',', values.Split(',').Select((_, i) => CommandLineParser.GetValue(key + (i + 1)))));
    }
}
