using EbonEngine;

namespace Engine.Tests;

public sealed partial class FullScreenVideoTests : IDisposable
{
    sealed partial class Game : ScriptBehaviour
    {
        public int Frames, Touches;
        protected override void OnUpdate()
        {
            Frames++;
            Touches += Input.TouchCount;
        }
    }

    readonly Stage stage = new();
    readonly Game game = new GameObject("game").Add<Game>();
    readonly List<bool> pauses = [];

    public FullScreenVideoTests()
    {
        Application.Paused += pauses.Add;
        stage.Step();
    }

    public void Dispose() => stage.Dispose();

    static string Sample => Path.Combine(AppContext.BaseDirectory, "video", "bars.mp4");

    void StepUntil(Func<bool> done, double delta = 0.01) =>
        Assert.True(SpinWait.SpinUntil(() => { stage.Step(delta: delta); Thread.Sleep(1); return done(); }, 20_000));

    [Fact]
    public void The_game_is_paused_until_the_video_has_ended()
    {
        var music = game.GameObject.Add<AudioSource>();
        music.Clip = new AudioClip("music", File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "audio", "tone.ogg")));
        music.Loop = true;
        music.Play();
        int frames = game.Frames;

        var video = new FullScreenVideo(Sample);
        StepUntil(() => stage.Draws.Count > 0);
        Assert.Equal((null, true), (Assert.Single(stage.Draws).Target, pauses is [true]));
        Assert.False(music.Playing);
        StepUntil(() => video.Ended);
        Assert.Equal((frames, false), (game.Frames, video.Failed));

        stage.Step();
        Assert.Equal((frames + 1, true, true), (game.Frames, pauses is [true, false], music.Playing));
    }

    [Theory]
    [InlineData(VideoControls.Full, false, true), InlineData(VideoControls.Skip, true, false), InlineData(VideoControls.None, false, false)]
    public void A_touch_pauses_or_skips_the_video_and_does_not_reach_the_game(VideoControls controls, bool ended, bool held)
    {
        var video = new FullScreenVideo(Sample, controls: controls);
        StepUntil(() => stage.Draws.Count > 0);
        stage.Window.Tap(10, 10);
        stage.Step();
        Assert.Equal((ended, held), (video.Ended, video.Paused));
        video.End();
        stage.Step(2);
        Assert.Equal(0, game.Touches);
    }

    [Fact]
    public void The_game_resumes_at_once_if_the_video_is_missing()
    {
        var video = new FullScreenVideo("/no/such/file.mp4");
        StepUntil(() => video.Ended);
        Assert.True(video.Failed);
        int frames = game.Frames;
        stage.Step();
        Assert.Equal(frames + 1, game.Frames);
    }
}
