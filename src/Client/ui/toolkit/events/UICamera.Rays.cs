using System.Numerics;
using System.Runtime.InteropServices;
using EbonEngine;

namespace Client.Toolkit;

// Raycasts from a screen position.
partial class UICamera
{
    /// <summary>A raycast hit with its sort depth.</summary>
    public struct DepthEntry
    {
        public int depth;
        internal UIWidget? widget;
        public RayHit hit;
        public Vector3 point;
        public GameObject go;
        public Camera currentCamera;
    }

    /// <summary>Where the last pointer has hit an object, in the world.</summary>
    public static Vector3 lastWorldPosition;
    [HideFromLua] public static RayHit lastHit;

    static GameObject? mRayHitObject;
    static readonly List<RayHit> found = [];

    public static Ray currentRay => currentCamera != null && currentTouch is not null
        ? currentCamera.ScreenToRay(new(currentTouch.pos, 0)) : default;

    /// <summary>Finds the object under a pressed pointer, and stores it in <see cref="MouseOrTouch.current"/>.</summary>
    public static void Raycast(MouseOrTouch touch)
    {
        TouchCallback?.Call(touch.pos);
        FindObjectUnder(touch);
    }

    /// <summary>Also used for a hovering mouse, for which <see cref="TouchCallback"/> is not called.</summary>
    static void FindObjectUnder(MouseOrTouch touch)
    {
        mLastPos = touch.pos;
        using var fullSize = ButtonPress.Unshrink(touch.pressed);
        if (!Raycast(touch.pos)) mRayHitObject = fallThrough.OrNull() ?? genericEventHandler;
        touch.current = mRayHitObject;
    }

    /// <summary>
    /// Whether a UI object is at this position, in screen pixels from the lower left corner. <see cref="lastWorldPosition"/> is then the
    /// place.
    /// </summary>
    public static bool Raycast(Vector2 screenPos)
    {
        mRayHitObject = null;
        for (int i = 0; i < list.size; i++)
        {
            if (!list[i].Cast(screenPos, out var hit)) continue;
            // A later camera wins if its render texture is shown in front of the hit.
            for (int k = i + 1; k < list.size; k++)
                if (list[k].IsShownAbove(hit) && list[k].Cast(screenPos, out var inside)) { hit = inside; break; }
            mRayHitObject = hit.go;
            currentCamera = hit.currentCamera;
            lastHit = hit.hit;
            lastWorldPosition = hit.point;
            return true;
        }
        return false;
    }

    bool IsShownAbove(in DepthEntry hit) => shownOn is { isVisible: true } display && IsInFront(display, hit.widget);

    bool Cast(Vector2 screenPos, out DepthEntry hit)
    {
        hit = default;
        bool takesPart = Running
            && screenPos.X >= raycastRect.X && screenPos.Y >= raycastRect.Y && screenPos.X <= raycastRect.Z && screenPos.Y <= raycastRect.W;
        if (!takesPart || (inputCamera.OrNull() ?? cachedCamera) is not { } camera) return false;
        var seen = camera.ScreenToViewport(new(screenPos, 0));
        if (seen is not { X: >= 0 and <= 1, Y: >= 0 and <= 1 }) return false;

        var ray = camera.ViewportToRay(seen);
        float length = rangeDistance > 0 ? rangeDistance : camera.Viewpoint.Far - camera.Viewpoint.Near;
        // Only what this camera shows can be hit, also when inputCamera casts the ray.
        int layers = (cachedCamera ?? camera).LayerMask & eventReceiverMask;
        return eventType is EventType.UI_3D or EventType.UI_2D
            ? HitsWidget(camera, ray, length, layers, out hit) : HitsWorld(camera, ray, length, layers, out hit);
    }

    /// <summary>The nearest collider, or the rigid body that it belongs to.</summary>
    bool HitsWorld(Camera camera, Ray ray, float length, int layers, out DepthEntry hit)
    {
        hit = default;
        bool hits = eventType == EventType.World_3D
            ? Physics.Raycast(ray, out var nearest, length, layers)
            : Physics.Raycast2D(ray, out nearest, length, layers);
        if (!hits) return false;
        var target = nearest.GameObject;
        if (!eventsGoToColliders && target.GetInParents<Rigidbody>() is { } body) target = body.GameObject;
        hit = new() { hit = nearest, point = nearest.Point, go = target, currentCamera = camera };
        return true;
    }

