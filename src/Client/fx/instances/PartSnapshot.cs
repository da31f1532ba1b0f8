using System.Numerics;
using EbonEngine;

namespace Client.Fx;

/// <summary>The placement and the stored fields of one scene object's components, to be restored later.</summary>
sealed class PartSnapshot
{
    readonly GameObject target;
    readonly Transform? parent;
    readonly string name;
    readonly bool active;
    readonly int layer;
    readonly Vector3 position, scale;
    readonly Quaternion rotation;
    /// <summary>Each component with a detached copy of its fields. The transform is not among them.</summary>
    readonly (Component Live, Component Saved)[] components;

    public PartSnapshot(GameObject target)
    {
        this.target = target;
        parent = target.Transform.Parent;
        name = target.Name;
        active = target.Active;
        layer = target.Layer;
        position = target.Transform.LocalPosition;
        rotation = target.Transform.LocalRotation;
        scale = target.Transform.LocalScale;
        components = new (Component, Component)[target.Components.Length - 1];
        for (int i = 0; i < components.Length; i++)
        {
            var live = target.Components[i + 1];
            components[i] = (live, SaveFields(live));
        }
    }

    /// <summary>A copy of the component's stored fields that belongs to no object.</summary>
    public static Component SaveFields(Component live)
    {
        var saved = ObjectTypes.Create(live.GetType());
        saved.CopyFields(live);
        return saved;
    }

    public GameObject Target => target;
    public Vector3 Scale => scale;
    public Quaternion Rotation => rotation;
    public int ChildCount => target.Transform.Children.Count;

    /// <summary>The object and all its components still exist.</summary>
    public bool IsIntact
    {
        get
        {
            foreach (var (live, _) in components)
                if (live == null) return false;
            return target != null;
        }
    }

    public bool HasSameParent => ReferenceEquals(target.Transform.Parent, parent);

    /// <summary>Also destroys the components that were added since. Requires <see cref="IsIntact"/>.</summary>
    public void Restore(bool withActivity)
    {
        foreach (var added in target.Components[(components.Length + 1)..]) EngineObject.DestroyNow(added);
        target.Name = name;
        if (withActivity) target.Active = active;
        target.Layer = layer;
        target.Transform.LocalPosition = position;
        target.Transform.LocalRotation = rotation;
        target.Transform.LocalScale = scale;
        foreach (var (live, saved) in components)
        {
            if (live is ParticleSystem system) system.Stop(withChildren: false);
            live.CopyFields(saved);
            live.FieldsChanged();
            ResetUnstoredState(live);
        }
    }

    static void ResetUnstoredState(Component component)
    {
        if (component is Animator animator)
        {
            animator.ResetStates();
            animator.IgnoresTimeScale = false;
        }
        if (component is Animation animation) animation.Stop();
        if (component is not Renderer renderer) return;
        renderer.Overrides = null;
        renderer.OrderInQueue = null;
    }
}
