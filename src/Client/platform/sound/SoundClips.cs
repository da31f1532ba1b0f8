using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Platform;

/// <summary>Loads clips by name: "town/bell" is the clip "bell" in the bundle "sound/town/bell".</summary>
static class SoundClips
{
    /// <summary>The callback gets null without a name, and when the bundle fails or lacks the clip.</summary>
    /// <param name="isWanted">For a clip that may come late: if its download fails, the callback gets it as soon as it can, while this returns true.</param>
    public static void GetClip(string? name, Action<AudioClip?> use, Func<bool>? isWanted = null)
    {
        if (string.IsNullOrEmpty(name))
        {
            JLog.LogWarning("[KEY-PATH] In soundManager.GetClip the param audioname is null or empty");
            use(null);
            return;
        }
        string path = PathOf(name);
        BundleRequest.Load("GetClip:" + path, path, AssetPRI.DownloadPRI_Common, loader =>
        {
            bool comesLater = loader is null && isWanted?.Invoke() == true
                && ResService.Instance.FailedDownloads.TryRequestLater(use, path, () => GetClip(name, use, isWanted), isWanted);
            if (!comesLater) use(loader is null ? null : Open(loader, name));
        }, immediate: true);
    }

    public static string PathOf(string name) => Locations.Bundle($"{Locations.SoundFolder}/{name}.ebon3d");

    public static AudioClip? Open(WWWLoader loader, string soundName)
    {
        string clipName = soundName[(soundName.LastIndexOf('/') + 1)..];
        var clip = EbonInterfaceAdapter.Load(loader.assetBundle, clipName, typeof(AudioClip)) as AudioClip;
        if (clip is null) JLog.LogWarningOrError("load clip:{0} is null !", clipName);
        return clip;
    }
}
