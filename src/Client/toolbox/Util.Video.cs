using Client.Core;
using Client.Res;

namespace Client.Toolbox;

public partial class Util
{
    /// <summary>
    /// The plain file of a video, by the video's name or path: players read no other. A download moves there, also one that
    /// came after the first showing; a packaged video is copied once.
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
        if (File.Exists(playable)) return playable;

        JLog.Log("第一次加载视频，需要解压 " + video + " -> " + playable);
        var resource = ResService.Instance.GetResLoadInfo(name);
        if (resource.Exist())
        {
            byte[]? content = resource.CanLoadWithPath() ? FileHelperEx.ReadAllBytesInStreamingAsset(name) : resource.GetData();
            FileHelperEx.WriteFile(content, playable, needEncrypt: false);
        }
        else JLog.Log("[KeyPath]播放视频[{0}]出错, 包内不存在视频", video);
        return playable;
    }

    static string GetVideoBundle(string name) => NormalizePath($"/assetbundle/{GetOsType()}/videos/{name}.ebon3d");
}
