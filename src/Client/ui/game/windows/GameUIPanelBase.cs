using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>The component on each window's root that calls the scripts' display and update callbacks.</summary>
public partial class GameUIPanelBase : ScriptBehaviour
{
    internal int PanelIndex;
    /// <summary>The window's group is complete.</summary>
    internal bool mCanOpen;
    bool mResourceReady, mDisplayed;
    /// <summary>The frame in which the widgets requested their resources.</summary>
    int dispayFrameCount;

    /// <summary>Called in each frame while the window is open. The window owns the reference.</summary>
    [Core.DoNotProfiler]
    public LuaFunction? updateCall
    {
        get;
        set
        {
            LuaScriptMgr.Replace(ref field, value);
        }
    }

    internal void ResourceReady()
    {
        mResourceReady = true;
        dispayFrameCount = Time.Frame;
    }

    protected override void OnLateUpdate()
    {
        if (!mResourceReady) return;
        if (mDisplayed || !mCanOpen) updateCall?.Call();
        else if (Time.Frame > dispayFrameCount)
        {
            mDisplayed = true;
            mCanOpen = false;
            LuaScriptMgr.Instance.CallLuaFunction("OnWindowDisplay", PanelIndex);
        }
    }

    protected override void OnDestroyed() => updateCall = null;
}
