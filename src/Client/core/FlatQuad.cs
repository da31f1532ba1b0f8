using System.Numerics;
using EbonEngine;

namespace Client.Core;

/// <summary>Creates the horizontal, upward-facing quads used for 2D maps and everything drawn on them.</summary>
static class FlatQuad
{
    /// <summary>The height of a quad above its object's origin.</summary>
    const float Lift = 0.01f;

    /// <summary>24 by 24 units, shared by the head lights and the device probes.</summary>
    public static Mesh HeadLight => field.OrNull() ?? (field = Create("HeadLightMesh", 24, 24));

    /// <summary>Centred on the origin; the texture's top edge lies towards +z.</summary>
    public static Mesh Create(string name, float width, float height)
    {
        float x = width / 2, z = height / 2;
        var mesh = new Mesh { Name = name, Vertices = [new(-x, Lift, -z), new(x, Lift, -z), new(x, Lift, z), new(-x, Lift, z)] };
        mesh.SetStream(VertexStream.Uv0, new Vector2[] { new(0, 0), new(1, 0), new(1, 1), new(0, 1) });
        mesh.SetTriangles([0, 2, 1, 0, 3, 2]);
        return mesh;
    }
}
