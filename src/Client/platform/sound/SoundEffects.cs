using Client.Core;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// Ten channels for sound effects. A played clip stays cached until the next clean-up, or longer if its folder is marked as
/// persistent.
/// </summary>
sealed class SoundEffects
{
    const int mNormalSourceCount = 10;

    readonly AudioSource[] mNormalSourceList = new AudioSource[mNormalSourceCount];
    /// <summary>By name. Null for a clip that its bundle lacks.</summary>
    readonly Dictionary<string, AudioClip?> mSoundCacheList = [];
    /// <summary>Folders whose clips survive a clean-up.</summary>
    readonly HashSet<string> mCacheType = [];
    /// <summary>Sounds that are loading, by name: the latest request of a name counts. One that is stopped or replaced does not play.</summary>
    readonly Dictionary<string, Request> pending = [];
    float mSoundVolume = 1;

    /// <param name="isAnyChannel">The channel was picked as free. Another sound may have taken it when this one has loaded.</param>
    sealed class Request(AudioSource channel, bool isAnyChannel, bool loop, float volume, float speed)
    {
        public readonly AudioSource Channel = channel;
        public readonly bool IsAnyChannel = isAnyChannel, Loop = loop;
        public readonly float Speed = speed;
        /// <summary>As requested, or as set during the load.</summary>
        public float Volume = volume;
        /// <summary>The channel was paused during the load, so the sound starts paused.</summary>
        public bool IsPaused;
    }

    public SoundEffects(GameObject root)
    {
        var holder = new GameObject("NormalSound", root.Transform);
        for (int i = 0; i < mNormalSourceCount; i++) mNormalSourceList[i] = SoundChannel.Add(holder, loop: false, mSoundVolume);
    }

    public void Play(string? audioname, bool loop, float volume, int index, float speed)
    {
        if (string.IsNullOrEmpty(audioname))
        {
            JLog.LogWarningOrError("[Key-Path] In soundManager.PlaySound the param audioname shouldn't be empty or null");
            return;
        }
        bool isAnyChannel = !IsChannel(index);
        if (!isAnyChannel) CancelPending(mNormalSourceList[index], orAnyChannel: false);
        var channel = isAnyChannel ? getSource(audioname) : mNormalSourceList[index];
        if (channel is null) JLog.Log("[Key-Path] In soundManager.PlaySound can't get a valid source, audioname = {0}", audioname);
        else if (!TryPlayFromCache(audioname, loop, channel, volume, speed))
        {
            pending[audioname] = new(channel, isAnyChannel, loop, volume, speed);
            // After a failed download only a loop is still worth playing.
            SoundClips.GetClip(audioname, clip => SoundCompleted(audioname, clip), isWanted: () => pending.GetValueOrDefault(audioname) is { Loop: true });
        }
    }

    /// <summary>False if the clip must be loaded first. True also for one whose data is still loading: then nothing plays.</summary>
    bool TryPlayFromCache(string name, bool loop, AudioSource channel, float volume, float speed)
    {
        if (!mSoundCacheList.TryGetValue(name, out var clip)) return false;
        switch (clip.OrNull()?.LoadState)
        {
            case AudioLoadState.Loaded:
                SoundChannel.Play(channel, clip, loop, SoundChannel.GetVolume(volume, mSoundVolume), speed);
                return true;
            case AudioLoadState.Loading:
                JLog.LogWarning("[Key-Path] In soundManager.PlaySound the clip state is still loading, audioname = {0}, can't play in cache.", name);
                return true;
            case { } state:
                JLog.LogWarning("[Key-Path] In soundManager.PlaySound the clip state = {0}, audioname = {1}, can't play in cache, should reload again !",
                    state, name);
                break;
            case null:
                JLog.LogWarning("[Key-Path] In soundManager.PlaySound clip is null, audioname = {0}, can't play in cache!", name);
                break;
        }
        mSoundCacheList.Remove(name);
        return false;
    }

