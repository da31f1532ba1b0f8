using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Windows that are requested at nearly the same time form a group and appear in the same frame. The group waits until its layouts are
// loaded, and then until every sprite and texture widget in them has reported. A window that is closed or fails leaves the group and is no
// longer waited for.
public sealed partial class GameUIManager
{
    sealed class ShowGroup
    {
        public readonly List<StaticWindow> Windows = [];
        /// <summary>The number of widgets that still wait for their textures.</summary>
        public int PendingWidgets;
    }

    /// <summary>A window that is requested within this many seconds of a group's newest window joins that group.</summary>
    public static float ShowWindowSameTimeLimit = 0.05f;

    /// <summary>The newest group.</summary>
    internal int WindowGroupKey { get; private set; }
    /// <summary>The groups that are still hidden, oldest first.</summary>
    readonly OrderedDictionary<int, ShowGroup> mWindowGroupShowList = [];

    void JoinGroup(StaticWindow window)
    {
        var group = mWindowGroupShowList.GetValueOrDefault(WindowGroupKey);
        bool belongs = group?.Windows is [.., var newest] && window.ShowTime - newest.ShowTime < ShowWindowSameTimeLimit;
        if (!belongs) mWindowGroupShowList.Add(++WindowGroupKey, group = new());
        group!.Windows.Add(window);
        window.WindowGroup = WindowGroupKey;
    }

    void LeaveGroup(StaticWindow window) => mWindowGroupShowList.GetValueOrDefault(window.WindowGroup)?.Windows.Remove(window);

    /// <summary>Once per frame. Scripts may open and close windows meanwhile.</summary>
    void ShowCompleteGroups()
    {
        for (int i = 0; i < mWindowGroupShowList.Count; i++)
        {
            var (id, group) = mWindowGroupShowList.GetAt(i);
            if (!group.Windows.TrueForAll(static window => window.AllResourceReady)) continue;
            while (group.Windows.Find(static window => window is { AllResourceReady: true, HasRequestedResources: false }) is { } next)
                InitWindowResource(next, id, group);
            if (group.PendingWidgets > 0 || !group.Windows.TrueForAll(static window => window.HasRequestedResources)) continue;
            mWindowGroupShowList.RemoveAt(i--);
            foreach (var window in group.Windows) Show(window);
        }
    }

    static void Show(StaticWindow window)
    {
        if (window.panelRoot == null || window.PanelBase == null) return; // a script has destroyed it
        window.panelRoot.alpha = 1;
        window.PanelBase.mCanOpen = true;
    }

    /// <summary>Called when a widget of the group has its texture, has failed to get it, or is destroyed.</summary>
    internal void CheckWindowOpen(int groupIndex)
    {
        if (mWindowGroupShowList.TryGetValue(groupIndex, out var group)) group.PendingWidgets--;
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

    /// <summary>Requests the resources of the window's widgets.</summary>
    static void InitWindowResource(StaticWindow window, int id, ShowGroup group)
    {
        window.HasRequestedResources = true;
        foreach (var sprite in window.sprites)
            if (sprite != null && sprite.atlas is null) Ask(sprite, static sprite => sprite.InitAtlas());
        foreach (var texture in window.textures)
            if (texture != null && texture.mainTexture is null) Ask(texture, static texture => texture.GetTexture());
        foreach (var label in window.labels)
            if (label != null && label.mainTexture is null) label.CreatePanel();
        window.sprites.Clear();
        window.textures.Clear();
        window.labels.Clear();
        (window.panelRoot as UIPanel)?.Rebuild();
        window.PanelBase.OrNull()?.ResourceReady();

        // Each widget reports exactly once, whether its load succeeds or not.
        void Ask<T>(T widget, Action<T> ask) where T : UIBasicSprite
        {
            if (UIHelper.openWindowSyn)
            {
                group.PendingWidgets++;
                widget.groupIndex = id;
            }
            try { ask(widget); }
            catch (Exception e)
            {
                JLog.LogError("[Key path: err happens! show window] widget {0} cannot request its texture: {1}", widget.Name, e);
                widget.CheckNeedOpenWindow();
            }
            widget.CreatePanel();
        }
    }
}
