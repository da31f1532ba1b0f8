using System.Globalization;
using Client.Core;
using Client.GameUI;
using Client.Platform;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Update;

/// <summary>
/// What the player sees while the client loads. A script of the package draws it: this calls the script's functions by
/// name, animates the progress bar, looks up localized texts, and closes the view when the game appears.
/// </summary>
public partial class UILoadPanel : ScriptBehaviour
{
    internal enum WindowStat { Open, Close }

    /// <summary>Seconds after which a game that has requested no window counts as visible.</summary>
    const float MaxTimeWithoutWindow = 3;

    static UILoadPanel? _inst;

    WindowStat windowStat = WindowStat.Close;
    /// <summary>The missing-language warning has not been logged yet.</summary>
    bool showWarning = true;
    /// <summary>Seconds between two steps of the bar, and how far each takes it.</summary>
    float _timeStep = 0.05f, _sliderStep = 0.01f;
    /// <summary>The bar's shown value and its target. Doubles, so that a hundred steps of 0.01 reach 1.</summary>
    double _processbarValue, _percentage;
    float _processTime;
    /// <summary>The view was opened before the game's scripts ran, not by one of them.</summary>
    bool _awaitsGame;
    /// <summary>Seconds for which the scripts have run without a window.</summary>
    float _timeWithoutWindow;

    /// <summary>Always true for scripts, also when the view has closed.</summary>
    public bool IsShowComplete;
    /// <summary>The bar has stopped.</summary>
    public bool IsProcessEnd;

    public static UILoadPanel Instance => _inst == null ? _inst = Create() : _inst;

    static UILoadPanel Create()
    {
        var holder = new GameObject("UILoadPanel") { KeptAcrossScenes = true };
        var view = holder.Add<UILoadPanel>();
        byte[]? script = FileHelperEx.ReadAllBytesInStreamingAsset("platform/PlatformLoadingView.lua");
        LuaScriptMgr.Instance.DoFile(ref script, "PlatformLoadingView");
        LuaScriptMgr.Instance.DoString("application_platform = 'Android'");   // on a desktop too: see YDevice.getTargetPlatform
        using var setting = LuaScriptMgr.Instance.GetLuaTable("platform_update_setting", beLogMiss: true);
        ReadStep(setting, "platform_time_step", ref view._timeStep);
        ReadStep(setting, "platform_slider_step", ref view._sliderStep);
        return view;
    }

    static void ReadStep(LuaTable? setting, string key, ref float step)
    {
        if (float.TryParse(setting?.Get<string>(key), NumberStyles.Float, CultureInfo.InvariantCulture, out float read)) step = read;
    }

    /// <summary>Called by the client at its start, and by a game that shows the view again. Fails while it is open.</summary>
    public void OpenView()
    {
        if (windowStat == WindowStat.Open)
        {
            JLog.LogError("Attemp Open Loading View twice");
            return;
        }
        windowStat = WindowStat.Open;
        IsProcessEnd = false;
        _processbarValue = _percentage = 0.01;
        _awaitsGame = !LuaScriptMgr.Instance.CallsUpdate;
        _timeWithoutWindow = 0;
        UpdateRes.LoadRes();
        Call("OpenPlatformLoadingView");
        IsShowComplete = true;
    }

    /// <summary>Closes the view. This object stays, and <see cref="OpenView"/> shows it again.</summary>
    public void Destroy()
    {
        if (windowStat == WindowStat.Close) return;
        windowStat = WindowStat.Close;
        IsProcessEnd = true;
        _awaitsGame = false;
        UpdateRes.UnloadRes();
        Call("ClosePlatformLoadingView");
    }

    /// <summary>Shows the host's busy indicator.</summary>
    public void Init() => ShowLoadCircle(true);
    /// <summary>Shows or hides the host's busy indicator.</summary>
    public void ShowLoadCircle(bool show) => PlatformSDK.Instance.ShowLoadCircle(show);

    /// <summary>The status text.</summary>
    public void ShowTopTips(string text) => Call("ShowPlatformTopTips", text);
    /// <summary>The line of details.</summary>
    public void ShowUpdateTips(string text) => Call("ShowPlatformUpdateTips", text);
    /// <summary>An error, with a button that tries again; an empty text clears it.</summary>
    public void ShowErrTips(string text) => Call("ShowPlatformErrTips", text);
    /// <summary>The line of details in the default view.</summary>
    public void ShowSimpleTipsPanel(string text) => Call("ShowPlatformSimpleTipsPanel", text);
    public void CloseSimpletipsPanel() => Call("ClosePlatformSimpletipsPanel");
    /// <summary>A button that opens the page of the new client.</summary>
    public void ShowForceUpdateButton(bool isShow, bool isForce) => LuaScriptMgr.Instance.CallLuaFunction("ShowPlatformForceUpdateButton", isShow, isForce);
    /// <summary>
    /// Asks the player to get the new client. An open view asks with buttons, and stays open after a "No": <see cref="Destroy"/> closes it. If the
    /// view is closed, a dialog asks, and the game stands still until the answer.
    /// </summary>
    /// <param name="isForce">Leaves out the view's button "No". The dialog always has one.</param>
    public void popUpdateAlertView(bool isForce) => LuaScriptMgr.Instance.CallLuaFunction("popPlatformUpdateAlertView", isForce);
    /// <summary>Draws the bar at 0. Its next step goes on from where it was.</summary>
    public void ResetProcessbar() => Call("ResetPlatformProcessbar");

