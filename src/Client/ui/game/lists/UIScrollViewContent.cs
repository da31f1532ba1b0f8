using Client.Script;
using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>
/// A virtualised list in a scroll view. Only the cells near the viewport have an item, an instance of the template, which a script fills
/// whenever it is assigned to another cell. Cell 0 is the first. The list itself uses <see cref="UIScrollView.onPressCallback"/> and
/// <see cref="UIScrollView.onStoppedMoving"/>, so a script leaves those alone.
/// </summary>
/// <remarks>Scroll offsets are measured from the start of the first cell: downwards, or to the right.</remarks>
[Requires<UIScrollView>, Requires<SpringPanel>]
public sealed partial class UIScrollViewContent : ScriptBehaviour
{
    /// <summary>Scripts may set it; it has no effect.</summary>
    public float speed = 300;
    /// <summary>Set <see cref="autoDock"/> instead, which also takes the momentum off a release.</summary>
    public bool mAutoDock;
    /// <summary>When false, items are never recycled.</summary>
    public bool isGiveBack = true;
    /// <summary>Callbacks also get the item's creation index.</summary>
    public bool useCreateIndex;

    readonly List<kvPaire> Dic = [];
    GameObject templateObj = null!;
    UIScrollView mScrollView = null!;
    UIPanel mPanel = null!;
    SpringPanel springPanel = null!;
    SpringPanel.OnFinished notifyStopped = null!;
    LuaFunction? onUPdateItem, mOnCellInvisible, mClipMoveCallBack, mMoveStopCallBack;

    /// <summary>
    /// A list whose middle is at the parent's origin, one depth above the parent's panel. Null when the parent is missing or inactive, or
    /// without a template.
    /// </summary>
    /// <param name="v_size">The size of the visible part, in units.</param>
    /// <param name="c_size">The size of a cell, until <see cref="SetCellHeight"/> or <see cref="SetCellWidth"/> gives it another.</param>
    /// <param name="c_num">The number of cells.</param>
    /// <param name="s_type">0 horizontal, 1 vertical.</param>
    /// <param name="templateObj">A row. It is moved into the list and hidden.</param>
    /// <param name="updateFunc">
    /// Fills an item: called with its object, the cell's index and the components that "dic" names. The item may come from another cell: give
    /// a slider or check box its function first and then its value, or that cell's function hears the value. Give a toggle with a group its value
    /// with <see cref="UIToggle.Set"/>.
    /// </param>
    /// <param name="dic">Objects of the row and their components, for the script's functions: "name|type:name|type".</param>
    /// <param name="isCycle">Accepted for older scripts; it has no effect.</param>
    /// <param name="useCIndex">
    /// Gives the functions the item's own number before the cell's index. Items are reused, so that is not the cell's.
    /// </param>
    public static UIScrollViewContent? CreateScrollView(GameObject? parent, Vector2 v_size, Vector2 c_size, int c_num, UIScrollView.Movement s_type,
        GameObject? templateObj, LuaFunction? updateFunc, string? dic, bool isCycle, bool useCIndex)
    {
        if (parent == null || !parent.ActiveInHierarchy) return Fail("parent is null or parent.active = false, while create ScrollView");
        if (templateObj == null) return Fail("err while create ScrollView");
        if (PentoTools.AddChildComp("UIScrollView", parent) is not UIScrollView { panel: { } panel } view) return Fail("err while create ScrollView");

        view.movement = s_type;
        view.dragEffect = UIScrollView.DragEffect.MomentumAndSpring;
        // Cells that are measured later begin with a size near 0.
        float cellLength = s_type == UIScrollView.Movement.Horizontal ? c_size.X : c_size.Y;
        view.scrollWheelFactor = Math.Max(view.scrollWheelFactor, cellLength / UIScrollView.UnitsPerNotch);
        panel.clipping = UIDrawCall.Clipping.SoftClip;
        panel.clipSoftness = Vector2.Zero;
        panel.SetRect(0, 0, v_size.X, v_size.Y);
        panel.Transform.LocalPosition = Vector3.Zero;
        if (parent.GetInParents<UIPanel>() is { } window) panel.depth = window.depth + 1;

        var list = view.GameObject.Add<UIScrollViewContent>();
        list.cellDefaultSize = c_size;
        list.onUPdateItem = updateFunc;
        list.useCreateIndex = useCIndex;
        list.Dic.AddRange(kvPaire.Read(dic));
        list.TakeTemplate(templateObj);
        list.ResetCellNum(c_num);
        return list;

        UIScrollViewContent? Fail(string message)
        {
            JLog.LogWarning(message);
            updateFunc?.Dispose();
            return null;
        }
    }

