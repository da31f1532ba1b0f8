using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Draws the widgets below it, those of lower depth first, in as few draw calls as their order allows, and may cut them at
/// a region. <see cref="UpdatePanel"/> is the one road from a changed widget to the picture.
/// </summary>
public partial class UIPanel : UIRect
{
    /// <summary>With AllIsVisible no widget is left out because it is faint or outside a clip region.</summary>
    public enum CalculateAlphaType { Normal, AllIsVisible, SpecialVisible }
    /// <summary>Who says where in the drawing order the panel stands: the depths of all panels, or its own first number, for all of its draw calls or for each.</summary>
    public enum RenderQueue { Automatic, StartAt, Explicit }

    public delegate void OnGeometryUpdated();
    public delegate void OnClippingMoved(UIPanel panel);

    /// <summary>All that are enabled, in the order of their depths.</summary>
    internal static readonly BetterList<UIPanel> list = new();
    /// <summary>Panels have come, gone or changed places: the walk over them ends, and goes on in the next frame.</summary>
    static bool listChanged;

    /// <summary>Lets panels with <see cref="CanStaticBatch"/> be shown as pictures of themselves.</summary>
    internal static bool EnableStaticBatch;

    internal static void ReadSettings()
    {
        ClientInfo.ReadConfigBool("EngineModule.open_drawcall_static_batch", ref EnableStaticBatch);
        JLog.Log("Open UIDrawcall Static Batch {0}", EnableStaticBatch);
    }

    [Stored] public CalculateAlphaType calculateAlphaType;
    /// <summary>For editors to read.</summary>
    [Stored] public bool showInPanelTool = true;
    /// <summary>For shaders that know light.</summary>
    [Stored] public bool generateNormals;
    /// <summary>Widgets that only move are not looked after.</summary>
    [Stored] public bool widgetsAreStatic;
    /// <summary>Off, all widgets are drawn while the content is dragged, also those outside the clip region.</summary>
    [Stored] public bool cullWhileDragging = true;
    [Stored] internal bool IsScrollView;
    [Stored] public bool alwaysOnScreen;
    /// <summary>Anchored widgets take the panel's own place into account when it has no clip region.</summary>
    [Stored] public bool anchorOffset;
    /// <summary>Content is kept out of the soft borders.</summary>
    [Stored] public bool softBorderPadding = true;
    [Stored] public RenderQueue renderQueue;
    [Stored] public int startingRenderQueue = 3000;
    [Stored] public bool rebuildBoundingBox;
    /// <summary>A widget that leaves has all draw calls grouped anew.</summary>
    [Stored] public bool IsRemoveWidgetHitRebuild;
    /// <summary>After some quiet seconds, runs of draw calls are replaced by one picture of them.</summary>
    [Stored] internal bool CanStaticBatch;
    /// <summary>For scripts to set: the meshes never hold more than what is drawn.</summary>
    [Stored] public bool bMustTrimBuffer;
    [Stored] float mAlpha = 1;
    [Stored] int mDepth;
    [Stored] int mSortingOrder;

    /// <summary>Its widgets hang over things of the world and are drawn with those.</summary>
    internal bool is3DHudFollow;
    /// <summary>After a walk in which some widget's quads changed.</summary>
    public OnGeometryUpdated? onGeometryUpdated;

    UIPanel? mParentPanel;
    int mLayer = -1;

    /// <summary>A new object below the parent.</summary>
    public static UIPanel Create(GameObject parent) => PentoTools.AddChild<UIPanel>(parent);

    public int depth
    {
        get => mDepth;
        set
        {
            if (mDepth == value) return;
            mDepth = value;
            list.Sort(CompareFunc);
            listChanged = true;
        }
    }

    public int sortingOrder { get => mSortingOrder; set => mSortingOrder = value; }

    /// <summary>Those of one depth in the order of their making.</summary>
    public static int CompareFunc(UIPanel? a, UIPanel? b)
    {
        if (ReferenceEquals(a, b) || a == null || b == null) return 0;
        if (a.mDepth != b.mDepth) return a.mDepth < b.mDepth ? -1 : 1;
        return a.InstanceId < b.InstanceId ? -1 : 1;
    }

    public override float alpha
    {
        get => mAlpha;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (Math.Abs(mAlpha - value) <= UIWidget.FaintestAlpha) return;
            mAlpha = value;
            mResized = true;
            SetDirty();
        }
    }

    /// <summary>Has everything filled anew.</summary>
    public void SetDirty()
    {
        foreach (var drawCall in drawCalls) drawCall.isDirty = true;
        Invalidate(true);
    }

    /// <summary>The nearest panel above, whose clip region cuts this one's widgets as well.</summary>
    public UIPanel? parentPanel => mParentPanel.OrNull();

    void FindParentPanel() => mParentPanel = cachedTransform.Parent is { } above ? Find(above) : null;

    public override void ParentHasChanged()
    {
        base.ParentHasChanged();
        FindParentPanel();
        InvalidateClipping();
    }

    /// <summary>One more than the highest widget has.</summary>
    public int nextUnusedDepth
    {
        get
        {
            int highest = int.MinValue;
            foreach (var widget in widgets) highest = Math.Max(highest, widget.depth);
            return highest == int.MinValue ? 0 : highest + 1;
        }
    }

    /// <summary>The panel above all others that this one lies in; no window cuts off what hangs there.</summary>
    internal UIPanel Outermost()
    {
        var outermost = this;
        while (outermost.Transform.Parent?.GameObject.GetInParents<UIPanel>() is { } above) outermost = above;
        return outermost;
    }

    /// <summary>The nearest panel, from the object itself upwards. If need be the topmost object is given one.</summary>
    public static UIPanel? Find(Transform trans, bool createIfMissing = false)
    {
        if (trans.GameObject.GetInParents<UIPanel>() is { } found) return found;
        return createIfMissing ? trans.Root.GameObject.Add<UIPanel>() : null;
    }

    protected override void OnInit()
    {
        base.OnInit();
        FindParentPanel();
        bool testedInWorld = mParentPanel is null && anchorCamera.OrNull()?.Get<UICamera>() is { } events
            && events.eventType is UICamera.EventType.UI_3D or UICamera.EventType.World_3D;
        if (testedInWorld)
        {
            // The colliders of all widgets move with it.
            var body = GameObject.GetOrAdd<Rigidbody>();
            (body.IsKinematic, body.UseGravity) = (true, false);
        }
        mMatrixFrame = -1;
        Enlist();
    }

    void Enlist()
    {
        if (list.Contains(this)) return;
        list.Add(this);
        list.Sort(CompareFunc);
        listChanged = true;
    }

    protected override void OnEnabled()
    {
        mMatrixFrame = -1;
        mRebuild = true;
        Invalidate(true);
        base.OnEnabled();
        hasPlacedDrawCalls = false;
        PanelClock.Start();
    }

    protected override void OnDisabled()
    {
        DestroyDrawCalls();
        staticDrawing.Destroy();
        if (list.Remove(this)) listChanged = true;
        mMatrixFrame = -1;
        if (list.size == 0)
        {
            UIDrawCall.ReleaseAll();
            mUpdateFrame = -1;
        }
        base.OnDisabled();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Left are those that no longer stand below it, and all when only the panel is taken from its object.
        foreach (var widget in widgets) widget.LeaveEndedPanel();
        DestroyDrawCalls();
        drawCalls.Release();
        onGeometryUpdated = null;
        onClipMove = null;
    }
}
