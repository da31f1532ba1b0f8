/*
 * Exercises the measuring tools that scripts use: the leak check, the memory figures, the timers
 * and the debug switches, as well as a sample message that is written and read back. LeaksOf puts
 * some work between the start and the end of a leak check and cuts the report out of the log file.
 * The other tests start things from Lua and compare the results with game.LogLines, with Lua
 * values or with the client's static switches.
 */
using System.Text.RegularExpressions;
using Actor.Tests;
using Client.Core;
using Client.Diag;
using static Diag.Tests.Steps;

namespace Diag.Tests;

public sealed class StatTests
{
    /// <summary>The report of a leak check around some work.</summary>
    static string[] LeaksOf(ModelGame game, Action work)
    {
        // The report is read from the log file below, so writing to it must be on before the check
        // begins.
        JLog.m_log_by_stream_write = true;
        game.Run("StatManager.PerformanceModule.Instance:BeginObjectLeakChecks()");
        work();
        // Marks where the report starts. It is logged after the work, so that lines logged by the
        // work itself stay out of the result.
        JLog.PerformanceLog("report");
        game.Run("for i = 1, 2 do StatManager.PerformanceModule.Instance:EndObjectLeakChecks() end");
        // Reads backwards to the last marker and turns the lines round again. A test may call this
        // several times with the same log, and searching from the front would return older reports
        // too.
        return [.. File.ReadLines(Directory.GetFiles(Locations.WritableFolder, "log_*.log").Single()).Reverse()
            .TakeWhile(static line => line != "report").Reverse()];
    }

    [Fact]
    public void The_leak_check_finds_a_planted_leak_and_nothing_in_a_window_that_was_closed() => Play(static game =>
    {
        // The widget pools fill over the first frames.
        game.Step(600);
        // The first window leaves pooled draw calls with their meshes, and the font's material. Its layout and atlas expire.
        string[] first = LeaksOf(game, () =>
        {
            OpenAndClose();
            // 900 frames of one second each give the layout and the atlas the time to expire
            // inside the check.
            game.Step(900, 1);
        });
        // Matches a leaked name that does not begin with one of the three allowed ones: "name:Draw
        // call 3" passes, "name:hello" fails the test.
        Assert.DoesNotContain(first, static line => Regex.IsMatch(line, @"^name:(?!Draw call|\[Pento\]|semibold_sdf_m)"));
        // Loads again what expired above, before the next check begins, so that it is not taken
        // for a leak of the window.
        OpenAndClose();
        Assert.DoesNotContain(LeaksOf(game, OpenAndClose), static line => line.StartsWith("name:"));

        // The texture stays in a global, so Lua cannot collect it before the check ends.
        string[] report = LeaksOf(game, () => game.Run("""
            EbonEngine.GameObject.Create('forgotten').Active = false
            kept = EbonEngine.Texture2D.Create(4, 4)
            kept.Name = 'held'
            """));
        Assert.Equal(["name:forgotten", "name:forgotten  type:GameObject", "name:forgotten  type:Transform", "name:held  type:Texture"],
            report.Where(static line => line.StartsWith("name:")));
        // That makes 19 lines. The two lines compared next end in counts, and the second must be
        // one higher than the first.
        Assert.Equal(3 * 3 + 2 * 3 + 4, report.Length);
        Assert.Equal(1, Count(report[5]) - Count(report[4]));

        static int Count(string line) => int.Parse(line.Split(" : ")[1]);

        void OpenAndClose()
        {
            game.Run("GameUIManager.instance:OpenWindow('hello', 1, 60, {}, {})");
            game.StepUntil("displayed");
            game.Step(5);
            // Resetting "displayed" makes the next call wait for its own window instead of going
            // on at once.
            game.Run("GameUIManager.instance:CloseWindow(1); displayed = false");
            game.Step(30);
        }
    });

