using System.IO.Compression;
using Client.Core;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Client.Diag;

/// <summary>
/// For test builds: records frame times, memory and periodic screenshots from its start until <see cref="OnGameExit"/>,
/// then packs and uploads them. The upload blocks the main thread. Only scripts add it, and call its methods by name with <c>Send</c>.
/// </summary>
sealed partial class GamePerformTestModule : ScriptBehaviour
{
    const string ManualStepHint = "\n\n请手动操作";
    /// <summary>Characters of the server's reply; laying out more would stall every frame. The log has the whole text.</summary>
    const int MaxReplyLength = 1000;

    /// <summary>Seconds.</summary>
    [Stored] public float screenCaptureInterval = 2;

    FrameLog? frameLog;
    float screenCaptureTrackTimeSum;
    bool hasTriedUploaded;

    public int frameId { get; private set; }
    /// <summary>The status on the screen.</summary>
    public string uploadMsg { get; private set; } = "";
    public CapturePlugIn PlugIn { get; } = new();

    static string profilerDataPath => Locations.Writable("profilerData");
    static string profilerZipFile => Locations.Writable("profilerData.zip");
    static string imagePath => profilerDataPath + "/pictures";

    protected override void OnStart()
    {
        if (Directory.Exists(profilerDataPath)) Directory.Delete(profilerDataPath, recursive: true);
        Directory.CreateDirectory(imagePath);
        frameLog = new(profilerDataPath + "/mylog.log");
    }

    protected override void OnUpdate()
    {
        frameId++;
        if (frameLog is null) return;
        frameLog.Write(frameId, Time.UnscaledDelta);
        screenCaptureTrackTimeSum += Time.UnscaledDelta;
        if (screenCaptureTrackTimeSum <= screenCaptureInterval) return;
        screenCaptureTrackTimeSum = 0;
        ScreenCapture.CaptureScreenshot($"{imagePath}/{frameId}.jpg");
    }

    protected override void OnOverlay()
    {
        if (uploadMsg.Length > 0) Overlay.Label(new(10, 100, 1000, 500), uploadMsg, 60, new Color(1, 0, 0));
    }

    protected override void OnDestroyed() => StopCapture();

    /// <summary>Ends the capture and uploads it. Only the first call counts.</summary>
    public void OnGameExit()
    {
        if (!hasTriedUploaded) StartRoutine(ZipAndPostCoroutine());
    }

    /// <summary>Each status is drawn for a frame before the work that it announces begins.</summary>
    IEnumerator<Wait?> ZipAndPostCoroutine()
    {
        hasTriedUploaded = true;
        // The system's font may have no Chinese characters.
        if (UILabel.defaultFont.OrNull() is { } font) Overlay.Font = font;
        uploadMsg = "性能数据正在压缩 ... ";
        StopCapture();
        yield return null;
        if (!Attempt(Zip, "压缩数据失败：", "zip file")) yield break;
        yield return null;
        JLog.Log("[GamePerformTestModule] zip and post, frame count: {0}", frameId);
        uploadMsg = "性能数据正在上传 ... ";
        yield return null;
        if (Attempt(() => PostDataByHttp(Setting("profiler_upload_url") ?? "", profilerZipFile), "上传数据失败：", "post data"))
            JLog.Log("managed heap after upload: " + Profiler.ManagedUsedMemory);
    }

    public void PostDataByHttp(string url, string file)
    {
        KeyValuePair<string, string>[] fields = [new("game", Setting("profiler_game_name") ?? "MainGame"), new("device_name", SystemInfo.DeviceModel)];
        bool accepted = FileUploads.UploadFileToRemoteUrl(url, file, "profiler_data", fields, out string reply);
        JLog.Log("PostDataByHttp response {0}", reply);
        if (reply.Length > MaxReplyLength) reply = reply[..MaxReplyLength];
        uploadMsg = accepted ? $"response:\n{reply}\n\n上传完成，请到web页查看报告" : $"上传数据失败:\n{reply}{ManualStepHint}";
    }

    public void PostDataByFtp(string file)
    {
        string time = DateTime.Now.ToString("G").Replace(' ', '_').Replace(':', '_').Replace('/', '_');
        string name = $"{SystemInfo.DeviceModel.Replace(' ', '_')}_{Setting("profiler_game_name") ?? "Sorvenhal"}_{time}.zip";
        try
        {
            FileUploads.Ftp(Setting("profiler_ftp_url") + Uri.EscapeDataString(name), file);
        }
        catch (Exception e)
        {
            JLog.Log("[GamePerformTestModule] data upload failed, {0}", e.Message);
            throw;
        }
    }

    /// <summary>Loads the capture plug-in that the platform settings name; false when the host does not have it.</summary>
    public bool LoadSsManager() => PlugIn.Load(Setting("profiler_plugin_path") ?? "", Setting("profiler_plugin_class") ?? "");

    /// <summary>A screenshot through the plug-in; true when it was taken.</summary>
    public bool Shot(string path) => PlugIn.Shot(path, frameId);

    // These two do nothing.
    public void JavaShotInit() { }
    public void JavaShot(string path, int quality) { }

    void StopCapture()
    {
        frameLog?.Dispose();
        frameLog = null;
    }

    static void Zip()
    {
        File.Delete(profilerZipFile);
        ZipFile.CreateFromDirectory(profilerDataPath, profilerZipFile);
    }

    bool Attempt(Action step, string failureText, string stepName)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception e)
        {
            uploadMsg = $"{failureText}\n{e.Message}{ManualStepHint}";
            JLog.Log("[GamePerformTestModule] {0} failed, ex: {1}\n{2}", stepName, e.Message, e.StackTrace);
            return false;
        }
    }

    /// <summary>A value of "PlatformTable.common"; null unless it is a text.</summary>
    static string? Setting(string key)
    {
        using var common = LuaScriptMgr.Instance.GetLuaTable("PlatformTable.common", beLogMiss: true);
        return common?[key] as string;
    }
}
