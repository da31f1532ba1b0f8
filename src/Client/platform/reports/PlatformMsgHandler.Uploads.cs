/*
 * Sends the last log and two profiler reports as web forms. StartPostUpload chooses the log's
 * address and guards against a second post, while both profiler reports end in
 * StartPostProfilerFile, the network one after a worker thread has zipped it. The finished form
 * goes to the PostData routine, which waits for the answer and only logs the outcome, so callers
 * never learn of a failure. Addresses that come neither from the caller nor from ClientInfo are
 * read from a script table by AddressOf.
 */
using System.Globalization;
using System.IO.Compression;
using Client.Core;
using Client.Res;
using Client.Script;
using EbonEngine;

namespace Client.Platform;

// Uploads of the previous run's log and of profiler files
public sealed partial class PlatformMsgHandler
{
    /// <summary>The distribution channel whose logs go to a separate URL.</summary>
    const string LogReportChannel = "78";

    /// <summary>The log is uploaded at most once per run, even if the upload fails.</summary>
    internal static bool is_upload_last_log;

    /// <summary>Writes "ProfilerReporter.json".</summary>
    internal static Action? writeWindowReport;

    public void StartPostUpload(string? platUserName)
    {
        if (is_upload_last_log) return;
        string url = ClientInfo.upLoad_clientLog_url;
        // This channel skips the flag check below, so its log is sent even when the flag is off.
        if (ClientInfo.DitchName == LogReportChannel) url = AddressOf("log_report_url");
        else if (!ClientInfo.upLoad_last_clientLog_flag)
        {
            JLog.Log("upload log ===> False Open");
            return;
        }
        if (string.IsNullOrEmpty(url))
        {
            JLog.LogWarning("StartPostUpload error, request_url is null or empty");
            return;
        }
        var form = new WebForm();
        form.Add("appName", "Arvandel");
        form.Add("appVersion", InstalledVersion);
        form.Add("client_uid", YDevice.Instance.getDeviceId() ?? "");
        form.Add("deviceInfo", YDevice.Instance.getDeviceModel());
        form.Add("ditch_name", ClientInfo.DitchName ?? "");
        form.Add("fileType", "log");
        form.Add("game", "zevaduz");
        form.Add("netType", GetNetType());
        form.Add("problemMsg", "log upload");
        form.Add("platUserName", platUserName ?? "");
        string log = Locations.Writable("last_log.log");
        // Without a log file the form is still posted, with its text fields only.
        if (File.Exists(log)) form.AddFile("clientLog", log);
        StartRoutine(PostData(WebRequest.Post(url, form), "the log"));
        // Set only once a request has been started: the early returns above leave it false, so a
        // later call can still upload.
        is_upload_last_log = true;
        JLog.Log("upload log ===> StartPostUpload");
    }

    /// <summary>Uploads the report of window opening times.</summary>
    public void StartPostUIProfilerFile(string url) => StartPostProfilerFile(Locations.Writable("ProfilerReporter.json"), url);

    /// <summary>Zips and uploads the network profiler's report.</summary>
    public void StartPostNetProfilerFile()
    {
        string report = Locations.Writable("RealTimeReporter.json");
        if (File.Exists(report)) Routines.Start(PostPacked(report));
        else JLog.Log("StartPostNetProfilerFile: No RealTimeReporter.json found.");
    }

    IEnumerator<Wait?> PostPacked(string report)
    {
        // Zipping runs on a pool thread, and the loop yields until it ends, so reading the result
        // below does not block the game.
        var packing = Task.Run(() => Pack(report));
        while (!packing.IsCompleted) yield return null;
        // Checked before Result, which would throw for a failed task. The base exception carries
        // the real message instead of the task's wrapper.
        if (packing.Exception is { } failure) JLog.LogWarning("upload profiler file failed: {0}", failure.GetBaseException().Message);
        else StartPostProfilerFile(packing.Result, AddressOf("net_profiler_url"));
    }

    /// <summary>
    /// Overlapping requests would otherwise write the same folder and partial archive from two
    /// threads.
    /// </summary>
    static readonly Lock packing = new();

    /// <summary>Copies the report into a folder and zips that. Returns the archive's path; the archive is replaced atomically.</summary>
    static string Pack(string report)
    {
        // For "RealTimeReporter.json" these end in "RealTimeReporter", "RealTimeReporter.zip" and
        // "RealTimeReporter.zip.part".
        string folder = Path.ChangeExtension(report, null), archive = folder + ".zip", part = archive + ".part";
        lock (packing)
        {
            Directory.CreateDirectory(folder);
            File.Copy(report, Path.Combine(folder, Path.GetFileName(report)), overwrite: true);
            // CreateFromDirectory throws if its target exists, so a partial archive left by an
            // interrupted run must go first.
            File.Delete(part);
            ZipFile.CreateFromDirectory(folder, part, CompressionLevel.Optimal, includeBaseDirectory: true);
            File.Move(part, archive, overwrite: true);
        }
        return archive;
    }

    public void StartPostProfilerFile(string path, string url)
    {
        // Must precede the existence check, because this call can create the very file that is to
        // be sent.
        writeWindowReport?.Invoke();
        if (!File.Exists(path))
        {
            JLog.Log("can't find profiler file!");
            return;
        }
        var form = new WebForm();
        form.Add("app_version", InstalledVersion);
        form.Add("client_uid", YDevice.Instance.getDeviceId() ?? "");
        form.Add("device_name", YDevice.Instance.getDeviceModel());
        form.Add("device_system", YDevice.Instance.GetPlatForm());
        form.Add("game", "zevaduz");
        form.AddFile("profilerData", path);
        Routines.Start(PostData(WebRequest.Post(url, form), "profiler file"));
    }

    static IEnumerator<Wait?> PostData(WebRequest request, string what)
    {
        yield return request;
        if (request.Error is { } error) JLog.LogWarning("upload {0} failed: {1}", what, error);
        else JLog.Log("upload {0} ok!", what);
    }

    static string InstalledVersion => ResService.Instance.GetGlobalVersion().ToString(CultureInfo.InvariantCulture);

    /// <summary>A URL from the package's platform settings.</summary>
    static string AddressOf(string key)
    {
        // A missing table or key yields an empty text, which StartPostUpload reports and does not
        // post to.
        using var common = LuaScriptMgr.Instance.GetLuaTable("PlatformTable.common");
        return common?.Get<string>(key) ?? "";
    }
}
