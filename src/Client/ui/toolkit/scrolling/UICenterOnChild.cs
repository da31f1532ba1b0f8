using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Snaps the scroll view above so that one of this object's children is centred whenever scrolling ends.</summary>
public sealed partial class UICenterOnChild : ScriptBehaviour
{
    public delegate void OnCenterCallback(GameObject centeredObject);

    /// <summary>The child arrives after about 7 / strength seconds.</summary>
    [Stored] public float springStrength = 8;
    /// <summary>A drag of more pixels than this advances to the next child. 0 centres the child nearest to where the momentum would end.</summary>
    [Stored] public float nextPageThreshold;
    /// <summary>Called when the child has arrived in the middle.</summary>
    public SpringPanel.OnFinished? onFinished;
    /// <summary>Called with the child that is being centred, when it begins to move there.</summary>
    public OnCenterCallback? onCenter;

    UIScrollView? mScrollView;

    public GameObject? centeredObject { get; private set; }

    protected override void OnStart() => Begin();

    protected override void OnEnabled()
    {
        if (mScrollView == null) return;
        mScrollView.centerOnChild = this;
        Begin();
    }

    /// <summary>A child that a script has centred before the list is shown stays the choice, wherever the layout puts it.</summary>
    void Begin()
    {
        bool isChosen = centeredObject != null && mScrollView.OrNull()?.GameObject.Get<SpringPanel>() is { Enabled: true };
        if (isChosen) Center(mScrollView!, centeredObject!.Transform, springStrength);
        else Recenter();
    }

    protected override void OnDisabled()
    {
        if (mScrollView != null && mScrollView.centerOnChild == this) mScrollView.centerOnChild = null;
    }

    protected override void OnDestroyed()
    {
        if (mScrollView != null) mScrollView.DragFinished -= OnDragFinished;
    }

    /// <summary>Centres a child, unless <see cref="UIScrollView.onDragFinished"/>, which runs first, has begun to move the content.</summary>
    void OnDragFinished() { if (Running && mScrollView!.GameObject.Get<SpringPanel>() is not { Enabled: true }) Recenter(); }

    /// <summary>Centres a child: <see cref="nextPageThreshold"/> says which.</summary>
    public void Recenter()
    {
        if (!FindScrollView()) return;
        var momentum = mScrollView!.currentMomentum;
        mScrollView.currentMomentum = Vector3.Zero;
        var rolling = PentoMath.SpringDampen(ref momentum, mScrollView.dampenStrength, 1);
        if ((NextPage() ?? Nearest(rolling)) is { } child) CenterOn(child);
    }

    /// <summary>After a press that was no drag, or the wheel. <see cref="onCenter"/> is not called again for the same child.</summary>
    /// <param name="hasStopped">The content was stopped on its way.</param>
    internal void Resume(bool hasStopped)
    {
        if (!FindScrollView() || (NextPage() ?? Nearest(Vector3.Zero)) is not { } child) return;
        if (child.GameObject != centeredObject) CenterOn(child);
        // A script may have moved the content since the child was centred.
        else if (hasStopped || WayToMiddle(mScrollView!, child).Length() > 1) Center(mScrollView!, child, springStrength);
    }

    bool FindScrollView()
    {
        if (mScrollView == null)
        {
            mScrollView = GameObject.GetInParents<UIScrollView>();
            if (mScrollView == null)
            {
                Client.Core.JLog.LogMistake("UICenterOnChild needs a UIScrollView above it to work with");
                Enabled = false;
                return false;
            }
            mScrollView.centerOnChild = this;
            mScrollView.DragFinished += OnDragFinished;
        }
        return mScrollView.panel != null;
    }

    /// <summary>The child that is nearest to the middle when the content has moved this far.</summary>
    Transform? Nearest(Vector3 moved)
    {
        var corners = mScrollView!.panel!.worldCorners;
        var point = (corners[0] + corners[2]) / 2 - moved;
        Transform? nearest = null;
        float least = float.MaxValue;
        foreach (var child in Transform.Children)
        {
            if (!child.GameObject.ActiveInHierarchy) continue;
            float distance = Vector3.DistanceSquared(child.Position, point);
            if (distance >= least) continue;
            nearest = child;
            least = distance;
        }
        return nearest;
    }

    /// <summary>The neighbour of the centred child that the drag pulls into view.</summary>
    Transform? NextPage()
    {
        if (nextPageThreshold <= 0 || centeredObject == null || UICamera.currentTouch is not { } touch) return null;
        // Dragging left brings in the child on the right.
        Vector3 side = mScrollView!.canMoveHorizontally && MathF.Abs(touch.totalDelta.X) > nextPageThreshold
            ? new(-MathF.Sign(touch.totalDelta.X), 0, 0)
            : mScrollView.canMoveVertically && MathF.Abs(touch.totalDelta.Y) > nextPageThreshold ? new(0, -MathF.Sign(touch.totalDelta.Y), 0) : default;
        if (side == default) return null;

        Transform? next = null;
        float least = float.MaxValue;
        foreach (var child in Transform.Children)
        {
            float ahead = Vector3.Dot(child.LocalPosition - centeredObject.Transform.LocalPosition, side);
            if (ahead <= 0.5f || ahead >= least || !child.GameObject.ActiveInHierarchy) continue;
            next = child;
            least = ahead;
        }
        return next ?? centeredObject.Transform;
    }

    /// <summary>Scrolls until this child is in the middle.</summary>
    public void CenterOn(Transform? child)
    {
        if (child == null || !FindScrollView()) return;
        centeredObject = child.GameObject;
        mScrollView!.StopMomentum();
        Center(mScrollView!, child, springStrength).onFinished = onFinished;
        onCenter?.Invoke(centeredObject);
    }

    /// <summary>Springs the content so that the child is centred in the viewport, on the axes that can scroll.</summary>
    internal static SpringPanel Center(UIScrollView view, Transform child, float strength) =>
        SpringPanel.Begin(view.panel!.GameObject, view.Transform.LocalPosition + WayToMiddle(view, child), strength);

    static Vector3 WayToMiddle(UIScrollView view, Transform child)
    {
        var corners = view.panel!.worldCorners;
        var way = view.Transform.ToLocalPoint((corners[0] + corners[2]) / 2) - view.Transform.ToLocalPoint(child.Position);
        if (!view.canMoveHorizontally) way.X = 0;
        if (!view.canMoveVertically) way.Y = 0;
        return way with { Z = 0 };
    }
}
