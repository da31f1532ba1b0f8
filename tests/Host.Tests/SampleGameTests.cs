using EbonEngine;
using TestServer;

namespace Host.Tests;

/// <summary>The game that comes with the client, as its player meets it.</summary>
public sealed class SampleGameTests : IDisposable
{
    readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    string[] Play(Action<GameRun> job)
    {
        game.Pack();
        return game.Play(job);
    }

    [Fact]
    public void The_game_answers_its_player_and_goes_on_in_the_next_run_with_the_scripts_of_that_day()
    {
        using (var server = new GameServer())
        {
            game.Change("files/platform/platform.lua", "127.0.0.1:7100", "127.0.0.1:" + server.Port);
            Assert.Equal(["已放灯 0 盏", "49 lanterns, 1 lanterns so far", "heard: chime, evening"], Play(FirstEvening));
            Assert.Equal(1001, BitConverter.ToInt32(Assert.Single(server.Received)));
        }
        game.Change("scripts/game.lua", "lanterns.begin(48)", "lanterns.begin(9)");
        Assert.Equal(["1 lanterns so far", "10 lanterns, 2 lanterns so far", "9 lanterns, 2 lanterns so far"], Play(SecondEvening));
    }

    static void FirstEvening(GameRun run)
    {
        Begin(run);
        run.Tell(Count());
        run.Stage.Window.Press(KeyCode.L);
        TouchWater(run);
        run.Tell($"{Lanterns()} lanterns, {Count()}");
        run.StepUntil(() => run.Stage.Sound.Heard.Count == 2, "a note sounds over the music");
        run.Tell($"heard: {string.Join(", ", GameObject.FindAll<AudioSource>().Where(static source => source.Playing).Select(static source => source.Clip!.Name).Order())}");
    }

    static void SecondEvening(GameRun run)
    {
        Begin(run);
        run.Tell(Count());
        TouchWater(run);
        run.Tell($"{Lanterns()} lanterns, {Count()}");

        // An update ends, and the scripts are loaded anew.
        Client.Core.yClientProxy.IsReConnect = true;
        Client.Core.yClientProxy.StartCoroutineFunc(Client.Core.yClientProxy.Reload());
        run.StepUntil(static () => Lanterns() == 9, "the place is built anew");
        run.Stage.Step(3);
        run.Tell($"{Lanterns()} lanterns, {Count()}");
    }

    static void Begin(GameRun run)
    {
        run.StepUntil(static () => GameObject.Find("Ferry") != null, "the scripts start");
        run.Stage.Step(30);
    }

    /// <summary>With a server the lantern comes when the server has heard of it.</summary>
    static void TouchWater(GameRun run)
    {
        int before = Lanterns();
        run.Stage.Window.Tap(700, 90);
        run.StepUntil(() => Lanterns() > before, "a lantern is set afloat");
    }

    static int Lanterns() => GameObject.FindAll<BoxCollider>().Count(static box => box.GameObject.Name == "Lantern(Clone)");
    static string Count() => GameObject.Find("Ferry/Signs/count")!.Get<TextMesh>()!.Text;
}
