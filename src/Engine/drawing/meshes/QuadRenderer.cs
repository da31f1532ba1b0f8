using System.Numerics;

namespace EbonEngine;

/// <summary>
/// A shape of many quads that are written anew for each camera, where they stand in the world. Neighbours of one material
/// become one draw call, whatever they are.
/// </summary>
public abstract partial class QuadRenderer : Renderer
{
    /// <summary>For those who draw this one alone.</summary>
    QuadBatch? own;

    internal sealed override bool WritesQuads => true;
    internal sealed override Mesh? Mesh => own?.Mesh;
    internal sealed override Matrix4x4 Place => Matrix4x4.Identity;

    internal abstract void Write(QuadBatch quads, Camera camera);

    internal sealed override void Face(Camera camera)
    {
        own ??= new();
        own.Clear();
        Write(own, camera);
        own.Finish();
    }
}