    /// <summary>Asks the player before a download.</summary>
    /// <param name="isShow">False hides the question.</param>
    /// <param name="size">Bytes to download.</param>
    /// <param name="callback">Gets the answer, which the view's script gives to <see cref="UpdateRes.Confirm"/>.</param>
    public void ShowConfirmUpdateButton(bool isShow, long size, Action<bool>? callback)
    {
        UpdateRes.confirmCallback = callback;
        LuaScriptMgr.Instance.CallLuaFunction("ShowConfirmUpdateButton", isShow, size);
    }

    /// <summary>As <see cref="ShowTopTips"/>.</summary>
    public void ShowTips(string text) => ShowTopTips(text);

    // This view's bar and background need no preparation.
    /// <summary>Does nothing.</summary>
    public void InitProcessBarStep() { }
    /// <summary>Does nothing.</summary>
    public void SetDownLoadFinishProcessBarStep() { }
    /// <summary>Does nothing.</summary>
    public void UnshowViewBg() { }

    /// <summary>The bar's target, from 0 to 1. The bar approaches it in steps and never moves back.</summary>
    public void SetProcess(float value) => _percentage = value;

    protected override void OnEnabled() => Application.FocusChanged += OnApplicationFocus;
    protected override void OnDisabled() => Application.FocusChanged -= OnApplicationFocus;

    protected override void OnUpdate()
    {
        if (!IsProcessEnd) MoveBar();
        if (_awaitsGame && IsGameVisible() && ClosesWithFirstWindow()) Destroy();
    }

    /// <summary>Otherwise a script of the game closes the view.</summary>
    static bool ClosesWithFirstWindow()
    {
        using var setting = LuaScriptMgr.Instance.GetLuaTable("platform_update_setting");
        return setting?.Get<bool>("closes_with_first_window") ?? false;
    }

    bool IsGameVisible()
    {
        if (!LuaScriptMgr.Instance.CallsUpdate) return false;
        var windows = GameUIManager.instance!;
        if (windows.IsAnyDisplayed) return true;
        _timeWithoutWindow = windows.IsBusy ? 0 : _timeWithoutWindow + Time.UnscaledDelta;
        return _timeWithoutWindow > MaxTimeWithoutWindow;
    }

    void MoveBar()
    {
        _processTime += Time.UnscaledDelta;
        if (_percentage > _processbarValue && _percentage <= 1 && _processTime > _timeStep)
        {
            _processbarValue = Math.Min(Math.Round(_processbarValue + _sliderStep, 6), _percentage);
            _processTime = 0;
            LuaScriptMgr.Instance.CallLuaFunction("SetPlatformProcess", (float)_processbarValue);
        }
        if (_processbarValue < 1) return;
        JLog.Log("[KeyPath] Loading Process 100% Finish!");
        IsProcessEnd = true;
    }

    /// <summary>The text of that key in the player's language, or the default.</summary>
    internal string TextOf(string key, string text)
    {
        ReadLoadingModuleString(key, ref text);
        return text;
    }

    /// <summary>
    /// Replaces the text by that of the key in the global table for the player's language, such as "LoadingModule_en". The file
    /// "PlatformLoadingView.lua" fills this table. Without the key the text stays.
    /// </summary>
    public void ReadLoadingModuleString(string key, ref string text)
    {
        string language = YDevice.Instance.getLocalLanguage();
        var texts = language.Length > 0 ? LuaScriptMgr.Instance.GetLuaTable("LoadingModule_" + language) : null;
        if (texts is null)
        {
            if (showWarning) JLog.LogWarning("[KeyPath]Failed to load multi-language `LoadingModule`, try to load default language");
            showWarning = false;
            texts = LuaScriptMgr.Instance.GetLuaTable("LoadingModule");
        }
        if (texts?.Get<string>(key) is { } found) text = found;
        else JLog.Log("Read Config Error {0}, key = {1}", texts is null ? "there is no table LoadingModule" : "the key is missing", key);
    }

    /// <summary>Restarts the update. Does nothing unless it has failed.</summary>
    public void RestartResUpdate()
    {
        if (!UpdateControllerEx.Instance.IsUpdateError()) return;
        JLog.Log("[KeyPath] RestartResUpdate");
        ShowErrTips("");
        ResetProcessbar();
        ResService.Instance.Reset();
        UpdateControllerEx.Instance.ToFirstTimeGame();
    }

    /// <summary>The player may have fixed the cause of an error while the window was in the background.</summary>
    void OnApplicationFocus(bool focused)
    {
        if (!focused || !UpdateControllerEx.Instance.IsUpdateError()) return;
        JLog.Log("[KeyPath] OnApplicationFocus reconnect");
        RestartResUpdate();
    }

    static void Call(string function) => LuaScriptMgr.Instance.CallLuaFunction(function);
    static void Call(string function, string text) => LuaScriptMgr.Instance.CallLuaFunction(function, text);
}
