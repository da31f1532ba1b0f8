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

    /// <summary>The clip is loaded with its first piece; the others reach the device while it plays.</summary>
    void Decode(int current)
    {
        int made = 0;
        try
        {
            foreach (var piece in SoundFile.Decode(File))
            {
                bool wanted = made == 0 ? Settle(current, AudioLoadState.Loaded, made = device!.Load(piece)) : device!.Extend(made, piece);
                if (!wanted) return;
            }
        }
        catch (Exception e)
        {
            if (made == 0 && !Settle(current, AudioLoadState.Failed, 0)) return;
            if (made != 0) device!.Complete(made);
            Log.Error($"The sound {Name} cannot be played{(made == 0 ? "" : " to its end")}: {e.Message}");
        }
    }

    /// <summary>False when nothing more is wanted of the decoder.</summary>
    bool Settle(int current, AudioLoadState reached, int made)
    {
        lock (gate)
        {
            if (current == attempt)
            {
                (buffer, state) = (made, reached);
                return made != 0 || reached == AudioLoadState.Failed;
            }
        }
        device!.Unload(made);
        return false;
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
