using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Batches and draws the widgets below it in depth order, with as few draw calls as that order allows, and optionally clips them. Widget
/// changes reach the screen only through <see cref="UpdatePanel"/>. Add it to an object of PentoTools.AddChild(window): one of
/// GameObject.Create is on layer 0, which the UI's camera does not see. Then raise its depth above the window's.
/// </summary>
public partial class UIPanel : UIRect
{
    /// <summary>With AllIsVisible no widget is culled, whether for its alpha or by a clip region. SpecialVisible is the same as Normal.</summary>
    public enum CalculateAlphaType { Normal, AllIsVisible, SpecialVisible }
    /// <summary>
    /// How render queues are assigned: automatically by panel depth, counting up from <see cref="startingRenderQueue"/>, or that value for
    /// all draw calls.
    /// </summary>
    public enum RenderQueue { Automatic, StartAt, Explicit }

    public delegate void OnGeometryUpdated();
    public delegate void OnClippingMoved(UIPanel panel);

    /// <summary>The depth of dragged items, fades and masks. Windows lie below it, also after they have been brought to the front.</summary>
    internal const int CoverDepth = 600000;

    /// <summary>The enabled panels, in depth order.</summary>
    internal static readonly BetterList<UIPanel> list = new();
    /// <summary>Panels were added, removed or reordered.</summary>
    static bool listChanged;

    /// <summary>Lets panels with <see cref="CanStaticBatch"/> be cached in render textures.</summary>
    internal static bool EnableStaticBatch;

    internal static void ReadSettings()
    {
        ClientInfo.ReadConfigBool("EngineModule.open_drawcall_static_batch", ref EnableStaticBatch);
        JLog.Log("Open UIDrawcall Static Batch {0}", EnableStaticBatch);
    }

    [Stored] public CalculateAlphaType calculateAlphaType;
    /// <summary>Only for editor tools.</summary>
    [Stored] public bool showInPanelTool = true;
    /// <summary>For lit shaders.</summary>
    [Stored] public bool generateNormals;
    /// <summary>Widget movement is not tracked.</summary>
    [Stored] public bool widgetsAreStatic;
    /// <summary>When false, widgets outside the clip region are not culled while the content is dragged.</summary>
    [Stored] public bool cullWhileDragging = true;
    [Stored] internal bool IsScrollView;
    /// <summary>Draws the widgets also where the camera does not seem to see them. For a panel that does not clip.</summary>
    [Stored] public bool alwaysOnScreen;
    /// <summary>Without a clip region, anchors to this panel include its position.</summary>
    [Stored] public bool anchorOffset;
    /// <summary>Constrained content is kept out of the soft border.</summary>
    [Stored] public bool softBorderPadding = true;
    [Stored] public RenderQueue renderQueue;
    [Stored] public int startingRenderQueue = 3000;
    /// <summary>Measures what it draws, also while <see cref="UIDrawCall.useConstBounds"/> is set.</summary>
    [Stored] public bool rebuildBoundingBox;
    /// <summary>Removing a widget rebuilds all batches.</summary>
    [Stored] public bool IsRemoveWidgetHitRebuild;
    /// <summary>After some idle seconds, runs of draw calls are cached in render textures.</summary>
    [Stored] internal bool CanStaticBatch;
    /// <summary>Scripts may set it; it has no effect, since meshes never hold unused vertices.</summary>
    [Stored] public bool bMustTrimBuffer;
    [Stored] float mAlpha = 1;
    [Stored] int mDepth;
    [Stored] int mSortingOrder;

    /// <summary>The scene's camera draws the panel in this frame, because a widget follows a world object as a billboard.</summary>
    internal bool is3DHudFollow;
    /// <summary>Raised after an update in which a widget's geometry changed.</summary>
    public OnGeometryUpdated? onGeometryUpdated;

    UIPanel? mParentPanel;
    int mLayer = -1;

    /// <summary>Creates a panel on a new child of the parent. It lies behind all windows until its <see cref="depth"/> is raised.</summary>
    public static UIPanel Create(GameObject? parent) => PentoTools.AddChild<UIPanel>(parent);

    /// <summary>The panel with the higher depth covers the other.</summary>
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

    /// <summary>Comes before the depth: a higher one is drawn later, also among scene objects.</summary>
    public int sortingOrder { get => mSortingOrder; set => mSortingOrder = value; }

    /// <summary>By depth, then in creation order.</summary>
    public static int CompareFunc(UIPanel? a, UIPanel? b)
    {
        if (ReferenceEquals(a, b) || a == null || b == null) return 0;
        if (a.mDepth != b.mDepth) return a.mDepth < b.mDepth ? -1 : 1;
        return a.InstanceId < b.InstanceId ? -1 : 1;
    }

    /// <summary>
    /// From 0, which is invisible, to 1. The rows of a list in a window's source take the alpha of the UIWidget on its object instead.
    /// </summary>
    public override float alpha
    {
        get => mAlpha;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (Math.Abs(mAlpha - value) <= UIWidget.MinVisibleAlpha) return;
            mAlpha = value;
            mResized = true;
            SetDirty();
        }
    }

    /// <summary>Has all draw calls refilled.</summary>
    public void SetDirty()
    {
        foreach (var drawCall in drawCalls) drawCall.isDirty = true;
        Invalidate(true);
    }

    /// <summary>The nearest parent panel, whose clip region also clips this panel's widgets.</summary>
    public UIPanel? parentPanel => mParentPanel.OrNull();

    /// <summary>The parent looks for its own too: two panels that have swapped places must not each be the other's parent.</summary>
    void FindParentPanel()
    {
        mParentPanel = cachedTransform.Parent is { } above ? Find(above) : null;
        mParentPanel?.FindParentPanel();
    }

    /// <summary>Call it after giving the object another parent, so that the panel above clips this panel's widgets too.</summary>
    public override void ParentHasChanged()
    {
        base.ParentHasChanged();
        FindParentPanel();
        InvalidateClipping();
    }

    /// <summary>The highest widget depth plus one.</summary>
    public int nextUnusedDepth
    {
        get
        {
            int highest = int.MinValue;
            foreach (var widget in widgets) highest = Math.Max(highest, widget.depth);
            return highest == int.MinValue ? 0 : highest + 1;
        }
    }

    /// <summary>The top-level panel that contains this one. No window clips its direct children.</summary>
    internal UIPanel Outermost()
    {
        var outermost = this;
        while (outermost.Transform.Parent?.GameObject.GetInParents<UIPanel>() is { } above) outermost = above;
        return outermost;
    }

    /// <summary>The nearest panel on the object or its parents. Optionally adds one to the root object if there is none.</summary>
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
            // The colliders of all widgets move with the panel, as parts of one kinematic body.
            var body = GameObject.GetOrAdd<Rigidbody>();
            body.IsKinematic = true;
            body.UseGravity = false;
        }
        mMatrixFrame = -1;
        Register();
    }

    void Register()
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
        // Widgets remain here if they were reparented, or if only the panel component is destroyed.
        foreach (var widget in widgets) widget.LeaveDestroyedPanel();
        DestroyDrawCalls();
        drawCalls.Release();
        onGeometryUpdated = null;
        onClipMove = null;
    }
}
