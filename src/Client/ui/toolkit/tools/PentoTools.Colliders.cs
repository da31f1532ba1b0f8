using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Box colliders for widget raycasts.
public static partial class PentoTools
{
    /// <summary>
    /// Lets an object be touched: adds a box collider that fits the object's widgets, or updates the one that is there, as
    /// <see cref="UpdateWidgetCollider"/> does. A collider of another shape is left alone.
    /// </summary>
    public static void AddWidgetCollider(GameObject? go, bool considerInactive = false)
    {
        if (go == null) return;
        switch (go.Get<Collider>())
        {
            case null: AddBox(go); break;
            case BoxCollider or BoxCollider2D: break;
            default: return;
        }
        UpdateWidgetCollider(go, considerInactive);
    }

    static void AddBox(GameObject go)
    {
        bool flat = UICamera.FindCameraForLayer(go.Layer)?.eventType is UICamera.EventType.World_2D or UICamera.EventType.UI_2D;
        Collider box = flat ? go.Add<BoxCollider2D>() : go.Add<BoxCollider>();
        box.IsTrigger = true;
        if (go.Get<UIWidget>() is { } widget) widget.autoResizeBoxCollider = true;
    }

    /// <summary>Fits the box collider to the object's widget if that has auto-resize on, or without a widget to all widgets below it.</summary>
    public static void UpdateWidgetCollider(GameObject? go, bool considerInactive = false)
    {
        if (go.OrNull()?.Get<Collider>() is not { } collider) return;
        Bounds box;
        // Below something hidden, the collider of a group stays empty: when shown, it could take the clicks on the group's buttons.
        if (go!.Get<UIWidget>() is not { } widget)
            box = considerInactive || go.ActiveInHierarchy ? PentoMath.CalculateRelativeWidgetBounds(go.Transform, considerInactive) : default;
        else if (widget.autoResizeBoxCollider) box = AreaOf(widget);
        else return;

        if (collider is BoxCollider solid)
        {
            solid.Center = box.Center;
            solid.Size = box.Size;
        }
        else if (collider is BoxCollider2D flat)
        {
            flat.Offset = new(box.Center.X, box.Center.Y);
            flat.Size = new(box.Size.X, box.Size.Y);
        }
    }

    static Bounds AreaOf(UIWidget widget)
    {
        if (widget.drawRegion == new Vector4(0, 0, 1, 1))
        {
            var corners = widget.localCorners;
            return Bounds.Between(corners[0], corners[2]);
        }
        var drawn = widget.drawingDimensions;
        return Bounds.Between(new(drawn.X, drawn.Y, 0), new(drawn.Z, drawn.W, 0));
    }
}
