using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Platform;

/// <summary>Plays videos from the writable folder full screen, through the host. The package's own video is first copied there.</summary>
public sealed class VideoManager : Singleton<VideoManager>
{
    const string PackedVideo = "misc/videos/worldview.xxx";

    // Only stored for scripts; the host does not use them.
    /// <summary>Has no effect.</summary>
    public bool mLoop;
    /// <summary>Has no effect.</summary>
    public int mVolume = 100;
    /// <summary>Has no effect.</summary>
    public float mPlayRate = 1;

    /// <summary>The most recently started video, and the object that holds its listener.</summary>
    internal string? mVideoPath { get; private set; }
    internal GameObject? mParent { get; private set; }
    VideoListener? mListener;

    /// <summary>
    /// Copies the packaged video if the copy is missing or <paramref name="mustExport"/> is set. A download in its place is newer, and
    /// stays.
    /// </summary>
    internal void InitVideo(bool mustExport)
    {
        string copy = Locations.Writable(PackedVideo);
        if (!File.Exists(copy))
        {
            JLog.Log("Video not exit , you can export");
            mustExport = true;
        }
        byte[]? video = FileHelperEx.ReadAllBytesInStreamingAsset(PackedVideo);
        if (video is null) JLog.LogWarning("sourceVideo not exit , you can not export：" + Locations.Packaged(PackedVideo));
        else if (mustExport && ResService.Instance.GetDownloadedMd5(PackedVideo) is null) FileHelperEx.WriteFile(video, copy, needEncrypt: false);
    }

    /// <summary>
    /// Calls the first two functions immediately, then plays the video full screen, while the game is paused. If it cannot be played, the
    /// third function is called in every frame until the parent is destroyed or the next video starts.
    /// </summary>
    /// <param name="parent">Any object, which gets a component that watches the video.</param>
    /// <param name="videoPath">In the writable folder, in a format that FFmpeg reads, such as MP4. For a packaged video use
    /// YDevice.PlayMovie.</param>
    /// <param name="openListen">Called without arguments, like the others.</param>
    public void StartPlayVideo(GameObject? parent, string videoPath, LuaFunction? openListen, LuaFunction? reachedListen, LuaFunction? encounteredErrorListen)
    {
        if (parent == null)
        {
            JLog.LogError("video parent is null");
            encounteredErrorListen?.Call();
            return;
        }
        mParent = parent;
        mListener?.InitListener(null, null, null);   // it stays on its object, and would report this video's errors
        var listener = mListener = parent!.Add<VideoListener>();
        listener.InitListener(openListen, reachedListen, encounteredErrorListen);
        listener.VideoOpening();
        listener.VideoReached();
        mVideoPath = Locations.Writable(videoPath);
        JLog.Log("video path:" + mVideoPath);
        VideoTools.openvideo(mVideoPath);
    }

    /// <summary>
    /// Scripts do not run while the video plays, so this only counts right after <see cref="StartPlayVideo"/>: with true, the video waits
    /// for a touch.
    /// </summary>
    public void Pause(bool flag) => VideoTools.PauseVideo(flag);

    /// <summary>Does nothing: the host's video ends by itself, or when the player skips it.</summary>
    public void StopPlayVideo() { }

    /// <summary>Forgets the last video, and does not stop it.</summary>
    public void Clear()
    {
        mVideoPath = "";
        mParent = null;
    }

    /// <summary>The video's size when scaled to the background's width.</summary>
    internal static Vector2 getRealVideoSize(float bgWidth, float bgHeight, float videoWidth, float videoHeight) =>
        new Vector2(videoWidth, videoHeight) * (bgWidth / videoWidth);

    /// <summary>Prefetches a video's bundle.</summary>
    internal void LoadResource(string bundle) => BundleRequest.Load("VideoLoad", bundle, AssetPRI.DownloadPRI_High, static _ => { });
}
