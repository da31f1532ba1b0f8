using System.Text;
using Client.Core;
using Client.Instances;
using Client.Platform;
using EbonEngine;

namespace Client.Diag;

/// <summary>
/// The scripts' entry to diagnostics, as StatHelper.Instance: debug switches, named timers, memory figures, and error reporting.
/// </summary>
public sealed partial class StatHelper : ScriptBehaviour
{
    static StatHelper? mInst;

    /// <summary>
    /// Script errors are shown in a box above all windows. False switches it off; true works only if the package's settings have it on.
    /// </summary>
    public static bool mErrorPrint;
    /// <summary>Errors are uploaded, native ones too.</summary>
    public static bool m_upload_lua_error;

    /// <summary>Only scripts read and write it.</summary>
    public bool showDebugUI = CommonConst.EnableStatDebugInfo;

    readonly int mainThread = Environment.CurrentManagedThreadId;
    readonly AlertInbox inbox = new();
    readonly ErrorUploader uploader = new();
    readonly Dictionary<string, float> m_item_list = [];
    bool mOpenLogDebug, mOpenLogModelDebug, mOpenLogEffectEebug;

    [HideFromLua]
    public StatHelper() { }

    public static StatHelper Instance => CreateInstance();

    internal ErrorQueue Errors { get; } = new();

    internal static StatHelper CreateInstance() =>
        mInst.OrNull() ?? (mInst = new GameObject("StatHelper") { KeptAcrossScenes = true }.Add<StatHelper>());

    /// <summary>Called whenever the scripts are loaded.</summary>
    internal static void ReadSettings()
    {
        Instance.Errors.ForgetDismissed();
        Instance.SetNeedShowErrorWindow(ClientInfo.ReadConfigBool("PrintModule.error_printer"));
        m_upload_lua_error = ClientInfo.ReadConfigBool("upload_lua_error");
    }

    // Errors

    /// <summary>
    /// Reports an error to the box and the upload, where they are on. For any thread. Alerts of other threads are handled in the next
    /// frame.
    /// </summary>
    /// <param name="type">The source. One that contains "c#" never reaches the error box.</param>
    public void AlertWindow(string? type, string? content, bool isUpload)
    {
        if (!mErrorPrint && !m_upload_lua_error) return;
        var alert = new Alert(type ?? "", content ?? "", isUpload);
        if (Environment.CurrentManagedThreadId == mainThread) Handle(alert);
        else inbox.Add(alert);
    }

    /// <summary>Uploads each text once per run, to the address that the configuration server has given.</summary>
    public void upLoadError(string? type, string? content) => uploader.Upload(type ?? "", content ?? "");

    /// <summary>In lower case.</summary>
    public string StrToMD5(string? str) => Digests.MD5Buffer(Encoding.UTF8.GetBytes(str ?? ""));

    internal void SetNeedShowErrorWindow(bool flag)
    {
        mErrorPrint = flag;
        if (flag) ErrorWindow.CreateInstance();
    }

    internal bool NeedShowErrorWindow() => mErrorPrint && Errors.Count > 0;

    protected override void OnUpdate()
    {
        while (inbox.TryTake(out var alert)) Handle(alert);
    }

    void Handle(Alert alert)
    {
        if (mErrorPrint && !alert.Type.Contains("c#", StringComparison.Ordinal)) Errors.Add(alert.Content);
        if (m_upload_lua_error && alert.IsUpload) uploader.UploadLogged(alert.Type, alert.Content);
    }

    // Timers and reports

    public void BeginTimer(string name) => m_item_list[name] = Time.RealNow;

    /// <summary>Logs and returns the seconds since <see cref="BeginTimer"/>; 0 for a timer that never began. The timer keeps running.</summary>
    public float EndTimer(string name)
    {
        float elapsed = m_item_list.TryGetValue(name, out float start) ? Time.RealNow - start : 0;
        JLog.Log($"[key_stat] {name}: {elapsed * 1000:F2}ms");
        return elapsed;
    }

    /// <summary>Logs the memory in use, in MiB.</summary>
    public void PrintMemoryDetail() =>
        JLog.Log("PSS Memory:{0}  Allocate/Reserved Memory:{1}/{2} usedManaged / TotalManaged: {3:F1}/{4:F1}",
            YDevice.Instance.GetUsedMemory(), Profiler.TotalAllocatedMemory >> 20, Profiler.TotalReservedMemory >> 20,
            // Intended: in this line the managed sizes are divided by 1000 and by 1024.
            Profiler.ManagedUsedMemory / 1000.0 / 1024, Profiler.ManagedTotalMemory / 1000.0 / 1024);

    /// <summary>Logs the models of the scene.</summary>
    public void GetModelRootNodeAllInfo()
    {
        JLog.Log("log model root info");
        ModelHierarchyManager.Instance.GetModelRootNodeAllInfo();
    }

    /// <summary>Logs the cached looks.</summary>
    public void GetModelTemplatePoolNodeAllInfo()
    {
        JLog.Log("log model template info");
        ModelHierarchyManager.Instance.GetModelTemplatePoolNodeAllInfo();
    }

    // Switches

    /// <summary>Effects that are created from now on are not shown.</summary>
    public void SetHideAllEffect(bool hide) => DebugSwitches.HideAllEffects = hide;
    public bool GetHideAllEffect() => DebugSwitches.HideAllEffects;
    public bool GetOpenLogDebug() => mOpenLogDebug;
    public bool GetOpenLogModelDebug() => mOpenLogModelDebug;
    public bool GetOpenLogEffectDebug() => mOpenLogEffectEebug;

    /// <summary>Switches on <see cref="JLog.LogDebug"/>.</summary>
    public void SetOpenLogDebug(bool open)
    {
        mOpenLogDebug = open;
        JLog.Log("set log debug : {0}", open);
    }

    /// <summary>For scripts only.</summary>
    public void SetOpenLogModelDebug(bool open)
    {
        mOpenLogModelDebug = open;
        JLog.Log("set model log debug : {0}", open);
    }

    /// <summary>For scripts only.</summary>
    public void SetOpenLogEffectDebug(bool open)
    {
        mOpenLogEffectEebug = open;
        JLog.Log("set effect log debug : {0}", open);
    }

    // Scripts may call these; they do nothing.
    /// <summary>Does nothing.</summary>
    public void OpenGraphTool(string? testType, string? profiler_config, string? realtime_ip, int realtime_ip_port) { }
    /// <summary>Does nothing.</summary>
    public void OpenBusinessReport() { }
    /// <summary>Does nothing.</summary>
    public void BeginSample(string? name) { }
    /// <summary>Does nothing.</summary>
    public void EndSample() { }
}
