namespace EbonEngine;

partial class Transform
{
    readonly List<Transform> children = [];
    /// <summary>Where the transform was among its siblings when somebody last looked.</summary>
    int lastIndex;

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

    /// <summary>A template's root has none: it is in no scene.</summary>
    List<Transform>? Siblings => Parent?.children ?? (GameObject.IsTemplate ? null : Engine.Current.Roots);

    /// <summary>The place among the children of the parent, or among the roots of the scene.</summary>
    public int SiblingIndex
    {
        get => Siblings is { } siblings ? lastIndex = IndexIn(siblings) : 0;
        set
        {
            if (Siblings is not { } siblings) return;
            siblings.RemoveAt(IndexIn(siblings));
            siblings.Insert(lastIndex = Math.Clamp(value, 0, siblings.Count), this);
        }
    }

    /// <param name="keepWorld">Keeps the place in the world; otherwise the local placement, now seen from the new parent.</param>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        parent = parent.OrNull();
        if (ReferenceEquals(parent, Parent)) return;
        if (parent?.IsChildOf(this) == true) throw new ArgumentException($"{Name} cannot be placed below itself.");

        var (world, rotation) = keepWorld ? (LocalToWorld, Rotation) : default;
        Exit();
        if (keepWorld)
        {
            var local = parent is null ? world : world * parent.WorldToLocal;
            localPosition = local.Translation;
            localRotation = parent is null ? rotation : System.Numerics.Quaternion.Conjugate(parent.Rotation) * rotation;
            localScale = ScaleOf(local, localRotation);
        }
        Enter(parent);
    }

    /// <summary>True for the transform itself as well.</summary>
    public bool IsChildOf(Transform other)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (ReferenceEquals(at, other)) return true;
        return false;
    }

    /// <summary>The first child of that name, or the object at the end of a path "a/b", active or not.</summary>
    public Transform? Find(ReadOnlySpan<char> path)
    {
        foreach (var child in children)
            if (path.SequenceEqual(child.Name)) return child;
        int slash = path.IndexOf('/');
        if (slash < 0) return null;
        foreach (var child in children)
            if (path[..slash].SequenceEqual(child.Name) && child.Find(path[(slash + 1)..]) is { } found) return found;
        return null;
    }

    internal void Enter(Transform? parent)
    {
        Parent = parent;
        if (Siblings is { } siblings)
        {
            lastIndex = siblings.Count;
            siblings.Add(this);
        }
        MarkStale();
        GameObject.RefreshActive();
    }

    internal void Exit()
    {
        if (Siblings is { } siblings && IndexIn(siblings) is >= 0 and var index) siblings.RemoveAt(index);
        Parent = null;
    }

    /// <summary>Siblings that left since have only moved the transform down, so the search is short.</summary>
    int IndexIn(List<Transform> siblings)
    {
        for (int i = Math.Min(lastIndex, siblings.Count - 1); i >= 0; i--)
            if (ReferenceEquals(siblings[i], this)) return i;
        return siblings.FindIndex(sibling => ReferenceEquals(sibling, this));
    }
}
