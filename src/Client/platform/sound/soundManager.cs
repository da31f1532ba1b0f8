using Client.Core;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// Plays the game's music and sounds by name, each out of a bundle of its own. There are ten channels for sounds and one
/// for music, which spare ones help out; see the sides of this class. A name is a path below the sound folder.
/// </summary>
/// <remarks>Wherever a volume is asked for, one outside of 0 to 1 stands for the volume that the player has set.</remarks>
public sealed partial class soundManager : Singleton<soundManager>
{
    internal enum SoundType { SOUND_NORMAL, SOUND_BG }

    /// <summary>The ears, and the parent of all channels.</summary>
    readonly GameObject root = new("Sound") { KeptAcrossScenes = true };

    public soundManager()
    {
        root.Add<AudioListener>();
        music = mBackgroundSource = AddChannel(new GameObject("BackgroundMusic", root.Transform), SoundType.SOUND_BG);
        var normal = new GameObject("NormalSound", root.Transform);
        for (int i = 0; i < mNormalSourceCount; i++) mNormalSourceList[i] = AddChannel(normal, SoundType.SOUND_NORMAL);
        for (int i = 0; i < mTempBGMusicCount; i++) AddSpareChannel();
        JLog.Log("[key-path] soundManager load file from : {0}", Locations.SoundFolder);
    }

    AudioSource AddChannel(GameObject holder, SoundType kind)
    {
        var channel = holder.Add<AudioSource>();
        channel.Loop = kind == SoundType.SOUND_BG;
        channel.Volume = GetVolume(-1, kind);
        return channel;
    }

    float GetVolume(float volume, SoundType kind)
    {
        if (volume is >= 0 and <= 1) return volume;
        return kind == SoundType.SOUND_BG ? mMusicVolume : mSoundVolume;
    }

    /// <summary>From the beginning, in place of what the channel plays. Pitch goes with the speed.</summary>
    static void Play(AudioClip? clip, bool loop, AudioSource channel, float volume, float speed)
    {
        if (clip == null) return;
        channel.Clip = clip;
        channel.Loop = loop;
        channel.Volume = volume;
        channel.Pitch = speed;
        channel.Play();
    }

    public void PauseAllSound()
    {
        foreach (var channel in mNormalSourceList) channel.Pause();
        SetAwaitedPaused(true);
        PauseBGMusic();
    }

    /// <summary>Goes on with what was paused. What was stopped stays so, but the music begins again.</summary>
    public void ResumeAllSound()
    {
        foreach (var channel in mNormalSourceList) channel.Resume();
        SetAwaitedPaused(false);
        ResumeBGMusic();
    }

    public void StopAllSound()
    {
        awaited.Clear();
        foreach (var channel in mNormalSourceList) channel.Clip = null;
        StopBgMusic();
    }

    /// <summary>Ends the music and lets go of every sound that doesn't play, except those of the folders that stay.</summary>
    internal void ClearSoundCache()
    {
        JLog.Log("[key-path] SoundManager to ClearSoundCache");
        UnLoadSoundCache();
        UnLoadMusic();
        ClearTempBGMusicSource();
    }

    static bool IsLoaded(AudioClip? clip) => clip is { LoadState: AudioLoadState.Loaded };

    /// <summary>A sound with its users, for scripts that keep count of them.</summary>
    public sealed class ClipData(AudioClip? clip, int refCount, float lastTime)
    {
        public AudioClip? mClip = clip;
        public int mRefCount = refCount;
        public float mLastTime = lastTime;

        public void Destroy()
        {
            mClip = null;
            mRefCount = 0;
            mLastTime = 0;
        }
    }
}
