using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Platform;

// Loads clips by name: "town/bell" is the clip "bell" in the bundle "sound/town/bell".
public sealed partial class soundManager
{
    /// <param name="Volume">The requested value, resolved at playback: the volume setting may change during the load.</param>
    /// <param name="IsAnyChannel">The channel was picked as free. Other pending requests may have picked the same one.</param>
    readonly record struct SoundRequest(string Name, SoundType Kind, bool Loop, AudioSource Channel, float Volume, float Speed, bool IsAnyChannel)
    {
        /// <summary>All sounds were paused during the load, so this one starts paused.</summary>
        public bool IsPaused { get; init; }
    }

    /// <summary>Pending sound and music requests, by name. One that is stopped or replaced during its load does not play.</summary>
    readonly Dictionary<string, SoundRequest> pending = [];

    /// <param name="orAnyChannel">Also cancels requests for any free channel that picked this one.</param>
    void CancelPending(AudioSource channel, bool orAnyChannel = true)
    {
        foreach (var (name, request) in pending)
            if (request.Channel == channel && (orAnyChannel || !request.IsAnyChannel)) pending.Remove(name);
    }

    void SetPendingPaused(bool paused)
    {
        foreach (var (name, request) in pending) pending[name] = request with { IsPaused = paused };
    }

    void GetClip(string? name, SoundType kind, AudioSource channel, float volume, bool loop, float speed, bool isAnyChannel = false)
    {
        if (string.IsNullOrEmpty(name))
        {
            JLog.Log("[KEY-PATH] In soundManager.GetClip the param audioname is null or empty");
            return;
        }
        string path = Locations.Bundle($"{Locations.SoundFolder}/{name}.ebon3d");
        var bundle = new BundleRequest("GetClip:" + path, AssetPRI.DownloadPRI_Common, immediate: true);
        var loader = bundle.Add(path);
        // Requests for the same bundle share its loader, so the latest request's parameters apply to all of them.
        var request = new SoundRequest(name, kind, loop, channel, volume, speed, isAnyChannel);
        loader.assetParams.Clear();
        loader.assetParams.Add(request);
        pending[name] = request;
        bundle.Start(() =>
        {
            if (bundle.IsValid()) SoundCompleted(loader);
        });
    }

    void SoundCompleted(WWWLoader loader)
    {
        var request = (SoundRequest)loader.assetParams[0]!;
        var clip = LoadClip(loader, request.Name);
        if (request.Channel == null) JLog.LogWarningOrError("Audio Source param is null");
        else if (request.Kind == SoundType.SOUND_BG) PlayMusic(clip, request);
        else PlayPending(clip, request);
    }

    /// <summary>Loads the clip named after the last part of the sound's name.</summary>
    internal static AudioClip? LoadClip(WWWLoader loader, string soundName)
    {
        string clipName = ClipNameOf(soundName);
        var clip = EbonInterfaceAdapter.Load(loader.assetBundle, clipName, typeof(AudioClip)) as AudioClip;
        if (clip is null) JLog.LogWarningOrError("load clip:{0} is null !", clipName);
        return clip;
    }

    static string ClipNameOf(string soundName) => soundName[(soundName.LastIndexOf('/') + 1)..];
}
