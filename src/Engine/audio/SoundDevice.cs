using System.Numerics;

namespace EbonEngine;

/// <summary>How a voice sounds now.</summary>
/// <param name="Speed">1 is normal; pitch follows it.</param>
/// <param name="Direction">Where it comes from, as the listener sees it: x to the right, y up, z ahead. Zero is everywhere.</param>
public readonly record struct VoiceMix(float Volume, float Speed, bool Loop, Vector3 Direction);

/// <summary>
/// Where sound comes out. Distance, speed and the like are worked out above it, so that they are the same on every
/// machine. Buffers and voices are numbers, and 0 is none. No call waits for the sound card.
/// </summary>
public abstract class SoundDevice : IDisposable
{
    /// <summary>The machine's sound card, or silence where there is none.</summary>
    /// <param name="clock">The engine's seconds, by which silent sounds end.</param>
    public static SoundDevice Open(Func<double> clock) => (SoundDevice?)OpenAlDevice.TryOpen() ?? new SilentDevice(clock);

    // Loading and unloading may come from any thread.

    /// <summary>A buffer with a whole sound or its first piece. Voices that play it meanwhile go on with what is added.</summary>
    internal abstract int Load(in SoundData sound);
    /// <summary>Adds the next piece. False when the buffer has been unloaded.</summary>
    internal abstract bool Extend(int buffer, in SoundData piece);
    /// <summary>No other piece follows, though one was promised.</summary>
    internal void Complete(int buffer) => Extend(buffer, new([], 1, 1, GoesOn: false));
    /// <summary>When no voice plays it.</summary>
    internal abstract void Unload(int buffer);

    /// <summary>0 when every voice is taken.</summary>
    internal abstract int Play(int buffer, in VoiceMix mix);
    internal abstract void Adjust(int voice, in VoiceMix mix);
    internal abstract void Pause(int voice);
    internal abstract void Resume(int voice);
    /// <summary>Frees the voice, also one that has ended.</summary>
    internal abstract void Stop(int voice);
    internal abstract bool HasEnded(int voice);
    /// <summary>Holds every voice where it is.</summary>
    internal abstract void Hold(bool held);

    public virtual void Dispose() { }
}
