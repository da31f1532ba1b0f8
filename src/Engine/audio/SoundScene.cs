using System.Numerics;

namespace EbonEngine;

/// <summary>The enabled audio sources and listeners. Computes each voice's attenuation, direction and Doppler shift.</summary>
sealed class SoundScene(SoundDevice device)
{
    const float SpeedOfSound = 343;
    /// <summary>Units per second. Above it the Doppler effect fades, and what is twice as fast has jumped and makes none.</summary>
    const float FastestMovement = 50;
    public SoundDevice Device => device;
    public readonly List<AudioSource> Sources = [];
    public readonly List<AudioListener> Listeners = [];
    public float Volume = 1;
    Vector3 listenerPosition, previousListenerPosition;
    Quaternion toListener = Quaternion.Identity;

    /// <summary>While it is set, the other sources are silent. They keep their state, and go on where they were afterwards.</summary>
    public AudioSource? Solo
    {
        get;
        set
        {
            field = value;
            foreach (var source in Sources) source.ApplySolo();
        }
    }

    /// <summary>The listener has jumped instead of moving: in this frame all pitches stay as they are.</summary>
    public bool IsCut { get; private set; }

    /// <summary>Call when the listener may be at another place from now on.</summary>
    public void Cut() => IsCut = true;

    /// <summary>Call after everything has moved for this frame.</summary>
    public void Update(float delta)
    {
        using var shots = Engine.Current.Cameras.ShowShots();
        previousListenerPosition = listenerPosition;
        if (Listeners.Count > 0)
        {
            var listener = Listeners[^1].Transform;
            listenerPosition = listener.Position;
            toListener = Quaternion.Inverse(listener.Rotation);
        }
        for (int i = Sources.Count - 1; i >= 0; i--) Sources[i].Update(delta);
        IsCut = false;
    }

    public void Stop(AudioClip clip)
    {
        foreach (var source in Sources)
            if (ReferenceEquals(source.Clip, clip)) source.Stop();
    }

    /// <param name="before">The source's position in the previous frame; null when it was not heard then.</param>
    public VoiceMix Mix(AudioSource source, Vector3? before, float delta)
    {
        float volume = Volume * Math.Max(source.Volume, 0), speed = Math.Clamp(source.Pitch, 0.01f, 8), blend = source.SpatialBlend;
        if (blend <= 0) return new(volume, speed, source.Loop, Vector3.Zero);

        var position = source.Transform.Position;
        var path = position - listenerPosition;
        float distance = path.Length(), span = source.MaxDistance - source.MinDistance;
        float attenuation = span > 0 ? 1 - Math.Clamp((distance - source.MinDistance) / span, 0, 1) : distance <= source.MaxDistance ? 1 : 0;
        var direction = distance > 0.001f ? Vector3.Lerp(Vector3.UnitZ, Vector3.Transform(path / distance, toListener), blend) : Vector3.Zero;
        if (delta > 0 && source.DopplerLevel > 0)
        {
            var previousPath = (before ?? position) - previousListenerPosition;
            float movement = Math.Clamp(2 - Vector3.Distance(path, previousPath) / delta / FastestMovement, 0, 1);
            float recedingSpeed = (distance - previousPath.Length()) / delta * movement * source.DopplerLevel * blend;
            speed *= Math.Clamp(SpeedOfSound / (SpeedOfSound + Math.Max(recedingSpeed, -SpeedOfSound / 2)), 0.5f, 2);
        }
        int channels = source.Clip?.Channels ?? 1; // they add up when they come from one direction
        return new(volume * float.Lerp(1, attenuation, blend) / float.Lerp(1, channels, blend), speed, source.Loop, direction);
    }
}
