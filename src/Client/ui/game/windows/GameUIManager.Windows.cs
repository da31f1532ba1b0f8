using Client.Core;
using Client.Res;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Scripts may open and close windows at any time, also from window callbacks, so each step checks that its window is still wanted.
public sealed partial class GameUIManager
{
    /// <summary>By index, in request order.</summary>
    readonly OrderedDictionary<int, StaticWindow> mLoadingWindow = [];
    readonly Dictionary<int, StaticWindow> mUIStaticWindows = [];
    /// <summary>The groups that are still hidden, oldest first.</summary>
    readonly List<ShowGroup> mWindowGroupShowList = [];
    /// <summary>The ID of the newest group.</summary>
    int WindowGroupKey;

    /// <summary>A window that is requested within this many seconds of a group's newest window joins that group.</summary>
    public static float ShowWindowSameTimeLimit = 0.05f;

    /// <summary>
    /// Opens a window. The global function OnWindowLoadCallback(panelIndex, window) is called when a script can fill it, usually before this
    /// returns, and OnWindowDisplay(panelIndex) when it is visible. The window is a GameObject. Does nothing while the layout for this
    /// index is loading. Afterwards, and at once if the layout is cached, it would open a second window: close the first before. A window
    /// appears with an alpha of 1, or with the fade for which its load callback has called TweenAlpha.Begin(window, seconds, alpha). For another
    /// entrance, such as from a smaller scale, set its first state there, and begin the tween in OnWindowDisplay. A slide of a window with a
    /// "side" begins in the load callback.
    /// </summary>
    /// <param name="layout">Its name in "gui/UI".</param>
    /// <param name="panelIndex">A number that the script chooses for it.</param>
    /// <param name="timeOut">Seconds for which the layout is cached.</param>
    /// <param name="dependAtlas">Atlases of "gui/Atlas" to load before the window opens; null for none. Its sprites' atlases are loaded anyway.</param>
    /// <param name="dependIcon">Bundles of "gui/Icon" to load before the window opens; null for none.</param>
    public void OpenWindow(string layout, int panelIndex, float timeOut, string[]? dependAtlas, string[]? dependIcon)
    {
        if (string.IsNullOrEmpty(layout))
        {
            JLog.LogMistake("[key path err!]layout is empty!");
            return;
        }
        if (mLoadingWindow.TryGetValue(panelIndex, out var loading))
        {
            loading.TimeOut = timeOut;
            return;
        }
        ResService.Instance.FailedDownloads.Forget(ThingOf(panelIndex));
        var window = new StaticWindow
        {
            LayoutName = layout, PanelIndex = panelIndex, TimeOut = timeOut, Atlases = dependAtlas, Icons = dependIcon, ShowTime = Time.RealNow,
        };
        if (mWindowGroupShowList is not [.., var group] || !group.IsOpenAt(window.ShowTime)) mWindowGroupShowList.Add(group = new(++WindowGroupKey));
        group.Add(window);
        mLoadingWindow.Add(panelIndex, window);
        UIResourceManager.instance.LoadWindow(window, dependAtlas ?? [], dependIcon ?? []);
    }

    /// <summary>
    /// A window that is still loading never appears; if its layout is being downloaded, the log then says "windowList.Count=0", which is no
    /// fault. OnWindowClose(panelIndex) is called only if the window's load callback was.
    /// </summary>
    public void CloseWindow(int panelIndex)
    {
        ResService.Instance.FailedDownloads.Forget(ThingOf(panelIndex));
        if (mLoadingWindow.Remove(panelIndex, out var loading)) loading.Group?.Remove(loading);
        if (!mUIStaticWindows.Remove(panelIndex, out var open)) return;
        if (open.OBJ != null && open.PanelBase != null) LuaScriptMgr.Instance.CallLuaFunction("OnWindowClose", panelIndex);
        for (var window = open; window is not null; window = window.Covered)
        {
            PentoTools.Destroy(window.OBJ);
            window.OBJ = null;
            window.Group?.Remove(window);
        }
        UIResourceManager.instance.TryUnloadUIResouce(false);
    }

    internal StaticWindow? GetStaticWindow(int panelIndex) => mUIStaticWindows.GetValueOrDefault(panelIndex);
    internal GameUIPanelBase? GetWindow(int panelIndex) => GetStaticWindow(panelIndex)?.PanelBase.OrNull();

