using Client.Script;
using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>Shows a value from 0 to 1 as the filled part of a widget and the position of a thumb.</summary>
public partial class UIProgressBar : UIWidgetContainer
{
    public enum FillDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }
    public delegate void OnDragFinished();

    /// <summary>The bar whose <see cref="onChange"/> list is running. Null in the functions that scripts register.</summary>
    public static UIProgressBar? current;

    /// <summary>Called when the player releases the bar.</summary>
    public OnDragFinished? onDragFinished;
    /// <summary>What marks the value, or null. The player can drag that of a slider only if it was there at the start.</summary>
    [Stored] public Transform? thumb;
    [Stored] protected UIWidget? mBG, mFG;
    [Stored] protected float mValue = 1;
    [Stored] protected FillDirection mFill;
    /// <summary>The <see cref="Look"/> that the widgets show.</summary>
    int drawn;
    Camera? mCam;
    /// <summary>The value minus the pointer's value when the thumb was pressed.</summary>
    protected float mOffset;
    /// <summary>Above 1, the value snaps to this many evenly spaced steps: 11 gives 0, 0.1 and so on.</summary>
    [Stored] public int numberOfSteps;
    [Stored] public List<EventDelegate> onChange = [];
    LuaFunction? mValueChangeCallBack;

    public Transform cachedTransform => Transform;
    public Camera? cachedCamera => mCam == null ? mCam = PentoTools.FindCameraForLayer(GameObject.Layer) : mCam;

    /// <summary>The filling, which is drawn up to the value. The player can drag that of a scroll bar if it has a collider.</summary>
    public UIWidget? foregroundWidget { get => mFG.OrNull(); set => mFG = value; }
    /// <summary>The track. If it has a collider, the player of a slider can press it.</summary>
    public UIWidget? backgroundWidget { get => mBG.OrNull(); set => mBG = value; }
    UIWidget? Track => foregroundWidget ?? backgroundWidget;

    public FillDirection fillDirection
    {
        get => mFill;
        set
        {
            if (mFill == value) return;
            mFill = value;
            ForceUpdate();
        }
    }
    protected bool isHorizontal => mFill is FillDirection.LeftToRight or FillDirection.RightToLeft;
    protected bool isInverted => mFill is FillDirection.RightToLeft or FillDirection.TopToBottom;

    /// <summary>From 0 to 1.</summary>
    public float value { get => Stepped(mValue); set => SetValue(value); }

    float Stepped(float exact) => numberOfSteps > 1 ? MathF.Round(exact * (numberOfSteps - 1)) / (numberOfSteps - 1) : exact;

    /// <summary>Clamps to 0..1. NaN, as from a script's 0 / 0, gives an empty bar.</summary>
    protected static float Clamp01(float wanted) => wanted > 0 ? MathF.Min(wanted, 1) : 0;

    void SetValue(float wanted)
    {
        wanted = Clamp01(wanted);
        if (mValue == wanted) return;
        float before = value;
        mValue = wanted;
        if (value != before)
        {
            ForceUpdate();
            if (PentoTools.GetActive(this) && EventDelegate.IsValid(onChange)) RaiseEvent();
        }
        mValueChangeCallBack?.Call(mValue);
    }

    protected void RaiseEvent()
    {
        // A listener may change another bar, so the scopes nest.
        using (CurrentScope.Enter(ref current, this)) EventDelegate.Execute(onChange);
    }

    /// <summary>Called for every change of the exact value, even within one step.</summary>
    public LuaFunction? ValueChangeEvent
    {
        get => mValueChangeCallBack;
        set
        {
            LuaScriptMgr.Replace(ref mValueChangeCallBack, value);
        }
    }
    /// <summary>
    /// Calls the function, in place of the one given before, at each change by the player or a script. It gets the exact number from 0 to 1:
    /// for that of <see cref="numberOfSteps"/>, read <see cref="value"/>.
    /// </summary>
    public void OnValueChange(LuaFunction? func) => ValueChangeEvent = func;

    /// <summary>
    /// The alpha of all parts. Their colliders are disabled while they are transparent, but not one on the slider's own object, as in a packed
    /// window: to hide a slider, set that object's Active to false.
    /// </summary>
    public float alpha
    {
        get => foregroundWidget?.alpha ?? backgroundWidget?.alpha ?? 1;
        set
        {
            Fade(foregroundWidget, value);
            Fade(backgroundWidget, value);
            Fade(thumb.OrNull()?.Get<UIWidget>(), value);
        }
    }

    static void Fade(UIWidget? part, float alpha)
    {
        if (part is null) return;
        part.alpha = alpha;
        if (part.Get<Collider>() is { } collider) collider.Enabled = part.alpha > 0.001f;
    }

    protected override void OnStart()
    {
        Upgrade();
        if (backgroundWidget is { } background) background.autoResizeBoxCollider = background.Get<BoxCollider>() is not null;
        ListenToTouches();
        ForceUpdate();
    }

    protected virtual void Upgrade() { }
    /// <summary>Does nothing here: a plain progress bar takes no input.</summary>
    protected virtual void ListenToTouches() { }

    protected override void OnUpdate() { if (drawn != Look) ForceUpdate(); }

    /// <summary>A hash of all that the widgets are drawn from.</summary>
    private protected virtual int Look =>
        HashCode.Combine(value, thumb, mFG, mBG, Track?.localSize, Track?.cachedTransform.LocalPosition, (int?)(mFG as UIBasicSprite)?.type);

    protected override void OnDestroyed()
    {
        ValueChangeEvent = null;
        onDragFinished = null;
    }

    /// <summary>The value at a screen position.</summary>
    protected float ScreenToValue(Vector2 screenPos) =>
        (UICamera.currentTouch?.pressedCam.OrNull() ?? cachedCamera) is { } camera   // some lists have a camera of their own
        && PentoTools.PlaceOn(cachedTransform, camera, screenPos) is { } place ? LocalToValue(place) : value;

    protected virtual float LocalToValue(Vector2 localPos)
    {
        if (foregroundWidget is not { } widget) return value;
        var (low, high) = ExtentOf(widget);
        if (high == low) return value;
        float part = ((isHorizontal ? localPos.X : localPos.Y) - low) / (high - low);
        return isInverted ? 1 - part : part;
    }

    /// <summary>The widget's extent along the fill axis, in the bar's local space.</summary>
    protected (float Low, float High) ExtentOf(UIWidget widget)
    {
        var corners = widget.worldCorners;
        Vector3 low = cachedTransform.ToLocalPoint(corners[0]), high = cachedTransform.ToLocalPoint(corners[2]);
        return isHorizontal ? (low.X, high.X) : (low.Y, high.Y);
    }

    /// <summary>Updates the widgets from the value.</summary>
    public void ForceUpdate()
    {
        drawn = Look;
        DrawValue();
    }

    private protected virtual void DrawValue()
    {
        if (foregroundWidget is { } widget)
        {
            if (widget is UIBasicSprite { type: UIBasicSprite.Type.Filled } sprite)
            {
                if (sprite.fillDirection is UIBasicSprite.FillDirection.Horizontal or UIBasicSprite.FillDirection.Vertical)
                {
                    sprite.fillDirection = isHorizontal ? UIBasicSprite.FillDirection.Horizontal : UIBasicSprite.FillDirection.Vertical;
                    sprite.invert = isInverted;
                }
                sprite.fillAmount = value;
                bool wasDrawnInPart = sprite.drawRegion != new Vector4(0, 0, 1, 1);
                if (wasDrawnInPart) Draw(sprite, 0, 1);
            }
            else Draw(widget, isInverted ? 1 - value : 0, isInverted ? 1 : value);
        }
        if (thumb != null && Track is { } track) PlaceThumb(track, isInverted ? 1 - value : value);
    }

    /// <summary>Draws this range of the widget along the fill axis, and disables the widget if the range is empty.</summary>
    protected void Draw(UIWidget widget, float from, float to)
    {
        widget.drawRegion = isHorizontal ? new(from, 0, to, 1) : new(0, from, 1, to);
        widget.Enabled = to - from > 0.001f;
    }

    protected void PlaceThumb(UIWidget track, float part)
    {
        var corners = track.worldCorners;
        SetThumbPosition(isHorizontal
            ? Vector3.Lerp((corners[0] + corners[1]) / 2, (corners[2] + corners[3]) / 2, part)
            : Vector3.Lerp((corners[0] + corners[3]) / 2, (corners[1] + corners[2]) / 2, part));
    }

    protected void SetThumbPosition(Vector3 worldPos)
    {
        if (thumb?.Parent is not { } parent) return;
        var place = PentoTools.Round(parent.ToLocalPoint(worldPos)) with { Z = 0 };
        if (Vector3.DistanceSquared(thumb.LocalPosition, place) > 0.001f) thumb.LocalPosition = place;
    }

    /// <summary>Moves the value along the bar, as a controller does.</summary>
    /// <param name="delta">Where 1 is the whole bar.</param>
    public virtual void OnPan(Vector2 delta)
    {
        if (!Enabled) return;
        float along = isHorizontal ? delta.X : delta.Y;
        value = Math.Clamp(value + (isInverted ? -along : along), 0, 1);
    }
}
