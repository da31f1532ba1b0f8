using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.Core.Contexts;
using Silk.NET.OpenAL;

namespace EbonEngine;

/// <summary>The sound card through OpenAL, whose mixer has a thread of its own. It places sounds by direction only.</summary>
sealed unsafe class OpenAlDevice : SoundDevice
{
    const SourceBoolean Spatialize = (SourceBoolean)0x1214; // AL_SOURCE_SPATIALIZE_SOFT, so that stereo sounds have a place too
    readonly Lock gate = new();
    readonly ALContext contexts;
    readonly AL al;
    readonly Device* device;
    readonly Context* context;
    readonly delegate* unmanaged<void*, void> pauseDevice, resumeDevice;
    bool closed;

    OpenAlDevice(INativeContext library, ALContext contexts, Device* device)
    {
        this.contexts = contexts;
        this.device = device;
        context = contexts.CreateContext(device, null);
        contexts.MakeContextCurrent(context);
        al = new AL(library);
        al.DistanceModel(DistanceModel.None);
        pauseDevice = (delegate* unmanaged<void*, void>)contexts.GetProcAddress(device, "alcDevicePauseSOFT");
        resumeDevice = (delegate* unmanaged<void*, void>)contexts.GetProcAddress(device, "alcDeviceResumeSOFT");
    }

    /// <summary>None where the library or the sound card is missing.</summary>
    public static OpenAlDevice? TryOpen()
    {
        if (!NativeLibrary.TryLoad("openal", typeof(OpenAlDevice).Assembly, null, out nint loaded)) return null;
        var library = new LamdaNativeContext(name => NativeLibrary.TryGetExport(loaded, name, out nint function) ? function : 0);
        var contexts = new ALContext(library);
        var device = contexts.OpenDevice(null);
        return device is null ? null : new OpenAlDevice(library, contexts, device);
    }

    /// <summary>Clips are decoded and forgotten on other threads, which may outlast the device.</summary>
    internal override int Load(in SoundData sound)
    {
        lock (gate)
        {
            if (closed) return 0;
            uint buffer = al.GenBuffer();
            fixed (short* samples = sound.Samples)
                al.BufferData(buffer, sound.Channels == 1 ? BufferFormat.Mono16 : BufferFormat.Stereo16, samples, sound.Samples.Length * sizeof(short), sound.Rate);
            if (al.GetError() == AudioError.NoError) return (int)buffer;
            al.DeleteBuffer(buffer);
            throw new InvalidDataException("the sound card does not take it.");
        }
    }

    internal override void Unload(int buffer)
    {
        lock (gate)
            if (!closed && buffer != 0) al.DeleteBuffer((uint)buffer);
    }

    internal override int Play(int buffer, in VoiceMix mix)
    {
        al.GetError();
        uint voice = al.GenSource();
        if (al.GetError() != AudioError.NoError) return 0;
        al.SetSourceProperty(voice, SourceInteger.Buffer, (uint)buffer);
        al.SetSourceProperty(voice, SourceBoolean.SourceRelative, true);
        Adjust((int)voice, mix);
        al.SourcePlay(voice);
        return (int)voice;
    }

    internal override void Adjust(int number, in VoiceMix mix)
    {
        uint voice = (uint)number;
        al.SetSourceProperty(voice, SourceFloat.Gain, mix.Volume);
        al.SetSourceProperty(voice, SourceFloat.Pitch, mix.Speed);
        al.SetSourceProperty(voice, SourceBoolean.Looping, mix.Loop);
        al.SetSourceProperty(voice, Spatialize, mix.Direction != Vector3.Zero);
        al.SetSourceProperty(voice, SourceVector3.Position, mix.Direction.X, mix.Direction.Y, -mix.Direction.Z);
    }

    internal override void Pause(int voice) => al.SourcePause((uint)voice);
    internal override void Resume(int voice) => al.SourcePlay((uint)voice);
    internal override void Stop(int voice) => al.DeleteSource((uint)voice);

    internal override bool HasEnded(int voice)
    {
        al.GetSourceProperty((uint)voice, GetSourceInteger.SourceState, out int state);
        return (SourceState)state == SourceState.Stopped;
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
