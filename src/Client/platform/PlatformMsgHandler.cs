/*
 * Turns messages queued by the host into calls on the login, voice, picture, HTTP and platform
 * services. Init attaches the component to GameMain and opens the crash reporter if its switch is
 * on. OnUpdate then moves waiting messages from HostBridge.Activity into a list, and Run finds
 * each one's operation in a table and hands it the text. Pause and focus take another path:
 * application events, subscribed while the component is enabled, arrive without passing through
 * that table. ReadSettings has to run before Init, whose platform table overrides its value.
 */
using System.Globalization;
using Client.Core;
using Client.Net;
using Client.Script;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// Dispatches the host's messages once per frame, in arrival order, from the scene object "GameMain". Only the operations listed
/// here can be called. It also notifies scripts of pause and resume.
/// </summary>
public sealed partial class PlatformMsgHandler : ScriptBehaviour
{
    /// <summary>
    /// Keys must match the host's operation names exactly, including case. Each handler gets the
    /// message's text, which the lifecycle and quit entries ignore.
    /// </summary>
    static readonly Dictionary<string, Action<string>> operations = new()
    {
        ["LoginResult"] = LoginResult,
        ["ImagePicker_OnPickFinish"] = PictureChosen,
        ["ChatVoiceHelper_OnVoiceFinish"] = static result => ChatVoiceHelper.Instance.OnVoiceFinish(result, isSuc: true),
        ["ChatVoiceHelper_OnVolumeChange"] = static volume => ChatVoiceHelper.Instance.OnVolumeChange(Number(volume)),
        ["SpeechVoiceHelper_OnVoiceFinish"] = static result => SpeechVoiceHelper.Instance.OnVoiceFinish(result),
        ["SpeechVoiceHelper_OnVolumeChange"] = static volume => SpeechVoiceHelper.Instance.OnVolumeChange(Number(volume)),
        ["SoundRecorderHelper_OnRecordFinish"] = static result => SoundRecorder.Instance.nativeOnRecordFinish(result),
        ["SoundRecorderHelper_VolumeChanged"] = static volume => SoundRecorder.Instance.nativeOnVolumeChanged(volume),
        ["HttpGetResponse"] = HttpGetResponse,
        ["CallScriptFunc"] = static message => PlatformSDK.Instance.DYJBHS(message),
        ["DYJBHS"] = static message => PlatformSDK.Instance.DYJBHS(message),
        ["QuitGame"] = static _ => QuitGame(),
        ["ClearVersionFile"] = static _ => Application.Quit(),   // clears nothing, despite its name
        ["OnStart"] = static _ => Note("OnStart"),
        ["OnPause"] = static _ => Note("OnPause"),
        ["OnStop"] = static _ => Note("OnStop"),
        ["OnRestart"] = static _ => Note("OnRestart"),
        ["OnResume"] = static _ => Note("OnResume"),
    };

    /// <summary>Whether to enable the host's crash reporter.</summary>
    internal static bool is_open_hostcrash;
    static PlatformMsgHandler? instance;

    /// <summary>
    /// Reused from frame to frame, and emptied after each batch so that no message runs twice.
    /// </summary>
    readonly List<HostMessage> arrived = [];
    bool isPause, isFocus;

    /// <summary>
    /// Null while the scene has no GameMain with a handler; the search is then repeated at the next
    /// call.
    /// </summary>
    public static PlatformMsgHandler? GetInstance()
    {
        if (instance == null) instance = GameObject.Find("GameMain")?.Get<PlatformMsgHandler>();
        return instance;
    }

    /// <summary>Adds the handler to the scene at start-up.</summary>
    internal static void Init()
    {
        // A handler that is already on GameMain is not added again; GetInstance finds it when
        // first asked.
        if (GameObject.Find("GameMain") is { } main && main.Get<PlatformMsgHandler>() == null) instance = main.Add<PlatformMsgHandler>();
        ReadPlatformConfigBool("open_hostcrash", ref is_open_hostcrash);
        JLog.Log("PlatformMsgHandler Init, is_open_hostcrash: {0}", is_open_hostcrash);
        if (!is_open_hostcrash) return;
        JLog.Log("open_hostcrash");
        Ebon3DHelper.openCrashReport();
    }

