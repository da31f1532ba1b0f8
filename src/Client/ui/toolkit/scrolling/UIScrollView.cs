using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Makes the content of the panel on the same object draggable. Moving shifts the object and, the other way, the panel's
/// clip offset: the window stays where it is while the content slides under it. After a flick the content rolls on, and
/// what was pulled beyond an end springs back.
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
    /// <summary>Gives the content's corners in the scroll view's own space.</summary>
    [HideFromLua]
    public delegate void SimpleBounds(ref Vector3 bmin, ref Vector3 bmax);

    static readonly Vector3 defaultScale = Vector3.UnitX;

    /// <summary>The enabled ones.</summary>
    public static readonly BetterList<UIScrollView> list = new();

    [Stored] public Movement movement = Movement.Horizontal;
    [Stored] public DragEffect dragEffect = DragEffect.MomentumAndSpring;
    [Stored] public bool restrictWithinPanel = true;
    [Stored] public bool disableDragIfFits;
    /// <summary>The content starts to move from where the finger is when a press becomes a drag, not from where it landed.</summary>
    [Stored] public bool smoothDragStart = true;
    /// <summary>Beyond an end the content follows the finger at half its speed.</summary>
    [Stored] public bool iOSDragEmulation = true;
    [Stored] public float scrollWheelFactor = 0.25f;
    [Stored] public float momentumAmount = 35;
    [Stored] public float dampenStrength = 9;
    [Stored] public UIProgressBar? horizontalScrollBar, verticalScrollBar;
    [Stored] public ShowCondition showScrollBars = ShowCondition.OnlyIfNeeded;
    /// <summary>How far each axis follows the finger when the movement is <see cref="Movement.Custom"/>.</summary>
    [Stored] public Vector2 customMovement = new(1, 0);
    /// <summary>The corner of the content that a reset shows.</summary>
    [Stored] public UIWidget.Pivot contentPivot = UIWidget.Pivot.TopLeft;

    public OnDragNotification? onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving;
    /// <summary>At the end of each press and release that moves something.</summary>
    public OnPressCallback? onPressCallback;
    /// <summary>With each drag, whether the content moves or not.</summary>
    public OnDragCallback? onDragCallback;
    /// <summary>Stands in for the bounds of the widgets, for lists that show only a part of their content.</summary>
    [HideFromLua] public SimpleBounds? simpleBounds;

    // From older layouts: what both say is taken over once.
    [Stored] Vector3 scale = defaultScale;
    [Stored] Vector2 relativePositionOnReset;

    // For scripts alone.
    [Stored] public contentAlign mContentAlgin;
    [Stored] public int contentSize;

    /// <summary>Ends each flick at one of the children.</summary>
    [Stored] public UICenterOnChild? centerOnChild;

    UIPanel? mPanel;
    bool mStarted;

    public UIPanel? panel => mPanel;
    public bool isDragging => mPressed && mDragStarted && grips.Count > 0;

    public bool canMoveHorizontally => movement is Movement.Horizontal or Movement.Unrestricted || movement == Movement.Custom && customMovement.X != 0;
    public bool canMoveVertically => movement is Movement.Vertical or Movement.Unrestricted || movement == Movement.Custom && customMovement.Y != 0;

    /// <summary>The part of a movement that the axes let through.</summary>
    Vector3 Permitted(Vector3 local) => movement switch
    {
        Movement.Horizontal => new(local.X, 0, 0),
        Movement.Vertical => new(0, local.Y, 0),
        Movement.Unrestricted => new(local.X, local.Y, 0),
        _ => new(local.X * customMovement.X, local.Y * customMovement.Y, 0),
    };

    protected override void OnCreated()
    {
        mPanel = GameObject.Get<UIPanel>();
        if (mPanel is { clipping: UIDrawCall.Clipping.None }) mPanel.clipping = UIDrawCall.Clipping.ConstrainButDontClip;
        UpgradeMovement();
        UpgradePivot();
    }

    /// <summary>The default says nothing: layouts that name only their movement carry it, too.</summary>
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
    }

    /// <summary>A press that was under way ends with the first update after it is enabled again.</summary>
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
