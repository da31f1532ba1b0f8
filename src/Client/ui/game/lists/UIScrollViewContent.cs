using Client.Script;
using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>
/// A list of any length in a scroll view. Only the cells near its window have an item, a copy of the template; a script
/// fills the item whenever it comes to another cell.
/// </summary>
/// <remarks>Along its axis the list counts forwards from the beginning of its first cell: downwards, or to the right.</remarks>
[Requires<UIScrollView>, Requires<SpringPanel>]
public sealed partial class UIScrollViewContent : ScriptBehaviour
{
    /// <summary>For scripts to set; the list moves at its own speed.</summary>
    public float speed = 300;
    /// <summary>After a release the nearest cell moves to the beginning of the window.</summary>
    public bool mAutoDock;
    /// <summary>Off, each item stays with its cell for good.</summary>
    public bool isGiveBack = true;
    /// <summary>Scripts are also told the number of the item.</summary>
    public bool useCreateIndex;

    readonly List<kvPaire> Dic = [];
    GameObject templateObj = null!;
    UIScrollView mScrollView = null!;
    UIPanel mPanel = null!;
    SpringPanel springPanel = null!;
    SpringPanel.OnFinished tellStopped = null!;
    LuaFunction? onUPdateItem, mOnCellInvisible, mClipMoveCallBack, mMoveStopCallBack;

    /// <param name="dic">What scripts are handed of each item: "name|type:name|type".</param>
    /// <param name="isCycle">For older scripts; it changes nothing.</param>
    public static UIScrollViewContent? CreateScrollView(GameObject? parent, Vector2 v_size, Vector2 c_size, int c_num, UIScrollView.Movement s_type,
        GameObject? templateObj, LuaFunction? updateFunc, string? dic, bool isCycle, bool useCIndex)
    {
        if (parent == null || !parent.ActiveInHierarchy) return Fail("parent is null or parent.active = false, while create ScrollView");
        if (templateObj == null) return Fail("err while create ScrollView");
        if (PentoTools.AddChildComp("UIScrollView", parent) is not UIScrollView { panel: { } panel } view) return Fail("err while create ScrollView");

        view.movement = s_type;
        view.dragEffect = UIScrollView.DragEffect.MomentumAndSpring;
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
            JLog.Log(message);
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
        tellStopped = TellStopped;

        mPanel.alwaysOnScreen = true;
        mPanel.onClipMove += OnClipMove;
        mScrollView.restrictWithinPanel = true;
        mScrollView.momentumAmount = 90;
        mScrollView.onPressCallback = OnPress;
        mScrollView.onStoppedMoving = TellStopped;
        mScrollView.simpleBounds = WholeList;
    }

    protected override void OnUpdate() { if (dirty) Wrap(); }

    void OnClipMove(UIPanel panel) => dirty = true;

    bool IsHorizontal => mScrollView.movement == UIScrollView.Movement.Horizontal;
    /// <summary>The length of the window.</summary>
    float ViewLength => IsHorizontal ? mPanel.width : mPanel.height;
    /// <summary>The place of the list at which the window begins.</summary>
    float Scrolled => IsHorizontal ? mPanel.finalClipRegion.X : -mPanel.finalClipRegion.Y;
    CellWindow Window => new(Scrolled, Scrolled + ViewLength);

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

    /// <summary>Called when cells may have come to other places.</summary>
    public void SetClipMoveCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mClipMoveCallBack, function);
    /// <summary>Called with the item that a cell gives back.</summary>
    public void SetCellInvisibleCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mOnCellInvisible, function);
    public void SetMoveStopCallBack(LuaFunction? function) => LuaScriptMgr.Replace(ref mMoveStopCallBack, function);

    protected override void OnDestroyed()
    {
        mPanel.onClipMove -= OnClipMove;
        springPanel.onFinished = null;
        LuaScriptMgr.Replace(ref onUPdateItem, null);
        LuaScriptMgr.Replace(ref mOnCellInvisible, null);
        LuaScriptMgr.Replace(ref mClipMoveCallBack, null);
        LuaScriptMgr.Replace(ref mMoveStopCallBack, null);
        cells.Clear();
    }
}
