using Client.Core;
using Client.Toolkit;

namespace Client.GameUI;

// Windows that are asked for at nearly the same moment appear in the same frame. Such a group first waits until each of
// its windows has been loaded, then until every sprite and every texture in them has been answered. Whoever leaves the
// group, for whatever reason, lets the others go on.
public sealed partial class GameUIManager
{
    /// <summary>Windows whose widgets wait for their pictures, and how many answers are still to come.</summary>
    sealed class WaitingGroup
    {
        public readonly List<StaticWindow> Windows = [];
        public int Answers;
    }

    /// <summary>A window that follows the newest of a group in less than so many seconds belongs to it.</summary>
    public static float ShowWindowSameTimeLimit = 0.05f;

    /// <summary>The newest group.</summary>
    internal int WindowGroupKey { get; private set; }
    /// <summary>Groups that are still being loaded, with their windows in the order of the requests.</summary>
    readonly Dictionary<int, List<StaticWindow>> mWindowGroupShowList = [];
    readonly Dictionary<int, WaitingGroup> mWaitingOpenWindows = [];

    void JoinGroup(StaticWindow window)
    {
        if (!mWindowGroupShowList.TryGetValue(WindowGroupKey, out var members) || window.ShowTime - members[^1].ShowTime >= ShowWindowSameTimeLimit)
            mWindowGroupShowList[++WindowGroupKey] = members = [];
        members.Add(window);
        window.WindowGroup = WindowGroupKey;
    }

    /// <summary>The widgets of a closed window answer when they end, so the count takes care of itself.</summary>
    void LeaveGroup(StaticWindow window)
    {
        if (mWaitingOpenWindows.TryGetValue(window.WindowGroup, out var waiting)) waiting.Windows.Remove(window);
        if (!mWindowGroupShowList.TryGetValue(window.WindowGroup, out var members) || !members.Remove(window)) return;
        if (members.Count == 0) mWindowGroupShowList.Remove(window.WindowGroup);
        else CheckWindowGroup(window.WindowGroup);
    }

    void CheckWindowGroup(int groupID)
    {
        if (!mWindowGroupShowList.TryGetValue(groupID, out var members) || !members.TrueForAll(static window => window.AllResourceReady)) return;
        mWindowGroupShowList.Remove(groupID);
        // One answer more than there are widgets keeps the group together while some of them are answered at once.
        mWaitingOpenWindows.Add(groupID, new() { Answers = 1 });
        foreach (var window in members) InitWindowResource(window);
        CheckWindowOpen(groupID);
    }

    /// <summary>What is switched off is no part of the window yet. The panels are kept from asking for these widgets' pictures as well.</summary>
    static void CollectWidgets(StaticWindow window)
    {
        window.OBJ!.GetAllInChildren(window.sprites);
        window.OBJ.GetAllInChildren(window.textures);
        window.OBJ.GetAllInChildren(window.labels);
        foreach (var sprite in window.sprites) sprite.dirty = false;
        foreach (var texture in window.textures) texture.dirty = false;
        foreach (var label in window.labels) label.dirty = false;
    }

    /// <summary>Asks for the pictures of the window's widgets.</summary>
    void InitWindowResource(StaticWindow window)
    {
        if (window.OBJ == null) return; // closed by a script that has heard of another window of the group
        if (UIHelper.openWindowSyn) mWaitingOpenWindows[window.WindowGroup].Windows.Add(window);
        else Show(window);

        foreach (var sprite in window.sprites)
            if (sprite != null && sprite.atlas is null) Start(sprite, window.WindowGroup, static sprite => sprite.InitAtlas());
        foreach (var texture in window.textures)
            if (texture != null && texture.mainTexture is null) Start(texture, window.WindowGroup, static texture => texture.GetTexture());
        foreach (var label in window.labels)
            if (label != null && label.mainTexture is null) label.CreatePanel();
        window.sprites.Clear();
        window.textures.Clear();
        window.labels.Clear();
        (window.panelRoot as UIPanel)?.Rebuild();
        window.PanelBase!.ResourceReady();
    }

    /// <summary>The widget answers once, whatever comes of its picture.</summary>
    void Start<T>(T widget, int group, Action<T> ask) where T : UIBasicSprite
    {
        if (UIHelper.openWindowSyn)
        {
            mWaitingOpenWindows[group].Answers++;
            widget.groupIndex = group;
        }
        try { ask(widget); }
        catch (Exception e)
        {
            JLog.LogError("[Key path: err happens! show window] widget {0} cannot ask for its picture: {1}", widget.Name, e);
            widget.CheckNeedOpenWindow();
        }
        widget.CreatePanel();
    }

    /// <summary>A widget of the group has been answered.</summary>
    internal void CheckWindowOpen(int groupIndex)
    {
        if (!mWaitingOpenWindows.TryGetValue(groupIndex, out var waiting) || --waiting.Answers > 0) return;
        mWaitingOpenWindows.Remove(groupIndex);
        foreach (var window in waiting.Windows) Show(window);
    }

    static void Show(StaticWindow window)
    {
        if (window.panelRoot == null || window.PanelBase == null) return; // a script has destroyed it
        window.panelRoot.alpha = 1;
        window.PanelBase.mCanOpen = true;
    }
}
