using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>Stands on the object of each window and tells the scripts when the player sees it.</summary>
public partial class GameUIPanelBase : ScriptBehaviour
{
    internal int PanelIndex;
    /// <summary>The window's group is complete.</summary>
    internal bool mCanOpen;
    bool mResourceReady, mDisplayed;
    /// <summary>The frame in which the pictures were asked for.</summary>
    int dispayFrameCount;

    /// <summary>Called in each frame while the window is open. It belongs to the window.</summary>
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
