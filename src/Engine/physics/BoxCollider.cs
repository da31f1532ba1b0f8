using System.Numerics;

namespace EbonEngine;

/// <summary>A box along the object's own axes.</summary>
public sealed partial class BoxCollider : Collider
{
    [Stored] Vector3 center, size = Vector3.One;

    public Vector3 Center { get => center; set { center = value; Reshape(); } }
    public Vector3 Size { get => size; set { size = value; Reshape(); } }

    internal override Bounds LocalBounds => new(center, Vector3.Abs(size));
}
