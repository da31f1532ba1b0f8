/*
 * Follows the tutorial page docs/first-game.md as a reader would: it takes the shell commands from
 * the page, writes the files they create, packs them and plays the game. GameBefore builds the
 * game from the commands above a given heading, so a test can stop at any step of the page. Ring
 * and Walk are the jobs that act as the player. The lines they report are what the tests compare.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using EbonEngine;
using static Host.Tests.Player;

namespace Host.Tests;

/// <summary>Packs and plays the files of docs/first-game.md, taken from the page itself.</summary>
public sealed class FirstGameTests
{
    /// <summary>
    /// The page up to the heading "## 4." must already give a complete game, so this fails if a
    /// file needed by then is printed only later.
    /// </summary>
    [Fact]
    public void Its_files_make_a_window_with_a_button_that_does_something()
    {
        using var game = GameBefore("## 4.");
        Assert.Equal(["Nobody has rung yet.", "Rings so far: 2"], game.Play(Ring));
    }

    [Fact]
    public void Its_last_step_adds_a_character_that_walks_to_a_tap_beside_the_window()
    {
        using var game = GameBefore("## When something is wrong");
        Assert.Equal(["Nobody has rung yet.", "Rings so far: 2"], game.Play(Walk));
    }

    /// <summary>
    /// Cuts the page at the first occurrence of the heading. If the heading is renamed on the page,
    /// IndexOf gives -1 and the slice throws.
    /// </summary>
    static PlayedGame GameBefore(string heading)
    {
        string page = File.ReadAllText(TestFolders.InRepository("docs/first-game.md"));
        var files = new Dictionary<string, string>();
        // Singleline lets the lazy body span lines, and Multiline lets ^END$ match the first line
        // that is just END. Group 1 is the redirection, group 2 the path below ~/bell/, and group
        // 3 the text with its last line break.
        foreach (Match command in Regex.Matches(page[..page.IndexOf(heading)],
            @"cat (>>?) ~/bell/(\S+) <<'END'\n(.*?)^END$", RegexOptions.Singleline | RegexOptions.Multiline))
        {
            string file = command.Groups[2].Value;
            // As in a shell, ">" replaces what the file held and ">>" adds to it. Unlike in a
            // shell, ">>" to a file that no earlier command made throws, because files[file] has
            // no entry.
            files[file] = (command.Groups[1].Value == ">>" ? files[file] : "") + command.Groups[3].Value;
        }
        var game = new PlayedGame();
        game.Remove("");
        foreach (var (file, text) in files) game.Write(file, text);
        game.Pack();
        return game;
    }

    /// <summary>
    /// Reports the news before and after two presses, which gives the two lines the tests expect.
    /// </summary>
    static void Ring(GameRun run)
    {
        var player = new Player(run, "hello");
        run.Report(Read("hello/news"));
        player.Press("hello/ring");
        player.Press("hello/ring");
        run.Report(Read("hello/news"));
    }

    /// <summary>
    /// Rings first, so the bell must still work after the last step and the expected lines stay the
    /// same. The walk itself reports nothing and is checked by assertions here.
    /// </summary>
    static void Walk(GameRun run)
    {
        Ring(run);
        var player = new Player(run, "hello");
        player.Until(static () => Chick() is not null, "the chick is there");
        Assert.Equal(Vector3.Zero, Chick()!.Position);

        // The goal is about 3.16 units from the start. After 0.5 seconds the chick must be 1 to 2
        // units along, and after 2 seconds within 0.1 of the goal.
        var goal = new Vector3(3, 0, 1);
        var tap = Camera.Main!.WorldToScreen(goal);
        player.Touch(tap.X, tap.Y);
        player.Wait(0.5);
        Assert.Equal("walk", Chick()!.GameObject.Get<Animator>()!.CurrentState().Name);
        Assert.InRange(Chick()!.Position.Length(), 1, 2);
        player.Wait(1.5);
        Assert.InRange(Vector3.Distance(goal, Chick()!.Position), 0, 0.1f);
        // The dot product of two unit vectors is 1 when they point the same way, so the chick must
        // face the way it walked. The upper bound leaves room for rounding.
        Assert.InRange(Vector3.Dot(Chick()!.Forward, Vector3.Normalize(goal)), 0.99f, 1.01f);

        // Looks the chick up anew at each use. An animator 10 or more units from the origin is
        // passed over, and the result is null until one is nearer.
        static Transform? Chick() => GameObject.FindAll<Animator>().Find(static animator => animator.Transform.Position.Length() < 10)?.Transform;
    }
}
