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
    float maxDistance, minDistance, interval;
    /// <summary>Seconds since playback last started.</summary>
    float trackedTime;
    bool isPlayed;

    internal void Init(string name, float maxDistance, float minDistance, float interval)
    {
        clipName = name;
        this.maxDistance = maxDistance;
        this.minDistance = minDistance;
        this.interval = interval;
        LoadClip();
    }

    void LoadClip()
    {
        string path = Locations.Bundle($"sound/{clipName}.ebon3d");
        BundleRequest.Load("LoadAudioClip:" + path, path, AssetPRI.DownloadPRI_Common, loader =>
        {
            if (loader is null) ResService.Instance.FailedDownloads.TryRequestLater(this, path, LoadClip);
            // The scene may have been unloaded meanwhile.
            else if (this != null && SoundClips.Open(loader, clipName) is { } clip) OnClipAssetLoaded(clip);
        }, immediate: true);
    }

    void OnClipAssetLoaded(AudioClip clip)
    {
        clip.Load();
        audioClip = clip;
        audioSource = GameObject.Add<AudioSource>();
        audioSource.Clip = clip;
        audioSource.SpatialBlend = 1;
        audioSource.MaxDistance = maxDistance;
        audioSource.MinDistance = minDistance;
        audioSource.DopplerLevel = 0;
        audioSource.Loop = interval == 0;
    }

    protected override void OnUpdate()
    {
        if (audioSource == null || audioClip is not { LoadState: AudioLoadState.Loaded }) return;
        trackedTime += Time.Delta;
        bool isStopped = audioSource is { Playing: false, Paused: false };
        bool isDue = !isPlayed || audioSource is { Loop: true, Interrupted: true } || trackedTime > audioClip.Length + interval;
        if (!isStopped || !isDue) return;
        audioSource!.Play();
        isPlayed = true;
        trackedTime = 0;
    }
}
