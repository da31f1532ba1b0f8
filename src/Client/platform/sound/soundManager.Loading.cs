using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Platform;

// From a name to its clip: "town/bell" is the clip "bell" of the bundle "sound/town/bell".
public sealed partial class soundManager
{
    /// <param name="Volume">As it was asked for: the player may set his while the clip is on its way.</param>
    /// <param name="IsAnyChannel">The channel was free. Others that were asked for at the same time may have found it so too.</param>
    readonly record struct SoundRequest(string Name, SoundType Kind, bool Loop, AudioSource Channel, float Volume, float Speed, bool IsAnyChannel)
    {
        /// <summary>All sounds were paused while it loaded: it waits at its beginning.</summary>
        public bool IsPaused { get; init; }
    }

    /// <summary>By name, the sounds and the music whose clips are loading. One that is stopped or replaced meanwhile does not begin.</summary>
    readonly Dictionary<string, SoundRequest> awaited = [];

    /// <param name="orAnyChannel">Also those that were to play on any free channel and found this one.</param>
    void ForgetAwaited(AudioSource channel, bool orAnyChannel = true)
    {
        foreach (var (name, request) in awaited)
            if (request.Channel == channel && (orAnyChannel || !request.IsAnyChannel)) awaited.Remove(name);
    }

    void SetAwaitedPaused(bool paused)
    {
        foreach (var (name, request) in awaited) awaited[name] = request with { IsPaused = paused };
    }

    void GetClip(string? name, SoundType kind, AudioSource channel, float volume, bool loop, float speed, bool isAnyChannel = false)
    {
        if (string.IsNullOrEmpty(name))
        {
            JLog.Log("[KEY-PATH] In soundManager.GetClip the param audioname is null or empty");
            return;
        }
        string path = Locations.Bundle($"{Locations.SoundFolder}/{name}.ebon3d");
        var batch = BatchManager.instance.CreateBatchLoader(SoundCompleted, null, immediateCallBack: true);
        batch.SetBatchName("GetClip:" + path);
        var loader = BatchManager.instance.AddDependentLoaderToBatch(batch, path, null, null, AssetPRI.DownloadPRI_Common, false)!;
        // Requests for one bundle share its loader, so the last one's wishes count for all that are under way.
        var request = new SoundRequest(name, kind, loop, channel, volume, speed, isAnyChannel);
        loader.assetParams.Clear();
        loader.assetParams.Add(request);
        awaited[name] = request;
        batch.CmpInsertElementToBatch();
    }

    void SoundCompleted(WWWLoaderBatch batch)
    {
        if (!WWWLoaderBatch.CheckBatchValid(batch)) return;
        var loader = batch.dependentLoaderQueue[0];
        var request = (SoundRequest)loader.assetParams[0]!;
        var clip = LoadClip(loader, request.Name);
        batch.BatchRefCount--;

        if (request.Channel == null) JLog.LogWarningOrError("Audio Source param is null");
        else if (request.Kind == SoundType.SOUND_BG) PlayMusic(clip, request);
        else PlayAwaited(clip, request);
    }

    /// <summary>The clip that a sound's bundle was made for.</summary>
    internal static AudioClip? LoadClip(WWWLoader loader, string soundName)
    {
        string clipName = ClipNameOf(soundName);
        var clip = EbonInterfaceAdapter.Load(loader.assetBundle, clipName, typeof(AudioClip)) as AudioClip;
        if (clip is null) JLog.LogWarningOrError("load clip:{0} is null !", clipName);
        return clip;
    }

    static string ClipNameOf(string soundName) => soundName[(soundName.LastIndexOf('/') + 1)..];
}
