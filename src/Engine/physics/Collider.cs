using System.Numerics;

namespace EbonEngine;

/// <summary>A shape for raycasts and triggers. Queries always use the object's current transform.</summary>
public abstract partial class Collider : Behaviour
{
    internal int ListIndex = -1;
    /// <summary>The local position when the collider was last disabled: a sword that is switched off and on in its swing keeps it.</summary>
    Vector3 placeWhenLeft;
    /// <summary>The number of trigger tests when the collider was last enabled at another place than before.</summary>
    internal int PlacedAt { get; private set; }

    /// <summary>A trigger reports overlaps to scripts. Rays hit it like any other collider.</summary>
    public bool IsTrigger { get => isTrigger; set { isTrigger = value; Reshape(); } }
    [Stored] bool isTrigger;

    /// <summary>The axis-aligned bounding box in world space.</summary>
    public Bounds Bounds => LocalBounds.Transform(Transform.LocalToWorld);

    internal abstract Bounds LocalBounds { get; }
    /// <summary>Intersects a local-space ray; the distance is in multiples of its direction. A box is not hit from inside.</summary>
    internal virtual bool Hit(Vector3 origin, Vector3 direction, out float distance)
    {
        var box = LocalBounds;
        return RayMath.HitsBox(origin, RayMath.Inverse(direction), box.Min, box.Max, out distance) && distance >= 0;
    }

    /// <summary>Retests a miss with the shape enlarged by the slack. Only for boxes, the only shapes that are placed edge to edge.</summary>
    internal bool Grazes(Vector3 origin, Vector3 direction, Vector3 slack, out float distance)
    {
        distance = 0;
        if (this is not (BoxCollider or BoxCollider2D)) return false;
        var box = LocalBounds;
        return RayMath.HitsBox(origin, RayMath.Inverse(direction), box.Min - slack, box.Max + slack, out distance) && distance >= 0;
    }

    public override void FieldsChanged()
    {
        base.FieldsChanged();
        Reshape();
    }

    internal override void Join()
    {
        Engine.Current.Colliders.Add(this);
        if (Transform.LocalPosition != placeWhenLeft) PlacedAt = Engine.Current.Triggers.Tests;
    }

    internal override void Leave()
    {
        Engine.Current.Colliders.Remove(this);
        placeWhenLeft = Transform.LocalPosition;
    }

    private protected void Reshape() => Engine.Current.Colliders.Reshape(this);
}
