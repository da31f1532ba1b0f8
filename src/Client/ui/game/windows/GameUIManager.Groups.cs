using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Windows that are asked for at nearly the same moment appear in the same frame. Such a group first waits until each of
// its windows has been loaded, then until every sprite and every texture in them has been answered. Whoever leaves the
// group, for whatever reason, is simply no longer waited for.
public sealed partial class GameUIManager
{
    sealed class ShowGroup
    {
        public readonly List<StaticWindow> Windows = [];
        /// <summary>How many widgets still wait for their pictures.</summary>
        public int Unanswered;
    }

    /// <summary>A window that follows the newest of a group in less than so many seconds belongs to it.</summary>
    public static float ShowWindowSameTimeLimit = 0.05f;

    /// <summary>The newest group.</summary>
    internal int WindowGroupKey { get; private set; }
    /// <summary>Those that are not to be seen yet, the oldest first.</summary>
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
            while (group.Windows.Find(static window => window is { AllResourceReady: true, HasAsked: false }) is { } next)
                InitWindowResource(next, id, group);
            if (group.Unanswered > 0 || !group.Windows.TrueForAll(static window => window.HasAsked)) continue;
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

    /// <summary>A widget of the group has its picture, will never have one, or has ended.</summary>
    internal void CheckWindowOpen(int groupIndex)
    {
        if (mWindowGroupShowList.TryGetValue(groupIndex, out var group)) group.Unanswered--;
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
    static void InitWindowResource(StaticWindow window, int id, ShowGroup group)
    {
        window.HasAsked = true;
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

        // Each widget answers once, whatever comes of its picture.
        void Ask<T>(T widget, Action<T> ask) where T : UIBasicSprite
        {
            if (UIHelper.openWindowSyn)
            {
                group.Unanswered++;
                widget.groupIndex = id;
            }
            try { ask(widget); }
            catch (Exception e)
            {
                JLog.LogError("[Key path: err happens! show window] widget {0} cannot ask for its picture: {1}", widget.Name, e);
                widget.CheckNeedOpenWindow();
            }
            widget.CreatePanel();
        }
    }
}
