/*
 * Plays one sound from its object's position. Init adds the audio channel and requests the clip's
 * bundle; once that arrives, the clip is assigned and its data starts to load. OnUpdate then
 * begins every playback, the first included, so the load callback itself plays nothing. Init must
 * run first, because loading and updating use the name and channel it sets.
 */
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Platform;

/// <summary>A positional sound that loops, or repeats at an interval.</summary>
public sealed partial class Audio3D : ScriptBehaviour
{
    AudioSource? audioSource;
    AudioClip? audioClip;
    string clipName = "";
    /// <summary>
    /// Silence in seconds between repeats; at 0 the channel loops by itself.
    /// </summary>
    float interval;
    /// <summary>Seconds since playback last started.</summary>
    float trackedTime;
    /// <summary>
    /// While false, the first playback need not wait for the interval.
    /// </summary>
    bool isPlayed;

    internal void Init(string name, float maxDistance, float minDistance, float interval, float volume)
    {
        clipName = name;
        this.interval = interval;
        audioSource = SoundChannel.Add(GameObject, loop: interval == 0, volume);
        audioSource.SpatialBlend = 1;
        audioSource.MaxDistance = maxDistance;
        audioSource.MinDistance = minDistance;
        audioSource.DopplerLevel = 0;
        LoadClip();
    }

    internal void SetVolume(float volume) => audioSource.OrNull()?.Volume = volume;

    /// <summary>A sound that is loading or between two repeats does not begin either.</summary>
    internal void Pause()
    {
        Enabled = false;
        audioSource.OrNull()?.Pause();
    }

    internal void Resume()
    {
        Enabled = true;
        audioSource.OrNull()?.Resume();
    }

    void LoadClip()
    {
        string path = Locations.Bundle($"sound/{clipName}.ebon3d");
        BundleRequest.Load("LoadAudioClip:" + path, path, AssetPRI.DownloadPRI_Common, loader =>
        {
            // A failed download hands over LoadClip itself, so a later attempt repeats the whole
            // request.
            if (loader is null) ResService.Instance.FailedDownloads.TryRequestLater(this, path, LoadClip);
            // The scene may have been unloaded meanwhile.
            else if (this != null && SoundClips.Open(loader, clipName) is { } clip) OnClipAssetLoaded(clip);
        }, immediate: true);
    }

    void OnClipAssetLoaded(AudioClip clip)
    {
        clip.Load();
        audioClip = clip;
        audioSource.OrNull()?.Clip = clip;
    }

    protected override void OnUpdate()
    {
        if (audioSource == null || audioClip is not { LoadState: AudioLoadState.Loaded }) return;
        trackedTime += Time.Delta;
        bool isStopped = audioSource is { Playing: false, Paused: false };
        // The time counts from the last start, so it must exceed length plus interval: a 3 s clip
        // with interval 5 restarts after 8 s. An interrupted loop is due at once.
        bool isDue = !isPlayed || audioSource is { Loop: true, Interrupted: true } || trackedTime > audioClip.Length + interval;
        if (!isStopped || !isDue) return;
        audioSource!.Play();
        isPlayed = true;
        trackedTime = 0;
    }
}
