using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// An item that can be dragged into a <see cref="UIDragDropContainer"/>. It needs a collider. Dropped anywhere else, it stays there, in its old
/// parent; only a <see cref="UIGrid"/> or <see cref="UITable"/> puts it back. While it is dragged it does not close with its window: call
/// item:StopDragging(nil) in OnWindowClose. What is dragged out of a UIScrollViewSystem cannot be seen: use a UIScrollViewContent.
/// </summary>
public partial class UIDragDropItem : ScriptBehaviour
{
    /// <summary>The gesture that starts the drag. In a scroll view, other gestures scroll.</summary>
    public enum Restriction { None, Horizontal, Vertical, PressAndHold }

    [Stored] public Restriction restriction;
    /// <summary>Drags a clone, which is destroyed on the drop.</summary>
    [Stored] public bool cloneOnDrag;
    /// <summary>Seconds, for the restriction PressAndHold.</summary>
    [Stored] public float pressAndHoldDelay = 1;
    /// <summary>Whether it can be dragged.</summary>
    [Stored] public bool interactable = true;

    protected UICamera.MouseOrTouch? mTouch;
    protected bool mPressed, mDragging;
    internal bool isCarried => mDragging;
    float mDragStartTime;
    /// <summary>Where its list was in the world, when the item was pressed.</summary>
    Vector3 listPlace;
    /// <summary>Where the pointer was when the item last followed it, in the space of the parent that the item had then.</summary>
    (Transform Parent, Vector2 Place)? reached;
    /// <summary>Where the item was before the drag.</summary>
    Transform? mParent;
    int mIndex;
    /// <summary>Its scale and rotation there, and during the drag.</summary>
    (Vector3, Quaternion) poseInList, poseInFront;
    UIDragScrollView? mDragScrollView;

    (Vector3, Quaternion) Pose
    {
        get => (Transform.LocalScale, Transform.LocalRotation);
        set => (Transform.LocalScale, Transform.LocalRotation) = value;
    }

    protected virtual void OnPress(bool isPressed)
    {
        if (isPressed && interactable && !mPressed)
        {
            mTouch = UICamera.currentTouch;
            reached = PointerPlace;
            listPlace = Transform.Parent?.Position ?? default;
            mDragStartTime = RealTime.time + pressAndHoldDelay;
            mPressed = true;
        }
        else if (!isPressed && mPressed && mTouch == UICamera.currentTouch) EndPress(mTouch?.current);
    }

    /// <summary>
    /// Also stops the drag: an item that was picked up by holding and never moved gets no <see cref="OnDragEnd"/>, and a hidden one ignores it.
    /// </summary>
    void EndPress(GameObject? surface)
    {
        if (mDragging && restriction == Restriction.PressAndHold)
        {
            mTouch?.CancelClick();
            GameObject.Get<ButtonPress>()?.CancelClick();
        }
        StopDragging(surface);
        mPressed = false;
        mTouch = null;
    }

    protected override void OnUpdate()
    {
        if (restriction == Restriction.PressAndHold && mPressed && !mDragging && RealTime.time > mDragStartTime && !HasScrolled) StartDragging();
    }

    /// <summary>The finger has scrolled its list by more than 20 units.</summary>
    bool HasScrolled => Transform.Parent is { } list && list.ToLocalVector(list.Position - listPlace).Length() > 20;

    protected virtual void OnDragStart()
    {
        OnDrag(default);   // an item that was picked up by holding follows at once
        if (!interactable || !Running || mTouch == null || mTouch != UICamera.currentTouch) return;
        var way = Vector2.Abs(mTouch.totalDelta);
        bool takes = restriction switch
        {
            Restriction.None => true,
            Restriction.Horizontal => way.X >= way.Y,
            Restriction.Vertical => way.Y >= way.X,
            _ => false,
        };
        if (takes) StartDragging();
    }

    /// <summary>Lets the pressed item follow the finger without its gesture.</summary>
    public virtual void StartDragging()
    {
        if (!interactable || mDragging) return;
        if (cloneOnDrag) HandOverToCopy();
        else
        {
            mDragging = true;
            OnDragDropStart();
        }
    }

