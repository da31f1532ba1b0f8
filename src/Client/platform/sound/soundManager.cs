using Client.Core;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// Plays music and sound effects by name, each from its own bundle. A name is a path relative to the sound folder. There are ten
/// channels for effects and one for music, plus spare music channels.
/// </summary>
/// <remarks>A volume argument outside 0 to 1 means the player's volume setting.</remarks>
public sealed partial class soundManager : Singleton<soundManager>
{
    internal enum SoundType { SOUND_NORMAL, SOUND_BG }

    /// <summary>Holds the audio listener, and is the parent of all channels.</summary>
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

    /// <summary>Plays from the start, replacing the channel's current sound. The speed also changes the pitch.</summary>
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
        SetPendingPaused(true);
        PauseBGMusic();
    }

    /// <summary>Resumes paused sounds. Stopped effects stay stopped, but stopped music restarts.</summary>
    public void ResumeAllSound()
    {
        foreach (var channel in mNormalSourceList) channel.Resume();
        SetPendingPaused(false);
        ResumeBGMusic();
    }

    public void StopAllSound()
    {
        pending.Clear();
        foreach (var channel in mNormalSourceList) channel.Clip = null;
        StopBgMusic();
    }

    /// <summary>Stops the music and releases all idle clips, except those in persistent folders.</summary>
    internal void ClearSoundCache()
    {
        JLog.Log("[key-path] SoundManager to ClearSoundCache");
        UnLoadSoundCache();
        UnLoadMusic();
        ClearTempBGMusicSource();
    }

    static bool IsLoaded(AudioClip? clip) => clip is { LoadState: AudioLoadState.Loaded };

    /// <summary>A clip with a reference count, for scripts that manage their own cache.</summary>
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
