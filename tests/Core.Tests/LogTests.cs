using Client.Core;
using static Travix.LogManagerInterface;

namespace Core.Tests;

public sealed class LogTests : IDisposable
{
    static readonly DateTime day = new(2024, 3, 9, 23, 59, 0);
    readonly Installation client = new();
    string Folder => client.Writable;
    string Daily => File.ReadAllText(Folder + "/log_2024_03_09.log");

    public LogTests()
    {
        ResetSwitches();
        JLog.files = new LogFiles(Folder, day);
    }

    public void Dispose()
    {
        JLog.QuitGame();
        JLog.files = null;
        ResetSwitches();
        JLog.alertWindow = null;
        JLog.getOpenLogDebug = null;
        client.Dispose();
    }

    /// <summary>A client that started in another test has read its configuration.</summary>
    static void ResetSwitches()
    {
        JLog.m_out_to_file = true;
        JLog.m_log_by_stream_write = false;
        JLog.m_log_by_agent = true;
        JLog.m_up_bug_log_level = false;
    }

    [Fact]
    public void A_message_is_a_format_only_with_arguments_and_a_bad_format_is_logged_verbatim()
    {
        JLog.Log("{0} {{1}}");
        JLog.Log("{0} {{1}} {1,4:F1}|", true, 2.5);
        JLog.Log("{0:D2}:{1:X} {2:F1}", 5.0, 255.0, 2.5); // as scripts pass them
        JLog.LogWarning("{0", 1);
        JLog.Log(null);
        Assert.Equal(["{0} {{1}}", "True {1}  2.5|", "05:FF 2.5", "{0", ""], client.LogLines);
    }

    [Fact]
    public void A_line_that_comes_in_every_frame_is_written_once_and_then_counted()
    {
        for (int frame = 0; frame < 105; frame++)
        {
            JLog.LogWarning("no lantern\nthe stack");
            if (frame == 0) JLog.LogWarning("no lantern\nthe stack");
            client.Stage.Step();
        }
        client.Stage.Step();
        JLog.LogWarning("no lantern\nthe stack");
        Assert.Equal(["no lantern\nthe stack", "no lantern\nthe stack", "10 frames in a row: no lantern", "100 frames in a row: no lantern",
            "no lantern\nthe stack"], client.LogLines);
    }

    [Fact]
    public void Errors_call_the_alert_with_their_source_and_a_throwing_alert_is_harmless()
    {
        var alerts = new List<string>();
        JLog.alertWindow = (source, text, upload) => alerts.Add($"{source}:{text}:{upload}");
        JLog.LogError("a");
        JLog.LuaLog(LogLevel.LL_ERROR, "b");
        JLog.LogWarningOrError("c");
        JLog.m_up_bug_log_level = true;
        JLog.LogWarningOrError("d");
        Assert.Equal(["c#:a:True", "lua:b:True", "c#:d:True"], alerts);

        JLog.alertWindow = static (_, _, _) => throw new InvalidOperationException();
        JLog.LogError("e");
        Assert.EndsWith("Engine (Error): e\n", Daily);
    }

    [Fact]
    public void Direct_lines_have_the_start_date_and_stay_in_order_with_agent_lines()
    {
        JLog.m_log_by_stream_write = true;
        JLog.Log("a");
        JLog.LuaLog(LogLevel.LL_WARNING, "b");
        JLog.PerformanceLog("c");
        string[] lines = Daily.Split('\n');
        Assert.Matches(@"^\[2024-03-09 \d\d:\d\d:\d\d\] Engine \(Info\): a$", lines[0]);
        Assert.EndsWith(lines[0], lines[1]);
        Assert.Matches(@"^\[2024-03-09 \d\d:\d\d:\d\d\] Lua \(Warn\): b$", lines[2]);
        Assert.Equal(["c", ""], lines[4..]);
    }

    [Theory]
    [InlineData(2048, 1), InlineData(2049, 2), InlineData(4097, 3)]
    public void Long_lines_reach_an_agent_in_chunks(int length, int pieces)
    {
        string line = string.Concat(Enumerable.Range(1000, 2000))[..length];
        JLog.Log(line);
        string[] written = File.ReadAllLines(Folder + "/log_2024_03_09.log");
        Assert.Equal(pieces, written.Length);
        Assert.Equal(line, string.Concat(written.Select(static piece => piece.Split("): ")[1])));
    }

    [Fact]
    public void Switches_levels_and_empty_texts_keep_lines_out_of_the_files()
    {
        JLog.EngineLog(LogLevel.LL_COUNT, "above the ceiling");
        JLog.LogError("");
        JLog.m_out_to_file = false;
        JLog.Log("off");
        JLog.m_out_to_file = true;
        JLog.LogDebug("no hook");
        JLog.getOpenLogDebug = static () => true;
        JLog.LogDebug("LuaLog {0}", 1, "x");
        JLog.LogDebug("{0}", 2);
        Assert.Equal("", Daily);
        Assert.Equal(["LuaLog {0} 1 x", "2"], File.ReadAllLines(Folder + "/game_debug.log").Select(line => line.Split("): ")[1]));
        Assert.Equal(3, client.LogLines.Length);
    }

    [Fact]
    public void Each_start_keeps_the_previous_log_and_ignores_a_missing_one()
    {
        JLog.Log("first run");
        JLog.files = new LogFiles(Folder, day);
        Assert.Contains("first run", File.ReadAllText(Folder + "/last_log.log"));
        Assert.Equal("", Daily);

        File.Delete(Folder + "/log_2024_03_09.log");
        JLog.files = new LogFiles(Folder, day.AddDays(1));
        Assert.Contains("first run", File.ReadAllText(Folder + "/last_log.log"));
        Assert.Equal("log_2024_03_10.log", File.ReadAllText(Folder + "/log.in"));
    }

    [Fact]
    public void A_log_opened_again_continues_its_file()
    {
        JLog.Log("before");
        JLog.QuitGame();
        JLog.Log("between");
        JLog.OpenLog(5);
        JLog.Log("after");
        Assert.Equal(["before", "after"], File.ReadAllLines(Folder + "/log_2024_03_09.log").Select(static line => line.Split("): ")[1]));
    }

    [Fact]
    public void A_failed_log_rotation_is_retried_at_the_next_start()
    {
        JLog.Log("first run");
        Directory.CreateDirectory(Folder + "/last_log.log/in the way");
        JLog.files = new LogFiles(Folder, day.AddDays(1));
        Assert.Equal(["log_2024_03_09.log", "log_2024_03_10.log"], File.ReadAllLines(Folder + "/log.in"));

        Directory.Delete(Folder + "/last_log.log", recursive: true);
        JLog.files = new LogFiles(Folder, day.AddDays(2));
        Assert.Contains("first run", File.ReadAllText(Folder + "/last_log.log"));
        Assert.Equal("log_2024_03_11.log", File.ReadAllText(Folder + "/log.in"));
    }

    [Fact]
    public void Obfuscated_text_keeps_its_order_and_uses_one_marker()
    {
        string text = "The lantern is lit when the boat comes home.", scrambled = JLog.Confusion(text);
        string marker = System.Text.RegularExpressions.Regex.Match(scrambled, "xxx\\{[0-9a-zA-Z]{15}\\}xxx").Value;
        Assert.Equal(text, scrambled.Replace(marker, ""));
    }
}
