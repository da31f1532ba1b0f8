using System.Numerics;

namespace EbonEngine;

/// <summary>The current playback parameters of a voice.</summary>
/// <param name="Speed">1 is normal; the pitch changes with it.</param>
/// <param name="Direction">Towards the source in listener space: x right, y up, z forward. Zero is non-positional.</param>
public readonly record struct VoiceMix(float Volume, float Speed, bool Loop, Vector3 Direction);

/// <summary>
/// The audio backend. Attenuation and the Doppler effect are computed above it, so they are the same on every machine. Buffers
/// and voices are integer handles, and 0 is none. No call blocks on the sound card.
/// </summary>
public abstract class SoundDevice : IDisposable
{
    /// <summary>Opens the sound card, or a silent device if there is none.</summary>
    /// <param name="clock">The engine's time in seconds, which the silent device uses to end its voices.</param>
    public static SoundDevice Open(Func<double> clock) => (SoundDevice?)OpenAlDevice.TryOpen() ?? new SilentDevice(clock);

    // Load, Extend and Unload may be called from any thread.

    /// <summary>Creates a buffer from a whole sound or its first chunk. Voices continue into chunks that are appended later.</summary>
    internal abstract int Load(in SoundData sound);
    /// <summary>Appends the next chunk. False if the buffer has been unloaded.</summary>
    internal abstract bool Extend(int buffer, in SoundData chunk);
    /// <summary>Ends a buffer early, although its last chunk announced another.</summary>
    internal void Complete(int buffer) => Extend(buffer, new([], 1, 1, HasMore: false));
    /// <summary>No voice may be playing the buffer.</summary>
    internal abstract void Unload(int buffer);

    /// <summary>Returns the voice, or 0 if none is free.</summary>
    /// <param name="start">Seconds into the sound, which begins when it is decoded that far.</param>
    internal abstract int Play(int buffer, in VoiceMix mix, float start);
    internal abstract void Adjust(int voice, in VoiceMix mix);
    internal abstract void Pause(int voice);
    internal abstract void Resume(int voice);
    /// <summary>Frees the voice. A voice that has ended must be freed too.</summary>
    internal abstract void Stop(int voice);
    internal abstract bool HasEnded(int voice);
    /// <summary>Pauses or resumes the whole device.</summary>
    internal abstract void Hold(bool held);

    public virtual void Dispose() { }
}
