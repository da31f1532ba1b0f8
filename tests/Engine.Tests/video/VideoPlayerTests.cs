/*
 * Drives a VideoPlayer on a stepped Stage and checks its playback, its sound, its failures and the
 * release of what it opened. The constructor makes one player with an audio source and a target,
 * and its events append to a shared list, whose order the tests compare. Stage time moves by the
 * deltas that a test passes, while the decoder works in real time, so StepUntil keeps stepping
 * until a condition holds or a minute is over. The release tests find the decoder's process and
 * the video's thread under /proc, so they need Linux.
 */
using System.Diagnostics;
using EbonEngine;

namespace Engine.Tests;

public sealed class VideoPlayerTests : IDisposable
{
    readonly Stage stage = new();
    readonly VideoPlayer player;
    readonly List<string> told = [];

    public VideoPlayerTests()
    {
        var screen = new GameObject("screen");
        player = screen.Add<VideoPlayer>();
        player.Sound = screen.Add<AudioSource>();
        player.Target = new RenderTexture(64, 48);
        player.Prepared += () => told.Add("prepared");
        player.Ended += () => told.Add("ended");
        player.Failed += cause => told.Add("failed: " + cause);
    }

    public void Dispose() => stage.Dispose();

    static string Sample => Path.Combine(AppContext.BaseDirectory, "video", "bars.mp4");

    /// <summary>The decoder is a separate process that runs in real time.</summary>
    void StepUntil(Func<bool> done, double delta = 0) =>
        Assert.True(SpinWait.SpinUntil(() => { stage.Step(delta: delta); Thread.Sleep(1); return done(); }, 60_000));

    [Fact]
    public void A_video_waits_for_Play_and_ends_by_itself()
    {
        player.File = Sample;
        player.Prepare();
        StepUntil(() => told.Count > 0);
        Assert.Equal(["prepared"], told);
        Assert.Equal((64, 48, 1f, false), (player.Width, player.Height, player.Length, player.Playing));
        // Preparing has already drawn into the target, though Play has not been called.
        Assert.Contains(stage.Draws, draw => draw.Target == player.Target);

        player.Play();
        Assert.True(player.Sound!.Playing);
        stage.Step(delta: 0.3);
        player.Pause();
        // Five seconds pass in a video of one second; the position must stay at the 0.3 of the
        // step before the pause.
        stage.Step(delta: 5);
        Assert.Equal((0.3f, false), (player.Position, player.Sound.Playing));
        player.Play();
        Assert.True(player.Sound.Playing);
        // The remaining 0.7 seconds take about fourteen steps of 0.05; the second entry in the
        // list is the end.
        StepUntil(() => told.Count > 1, delta: 0.05);
        Assert.Equal(["prepared", "ended"], told);
        Assert.False(player.Playing || player.Sound.Playing);
    }

    /// <summary>
    /// The steps of a row run in order, 0.02 seconds apart. The last row does both halves in one
    /// step, since its text starts with "disable" and also ends with "enable its source".
    /// </summary>
    [Theory, InlineData("hide", "show", "play"), InlineData("hide", "play", "show"), InlineData("disable its source", "enable its source")]
    [InlineData("disable and enable its source")]
    public void The_sound_continues_where_the_picture_is(params string[] steps)
    {
        player.File = Sample;
        player.Prepare();
        StepUntil(() => player.IsPrepared);
        // At twice the speed it ends before the picture, unless it starts from the beginning again.
        player.Sound!.Pitch = 2;
        player.Play();
        stage.Step(delta: 0.4);
        foreach (string step in steps)
        {
            if (step == "play") player.Play();
            else if (step is "hide" or "show") player.GameObject.Active = step == "show";
            else
            {
                if (step.StartsWith("disable")) player.Sound.Enabled = false;
                if (step.EndsWith("enable its source")) player.Sound.Enabled = true;
            }
            stage.Step(delta: 0.02);
        }
        stage.Step(delta: 0.1);
        Assert.True(player.Sound.Playing);
        // At most 0.4 seconds have passed since the first interruption, so a sound restarted from
        // zero would be at 0.8 and still play. That it has ended shows that it resumed at the
        // picture's place, while the picture itself, at 0.8 at the latest, goes on.
        stage.Step(2, delta: 0.12);
        Assert.Equal((true, false), (player.Playing, player.Sound.Playing));
    }

    [Fact]
    public void An_invalid_video_fails_with_a_cause()
    {
        // The first path does not exist; the second is a readable file that holds no video.
        foreach (string file in new[] { "/no/such/file.mp4", typeof(VideoPlayer).Assembly.Location })
        {
            told.Clear();
            player.File = file;
            player.Play();
            StepUntil(() => told.Count > 0);
            Assert.StartsWith("failed: ", Assert.Single(told));
            // The prefix has 8 characters, so the cause must have at least 5.
            Assert.True(told[0].Length > 12, told[0]);
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_destroyed_player_releases_its_file(bool isPrepared)
    {
        // Ten seconds, of which the decoder reads only the beginning until its frames are taken.
        string file = Path.Combine(Directory.CreateDirectory(Application.Folders.Package).FullName, "long.y4m");
        // 64 × 48 bytes of brightness and half as many of colour make 4608 bytes after the frame's
        // header.
        byte[] frame = [.. "FRAME\n"u8, .. new byte[64 * 48 * 3 / 2]];
        File.WriteAllBytes(file, [.. "YUV4MPEG2 W64 H48 F10:1\n"u8, .. Enumerable.Repeat(frame, 100).SelectMany(static one => one)]);
        player.File = file;
        player.Play();
        if (isPrepared)
        {
            StepUntil(() => player.IsPrepared);
            // Proves that the decoder still holds the file, so that the wait after the destruction
            // cannot pass merely because decoding was over.
            Assert.True(IsRead());
        }
        told.Clear();
        EngineObject.DestroyNow(player.GameObject);
        stage.Step(3);
        Assert.Empty(told);
        Assert.True(SpinWait.SpinUntil(() => !IsOpen() && !IsRead(), 60_000));

        // Looks for the path in the command lines, so that an ffmpeg of another test does not
        // count.
        bool IsRead() => Process.GetProcessesByName("ffmpeg").Any(decoder =>
        {
            try { return File.ReadAllText($"/proc/{decoder.Id}/cmdline").Contains(file); }
            catch (IOException) { return false; } // it has just ended
        });
    }

    [Fact]
    public void A_video_that_was_prepared_on_a_page_that_is_never_shown_closes_with_it()
    {
        var page = new GameObject("page") { Active = false };
        var hidden = page.Add<VideoPlayer>();
        hidden.File = Sample;
        hidden.Prepare();
        // No stage step happens here: the thread has to appear, and later go, without a frame.
        Assert.True(SpinWait.SpinUntil(IsOpen, 20_000));
        EngineObject.DestroyNow(page);
        Assert.True(SpinWait.SpinUntil(static () => !IsOpen(), 20_000));
    }

    /// <summary>Each open video has a thread of this name.</summary>
    static bool IsOpen() => Directory.GetDirectories("/proc/self/task").Any(static thread =>
    {
        // The kernel ends the name with a line break. A thread may end between the listing and the
        // read, which then counts as not open.
        try { return File.ReadAllText(thread + "/comm") == "Video\n"; }
        catch (IOException) { return false; }
    });
}
