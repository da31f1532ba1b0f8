using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Forwards an item's press, drag and scroll events to its scroll view.</summary>
public partial class UIDragScrollView : ScriptBehaviour
{
    /// <summary>Found among the parents unless it is set.</summary>
    [Stored] public UIScrollView? scrollView;
    /// <summary>The legacy name of this field in older layouts.</summary>
    [Stored] UIScrollView? draggablePanel;
    /// <summary>Used when no parent has a scroll view.</summary>
    [HideFromLua] public IDragSystem? scrollSystem;

    /// <summary>The last one found. If <see cref="scrollView"/> differs, it was assigned explicitly.</summary>
    UIScrollView? mScroll;
    bool mAutoFind, mStarted;

    protected override void OnEnabled()
    {
        if (scrollView == null && draggablePanel != null)
        {
            scrollView = draggablePanel;
            draggablePanel = null;
        }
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

    IDragSystem? Receiver => Running && IsSystemAlive ? scrollSystem : null;
    bool IsSystemAlive => (scrollSystem as EngineObject).OrNull() is not null;

    protected void OnPress(bool pressed)
    {
        if (mAutoFind && mScroll != scrollView)
        {
            mScroll = scrollView;
            mAutoFind = false;
        }
        if (pressed && mAutoFind) FindScrollView();   // a script may have moved the item into another list
        if (scrollView != null && Running)
        {
            scrollView.Press(pressed, this);
            if (!pressed && mAutoFind) FindScrollView();   // as may this drag
        }
        Receiver?.Press(pressed);
    }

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
