using Client.Core;
using EbonEngine;

namespace Client.Platform;

/// <summary>What music and sound effects do alike with their channels.</summary>
static class SoundChannel
{
    public static AudioSource Add(GameObject holder, bool loop, float volume)
    {
        var channel = holder.Add<AudioSource>();
        channel.Loop = loop;
        channel.Volume = volume;
        return channel;
    }

    /// <summary>Plays from the start, replacing the channel's current sound. Does nothing without a clip.</summary>
    /// <param name="speed">Also changes the pitch.</param>
    public static void Play(AudioSource channel, AudioClip? clip, bool loop, float volume, float speed = 1)
    {
        if (channel == null) JLog.LogWarningOrError("Audio Source param is null");
        if (channel == null || clip == null) return;
        channel.Clip = clip;
        channel.Loop = loop;
        channel.Volume = volume;
        channel.Pitch = speed;
        channel.Play();
    }

    /// <summary>A requested volume outside 0 to 1 means the player's setting.</summary>
    public static float GetVolume(float requested, float setting) => requested is >= 0 and <= 1 ? requested : setting;
}
