using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>A box aligned with the object's local axes.</summary>
public sealed partial class BoxCollider : Collider
{
    [Stored] Vector3 center, size = Vector3.One;

    /// <summary>In the object's own space.</summary>
    public Vector3 Center { get => center; set { center = value; Reshape(); } }
    /// <summary>In the object's own space, so it grows with the object's scale.</summary>
    public Vector3 Size { get => size; set { size = value; Reshape(); } }

    /// <summary>Fits the box to the bounds of the object's renderer. Does nothing without a renderer.</summary>
    public void FitToRenderer()
    {
        if (Get<Renderer>() is not { } renderer) return;
        var box = renderer switch
        {
            SkinnedMeshRenderer { RootBone: { } bone } skin => skin.LocalBounds.Transform(bone.LocalToWorld * Transform.WorldToLocal),
            SkinnedMeshRenderer skin => skin.LocalBounds,
            MeshRenderer when Get<MeshFilter>()?.Mesh.OrNull() is { } mesh => mesh.Bounds,
            _ => renderer.Bounds.Transform(Transform.WorldToLocal),
        };
        Center = box.Center;
        Size = box.Size;
    }

    /// <summary>Whether the two boxes overlap now, active or not.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public bool Overlaps(BoxCollider other) => new OrientedBox(this).Overlaps(new OrientedBox(other));

    internal override Bounds LocalBounds => new(center, Vector3.Abs(size));
}