    /// <summary>A requested window is not visible yet.</summary>
    internal bool IsBusy => mLoadingWindow.Count + HiddenGroups > 0;
    internal bool IsAnyDisplayed => mUIStaticWindows.Values.Any(static window => window.Phase == WindowPhase.Displayed);
    internal int HiddenGroups => mWindowGroupShowList.Count;

    /// <summary>Once per frame.</summary>
    void ShowCompleteGroups()
    {
        for (int i = 0; i < mWindowGroupShowList.Count; i++)
            if (mWindowGroupShowList[i].TryShow()) mWindowGroupShowList.RemoveAt(i--);
    }

    /// <summary>The request of one of the group's widgets is answered.</summary>
    void CheckWindowOpen(int groupIndex)
    {
        foreach (var group in mWindowGroupShowList)
            if (group.ID == groupIndex) group.Answer();
    }

    bool IsLoading(StaticWindow window) => ReferenceEquals(mLoadingWindow.GetValueOrDefault(window.PanelIndex), window);

    /// <summary>Receives an instance of a layout from the resource manager, and clones it if several windows wait for that layout.</summary>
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
        foreach (var anchor in windowObj.GetAllInChildren<UIAnchor>())
            if (anchor.Enabled) anchor.Place();   // it first ran outside the root
        window.OBJ = windowObj;
        window.panelRoot = windowObj.Get<UIRect>() ?? AddMissingPanel(windowObj);
        window.panelRoot.alpha = 0;
        window.PanelBase = windowObj.Add<GameUIPanelBase>();
        window.PanelBase.Window = window;

        mLoadingWindow.Remove(window.PanelIndex);
        if (mUIStaticWindows.Remove(window.PanelIndex, out window.Covered))
            JLog.LogMistake("[Key path: err happens!]Warning...........Show Panel may error {0}", window.LayoutName);
        mUIStaticWindows.Add(window.PanelIndex, window);
        ForgetDestroyed(window);

        CollectWidgets(window);
        LuaScriptMgr.Instance.CallLuaFunction("OnWindowLoadCallback", window.PanelIndex, window.OBJ);
        window.LayoutReadyCallback();
    }

    /// <summary>Collects the active widgets, and clears their dirty flags so that the panels do not request their resources too.</summary>
    static void CollectWidgets(StaticWindow window)
    {
        window.OBJ!.GetAllInChildren(window.sprites);
        window.OBJ.GetAllInChildren(window.textures);
        window.OBJ.GetAllInChildren(window.labels);
        foreach (var sprite in window.sprites) sprite.dirty = false;
        foreach (var texture in window.textures) texture.dirty = false;
        foreach (var label in window.labels) label.dirty = false;
    }

    /// <summary>Unlinks destroyed windows: a script may destroy one itself, without closing it, and reuse its index.</summary>
    static void ForgetDestroyed(StaticWindow window)
    {
        while (window.Covered is { } covered)
            if (covered.OBJ == null) window.Covered = covered.Covered;
            else window = covered;
    }

    /// <summary>The panel's alpha hides the window while it loads.</summary>
    static UIPanel AddMissingPanel(GameObject windowObj)
    {
        JLog.LogWarning("window {0} has no panel on its topmost object and is given one", windowObj.Name);
        return windowObj.Add<UIPanel>();
    }

    /// <summary>The window leaves its group, and opens alone when its layout has been downloaded.</summary>
    void FailWindow(StaticWindow window, string? bundle)
    {
        if (!IsLoading(window)) return; // closed, or created from another window's instance
        JLog.LogError("[Key path: err happens! show window] window {0} with layout {1} cannot be opened", window.PanelIndex, window.LayoutName);
        mLoadingWindow.Remove(window.PanelIndex);
        window.Group?.Remove(window);
        if (bundle is null) return;
        ResService.Instance.FailedDownloads.TryRequestLater(ThingOf(window.PanelIndex), bundle,
            () => OpenWindow(window.LayoutName, window.PanelIndex, window.TimeOut, window.Atlases, window.Icons));
    }

    /// <summary>Stands for the window that a script wants under that index, while there is none.</summary>
    static object ThingOf(int panelIndex) => ("window", panelIndex);
}
