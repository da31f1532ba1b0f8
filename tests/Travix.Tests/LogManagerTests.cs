/*
 * Exercises the log functions through agent handles and reads the resulting file back. Agent
 * creates an agent, initialises it and then sets its category and path; a test prints through the
 * handle and stops it before the folder is deleted. All agents of a test share one path, so the
 * tests also cover several writers on one file. Agent lines carry a header ending in "): ", which
 * the tests cut off to compare texts.
 */
using static Travix.LogManagerInterface;

namespace Travix.Tests;

public sealed class LogManagerTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("log").FullName;
    readonly string path;

    /// <summary>
    /// Set here because a field initialiser cannot read another instance field such as folder.
    /// </summary>
    public LogManagerTests() => path = Path.Combine(folder, "log.log");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Two_categories_and_a_direct_writer_share_a_file_and_lose_no_line()
    {
        const int Lines = 2_000;
        nint engine = Agent("Engine");
        nint lua = Agent("Lua");
        using var own = new LogFile(path);
        Parallel.Invoke(
            () => { for (int i = 0; i < Lines; i++) LogManager_print2(engine, LogLevel.LL_INFO, $"engine {i}", 0); },
            () => { for (int i = 0; i < Lines; i++) LogManager_print2(lua, LogLevel.LL_ERROR, $"lua {i}", 0); },
            () => { for (int i = 0; i < Lines; i++) own.WriteLine($"own {i}"); });

        string[] lines = File.ReadAllLines(path); // while all three are open
        int[] numbers = Enumerable.Range(0, Lines).ToArray();
        Assert.Equal(3 * Lines, lines.Length);
        // The sequences must match in order: writers may interleave, but each one's lines keep
        // their order.
        Assert.Equal(numbers.Select(i => $"engine {i}"), Texts("Engine (Info): "));
        Assert.Equal(numbers.Select(i => $"lua {i}"), Texts("Lua (Error): "));
        Assert.Equal(numbers.Select(i => $"own {i}"), lines.Where(line => line.StartsWith("own")));
        LogManager_Stop(engine);
        LogManager_Stop(lua);

        IEnumerable<string> Texts(string head) => lines.Where(line => line.Contains(head)).Select(line => line[(line.IndexOf(head) + head.Length)..]);
    }

    [Fact]
    public void A_surrogate_pair_split_between_two_calls_is_written_whole()
    {
        nint agent = Agent("Lua");
        // A lone high surrogate cannot be encoded, so the first line must come out as "一" and the
        // half must wait to lead the agent's next line.
        LogManager_print2(agent, LogLevel.LL_INFO, "一\uD83D", 0);
        LogManager_print2(agent, LogLevel.LL_INFO, "\uDE00二", 0);
        // The last argument limits the characters written: 5 turns "beginning" into "begin", while
        // 0 writes the whole text.
        LogManager_print2(agent, LogLevel.LL_INFO, "beginning", 5);
        LogManager_Stop(agent);
        Assert.Equal(["一", "\U0001F600二", "begin"], File.ReadAllLines(path).Select(line => line.Split("): ")[1]));
    }

    [Fact]
    public void Stopped_agents_and_invalid_paths_are_ignored_and_existing_content_is_kept()
    {
        File.WriteAllText(path, "earlier\n");
        nint agent = Agent("Engine");
        LogManager_print2(agent, LogLevel.LL_INFO, "in time", 0);
        LogManager_Stop(agent);
        LogManager_print2(agent, LogLevel.LL_INFO, "too late", 0);
        LogManager_print2(0, LogLevel.LL_INFO, "to nobody", 0);
        // Taking the last part copes with "earlier", which has no header to split off.
        Assert.Equal(["earlier", "in time"], File.ReadAllLines(path).Select(line => line.Split("): ")[^1]));

        nint lost = LogManager_NewLogAgent();
        // The path is a directory and cannot be opened as a log; the test passes if none of these
        // calls throws.
        LogManager_SetCatagory(lost, "Engine", folder, true, false);
        LogManager_print2(lost, LogLevel.LL_INFO, "a folder is no file", 0);
        LogManager_Stop(lost);
    }

    nint Agent(string category)
    {
        nint agent = LogManager_NewLogAgent();
        LogManager_Init(agent);
        LogManager_SetCatagory(agent, category, path, syn: true, old_file_save: false);
        return agent;
    }
}
