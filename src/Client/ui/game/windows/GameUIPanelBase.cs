using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>The component on each window's root that calls the scripts' display and update callbacks.</summary>
public partial class GameUIPanelBase : ScriptBehaviour
{
    internal GameUIManager.StaticWindow? Window;

    /// <summary>
    /// Called without arguments in each frame while the window is open. Set it in "OnWindowLoadCallback":
    /// window:Get("GameUIPanelBase").updateCall = update.
    /// </summary>
    [Core.DoNotProfiler]
    public LuaFunction? updateCall { get; set => LuaScriptMgr.Replace(ref field, value); }

    protected override void OnLateUpdate()
    {
        if (Window is not { Phase: >= WindowPhase.Filling } window) return;
        if (window.Phase != WindowPhase.Shown) updateCall?.Call();
        else if (Time.Frame > window.FillFrame)
        {
            window.Phase = WindowPhase.Displayed;
            LuaScriptMgr.Instance.CallLuaFunction("OnWindowDisplay", window.PanelIndex);
        }
    }

    protected override void OnDestroyed() => updateCall = null;
}
