using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A handle at the edge of a widget that the player pulls to resize it.</summary>
public sealed partial class UIDragResize : ScriptBehaviour
{
    [Stored] public UIWidget? target;
    /// <summary>The side or corner that moves.</summary>
    [Stored] public UIWidget.Pivot pivot = UIWidget.Pivot.BottomRight;
    [Stored] public int minWidth = 100, minHeight = 100, maxWidth = 100000, maxHeight = 100000;
    /// <summary>Everything that is anchored to the widget follows at once.</summary>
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
        (startPlace, startWidth, startHeight) = (target.Transform.LocalPosition, target.width, target.height);
    }

    /// <summary>Always from the size at the start, so that a finger that comes back from beyond a limit finds its edge.</summary>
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
