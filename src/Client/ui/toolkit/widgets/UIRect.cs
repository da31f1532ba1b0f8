using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The base of widgets and panels: a rectangle that knows the rect above it, multiplies that one's alpha into its own, and
/// may be anchored to other objects.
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
    float _finalAlpha = 1;
    /// <summary>The <see cref="AlphaVersion"/> for which <see cref="_finalAlpha"/> was computed.</summary>
    int mAlphaVersion = -1;
    internal string? transformPath;

    public voidDelegate? OnDestroyCallback;

    public GameObject cachedGameObject => GameObject;
    public Transform cachedTransform => mTrans ??= Transform;

    /// <summary>The nearest rect above.</summary>
    public UIRect? parent
    {
        get
        {
            bool wasDestroyed = mParent is { hasBeenDestroyed: true };
            if (mParentFound && !wasDestroyed) return mParent.OrNull();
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
    /// <summary>Fainter alphas count as 0.</summary>
    internal const float FaintestAlpha = 0.001f;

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
        return _finalAlpha = IsInFront && product > FaintestAlpha ? product : 0;
    }

    float CalculateCumulativeAlpha() => parent is { } above ? above.CalculateFinalAlpha() * alpha : alpha;

    /// <summary>False hides the rect and all below it: it is anchored to a point behind the camera.</summary>
    private protected bool IsInFront
    {
        get;
        set
        {
            if (field != value) InvalidateAlphas();
            field = value;
        }
    } = true;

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
        InvalidateAlphas();
        if (!includeChildren) return;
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

    void ForgetParent()
    {
        mRootSet = mParentFound = false;
        InvalidateAlphas();
    }

    /// <summary>Looks for the rect above and joins its children.</summary>
    protected void FindFamily()
    {
        ForgetParent();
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
        ForgetParent();
    }

    protected override void OnDestroyed()
    {
        hasBeenDestroyed = true;
        InvalidateAlphas();
        ClearAnchor();
        mChildren.Clear();
        Listeners.Tell(OnDestroyCallback, this, static (listener, _) => listener());
        OnDestroyCallback = null;
    }

    /// <summary>For whoever has moved the object to another place of the hierarchy.</summary>
    public virtual void ParentHasChanged()
    {
        var before = mParent;
        ForgetParent();
        if (mStarted && WidgetActived) FindFamily();
        if (!ReferenceEquals(parent, before)) mAnchorsCached = false;
    }
}
