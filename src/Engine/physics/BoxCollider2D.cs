using System.Numerics;

namespace EbonEngine;

/// <summary>A rectangle in the object's xy plane, hit only by the rays of <see cref="Physics.Raycast2D"/>.</summary>
public sealed partial class BoxCollider2D : Collider
{
    [Stored] Vector2 offset, size = Vector2.One;

    public Vector2 Offset { get => offset; set { offset = value; Reshape(); } }
    public Vector2 Size { get => size; set { size = value; Reshape(); } }

    internal override Bounds LocalBounds => new(new(offset, 0), new(Vector2.Abs(size), 0));
}
