/*
 * Starts the built play program as a real process and judges it by its output, its exit code and
 * the files it leaves. The Start overloads end in one that redirects both output streams and keeps
 * saved data in the files folder, so programs started one after another in a test find each
 * other's data. Tests of a running game read its output up to a line that its script prints, and
 * only then signal or kill it. Tests with a script of their own clear the sample's sources, write
 * a few files and pack them before they call Start.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using EbonEngine;

namespace Host.Tests;

/// <summary>The program itself, as a process with a window.</summary>
public sealed class ProgramTests(StartTests.MinimalGame minimal) : IClassFixture<StartTests.MinimalGame>
{
    /// <summary>
    /// xUnit makes a new instance of this class for each test, so the folder is asked for once per
    /// test and shared by the programs which that test starts.
    /// </summary>
    readonly string files = minimal.NewFolder();

    [Fact]
    public void A_second_game_on_the_same_files_says_so_and_ends_and_a_killed_one_does_not_block_the_next()
    {
        using var first = Start();
        UntilItRuns(first);

        // It gets the same data folder as the first game, which is still running. Reading its
        // error output to the end also waits until it closes that stream.
        using var second = Start();
        string message = second.StandardError.ReadToEnd();
        second.WaitForExit();
        Assert.Equal((1, true), (second.ExitCode, message.Contains("is already running")));

        // Kill sends SIGKILL, which leaves the game no chance to clean up. Waiting for its end
        // makes sure that the third game meets only what a dead one left behind.
        first.Kill();
        first.WaitForExit();
        using var third = Start();
        UntilItRuns(third);
        Terminate(third.Id);
        // Reading the rest of the output keeps the game from blocking on a full pipe while it
        // shuts down.
        third.StandardOutput.ReadToEnd();
        third.WaitForExit();
        Assert.Equal(0, third.ExitCode);
    }

    [Fact]
    public void A_game_that_restarts_itself_keeps_its_process_and_the_size_of_its_window()
    {
        using var game = new PlayedGame();
        // An empty part names the sources folder itself, so the whole sample goes. Write creates
        // the folders it needs again.
        game.Remove("");
        // The first run starts at 1280 by 720, sets 500 by 400 and restarts after a second. The
        // restarted one prints its size before it sets anything, so 500 by 400 must have been
        // handed over. It would go on restarting until it is killed.
        game.Write("scripts/main.lua", """
            local Screen, seconds = EbonEngine.Screen, 0
            function start()
              print(('window of %d by %d'):format(Screen.Width, Screen.Height))
              Screen.SetResolution(500, 400)
            end
            function update(passed)
              seconds = seconds + passed
              if seconds > 1 then YDevice.GetInstance():restartApp() end
            end
            """);
        game.Pack();
        using var program = Start(game.Package);
        var windows = new List<string>();
        // A null line means that the output has ended. The loop then stops and the comparison
        // below fails, instead of waiting for ever.
        while (windows.Count < 2 && program.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith("window of")) windows.Add(line);
        Assert.Equal(["window of 1280 by 720", "window of 500 by 400"], windows);
        // Reading this under the first process id shows that the restart did not create another
        // process.
        Assert.Contains("500", File.ReadAllText($"/proc/{program.Id}/cmdline")); // the restarted program's second argument
        program.Kill();
    }

    [Fact]
    public void Settings_that_are_saved_while_objects_are_destroyed_at_the_end_are_there_in_the_next_run()
    {
        using var game = new PlayedGame();
        game.Remove("");
        // The first run finds no values and prints nil for both. Its destroy callback then stores
        // 1 through two different calls, so the second run shows whether each of them reached the
        // disk.
        game.Write("scripts/main.lua", """
            function start()
              local settings = CookieManagerSpace.CookieManager.GetInstance()
              settings:CreateCookie("queued", nil)
              settings:CreateCookie("saved", nil)
              print(("runs: %s, %s"):format(Cookies.queued.runs, Cookies.saved.runs))
              GameUIManager.instance.GameObject:Add("BehaviourHelper"):RigisterOnDestroy(function()
                Cookies.queued.runs, Cookies.saved.runs = 1, 1
                settings:WriteAutoCookie("queued", "queued", nil)
                settings:WriteSingleCookie("saved", "saved", nil)
              end)
            end
            """);
        game.Pack();
        string? line = null;
        // Both runs use the same files folder, and line keeps what the second one printed.
        for (int run = 0; run < 2; run++)
        {
            using var program = Start(game.Package);
            // At the end of the output line is null, the comparison with false does not hold, and
            // the loop ends.
            do line = program.StandardOutput.ReadLine();
            while (line?.StartsWith("runs") == false);
            // SIGTERM rather than Kill, because the objects must still be destroyed for the
            // callback to write.
            Terminate(program.Id);
            program.StandardOutput.ReadToEnd();
            program.WaitForExit();
        }
        Assert.Equal("runs: 1, 1", line);
    }

    [Theory, InlineData("terminal"), InlineData("X server")]
    public void A_game_saves_what_it_has_queued_when_its_terminal_or_its_X_server_ends(string ended)
    {
        using var game = new PlayedGame();
        game.Remove("");
        game.Write("scripts/main.lua", """
            function start()
              Cookies.role = {}
              print "it runs"
            end
            function Stop()
              CookieManagerSpace.CookieManager.GetInstance():WriteAutoCookie("role", "role", nil)
            end
            """);
        game.Pack();
        // With -displayfd 1 the server picks a free display and writes its number to its output.
        // Reading that number below therefore also waits until the server is ready.
        using var server = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -noreset") { RedirectStandardOutput = true })!;
        using var program = Start([game.Package], [("DISPLAY", ":" + server.StandardOutput.ReadLine())]);
        while (program.StandardOutput.ReadLine() is { } line && line != "it runs") { }
        if (ended == "terminal") Terminate(program.Id, "HUP");
        else server.Kill();
        program.StandardOutput.ReadToEnd();
        program.WaitForExit();
        // In the terminal case the server still runs here, and disposing a Process does not end
        // it.
        server.Kill();
        // The script writes the cookie only in Stop, so the file proves both that Stop was called
        // and that the queue was written out.
        Assert.Single(Directory.GetFiles(files, "role.cfg", SearchOption.AllDirectories));
    }

    [Fact]
    public void A_player_may_cancel_the_photo_dialog()
    {
        using var game = new PlayedGame();
        game.Remove("");
        game.Write("scripts/main.lua", """
            function start()
              ImagePicker.GetInstance():OpenPhotoLibrary(function(isChosen) print("chosen: " .. tostring(isChosen)) end)
            end
            """);
        game.Pack();
        // Stands in for a dialog that answers with an empty name.
        File.CreateSymbolicLink(Path.Combine(Directory.CreateDirectory(files).FullName, "zenity"), "/bin/true");
        // The test's folder comes first, so its zenity is found before an installed one.
        string programs = files + ":" + Environment.GetEnvironmentVariable("PATH");
        using var program = Start([game.Package], [("SDL_FILE_DIALOG_DRIVER", "zenity"), ("PATH", programs)]);
        string? answer;
        do answer = program.StandardOutput.ReadLine();
        while (answer?.StartsWith("chosen") == false);
        program.Kill();
        Assert.Equal("chosen: false", answer);
    }

    [Fact]
    public void Loud_sounds_together_stay_within_the_limit_of_the_sound_card()
    {
        using var game = new PlayedGame();
        game.Remove("");
        // Ten channels play this tone at full volume together, so their plain sum could rise far
        // above 1.
        game.Write("bundles/sound/horn.bundle", "sound horn\n  tone 440 2 volume 1");
        game.Write("scripts/main.lua", """
            local frames = 0
            function start() end
            function update()
              frames = frames + 1
              if frames == 300 then print "recorded" end
              if frames % 60 > 0 then return end
              for channel = 0, 9 do soundManager.GetInstance():PlaySound("horn", false, 1, channel) end
            end
            """);
        game.Pack();
        Directory.CreateDirectory(files);
        string settings = Path.Combine(files, "sound.conf"), recording = Path.Combine(files, "sound.wav");
        // The wave driver writes the mix to a file instead of a sound card. Samples in float32 can
        // hold values above 1, so an overshoot stays visible instead of being clipped by the
        // format.
        File.WriteAllText(settings, $"[general]\nsample-type = float32\n[wave]\nfile = {recording}");
        using var program = Start([game.Package], [("ALSOFT_DRIVERS", "wave"), ("ALSOFT_CONF", settings)]);
        while (program.StandardOutput.ReadLine() is { } line && line != "recorded") { }
        program.Kill();
        program.WaitForExit();

        byte[] file = File.ReadAllBytes(recording);
        float peak = 0;
        // The samples begin 8 bytes after the start of the word data: 4 for the word and 4 for the
        // chunk's size. The size is not read, everything up to the end of the file counts, and the
        // cast drops an incomplete last sample.
        foreach (float sample in MemoryMarshal.Cast<byte, float>(file.AsSpan(file.IndexOf("data"u8) + 8))) peak = Math.Max(peak, Math.Abs(sample));
        // The lower bound makes a silent or faint recording fail too.
        Assert.InRange(peak, 0.9f, 1.00001f); // the limiter rounds
    }

    [Fact]
    public void A_second_argument_that_is_no_place_of_a_window_gets_the_usage()
    {
        using var program = Start(minimal.Package, "foo");
        Assert.Equal("Name the folder of a game package.\n", program.StandardError.ReadToEnd());
        program.WaitForExit();
        Assert.Equal(1, program.ExitCode);
    }

    Process Start() => Start(minimal.Package);
    Process Start(params string[] arguments) => Start(arguments, []);

    /// <summary>
    /// The started process is env, which replaces itself with the game. The process id is therefore
    /// the game's own, and signals sent to it reach the game.
    /// </summary>
    Process Start(string[] arguments, (string Name, string Value)[] environment)
    {
        string program = Path.Combine(AppContext.BaseDirectory, "play");
        // A program ignores SIGHUP if the tests do, as under nohup.
        var start = new ProcessStartInfo("env", ["--default-signal=HUP", program, .. arguments]) { RedirectStandardOutput = true, RedirectStandardError = true };
        // Data and cache go to the test's folder instead of the user's own. CreateDirectory does
        // nothing if the folder exists, so later starts keep its contents.
        start.Environment["XDG_DATA_HOME"] = start.Environment["XDG_CACHE_HOME"] = Directory.CreateDirectory(files).FullName;
        foreach (var (name, value) in environment) start.Environment[name] = value;
        return Process.Start(start)!;
    }

    /// <summary>The game's script prints its callbacks.</summary>
    static void UntilItRuns(Process game)
    {
        // If the output ends before the callback's line, the game has died, and its error output
        // becomes the failure message.
        while (game.StandardOutput.ReadLine() is { } line)
            if (line == "OnCreateUiManager") return;
        Assert.Fail("The game ended: " + game.StandardError.ReadToEnd());
    }

    /// <summary>
    /// Process.Kill can send only SIGKILL, hence the shell's kill. The wait is for the shell, not
    /// for the signalled program.
    /// </summary>
    static void Terminate(int process, string signal = "TERM") => Process.Start("bash", ["-c", $"kill -{signal} {process}"]).WaitForExit();

    [Fact]
    public void A_blocked_program_ends_on_SIGTERM_even_if_its_exit_handlers_wait_for_ever()
    {
        var limit = TimeSpan.FromMinutes(2);
        var clock = Stopwatch.StartNew();
        // GameRun.Kill would end the job at the limit anyway, so only an end before the limit
        // shows that SIGTERM worked.
        GameRun.Kill(Block, minimal.Package, files, after: limit);
        Assert.True(clock.Elapsed < limit);
    }

    static void Block(GameRun run)
    {
        // Both ways to an orderly end are blocked: this handler never returns, and neither does
        // the callback below after it has signalled its own process.
        AppDomain.CurrentDomain.ProcessExit += static (_, _) => Thread.Sleep(Timeout.Infinite);
        NativeProgram.Run("Blocked", 64, 64, static () =>
        {
            Terminate(Environment.ProcessId);
            Thread.Sleep(Timeout.Infinite);
        });
    }
}
