using Client.Core;
using EbonEngine;

namespace Client.Platform;

// Sound effects. A played clip stays cached until the next clean-up, or longer if its folder is marked as persistent.
public sealed partial class soundManager
{
    const int mNormalSourceCount = 10;

    readonly AudioSource[] mNormalSourceList = new AudioSource[mNormalSourceCount];
    /// <summary>By name. Null for a clip that its bundle lacks.</summary>
    readonly Dictionary<string, AudioClip?> mSoundCacheList = [];
    /// <summary>Folders whose clips survive a clean-up.</summary>
    readonly HashSet<string> mCacheType = [];
    float mSoundVolume = 1;

    /// <param name="index">The channel to use, even if it is busy; an invalid index picks any free one.</param>
    /// <param name="speed">The playback speed, which also changes the pitch.</param>
    public void PlaySound(string? audioname, bool loop, float volume, int index, float speed = 1)
    {
        if (string.IsNullOrEmpty(audioname))
        {
            JLog.LogWarningOrError("[Key-Path] In soundManager.PlaySound the param audioname shouldn't be empty or null");
            return;
        }
        if (IsChannel(index)) CancelPending(mNormalSourceList[index], orAnyChannel: false);
        var channel = IsChannel(index) ? mNormalSourceList[index] : getSource();
        if (channel is null) JLog.Log("[Key-Path] In soundManager.PlaySound can't get a valid source, audioname = {0}", audioname);
        else if (!TryPlayFromCache(audioname, loop, channel, volume, speed))
            GetClip(audioname, SoundType.SOUND_NORMAL, channel, volume, loop, speed, isAnyChannel: !IsChannel(index));
    }

    /// <summary>False if the clip must be loaded first.</summary>
    bool TryPlayFromCache(string name, bool loop, AudioSource channel, float volume, float speed)
    {
        if (!mSoundCacheList.TryGetValue(name, out var clip)) return false;
        switch (clip.OrNull()?.LoadState)
        {
            case AudioLoadState.Loaded:
                Play(clip, loop, channel, GetVolume(volume, SoundType.SOUND_NORMAL), speed);
                return true;
            case AudioLoadState.Loading:
                JLog.LogWarning("[Key-Path] In soundManager.PlaySound the clip state is still loading, audioname = {0}, can't play in cache.", name);
                return true;
            case { } state:
                JLog.LogWarning("[Key-Path] In soundManager.PlaySound the clip state = {0}, audioname = {1}, can't play in cache, should reload again !",
                    state, name);
                break;
            case null:
                JLog.Log("[Key-Path] In soundManager.PlaySound clip is null, audioname = {0}, can't play in cache!", name);
                break;
        }
        mSoundCacheList.Remove(name);
        return false;
    }

    static bool IsChannel(int index) => index is >= 0 and < mNormalSourceCount;

    /// <summary>Called when the clip has loaded; it is null if the bundle lacks it.</summary>
    void PlayPending(AudioClip? clip, in SoundRequest request)
    {
        mSoundCacheList.TryAdd(request.Name, clip);
        if (!pending.Remove(request.Name, out var latest)) return;
        bool isTaken = request.IsAnyChannel && !IsIdle(request.Channel);
        var channel = isTaken ? Array.Find(mNormalSourceList, IsIdle) ?? request.Channel : request.Channel;
        Play(clip, request.Loop, channel, GetVolume(request.Volume, SoundType.SOUND_NORMAL), request.Speed);
        if (latest.IsPaused) channel.Pause();
    }

    static bool IsIdle(AudioSource channel) => channel is { Running: true, Playing: false, Paused: false };

    /// <summary>Null when all channels are playing. A paused one counts as free.</summary>
    AudioSource? getSource() => Array.Find(mNormalSourceList, static channel => channel is { Running: true, Playing: false });

    /// <summary>Also applies to sounds that are already playing.</summary>
    public void SetSoundVolume(float volume)
    {
        mSoundVolume = volume;
        foreach (var channel in mNormalSourceList) channel.Volume = volume;
    }

    public void PauseSound(int index)
    {
        if (IsChannel(index)) mNormalSourceList[index].Pause();
    }

    public void StopSound(int index)
    {
        if (!IsChannel(index)) return;
        var channel = mNormalSourceList[index];
        CancelPending(channel);
        if (channel.Playing) channel.Clip = null;
    }

    public void SwitchSound(bool on)
    {
        foreach (var channel in mNormalSourceList)
        {
            CancelPending(channel);
            channel.Enabled = on;
            channel.Clip = null;
        }
    }

    public void AddCacheType(string folder) => mCacheType.Add(folder);
    public void DeleteCache(string folder) => mCacheType.Remove(folder);

    /// <summary>A sound without a folder is never persistent.</summary>
    bool IsCache(string name) => name.LastIndexOf('/') is >= 0 and var end && mCacheType.Contains(name[..end]);

    public void UnLoadSoundCache()
    {
        foreach (var (name, clip) in mSoundCacheList)
            if (clip != null && clip!.LoadState != AudioLoadState.Loading && !IsCache(name)) mSoundCacheList.Remove(name);

        // An idle channel would keep its last clip in memory.
        foreach (var channel in mNormalSourceList)
            if (channel is { Playing: false, Paused: false }) channel.Clip = null;
    }
}
