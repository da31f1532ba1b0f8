using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Plays one clip at a time at its object's position. Play may be called before the clip is loaded; playback then starts as soon
/// as possible. Disabling the source stops it.
/// </summary>
public sealed partial class AudioSource : Behaviour
{
    enum State { Stopped, Playing, Paused }

    [Stored] AudioClip? clip;
    [Stored] public bool Loop;
    /// <summary>0 is silent, 1 the clip's own volume.</summary>
    [Stored] public float Volume = 1;
    /// <summary>Changes speed and pitch together: 2 is an octave higher and twice as fast.</summary>
    [Stored] public float Pitch = 1;
    /// <summary>0 is a 2D sound, 1 is fully positional.</summary>
    [Stored] public float SpatialBlend;
    /// <summary>Full volume up to the minimum distance, then a linear falloff to silence at the maximum.</summary>
    [Stored] public float MinDistance = 1, MaxDistance = 500;
    /// <summary>Scales the Doppler effect; 1 is physically correct, 0 turns it off. Above 50 units a second it fades, and a jump has none.</summary>
    [Stored] public float DopplerLevel = 1;

    State state;
    /// <summary>0 while stopped, and until playback begins: that waits for the clip, and for the end of another source's solo.</summary>
    int voice;
    /// <summary>Seconds into the clip at which the voice starts.</summary>
    float start;
    VoiceMix mix;
    /// <summary>Where it was heard in the last frame.</summary>
    Vector3? position;

    /// <summary>Changing the clip stops playback.</summary>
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
    /// <summary>
    /// The sound would be playing if the source had not been disabled. Whoever enables the source decides whether it starts again.
    /// </summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public bool Interrupted { get; private set; }

    /// <summary>
    /// Starts from the beginning, even if the source is already playing. Without a clip, or while the source is disabled, nothing
    /// is played.
    /// </summary>
    public void Play() => PlayFrom(0);

    /// <summary>Starts in the middle of the clip. Past its end only a looping source plays.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public void PlayFrom(float seconds)
    {
        Stop();
        Interrupted = !Running;
        if (!Running || Clip is not { } wanted || seconds > 0 && seconds >= wanted.Length && !Loop) return;
        start = seconds > 0 && wanted.Length > 0 ? seconds % wanted.Length : 0;
        state = State.Playing;
        position = null;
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

    /// <summary>Goes on after a pause; otherwise does nothing.</summary>
    public void Resume()
    {
        if (state != State.Paused) return;
        state = State.Playing;
        if (voice == 0) Begin();
        else if (!IsSilenced)
        {
            Device.Adjust(voice, mix = Engine.Current.Sounds.Mix(this, position, 0) with { Speed = mix.Speed });
            Device.Resume(voice);
        }
    }

    /// <summary>Pauses or resumes the voice of a source that plays, whichever is due.</summary>
    internal void ApplySolo()
    {
        if (!Playing) return;
        Pause();
        Resume();   // leaves the voice paused while another source plays solo
    }

    bool IsSilenced => Engine.Current.Sounds.Solo is { } solo && solo != this;

    public void Stop()
    {
        state = State.Stopped;
        if (voice != 0) Device.Stop(voice);
        voice = 0;
        Interrupted = false;
    }

    internal override void Join() => Engine.Current.Sounds.Sources.Add(this);
    internal override void Leave()
    {
        bool wasPlaying = Playing;
        Stop();
        Interrupted = wasPlaying;
        Engine.Current.Sounds.Sources.Remove(this);
    }

    static SoundDevice Device => Engine.Current.Sounds.Device;

    void Begin()
    {
        if (IsSilenced || clip!.LoadState == AudioLoadState.Loading) return;
        mix = Engine.Current.Sounds.Mix(this, position, 0);
        if (clip.Buffer != 0) voice = Device.Play(clip.Buffer, mix, start);
        if (voice == 0) Stop();
    }

    internal void Update(float delta)
    {
        if (Paused) position = Transform.Position;
        if (state != State.Playing) return;
        if (voice == 0)
        {
            if (start > 0) start += delta * Pitch; // what was to begin in the middle keeps its time while its clip loads
            Begin();
        }
        else if (Device.HasEnded(voice)) Stop();
        else
        {
            var now = Engine.Current.Sounds.Mix(this, position, delta);
            if (Engine.Current.Sounds.IsCut) now = now with { Speed = mix.Speed };   // the listener has jumped
            if (now != mix) Device.Adjust(voice, mix = now);
        }
        position = Transform.Position;
    }
}
