using System.Numerics;

namespace EbonEngine;

partial class Transform
{
    /// <summary>Hierarchies are traversed recursively, so their depth is limited to prevent a stack overflow.</summary>
    const int MaxDepth = 1000;

    readonly OrderedList<Transform> children = new();
    /// <summary>The children again as an unordered intrusive list, which is faster to traverse when marking them stale.</summary>
    Transform? firstLinked, nextLinked, previousLinked;
    /// <summary>The last position hint from the sibling list.</summary>
    int siblingHint;

    /// <summary>Null at the top of the scene. <see cref="SetParent"/> changes it.</summary>
    public Transform? Parent { get; private set; }
    public ChildList Children => new(children);
    public Transform Root
    {
        get
        {
            var root = this;
            while (root.Parent is { } above) root = above;
            return root;
        }
    }

    /// <summary>Null for a template's root, which is in no scene.</summary>
    OrderedList<Transform>? Siblings => Parent?.children ?? (GameObject.IsTemplate ? null : Engine.Current.RootList);

    /// <summary>The index among the parent's children, or among the scene's roots.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this, siblingHint) ?? 0;
        set
        {
            if (Siblings is not { } siblings) return;
            siblings.RemoveAt(siblings.IndexOf(this, siblingHint));
            siblingHint = siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
        }
    }

    /// <param name="keepWorld">
    /// Keeps the world position, rotation and scale, as it does by default; otherwise keeps the local ones.
    /// </param>
    /// <param name="parent">Null puts the object at the top of the scene. One below the object itself is an error.</param>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        parent = parent.OrNull();
        if (ReferenceEquals(parent, Parent)) return;
        if (parent?.IsChildOf(this) == true) throw new ArgumentException($"{Name} cannot be placed below itself.");
        ThrowIfTooDeep(parent);

        // Its own place, even while it is lent another's: see Lender.
        var (position, rotation) = keepWorld ? (OwnPosition, OwnRotation) : default;
        var scale = keepWorld ? localScale * ScaleBelow(Parent, localRotation, rotation) : default;
        Exit();
        if (keepWorld)
        {
            localPosition = parent?.ToLocalPoint(position) ?? position;
            localRotation = parent is null ? rotation : Quaternion.Conjugate(parent.Rotation) * rotation;
            var unit = ScaleBelow(parent, localRotation, rotation);
            float flat = unit.Length() * 1e-6f;
            localScale = new(Divide(scale.X, unit.X, localScale.X), Divide(scale.Y, unit.Y, localScale.Y), Divide(scale.Z, unit.Z, localScale.Z));

            // Below a parent that is flat along an axis, it keeps its own scale there.
            float Divide(float scale, float unit, float own) => MathF.Abs(unit) <= flat ? own : scale / unit;
        }
        AttachTo(parent);
    }

    /// <summary>The lengths that a parent gives to the axes of a child with scale 1, negative for those that it mirrors.</summary>
    /// <param name="rotation">The child's, in the world.</param>
    static Vector3 ScaleBelow(Transform? parent, Quaternion localRotation, Quaternion rotation)
    {
        return parent is null ? Vector3.One : new(Along(Vector3.UnitX), Along(Vector3.UnitY), Along(Vector3.UnitZ));

        float Along(Vector3 axis)
        {
            var world = parent.ToWorldVector(Vector3.Transform(axis, localRotation));
            return Vector3.Dot(world, Vector3.Transform(axis, rotation)) < 0 ? -world.Length() : world.Length();
        }
    }

    /// <summary>True for the transform itself as well.</summary>
    public bool IsChildOf(Transform other)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (ReferenceEquals(at, other)) return true;
        return false;
    }

    /// <summary>The first direct child with that name, or the descendant at a path "a/b", active or not.</summary>
    public Transform? Find(ReadOnlySpan<char> path)
    {
        foreach (var child in Children)
            if (path.SequenceEqual(child.Name)) return child;
        int slash = path.IndexOf('/');
        if (slash < 0) return null;
        foreach (var child in Children)
            if (path[..slash].SequenceEqual(child.Name) && child.Find(path[(slash + 1)..]) is { } found) return found;
        return null;
    }

    internal void Enter(Transform? parent)
    {
        ThrowIfTooDeep(parent);
        AttachTo(parent);
    }

    void AttachTo(Transform? parent)
    {
        Parent = parent;
        LinkToParent();
        if (Siblings is { } siblings) siblingHint = siblings.Add(this);
        MarkStale();
        GameObject.RefreshActive();
    }

    void ThrowIfTooDeep(Transform? parent)
    {
        int above = DepthOf(parent);
        bool comesDeeper = above > DepthOf(Parent);
        if (comesDeeper && above + SubtreeHeight() > MaxDepth)
            throw new ArgumentException(
                $"{Name} cannot be placed below {parent!.Name}, which stands below {above - 1} others already: that makes more than {MaxDepth} levels.");
    }

    static int DepthOf(Transform? lowest)
    {
        int levels = 0;
        for (var at = lowest; at is not null; at = at.Parent) levels++;
        return levels;
    }

    /// <summary>The height of this subtree, counting this transform.</summary>
    int SubtreeHeight()
    {
        int below = 0;
        for (var child = firstLinked; child is not null; child = child.nextLinked) below = Math.Max(below, child.SubtreeHeight());
        return below + 1;
    }

    internal void Exit()
    {
        if (Siblings is { } siblings && siblings.IndexOf(this, siblingHint) is >= 0 and var index) siblings.RemoveAt(index);
        UnlinkFromParent();
        Parent = null;
    }

    void LinkToParent()
    {
        if (Parent is null) return;
        nextLinked = Parent.firstLinked;
        nextLinked?.previousLinked = this;
        Parent.firstLinked = this;
    }

    void UnlinkFromParent()
    {
        if (Parent is null) return;
        if (previousLinked is null) Parent.firstLinked = nextLinked;
        else previousLinked.nextLinked = nextLinked;
        nextLinked?.previousLinked = previousLinked;
        nextLinked = previousLinked = null;
    }
}
