using System.Text.RegularExpressions;
using static Host.Tests.Player;

namespace Host.Tests;

/// <summary>The page that leads to a first game, with its files as they stand there.</summary>
public sealed class FirstGameTests
{
    [Fact]
    public void Its_files_make_a_window_with_a_button_that_does_something()
    {
        using var game = new PlayedGame();
        game.Remove("");
        string page = File.ReadAllText(Path.Combine(PlayedGame.Root, "docs/first-game.md"));
        foreach (Match file in Regex.Matches(page, @"cat > ~/bell/(\S+) <<'END'\n(.*?)^END$", RegexOptions.Singleline | RegexOptions.Multiline))
            game.Write(file.Groups[1].Value, file.Groups[2].Value);
        game.Pack();
        Assert.Equal(["Nobody has rung yet.", "Rings so far: 2"], game.Play(Ring));
    }

    static void Ring(GameRun run)
    {
        var player = new Player(run, "hello");
        run.Tell(Read("hello/news"));
        player.Press("hello/ring");
        player.Press("hello/ring");
        run.Tell(Read("hello/news"));
    }
}
