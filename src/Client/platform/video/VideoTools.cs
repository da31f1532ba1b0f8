using Client.Core;

namespace Client.Platform;

/// <summary>The host's video calls. It plays one video at a time.</summary>
static class VideoTools
{
    /// <param name="videoPath">A full path.</param>
    public static void openvideo(string videoPath) => HostBridge.Call("openvideo", videoPath);
    public static VideoListener.VIDEOSTATE getVideoState() => (VideoListener.VIDEOSTATE)HostBridge.Call<int>("getVideoState");
    public static void PauseVideo(bool flag) => HostBridge.Call(flag ? "PauseVideo" : "ResumeVideo");
}
