using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Keeps an object at a side or a corner of a widget, a panel or the screen.</summary>
public sealed partial class UIAnchor : ScriptBehaviour
{
    public enum Side { BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center }

    /// <summary>Defaults to the camera that renders the object's layer.</summary>
    [Stored] public Camera? uiCamera;
    /// <summary>Defaults to the screen.</summary>
    [Stored] public GameObject? container;
    [Stored] public Side side = Side.Center;
    /// <summary>
    /// Positions the object only at the start and when the screen is resized, not in every frame. On by default: after a change of the other
    /// settings, set Enabled = true. Do so too for an object that was hidden during a resize, when its window has opened.
    /// </summary>
    [Stored] public bool runOnlyOnce = true;
    /// <summary>As a fraction of the container's size.</summary>
    [Stored] public Vector2 relativeOffset;
    /// <summary>Screen pixels, or with a <see cref="container"/> its units.</summary>
    [Stored] public Vector2 pixelOffset;
    /// <summary>A legacy field of older layouts.</summary>
    [Stored, HideFromLua] public UIWidget? widgetContainer;

    /// <summary>A window can be seen and touched before its first update.</summary>
    protected override void OnEnabled()
    {
        if (container == null && widgetContainer != null) container = widgetContainer.GameObject;
        widgetContainer = null;
        Place();
    }

    protected override void OnStart()
    {
        UICamera.ScreenResized += ScreenSizeChanged;
        PlaceUnlessMoving();
    }

    protected override void OnDestroyed() => UICamera.ScreenResized -= ScreenSizeChanged;

    void ScreenSizeChanged() { if (runOnlyOnce && GameObject.ActiveInHierarchy) Place(); }

    protected override void OnUpdate()
    {
        PlaceUnlessMoving();
        if (runOnlyOnce) Enabled = false;
    }

    /// <summary>Does not interrupt a window that slides in.</summary>
    void PlaceUnlessMoving() { if (!runOnlyOnce || GameObject.Get<TweenPosition>() is not { Enabled: true }) Place(); }

    internal void Place()
    {
        if (uiCamera == null) uiCamera = UICamera.FindCameraForLayer(GameObject.Layer)?.cachedCamera;
        if (Surroundings.Of(container, uiCamera) is not { } around) return;
        var area = around.Area;
        var point = area.Center;
        if (side is Side.Left or Side.TopLeft or Side.BottomLeft) point.X = area.X;
        if (side is Side.Right or Side.TopRight or Side.BottomRight) point.X = area.Right;
        if (side is Side.Bottom or Side.BottomLeft or Side.BottomRight) point.Y = area.Y;
        if (side is Side.Top or Side.TopLeft or Side.TopRight) point.Y = area.Top;
        point += relativeOffset * area.Size + pixelOffset;

        var place = around.PlaceFor(Transform, point);
        Transform.LocalPosition = new(MathF.Round(place.X), MathF.Round(place.Y), place.Z);
    }
}
