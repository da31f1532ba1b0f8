using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// One track of music at a time. New music replaces the current track and unloads its clip. A clip that is still loading cannot be
/// unloaded, so the main channel is then set aside, and the new music plays on a spare one until the next change.
/// </summary>
sealed class BackgroundMusic
{
    /// <summary>The initial number of spare channels. A clean-up keeps at most this many of the channels that it empties.</summary>
    const int mTempBGMusicCount = 2;
    /// <summary>Requests the volume that the player has set.</summary>
    const float PlayersVolume = -1;

    readonly GameObject root;
    readonly AudioSource mBackgroundSource;
    readonly List<AudioSource> mTempBGMusicList = [];
    /// <summary>The main channel holds a clip that was still loading when it was replaced.</summary>
    bool isSetAside;
    /// <summary>The channel of the current music: the main one or a spare.</summary>
    AudioSource current;
    string? mCurBgMusicName;
    /// <summary>Of the current music's file when it was opened; null for a packaged one.</summary>
    string? downloadedMd5;
    /// <summary>An update has changed the current music's file.</summary>
    bool isOutdated;
    float mMusicVolume = 1;
    /// <summary>The newest request, while its music loads.</summary>
    Request? pending;

    /// <summary>Music that is loading can be paused, and its volume can be set, as if it were playing.</summary>
    sealed class Request(bool loop, float volume)
    {
        public readonly bool Loop = loop;
        public float Volume = volume;
        public bool IsPaused;
    }

    public BackgroundMusic(GameObject root)
    {
        this.root = root;
        current = mBackgroundSource = AddChannel("BackgroundMusic");
        for (int i = 0; i < mTempBGMusicCount; i++) AddSpareChannel();
    }

    public void Play(string? name, bool loop, float volume)
    {
        bool isCurrent = name == mCurBgMusicName && !isOutdated && IsLoaded(current.Clip) && !(isSetAside && current == mBackgroundSource);
        if (isCurrent)
        {
            // It goes on as it was first requested: the new loop flag and volume do not count.
            if (!current.Playing) current.Play();
            return;
        }
        Release();
        ClearTempBGMusicSource();
        mCurBgMusicName = name;
        var request = pending = mBackgroundSource.Running ? new(loop, volume) : null;
        if (request is not null) SoundClips.GetClip(name, clip => { if (request == pending) SoundCompleted(clip, request); }, isWanted: () => request == pending);
    }

    /// <summary>Plays a clip that the caller has loaded.</summary>
    public void Play(AudioClip clip, bool loop, float volume)
    {
        if (mBackgroundSource.Clip != clip) Release();
        ClearTempBGMusicSource();
        pending = null;
        isSetAside = false;
        mCurBgMusicName = clip.Name;
        NoteFile();
        SoundChannel.Play(mBackgroundSource, clip, loop, SoundChannel.GetVolume(volume, mMusicVolume));
    }

    void SoundCompleted(AudioClip? clip, Request request)
    {
        pending = null;
        if (clip == null) return;
        NoteFile();
        if (isSetAside) mBackgroundSource.Stop();
        current = isSetAside ? GetTempAudioSource(clip!.Name) : mBackgroundSource;
        SoundChannel.Play(current, clip, request.Loop, SoundChannel.GetVolume(request.Volume, mMusicVolume));
        if (request.IsPaused) current.Pause();
    }

    void NoteFile()
    {
        downloadedMd5 = ResService.Instance.GetDownloadedMd5(SoundClips.PathOf(mCurBgMusicName!));
        isOutdated = false;
    }

    /// <summary>The game's files have been updated. Music that has changed is loaded anew when it is next requested.</summary>
    public void OutdateFiles()
    {
        if (mCurBgMusicName is null) return;
        string path = SoundClips.PathOf(mCurBgMusicName);
        isOutdated = ResService.Instance.GetDownloadedMd5(path) != downloadedMd5 || ResService.Instance.CheckIsNeedUpdate(path);
    }

    /// <summary>Also applies to the music that is playing or loading. Idle spare channels get the volume when they next play.</summary>
    public void SetVolume(float volume)
    {
        mMusicVolume = volume;
        mBackgroundSource.Volume = volume;
        current.Volume = volume;
        pending?.Volume = volume;
    }

    public void Pause()
    {
        pending?.IsPaused = true;
        current.Pause();
    }

    /// <summary>Restarts the music if it was not paused.</summary>
    public void Resume()
    {
        if (!mBackgroundSource.Running) return;
        if (current.Paused) current.Resume();
        else Restart();
    }

    /// <summary>Music that is playing or loading goes on as it was requested.</summary>
    void Restart()
    {
        if (pending is not null) pending.IsPaused = false;
        else if (!current.Playing) Play(mCurBgMusicName, loop: true, volume: PlayersVolume);
    }

    /// <param name="alsoPaused">Otherwise paused music can still be resumed.</param>
    public void Stop(bool alsoPaused)
    {
        pending?.IsPaused = true;   // it has not begun, so resuming and restarting it are the same
        if (alsoPaused || current.Playing) current.Stop();
    }

    /// <summary>Switching music back on restarts the track.</summary>
    public void Switch(bool on)
    {
        mBackgroundSource.Enabled = on;
        if (on)
        {
            if (mCurBgMusicName is not null) Restart();
            return;
        }
        pending = null;
        isSetAside = false;
        Empty(mBackgroundSource);
        mTempBGMusicList.ForEach(Empty);
    }

    public void Unload()
    {
        if (IsLoaded(mBackgroundSource.Clip)) Release();
    }

    void Release()
    {
        if (mBackgroundSource.Clip is not { } clip) return;
        isSetAside = clip.LoadState == AudioLoadState.Loading;
        if (!isSetAside)
        {
            Empty(mBackgroundSource);
            return;
        }
        mBackgroundSource.Stop();
        JLog.LogWarning("[Key-Path] audio data load state is not loaded,unload asset may be cause crash!! clip name:{0},loadState={1}", clip.Name,
            clip.LoadState);
    }

    static bool IsLoaded(AudioClip? clip) => clip is { LoadState: AudioLoadState.Loaded };

    static void Empty(AudioSource channel)
    {
        var clip = channel.Clip;
        channel.Clip = null;
        if (clip is { LoadState: not AudioLoadState.Loading }) clip.Unload();
    }

    // Spare channels

    AudioSource GetTempAudioSource(string clipName) => mTempBGMusicList.Find(spare => spare.Clip?.Name == clipName)
        ?? mTempBGMusicList.Find(static spare => spare.Clip is null) ?? CreateTempAudioSource();

    AudioSource CreateTempAudioSource()
    {
        var made = AddSpareChannel();
        JLog.LogWarning("[Key-Path] Create Temp AudioSource For Background Music,Temp Count={0}", mTempBGMusicList.Count);
        return made;
    }

    AudioSource AddSpareChannel()
    {
        var made = AddChannel($"TempBGMusic{mTempBGMusicList.Count}");
        mTempBGMusicList.Add(made);
        return made;
    }

    AudioSource AddChannel(string name) => SoundChannel.Add(new GameObject(name, root.Transform), loop: true, mMusicVolume);

    /// <summary>Clears the spare channels and destroys the surplus ones.</summary>
    public void ClearTempBGMusicSource()
    {
        current = mBackgroundSource;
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
