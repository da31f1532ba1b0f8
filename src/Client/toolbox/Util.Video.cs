using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.Toolbox;

public partial class Util
{
    /// <summary>
    /// Shows a video on a new widget under the parent, which is 100 units wide and high until its size is set. When the player is prepared,
    /// the callback receives the widget and the player, and must call player:Play(). Playing the video again later does not call it again.
    /// </summary>
    /// <param name="video">
    /// A file with its folder, such as "videos/intro.mp4", in the package or in the writable folder; there it is renamed to end in ".mp4". Two
    /// videos must differ in more than their endings. A name alone stands for "assetbundle/android/videos/NAME.ebon3d", a renamed video.
    /// </param>
    /// <param name="errorCallback">Gets the cause, once.</param>
    public static void LoadVideo(string video, GameObject parent, LuaFunction? callback, LuaFunction? errorCallback = null) =>
        ExportVideo(video, parent, callback, errorCallback);

    static void ExportVideo(string video, GameObject parent, LuaFunction? callback, LuaFunction? errorCallback)
    {
        string file = GetPlayableVideo(video);
        var target = new RenderTexture(Screen.Width, Screen.Height);
        var widget = UITexture.Create(parent);
        widget.mainTexture = target;
        widget.OnDestroyCallback = () => EngineObject.Destroy(target);

        var player = widget.GameObject.Add<VideoPlayer>();
        player.File = file;
        player.Target = target;
        player.Sound = widget.GameObject.Add<AudioSource>();
        player.Failed += error =>
        {
            JLog.LogMistake("播放视频[{0}]出错:{1}", video, error);
            errorCallback?.Call(error);
        };
        string? reported = null;
        player.Prepared += () =>
        {
            JLog.Log("视频准备完毕[" + video + "]");
            bool isPlayedAgain = player.Playing && player.File == reported;
            reported = player.File;
            if (!isPlayedAgain) callback?.Call(widget, player);
        };
        player.Prepare();
    }

    /// <summary>
    /// Returns the path of a plain ".mp4" file for a video name or path, since the player reads nothing else. A downloaded video
    /// is moved there, replacing an older one; a packaged video is copied once, and again when it has changed.
    /// </summary>
    internal static string GetPlayableVideo(string video)
    {
        string name = video.Contains('/') ? video : GetVideoBundle(video);
        string stored = GetWritablePath(name), playable = Path.ChangeExtension(stored, ".mp4");
        if (playable != stored && File.Exists(stored))
        {
            JLog.Log("第一次加载视频，视频为更新文件，重命名 " + video);
            File.Move(stored, playable, overwrite: true);
        }
        bool isDownloaded = ResService.Instance.GetDownloadedMd5(name) is not null;
        var packagedAt = File.GetLastWriteTimeUtc(Locations.Packaged(name));
        bool isOutdated = !isDownloaded && packagedAt > File.GetLastWriteTimeUtc(playable);
        if (File.Exists(playable) && !isOutdated) return playable;

        JLog.Log("第一次加载视频，需要解压 " + video + " -> " + playable);
        var resource = ResService.Instance.GetResLoadInfo(name);
        if (resource.Exist())
        {
            byte[]? content = resource.CanLoadWithPath() ? FileHelperEx.ReadAllBytesInStreamingAsset(name) : resource.GetData();
            // The next release may have been built before this copy was made.
            if (FileHelperEx.WriteFile(content, playable, needEncrypt: false)) File.SetLastWriteTimeUtc(playable, packagedAt);
        }
        else JLog.LogMistake("[KeyPath]播放视频[{0}]出错, 包内不存在视频", video);
        return playable;
    }

    static string GetVideoBundle(string name) => NormalizePath($"/assetbundle/{GetOsType()}/videos/{name}.ebon3d");
}
