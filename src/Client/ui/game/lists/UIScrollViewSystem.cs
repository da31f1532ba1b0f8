using Client.Script;
using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>
/// A virtualised list that is cached in a render texture. Its items lie far off screen, a camera renders the visible part, and a texture
/// widget shows the result. The camera runs only when something changes, so an idle list costs one quad. Cell 0 is the first.
/// </summary>
/// <remarks>
/// Scrolling moves the viewport and its camera over static content. Scroll offsets are measured from the start of the first cell:
/// downwards, or to the right.
/// </remarks>
[Requires<UIPanel>]
public sealed partial class UIScrollViewSystem : ScriptBehaviour, IDragSystem
{
    public enum Movement { Horizontal, Vertical }
    /// <summary>Which cells have an item: the visible ones, or also those of the pages next to them.</summary>
    public enum CheckType { ByVisible, ByPage }
    public enum MovemenType { Elastic, Clamped }

    /// <summary>The enabled lists.</summary>
    static readonly List<UIScrollViewSystem> scrollViewList = [], updating = [];
    /// <summary>Makes all lists refit their render textures.</summary>
    internal static bool ScreenSizeDirty;
    static (int, int) seenScreen;

    readonly List<kvPaire> Dic = [];
    GameObject? mTemplateObj;
    UIPanel mPanel = null!;
    Vector2 viewSize;
    float cameraOrthographicSize = 1;
    /// <summary>Null until the list is active and there is a UI camera.</summary>
    ListPicture? picture;
    int initFrameCount;
    LuaFunction? onUPdateItem, mOnCellInvisible, mClipMoveCallBack, mMoveStopCallBack, mOnRelease, mOnScroll;

    public Movement movement { get; set; } = Movement.Vertical;
    /// <summary>For new cells. The others keep their size.</summary>
    public Vector2 cellDefaultSize { get; set; }
    /// <summary>Whether the content can be dragged beyond its ends.</summary>
    public MovemenType movementType { get; set; }

    // Scripts may set these; they have no effect.
    /// <summary>Scripts may set it; it has no effect.</summary>
    public float maxScrollTime { get; set; } = 2;
    /// <summary>Scripts may set it; it has no effect.</summary>
    public float minScrollTime { get; set; } = 0.3f;
    /// <summary>Scripts may set it; it has no effect.</summary>
    public float maxMoveDistance { get; set; } = 10000;

    /// <summary>
    /// A list whose middle is at the parent's origin, one depth above the parent's panel. Use <see cref="UIScrollViewContent"/> instead
    /// below a panel that clips, where this one shows nothing, for rows with popup lists, which open unseen, and in a window that stays
    /// half-transparent: its alpha counts twice for these rows. To fade the list alone, set the alpha of its targetTexture.
    /// </summary>
    /// <param name="v_size">The size of the visible part, in units.</param>
    /// <param name="c_size">The size of a cell; <c>Vector2.zero</c> takes the template's.</param>
    /// <param name="c_num">The number of cells.</param>
    /// <param name="templateObj">
    /// A row. Its topmost object needs a widget, or the list stays empty. It is moved into the list and hidden.
    /// </param>
    /// <param name="updateFunc">
    /// Fills an item: called with its object, the cell's index and the components that "dic" names. The item may come from another cell: give
    /// a slider or check box its function first and then its value, or that cell's function hears the value. Give a toggle with a group its value
    /// with <see cref="UIToggle.Set"/>.
    /// </param>
    /// <param name="dic">Objects of the row and their components, for the script's functions: "name|type:name|type".</param>
    /// <param name="cameraOrthographicSize">The orthographic size of the UI camera, which is 1.</param>
    public static UIScrollViewSystem Create(GameObject? parent, Vector2 v_size, Vector2 c_size, int c_num, Movement moveMent,
        GameObject? templateObj, LuaFunction? updateFunc, string? dic, float cameraOrthographicSize)
    {
        var place = PentoTools.AddChild(parent);
        place.Name = "UIScrollView";
        var panel = place.Add<UIPanel>();
        panel.rebuildBoundingBox = true;
        panel.CanStaticBatch = false;
        panel.IsScrollView = true;
        if (parent.OrNull()?.GetInParents<UIPanel>() is { } window) panel.depth = window.depth + 1;

        var list = place.Add<UIScrollViewSystem>();
        list.mPanel = panel;   // OnCreated comes later if the parent is inactive
        list.viewSize = v_size;
        list.templateObj = templateObj;
        list.cellDefaultSize = c_size;
        list.onUPdateItem = updateFunc;
        list.movement = moveMent;
        list.CellCount = c_num;
        list.cameraOrthographicSize = cameraOrthographicSize;
        list.SetDictionary(dic);
        list.Initialize();
        return list;
    }

    /// <summary>
    /// Adds to the components that the functions get. It applies to items that are made later, so call it right after <see cref="Create"/>.
    /// </summary>
    /// <param name="dic">"name|type:name|type".</param>
    public void SetDictionary(string? dic) => Dic.AddRange(kvPaire.Read(dic));

