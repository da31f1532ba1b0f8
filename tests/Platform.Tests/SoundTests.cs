/*
 * Checks soundManager, which plays background music, sounds on numbered channels and positional
 * sounds from bundles that load over several frames. Tests request sounds, step the game and
 * compare two views: Playing, the sources that play or are about to, and Device.Heard, what the
 * silent device puts out. Much of the code concerns requests that are replaced, stopped, paused or
 * muted before their clip arrives. StepUntilLoaded is what makes "does not play" meaningful there,
 * since it waits until the clip could have begun. The manager is a singleton and is created anew
 * for each test.
 */
using Client.Core;
using Client.Platform;
using Client.Res;
using EbonEngine;

namespace Platform.Tests;

public sealed class SoundTests : IDisposable
{
    readonly PackedGame game = new();
    readonly soundManager sounds;

    public SoundTests()
    {
        // The clip is named after the last part of the path, so "sound/fx/bell" holds a clip
        // called "bell", and that is the name Playing shows.
        foreach (string name in (string[])["town", "forest", "river", "fx/bell", "fx/step", "drum"])
            game.Online.Pack(PackedGame.PathOf("sound/" + name), PackedGame.Bundle(name, Clip(name[(name.LastIndexOf('/') + 1)..])));
        game.Open();
        // Drops the channels, volumes and remembered music of the previous test. The new instance
        // is created after the game is open.
        soundManager.DestroyInstance();
        sounds = soundManager.Instance;
    }

    public void Dispose()
    {
        // A test that fails early may leave the gate closed, and clips would then still be waiting
        // in their loading state during disposal.
        Device.LoadingGate.Set();
        game.Dispose();
    }

    /// <summary>
    /// Builds silence at 8000 samples per second, so the default clip lasts one second. Tests rely
    /// on that length when they step 0.6 seconds twice to pass the end.
    /// </summary>
    static AudioClip Clip(string name, double seconds = 1) => new(name, WaveFile.Encode(new short[(int)(8000 * seconds)], 8000));

    SilentDevice Device => game.Client.Stage.Sound;
    static AudioSource Music => GameObject.Find("BackgroundMusic")!.Get<AudioSource>()!;
    /// <summary>
    /// The position in this list is the channel number given to PlaySound.
    /// </summary>
    static List<AudioSource> Channels => GameObject.Find("NormalSound")!.GetAll<AudioSource>();
    static AudioSource Spare(int number) => GameObject.Find("TempBGMusic" + number)!.Get<AudioSource>()!;

    /// <summary>What is playing or about to, and how loud.</summary>
    static string[] Playing => [.. GameObject.FindAll<AudioSource>().Where(static s => s.Playing).Select(static s => $"{s.Clip!.Name} {s.Volume}").Order()];

    /// <summary>Afterwards a sound that was requested before has begun, if it is going to.</summary>
    void StepUntilLoaded(string name)
    {
        bool isLoaded = false;
        game.Load(batch =>
        {
            isLoaded = true;
            batch.ClearBatch();
        }, immediate: true, "sound/" + name);
        game.StepUntil(() => isLoaded);
        game.Step(2);
    }

    /// <summary>Afterwards a sound whose download had failed has begun, if it is going to: the client tries again every five seconds.</summary>
    void StepThroughAttempts(params string[] names)
    {
        for (int attempt = 0; attempt < 3; attempt++)
        {
            game.Step(200);
            foreach (string name in names) StepUntilLoaded(name);
        }
    }

    void StepUntilHeard(int number) => game.StepUntil(() => Device.Heard.Count == number);

