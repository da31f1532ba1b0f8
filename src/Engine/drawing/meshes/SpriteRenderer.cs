/*
 * Keeps a private four-vertex mesh in step with a colour and size. Changes only raise a flag, and
 * the next read of the mesh rebuilds it, so several changes cost one rebuild; reading the
 * inherited bounds also goes through that getter.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>A tinted, textured quad centred on its object.</summary>
public sealed partial class SpriteRenderer : Renderer
{
    [Stored] Color color = Color.White;
    [Stored] Vector2 size = Vector2.One;

    readonly Mesh mesh = new() { Name = "Sprite" };
    bool changed = true;

    /// <summary>Multiplies the material's colour.</summary>
    public Color Color
    {
        get => color;
        set
        {
            color = value;
            changed = true;
        }
    }

    /// <summary>In local units.</summary>
    public Vector2 Size
    {
        get => size;
        set
        {
            size = value;
            changed = true;
        }
    }

    internal override Mesh Mesh
    {
        get
        {
            if (changed) Build();
            return mesh;
        }
    }

    public override void FieldsChanged()
    {
        base.FieldsChanged();
        // The stored fields can differ now without a setter having run.
        changed = true;
    }

    void Build()
    {
        changed = false;
        var (x, y) = (size.X / 2, size.Y / 2);
        // Clockwise from the lower left, as the quad indices expect; size (2, 1) spans (-1, -0.5)
        // to (1, 0.5).
        mesh.SetStream(VertexStream.Position, [new Vector3(-x, -y, 0), new(-x, y, 0), new(x, y, 0), new(x, -y, 0)]);
        mesh.SetStream(VertexStream.Uv0, [Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX]);
        mesh.SetStream(VertexStream.Color, [color, color, color, color]);
        // Returns early after the first build, so later rebuilds leave the triangles unchanged.
        mesh.SetQuads(1);
    }
}
