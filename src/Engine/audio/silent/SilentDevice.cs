namespace EbonEngine;

/// <summary>An audio backend without output that still keeps playback time, for tests and machines without a sound card.</summary>
public sealed class SilentDevice(Func<double> clock) : SoundDevice
{
    /// <summary>For the buffers and the numbers, which loading threads use too. Only the main thread uses voices.</summary>
    readonly Lock gate = new();
    readonly Dictionary<int, (double Seconds, bool HasMore)> lengths = [];
    readonly Dictionary<int, Voice> voices = [];
    int lastNumber;
    double? heldSince;
    /// <summary>How long it has been held in all, up to the last change.</summary>
    double heldSeconds;

    sealed class Voice
    {
        public int Buffer;
        public double Played, Since;
        public VoiceMix Mix;
        public bool Paused;
    }

    /// <summary>The voices that are not paused, in the order in which they started.</summary>
    public IReadOnlyList<VoiceMix> Heard => [.. voices.OrderBy(voice => voice.Key).Where(voice => !voice.Value.Paused).Select(voice => voice.Value.Mix)];

    /// <summary>Tests reset it to keep clips in the loading state.</summary>
    public ManualResetEventSlim LoadingGate { get; } = new(initialState: true);

    internal override int Load(in SoundData sound)
    {
        LoadingGate.Wait();
        lock (gate) { lengths[++lastNumber] = (sound.Seconds, sound.HasMore); return lastNumber; }
    }

    internal override bool Extend(int buffer, in SoundData chunk)
    {
        lock (gate)
        {
            if (!lengths.TryGetValue(buffer, out var before)) return false;
            lengths[buffer] = (before.Seconds + chunk.Seconds, chunk.HasMore);
            return true;
        }
    }

    internal override void Unload(int buffer)
    {
        lock (gate) lengths.Remove(buffer);
    }

    internal override int Play(int buffer, in VoiceMix mix, float start)
    {
        lock (gate)
        {
            voices[++lastNumber] = new() { Buffer = buffer, Played = start, Since = Now, Mix = mix };
            return lastNumber;
        }
    }

    internal override void Adjust(int voice, in VoiceMix mix) => At(voice).Mix = mix;
    internal override void Pause(int voice) => At(voice).Paused = true;
    internal override void Resume(int voice) => At(voice).Paused = false;
    internal override void Stop(int voice) => voices.Remove(voice);

    internal override bool HasEnded(int voice)
    {
        var played = At(voice);
        lock (gate) return !played.Mix.Loop && lengths.GetValueOrDefault(played.Buffer) is { HasMore: false } length && played.Played >= length.Seconds;
    }

    internal override void Hold(bool held)
    {
        heldSeconds = clock() - Now;
        heldSince = held ? clock() : null;
    }

    double Now => (heldSince ?? clock()) - heldSeconds;

    /// <summary>Returns the voice after advancing its playback time to now.</summary>
    Voice At(int number)
    {
        var voice = voices[number];
        if (!voice.Paused) voice.Played += (Now - voice.Since) * voice.Mix.Speed;
        voice.Since = Now;
        return voice;
    }
}
