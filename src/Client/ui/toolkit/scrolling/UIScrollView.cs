using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Makes the content of the panel on the same object scrollable. Scrolling moves the object and shifts the panel's clip offset the opposite
/// way, so the viewport stays in place: to move or slide a list as a whole, move its parent. A flick gives the content momentum, and overscrolled
/// content springs back.
/// </summary>
[Requires<UIPanel>]
public partial class UIScrollView : ScriptBehaviour
{
    public enum Movement { Horizontal, Vertical, Unrestricted, Custom }
    public enum DragEffect { None, Momentum, MomentumAndSpring }
    public enum ShowCondition { Always, OnlyIfNeeded, WhenDragging }
    public enum contentAlign { AlignMin, AlignMax }

    public delegate void OnDragNotification();
    public delegate void OnPressCallback(bool press);
    public delegate void OnDragCallback(Vector2 delta);
    /// <summary>Returns the content's bounds in the scroll view's local space.</summary>
    [HideFromLua]
    public delegate void SimpleBounds(ref Vector3 bmin, ref Vector3 bmax);

    /// <summary>
    /// How far a notch of the mouse wheel moves the content with a <see cref="scrollWheelFactor"/> of 1, in units, on a screen 810 units high.
    /// </summary>
    internal const float UnitsPerNotch = 47;

    static readonly Vector3 defaultScale = Vector3.UnitX;

    /// <summary>The enabled scroll views.</summary>
    public static readonly BetterList<UIScrollView> list = new();

    [Stored] public Movement movement = Movement.Horizontal;
    [Stored] public DragEffect dragEffect = DragEffect.MomentumAndSpring;
    /// <summary>Content that has been dragged beyond its end returns.</summary>
    [Stored] public bool restrictWithinPanel = true;
    /// <summary>Content that is smaller than the viewport cannot be dragged. Otherwise it stays where the player leaves it.</summary>
    [Stored] public bool disableDragIfFits;
    /// <summary>The content starts to move where the press becomes a drag, so it does not jump by the drag threshold.</summary>
    [Stored] public bool smoothDragStart = true;
    /// <summary>Beyond an end the content follows the finger at half its speed.</summary>
    [Stored] public bool iOSDragEmulation = true;
    /// <summary>
    /// How far the mouse wheel moves the content: with 1 about 47 units for a notch, with 0 not at all. In a horizontal list, a negative one
    /// shows what is further right when the player turns the wheel as for scrolling down.
    /// </summary>
    [Stored] public float scrollWheelFactor = 0.25f;
    /// <summary>The higher, the further the content goes on after a flick.</summary>
    [Stored] public float momentumAmount = 35;
    /// <summary>The higher, the sooner the content stops after a flick.</summary>
    [Stored] public float dampenStrength = 9;
    /// <summary>
    /// Read at the start, and when the scroll view is enabled again. Set it before <see cref="ResetPosition"/>, or call
    /// <see cref="UpdateScrollbars()"/> afterwards. Before the list is first shown, a bar's value does not move it. Tabs need a bar for each
    /// list: a shared one also moves the hidden lists. To open a list at its end, set <see cref="contentPivot"/> to 7 before
    /// <see cref="ResetPosition"/>.
    /// </summary>
    [Stored] public UIProgressBar? horizontalScrollBar, verticalScrollBar;
    /// <summary>Read at the start, and when the scroll view is enabled again.</summary>
    [Stored] public ShowCondition showScrollBars = ShowCondition.OnlyIfNeeded;
    /// <summary>Scales the drag movement per axis, for <see cref="Movement.Custom"/>.</summary>
    [Stored] public Vector2 customMovement = new(1, 0);
    /// <summary>The corner of the content that a reset shows.</summary>
    [Stored] public UIWidget.Pivot contentPivot = UIWidget.Pivot.TopLeft;

