using Client.Core;
using EbonEngine;

namespace Client.Platform;

// The background music. Other music takes the place of what plays, whose clip is given back. A clip that is still loading
// cannot be: its channel is put aside with it, and the new music plays on a spare one until the next change.
public sealed partial class soundManager
{
    /// <summary>How many spare channels there are at first, and how many a clean-up leaves.</summary>
    const int mTempBGMusicCount = 2;

    readonly AudioSource mBackgroundSource;
    readonly List<AudioSource> mTempBGMusicList = [];
    /// <summary>The channels that were put aside.</summary>
    readonly List<AudioSource> mLoadingStateBGAudioSourceList = [];
    string? mCurBgMusicName;
    /// <summary>The current music is on its way. If it is paused or stopped meanwhile, it is not to begin when it comes.</summary>
    bool isAwaited;
    float mMusicVolume = 1;

    /// <summary>The channel that has the current music. It may still have none.</summary>
    AudioSource Music => mTempBGMusicList.Find(static spare => spare.Playing || spare.Paused)
        ?? (IsPutAside ? FindSpareChannel(ClipNameOf(mCurBgMusicName ?? "")) : null) ?? mBackgroundSource;
    bool IsPutAside => mLoadingStateBGAudioSourceList.Contains(mBackgroundSource);
    bool isBgMusicPause => Music.Paused;

    public void PlayBGMusic(string? name, bool loop, float volume)
    {
        var music = Music;
        bool isThere = name == mCurBgMusicName && IsLoaded(music.Clip) && !mLoadingStateBGAudioSourceList.Contains(music);
        if (isThere)
        {
            if (!music.Playing) music.Play();
            return;
        }
        LeaveMusic();
        ClearTempBGMusicSource();
        mCurBgMusicName = name;
        isAwaited = mBackgroundSource.Running;
        if (isAwaited) GetClip(name, SoundType.SOUND_BG, mBackgroundSource, volume, loop, 1);
    }

    /// <summary>For a clip that somebody else has loaded.</summary>
    internal void PlayBGMusic(AudioClip clip, bool loop, float volume)
    {
        if (mBackgroundSource.Clip != clip) LeaveMusic();
        ClearTempBGMusicSource();
        mLoadingStateBGAudioSourceList.Remove(mBackgroundSource);
        mCurBgMusicName = clip.Name;
        isAwaited = false;
        Play(clip, loop, mBackgroundSource, GetVolume(volume, SoundType.SOUND_BG), 1);
    }

    /// <summary>The music's clip has come.</summary>
    void PlayMusic(AudioClip? clip, in SoundRequest request)
    {
        // Other music may have been asked for meanwhile, or none.
        if (clip == null || request.Name != mCurBgMusicName || !isAwaited) return;
        isAwaited = false;
        var channel = request.Channel;
        if (mLoadingStateBGAudioSourceList.Contains(channel))
        {
            channel.Stop();
            channel = GetTempAudioSource(clip.Name);
        }
        Play(clip, request.Loop, channel, GetVolume(request.Volume, SoundType.SOUND_BG), request.Speed);
    }

    /// <summary>Also of the music that plays already. Idle spare channels get theirs when they play.</summary>
    public void SetBGMusicVolume(float volume)
    {
        mMusicVolume = volume;
        mBackgroundSource.Volume = volume;
        Music.Volume = volume;
    }

    public void PauseBGMusic()
    {
        isAwaited = false;
        Music.Pause();
    }

    /// <summary>Music that was not paused begins again.</summary>
    public void ResumeBGMusic()
    {
        if (!mBackgroundSource.Running) return;
        if (isBgMusicPause) Music.Resume();
        else PlayBGMusic(mCurBgMusicName, loop: true, volume: -1);
    }

    /// <summary>Paused music can still be resumed.</summary>
    public void StopBGMusic()
    {
        isAwaited = false;
        if (Music.Playing) Music.Stop();
    }

    public void StopBgMusic()
    {
        isAwaited = false;
        Music.Stop();
    }

    /// <summary>Music that is switched on again begins anew.</summary>
    public void SwitchMusic(bool on)
    {
        mBackgroundSource.Enabled = on;
        if (on)
        {
            if (mCurBgMusicName is not null) PlayBGMusic(mCurBgMusicName, loop: true, volume: -1);
            return;
        }
        isAwaited = false;
        mLoadingStateBGAudioSourceList.Clear();
        Empty(mBackgroundSource);
        mTempBGMusicList.ForEach(Empty);
    }

    public void UnLoadMusic()
    {
        if (IsLoaded(mBackgroundSource.Clip)) LeaveMusic();
    }

    void LeaveMusic()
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
        JLog.LogWarning("[Key-Path] audio data load state is not loaded,unload asset may be cause crash!! clip name:{0},loadState={1}", clip.Name, clip.LoadState);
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

    /// <summary>Empties the spare channels, and ends those that are more than usual.</summary>
    void ClearTempBGMusicSource()
    {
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
