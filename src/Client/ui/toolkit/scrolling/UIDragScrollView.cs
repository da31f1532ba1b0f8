using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>On an item of a list: hands what the player's finger does there to the scroll view that the item belongs to.</summary>
public partial class UIDragScrollView : ScriptBehaviour
{
    /// <summary>Found among the parents unless it is set.</summary>
    [Stored] public UIScrollView? scrollView;
    /// <summary>The name of the same link in older layouts.</summary>
    [Stored] UIScrollView? draggablePanel;
    /// <summary>Found when no scroll view stands above the item.</summary>
    [HideFromLua] public IDragSystem? scrollSystem;

    /// <summary>What was found last; another one in <see cref="scrollView"/> was set by hand.</summary>
    UIScrollView? mScroll;
    bool mAutoFind, mStarted;

    protected override void OnEnabled()
    {
        if (scrollView == null && draggablePanel != null) (scrollView, draggablePanel) = (draggablePanel, null);
        if (mStarted && (mAutoFind || mScroll == null)) FindScrollView();
    }

    protected override void OnStart()
    {
        mStarted = true;
        FindScrollView();
    }

    void FindScrollView()
    {
        var above = GameObject.GetInParents<UIScrollView>();
        if (scrollView == null || mAutoFind && scrollView != above)
        {
            scrollView = above;
            mAutoFind = true;
        }
        else if (scrollView == above) mAutoFind = true;
        mScroll = scrollView;
        if (scrollView == null) scrollSystem = GameObject.GetInParents<IDragSystem>();
    }

    IDragSystem? Receiver => Running && scrollSystem is EngineObject system && system != null ? scrollSystem : null;

    protected void OnPress(bool pressed)
    {
        if (mAutoFind && mScroll != scrollView)
        {
            mScroll = scrollView;
            mAutoFind = false;
        }
        if (scrollView != null && Running)
        {
            scrollView.Press(pressed, this);
            if (!pressed && mAutoFind) FindScrollView();   // the item may have been dropped into another list
        }
        Receiver?.Press(pressed);
    }

    protected void OnDragStart() => Receiver?.OnDragStart();
    protected void OnDragEnd() => Receiver?.OnDragEnd();

    protected void OnDrag(Vector2 delta)
    {
        if (scrollView != null && Running) scrollView.Drag(delta);
        Receiver?.Drag(delta);
    }

    protected void OnScroll(float delta) { if (scrollView != null && Running) scrollView.Scroll(delta); }
    protected void OnPan(Vector2 delta) { if (scrollView != null && Running) scrollView.OnPan(delta); }

    protected override void OnDestroyed()
    {
        scrollView = draggablePanel = mScroll = null;
        scrollSystem = null;
    }
}