    void TakeTemplate(GameObject template)
    {
        templateObj = template;
        template.Active = false;
        template.Name = "Template";
        template.Transform.SetParent(Transform, keepWorld: false);
    }

    protected override void OnCreated()
    {
        mScrollView = Get<UIScrollView>()!;
        mPanel = Get<UIPanel>()!;
        springPanel = Get<SpringPanel>()!;
        springPanel.Enabled = false;
        notifyStopped = NotifyStopped;

        mPanel.alwaysOnScreen = true;
        mPanel.ClipMoved += OnClipMove;
        mScrollView.restrictWithinPanel = true;
        mScrollView.momentumAmount = 90;
        mScrollView.onPressCallback = OnPress;
        mScrollView.onStoppedMoving = NotifyStopped;
        mScrollView.simpleBounds = GetListBounds;
    }

    /// <summary>A window can be seen before its first update.</summary>
    protected override void OnStart() => OnUpdate();

    protected override void OnUpdate()
    {
        FollowGoal();
        if (springPanel is { Enabled: true, strength: Jump }) EndJump();
        if (dirty) Wrap();   // gives items to the cells that are in view now
    }

    /// <summary>The rows that a glide has just reached are being filled.</summary>
    bool fillsGlide;

    void OnClipMove(UIPanel panel)
    {
        dirty = true;
        if (fillsGlide || springPanel is not { Enabled: true, strength: Glide }) return;
        // A glide moves on after this list's update, and by more than the items beyond the edges would cover.
        fillsGlide = true;   // the callbacks may move the list again
        OnUpdate();
        fillsGlide = false;
    }

    bool IsHorizontal => mScrollView.movement == UIScrollView.Movement.Horizontal;
    /// <summary>The viewport's length along the scroll axis.</summary>
    float ViewLength => IsHorizontal ? mPanel.width : mPanel.height;
    /// <summary>The scroll offset.</summary>
    float Scrolled => IsHorizontal ? mPanel.finalClipRegion.X : -mPanel.finalClipRegion.Y;
    VisibleRange Viewport => new(Scrolled, Scrolled + ViewLength);

    /// <summary>After a release, snaps the nearest cell to the start of the viewport.</summary>
    public bool autoDock
    {
        get => mAutoDock;
        set
        {
            mScrollView.dragEffect = value ? UIScrollView.DragEffect.None : UIScrollView.DragEffect.MomentumAndSpring;
            mAutoDock = value;
        }
    }

    public Transform cacheTrans => Transform;

    /// <summary>Calls the function without arguments in each frame in which items may have moved to other cells.</summary>
    public void SetClipMoveCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mClipMoveCallBack, function);
    /// <summary>Calls the function when a cell no longer has its item, with the same arguments as the function that fills items.</summary>
    public void SetCellInvisibleCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mOnCellInvisible, function);
    /// <summary>Calls the function without arguments when the list has come to rest.</summary>
    public void SetMoveStopCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mMoveStopCallBack, function);

    protected override void OnDestroyed()
    {
        mPanel.ClipMoved -= OnClipMove;
        springPanel.onFinished = null;
        LuaScriptMgr.Replace(ref onUPdateItem, null);
        LuaScriptMgr.Replace(ref mOnCellInvisible, null);
        LuaScriptMgr.Replace(ref mClipMoveCallBack, null);
        LuaScriptMgr.Replace(ref mMoveStopCallBack, null);
        cells.Clear();
    }
}