    void SoundCompleted(string name, AudioClip? clip)
    {
        mSoundCacheList.TryAdd(name, clip);
        if (!pending.Remove(name, out var request)) return;
        bool isTaken = request.IsAnyChannel && !IsFree(request.Channel, name);
        var channel = isTaken ? getSource(name) ?? request.Channel : request.Channel;
        SoundChannel.Play(channel, clip, request.Loop, SoundChannel.GetVolume(request.Volume, mSoundVolume), request.Speed);
        if (request.IsPaused) channel.Pause();
    }

    static bool IsChannel(int index) => index is >= 0 and < mNormalSourceCount;
    static bool IsIdle(AudioSource channel) => channel is { Running: true, Playing: false, Paused: false };

    /// <summary>Idle, and no sound other than this one is loading for it.</summary>
    bool IsFree(AudioSource channel, string name)
    {
        if (!IsIdle(channel)) return false;
        foreach (var (other, request) in pending)
            if (request.Channel == channel && other != name) return false;
        return true;
    }

    /// <summary>
    /// A free channel for the sound, or else an idle one for which another sound is loading, or else one with a paused sound that would soon
    /// have ended. A paused loop keeps its channel, because nothing would start it again. Null when there is no such channel.
    /// </summary>
    AudioSource? getSource(string name) => Array.Find(mNormalSourceList, channel => IsFree(channel, name))
        ?? Array.Find(mNormalSourceList, IsIdle)
        ?? Array.Find(mNormalSourceList, static channel => channel is { Running: true, Playing: false, Loop: false });

    /// <param name="orAnyChannel">Also cancels requests for any free channel that picked this one.</param>
    void CancelPending(AudioSource channel, bool orAnyChannel = true)
    {
        foreach (var (name, request) in pending)
            if (request.Channel == channel && (orAnyChannel || !request.IsAnyChannel)) pending.Remove(name);
    }

    /// <summary>The player's volume; 0 while sounds are switched off.</summary>
    public float HeardVolume => mNormalSourceList[0].Enabled ? mSoundVolume : 0;

    /// <summary>Also applies to sounds that are already playing or loading, even to those that were played with a volume of their own.</summary>
    public void SetVolume(float volume)
    {
        mSoundVolume = volume;
        foreach (var channel in mNormalSourceList) channel.Volume = volume;
        foreach (var request in pending.Values) request.Volume = volume;
    }

    public void Pause(int index)
    {
        if (IsChannel(index)) Pause(mNormalSourceList[index]);
    }

    public void PauseAll() => Array.ForEach(mNormalSourceList, Pause);

    void Pause(AudioSource channel)
    {
        channel.Pause();
        foreach (var request in pending.Values)
            if (request.Channel == channel) request.IsPaused = true;
    }

    /// <summary>Stopped sounds stay stopped.</summary>
    public void ResumeAll()
    {
        foreach (var channel in mNormalSourceList) channel.Resume();
        foreach (var request in pending.Values) request.IsPaused = false;
    }

    public void Stop(int index)
    {
        if (!IsChannel(index)) return;
        var channel = mNormalSourceList[index];
        CancelPending(channel);
        channel.Clip = null;
    }

    public void StopAll()
    {
        pending.Clear();
        foreach (var channel in mNormalSourceList) channel.Clip = null;
    }

    public void Switch(bool on)
    {
        StopAll();
        foreach (var channel in mNormalSourceList) channel.Enabled = on;
    }

    public void AddPersistentFolder(string folder) => mCacheType.Add(folder);
    public void RemovePersistentFolder(string folder) => mCacheType.Remove(folder);

    /// <summary>A sound without a folder is never persistent.</summary>
    bool IsCache(string name) => name.LastIndexOf('/') is >= 0 and var end && mCacheType.Contains(name[..end]);

    /// <summary>The game's files have been updated. What is playing goes on, and what is played from now on is loaded anew.</summary>
    public void OutdateFiles() => mSoundCacheList.Clear();

    public void UnloadCache()
    {
        foreach (var (name, clip) in mSoundCacheList)
            if (clip != null && clip!.LoadState != AudioLoadState.Loading && !IsCache(name)) mSoundCacheList.Remove(name);

        // An idle channel would keep its last clip in memory.
        foreach (var channel in mNormalSourceList)
            if (channel is { Playing: false, Paused: false }) channel.Clip = null;
    }
}
