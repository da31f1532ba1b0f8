using Client.Script;
using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// The base of everything that the UI draws: a rectangle with size, pivot, depth and colour, and its quads. Setters only mark it dirty; its
/// panel rebuilds it once per frame (<see cref="UIPanel.UpdatePanel"/>).
/// </summary>
public partial class UIWidget : UIRect
{
    public enum Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }
    public enum AspectRatioSource { Free, BasedOnWidth, BasedOnHeight }
    /// <summary>A plain widget has no geometry.</summary>
    public enum WidgetType { Widget, Sprite, Label, Texture, Polygon, Particle, Glint }

    public delegate void OnVisibleChange(bool visible);
    public delegate void OnDimensionsChanged();
    public delegate void OnPostFillCallback(UIWidget widget, int bufferOffset, BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols);
    public delegate void OnDrawCallChanged(UIDrawCall? drawCall);
    public delegate bool? HitCheck(Vector3 worldPosition);

    const int MinimumDepth = -999, MaximumDepth = 950;

    [Stored] protected internal Color mColor = Color.White;
    [Stored] protected internal Pivot mPivot = Pivot.Center;
    [Stored] protected internal int mWidth = 100, mHeight = 100;
    [Stored] protected internal int mDepth;
    [Stored] protected Vector4 mDrawRegion = new(0, 0, 1, 1);

    /// <summary>Skips culling by clip regions and uses <see cref="visibleByPanel"/> instead.</summary>
    [Stored] internal bool ignorCaculateVisible;
    [Stored] internal bool visibleByPanel;
    /// <summary>Despite its name: whether a cached texture of the panel may show it (<see cref="StaticDrawing"/>).</summary>
    [Stored] internal bool canDynamicBatch = true;
    /// <summary>Scripts may set it; it has no effect.</summary>
    [Stored] public bool useSpecialMatrix;
    /// <summary>Makes the object's box collider as large as the widget whenever its size changes.</summary>
    [Stored] public bool autoResizeBoxCollider;
    /// <summary>Culled outside the view or clip region of its panels, even where they do not clip.</summary>
    [Stored] public bool hideIfOffScreen;
    [Stored] internal AspectRatioSource keepAspectRatio;
    /// <summary>
    /// Width divided by height, if the layout sets keepAspectRatio to BasedOnWidth or BasedOnHeight. It counts from the next change of the
    /// size on.
    /// </summary>
    [Stored] public float aspectRatio = 1;

    /// <summary>Raised by every culling test, not only when the result changes.</summary>
    internal OnVisibleChange? onVisibleChange;
    /// <summary>The size or position has changed.</summary>
    public OnDimensionsChanged? onChange;
    internal OnPostFillCallback? onPostFill;
    internal OnDrawCallChanged? onDrawCallChanged;
    /// <summary>Called with the point where a ray hits the widget. False lets the touch go through.</summary>
    public HitCheck? hitCheck;

    /// <summary>A free tag for scripts. A clone has 0.</summary>
    public int LogicTag { get; set; }

    internal UIGeometry geometry = new();
    /// <summary>False for a widget whose geometry other code writes.</summary>
    internal bool fillGeometry = true;

    // Its indices in the lists of its panel and its draw call; only those lists write them.
    internal int index = DepthList.NoIndex, drawIndex = DepthList.NoIndex;
    /// <summary>Its vertex range in the draw call's mesh.</summary>
    internal int meshStart, meshCount;
    /// <summary>The last panel update that has called its <see cref="UpdateRes"/>, and its <see cref="UpdateSelf"/>.</summary>
    internal int resPass, selfPass;

    /// <summary>
    /// An invisible widget 100 units wide and high, at depth 0, for touches and for what is anchored to it. Touches need a BoxCollider
    /// with a Size, which is 1 unit at first, and a greater <see cref="depth"/> than that of the window's page.
    /// </summary>
    public static UIWidget Create(GameObject? parent) => PentoTools.AddChild<UIWidget>(parent);

    // Adjacent widgets with the same material, texture and shader share a draw call.
    internal virtual WidgetType widgetType => WidgetType.Widget;
    /// <summary>For widgets that use their draw call to sort other renderers.</summary>
    internal virtual bool needsOwnDrawCall => false;
    [HideFromLua] public virtual Material? material { get => null; set { } }
    [HideFromLua] public virtual Texture? mainTexture { get => material.OrNull()?.MainTexture; set { } }
    [HideFromLua] public virtual Shader? shader { get => material.OrNull()?.Shader; set { } }

    /// <summary>The nine-slice border: left, bottom, right, top.</summary>
    public virtual Vector4 border { get => default; set { } }

    /// <summary>The draw order within the panel, -999 to 950. The higher one covers the lower, and takes its touches.</summary>
    public virtual int depth
    {
        get => mDepth;
        set
        {
            value = Math.Clamp(value, MinimumDepth, MaximumDepth);
            if (mDepth == value) return;
            var from = panel.OrNull();
            from?.RemoveWidget(this);
            mDepth = value;
            from?.AddWidget(this);
        }
    }

    /// <summary>The draw order among the widgets of all panels.</summary>
    internal int raycastDepth
    {
        get
        {
            if (panel == null) CreatePanel();
            return mDepth + (panel.OrNull()?.depth ?? 0) * 1000;
        }
    }

    public Color color
    {
        get => mColor;
        set
        {
            waitsForOthers = false;   // a widget whose colour or alpha is written is shown at once
            if (mColor == value) return;
            bool alphaChanges = mColor.A != value.A;
            mColor = value;
            Invalidate(alphaChanges);
        }
    }

    /// <summary>
    /// From 0, which is invisible, to 1. It also fades the widgets below this one. If they were there first, and this one is added to an
    /// object above them, call <c>widget.GameObject:Broadcast("ParentHasChanged")</c> once.
    /// </summary>
    public override float alpha
    {
        get => mColor.A;
        set
        {
            waitsForOthers = false;
            if (Math.Abs(mColor.A - value) <= MinVisibleAlpha) return;
            mColor.A = value;
            InvalidateAlphas();
        }
    }

    /// <summary>Called with the material each time before its draw call is rendered.</summary>
    internal UIDrawCall.OnRenderCallback? onRender
    {
        get => mOnRender;
        set
        {
            if (mOnRender == value) return;
            if (mDrawCall is not null) mDrawCall.onRender = mDrawCall.onRender - mOnRender + value;
            mOnRender = value;
        }
    }
    UIDrawCall.OnRenderCallback? mOnRender;

    /// <summary>Called with the widget whenever it changes its draw call.</summary>
    public LuaFunction? OnDrawCallback { get; set => LuaScriptMgr.Replace(ref field, value); }

    /// <summary>Enabled, and neither transparent nor culled.</summary>
    public bool isVisible => Running && mIsVisibleByPanel && finalAlpha > MinVisibleAlpha;

    internal bool hasVertices => geometry.hasVertices;
    public bool hasBoxCollider => Get<BoxCollider>() is not null;

    /// <summary>Belongs in a draw call. Unlike <see cref="isVisible"/>, it ignores alphas written since the panel's last update.</summary>
    internal bool isDrawable => geometry.hasVertices && IsShown && Running;

    /// <summary>Stores a setting. False if it has this value already.</summary>
    protected static bool Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return false;
        field = value;
        return true;
    }

    /// <summary>Stores a setting that the quads depend on.</summary>
    protected void Change<T>(ref T field, T value)
    {
        if (Set(ref field, value)) MarkAsChanged();
    }

    internal void SetVisibleByPanel(bool visible)
    {
        visibleByPanel = visible;
        // The panel culls only widgets that have changed.
        mChanged = true;
    }

    internal void WriteToBuffers(BetterListVector3 v, BetterListVector2 u, BetterListColor32 c) => geometry.WriteToBuffers(v, u, c);
    internal void WriteToBuffers(BetterListVector3 v, BetterListVector2 u, BetterListColor32 c,
        BetterListVector2? uv2, BetterListVector4? uv3, BetterListVector3? normals) => geometry.WriteToBuffers(v, u, c, uv2, uv3, normals);
    internal void WriteToBuffers(BetterListVector3 v, BetterListVector2 u, BetterListColor32 c, BetterListVector3 n, BetterList<Vector4> t) =>
        geometry.WriteToBuffers(v, u, c, n, t);

    /// <summary>By depth; those of one depth by material, so that they share draw calls.</summary>
    internal static int PanelCompareFunc(UIWidget left, UIWidget right)
    {
        if (left.mDepth != right.mDepth) return left.mDepth < right.mDepth ? -1 : 1;
        Material? a = left.material.OrNull(), b = right.material.OrNull();
        if (ReferenceEquals(a, b)) return 0;
        if (a is null) return 1;
        if (b is null) return -1;
        return a.InstanceId < b.InstanceId ? -1 : 1;
    }

    internal static int FullCompareFunc(UIWidget left, UIWidget right)
    {
        int panels = UIPanel.CompareFunc(left.panel, right.panel);
        return panels != 0 ? panels : PanelCompareFunc(left, right);
    }

    protected override void OnInit()
    {
        base.OnInit();
        RemoveFromPanel();
        mMoved = true;
    }

    /// <summary>Old layouts store the size as a scale.</summary>
    private protected virtual bool HasSizeAsScale => mWidth == 100 && mHeight == 100 && cachedTransform.LocalScale.Length() > 8;

    protected virtual void UpgradeFromOld()
    {
        var scale = cachedTransform.LocalScale;
        (mWidth, mHeight) = ((int)MathF.Round(Math.Abs(scale.X)), (int)MathF.Round(Math.Abs(scale.Y)));
        PentoTools.UpdateWidgetCollider(GameObject, considerInactive: true);
    }

    protected override void OnStart()
    {
        if (HasSizeAsScale)
        {
            UpgradeFromOld();
            cachedTransform.LocalScale = Vector3.One;
        }
        base.OnStart();
        CreatePanel();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        CreatePanel();
    }

    protected override void OnDisabled()
    {
        RemoveFromPanel();
        base.OnDisabled();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        geometry.Destroy();
        onChange = null;
        hitCheck = null;
        onDrawCallChanged = null;
        onVisibleChange = null;
        OnDrawCallback = null;
        OnRelease();
    }

    /// <summary>Subclasses release their resources here.</summary>
    protected virtual void OnRelease() { }

    /// <summary>Called in each frame before any geometry is built; subclasses request missing resources here.</summary>
    internal virtual void UpdateRes() { }
}
