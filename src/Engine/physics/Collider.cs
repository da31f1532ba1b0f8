using System.Numerics;

namespace EbonEngine;

/// <summary>A shape that rays hit and triggers feel. It stands where its object stands at the moment it is asked.</summary>
public abstract partial class Collider : Behaviour
{
    internal int ListIndex = -1;

    /// <summary>A trigger tells scripts what overlaps it. Rays hit it like any other collider.</summary>
    public bool IsTrigger { get => isTrigger; set { isTrigger = value; Reshape(); } }
    [Stored] bool isTrigger;

    /// <summary>The smallest box along the world's axes that holds the shape.</summary>
    public Bounds Bounds => LocalBounds.Transform(Transform.LocalToWorld);

    internal abstract Bounds LocalBounds { get; }
    /// <summary>Along a ray in the collider's own space, in lengths of its direction. A box is not hit from inside.</summary>
    internal virtual bool Hit(Vector3 origin, Vector3 direction, out float distance)
    {
        var box = LocalBounds;
        return RayMath.HitsBox(origin, RayMath.Inverse(direction), box.Min, box.Max, out distance) && distance >= 0;
    }

    /// <summary>Whether a ray that misses would hit if the shape were larger by the slack. Only boxes are laid edge to edge.</summary>
    internal bool Grazes(Vector3 origin, Vector3 direction, Vector3 slack, out float distance)
    {
        distance = 0;
        if (this is not (BoxCollider or BoxCollider2D)) return false;
        var box = LocalBounds;
        return RayMath.HitsBox(origin, RayMath.Inverse(direction), box.Min - slack, box.Max + slack, out distance) && distance >= 0;
    }

    internal override void Join() => Engine.Current.Colliders.Add(this);
    internal override void Leave() => Engine.Current.Colliders.Remove(this);
    private protected void Reshape() => Engine.Current.Colliders.Reshape(this);
}