    /// <summary>The item template. An object without a widget is ignored.</summary>
    public GameObject? templateObj
    {
        get => mTemplateObj.OrNull();
        set
        {
            if (value == null || value.Get<UIWidget>() is null) return;
            mTemplateObj = value;
            value.Active = false;
            value.Transform.SetParent(Transform, keepWorld: false);
        }
    }

    public int depth { get => mPanel.depth; set => mPanel.depth = value; }

    bool IsHorizontal => movement == Movement.Horizontal;
    /// <summary>The viewport's length along the scroll axis.</summary>
    float ViewLength => IsHorizontal ? viewSize.X : viewSize.Y;

    /// <summary>The widget that shows the list; null until the list is active. Another widget of the same size may replace it.</summary>
    public UITexture? targetTexture
    {
        get => picture?.targetTexture;
        set
        {
            if (picture is not null && value != null) picture.targetTexture = value;
        }
    }

    /// <summary>The viewport's rectangle in world space.</summary>
    public Rect ClipRange => picture?.ClipRange ?? default;

    /// <summary>Fades an active list out towards its edges, over these fractions of its height and width.</summary>
    public void OpenBorderTransparent(float top, float down, float left, float right) =>
        targetTexture.OrNull()?.InitBorderTransparent(top, down, left, right);

    protected override void OnCreated() => mPanel = Get<UIPanel>()!;

    void Initialize()
    {
        if (cellDefaultSize == Vector2.Zero && templateObj?.Get<UIWidget>() is { } widget) cellDefaultSize = new(widget.width, widget.height);
        if (!Running || UICamera.mainCamera is null || UIRoot.list.Count == 0) return;
        if (Layers.Find("UI") is >= 0 and var layer) GameObject.Layer = layer;
        refPanel = mPanel;
        picture = new(mPanel, viewSize, IsHorizontal, cameraOrthographicSize);
        initFrameCount = Time.Frame;
        cells.InvalidateLayout();
        EnableCamera();
    }

    protected override void OnEnabled()
    {
        scrollViewList.Add(this);
        EnableCamera();
    }

    protected override void OnDisabled()
    {
        scrollViewList.Remove(this);
        ForgetTouch();
    }

    /// <summary>Called once per frame, after the scripts' update.</summary>
    public static void UpdateAllScrollView()
    {
        bool isUpdating = updating.Count > 0;   // scripts may call this as well, also from the callbacks of a list
        if (isUpdating || scrollViewList.Count == 0) return;
        bool screenChanged = ScreenSizeDirty || seenScreen != (Screen.Width, Screen.Height);
        ScreenSizeDirty = false;
        seenScreen = (Screen.Width, Screen.Height);

        // A list's callbacks may create or destroy other lists, so iterate over a copy.
        updating.AddRange(scrollViewList);
        foreach (var list in updating)
        {
            if (list is not { Running: true }) continue;
            try
            {
                if (screenChanged) list.FitToScreen();
                list.Step();
            }
            catch (Exception e) { Log.Exception(e, list); }
        }
        updating.Clear();
    }

    void FitToScreen()
    {
        picture?.Refit();
        Refresh();
    }

    void Step()
    {
        if (picture is null) Initialize();
        if (picture is null) return;
        if (picture.Follow()) EnableCamera();
        DropLostGrip();
        LayOut();
        if (needDock) ReturnIntoRange();
        if (mShouldMove) StepMove();
        else if (IsDragged) MeasureSpeed();
        mLastScrolled = scrolled;
        if (dirty) Wrap();   // gives the cells near the viewport their items
        else if (goal >= 0) Settle();   // a script's move has ended
    }

    /// <inheritdoc cref="UIScrollViewContent.SetClipMoveCallBack"/>
    public void SetClipMoveCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mClipMoveCallBack, function);
    /// <inheritdoc cref="UIScrollViewContent.SetCellInvisibleCallBack"/>
    public void SetCellInvisibleCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mOnCellInvisible, function);
    /// <inheritdoc cref="UIScrollViewContent.SetMoveStopCallBack"/>
    public void SetMoveStopCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mMoveStopCallBack, function);
    /// <summary>
    /// Calls the function when a finger lets go, with the offset in units at which the viewport will stop; positive is up or right.
    /// </summary>
    public void SetOnReleaseCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mOnRelease, function);
    /// <summary>Calls the function without arguments in each frame of an animated move.</summary>
    public void SetOnScrollCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mOnScroll, function);

    protected override void OnDestroyed()
    {
        picture?.Release();
        LuaScriptMgr.Replace(ref onUPdateItem, null);
        LuaScriptMgr.Replace(ref mOnCellInvisible, null);
        LuaScriptMgr.Replace(ref mClipMoveCallBack, null);
        LuaScriptMgr.Replace(ref mMoveStopCallBack, null);
        LuaScriptMgr.Replace(ref mOnRelease, null);
        LuaScriptMgr.Replace(ref mOnScroll, null);
        cells.Clear();
    }
}