    void HandOverToCopy()
    {
        mPressed = false;
        var copy = GameObject.Clone(Transform.Parent);
        copy.Name = Name;
        var item = copy.Get<UIDragDropItem>()!;
        var touch = mTouch;
        if (touch?.pressed == GameObject) touch.current = touch.pressed = touch.dragged = touch.last = copy;
        item.mTouch = mTouch;
        item.reached = reached;
        item.mPressed = true;
        item.mDragging = true;
        item.OnDragDropStart();
        mTouch = null;
        GameObject.Get<ButtonPress>()?.CancelClick();
        // Inside OnDragStart there is a current touch, and the UI camera itself sends the OnDragEnd.
        bool wasDragged = touch is { dragStarted: true } && UICamera.currentTouch is null;
        if (wasDragged) UICamera.Notify(GameObject, "OnDragEnd", null);
        UICamera.Notify(GameObject, "OnPress", false);
        UICamera.Notify(GameObject, "OnHover", false);
    }

    protected virtual void OnDrag(Vector2 delta)
    {
        if (!interactable || !mDragging || !Running || mTouch != UICamera.currentTouch) return;
        FollowPointer();
    }

    (Transform, Vector2)? PointerPlace => Transform.Parent is { } parent && mTouch?.PlaceOn(parent) is { } place ? (parent, place) : null;

    void FollowPointer()
    {
        var before = reached;
        reached = PointerPlace;
        if (before is not var (parentThen, from) || reached is not var (parent, to)) return;
        OnDragDropMove(to - parent.ToLocalPoint(parentThen.ToWorldPoint(new(from, 0))).AsVector2());
    }

    protected virtual void OnDragEnd()
    {
        if (Running && mTouch is { } touch && touch == UICamera.currentTouch) StopDragging(touch.current);
    }

    /// <param name="target">The object under the pointer.</param>
    public void StopDragging(GameObject? target)
    {
        if (!mDragging) return;
        mDragging = mPressed = false;
        mTouch = null;
        OnDragDropRelease(target);
    }

    protected virtual void OnDragDropStart()
    {
        UICamera.HideTooltip();
        FollowPointer();
        mDragScrollView = GameObject.Get<UIDragScrollView>();
        if (mDragScrollView != null) mDragScrollView.Enabled = false;
        mParent = Transform.Parent;
        mIndex = Transform.SiblingIndex;
        poseInList = Pose;
        if (UIDragDropRoot.For(Transform) is { } front)
        {
            Transform.SetParent(front);
            Transform.LocalPosition = Transform.LocalPosition with { Z = 0 };
        }
        poseInFront = Pose;
        if (GameObject.Get<TweenPosition>() is { } tween) tween.Enabled = false;
        if (GameObject.Get<SpringPosition>() is { } spring) spring.Enabled = false;
        ChildOrder.NotifyMoved(Transform);
        RepositionLayout(mParent);
    }

    protected virtual void OnDragDropMove(Vector2 delta) => Transform.LocalPosition += new Vector3(delta, 0);

    protected virtual void OnDragDropRelease(GameObject? surface)
    {
        if (cloneOnDrag)
        {
            EngineObject.Destroy(GameObject);
            OnDragDropEnd();
            return;
        }
        var container = surface.OrNull()?.GetInParents<UIDragDropContainer>();
        var parent = container == null ? mParent : container.reparentTarget.OrNull() ?? container.Transform;
        if (parent == null && mParent is not null)
        {
            // Its old parent was destroyed during the drag, so the item is destroyed too.
            EngineObject.Destroy(GameObject);
            OnDragDropEnd();
            return;
        }
        // If it has changed, the item was pressed when the drag began, and has returned to rest.
        if (Pose == poseInFront) Pose = poseInList;
        ChildOrder.MoveInto(parent, Transform, container == null ? mIndex : null);
        Transform.LocalPosition = Transform.LocalPosition with { Z = 0 };
        RepositionLayout(parent);
        if (mDragScrollView != null) StartRoutine(EnableDragScrollView());
        OnDragDropEnd();
    }

    /// <summary>For subclasses: called after the drop.</summary>
    protected virtual void OnDragDropEnd() { }

    /// <summary>Waits a frame, so that the scroll view does not get this drag's release.</summary>
    IEnumerator<Wait?> EnableDragScrollView()
    {
        yield return null;
        if (mDragScrollView != null) mDragScrollView.Enabled = true;
    }

    static void RepositionLayout(Transform? parent)
    {
        if (parent.OrNull()?.GameObject is not { } list) return;
        if (list.GetInParents<UIGrid>() is { } grid) grid.repositionNow = true;
        if (list.GetInParents<UITable>() is { } table) table.repositionNow = true;
    }
}