    /// <summary>Counts only where <see cref="Init"/>, which comes later, cannot read the platform's own switch.</summary>
    internal static void ReadSettings() => ClientInfo.ReadConfigBool("open_hostcrash", ref is_open_hostcrash);

    /// <summary>A missing entry is false. An unreadable one leaves the flag unchanged.</summary>
    internal static void ReadPlatformConfigBool(string key, ref bool flag)
    {
        try
        {
            // The exception is caught below, so a missing table is logged and the flag keeps its
            // value.
            var table = LuaScriptMgr.Instance.GetLuaTable("PlatformTable.common", beLogMiss: true)
                ?? throw new InvalidOperationException("PlatformTable.common does not exist");
            // A missing entry is null, which converts to 0 and so gives false; 1 gives true, and a
            // text such as "abc" throws and is logged.
            flag = Convert.ToInt32(table[key], CultureInfo.InvariantCulture) != 0;
        }
        catch (Exception e)
        {
            JLog.LogError("Read Config Error: {0}", e.Message);
        }
    }

    protected override void OnEnabled()
    {
        isPause = isFocus = false;
        // Each subscription here needs its counterpart in OnDisabled, or enabling the component
        // again would make the handlers run twice per event.
        Application.Paused += OnApplicationPause;
        Application.FocusChanged += OnApplicationFocus;
        Application.Quitting += JLog.QuitGame;
    }

    protected override void OnDisabled()
    {
        Application.Paused -= OnApplicationPause;
        Application.FocusChanged -= OnApplicationFocus;
        Application.Quitting -= JLog.QuitGame;
    }

    protected override void OnUpdate()
    {
        // Without an activity nothing is added, and the frame ends at the count check.
        HostBridge.Activity?.TakeMessages(arrived);
        if (arrived.Count == 0) return;
        foreach (var message in arrived) Run(message);
        arrived.Clear();
    }

    void OnApplicationPause(bool paused)
    {
        isPause = paused;
        JLog.Log("OnApplicationPause {0} {1}", isPause, isFocus);
        // Lua hears of the change first, then the callback that scripts registered with
        // PlatformSDK.
        LuaScriptMgr.Instance.CallLuaFunction("OnBackstageFlag", paused);
        if (paused) PlatformSDK.Instance.CallPauseEvent();
        else PlatformSDK.Instance.CallReBackEvent();
    }

    void OnApplicationFocus(bool focused)
    {
        isFocus = focused;
        Log.Info($"OnApplicationFocus  {isPause}  {isFocus}");
    }

    /// <summary>A message that throws is logged, and the next one still runs.</summary>
    static void Run(HostMessage message)
    {
        if (!operations.TryGetValue(message.Operation, out var operation))
        {
            JLog.LogWarning("the host sent the unknown message {0}", message.Operation);
            return;
        }
        // Also catches a handler's parsing errors, such as a volume that is not a whole number.
        try { operation(message.Text); }
        catch (Exception e) { JLog.LogError("the host's message {0} failed: {1}", message.Operation, e.Message); }
    }

    static void LoginResult(string result)
    {
        // Logs only the length, which keeps the login data out of the log.
        JLog.Log("CallBack LoginResult, Data:{0}", PlatformSDK.LengthOf(result));
        // If no script callback is set yet, PlatformSDK keeps the result for the next OpenLogin.
        PlatformSDK.Instance.nativeLoginCallback(result);
    }

    static void PictureChosen(string file)
    {
        JLog.Log(">>>>><<<<< ImagePicker_OnPickFinish -> {0}", file);
        ImagePicker.Instance.OnPickFinish(file);
    }

    /// <summary>
    /// Accepts "7" but throws on "7.5" or an empty text; Run logs that.
    /// </summary>
    static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    static void HttpGetResponse(string response)
    {
        JLog.Log("HttpGetResponse callback response = {0}", PlatformSDK.LengthOf(response));
        HttpManager.GetHttpResponse(response);
    }

    static void QuitGame()
    {
        JLog.Log("QuitGame begin");
        Application.Quit();
    }

    /// <summary>
    /// Only logs the host's lifecycle step; scripts learn of a pause through OnApplicationPause.
    /// </summary>
    static void Note(string step) => JLog.Log($"PlatformMsgHandler>>>>><<<<< {step} -> ");
}
