using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>The base of widgets and panels: a rectangle that inherits its parent rect's alpha and may be anchored to other objects.</summary>
/// <remarks>
/// A class that overrides an engine callback (<c>OnCreated</c>, <c>OnEnabled</c>, <c>OnStart</c>, <c>OnDisabled</c>, <c>OnDestroyed</c>)
/// calls the base method first.
/// </remarks>
public abstract partial class UIRect : ScriptBehaviour
{
    internal readonly List<UIRect> mChildren = [];
    /// <summary>The rect whose child list contains this one, and the index in that list.</summary>
    UIRect? mLinkedParent;
    int mChildIndex;
    Transform? mTrans;
    UIRoot? mRoot;
    UIRect? mParent;
    bool mRootSet;
    /// <summary>Whether the parent has been looked up since the object was last reparented.</summary>
    bool mParentFound;
    /// <summary>A widget must rebuild its geometry.</summary>
    internal bool mChanged;
    internal bool mStarted;
    internal bool hasBeenDestroyed;
    /// <summary>True while enabled; panels skip disabled widgets.</summary>
    internal bool WidgetActived;
    float _finalAlpha = 1;
    /// <summary>The <see cref="AlphaVersion"/> for which <see cref="_finalAlpha"/> was computed.</summary>
    int mAlphaVersion = -1;
    internal string? transformPath;

    /// <summary>Called when the object is destroyed.</summary>
    public voidDelegate? OnDestroyCallback;

    public GameObject cachedGameObject => GameObject;
    public Transform cachedTransform => mTrans ??= Transform;

    /// <summary>The nearest rect among the parents.</summary>
    public UIRect? parent
    {
        get
        {
            // A disabled rect is not told of a move: its object may have been hidden meanwhile.
            bool isCurrent = mParentFound && WidgetActived && mParent is not { hasBeenDestroyed: true };
            if (isCurrent) return mParent.OrNull();
            mParentFound = true;
            return mParent = cachedTransform.Parent?.GameObject.GetInParents<UIRect>();
        }
    }

    public UIRoot? root
    {
        get
        {
            if (mRootSet && WidgetActived) return mRoot.OrNull();
            mRootSet = true;
            return mRoot = parent is { } above ? above.root : cachedGameObject.GetInParents<UIRoot>();
        }
    }

    /// <summary>The rect's own alpha.</summary>
    public abstract float alpha { get; set; }
    /// <summary>Lower alphas count as 0.</summary>
    internal const float MinVisibleAlpha = 0.001f;

    /// <summary>
    /// Counts the changes of all alphas and parent links. Nothing is pushed to children: a rect whose cached final alpha is
    /// older asks its parent again, so a fade also passes through panels and disabled widgets.
    /// </summary>
    internal static int AlphaVersion { get; private set; }

    private protected static void InvalidateAlphas() => AlphaVersion++;

    /// <summary>Multiplied by the alphas of all rects above. A written value lasts until any alpha changes.</summary>
    public virtual float finalAlpha
    {
        get => CalculateFinalAlpha();
        set
        {
            _finalAlpha = value;
            mAlphaVersion = AlphaVersion;
        }
    }

    internal float CalculateFinalAlpha()
    {
        if (mAlphaVersion == AlphaVersion) return _finalAlpha;
        mAlphaVersion = AlphaVersion;   // first: outdated parent links may form a cycle
        float product = CalculateCumulativeAlpha();
        return _finalAlpha = IsInFront && !waitsForOthers && product > MinVisibleAlpha ? product : 0;
    }

    float CalculateCumulativeAlpha() => parent is { } above ? above.CalculateFinalAlpha() * alpha : alpha;

    /// <summary>False hides the rect and its descendants: it is anchored to a point behind the camera.</summary>
    private protected bool IsInFront
    {
        get;
        set
        {
            if (field != value) InvalidateAlphas();
            field = value;
        }
    } = true;

    /// <summary>
    /// Hides the rect and its descendants until the widgets that have appeared with it are loaded, or until its colour or alpha is written.
    /// </summary>
    internal bool waitsForOthers
    {
        get;
        set
        {
            if (field != value) InvalidateAlphas();
            field = value;
        }
    }

    /// <summary>Lower left, upper left, upper right, lower right. A widget reuses the same array for each call.</summary>
    public abstract Vector3[] localCorners { get; }
    /// <summary>The <see cref="localCorners"/> in the world.</summary>
    public virtual Vector3[] worldCorners
    {
        get
        {
            var place = cachedTransform.LocalToWorld;
            var corners = localCorners;   // a widget's only array, so local corners that a caller has kept change too
            foreach (ref var corner in corners.AsSpan()) corner = Vector3.Transform(corner, place);
            return corners;
        }
    }

