using System.Numerics;

namespace EbonEngine;

/// <summary>Holds the mesh that the object's <see cref="MeshRenderer"/> draws.</summary>
public sealed partial class MeshFilter : Component
{
    [Stored] Mesh? mesh;

    public Mesh? Mesh { get => mesh; set => mesh = value; }
}

/// <summary>Draws the mesh of the object's <see cref="MeshFilter"/>, as soon as it has a <see cref="Renderer.Material"/>.</summary>
public sealed partial class MeshRenderer : Renderer
{
    MeshFilter? filter;

    internal override Mesh? Mesh
    {
        get
        {
            if (filter == null) filter = GameObject.Get<MeshFilter>();
            var mesh = filter?.Mesh;
            if (Part is not null && (Part.HasMoved() || !ReferenceEquals(mesh, Part.Source))) Part = null;
            return Part is null ? mesh : Part.Mesh;
        }
    }

    public override Bounds Bounds
    {
        get
        {
            if (Part is not null && Part.HasMoved()) Part = null;
            return Part is null ? base.Bounds : Part.Bounds.Transform(Part.Root.LocalToWorld);
        }
    }

    internal override Matrix4x4 WorldMatrix => Part is null ? base.WorldMatrix : Part.Root.LocalToWorld;
}
