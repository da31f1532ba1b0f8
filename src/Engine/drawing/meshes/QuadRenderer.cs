using System.Numerics;

namespace EbonEngine;

/// <summary>
/// A renderer whose world-space quads are generated for each camera. Adjacent ones with the same material become one draw call,
/// whatever their type.
/// </summary>
public abstract partial class QuadRenderer : Renderer
{
    /// <summary>Used when the renderer is drawn on its own, outside a draw list.</summary>
    QuadBatch? own;

    internal sealed override bool WritesQuads => true;
    internal sealed override Mesh? Mesh => own?.Mesh;
    internal sealed override Matrix4x4 WorldMatrix => Matrix4x4.Identity;

    internal abstract void Write(QuadBatch quads, Camera camera);

    internal sealed override void Face(Camera camera)
    {
        own ??= new();
        own.Clear();
        Write(own, camera);
        own.Finish();
    }
}
