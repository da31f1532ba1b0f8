using Client.Core;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Scripts open and close windows at any moment, also while they hear of another one. So each step asks anew whether its
// window is still wanted.
public sealed partial class GameUIManager
{
    /// <summary>By their indices, in the order in which they were asked for.</summary>
    readonly OrderedDictionary<int, StaticWindow> mLoadingWindow = [];
    readonly Dictionary<int, StaticWindow> mUIStaticWindows = [];

    /// <param name="timeOut">How many seconds the layout is kept when the window has been closed.</param>
    /// <param name="dependAtlas">Atlases and icon bundles that the window will show. It opens when they are here.</param>
    public void OpenWindow(string layout, int panelIndex, float timeOut, string[]? dependAtlas, string[]? dependIcon)
    {
        if (string.IsNullOrEmpty(layout))
        {
            JLog.Log("[key path err!]layout is empty!");
            return;
        }
        if (mLoadingWindow.TryGetValue(panelIndex, out var loading))
        {
            loading.TimeOut = timeOut;
            return;
        }
        var window = new StaticWindow { LayoutName = layout, PanelIndex = panelIndex, TimeOut = timeOut, ShowTime = Time.RealNow };
        JoinGroup(window);
        mLoadingWindow.Add(panelIndex, window);
        UIResourceManager.instance.LoadWindow(window, dependAtlas ?? [], dependIcon ?? []);
    }

    /// <summary>A window that is still loading never appears. Scripts hear only of the end of those that they have seen.</summary>
    public void CloseWindow(int panelIndex)
    {
        if (mLoadingWindow.Remove(panelIndex, out var loading)) LeaveGroup(loading);
        if (!mUIStaticWindows.Remove(panelIndex, out var open)) return;
        if (open.OBJ != null && open.PanelBase != null) LuaScriptMgr.Instance.CallLuaFunction("OnWindowClose", panelIndex);
        for (var window = open; window is not null; window = window.Covered)
        {
            PentoTools.Destroy(window.OBJ);
            window.OBJ = null;
            LeaveGroup(window);
        }
        UIResourceManager.instance.TryUnloadUIResouce(false);
    }

    internal StaticWindow? GetStaticWindow(int panelIndex) => mUIStaticWindows.GetValueOrDefault(panelIndex);
    internal GameUIPanelBase? GetWindow(int panelIndex) => GetStaticWindow(panelIndex)?.PanelBase.OrNull();

    /// <summary>Some window has been asked for and is not to be seen yet.</summary>
    internal bool IsBusy => mLoadingWindow.Count + mWindowGroupShowList.Count > 0;

    bool IsLoading(StaticWindow window) => ReferenceEquals(mLoadingWindow.GetValueOrDefault(window.PanelIndex), window);

    /// <summary>The service for resources has made an instance of a layout. It serves every window that waits for that layout.</summary>
    internal void LoadWindowCallBack(GameObject winObj, string windowName)
    {
        var waiting = mLoadingWindow.Values.Where(window => window.LayoutName == windowName).ToArray();
        if (waiting.Length == 1)
        {
            InitWindow(winObj, waiting[0]);
            return;
        }
        if (waiting.Length == 0)
            JLog.Log("[Key path: err happens!] instantiate Window[{0}] err:{1}", windowName, "windowList.Count=0");
        foreach (var window in waiting)
            if (IsLoading(window)) InitWindow(winObj.Clone(), window);
        DestroyNow(winObj);
    }

    void InitWindow(GameObject windowObj, StaticWindow window)
    {
        windowObj.Name = windowObj.Name.Replace("(Clone)", "");
        windowObj.Layer = GameObject.Layer;
        windowObj.Transform.SetParent(Transform, keepWorld: false);
        window.OBJ = windowObj;
        window.panelRoot = windowObj.Get<UIRect>() ?? AddMissingPanel(windowObj);
        window.panelRoot.alpha = 0;
        window.PanelBase = windowObj.Add<GameUIPanelBase>();
        window.PanelBase.PanelIndex = window.PanelIndex;

        mLoadingWindow.Remove(window.PanelIndex);
        if (mUIStaticWindows.Remove(window.PanelIndex, out window.Covered))
            JLog.Log("[Key path: err happens!]Warning...........Show Panel may error {0}", window.LayoutName);
        mUIStaticWindows.Add(window.PanelIndex, window);
        ForgetDestroyed(window);
        LayoutReadyCallback(window);
    }

    /// <summary>Scripts may destroy a window themselves and open the next one under its index, without ever closing it.</summary>
    static void ForgetDestroyed(StaticWindow window)
    {
        while (window.Covered is { } covered)
            if (covered.OBJ == null) window.Covered = covered.Covered;
            else window = covered;
    }

    /// <summary>Without one the window could not be hidden while it loads.</summary>
    static UIPanel AddMissingPanel(GameObject windowObj)
    {
        JLog.LogWarning("window {0} has no panel on its topmost object and is given one", windowObj.Name);
        return windowObj.Add<UIPanel>();
    }

    void LayoutReadyCallback(StaticWindow window)
    {
        CollectWidgets(window);
        LuaScriptMgr.Instance.CallLuaFunction("OnWindowLoadCallback", window.PanelIndex, window.OBJ);
        window.LayoutReady = true;
    }

    void GiveUp(StaticWindow window)
    {
        if (!IsLoading(window)) return; // closed, or made from the instance that another window has brought
        JLog.LogError("[Key path: err happens! show window] window {0} with layout {1} cannot be opened", window.PanelIndex, window.LayoutName);
        mLoadingWindow.Remove(window.PanelIndex);
        LeaveGroup(window);
    }
}