    [Fact]
    public void Music_restarts_only_if_it_is_not_playing_and_new_music_replaces_it()
    {
        sounds.PlayBGMusic("town", false, 0.5f);
        StepUntilHeard(1);
        var town = Music.Clip!;
        game.Client.Stage.Step(delta: 0.6);
        // The repeated request must neither restart nor replace the music. After 0.6 + 0.6 = 1.2
        // seconds the one-second clip is over, whereas a restart here would leave it at 0.6 and
        // still playing.
        sounds.PlayBGMusic("town", false, 0.5f);
        Assert.Equal((town, 1), (Music.Clip, Device.Heard.Count));
        game.Client.Stage.Step(delta: 0.6);
        Assert.Empty(Playing);
        sounds.PlayBGMusic("town", false, 0.5f);
        Assert.Equal(["town 0.5"], Playing);

        // A volume of -1 stands for the current music volume, which is still 1 here. The old clip
        // is let go at once, before the new one has loaded.
        sounds.PlayBGMusic("forest", true, -1);
        Assert.Equal((null, AudioLoadState.Unloaded), (Music.Clip, town.LoadState));
        game.StepUntil(() => Playing is ["forest 1"]);
    }

    [Fact]
    public void Music_replaced_during_its_load_does_not_play()
    {
        // With forest already loaded, its clip arrives before that of town, though town was
        // requested first. The late town must then be ignored.
        StepUntilLoaded("forest"); // so that it comes first
        sounds.PlayBGMusic("town", true, 1);
        sounds.PlayBGMusic("forest", true, 1);
        game.StepUntil(() => Playing is ["forest 1"]);
        StepUntilLoaded("town");
        Assert.Equal(["forest 1"], Playing);

        // Three ways to end music that is still loading: muting, stopping and pausing. Pausing
        // comes last, because the river request has to survive it for the resume below.
        foreach (var (name, end) in ((string, Action)[])[("town", () => sounds.SwitchMusic(false)), ("town", sounds.StopBGMusic),
            ("river", sounds.PauseAllSound)])
        {
            game.Step(20); // its bundle closes, so it must load again
            sounds.SwitchMusic(true);
            sounds.PlayBGMusic(name, true, 1);
            end();
            StepUntilLoaded(name);
            Assert.Empty(Playing);
        }
        // Unlike stopped music in the rounds before, the paused request begins on resume, with the
        // volume set in the meantime.
        sounds.ResumeAllSound();
        sounds.SetBGMusicVolume(0.5f);
        game.StepUntil(() => Playing is ["river 0.5"]);
    }

    [Fact]
    public void While_a_clip_loads_new_music_plays_on_a_spare_channel_with_the_same_controls()
    {
        // The closed gate holds clips in the Loading state, in which they can't be unloaded. New
        // music therefore can't take over the source and moves to a spare one, so four titles need
        // the main source and three spares.
        Device.LoadingGate.Reset();
        string[] order = ["town", "forest", "river", "drum"];
        foreach (string name in order)
        {
            sounds.PlayBGMusic(name, true, 1);
            // The pattern demands exactly one playing source, so the previous music must have been
            // silenced even though its clip is still attached.
            game.StepUntil(() => Playing is [var one] && one == name + " 1");
        }
        Assert.Equal(order, ((AudioSource[])[Music, Spare(0), Spare(1), Spare(2)]).Select(static source => source.Clip!.Name));
        Assert.Contains("[Key-Path] audio data load state is not loaded,unload asset may be cause crash!! clip name:town,loadState=Loading",
            game.Client.LogLines);
        Assert.Contains("[Key-Path] Create Temp AudioSource For Background Music,Temp Count=3", game.Client.LogLines);

        Device.LoadingGate.Set();
        // Opening the gate finishes all four clips at once. One sound is heard, so the three
        // replaced titles stay silent.
        StepUntilHeard(1);
        sounds.SetBGMusicVolume(0.5f);
        // The current music is recognised on its spare source: the volume set before remains and
        // nothing plays twice.
        sounds.PlayBGMusic("drum", true, 1);
        Assert.Equal(["drum 0.5"], Playing);
        sounds.PauseBGMusic();
        Assert.Empty(Playing);
        sounds.ResumeBGMusic();
        Assert.Equal(["drum 0.5"], Playing);
        sounds.StopBGMusic();
        Assert.Empty(Playing);
        // Stopping keeps the current music in mind, so a resume brings it back from a spare source
        // too.
        sounds.ResumeBGMusic();
        Assert.Equal(["drum 0.5"], Playing);

        // All clips have loaded by now, so the next change cleans up.
        game.StepUntil(() => ((AudioSource[])[Music, Spare(0), Spare(1), Spare(2)]).All(static source => source.Clip!.LoadState == AudioLoadState.Loaded));
        // No clip is loading any more, so the music returns to the main source and the spare ones
        // are removed. The volume of -1 picks up the 0.5 set above.
        sounds.PlayBGMusic("town", true, -1);
        game.StepUntil(() => Playing is ["town 0.5"]);
        Assert.True(Music.Playing);
        Assert.Null(GameObject.Find("TempBGMusic2"));
    }