    /// <summary>Places and resizes it, in whole units.</summary>
    /// <param name="x">The left side, in the parent's space.</param>
    /// <param name="y">The lower side.</param>
    public abstract void SetRect(float x, float y, float width, float height);

    /// <summary>Called when an animation clip has written a field such as the colour or size.</summary>
    public override void FieldsChanged()
    {
        base.FieldsChanged();
        Invalidate(true);
    }

    /// <summary>Has the geometry built again. The rect's own settings do that themselves.</summary>
    public virtual void Invalidate(bool includeChildren)
    {
        mChanged = true;
        InvalidateAlphas();
        if (!includeChildren) return;
        for (int i = 0; i < mChildren.Count; i++) mChildren[i].Invalidate(true);
    }

    /// <summary>
    /// Rects find their parent by themselves: to move one, give its Transform another parent and call <see cref="ParentHasChanged"/>.
    /// </summary>
    public void AddChild(UIRect child)
    {
        if (child.mLinkedParent is not null || ReferenceEquals(child, this)) return;
        // Avoid a cycle, which would make Invalidate recurse for ever: two rects may have swapped roles in the hierarchy unnoticed.
        for (var above = this; above is not null; above = above.mLinkedParent)
        {
            if (!ReferenceEquals(above.mLinkedParent, child)) continue;
            above.LinkToParent();
            if (ReferenceEquals(above.mLinkedParent, child)) return;
        }
        child.mLinkedParent = this;
        child.mChildIndex = mChildren.Count;
        mChildren.Add(child);
    }

    /// <summary>Swaps with the last child to remove this one in constant time; their order does not matter.</summary>
    void UnlinkFromParent()
    {
        if (mLinkedParent is not { } linked) return;
        mLinkedParent = null;
        // A parent that was destroyed first has already cleared its list.
        if (linked.mChildren is not [.., var last]) return;
        linked.mChildren.RemoveAt(linked.mChildren.Count - 1);
        if (ReferenceEquals(last, this)) return;
        linked.mChildren[mChildIndex] = last;
        last.mChildIndex = mChildIndex;
    }

    void ForgetParent()
    {
        mRootSet = mParentFound = false;
        InvalidateAlphas();
    }

    /// <summary>Looks up the parent rect and joins its child list.</summary>
    protected void LinkToParent()
    {
        ForgetParent();
        if (ReferenceEquals(parent, mLinkedParent)) return;
        UnlinkFromParent();
        parent?.AddChild(this);
    }

    /// <summary>Builds the path from the object up to the root, and optionally logs it.</summary>
    internal void PrintTransformPath(bool allPrint)
    {
        transformPath = "";
        for (var at = cachedTransform; at is not null; at = at.Parent)
            transformPath = transformPath.Length == 0 ? at.Name : $"{transformPath}->{at.Name}";
        if (allPrint) Core.JLog.Log("{0}", transformPath);
    }

    protected override void OnEnabled()
    {
        WidgetActived = true;
        AllowAnchoring();
        if (mStarted) OnInit();
    }

    protected override void OnStart()
    {
        mStarted = true;
        OnInit();
    }

    /// <summary>Links the rect into the hierarchy, at the start and whenever it is enabled again.</summary>
    protected virtual void OnInit()
    {
        LinkToParent();
        mChanged = true;
        AnchorToParent();
    }

    /// <summary>Called by the panel's widget loop, not by the engine.</summary>
    protected new virtual void OnUpdate() { }

    protected override void OnDisabled()
    {
        WidgetActived = false;
        UnlinkFromParent();
        ForgetParent();
    }

    protected override void OnDestroyed()
    {
        hasBeenDestroyed = true;
        InvalidateAlphas();
        ClearAnchor();
        mChildren.Clear();
        Listeners.Notify(OnDestroyCallback, this, static (listener, _) => listener());
        OnDestroyCallback = null;
    }

    /// <summary>
    /// Call it after giving the object another parent, so that its new panel draws it. For its children too, such as a button's text, use
    /// <c>widget.GameObject:Broadcast("ParentHasChanged")</c>.
    /// </summary>
    public virtual void ParentHasChanged()
    {
        var before = mParent;
        ForgetParent();
        if (mStarted && WidgetActived) LinkToParent();
        if (!ReferenceEquals(parent, before)) mAnchorsCached = false;
    }
}
