using System.Numerics;

namespace EbonEngine;

/// <summary>The triangles of a mesh, hit from both sides. Triggers ignore it.</summary>
public sealed partial class MeshCollider : Collider
{
    [Stored] Mesh? mesh;
    TriangleTree? tree;

    /// <summary>Set it again after changing the mesh.</summary>
    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            tree = null;
            Reshape();
            if (Running && mesh != null) TriangleTree.Prepare(mesh);
        }
    }

    internal override void Join()
    {
        base.Join();
        if (mesh != null) TriangleTree.Prepare(mesh);
    }

    internal override Bounds LocalBounds => mesh.OrNull()?.Bounds ?? default;
    internal override bool Hit(Vector3 origin, Vector3 direction, out float distance)
    {
        distance = 0;
        if (mesh == null) return false;
        tree ??= TriangleTree.For(mesh);
        return tree.Hit(origin, direction, out distance);
    }
}
