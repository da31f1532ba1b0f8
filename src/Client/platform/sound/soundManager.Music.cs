using Client.Core;
using EbonEngine;

namespace Client.Platform;

// Background music. New music replaces the current track and unloads its clip. A clip that is still loading cannot be unloaded,
// so its channel is set aside and the new music plays on a spare channel until the next change.
public sealed partial class soundManager
{
    /// <summary>The initial number of spare channels, and the number that a clean-up keeps.</summary>
    const int mTempBGMusicCount = 2;

    readonly AudioSource mBackgroundSource;
    readonly List<AudioSource> mTempBGMusicList = [];
    /// <summary>Channels set aside because their clip was still loading.</summary>
    readonly List<AudioSource> mLoadingStateBGAudioSourceList = [];
    string? mCurBgMusicName;
    /// <summary>The channel of the current music: the main one or a spare.</summary>
    AudioSource music;
    float mMusicVolume = 1;

    bool IsPutAside => mLoadingStateBGAudioSourceList.Contains(mBackgroundSource);
    bool isBgMusicPause => music.Paused;

    public void PlayBGMusic(string? name, bool loop, float volume)
    {
        bool isCurrent = name == mCurBgMusicName && IsLoaded(music.Clip) && !mLoadingStateBGAudioSourceList.Contains(music);
        if (isCurrent)
        {
            if (!music.Playing) music.Play();
            return;
        }
        ReleaseMusic();
        ClearTempBGMusicSource();
        mCurBgMusicName = name;
        CancelPending(mBackgroundSource);
        if (mBackgroundSource.Running) GetClip(name, SoundType.SOUND_BG, mBackgroundSource, volume, loop, 1);
    }

    /// <summary>Plays a clip that the caller has loaded.</summary>
    internal void PlayBGMusic(AudioClip clip, bool loop, float volume)
    {
        if (mBackgroundSource.Clip != clip) ReleaseMusic();
        ClearTempBGMusicSource();
        mLoadingStateBGAudioSourceList.Remove(mBackgroundSource);
        mCurBgMusicName = clip.Name;
        CancelPending(mBackgroundSource);
        Play(clip, loop, mBackgroundSource, GetVolume(volume, SoundType.SOUND_BG), 1);
    }

    /// <summary>Called when the music's clip has loaded.</summary>
    void PlayMusic(AudioClip? clip, in SoundRequest request)
    {
        // The request may have been replaced or cancelled during the load.
        if (!pending.Remove(request.Name) || clip == null) return;
        if (IsPutAside) mBackgroundSource.Stop();
        music = IsPutAside ? GetTempAudioSource(clip.Name) : mBackgroundSource;
        Play(clip, request.Loop, music, GetVolume(request.Volume, SoundType.SOUND_BG), request.Speed);
    }

    /// <summary>Also applies to the music that is playing. Idle spare channels get the volume when they next play.</summary>
    public void SetBGMusicVolume(float volume)
    {
        mMusicVolume = volume;
        mBackgroundSource.Volume = volume;
        music.Volume = volume;
    }

    public void PauseBGMusic()
    {
        CancelPending(mBackgroundSource);
        music.Pause();
    }

    /// <summary>Restarts the music if it was not paused.</summary>
    public void ResumeBGMusic()
    {
        if (!mBackgroundSource.Running) return;
        if (isBgMusicPause) music.Resume();
        else PlayBGMusic(mCurBgMusicName, loop: true, volume: -1);
    }

    /// <summary>Paused music can still be resumed.</summary>
    public void StopBGMusic()
    {
        CancelPending(mBackgroundSource);
        if (music.Playing) music.Stop();
    }

    public void StopBgMusic()
    {
        CancelPending(mBackgroundSource);
        music.Stop();
    }

    /// <summary>Switching music back on restarts the track.</summary>
    public void SwitchMusic(bool on)
    {
        mBackgroundSource.Enabled = on;
        if (on)
        {
            if (mCurBgMusicName is not null) PlayBGMusic(mCurBgMusicName, loop: true, volume: -1);
            return;
        }
        CancelPending(mBackgroundSource);
        mLoadingStateBGAudioSourceList.Clear();
        Empty(mBackgroundSource);
        mTempBGMusicList.ForEach(Empty);
    }

    public void UnLoadMusic()
    {
        if (IsLoaded(mBackgroundSource.Clip)) ReleaseMusic();
    }

    void ReleaseMusic()
    {
        if (mBackgroundSource.Clip is not { } clip) return;
        if (clip.LoadState != AudioLoadState.Loading)
        {
            mLoadingStateBGAudioSourceList.Remove(mBackgroundSource);
            Empty(mBackgroundSource);
            return;
        }
        if (!IsPutAside) mLoadingStateBGAudioSourceList.Add(mBackgroundSource);
        mBackgroundSource.Stop();
        JLog.LogWarning("[Key-Path] audio data load state is not loaded,unload asset may be cause crash!! clip name:{0},loadState={1}", clip.Name,
            clip.LoadState);
    }

    static void Empty(AudioSource channel)
    {
        var clip = channel.Clip;
        channel.Clip = null;
        if (clip is { LoadState: not AudioLoadState.Loading }) clip.Unload();
    }

    AudioSource? FindSpareChannel(string clipName) => mTempBGMusicList.Find(spare => spare.Clip?.Name == clipName);

    AudioSource GetTempAudioSource(string clipName) =>
        FindSpareChannel(clipName) ?? mTempBGMusicList.Find(static spare => spare.Clip is null) ?? CreateTempAudioSource();

    AudioSource CreateTempAudioSource()
    {
        var made = AddSpareChannel();
        JLog.LogWarning("[Key-Path] Create Temp AudioSource For Background Music,Temp Count={0}", mTempBGMusicList.Count);
        return made;
    }

    AudioSource AddSpareChannel()
    {
        var made = AddChannel(new GameObject($"TempBGMusic{mTempBGMusicList.Count}", root.Transform), SoundType.SOUND_BG);
        mTempBGMusicList.Add(made);
        return made;
    }

    /// <summary>Clears the spare channels and destroys the surplus ones.</summary>
    void ClearTempBGMusicSource()
    {
        music = mBackgroundSource;
        int emptied = 0;
        List<AudioSource> surplus = [];
        foreach (var spare in mTempBGMusicList)
        {
            if (spare.Clip is not { } clip) continue;
            if (clip.LoadState == AudioLoadState.Loading)
            {
                spare.Stop();
                JLog.LogWarning("[Key-Path] Temp AudioSource For Background Music Clip State Is Loading,Clip Name={0}", clip.Name);
                continue;
            }
            Empty(spare);
            if (++emptied > mTempBGMusicCount) surplus.Add(spare);
        }
        foreach (var spare in surplus)
        {
            mTempBGMusicList.Remove(spare);
            EngineObject.Destroy(spare.GameObject);
        }
    }
}
