using Client.Core;
using Client.Fx;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// A model's object as it arrived. Restoring it makes an object in the instance pool identical to a new copy of its template, shared
/// materials included, so that it is batched with the other copies again.
/// </summary>
sealed class ObjectSnapshot
{
    readonly record struct Part(PartSnapshot State, int ChildCount, int ComponentCount)
    {
        public GameObject Object => State.Target;
        public bool IsUnchanged => State.IsIntact && Object.Transform.Children.Count == ChildCount && Object.Components.Length == ComponentCount;
    }

    /// <summary>The root first.</summary>
    readonly List<Part> parts = [];

    public ObjectSnapshot(GameObject root) => Add(root.Transform);

    void Add(Transform node)
    {
        parts.Add(new(new(node.GameObject), node.Children.Count, node.GameObject.Components.Length));
        foreach (var child in node.Children) Add(child);
    }

    /// <summary>The components of the object's own parts.</summary>
    public IEnumerable<T> FindAll<T>() where T : Component =>
        parts.Where(static part => part.Object != null).SelectMany(static part => part.Object.GetAll<T>());

    public bool Contains(Transform? part) => part is not null && parts.Exists(own => own.Object == part.GameObject);

    /// <summary>
    /// Moves what hangs on the object's own parts, and did not come with it, to those of the same name in another object. What hangs on a part
    /// that is missing there stays behind; what only follows such a part (<see cref="FollowedTransform"/>) then follows the root.
    /// </summary>
    public void HandOver(ModelInstance successor)
    {
        var root = successor.GetTransform()!;
        var own = parts.Select(static part => part.Object).ToHashSet();
        for (int i = 0; i < parts.Count; i++)
        {
            if (parts[i].Object == null) continue;
            var part = parts[i].Object.Transform;
            var place = i == 0 ? root : successor.GetBoneByName(part.Name);
            FollowedTransform.Replace(part, place ?? root);
            if (place is null) continue;
            foreach (var child in part.Children.ToArray())
                if (!own.Contains(child.GameObject)) child.SetParent(place, keepWorld: false);
        }
    }

    /// <summary>False when objects or components have joined or left the hierarchy, which cannot be undone.</summary>
    public bool TryRestore()
    {
        if (!parts.TrueForAll(static part => part.IsUnchanged)) return false;
        parts[0].Object.Transform.SetParent(null, keepWorld: false);
        foreach (var part in parts)
        {
            part.State.Restore(withActivity: true);
            FollowedTransform.Release(part.Object.Transform);
            ModelDataManager.Instance.UnLinkGameObject2Model(part.Object);
        }
        return true;
    }
}
