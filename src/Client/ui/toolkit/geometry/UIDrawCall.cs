using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A run of a panel's widgets that are drawn together: one mesh with one material, on a scene object of its own. The panel
/// has it filled when it is dirty and tells it its place in the order; it looks after its material itself, just before it
/// is drawn. Used ones wait in a pool.
/// </summary>
[Requires<MeshFilter>, Requires<MeshRenderer>]
public partial class UIDrawCall : ScriptBehaviour
{
    public enum Clipping { None, TextureMask, SoftClip = 3, ConstrainButDontClip }

    public delegate void OnRenderCallback(Material material);

    /// <summary>In the order of their depths.</summary>
    internal readonly DepthList widgets = new(ofPanel: false);
    /// <summary>The panel that made it, and the one that draws it.</summary>
    public UIPanel? manager, panel;
    /// <summary>The alphas that a panel cuts its widgets with.</summary>
    public Texture? clipTexture;
    /// <summary>No camera leaves it out.</summary>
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
    /// <summary>Scripts and skeletal content agree on it among themselves.</summary>
    public bool HidePuppetExtraQuad;

    internal bool isDirty;
    /// <summary>While the panel groups its widgets: it has its place in the new order.</summary>
    internal bool isClaimed;
    /// <summary>Whether the panel has put it in its place.</summary>
    internal bool hasSetTrans;
    /// <summary>Its box follows its content, also where all others have a constant one.</summary>
    internal bool rebuildBoundingBox;
    /// <summary>A picture of the panel is shown in its place.</summary>
    internal bool BatchHide;
    internal BlendFactor SrcAlphaBlendMode, DstAlphaBlendMode;

    /// <summary>Raised whenever the render queue is written, changed or not.</summary>
    internal Action<int>? onRenderQueueChanged;
    /// <summary>Raised when the clip regions have been given to the material, and when there are none any more.</summary>
    internal voidDelegate? onClipChanged;
    /// <summary>The callbacks of all its widgets.</summary>
    internal OnRenderCallback? onRender;

    MeshFilter mFilter = null!;
    MeshRenderer mRenderer = null!;
    int mRenderQueue = 3000;
    bool mActive, mRendererEnable = true, mIsHudFollow;

    public Transform cachedTransform => Transform;
    public bool isActive { get => mActive; set { mActive = value; ShowRenderer(); } }
    public int sortingOrder { get => mRenderer.SortingOrder; set { if (mRenderer.SortingOrder != value) mRenderer.SortingOrder = value; } }
    /// <summary>For draw calls of one queue, which would change places when their panel is tilted.</summary>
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

    public void DisableMeshRenderer() { mRendererEnable = false; ShowRenderer(); }
    public void EnableMeshRenderer() { mRendererEnable = true; ShowRenderer(); }
    public bool RendererEnable() => mRendererEnable;

    void ShowRenderer()
    {
        bool shown = mActive && mRendererEnable && !mIsHudFollow;
        if (mRenderer.Enabled != shown) mRenderer.Enabled = shown;
    }

    /// <summary>
    /// Has the main camera draw a renderer in this frame, after its post-processing; false where that camera has none.
    /// The game sets it.
    /// </summary>
    internal static Func<Renderer, bool>? addSceneHudRender;

    /// <summary>For widgets that hang over things of the world. It holds for one frame.</summary>
    internal void AddThisToCommandBuffer()
    {
        mIsHudFollow = mActive && mRendererEnable && addSceneHudRender?.Invoke(mRenderer) == true;
        ShowRenderer();
        // No camera announces the render to a disabled renderer, so its material and clipping are brought up to date here.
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

    /// <summary>Whether widgets with this material, texture and shader can be drawn by it.</summary>
    internal bool Shows(in DrawKey key) => key == Key;

    protected override void OnWillRender()
    {
        UpdateMaterials();
        if ((mDynamicMat.OrNull() ?? mMaterial.OrNull()) is not { } material) return;
        onRender?.Invoke(material);
        WriteClipping(material);
    }

    /// <summary>It keeps its mesh for its next use.</summary>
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