    /// <summary>The frontmost widget that is visible at the hit point.</summary>
    bool HitsWidget(Camera camera, Ray ray, float length, int layers, out DepthEntry hit)
    {
        if (eventType == EventType.UI_3D) Physics.RaycastAll(ray, found, length, layers);
        else Physics.RaycastAll2D(ray, found, length, layers);

        hit = default;
        bool any = false;
        var pressed = currentTouch?.pressed;
        bool mayClick = currentTouch is { isClickCancelled: false } touch && IsWithinClickThreshold(touch);
        foreach (ref readonly var candidate in CollectionsMarshal.AsSpan(found))
        {
            var target = candidate.GameObject;
            var widget = WidgetOf(target);
            // A pointer that may still click stays on what it has pressed, also when that overlaps others of its depth or turns transparent.
            // Afterwards that gives way to them, so that it can be dropped there.
            bool isHeld = mayClick && pressed == target, isHitHeld = mayClick && pressed == hit.go;
            bool winsTie = isHeld || any && pressed != target && !isHitHeld && IsDrawnAfter(target, hit.go!);
            bool isCovered = any && (winsTie ? IsInFront(hit.widget, widget) : !IsInFront(widget, hit.widget));
            if (isCovered || IsCarried(target.Transform)) continue;
            if (!IsVisible(target, candidate.Point) && !(isHeld && IsTransparent(target))) continue;
            hit = new()
            {
                depth = widget?.raycastDepth ?? 0, widget = widget, hit = candidate, point = candidate.Point, go = target, currentCamera = camera,
            };
            any = true;
        }
        return any;
    }

    /// <summary>A ray hits what is under a dragged item.</summary>
    static bool IsCarried(Transform? target)
    {
        for (; target is not null; target = target.Parent)
            if (target.GameObject.Get<UIDragDropItem>() is { isCarried: true }) return true;
        return false;
    }

    /// <summary>The object's own widget, or else the frontmost one below it.</summary>
    static UIWidget? WidgetOf(GameObject go)
    {
        if (go.Get<UIWidget>() is { } own) return own;
        UIWidget? front = null;
        foreach (var child in go.Transform.Children)
            if (WidgetOf(child.GameObject) is { } widget && IsInFront(widget, front)) front = widget;
        return front;
    }

    /// <summary>Of two panels of equal depth, the later one is drawn on top. What has no widget counts as depth 0.</summary>
    static bool IsInFront(UIWidget? widget, UIWidget? other)
    {
        int depth = widget?.raycastDepth ?? 0, otherDepth = other?.raycastDepth ?? 0;
        UIPanel? panel = widget?.panel, otherPanel = other?.panel;
        int order = panel?.depth == otherPanel?.depth ? UIPanel.CompareFunc(panel, otherPanel) : 0;
        return order == 0 ? depth > otherDepth : order > 0;
    }

    /// <summary>
    /// Of two objects whose own widgets are equally deep and in one panel. What is not drawn has no place in that order, and a button gets the
    /// clicks on its label.
    /// </summary>
    static bool IsDrawnAfter(GameObject go, GameObject other)
    {
        if (go.Transform.IsChildOf(other.Transform)) return false;
        if (go.Get<UIWidget>() is not { hasVertices: true, panel: { } panel } widget) return false;
        if (other.Get<UIWidget>() is not { hasVertices: true } before || before.panel != panel || before.depth != widget.depth) return false;
        panel.ResetWidgetIndex();
        return widget.index > before.index;
    }

    static bool IsTransparent(GameObject go) => go.GetInParents<UIRect>()?.finalAlpha <= UIWidget.MinVisibleAlpha;

    /// <summary>Neither transparent nor clipped by a panel at this point, nor in a disabled one.</summary>
    /// <param name="point">In the world.</param>
    public static bool IsVisible(GameObject go, Vector3 point)
    {
        if (go.Get<UIWidget>() is { } widget)
        {
            if (!widget.isVisible || widget.panel is { Enabled: false } || widget.hitCheck?.Invoke(point) == false) return false;
        }
        else if (IsTransparent(go)) return false;
        for (var panel = go.GetInParents<UIPanel>(); panel != null; panel = panel.parentPanel)
            if (panel.hasClipping && !panel.IsVisible(point, point, point, point)) return false;
        return true;
    }

    /// <summary>Whether the object has an enabled collider.</summary>
    public static bool HasCollider(GameObject? go)
    {
        if (go == null) return false;
        foreach (var component in go.Components)
            if (component is Collider { Enabled: true }) return true;
        return false;
    }
}
