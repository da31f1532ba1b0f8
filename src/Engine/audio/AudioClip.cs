using System.ComponentModel;

namespace EbonEngine;

public enum AudioLoadState { Unloaded, Loading, Loaded, Failed }

/// <summary>
/// A WAV or Ogg Vorbis sound, kept in its encoded form. It is decoded into a device buffer on a worker thread, when it is first
/// played or loaded explicitly.
/// </summary>
public sealed class AudioClip : EngineObject
{
    readonly Lock gate = new();
    readonly float length;
    SoundDevice? device;
    int buffer;
    volatile AudioLoadState state;
    /// <summary>Incremented by each load and unload, so that an outdated decoder discards its result.</summary>
    int attempt;

    public AudioClip(string name, ReadOnlyMemory<byte> file)
    {
        Name = name;
        File = file;
        length = SoundFile.ReadLength(file.Span);
    }

    internal ReadOnlyMemory<byte> File { get; }
    /// <summary>Seconds at normal pitch; 0 if the headers are invalid.</summary>
    public float Length => length;
    public AudioLoadState LoadState => state;
    /// <summary>Known once it has loaded.</summary>
    internal int Channels { get; private set; } = 1;
    internal int Buffer => state == AudioLoadState.Loaded ? buffer : 0;

    /// <summary>Throws an <see cref="InvalidDataException"/> that names the cause if the beginning of the file cannot be decoded.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public void CheckFile() => SoundFile.Decode(File).First();

    /// <summary>Starts decoding an unloaded clip. A clip that has failed is not retried.</summary>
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

    /// <summary>The clip counts as loaded after the first chunk; the rest is appended while it plays.</summary>
    void Decode(int current)
    {
        int made = 0;
        try
        {
            foreach (var chunk in SoundFile.Decode(File))
            {
                Channels = chunk.Channels;
                bool wanted = made == 0 ? Publish(current, AudioLoadState.Loaded, made = device!.Load(chunk)) : device!.Extend(made, chunk);
                if (!wanted) return;
            }
        }
        catch (Exception e)
        {
            if (made == 0 && !Publish(current, AudioLoadState.Failed, 0)) return;
            if (made != 0) device!.Complete(made);
            Log.Error($"The sound {Name} cannot be played{(made == 0 ? "" : " to its end")}: {e.Message}");
        }
    }

    /// <summary>Publishes the result of a load. False if the load is outdated or the device has closed.</summary>
    bool Publish(int current, AudioLoadState reached, int made)
    {
        lock (gate)
        {
            if (current == attempt)
            {
                buffer = made;
                state = reached;
                return made != 0 || reached == AudioLoadState.Failed;
            }
        }
        device!.Unload(made);
        return false;
    }

    /// <summary>Frees the decoded samples and stops the sources that play the clip.</summary>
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
            buffer = 0;
            state = AudioLoadState.Unloaded;
        }
    }

    internal override void End() => Unload();
    ~AudioClip() => Release();
}
