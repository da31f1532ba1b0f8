namespace EbonEngine;

/// <summary>Holds the mesh that the object's <see cref="MeshRenderer"/> draws.</summary>
public sealed partial class MeshFilter : Component
{
    [Stored] Mesh? mesh;

    public Mesh? Mesh { get => mesh; set => mesh = value; }
}

public sealed partial class MeshRenderer : Renderer
{
    MeshFilter? filter;

    internal override Mesh? Mesh
    {
        get
        {
            if (filter == null) filter = GameObject.Get<MeshFilter>();
            return filter?.Mesh;
        }
    }
}
