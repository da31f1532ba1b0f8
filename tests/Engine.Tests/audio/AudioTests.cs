/*
 * Tests when sounds load, start, pause and end, and with which volume, speed and direction they
 * are mixed. The tests share a Stage and one AudioSource, which xUnit creates anew for each test.
 * They build clips in memory or read a small Ogg file, call Play, and move time on with
 * stage.Step, so that lengths are checked without waiting for them. What would be heard is read
 * from stage.Sound.Heard. One test instead runs an engine with the device that SoundDevice.Open
 * gives, on a real clock.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public sealed class AudioTests : IDisposable
{
    readonly Stage stage = new();
    /// <summary>
    /// Field initialisers run in their written order, so the Stage exists before this object is
    /// created.
    /// </summary>
    readonly AudioSource source = new GameObject("source").Add<AudioSource>();
    public void Dispose() => stage.Dispose();

    static byte[] Ogg => File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "audio", "tone.ogg"));

    /// <summary>
    /// Builds a WAVE file of zero bytes with a 44-byte header. The first size is 36 + size because
    /// it leaves out its own four bytes and the four before them. Half a second with the default
    /// values is 4000 samples, or 8000 bytes.
    /// </summary>
    static byte[] Wave(double seconds, int format = 1, int bits = 16, int channels = 1, int rate = 8000)
    {
        var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        int size = (int)(seconds * rate) * channels * bits / 8;
        writer.Write("RIFF"u8); writer.Write(36 + size); writer.Write("WAVEfmt "u8); writer.Write(16);
        writer.Write((short)format); writer.Write((short)channels); writer.Write(rate); writer.Write(rate * channels * bits / 8);
        writer.Write((short)(channels * bits / 8)); writer.Write((short)bits); writer.Write("data"u8); writer.Write(size); writer.Write(new byte[size]);
        return file.ToArray();
    }

    /// <summary>
    /// Loading goes on in the background, so this waits until the state is no longer Loading, for
    /// up to a minute. The result may be Failed as well as Loaded, and callers check which.
    /// </summary>
    static AudioClip Loaded(byte[] file)
    {
        var clip = new AudioClip("clip", file);
        Assert.Equal(AudioLoadState.Unloaded, clip.LoadState);
        clip.Load();
        Assert.True(SpinWait.SpinUntil(() => clip.LoadState != AudioLoadState.Loading, 60_000));
        return clip;
    }

    [Fact]
    public void Sounds_of_each_format_load_and_know_their_length()
    {
        byte[][] files = [Ogg, Wave(0.5), Wave(0.5, bits: 8, channels: 2), Wave(0.5, bits: 24), Wave(0.5, bits: 32), Wave(0.5, format: 3, bits: 32)];
        foreach (byte[] file in files)
        {
            var clip = Loaded(file);
            Assert.Equal((AudioLoadState.Loaded, 0.5f), (clip.LoadState, clip.Length));
        }
    }

    [Fact]
    public void A_damaged_sound_fails_and_is_silent()
    {
        // In order: nothing, too little for a header, an Ogg file cut short, too many channels, an
        // unsupported format, and a RIFF header without chunks.
        byte[][] files = [[], [1, 2, 3], Ogg[..100], Wave(0.5, channels: 9), Wave(0.5, format: 85), "RIFF0000WAVE"u8.ToArray()];
        foreach (byte[] file in files)
        {
            source.Clip = Loaded(file);
            source.Play();
            Assert.Equal((AudioLoadState.Failed, false), (source.Clip!.LoadState, source.Playing));
        }
    }

    [Fact]
    public void A_clip_played_before_it_is_loaded_starts_once_it_is()
    {
        source.Clip = new AudioClip("late", Wave(0.5));
        // The closed gate holds the loading back, so Play is certain to come before the clip is
        // ready. The source counts as playing while it waits.
        stage.Sound.LoadingGate.Reset();
        source.Play();
        stage.Sound.LoadingGate.Set();
        Assert.True(source.Playing);
        Assert.True(SpinWait.SpinUntil(() => source.Clip.LoadState == AudioLoadState.Loaded, 60_000));
        // The sound starts in this step, so its 10 seconds are not taken off the clip. After 0.4 s
        // more the half second still runs, and after 0.6 s it is over.
        stage.Step(delta: 10);
        stage.Step(delta: 0.4);
        Assert.True(source.Playing);
        stage.Step(delta: 0.2);
        Assert.False(source.Playing);
    }

    [Fact]
    public void Pausing_speed_and_loops_decide_when_a_sound_ends()
    {
        source.Clip = Loaded(Wave(1));
        source.Play();
        stage.Step(delta: 0.5);
        source.Pause();
        stage.Step(delta: 10);
        Assert.False(source.Playing);
        // Half a second is left, as the 10 s of the pause do not count. At half speed it lasts 1
        // s: still playing after 0.1 + 0.7, over after another 0.3.
        source.Resume();
        source.Pitch = 0.5f;
        stage.Step(delta: 0.1);
        stage.Step(delta: 0.7);
        Assert.True(source.Playing);
        stage.Step(delta: 0.3);
        Assert.False(source.Playing);

        source.Pitch = 1;
        source.Play();
        // A hidden window holds the sound as a pause does. If the 10 s counted, the clip of 1 s
        // would be over before the window is shown again.
        stage.Window.SetVisible(false);
        stage.Step(delta: 0.1);
        stage.Step(delta: 10);
        stage.Window.SetVisible(true);
        stage.Step(delta: 0.1);
        stage.Step(delta: 0.7);
        Assert.True(source.Playing);
        stage.Step(delta: 0.3);
        Assert.False(source.Playing);

        source.Loop = true;
        source.Pitch = 1;
        source.Play();
        // Five steps of 3 s go far beyond the clip's one second, so only the loop keeps it
        // playing. Unloading the clip ends even that.
        stage.Step(5, delta: 3);
        Assert.True(source.Playing);
        source.Clip.Unload();
        Assert.Equal((false, AudioLoadState.Unloaded), (source.Playing, source.Clip.LoadState));
    }

    [Fact]
    public void Losing_the_clip_or_being_disabled_ends_a_sound()
    {
        var clip = Loaded(Wave(1));
        // Destroying the clip has to come last, because the earlier rounds assign the same clip
        // again.
        Action[] ends = [() => source.Clip = null, () => source.Enabled = false, () => source.GameObject.Active = false, () => EngineObject.DestroyNow(clip)];
        foreach (var end in ends)
        {
            source.Clip = clip;
            source.Enabled = true;
            source.GameObject.Active = true;
            source.Play();
            Assert.True(source.Playing);
            end();
            Assert.False(source.Playing);
            // Resume continues only a paused sound. Pausing one that has already ended must not
            // make it resumable.
            source.Pause();
            source.Resume();
            Assert.False(source.Playing);
        }
    }

    [Fact]
    public void OpenAL_with_a_null_output_plays_like_a_sound_card()
    {
        var time = System.Diagnostics.Stopwatch.StartNew();
        // The device and the engine read the same clock, which runs in real time here.
        double Clock() => time.Elapsed.TotalSeconds;
        var device = SoundDevice.Open(Clock);
        // With this setting OpenAL Soft opens a null output, which needs no sound card, so falling
        // back to the silent device would be a failure. Elsewhere either device is accepted.
        if (Environment.GetEnvironmentVariable("ALSOFT_DRIVERS") == "null") Assert.IsNotType<SilentDevice>(device);
        using var engine = new EbonEngine.Engine(new HiddenWindow(8, 8), new RecordingDevice(), Clock, device);
        new GameObject("ears").Add<AudioListener>();
        var bird = new GameObject("bird").Add<AudioSource>();
        bird.Clip = Loaded(Ogg);
        bird.SpatialBlend = 1;
        bird.MaxDistance = 10;
        bird.Loop = true; // however long these frames take
        bird.Play();
        // Ten steps of one unit take the bird from the listener's place to its MaxDistance while
        // it plays.
        for (int i = 0; i < 10; i++) { bird.Transform.Position += Vector3.UnitX; engine.Step(); }
        Assert.True(bird.Playing);
        bird.Pause();
        engine.Step();
        bird.Resume();
        bird.Loop = false;
        Assert.True(SpinWait.SpinUntil(() => { engine.Step(); return !bird.Playing; }, 60_000));
        // The tone lasts half a second. Less than 0.4 s would mean that it was cut off or not
        // played in real time.
        Assert.True(time.Elapsed.TotalSeconds > 0.4);

        // Paused before it is decoded up to its start.
        foreach (int pause in (int[])[0, 300])
        {
            // The start lies 0.1 s before the end of ten minutes, so there is much to decode and
            // little to play. Resuming is tried at once and after 300 ms, and both times the sound
            // has to reach its end.
            bird.Clip = Loaded(Wave(600));
            bird.PlayFrom(599.9f);
            bird.Pause();
            Thread.Sleep(pause);
            bird.Resume();
            engine.Step();
            Assert.True(SpinWait.SpinUntil(() => { engine.Step(); return !bird.Playing; }, 60_000));
        }
    }

    [Fact]
    public void A_sound_that_starts_in_the_middle_ends_on_time()
    {
        source.Clip = Loaded(Wave(2));
        // 0.5 s of the 2 s are left: playing after 0.4 s, over after 0.6 s.
        source.PlayFrom(1.5f);
        stage.Step(delta: 0.4);
        Assert.True(source.Playing);
        stage.Step(delta: 0.2);
        Assert.False(source.Playing);
        // A start beyond the end plays nothing, unless the source loops.
        source.PlayFrom(2.5f);
        Assert.False(source.Playing);
        source.Loop = true;
        source.PlayFrom(2.5f);
        Assert.True(source.Playing);
    }

    [Fact]
    public void Distance_direction_and_velocity_affect_the_mix()
    {
        var ears = new GameObject("ears").Add<AudioListener>();
        ears.Transform.Position = new(30, 20, 10);
        ears.Transform.EulerAngles = new(0, 90, 0); // looks along +x
        source.SpatialBlend = 1;
        source.MinDistance = 2;
        source.MaxDistance = 12;
        source.Volume = 0.5f;
        AudioListener.Volume = 0.5f;
        source.Clip = Loaded(Wave(1));
        source.Loop = true;
        source.Play();
        // Puts the source at one offset from the listener, then at another one second later, and
        // returns the only voice heard. The difference is thus the velocity in units per second,
        // and two equal offsets mean a source at rest.
        VoiceMix At(Vector3 place, Vector3 before)
        {
            source.Transform.Position = ears.Transform.Position + before;
            stage.Step();
            source.Transform.Position = ears.Transform.Position + place;
            stage.Step(delta: 1);
            return Assert.Single(stage.Sound.Heard);
        }

        var ahead = At(new(7, 0, 0), new(7, 0, 0));
        // A distance of 7 is halfway between 2 and 12, which halves the volume. With 0.5 for the
        // source and 0.5 for the listener that gives 0.125.
        Assert.Equal((0.125f, 1), (ahead.Volume, ahead.Speed));
        // Directions are relative to the listener, with +z ahead and +x to the right. It looks
        // along the world's +x, so the world's -z is on its right.
        Assert.True(Vector3.Distance(Vector3.UnitZ, ahead.Direction) < 0.001f);
        Assert.True(Vector3.Distance(Vector3.UnitX, At(new(0, 0, -2), new(0, 0, -2)).Direction) < 0.001f);
        // Within MinDistance the two volumes alone count, 0.5 * 0.5. Beyond MaxDistance nothing is
        // left.
        Assert.Equal((0.25f, 0), (At(new(1, 0, 0), new(1, 0, 0)).Volume, At(new(0, 20, 0), new(0, 20, 0)).Volume));
        // The source approaches by 34.3 units in a second, a tenth of the speed of sound in air.
        // 343 / (343 - 34.3) is about 1.11.
        Assert.InRange(At(new(5, 0, 0), new(39.3f, 0, 0)).Speed, 1.10f, 1.12f);
        Assert.Equal(1, At(new(5, 0, 0), new(200, 0, 0)).Speed); // it has jumped
        Assert.Equal(At(new(5, 0, 0), new(54.9f, 0, 0)).Speed, At(new(5, 0, 0), new(55.1f, 0, 0)).Speed, 0.01); // a fast flight does not flutter
        source.DopplerLevel = 0;
        Assert.Equal(1, At(new(5, 0, 0), new(39.3f, 0, 0)).Speed);
        source.SpatialBlend = 0;
        // Without spatial blend neither the 100 units nor the movement matter, and the direction
        // is zero.
        Assert.Equal(new VoiceMix(0.25f, 1, true, Vector3.Zero), At(new(100, 0, 0), default));
    }

    [Fact]
    public void A_sound_that_is_muted_and_moved_during_a_pause_resumes_silently_and_without_a_Doppler_effect()
    {
        source.SpatialBlend = 1;
        source.Loop = true;
        source.Clip = Loaded(Wave(1));
        source.Play();
        stage.Step(2);
        source.Pause();
        source.Transform.Position = new(0, 0, 1);
        stage.Step();
        source.Volume = 0;
        source.Resume();
        // No step has run since Resume, so the volume set during the pause must already hold when
        // the sound comes back. Otherwise a moment of the old volume would be heard.
        Assert.Equal(0, Assert.Single(stage.Sound.Heard).Volume);
        stage.Step();
        // The move during the pause must not be taken for a velocity.
        Assert.Equal(1, Assert.Single(stage.Sound.Heard).Speed);
    }

    [Fact]
    public void Both_channels_of_a_positional_sound_together_are_as_loud_as_a_mono_one()
    {
        // A positional stereo sound gives each channel half the volume, since both come from one
        // place and add up. Without spatial blend the channels keep their full volume.
        foreach (var (channels, blend, volume) in ((int, float, float)[])[(1, 1, 1), (2, 1, 0.5f), (2, 0, 1)])
        {
            source.Clip = Loaded(Wave(1, channels: channels));
            source.SpatialBlend = blend;
            source.Play();
            Assert.Equal(volume, Assert.Single(stage.Sound.Heard).Volume);
        }
    }

    [Fact]
    public void A_cut_of_the_camera_that_listens_changes_no_pitch()
    {
        Camera eye = new GameObject("eye").Add<Camera>(), shot = new GameObject("shot").Add<Camera>();
        eye.GameObject.Add<AudioListener>();
        shot.Transform.Position = new(40, 0, 0);
        source.SpatialBlend = 1;
        source.Loop = true;
        source.Clip = Loaded(Wave(1));
        source.Play();
        // Moves the source by 3.43 units in 0.1 s, which is 34.3 units per second and enough for a
        // clear Doppler effect.
        float Speed()
        {
            source.Transform.Position += new Vector3(0, 0, 3.43f);
            stage.Step(delta: 0.1);
            return Assert.Single(stage.Sound.Heard).Speed;
        }

        foreach (var seen in (Camera?[])[shot, null])
        {
            // The first call only brings the source into steady motion, so that its result is not
            // compared.
            Speed();
            float before = Speed();
            // The cut shifts the place of listening by 40 units within one step. Taken for a
            // movement of the listener, it would change the speed.
            eye.Shot = seen;
            Assert.Equal(before, Speed(), 0.01);
        }

        // What hangs on the camera is at the shot only while it is heard.
        eye.Shot = shot;
        stage.Step();
        source.Transform.SetParent(eye.Transform);
        source.Play();
        stage.Step(delta: 1);   // slow enough for the Doppler effect
        Assert.Equal(1, Assert.Single(stage.Sound.Heard).Speed);
    }
}
