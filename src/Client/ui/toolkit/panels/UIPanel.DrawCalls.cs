using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>The panel's ordered draw calls: filling them from the widgets and positioning them.</summary>
partial class UIPanel
{
    internal static readonly PropertyId SrcAlphaBendModeID = "_AlphaSrcMode", DstAlphaBendModeID = "_AlphaDstMode";

    internal readonly BetterList<UIDrawCall> drawCalls = new();
    /// <summary>All batches must be rebuilt.</summary>
    bool mRebuild;
    bool hasPlacedDrawCalls;
    readonly StaticDrawing staticDrawing;
    int seenTransformVersion;
    (int Width, int Height) seenScreen;
    Vector3 __pos, __scale;
    Quaternion __rot;

    public UIPanel() => staticDrawing = new(this);

    public int drawCallCount => drawCalls.size;

    /// <summary>Rebuilds all batches in the next update.</summary>
    internal void Rebuild() => mRebuild = true;

    /// <summary>Does nothing: batches are kept up to date automatically. Older scripts call it.</summary>
    public void RebuildAllDrawCalls() { }

    /// <summary>Fills a draw call from its widgets. False when none of them is visible any more.</summary>
    bool FillDrawCall(UIDrawCall dc)
    {
        dc.isDirty = false;
        dc.ClearStreams();
        int vertices = 0;
        foreach (var widget in dc.widgets)
            if (widget.isDrawable) vertices += widget.geometry.verts.size;
            else widget.drawCall = null;   // leaves dc.widgets, which allows that within a loop
        if (vertices > UIDrawCall.MaxVertices) vertices = Cut(dc);
        if (dc.widgets.Count == 0) return false;

        dc.isDirty = false;   // again, since the widgets that have left have set it
        dc.MakeRoom(vertices, dc.widgets[0]);
        dc.onRender = null;
        foreach (var widget in dc.widgets)
        {
            dc.Write(widget, generateNormals);
            dc.onRender += widget.onRender;
        }
        dc.UpdateGeometry();
        if (IsScrollView) dc.BlendAlphasAsSum();
        return true;
    }

    /// <summary>
    /// Leaves in a draw call what fills three quarters of a mesh, so that a text that grows a little does not cut it again, and moves the
    /// other widgets into new ones directly behind it, in the panel's order: a later widget looks for its place there.
    /// </summary>
    /// <returns>The number of vertices that it has left.</returns>
    int Cut(UIDrawCall dc)
    {
        widgets.Settle();
        int left = 0, inLast = 0;
        var last = dc;
        foreach (var widget in dc.widgets.OrderBy(static widget => widget.index))
        {
            if (!ReferenceEquals(widget.drawCall, dc)) continue;   // a callback has closed the panel
            int count = widget.geometry.verts.size;
            if (inLast > 0 && inLast + count > UIDrawCall.MaxVertices * 3 / 4)
            {
                var next = NewDrawCall(dc.Key);
                InsertDrawCall(last, next);
                last = next;
                inLast = 0;
            }
            inLast += count;
            if (ReferenceEquals(last, dc)) left = inLast;
            else widget.drawCall = last;
        }
        return left;
    }

    /// <summary>Fills a draw call now. If it is empty, the next update removes it.</summary>
    internal void FillAtOnce(UIDrawCall dc)
    {
        dc.isDirty = !FillDrawCall(dc);
        // The next update will see no change, so the cached render textures are invalidated here.
        dirtyTime = RealTime.time;
        staticDrawing.ShowDrawCalls();
    }

    /// <summary>Sets the transform, render queue and clipping of every draw call.</summary>
    void UpdateDrawCalls()
    {
        drawCallClipRange = HalvedClipRegion();
        bool moves = UpdateDrawCallTransform();
        bool inView = alwaysOnScreen && mClipping is UIDrawCall.Clipping.None or UIDrawCall.Clipping.ConstrainButDontClip;
        for (int i = 0; i < drawCalls.size; i++)
        {
            var drawCall = drawCalls[i];
            if (moves || !drawCall.hasSetTrans)
            {
                var place = drawCall.cachedTransform;
                place.LocalPosition = __pos;
                place.LocalRotation = __rot;
                place.LocalScale = __scale;
                drawCall.hasSetTrans = true;
            }
            bool sharesQueue = renderQueue == RenderQueue.Explicit;
            drawCall.renderQueue = sharesQueue ? startingRenderQueue : startingRenderQueue + i * mPerDrawcallRQStep;
            drawCall.orderInQueue = sharesQueue ? i : null;
            drawCall.alwaysOnScreen = inView;
            drawCall.sortingOrder = mSortingOrder;
            drawCall.clipTexture = mClipTexture;
            drawCall.AddThisToCommandBuffer(is3DHudFollow);
        }
        staticDrawing.TakeRenderQueues();
    }