    [Fact]
    public void Memory_figures_grow_by_what_the_game_allocates_and_agree_with_Lua() => Play(static game =>
    {
        // In MiB. Shifted by 20 bits it gives 314,572,800 bytes, which fits an int; from 2048 on
        // it would not.
        const int Size = 300;
        double[] before = Figures(), after;
        byte[] native = new byte[Size << 20];
        // Writing to the array makes the system back its pages with real memory; untouched pages
        // need not show in the figure of the process.
        Array.Fill(native, (byte)1);
        after = Figures();
        // Without this the array could be collected before the second reading, as nothing else
        // uses it later.
        GC.KeepAlive(native);
        // A fifth is allowed either way, so every figure has to grow by 240 to 360.
        for (int i = 0; i < after.Length; i++) Assert.Equal(Size, after[i] - before[i], Size / 5.0);

        // In KiB, as Lua counts.
        Assert.Equal(0, game.Eval<double>("StatManager.PerformanceModule.Instance:GetLuaCount() - collectgarbage('count')"), 8.0);

        // Of the process, allocated, reserved, used by managed objects and reserved for them.
        double[] Figures()
        {
            // Two calls print two such lines, so Single must look only at what this call added.
            int printed = game.LogLines.Count;
            game.Run("stats:PrintMemoryDetail()");
            string line = game.LogLines.Skip(printed).Single(static line => line.StartsWith("PSS Memory"));
            return [.. Regex.Matches(line, @"\d+(\.\d)?").Select(static figure => double.Parse(figure.Value))];
        }
    });

    [Fact]
    public void Timers_and_switches_work_from_scripts() => Play(static game =>
    {
        // The braces check that a name is not taken for a format: the log must show "walk {0}"
        // unchanged.
        game.Run("stats:BeginTimer('walk {0}')");
        game.Step(3, 0.25);
        Assert.Equal(0.75, game.Eval<double>("stats:EndTimer('walk {0}')"), 0.001);
        // A timer that was never begun gives zero and no error.
        Assert.Equal(0, game.Eval<double>("stats:EndTimer('never')"));

        Assert.False(JLog.getOpenLogDebug!());
        game.Run("stats:SetOpenLogDebug(true); stats:SetOpenLogEffectDebug(true); stats:SetHideAllEffect(true)");
        game.Run("stats:GetModelRootNodeAllInfo(); stats:GetModelTemplatePoolNodeAllInfo()");
        Assert.True(JLog.getOpenLogDebug() && DebugSwitches.HideAllEffects);
        Assert.True(game.Eval<bool>("stats:GetOpenLogEffectDebug() and not stats:GetOpenLogModelDebug()"));
        // Turns effects off and models on in one go, which shows that the two switches do not
        // share a value.
        game.Run("stats:SetOpenLogDebug(false); stats:SetOpenLogEffectDebug(false); stats:SetOpenLogModelDebug(true); stats:SetHideAllEffect(false)");
        Assert.False(JLog.getOpenLogDebug() || DebugSwitches.HideAllEffects);
        Assert.True(game.Eval<bool>("stats:GetOpenLogModelDebug() and not stats:GetOpenLogEffectDebug()"));
        ProfilerHelper.SetLuaProfilerInternal();
        Assert.True(game.Eval<bool>("OPEN_PROFILER_SAMPLE"));
        game.Step();
        Assert.All(
        [
            "[key_stat] walk {0}: 750.00ms", "[key_stat] never: 0.00ms", "set log debug : True", "log model template info", "ENABLE_PROFILER is closed.",
            "m_upload_native_error = False, m_upload_lua_error = False",
        ], (string line) => Assert.Contains(line, game.LogLines));
    });

    [Fact]
    public void The_sample_message_survives_its_round_trip_and_a_passed_function_is_called() => Play(static game =>
    {
        game.Run("EbonEngine.GameObject.Create('Test'):Add('ProtolBufTest'); function probe() probed = true end");
        game.AwaitLog("TestObject {");
        // The whole text is one log entry with Windows line ends, while the literal has those of
        // this source file; hence the replacement.
        Assert.Contains("""
            TestObject {
               StringAttr1: "string 1",
               StringAttr2: "string 2",
               IntAttr: 300,
               LongAttr: 1,
               DecimalAttr: 34.10091,
               FloatAttr: 12.3,
               ArrayAttr: [ 600, -9, 0 ],
               ListAttr: [ "string 3", "string 5" ],
               EmbeddedAttr: {
                  Attr1: "string 6",
                  Attr2: "2010-02-01",
                  Attr3: False,
                  Attr4: 8,
                  Attr5: -63
               }
            }
            """.ReplaceLineEndings("\r\n"), game.LogLines);
        // In protobuf 0x0A stands for field 1 with a length in front, and 8 is the length of
        // "string 1". With the text itself that makes the ten bytes compared.
        Assert.Equal([0x0A, 8, .. "string 1"u8], File.ReadAllBytes(Locations.Writable("_Resource/_effect_info.bytes"))[..10]);
        // A message with nothing set must print as well, in 8 lines instead of the 17 above.
        Assert.Equal(8, new TestObject().ToString().Split("\r\n").Length);

        LuaTestHelp.Instance.TestFunCallBack(game.Eval<Scripting.LuaFunction>("probe"));
        Assert.True(game.Eval<bool>("probed"));
    });
}