    [Fact]
    public void Music_on_a_spare_channel_stays_controllable_after_the_loading_clip_is_gone()
    {
        Device.LoadingGate.Reset();
        foreach (string name in (string[])["town", "forest"])
        {
            sounds.PlayBGMusic(name, true, 1);
            game.StepUntil(() => Playing is [var one] && one == name + " 1");
        }
        Device.LoadingGate.Set();
        game.StepUntil(static () => Music.Clip!.LoadState == AudioLoadState.Loaded);
        // Only the main source loses its clip, while forest goes on playing on the spare one. The
        // steps below show that volume, stop, resume and mute still reach it there.
        sounds.UnLoadMusic();
        Assert.Equal((null, 1), (Music.Clip, Playing.Length));
        sounds.SetBGMusicVolume(0.5f);
        Assert.Equal(["forest 0.5"], Playing);
        sounds.StopBGMusic();
        Assert.Empty(Playing);
        sounds.ResumeBGMusic();
        Assert.Equal(["forest 0.5"], Playing);
        sounds.SwitchMusic(false);
        Assert.Empty(Playing);
    }

    [Fact]
    public void A_sound_stopped_or_replaced_during_its_load_does_not_play()
    {
        // Makes bell arrive before step on channel 4, so the outdated step clip loads last and has
        // the chance to replace it.
        StepUntilLoaded("fx/bell"); // so that it comes first
        sounds.PlaySound("drum", true, 1, 3);
        sounds.StopSound(3);
        sounds.PlaySound("fx/step", true, 1, 4);
        sounds.PlaySound("fx/bell", true, 1, 4);
        game.StepUntil(() => Playing is ["bell 1"]);
        StepUntilLoaded("drum");
        StepUntilLoaded("fx/step");
        Assert.Equal(["bell 1"], Playing);

        // Channel -1 asks for a free channel. The sound has no clip yet, but StopAllSound must
        // cancel the pending request as well.
        sounds.PlaySound("river", true, 1, -1);
        sounds.StopAllSound();
        StepUntilLoaded("river");
        Assert.Empty(Playing);
    }

    [Fact]
    public void Stopping_a_channel_ends_its_sound_whether_it_is_paused_or_loading_and_no_other()
    {
        sounds.PlaySound("drum", true, 1, -1);
        sounds.PlaySound("river", true, 1, -1);
        // The two requests took channels 0 and 1 in order, so this cancels the loading drum and
        // must leave river alone.
        sounds.StopSound(0);
        game.StepUntil(() => Playing is ["river 1"]);
        StepUntilLoaded("drum");
        Assert.Equal(["river 1"], Playing);

        sounds.PlaySound("drum", true, 1, 0);
        game.StepUntil(() => Playing is ["drum 1", "river 1"]);
        sounds.PauseAllSound();
        // Stopping a paused channel also withdraws it from what the resume restarts, so only drum
        // returns.
        sounds.StopSound(1);
        sounds.ResumeAllSound();
        Assert.Equal(["drum 1"], Playing);
    }

    [Fact]
    public void A_volume_applies_to_what_is_loading_or_playing()
    {
        sounds.PlayBGMusic("town", true, 1);
        sounds.PlaySound("drum", true, 1, -1);
        // Both volumes change before the clips have loaded and must override the requested 1.
        // Music at volume 0 still plays and only becomes inaudible, so a later volume brings it
        // back.
        sounds.SetBGMusicVolume(0);
        sounds.SetSoundVolume(0.5f);
        game.StepUntil(() => Playing is ["drum 0.5", "town 0"]);
        sounds.SetBGMusicVolume(0.75f);
        sounds.SetSoundVolume(0.25f);
        Assert.Equal(["drum 0.25", "town 0.75"], Playing);
    }

