using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Platform;

/// <summary>
/// Has the host play videos of the writable folder in place of the game. The package brings one of its own, which is
/// copied there.
/// </summary>
public sealed class VideoManager : Singleton<VideoManager>
{
    const string PackedVideo = "misc/videos/worldview.xxx";

    // Scripts keep their settings here. The host has its own.
    public bool mLoop;
    public int mVolume = 100;
    public float mPlayRate = 1;

    /// <summary>The video that was started last, and the object that listens to it.</summary>
    internal string? mVideoPath { get; private set; }
    internal GameObject? mParent { get; private set; }

    /// <summary>Copies the packed video when the copy is missing, or in any case.</summary>
    internal void InitVideo(bool mustExport)
    {
        string copy = Locations.Writable(PackedVideo);
        if (!File.Exists(copy))
        {
            JLog.Log("Video not exit , you can export");
            mustExport = true;
        }
        byte[]? video = FileHelperEx.ReadAllBytesInStreamingAsset(PackedVideo);
        if (video is null) JLog.Log("sourceVideo not exit , you can not export：" + Locations.Packaged(PackedVideo));
        else if (mustExport) FileHelperEx.WriteFile(video, copy, needEncrypt: false);
    }

    /// <summary>The scripts hear of the beginning and the end at once, before the host has the video: the game goes on after it.</summary>
    /// <param name="videoPath">Below the writable folder.</param>
    public void StartPlayVideo(GameObject? parent, string videoPath, LuaFunction? openListen, LuaFunction? reachedListen, LuaFunction? encounteredErrorListen)
    {
        if (parent == null)
        {
            JLog.LogError("video parent is null");
            encounteredErrorListen?.Call();
            return;
        }
        mParent = parent;
        var listener = parent!.Add<VideoListener>();
        listener.InitListener(openListen, reachedListen, encounteredErrorListen);
        listener.VideoOpening();
        listener.VideoReached();
        mVideoPath = Locations.Writable(videoPath);
        JLog.Log("video path:" + mVideoPath);
        VideoTools.openvideo(mVideoPath);
    }

    public void Pause(bool flag) => VideoTools.PauseVideo(flag);

    /// <summary>Changes nothing: the host's video ends by itself or by the player's will.</summary>
    public void StopPlayVideo() { }

    public void Clear()
    {
        mVideoPath = "";
        mParent = null;
    }

    /// <summary>The video's size when it is as wide as its background.</summary>
    internal static Vector2 getRealVideoSize(float bgWidth, float bgHeight, float videoWidth, float videoHeight) =>
        new Vector2(videoWidth, videoHeight) * (bgWidth / videoWidth);

    /// <summary>Brings a video's bundle to this device ahead of its time.</summary>
    internal void LoadResource(string bundle)
    {
        var batch = BatchManager.instance.CreateBatchLoader(LoadResourceCompleted, null, false);
        batch.SetBatchName("VideoLoad");
        BatchManager.instance.AddDependentLoaderToBatch(batch, bundle, null, null, AssetPRI.DownloadPRI_High, true);
        batch.CmpInsertElementToBatch();
    }

    static void LoadResourceCompleted(WWWLoaderBatch batch)
    {
        if (WWWLoaderBatch.CheckBatchValid(batch)) batch.BatchRefCount--;
    }
}
