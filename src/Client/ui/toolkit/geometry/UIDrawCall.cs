using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A batch of a panel's widgets: one mesh with one material, on its own scene object. The panel fills it when it is dirty and assigns its
/// render queue; it updates its material itself just before it is rendered. Instances are pooled.
/// </summary>
[Requires<MeshFilter>, Requires<MeshRenderer>]
public partial class UIDrawCall : ScriptBehaviour
{
    /// <summary>
    /// How a panel cuts its widgets: not at all, by the alpha of a texture, or by a rectangle with soft edges. With ConstrainButDontClip a
    /// scroll view keeps to the rectangle, and nothing is cut.
    /// </summary>
    public enum Clipping { None, TextureMask, SoftClip = 3, ConstrainButDontClip }

    public delegate void OnRenderCallback(Material material);

    /// <summary>In depth order.</summary>
    internal readonly DepthList widgets = new(ofPanel: false);
    /// <summary>The panel that created it: the same as <see cref="panel"/>, unless a script changes one.</summary>
    public UIPanel? manager;
    /// <summary>The panel that draws it.</summary>
    public UIPanel? panel;
    /// <summary>The panel's clip mask.</summary>
    public Texture? clipTexture;
    /// <summary>Disables frustum culling.</summary>
    public bool alwaysOnScreen
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            isDirty = true;
        }
    }
    /// <summary>Scripts may set it; it has no effect.</summary>
    public bool HidePuppetExtraQuad;

    internal bool isDirty;
    /// <summary>Set while the panel rebuilds its batches: this draw call is part of the new order.</summary>
    internal bool isClaimed;
    /// <summary>Whether the panel has set its transform.</summary>
    internal bool hasSetTrans;
    /// <summary>Keeps exact bounds even when <see cref="useConstBounds"/> is on.</summary>
    internal bool rebuildBoundingBox;
    /// <summary>Hidden, because the panel's cached render texture is shown instead.</summary>
    internal bool BatchHide;
    /// <summary>Those of the material when <see cref="RememberAlphaBlending"/> was last called.</summary>
    internal BlendFactor SrcAlphaBlendMode, DstAlphaBlendMode;

    /// <summary>Raised whenever the render queue is written, changed or not.</summary>
    internal Action<int>? onRenderQueueChanged;
    /// <summary>Raised when the clip regions have been written to the material, and when clipping ends.</summary>
    internal voidDelegate? onClipChanged;
    /// <summary>The combined callbacks of its widgets.</summary>
    internal OnRenderCallback? onRender;

    MeshFilter mFilter = null!;
    MeshRenderer mRenderer = null!;
    int mRenderQueue = 3000;
    bool mActive, mRendererEnable = true, mIsHudFollow;

    public Transform cachedTransform => Transform;
    public bool isActive { get => mActive; set { mActive = value; ShowRenderer(); } }
    public int sortingOrder { get => mRenderer.SortingOrder; set { if (mRenderer.SortingOrder != value) mRenderer.SortingOrder = value; } }
    /// <summary>Orders draw calls that share a queue, which distance sorting would swap when their panel is tilted.</summary>
    internal int? orderInQueue { set => mRenderer.OrderInQueue = value; }
    public int finalRenderQueue => mDynamicMat.OrNull()?.Queue ?? mRenderQueue;

    public int renderQueue
    {
        get => mRenderQueue;
        set
        {
            onRenderQueueChanged?.Invoke(value);
            if (mRenderQueue == value) return;
            mRenderQueue = value;
            if (mDynamicMat != null) mDynamicMat.RenderQueue = value;
            ShowRenderer();
        }
    }

    /// <summary>Hides its widgets until <see cref="EnableMeshRenderer"/>.</summary>
    public void DisableMeshRenderer() { mRendererEnable = false; ShowRenderer(); }
    public void EnableMeshRenderer() { mRendererEnable = true; ShowRenderer(); }
    /// <summary>False after <see cref="DisableMeshRenderer"/>.</summary>
    public bool RendererEnable() => mRendererEnable;

    void ShowRenderer()
    {
        bool shown = mActive && mRendererEnable && !mIsHudFollow;
        if (mRenderer.Enabled != shown) mRenderer.Enabled = shown;
    }

    /// <summary>
    /// A hook that has the main camera draw a renderer in this frame, after post-processing. False when that camera has no post-processing.
    /// </summary>
    internal static Func<Renderer, bool>? addSceneHudRender;

    /// <summary>It must be called in every frame.</summary>
    /// <param name="followsWorld">Whether the main camera draws it, for widgets that follow world objects.</param>
    internal void AddThisToCommandBuffer(bool followsWorld)
    {
        if (!followsWorld && !mIsHudFollow) return;
        mIsHudFollow = followsWorld && mActive && mRendererEnable && addSceneHudRender?.Invoke(mRenderer) == true;
        ShowRenderer();
        // A disabled renderer gets no pre-render callback, so its material and clipping are updated here.
        if (mIsHudFollow) OnWillRender();
    }

    protected override void OnCreated()
    {
        mFilter = Get<MeshFilter>()!;
        mRenderer = Get<MeshRenderer>()!;
    }

    internal void Join(UIWidget widget)
    {
        widgets.Add(widget);
        isDirty = true;
    }

    internal void Leave(UIWidget widget)
    {
        widgets.Remove(widget);
        isDirty = true;
    }

    /// <inheritdoc cref="DrawKey.SoleWidget"/>
    internal UIWidget? soleWidget;

    internal DrawKey Key => new(mMaterial, mTexture, mShader, soleWidget);

    /// <summary>Whether widgets with this key can join it.</summary>
    internal bool Shows(in DrawKey key) => key == Key;

    protected override void OnWillRender()
    {
        UpdateMaterials();
        if ((mDynamicMat.OrNull() ?? mMaterial.OrNull()) is not { } material) return;
        onRender?.Invoke(material);
        WriteClipping(material);
    }

    /// <summary>Keeps the mesh for reuse.</summary>
    protected override void OnDisabled()
    {
        panel = manager = null;
        mMaterial = null;
        mTexture = null;
        mShader = null;
        soleWidget = null;
        clipTexture = null;
        mRenderer.SharedMaterials = [];
        DestroyNow(mDynamicMat);
        mDynamicMat = null;
    }

    protected override void OnDestroyed()
    {
        LeavePool();
        DestroyNow(mMesh);
        mMesh = null;
    }
}
