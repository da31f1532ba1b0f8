using EbonEngine;

namespace Client.Toolkit;

/// <summary>Finding the widget's panel and its draw call.</summary>
partial class UIWidget
{
    UIDrawCall? mDrawCall;
    /// <summary>It is in the list of widgets that have no panel yet.</summary>
    internal bool waitsForPanel;

    /// <summary>The panel whose list holds the widget.</summary>
    UIPanel? mPanel;

    /// <summary>The panel that draws it. Setting it moves the widget to that panel; null makes it look up its parent panel again.</summary>
    public UIPanel? panel
    {
        get => mPanel;
        set
        {
            if (ReferenceEquals(mPanel, value)) return;
            RemoveFromPanel();
            if (value != null) value.AddWidget(this);
            else if (mStarted && Running) WaitForPanel();
        }
    }

    /// <summary>For <see cref="UIPanel.AddWidget"/>.</summary>
    internal void JoinPanel(UIPanel joined)
    {
        if (!ReferenceEquals(mPanel, joined)) seenTransformVersion = 0;
        mPanel = joined;
        mChanged = true;
    }

    /// <summary>Changing it marks both the old and the new draw call dirty.</summary>
    public UIDrawCall? drawCall
    {
        get => mDrawCall;
        set
        {
            if (ReferenceEquals(mDrawCall, value)) return;
            mDrawCall?.Leave(this);
            mDrawCall = value;
            value?.Join(this);
            Listeners.Notify(onDrawCallChanged, this, static (listener, widget) => listener(widget.mDrawCall));
            OnDrawCallback?.Call(this);
        }
    }

    /// <summary>Looks up the panel. If there is none, the lookup is repeated in every frame.</summary>
    internal void CreatePanel()
    {
        if (!mStarted || panel != null || !Running || FindPanel() || waitsForPanel) return;
        WaitForPanel();
    }

    void WaitForPanel()
    {
        waitsForPanel = true;
        UIPanel.creatingPanelList.Add(this);
    }

    /// <summary>The next frame looks up another panel.</summary>
    internal void LeaveDestroyedPanel()
    {
        RemoveFromPanel();
        WaitForPanel();
    }

    internal bool TryCreatePanel() => FindPanel();

    internal bool FindPanel()
    {
        if (!mStarted) return false;
        if (panel != null) return true;
        if (UIPanel.Find(cachedTransform) is not { } found) return false;
        LinkToParent();
        found.AddWidget(this);
        CheckLayer();
        Invalidate(true);
        return true;
    }

    /// <summary>Batches the widget again after a change of material or texture.</summary>
    internal void RebindPanel()
    {
        if (panel.OrNull() is not { } own) return;
        own.RemoveWidget(this);
        own.AddWidget(this);
        MarkAsChanged();
    }

    internal void RemoveFromPanel()
    {
        if (waitsForPanel)
        {
            waitsForPanel = false;
            UIPanel.creatingPanelList.Remove(this);
        }
        if (panel is null) return;
        panel.RemoveWidget(this);
        mPanel = null;
    }

    internal void CheckLayer()
    {
        if (panel == null || panel.GameObject.Layer == GameObject.Layer) return;
        GameObject.Layer = panel.GameObject.Layer;
    }

    /// <inheritdoc cref="UIRect.ParentHasChanged"/>
    public override void ParentHasChanged()
    {
        base.ParentHasChanged();
        if (panel is null || ReferenceEquals(UIPanel.Find(cachedTransform), panel)) return;
        RemoveFromPanel();
        CreatePanel();
    }
}