    Vector4 HalvedClipRegion()
    {
        var region = mClipping == UIDrawCall.Clipping.None ? default : finalClipRegion;
        float halfWidth = region.Z == 0 ? Screen.Width / 2f : region.Z / 2;
        float halfHeight = region.W == 0 ? Screen.Height / 2f : region.W / 2;
        return halfPixelOffset ? new(region.X - 0.5f, region.Y + 0.5f, halfWidth, halfHeight) : new(region.X, region.Y, halfWidth, halfHeight);
    }

    /// <summary>Recomputes the draw calls' transform. True when it has changed.</summary>
    bool UpdateDrawCallTransform()
    {
        int place = cachedTransform.Version;
        var screen = (Screen.Width, Screen.Height);
        if (hasPlacedDrawCalls && place == seenTransformVersion && screen == seenScreen && mClipping == UIDrawCall.Clipping.None) return false;
        hasPlacedDrawCalls = true;
        seenScreen = screen;
        seenTransformVersion = place;

        var to = cachedTransform.Position;
        if (usedForUI)
        {
            to = cachedTransform.LocalPosition;
            if (mClipping != UIDrawCall.Clipping.None) to = new(MathF.Round(to.X), MathF.Round(to.Y), to.Z);
            if (cachedTransform.Parent is { } above) to = above.ToWorldPoint(to);
            to += drawCallOffset;
        }
        var turn = cachedTransform.Rotation;
        var scale = cachedTransform.LossyScale;
        if (to == __pos && turn == __rot && scale == __scale) return false;
        __pos = to;
        __rot = turn;
        __scale = scale;
        return true;
    }

    /// <summary>A UI camera renders it; otherwise it is placed in the world.</summary>
    public bool usedForUI => anchorCamera is not null;

    /// <summary>Whether the graphics API needs a half-pixel offset; ours does not.</summary>
    public bool halfPixelOffset => false;

    /// <summary>At an odd screen size the centre falls inside a pixel; this half-pixel offset keeps edges sharp.</summary>
    public Vector3 drawCallOffset
    {
        get
        {
            if (anchorCamera is not { Orthographic: true } camera || Screen.Height == 0) return default;
            float halfPixel = camera.OrthographicSize / Screen.Height;
            return new(Screen.Width % 2 == 1 ? -halfPixel : 0, Screen.Height % 2 == 1 ? halfPixel : 0, 0);
        }
    }

    /// <summary>The world bounds of all drawn geometry, excluding models and effects under a <see cref="UIDepthHelper"/>.</summary>
    public Bounds GetBoundingBox()
    {
        Bounds? all = null;
        foreach (var drawCall in drawCalls)
        {
            if (drawCall.mesh is not { } mesh || HasDepthHelper(drawCall)) continue;
            mesh.RecalculateBounds();
            var bounds = mesh.Bounds.Transform(drawCall.cachedTransform.LocalToWorld);
            all = all?.Union(bounds) ?? bounds;
        }
        if (drawBB) Core.JLog.Log("{0}: {1}", Name, all);
        return all ?? new(cachedTransform.Position, default);

        static bool HasDepthHelper(UIDrawCall drawCall)
        {
            foreach (var widget in drawCall.widgets)
                if (widget is UIDepthHelper) return true;
            return false;
        }
    }

    /// <summary>For debugging: logs the result of each <see cref="GetBoundingBox"/> call.</summary>
    public bool drawBB { get; set; }

    /// <summary>Includes this panel and all its descendants. 0 until they have been drawn.</summary>
    public int GetAllChildrenDrawCallCount()
    {
        int count = 0;
        foreach (var panel in GameObject.GetAllInChildren<UIPanel>()) count += panel.drawCallCount;
        return count;
    }

    void DestroyDrawCalls()
    {
        foreach (var drawCall in drawCalls) UIDrawCall.Destroy(drawCall);
        drawCalls.Clear();
    }
}
