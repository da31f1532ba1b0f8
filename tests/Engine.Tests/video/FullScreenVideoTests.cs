/*
 * Checks that a full-screen video takes over the screen, sound and touches while the game stands
 * still, and gives them back when it ends, is skipped or fails. The Game script counts its updates
 * and touches, and the list of pauses records each change that Application.Paused reports. The
 * constructor steps one frame, so the game is already running when a test creates a video. Tests
 * then step the stage until the video reaches the state they need.
 */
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

    /// <summary>
    /// Steps one frame and sleeps a millisecond per round, which leaves time for work outside the
    /// frame. It fails after a minute instead of hanging.
    /// </summary>
    void StepUntil(Func<bool> done, double delta = 0.01) =>
        Assert.True(SpinWait.SpinUntil(() => { stage.Step(delta: delta); Thread.Sleep(1); return done(); }, 60_000));

    /// <summary>The game plays only loops, the video none.</summary>
    int HeardOfTheGame => stage.Sound.Heard.Count(static voice => voice.Loop);

    [Fact]
    public void The_game_is_paused_until_the_video_has_ended()
    {
        int frames = game.Frames;

        var video = new FullScreenVideo(Sample);
        StepUntil(() => stage.Draws.Count > 0);
        // A target of null is the screen itself, and this is the only draw. The pause has been
        // reported once.
        Assert.Equal((null, true), (Assert.Single(stage.Draws).Target, pauses is [true]));
        StepUntil(() => video.Ended);
        // Many frames were stepped, but the game's update ran in none of them.
        Assert.Equal((frames, false), (game.Frames, video.Failed));

        stage.Step();
        Assert.Equal((frames + 1, true), (game.Frames, pauses is [true, false]));
    }

    [Fact]
    public void The_game_is_silent_during_the_video_and_then_plays_what_it_wants_by_then()
    {
        var clip = new AudioClip("music", File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "audio", "tone.ogg")));
        clip.Load();
        // The clip loads in the background, and the speakers are only started once it is ready.
        Assert.True(SpinWait.SpinUntil(() => clip.LoadState == AudioLoadState.Loaded, 60_000));
        AudioSource Speaker(bool plays)
        {
            var speaker = new GameObject("speaker").Add<AudioSource>();
            speaker.Clip = clip;
            speaker.Loop = true;
            if (plays) speaker.Play();
            return speaker;
        }
        AudioSource kept = Speaker(true), stopped = Speaker(true), paused = Speaker(true), resumed = Speaker(true), started = Speaker(false);
        resumed.Pause();
        // Of the five, one is paused and one was never started, which leaves three.
        Assert.Equal(3, HeardOfTheGame);

        var video = new FullScreenVideo(Sample);
        // Each speaker changes state while the game is silent. None of this may be heard yet, but
        // it decides what plays afterwards.
        stopped.Stop();
        paused.Pause();
        resumed.Resume();
        started.Play();
        Assert.Equal(0, HeardOfTheGame);
        // Any voice heard now is the video's own, as the next line finds no loop among them.
        StepUntil(() => stage.Sound.Heard.Count > 0);
        Assert.Equal(0, HeardOfTheGame);
        video.End();
        // Again three, but different ones: kept, resumed and started.
        Assert.Equal(3, HeardOfTheGame);
        Assert.Equal([true, false, false, true, true], new[] { kept, stopped, paused, resumed, started }.Select(static speaker => speaker.Playing));
    }

    [Theory]
    [InlineData(VideoControls.Full, false, true), InlineData(VideoControls.Skip, true, false), InlineData(VideoControls.None, false, false)]
    public void A_touch_pauses_or_skips_the_video_and_does_not_reach_the_game(VideoControls controls, bool ended, bool held)
    {
        var video = new FullScreenVideo(Sample, controls: controls);
        // The tap has to wait until a picture is shown.
        StepUntil(() => stage.Draws.Count > 0);
        stage.Window.Tap(10, 10);
        stage.Step();
        Assert.Equal((ended, held), (video.Ended, video.Paused));
        // The video is heard only if the tap has neither ended nor paused it.
        Assert.Equal(!ended && !held, stage.Sound.Heard.Count > 0);
        video.End();
        // Two more frames give the game the chance to see a tap that was merely delayed.
        stage.Step(2);
        Assert.Equal(0, game.Touches);
    }

    [Fact]
    public void The_game_resumes_at_once_if_the_video_is_missing()
    {
        var video = new FullScreenVideo("/no/such/file.mp4");
        // A missing file is not an exception: the video ends by itself and is marked as failed,
        // and the game updates in the very next frame.
        StepUntil(() => video.Ended);
        Assert.True(video.Failed);
        int frames = game.Frames;
        stage.Step();
        Assert.Equal(frames + 1, game.Frames);
    }
}
