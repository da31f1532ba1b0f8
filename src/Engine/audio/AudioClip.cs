namespace EbonEngine;

public enum AudioLoadState { Unloaded, Loading, Loaded, Failed }

/// <summary>
/// A sound as its file, WAV or Ogg Vorbis. Only what is played, or loaded by name, is decoded, and that away from the
/// main thread; the device then has its own copy.
/// </summary>
public sealed class AudioClip : EngineObject
{
    readonly Lock gate = new();
    readonly float length;
    SoundDevice? device;
    int buffer;
    volatile AudioLoadState state;
    /// <summary>Tells a decoder that ends whether its work is still wanted.</summary>
    int attempt;

    public AudioClip(string name, ReadOnlyMemory<byte> file) => (Name, File, length) = (name, file, SoundFile.ReadLength(file.Span));

    internal ReadOnlyMemory<byte> File { get; }
    /// <summary>Seconds at normal speed; 0 when the file does not tell.</summary>
    public float Length => length;
    public AudioLoadState LoadState => state;
    internal int Buffer => state == AudioLoadState.Loaded ? buffer : 0;

    /// <summary>Begins to load an unloaded clip. A file that has failed is not tried again.</summary>
    public void Load()
    {
        lock (gate)
        {
            if (state != AudioLoadState.Unloaded) return;
            state = AudioLoadState.Loading;
            device = Engine.Current.Sounds.Device;
            int current = ++attempt;
            ThreadPool.UnsafeQueueUserWorkItem(_ => Decode(current), null);
        }
    }

    void Decode(int current)
    {
        int made = 0;
        string? problem = null;
        try { made = device!.Load(SoundFile.Decode(File)); }
        catch (Exception e) { problem = e.Message; }
        lock (gate)
        {
            if (current != attempt) { device!.Unload(made); return; }
            buffer = made;
            state = problem is null ? AudioLoadState.Loaded : AudioLoadState.Failed;
        }
        if (problem is not null) Log.Error($"The sound {Name} cannot be played: {problem}");
    }

    /// <summary>Gives the decoded sound back; sources that play it stop.</summary>
    public void Unload()
    {
        if (state == AudioLoadState.Loaded) Engine.Current.Sounds.Stop(this);
        Release();
    }

    void Release()
    {
        lock (gate)
        {
            attempt++;
            if (buffer != 0) device!.Unload(buffer);
            (buffer, state) = (0, AudioLoadState.Unloaded);
        }
    }

    internal override void End() => Unload();
    ~AudioClip() => Release();
}