    /// <summary>
    /// The cases vary how far the load has come at the pause, from the same frame to 20 frames
    /// later, and whether the clip arrives before the resume. Volume 0.5 and no looping must
    /// survive in each of them.
    /// </summary>
    [Theory, InlineData(0, false), InlineData(1, false), InlineData(0, true), InlineData(20, true)]
    public void Music_that_is_paused_while_it_loads_resumes_as_it_was_requested(int framesBefore, bool hasLoaded)
    {
        sounds.PlayBGMusic("town", false, 0.5f);
        game.Step(framesBefore);
        sounds.PauseAllSound();
        if (hasLoaded) StepUntilLoaded("town");
        Assert.Empty(Playing);
        sounds.ResumeAllSound();
        game.StepUntil(() => Playing is ["town 0.5"]);
        Assert.False(Music.Loop);
    }

    [Fact]
    public void Uncached_sounds_requested_together_all_play()
    {
        string[] names = ["drum", "fx/bell", "fx/step"];
        // No frame passes between the requests, so none of the channels has a clip yet. A channel
        // must count as taken from the request on, or the three sounds would replace one another.
        foreach (string name in names) sounds.PlaySound(name, true, 1, -1);
        game.StepUntil(() => Playing is ["bell 1", "drum 1", "step 1"]);
    }

    [Fact]
    public void Paused_music_resumes_and_stopped_or_disabled_music_restarts()
    {
        sounds.PlayBGMusic("town", false, 1);
        StepUntilHeard(1);
        game.Client.Stage.Step(delta: 0.6);
        sounds.PauseAllSound();
        Assert.Empty(Device.Heard);
        // The position survives a pause: 0.6 seconds before it and 0.6 after it pass the end of
        // the one-second clip.
        sounds.ResumeAllSound();
        Assert.Single(Device.Heard);
        game.Client.Stage.Step(delta: 0.6); // from where it was paused, this is past the end
        Assert.Empty(Playing);

        sounds.ResumeBGMusic();
        Assert.Single(Device.Heard);
        game.Client.Stage.Step(delta: 0.6);
        sounds.StopBGMusic();
        Assert.Empty(Device.Heard);
        // A stop gives up the position. The clip is still heard 0.6 seconds after this, which a
        // continuation from 0.6 could not reach.
        sounds.ResumeBGMusic();
        game.Client.Stage.Step(delta: 0.6); // from the beginning, this is before the end
        Assert.Single(Device.Heard);

        sounds.SwitchMusic(false);
        // While music is off the request is only remembered. Switching it on starts forest without
        // another call.
        sounds.PlayBGMusic("forest", true, 1);
        StepUntilLoaded("forest");
        Assert.Empty(Device.Heard);
        sounds.SwitchMusic(true);
        game.StepUntil(() => Playing is ["forest 1"]);
    }

