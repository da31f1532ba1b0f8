/*
 * Plays silent clips of 10.5 and 8 seconds on a Stage whose time the test moves, and checks that
 * they neither stop early nor play on for good.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed class LongSoundTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    static AudioClip Clip(double seconds) => new("long", WaveFile.Encode(new short[(int)(8000 * seconds)], 8000));

    [Theory, InlineData(10.5), InlineData(8)]
    public void A_sound_of_many_chunks_plays_to_its_end(double seconds)
    {
        var source = new GameObject("source").Add<AudioSource>();
        source.Clip = Clip(seconds);
        source.Play();
        Assert.True(SpinWait.SpinUntil(() => source.Clip.LoadState == AudioLoadState.Loaded, 60_000));
        stage.Step();
        // Stops 0.1 s short of the end. Each poll below adds 0.2 s, so the first one already
        // passes it.
        stage.Step(delta: seconds - 0.1);
        Assert.True(source.Playing);
        Assert.True(SpinWait.SpinUntil(() => { stage.Step(delta: 0.2); return !source.Playing; }, 60_000));
    }
}
