using Client.Script;
using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>
/// A list whose cells stand far beside the screen. A camera films the part that the player shall see, and a texture widget
/// shows the film where the list belongs. While nothing changes nothing is drawn: a long list costs one quad.
/// </summary>
/// <remarks>
/// Scrolling moves the window, with its camera, over content that stays. Along its axis the list counts forwards from the
/// beginning of its first cell: downwards, or to the right.
/// </remarks>
[Requires<UIPanel>]
public sealed partial class UIScrollViewSystem : ScriptBehaviour, IDragSystem
{
    public enum Movement { Horizontal, Vertical }
    public enum CheckType { ByVisible, ByPage }
    public enum MovemenType { Elastic, Clamped }

    /// <summary>The enabled ones.</summary>
    static readonly List<UIScrollViewSystem> scrollViewList = [], updating = [];
    /// <summary>Everything is filmed anew.</summary>
    internal static bool ScreenSizeDirty;
    static (int, int) seenScreen;

    readonly List<kvPaire> Dic = [];
    GameObject? mTemplateObj;
    UIPanel mPanel = null!;
    Vector2 viewSize;
    LuaFunction? onUPdateItem, mOnCellInvisible, mClipMoveCallBack, mMoveStopCallBack, mOnRelease, mOnScroll;

    public Movement movement { get; set; } = Movement.Vertical;
    public Vector2 cellDefaultSize { get; set; }
    /// <summary>Whether a finger may pull the content away from its ends.</summary>
    public MovemenType movementType { get; set; }

    // For scripts to set; the list does not read them.
    public float maxScrollTime { get; set; } = 2;
    public float minScrollTime { get; set; } = 0.3f;
    public float maxMoveDistance { get; set; } = 10000;

    /// <param name="dic">What scripts are handed of each item: "name|type:name|type".</param>
    /// <param name="cameraOrthographicSize">That of the camera which draws the screen's UI.</param>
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

    /// <summary>More components of each item that scripts are handed.</summary>
    public void SetDictionary(string? dic) => Dic.AddRange(kvPaire.Read(dic));

    /// <summary>What the items are copied from. An object without a widget is not taken.</summary>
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
    /// <summary>The length of the window.</summary>
    float ViewLength => IsHorizontal ? viewSize.X : viewSize.Y;

    protected override void OnCreated()
    {
        mPanel = Get<UIPanel>()!;
        TakeSlot();
    }

    protected override void OnEnabled()
    {
        scrollViewList.Add(this);
        WakeCamera();
    }

    protected override void OnDisabled()
    {
        scrollViewList.Remove(this);
        ForgetTouch();
    }

    /// <summary>Once in each frame, when the scripts have had their turn.</summary>
    public static void UpdateAllScrollView()
    {
        bool isUnderWay = updating.Count > 0;   // scripts may call this as well, also from the callbacks of a list
        if (isUnderWay || scrollViewList.Count == 0) return;
        bool filmAnew = ScreenSizeDirty || seenScreen != (Screen.Width, Screen.Height);
        ScreenSizeDirty = false;
        seenScreen = (Screen.Width, Screen.Height);

        // Scripts open and close lists from the callbacks of others.
        updating.AddRange(scrollViewList);
        foreach (var list in updating)
        {
            if (list is not { Running: true }) continue;
            try
            {
                if (filmAnew) list.AdaptToScreen();
                list.Step();
            }
            catch (Exception e) { Log.Exception(e, list); }
        }
        updating.Clear();
    }

    void Step()
    {
        if (!mBInit && !Initialize()) return;
        FollowOnScreen();
        DropLostGrip();
        LayOut();
        if (needDock) ReturnIntoRange();
        if (mShouldMove) StepMove();
        else if (mDragging) MeasureSpeed();
        mLastScrolled = scrolled;
        if (dirty) Wrap();
    }

    /// <summary>Called when cells may have come to other places.</summary>
    public void SetClipMoveCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mClipMoveCallBack, function);
    /// <summary>Called with the item that a cell gives back.</summary>
    public void SetCellInvisibleCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mOnCellInvisible, function);
    public void SetMoveStopCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mMoveStopCallBack, function);
    /// <summary>Called with the place at which the window will come to rest, upwards or to the right.</summary>
    public void SetOnReleaseCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mOnRelease, function);
    /// <summary>Called while the list moves by itself.</summary>
    public void SetOnScrollCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mOnScroll, function);

    protected override void OnDestroyed()
    {
        ReturnSlot();
        ReleaseFilm();
        LuaScriptMgr.Replace(ref onUPdateItem, null);
        LuaScriptMgr.Replace(ref mOnCellInvisible, null);
        LuaScriptMgr.Replace(ref mClipMoveCallBack, null);
        LuaScriptMgr.Replace(ref mMoveStopCallBack, null);
        LuaScriptMgr.Replace(ref mOnRelease, null);
        LuaScriptMgr.Replace(ref mOnScroll, null);
        cells.Clear();
    }
}
