using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The base of widgets and panels: a rectangle that knows the rect above it, passes its alpha and every change down to the
/// rects below, and may be anchored to other objects.
/// </summary>
/// <remarks>
/// A class that overrides one of the engine's calls (<c>OnCreated</c>, <c>OnEnabled</c>, <c>OnStart</c>, <c>OnDisabled</c>,
/// <c>OnDestroyed</c>) calls the base first.
/// </remarks>
public abstract partial class UIRect : ScriptBehaviour
{
    internal readonly List<UIRect> mChildren = [];
    /// <summary>The rect that has this one among its children, and the place there.</summary>
    UIRect? mFamily;
    int mChildIndex;
    Transform? mTrans;
    UIRoot? mRoot;
    UIRect? mParent;
    bool mRootSet;
    /// <summary>Whether the parent has been looked for since the object last moved in the hierarchy.</summary>
    bool mParentFound;
    /// <summary>A widget fills its geometry anew.</summary>
    internal bool mChanged;
    internal bool mStarted;
    internal bool hasBeenDestroyed;
    /// <summary>Between enable and disable; panels pass others by.</summary>
    internal bool WidgetActived;
    protected float _finalAlpha = 1;
    internal string? transformPath;

    public voidDelegate? OnDestroyCallback;

    public GameObject cachedGameObject => GameObject;
    public Transform cachedTransform => mTrans ??= Transform;

    /// <summary>The nearest rect above.</summary>
    public UIRect? parent
    {
        get
        {
            if (mParentFound) return mParent.OrNull();
            mParentFound = true;
            return mParent = cachedTransform.Parent?.GameObject.GetInParents<UIRect>();
        }
    }

    public UIRoot? root
    {
        get
        {
            if (mRootSet) return mRoot.OrNull();
            mRootSet = true;
            return mRoot = parent is { } above ? above.root : cachedGameObject.GetInParents<UIRoot>();
        }
    }

    /// <summary>The rect's own alpha.</summary>
    public abstract float alpha { get; set; }
    /// <summary>With the alphas of everything above, as it was last worked out.</summary>
    public virtual float finalAlpha { get => _finalAlpha; set => _finalAlpha = value; }
    internal abstract float CalculateFinalAlpha(int frame);
    /// <summary>The alpha has changed here or above, and nothing else.</summary>
    internal virtual void ReChangeAlpha(int frame) { }

    /// <summary>Lower left, upper left, upper right, lower right. A widget writes into the same array each time.</summary>
    public abstract Vector3[] localCorners { get; }
    public virtual Vector3[] worldCorners
    {
        get
        {
            var place = cachedTransform.LocalToWorld;
            var corners = localCorners;
            foreach (ref var corner in corners.AsSpan()) corner = Vector3.Transform(corner, place);
            return corners;
        }
    }

    public abstract void SetRect(float x, float y, float width, float height);

    /// <summary>A clip has changed a colour, a size or the like.</summary>
    public override void FieldsChanged()
    {
        base.FieldsChanged();
        Invalidate(true);
    }

    public virtual void Invalidate(bool includeChildren)
    {
        mChanged = true;
        if (includeChildren) InvalidateChildren();
    }

    protected void InvalidateChildren()
    {
        for (int i = 0; i < mChildren.Count; i++) mChildren[i].Invalidate(true);
    }

    /// <summary>Adds a child rect; each has one parent.</summary>
    public void AddChild(UIRect child)
    {
        if (child.mFamily is not null || ReferenceEquals(child, this)) return;
        // Two that are above each other would never come to the end of a change. They may have changed places unnoticed.
        for (var above = this; above is not null; above = above.mFamily)
        {
            if (!ReferenceEquals(above.mFamily, child)) continue;
            above.FindFamily();
            if (ReferenceEquals(above.mFamily, child)) return;
        }
        (child.mFamily, child.mChildIndex) = (this, mChildren.Count);
        mChildren.Add(child);
    }

    /// <summary>The last child takes the place of the one that leaves: nobody asks for their order.</summary>
    void LeaveFamily()
    {
        if (mFamily is not { } family) return;
        mFamily = null;
        // One that ended before its children has let go of them already.
        if (family.mChildren is not [.., var last]) return;
        family.mChildren.RemoveAt(family.mChildren.Count - 1);
        if (ReferenceEquals(last, this)) return;
        family.mChildren[mChildIndex] = last;
        last.mChildIndex = mChildIndex;
    }

    /// <summary>Looks for the rect above and joins its children.</summary>
    protected void FindFamily()
    {
        mRootSet = mParentFound = false;
        if (ReferenceEquals(parent, mFamily)) return;
        LeaveFamily();
        parent?.AddChild(this);
    }

    /// <summary>Names the object and all above it, for the log.</summary>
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

    /// <summary>Finds its place in the hierarchy: at the start, and whenever it is enabled again.</summary>
    protected virtual void OnInit()
    {
        FindFamily();
        mChanged = true;
        AnchorToParent();
    }

    /// <summary>The panel's call in its walk over the widgets; the engine does not make it.</summary>
    protected new virtual void OnUpdate() { }

    protected override void OnDisabled()
    {
        WidgetActived = false;
        LeaveFamily();
        mParentFound = mRootSet = false;
    }

    protected override void OnDestroyed()
    {
        hasBeenDestroyed = true;
        ClearAnchor();
        mChildren.Clear();
        Listeners.Tell(OnDestroyCallback, this, static (listener, _) => listener());
        OnDestroyCallback = null;
    }

    /// <summary>For whoever has moved the object to another place of the hierarchy.</summary>
    public virtual void ParentHasChanged()
    {
        var before = mParent;
        mRootSet = mParentFound = false;
        if (mStarted && WidgetActived) FindFamily();
        if (!ReferenceEquals(parent, before)) mAnchorsCached = false;
    }
}
