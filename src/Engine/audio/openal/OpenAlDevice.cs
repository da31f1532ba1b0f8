using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.Core.Contexts;
using Silk.NET.OpenAL;

namespace EbonEngine;

/// <summary>The OpenAL backend, which mixes on its own thread. It only pans by direction; attenuation is part of the volume.</summary>
sealed unsafe class OpenAlDevice : SoundDevice
{
    const SourceBoolean Spatialize = (SourceBoolean)0x1214; // AL_SOURCE_SPATIALIZE_SOFT, which makes stereo sounds positional too
    const int OutputLimiter = 0x199A; // ALC_OUTPUT_LIMITER_SOFT, which is off by default for some sample formats
    /// <summary>Seconds. A voice cannot start at the very end of its buffers.</summary>
    const float LastMoment = 0.01f;
    readonly Lock gate = new();
    readonly ALContext contexts;
    readonly AL al;
    readonly Device* device;
    readonly Context* context;
    readonly delegate* unmanaged<void*, void> pauseDevice, resumeDevice;
    // The fields below are guarded by the gate.
    readonly Dictionary<int, Sound> sounds = [];
    readonly Dictionary<uint, Voice> voices = [];
    int lastSound;
    bool closed;

    /// <summary>The OpenAL buffers of one sound, in playback order.</summary>
    sealed class Sound
    {
        public readonly List<uint> Chunks = [];
        public float Seconds;
        public bool HasMore;
    }

    sealed class Voice(Sound sound)
    {
        public readonly Sound Sound = sound;
        /// <summary>The number of chunks queued on the source.</summary>
        public int Queued;
        /// <summary>Seconds into the sound at which it begins, or goes on after an underrun; null once it has.</summary>
        public float? Start;
        public bool Loop, IsPaused;
    }

    OpenAlDevice(INativeContext library, ALContext contexts, Device* device)
    {
        this.contexts = contexts;
        this.device = device;
        int* attributes = stackalloc int[] { OutputLimiter, 1, 0 };
        context = contexts.CreateContext(device, attributes);
        contexts.MakeContextCurrent(context);
        al = new AL(library);
        al.DistanceModel(DistanceModel.None);
        pauseDevice = (delegate* unmanaged<void*, void>)contexts.GetProcAddress(device, "alcDevicePauseSOFT");
        resumeDevice = (delegate* unmanaged<void*, void>)contexts.GetProcAddress(device, "alcDeviceResumeSOFT");
    }

    /// <summary>Null if the library or the sound card is missing.</summary>
    public static OpenAlDevice? TryOpen()
    {
        if (!NativeLibrary.TryLoad("openal", typeof(OpenAlDevice).Assembly, null, out nint loaded)) return null;
        var library = new LamdaNativeContext(name => NativeLibrary.TryGetExport(loaded, name, out nint function) ? function : 0);
        var contexts = new ALContext(library);
        var device = contexts.OpenDevice(null);
        return device is null ? null : new OpenAlDevice(library, contexts, device);
    }

    /// <summary>Decoder and finalizer threads may call in after the device has been closed.</summary>
    internal override int Load(in SoundData sound)
    {
        lock (gate)
        {
            if (closed) return 0;
            var made = new Sound();
            Add(made, sound);
            sounds[++lastSound] = made;
            return lastSound;
        }
    }

    internal override bool Extend(int buffer, in SoundData chunk)
    {
        lock (gate)
        {
            if (closed || !sounds.TryGetValue(buffer, out var sound)) return false;
            float start = sound.Seconds;
            Add(sound, chunk);
            foreach (var (voice, played) in voices)
                if (played.Sound == sound) QueueChunks(voice, played, start);
            return true;
        }
    }

    void Add(Sound sound, in SoundData chunk)
    {
        sound.HasMore = chunk.HasMore;
        if (chunk.Samples.Length == 0) return;
        uint made = al.GenBuffer();
        fixed (short* samples = chunk.Samples)
            al.BufferData(made, chunk.Channels == 1 ? BufferFormat.Mono16 : BufferFormat.Stereo16, samples, chunk.Samples.Length * sizeof(short), chunk.Rate);
        if (al.GetError() != AudioError.NoError)
        {
            al.DeleteBuffer(made);
            throw new InvalidDataException("the sound card does not take it.");
        }
        sound.Chunks.Add(made);
        sound.Seconds += (float)chunk.Seconds;
    }