    [Fact]
    public void A_sound_uses_the_given_channel_or_a_free_one()
    {
        sounds.SetSoundVolume(0.25f);
        // A volume of 1.5 is out of range, so the sound volume of 0.25 applies. The 0 further down
        // is in range and is used as given.
        sounds.PlaySound("drum", true, 1.5f, 3);
        StepUntilHeard(1);
        Assert.Equal(("drum", 0.25f), (Channels[3].Clip!.Name, Channels[3].Volume));

        sounds.PlaySound("fx/bell", true, 0, 3, 2);
        game.StepUntil(() => Channels[3] is { Clip.Name: "bell", Volume: 0 });
        Channels[3].Volume = 1;
        // The last argument of PlaySound arrives as the playing speed.
        game.StepUntil(() => Device.Heard is [{ Speed: 2 }]);
        // There are ten channels, 0 to 9, so the number 10 is treated as a wish for any free one.
        // Nine drums and the bell on channel 3 fill them, and the next request is refused with a
        // log line.
        for (int i = 0; i < 9; i++) sounds.PlaySound("drum", true, 1, 10);
        Assert.All(Channels, static channel => Assert.True(channel.Playing));
        sounds.PlaySound("drum", true, 1, -1);
        Assert.Contains("[Key-Path] In soundManager.PlaySound can't get a valid source, audioname = drum", game.Client.LogLines);

        sounds.StopSound(4);
        sounds.PauseSound(5);
        sounds.PauseSound(99);
        // Of ten sounds one is stopped and one paused, which leaves 8. Channel 99 doesn't exist
        // and is ignored.
        Assert.Equal(8, Playing.Length);
        sounds.ResumeAllSound();
        Assert.Equal((false, true), (Channels[4].Playing, Channels[5].Playing));
        // Switching sounds off ends them for good, so switching on restarts nothing, unlike with
        // music.
        sounds.SwitchSound(false);
        sounds.SwitchSound(true);
        Assert.Empty(Playing);
    }

