using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A handle that resizes a widget when it is dragged.</summary>
public sealed partial class UIDragResize : ScriptBehaviour
{
    /// <summary>The widget that is resized.</summary>
    [Stored] public UIWidget? target;
    /// <summary>The side or corner that moves.</summary>
    [Stored] public UIWidget.Pivot pivot = UIWidget.Pivot.BottomRight;
    [Stored] public int minWidth = 100, minHeight = 100, maxWidth = 100000, maxHeight = 100000;
    /// <summary>Updates the anchors of the target's children immediately.</summary>
    [Stored] public bool updateAnchors;

    DragPlane mPlane;
    Vector3 pulled;
    Vector3 startPlace;
    int startWidth, startHeight;
    bool mDragging;

    void OnDragStart()
    {
        if (!Running || target == null) return;
        mDragging = true;
        mPlane = DragPlane.Under(target.Transform);
        pulled = Vector3.Zero;
        startPlace = target.Transform.LocalPosition;
        startWidth = target.width;
        startHeight = target.height;
    }

    /// <summary>Resizes from the initial size each time, so that the edge stays under a pointer that returns from beyond a limit.</summary>
    void OnDrag(Vector2 delta)
    {
        if (!mDragging || target == null || UICamera.currentTouch is not { } touch || mPlane.Follow(touch.pos) is not { } offset) return;
        pulled += offset;
        target.Transform.LocalPosition = startPlace;
        target.width = startWidth;
        target.height = startHeight;
        var parent = target.Transform.Parent;
        var way = Vector3.Transform(parent is null ? pulled : parent.ToLocalVector(pulled), Quaternion.Conjugate(target.Transform.LocalRotation));
        PentoMath.ResizeWidget(target, pivot, way.X, way.Y, minWidth, minHeight, maxWidth, maxHeight);
        if (updateAnchors) target.GameObject.Broadcast("UpdateAnchors");
    }

    void OnDragEnd() => mDragging = false;
}