    /// <summary>Queues the chunks that a voice lacks. After an underrun, it resumes at the start of the new chunks.</summary>
    void QueueChunks(uint voice, Voice played, float start)
    {
        var chunks = played.Sound.Chunks;
        bool isStarved = played.Queued < chunks.Count && StateOf(voice) == SourceState.Stopped;
        for (; played.Queued < chunks.Count; played.Queued++)
        {
            uint next = chunks[played.Queued];
            al.SourceQueueBuffers(voice, 1, &next);
        }
        SetLoop(voice, played);
        if (isStarved) played.Start ??= start;
        BeginIfDecoded(voice, played);
    }

    void BeginIfDecoded(uint voice, Voice played)
    {
        var sound = played.Sound;
        if (played.IsPaused || played.Start is not { } wanted || wanted >= sound.Seconds && sound.HasMore) return;
        played.Start = null;
        al.SetSourceProperty(voice, SourceFloat.SecOffset, Math.Clamp(wanted, 0, MathF.Max(sound.Seconds - LastMoment, 0)));
        al.SourcePlay(voice);
    }

    /// <summary>Looping stays off until the sound is fully decoded, or it would wrap too early.</summary>
    void SetLoop(uint voice, Voice played) => al.SetSourceProperty(voice, SourceBoolean.Looping, played.Loop && !played.Sound.HasMore);

    SourceState StateOf(uint voice)
    {
        al.GetSourceProperty(voice, GetSourceInteger.SourceState, out int state);
        return (SourceState)state;
    }

    internal override void Unload(int buffer)
    {
        lock (gate)
        {
            if (closed || !sounds.Remove(buffer, out var sound)) return;
            foreach (uint chunk in sound.Chunks) al.DeleteBuffer(chunk);
        }
    }

    internal override int Play(int buffer, in VoiceMix mix, float start)
    {
        lock (gate)
        {
            al.GetError();   // forgets an earlier error, which would look like one of the next call
            uint voice = al.GenSource();
            if (al.GetError() != AudioError.NoError) return 0;
            var played = voices[voice] = new Voice(sounds[buffer]) { Start = start };
            al.SetSourceProperty(voice, SourceBoolean.SourceRelative, true);
            Adjust((int)voice, mix);
            QueueChunks(voice, played, 0);
            return (int)voice;
        }
    }

    internal override void Adjust(int number, in VoiceMix mix)
    {
        uint voice = (uint)number;
        al.SetSourceProperty(voice, SourceFloat.Gain, mix.Volume);
        al.SetSourceProperty(voice, SourceFloat.Pitch, mix.Speed);
        al.SetSourceProperty(voice, Spatialize, mix.Direction != Vector3.Zero);
        al.SetSourceProperty(voice, SourceVector3.Position, mix.Direction.X, mix.Direction.Y, -mix.Direction.Z);
        lock (gate)
        {
            var played = voices[voice];
            played.Loop = mix.Loop;
            SetLoop(voice, played);
        }
    }

    internal override void Pause(int voice)
    {
        lock (gate)
        {
            voices[(uint)voice].IsPaused = true;
            al.SourcePause((uint)voice);
        }
    }

    internal override void Resume(int voice)
    {
        lock (gate)
        {
            var played = voices[(uint)voice];
            played.IsPaused = false;
            if (StateOf((uint)voice) == SourceState.Paused) al.SourcePlay((uint)voice);
            else BeginIfDecoded((uint)voice, played);
        }
    }

    internal override void Stop(int voice)
    {
        lock (gate)
        {
            voices.Remove((uint)voice);
            al.DeleteSource((uint)voice);
        }
    }

    internal override bool HasEnded(int voice)
    {
        lock (gate) return voices[(uint)voice] is { IsPaused: false, Sound.HasMore: false } && StateOf((uint)voice) == SourceState.Stopped;
    }

    internal override void Hold(bool held)
    {
        var call = held ? pauseDevice : resumeDevice;
        if (call is not null) call(device);
    }

    public override void Dispose()
    {
        lock (gate)
        {
            if (closed) return;
            closed = true;
            contexts.MakeContextCurrent(null);
            contexts.DestroyContext(context);
            contexts.CloseDevice(device);
        }
    }
}
