using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

// What others already call. The whole classes follow.

public abstract partial class UITweener : ScriptBehaviour
{
    public delegate void OnFinishedCallBack(bool forward);
    public enum Style { Once, Loop, PingPong }

    public static UITweener? current;
    public OnFinishedCallBack? onfinishedCallBack;
    public voidDelegate? onfinishedDelegate;
    [Stored] public TweenType method = TweenType.None;
    [Stored] public Style style;
    [Stored] public Curve? animationCurve;
    [Stored] public bool ignoreTimeScale = true;
    [Stored] public float delay, duration = 1;
    [Stored] public int tweenGroup;
    public List<EventDelegate>? onFinished = [];
    public LuaFunction? onFinishedCallBack;

    public float amountPerDelta => 1;
    public float tweenFactor { get; set; }
    public AnimationOrTween.Direction direction => AnimationOrTween.Direction.Forward;
    public void Play() { }
    public void PlayForward() { }
    public void PlayReverse() { }
    public virtual void Play(bool forward) { }
    public void ResetToBeginning() { }
    public void Toggle() { }
    public void Sample(float factor, bool isFinished) { }
    protected virtual void OnUpdate(float factor, bool isFinished) { }
    public virtual void SetStartToCurrentValue() { }
    public virtual void SetEndToCurrentValue() { }
    public void SetOnFinished(EventDelegate listener) { }
    public void AddOnFinished(EventDelegate listener) { }
    public void RemoveOnFinished(EventDelegate listener) { }
    public static T? Begin<T>(GameObject? target, float duration) where T : UITweener => null;
    [HideFromLua] public static void UpdateTweener() { }
}

public partial class TweenAlpha : UITweener
{
    [Stored] public float from = 1, to = 1;
    public static TweenAlpha? Begin(GameObject? target, float duration, float alpha) => null;
}
public partial class TweenColor : UITweener
{
    [Stored] public Color from, to;
    public static TweenColor? Begin(GameObject? target, float duration, Color color) => null;
}
public partial class TweenPosition : UITweener
{
    [Stored] public Vector3 from, to;
    public static TweenPosition? Begin(GameObject? target, float duration, Vector3 pos) => null;
    public static TweenPosition? Begin(GameObject? target, float duration, Vector3 pos, bool worldSpace) => null;
}
public partial class TweenScale : UITweener
{
    [Stored] public Vector3 from, to;
    public static TweenScale? Begin(GameObject? target, float duration, Vector3 scale) => null;
}

public partial class HUDText : ScriptBehaviour
{
    public static void UpdateHudText() { }
}
public partial class UIBehaviourHelper : ScriptBehaviour;
public partial class UIScrollView : ScriptBehaviour
{
    public static readonly BetterList<UIScrollView> list = new();
    public UIPanel? panel => null;
    public bool isDragging => false;
    public void UpdatePosition() { }
    public void UpdateScrollbars(bool recalculateBounds) { }
}
public partial class SpringPanel : ScriptBehaviour;
public partial class UIDragScrollView : ScriptBehaviour;
public partial class SpringPosition : ScriptBehaviour
{
    public delegate void OnFinished();
    [Stored] public Vector3 target;
    [Stored] public float strength = 10;
    [Stored] public bool worldSpace, ignoreTimeScale, updateScrollView;
    public OnFinished? onFinished;
    public static SpringPosition Begin(GameObject target, Vector3 pos, float strength) => target.GetOrAdd<SpringPosition>();
}
public partial class UIGrid : UIWidgetContainer
{
    public bool repositionNow { set { } }
}
public partial class UITable : UIWidgetContainer
{
    public bool repositionNow { set { } }
}
public partial class UIToggle : UIWidgetContainer;
public partial class UIPopupList : UIWidgetContainer
{
    /// <summary>The open list, or the one whose callbacks are running.</summary>
    public static UIPopupList? current;
    public static bool isOpen => false;
    /// <summary>What the player has opened the list with.</summary>
    public GameObject? source;
    public string? value { get; set; }
}
public partial class UIKeyNavigation : ScriptBehaviour;
public partial class UIButtonKeys : UIKeyNavigation;
public partial class UICenterOnChild : ScriptBehaviour;
public partial class UITextList : ScriptBehaviour;
public partial class UITooltip : ScriptBehaviour;
public partial class UIAnchor : ScriptBehaviour;
public partial class UIStretch : ScriptBehaviour;
public partial class UIOrthoCamera : ScriptBehaviour;