    public OnDragNotification? onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving;
    /// <summary>For the client itself: a script that sets <see cref="onDragFinished"/> replaces all its listeners.</summary>
    internal event OnDragNotification? DragFinished;
    /// <summary>Called after each press and release that the scroll view handles.</summary>
    public OnPressCallback? onPressCallback;
    /// <summary>Called for each drag with the movement in screen pixels, whether the content moves or not.</summary>
    public OnDragCallback? onDragCallback;
    /// <summary>Replaces the widget bounds, for virtualised lists.</summary>
    [HideFromLua] public SimpleBounds? simpleBounds;

    // Legacy fields of older layouts, converted once.
    [Stored] Vector3 scale = defaultScale;
    [Stored] Vector2 relativePositionOnReset;

    // Only scripts use these.
    /// <summary>Free for scripts; the client does not read it.</summary>
    [Stored] public contentAlign mContentAlgin;
    /// <summary>Free for scripts; the client does not read it.</summary>
    [Stored] public int contentSize;

    /// <summary>Snaps to a child after each flick.</summary>
    [Stored] public UICenterOnChild? centerOnChild;

    /// <summary>Looked up on demand: a script may scroll a page that was never shown.</summary>
    UIPanel? mPanel => field == null ? field = GameObject.Get<UIPanel>() : field;
    bool mStarted;

    public UIPanel? panel => mPanel;
    public bool isDragging => mPressed && mDragStarted && grips.Count > 0;

    public bool canMoveHorizontally => movement is Movement.Horizontal or Movement.Unrestricted || movement == Movement.Custom && customMovement.X != 0;
    public bool canMoveVertically => movement is Movement.Vertical or Movement.Unrestricted || movement == Movement.Custom && customMovement.Y != 0;

    /// <summary>Filters a movement by the allowed axes.</summary>
    Vector3 FilterByAxes(Vector3 local) => movement switch
    {
        Movement.Horizontal => new(local.X, 0, 0),
        Movement.Vertical => new(0, local.Y, 0),
        Movement.Unrestricted => new(local.X, local.Y, 0),
        _ => new(local.X * customMovement.X, local.Y * customMovement.Y, 0),
    };

    protected override void OnCreated()
    {
        if (mPanel is { clipping: UIDrawCall.Clipping.None }) mPanel.clipping = UIDrawCall.Clipping.ConstrainButDontClip;
        UpgradeMovement();
        UpgradePivot();
    }

    /// <summary>The default scale is ignored: layouts that set only the movement contain it too.</summary>
    void UpgradeMovement()
    {
        if (movement == Movement.Custom || scale.LengthSquared() <= 0.001f) return;
        if (scale != defaultScale)
        {
            (movement, customMovement) = (scale.X, scale.Y) switch
            {
                (1, 0) => (Movement.Horizontal, customMovement),
                (0, 1) => (Movement.Vertical, customMovement),
                (1, 1) => (Movement.Unrestricted, customMovement),
                _ => (Movement.Custom, new(scale.X, scale.Y)),
            };
        }
        scale = Vector3.Zero;
    }

    void UpgradePivot()
    {
        if (contentPivot != UIWidget.Pivot.TopLeft || relativePositionOnReset == Vector2.Zero) return;
        contentPivot = PentoMath.GetPivot(new(relativePositionOnReset.X, 1 - relativePositionOnReset.Y));
        relativePositionOnReset = Vector2.Zero;
    }

    protected override void OnEnabled()
    {
        list.Add(this);
        if (mStarted) CheckScrollbars();
    }

    protected override void OnStart()
    {
        mStarted = true;
        CheckScrollbars();
        // For rows of the layout, which no script fills in. The bar of a short list stays at its end, where a chat follows new lines.
        if (shouldMoveHorizontally || shouldMoveVertically) UpdateScrollbars(false);
    }

    /// <summary>A press in progress ends in the first update after it is enabled again.</summary>
    protected override void OnDisabled()
    {
        list.Remove(this);
        grips.Clear();
        mDragID = NoTouch;
    }

    protected override void OnDestroyed()
    {
        onDragStarted = onDragFinished = onMomentumMove = onStoppedMoving = null;
        onPressCallback = null;
        onDragCallback = null;
        simpleBounds = null;
    }
}
