using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Plays one clip at a time from its object's place. Play may be called before the clip is loaded: it sounds as soon as
/// it can. A disabled source is silent and forgets what it played.
/// </summary>
public sealed partial class AudioSource : Behaviour
{
    enum State { Stopped, Playing, Paused }

    [Stored] AudioClip? clip;
    [Stored] public bool Loop;
    [Stored] public float Volume = 1;
    /// <summary>Speed and pitch in one: at 2 a clip is an octave higher and over in half the time.</summary>
    [Stored] public float Pitch = 1;
    /// <summary>0 sounds everywhere alike, 1 comes from the object's place.</summary>
    [Stored] public float SpatialBlend;
    /// <summary>Full volume up to the first distance, silence from the second, and an even fall between them.</summary>
    [Stored] public float MinDistance = 1, MaxDistance = 500;
    /// <summary>How strongly movement bends the pitch; 1 is as in nature.</summary>
    [Stored] public float DopplerLevel = 1;

    State state;
    int voice;
    VoiceMix mix;
    Vector3 place;

    /// <summary>Another clip, or none, ends the one that plays.</summary>
    public AudioClip? Clip
    {
        get => clip.OrNull();
        set
        {
            if (ReferenceEquals(value, clip)) return;
            Stop();
            clip = value;
        }
    }

    /// <summary>False while paused.</summary>
    public bool Playing => state == State.Playing;
    public bool Paused => state == State.Paused;

    /// <summary>From the beginning, also when it plays already.</summary>
    public void Play()
    {
        Stop();
        if (!Running || Clip is not { } wanted) return;
        state = State.Playing;
        place = Transform.Position;
        wanted.Load();
        Begin();
    }

    public void Pause()
    {
        // A voice that has ended since the last frame would start again when it is resumed.
        if (Playing && voice != 0 && Device.HasEnded(voice)) Stop();
        if (state != State.Playing) return;
        state = State.Paused;
        if (voice != 0) Device.Pause(voice);
    }

    public void Resume()
    {
        if (state != State.Paused) return;
        state = State.Playing;
        if (voice != 0) Device.Resume(voice); else Begin();
    }

    public void Stop()
    {
        state = State.Stopped;
        if (voice != 0) Device.Stop(voice);
        voice = 0;
    }

    internal override void Join() => Engine.Current.Sounds.Sources.Add(this);
    internal override void Leave()
    {
        Stop();
        Engine.Current.Sounds.Sources.Remove(this);
    }

    static SoundDevice Device => Engine.Current.Sounds.Device;

    void Begin()
    {
        if (clip!.LoadState == AudioLoadState.Loading) return;
        mix = Engine.Current.Sounds.Mix(this, place, 0);
        if (clip.Buffer != 0) voice = Device.Play(clip.Buffer, mix);
        if (voice == 0) Stop();
    }

    internal void Update(float delta)
    {
        if (state != State.Playing) return;
        if (voice == 0) Begin();
        else if (Device.HasEnded(voice)) Stop();
        else
        {
            var now = Engine.Current.Sounds.Mix(this, place, delta);
            if (now != mix) Device.Adjust(voice, mix = now);
        }
        place = Transform.Position;
    }
}