    [Fact]
    public void A_cleanup_keeps_sounds_of_persistent_folders_and_releases_the_others()
    {
        // Clips under "fx" are now to be kept. Bell and drum then play one after the other on
        // channel 0, so both are unused once drum has ended.
        sounds.AddCacheType("fx");
        sounds.PlayBGMusic("town", true, 1);
        foreach (string name in (string[])["fx/bell", "drum"])
        {
            sounds.PlaySound(name, false, 1, 0);
            game.StepUntil(() => Channels[0].Clip is { LoadState: AudioLoadState.Loaded } clip && name.EndsWith(clip.Name));
            game.Client.Stage.Step(2, delta: 2);
        }
        game.Step(CommonConst.BundleDelayUnLoadFrame + 5); // their bundles close, so uncached clips must load again
        Assert.Equal(["town 1"], Playing);
        // The cleanup takes the clip even from music that is playing.
        sounds.ClearSoundCache();
        Assert.Equal((null, null), (Music.Clip, Channels[0].Clip));

        sounds.PlaySound("fx/bell", false, 1, 0);
        // The clip is there in the same frame, so it came from the cache. Drum, from a folder that
        // isn't kept, has no clip until its bundle has loaded again.
        Assert.Equal("bell", Channels[0].Clip!.Name);
        sounds.PlaySound("drum", false, 1, 1);
        Assert.Null(Channels[1].Clip);
        game.StepUntil(() => Channels[1].Playing);

        // Removing the folder from the kept ones doesn't matter until the next unload, after which
        // bell has to load as well.
        sounds.DeleteCache("fx");
        sounds.UnLoadSoundCache();
        sounds.PlaySound("fx/bell", false, 1, 2);
        Assert.Null(Channels[2].Clip);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void After_an_update_changed_sounds_are_loaded_anew_and_the_others_go_on(bool isDownloaded)
    {
        sounds.AddCacheType("fx");
        Request();
        StepUntilHeard(2);
        // Nothing has changed yet, so running sounds go on, and the repeated music request finds
        // its title playing and leaves it alone.
        sounds.OutdateFiles();
        sounds.PlayBGMusic("town", true, 1);
        Assert.Equal(["bell 1", "town 1"], Playing);
        Assert.Equal(2, Device.Heard.Count);

        string[] changed = [PackedGame.PathOf("sound/town"), PackedGame.PathOf("sound/fx/bell")];
        // The new versions last two seconds instead of one, so the length of a clip tells which
        // version is in use.
        game.Online.Offer(changed[0], PackedGame.Bundle("town", Clip("town", 2)));
        game.Online.Offer(changed[1], PackedGame.Bundle("bell", Clip("bell", 2)));
        game.Open();
        game.Step(20); // the old bundles close
        // The changed files are either fetched before they are declared outdated or left for the
        // request itself to download.
        if (isDownloaded)
        {
            foreach (string path in changed) game.Online.Ask(path, AssetPRI.DownloadPRI_Common);
            game.StepUntil(() => game.Online.Answers.Count == 2);
        }
        sounds.OutdateFiles();
        // Being outdated doesn't interrupt a sound. The old version plays until the same sound is
        // requested again, which then loads the new one.
        Assert.Equal(["bell 1", "town 1"], Playing);
        Request();
        game.StepUntil(() => Music.Clip is { Length: 2 } && Channels[0].Clip is { Length: 2 });

        void Request()
        {
            sounds.PlayBGMusic("town", true, 1);
            sounds.PlaySound("fx/bell", true, 1, 0);
        }
    }

    [Fact]
    public void A_missing_sound_is_logged_and_retried()
    {
        // The bundle exists and loads, but it holds a text asset instead of a clip, so the failure
        // appears only after loading.
        game.PackAssets("sound/empty", new TextAsset("other", new byte[1]));
        sounds.PlaySound("", false, 1, 0);
        sounds.PlaySound("empty", false, 1, 0);
        game.StepUntil(() => game.Client.LogLines.Contains("load clip:empty is null !"));
        // The failed result is remembered, so this second request is answered from the cache with
        // another log line.
        sounds.PlaySound("empty", false, 1, 0);
        Assert.Contains("[Key-Path] In soundManager.PlaySound clip is null, audioname = empty, can't play in cache!", game.Client.LogLines);
        Assert.Empty(Playing);

        game.PackAssets("sound/empty", Clip("empty"));
        game.Step(20); // the old bundle closes
        // The remembered failure isn't final: once the bundle has been replaced and the old one
        // closed, a request loads the clip and plays it.
        sounds.PlaySound("empty", true, 1, 0);
        game.StepUntil(() => Playing is ["empty 1"]);
    }

    [Fact]
    public void A_positional_sound_repeats_after_its_interval_or_loops()
    {
        // The trailing 2 is the pause in seconds between repetitions. Without it, as for step, the
        // sound loops. The 20 and 5 are the maximum and minimum distance.
        sounds.Play3DSound("drum", 1, 2, 3, 20, 5, 2);
        sounds.Play3DSound("fx/step", 0, 0, 0, 20, 5);
        StepUntilHeard(2);
        var drum = GameObject.Find("drum")!.Get<AudioSource>()!;
        Assert.Equal((new(1, 2, 3), 1, 20, 5, false), (drum.Transform.Position, drum.SpatialBlend, drum.MaxDistance, drum.MinDistance, drum.Loop));

        List<int> begun = [];
        // Covers 70 x 0.1 = 7 seconds. A one-second clip and a two-second pause put the starts 3
        // seconds, or 30 steps, apart, and the range up to 32 allows for frames lost at the
        // changes.
        for (int tenth = 0; tenth < 70; tenth++)
        {
            bool before = drum.Playing;
            game.Client.Stage.Step(delta: 0.1);
            if (drum.Playing && !before) begun.Add(tenth);
        }
        Assert.Equal(2, begun.Count);
        Assert.InRange(begun[1] - begun[0], 30, 32);
        Assert.True(GameObject.Find("fx/step")!.Get<AudioSource>()!.Playing);

        var step = GameObject.Find("fx/step")!;
        // A loop starts again when its object becomes active. Stopping the source directly is
        // different: later frames must not restart it.
        step.Active = false;
        game.Step(2);
        step.Active = true;
        game.Step();
        Assert.True(step.Get<AudioSource>()!.Playing);
        step.Get<AudioSource>()!.Stop();
        game.Step(2);
        Assert.False(step.Get<AudioSource>()!.Playing);

        sounds.CleanAll3DSound();
        game.Step(2);
        Assert.Empty(Playing);
    }

    [Fact]
    public void Positional_sounds_are_heard_from_the_scripts_own_listener_or_else_from_the_object_Sound()
    {
        var eye = new GameObject("eye").Add<AudioListener>();
        eye.Transform.Position = new(100, 0, 0);
        // The manager is created again now that a listener exists, so that it meets the scripts'
        // own listener from the start.
        soundManager.DestroyInstance();
        soundManager.Instance.Play3DSound("drum", 100, 0, 0, 20, 5);
        StepUntilHeard(1);
        Assert.Equal(1, Device.Heard[0].Volume);
        // Without that listener the one on the object Sound takes over. The source at 100 is
        // farther from it than the maximum distance of 20, so its volume falls from 1 to 0.
        eye.Enabled = false;
        game.Step();
        Assert.Equal(0, Device.Heard[0].Volume);
    }

    [Theory, InlineData(0), InlineData(20)]
    public void Positional_sounds_follow_the_players_volume_mute_pause_and_stop(int framesBefore)
    {
        sounds.SetSoundVolume(0.5f);
        sounds.Play3DSound("river", 0, 0, 0, 20, 5);
        game.Step(framesBefore);
        sounds.PauseAllSound();
        StepUntilLoaded("river");
        Assert.Empty(Device.Heard);

        // The player opens the settings, and closes them.
        sounds.SwitchSound(false);
        // The volume changes while sounds are off. It must not become audible yet, so the resumed
        // river runs at 0 and takes up 0.25 only when sounds are switched on.
        sounds.SetSoundVolume(0.25f);
        sounds.ResumeAllSound();
        game.StepUntil(() => Playing is ["river 0"]);
        sounds.SwitchSound(true);
        Assert.Equal(["river 0.25"], Playing);

        sounds.StopAllSound();
        game.Step(20);
        Assert.Empty(Playing);
        // Positional sounds stay stopped for as long as nobody resumes them, but they are not
        // forgotten. One requested afterwards starts with the current volume.
        sounds.ResumeAllSound();
        Assert.Equal(["river 0.25"], Playing);
        sounds.Play3DSound("drum", 0, 0, 0, 20, 5);
        game.StepUntil(() => Playing is ["drum 0.25", "river 0.25"]);
    }

    [Fact]
    public void Music_that_could_not_be_downloaded_plays_later_unless_it_was_replaced_and_so_does_a_waterfall()
    {
        // These clips last 100 seconds, so one that has begun is still playing when the tests
        // check it many frames later.
        foreach (string name in (string[])["inn", "harbour", "waterfall"])
            game.Online.Offer(PackedGame.PathOf("sound/" + name), PackedGame.Bundle(name, Clip(name, seconds: 100)));
        game.Open();
        game.Online.Misbehave = static _ => new TestServer.Trouble { Status = 503 };
        sounds.PlayBGMusic("inn", true, 1);
        sounds.PlayBGMusic("harbour", true, 0.5f);
        sounds.Play3DSound("waterfall", 0, 0, 0, 20, 1);
        game.StepUntil(() => game.Client.LogLines.Count(static line => line.Contains("Download Resource Failed")) == 3);
        game.Online.Misbehave = null;
        // The sounds begin without a new request once downloads work. Harbour keeps its volume of
        // 0.5, and inn stays silent because it was replaced before its download succeeded.
        game.StepUntil(() => Playing is ["harbour 0.5", "waterfall 1"]);

        game.Online.Misbehave = static _ => new TestServer.Trouble { Status = 503 };
        sounds.PlayBGMusic("inn", true, 1);
        // The log keeps the three earlier failures, so inn's makes four.
        game.StepUntil(() => game.Client.LogLines.Count(static line => line.Contains("Download Resource Failed")) == 4);
        sounds.PlayBGMusic("town", true, 1);
        game.Online.Misbehave = null;
        game.StepUntil(() => Playing is ["town 1", "waterfall 1"]);
        StepThroughAttempts("inn");
        Assert.Equal(["town 1", "waterfall 1"], Playing);
    }

    [Fact]
    public void A_looping_sound_that_could_not_be_downloaded_plays_later_unless_it_was_stopped()
    {
        foreach (string name in (string[])["brook", "wind", "chime"])
            game.Online.Offer(PackedGame.PathOf("sound/" + name), PackedGame.Bundle(name, Clip(name, seconds: 100)));
        game.Open();
        game.Online.Misbehave = static _ => new TestServer.Trouble { Status = 503 };
        sounds.PlaySound("brook", true, 1, 0);
        sounds.PlaySound("wind", true, 1, 1);
        sounds.PlaySound("chime", false, 1, 2);
        game.StepUntil(() => game.Client.LogLines.Count(static line => line.Contains("Download Resource Failed")) == 3);
        // Wind is stopped after its download failed, which must cancel the later start. The volume
        // set next has to reach the waiting brook.
        sounds.StopSound(1);
        sounds.SetSoundVolume(0.5f);
        game.Online.Misbehave = null;
        game.StepUntil(() => Playing.Contains("brook 0.5"));
        StepThroughAttempts("wind", "chime");
        // Chime was to play once and is dropped after a failed download. Only the loop that nobody
        // stopped is made up for.
        Assert.Equal(["brook 0.5"], Playing);
    }

    [Fact]
    public void Sounds_that_load_during_a_pause_start_paused()
    {
        sounds.PlaySound("drum", true, 1, -1);
        sounds.PlaySound("river", true, 1, -1);
        sounds.PauseAllSound();
        // Nothing is heard during the pause, so the wait watches the state of the clips. The three
        // extra frames would reveal a sound that starts in spite of the pause.
        game.StepUntil(() => Channels.Count(static channel => channel.Clip is { LoadState: AudioLoadState.Loaded }) == 2);
        game.Step(3);
        Assert.Empty(Device.Heard);
        sounds.ResumeAllSound();
        StepUntilHeard(2);
    }

    [Fact]
    public void A_channel_paused_while_its_sound_loads_plays_only_what_is_requested_later()
    {
        sounds.PlaySound("drum", true, 1, 3);
        sounds.PlaySound("river", true, 1, 4);
        sounds.PauseSound(3);
        sounds.PauseSound(4);
        // Channel 4 was paused for river. The newer request isn't bound by that pause and plays,
        // and river is dropped instead of returning on resume.
        sounds.PlaySound("fx/bell", true, 1, 4);
        game.StepUntil(() => Channels[3].Clip is { LoadState: AudioLoadState.Loaded } && Channels[4].Clip is { LoadState: AudioLoadState.Loaded });
        game.Step(3);
        Assert.Equal(["bell 1"], Playing);
        sounds.ResumeAllSound();
        Assert.Equal(["bell 1", "drum 1"], Playing);
    }

    [Fact]
    public void A_sound_played_during_a_pause_leaves_the_paused_loops_their_channels()
    {
        sounds.PlaySound("river", true, 1, -1);
        StepUntilHeard(1);
        sounds.PlaySound("drum", false, 1, -1);
        StepUntilHeard(2);
        sounds.PauseAllSound();
        sounds.PlaySound("fx/bell", true, 1, -1);
        StepUntilHeard(1);
        // River's paused loop keeps its channel, but the paused one-shot drum gives up its own. Of
        // the 11 bell requests 9 find a place in the ten channels, and river returns as the tenth
        // sound.
        for (int click = 0; click < 10; click++) sounds.PlaySound("fx/bell", true, 1, -1);
        sounds.ResumeAllSound();
        Assert.Equal([.. Enumerable.Repeat("bell 1", 9), "river 1"], Playing);
    }

    [Fact]
    public void A_sound_that_ended_in_the_frame_of_the_pause_is_not_resumed()
    {
        sounds.PlaySound("drum", false, 1, 0);
        StepUntilHeard(1);
        Routines.Start(PauseInTheNextFrame());
        // The step of 2 seconds carries the one-second clip past its end in the very frame in
        // which the routine pauses. The sound must not be noted as paused, or the resume would
        // play it again.
        game.Client.Stage.Step(delta: 2);
        sounds.ResumeAllSound();
        Assert.Empty(Playing);

        IEnumerator<Wait?> PauseInTheNextFrame()
        {
            // Delays the pause to the stepped frame. Without it the routine would pause as soon as
            // it is started, while the sound is still playing.
            yield return null;
            sounds.PauseAllSound();
        }
    }
}
