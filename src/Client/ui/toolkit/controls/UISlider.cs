using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A progress bar that the player sets by pressing its track, dragging its thumb or using the arrow keys.</summary>
public partial class UISlider : UIProgressBar
{
    protected enum Direction { Horizontal, Vertical, Upgraded }

    // Legacy fields of older layouts.
    [Stored] Transform? foreground;
    [Stored] float rawValue = 1;
    [Stored] Direction direction = Direction.Upgraded;
    [Stored] protected bool mInverted;

    public bool isColliderEnabled => UICamera.HasCollider(GameObject);

    protected override void Upgrade()
    {
        if (direction == Direction.Upgraded) return;
        mValue = rawValue;
        if (foreground != null) mFG = foreground.Get<UIWidget>();
        mFill = (direction, mInverted) switch
        {
            (Direction.Horizontal, false) => FillDirection.LeftToRight,
            (Direction.Horizontal, true) => FillDirection.RightToLeft,
            (_, false) => FillDirection.BottomToTop,
            _ => FillDirection.TopToBottom,
        };
        direction = Direction.Upgraded;
    }

    protected override void ListenToTouches()
    {
        var parts = new HashSet<GameObject>();
        if (!UICamera.HasCollider(backgroundWidget?.GameObject)) ListenOnce(GameObject, isThumb: false);
        // Colliders may be off for now, as those of a scroll bar are while its list is short.
        if (backgroundWidget?.Get<Collider>() is { } track) ListenOnce(track.GameObject, isThumb: false);
        if (thumb.OrNull()?.Get<Collider>() is { } handle) ListenOnce(handle.GameObject, isThumb: true);
        // The filling of a plain slider takes no touches: it may only show a value, in a list that the player drags.
        if (this is UIScrollBar && foregroundWidget?.Get<Collider>() is { } filling) ListenOnce(filling.GameObject, isThumb: true);

        void ListenOnce(GameObject part, bool isThumb) { if (parts.Add(part)) Listen(part, isThumb); }
    }

    void Listen(GameObject part, bool isThumb)
    {
        var touches = UIEventListener.Get(part);
        touches.onPress += (_, isPressed) =>
        {
            if (UICamera.isFromKey) return;
            if (!isPressed)
            {
                onDragFinished?.Invoke();
                return;
            }
            mOffset = isThumb ? value - ScreenToValue(UICamera.lastEventPosition) : 0;   // the thumb does not jump to the pointer
            if (!isThumb) FollowPointer();
        };
        touches.onDragStart += _ => FollowPointer();
        touches.onDrag += (_, _) => FollowPointer();
    }

    void FollowPointer()
    {
        if (Enabled && !UICamera.isFromKey) value = mOffset + ScreenToValue(UICamera.lastEventPosition);
    }

    /// <inheritdoc cref="UIProgressBar.OnPan"/>
    public override void OnPan(Vector2 delta)
    {
        if (isColliderEnabled) base.OnPan(delta);
    }

    void OnNavigate(KeyCode key)
    {
        float step = numberOfSteps > 1 ? 1f / (numberOfSteps - 1) : 0.125f;
        OnPan(key switch
        {
            KeyCode.LeftArrow => new(-step, 0),
            KeyCode.RightArrow => new(step, 0),
            KeyCode.DownArrow => new(0, -step),
            KeyCode.UpArrow => new(0, step),
            _ => Vector2.Zero,
        });
    }
}
