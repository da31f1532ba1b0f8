using System.Numerics;

namespace EbonEngine;

/// <summary>
/// One instanced draw call: <see cref="Count"/> instances of a sub-mesh, whose world matrices start at
/// <see cref="FirstInstance"/>. <see cref="Mirrored"/> flips the winding order.
/// </summary>
public readonly record struct DrawCall(
    Mesh Mesh, int SubMesh, Material Material, Shader Shader, int Pass, PropertySet? Overrides, int FirstInstance, int Count, bool Mirrored)
{
    /// <summary>The number of consecutive sub-meshes drawn after the first.</summary>
    public int MoreSubMeshes { get; init; }
    /// <summary>Shared by all instances.</summary>
    public Texture? LightMap { get; init; }
    /// <summary>Bone influences per vertex, 0 to 4.</summary>
    public int BonesPerVertex { get; init; }
    /// <summary>The bone texture holds per-instance shader properties.</summary>
    public bool HasInstanceProperties { get; init; }
    /// <summary>
    /// The index of the first instance's <see cref="DrawDetail"/>, if the call has a light map, bones or per-instance properties.
    /// </summary>
    public int FirstDetail { get; init; }

    /// <summary>If <see cref="QuadCount"/> is positive, only this range of a quad mesh is drawn.</summary>
    public int FirstQuad { get; init; }
    public int QuadCount { get; init; }

    /// <summary>Draws each pair of vertices as a line and ignores the triangles.</summary>
    public bool IsLines { get; init; }

    internal bool HasDetails => BonesPerVertex > 0 || HasInstanceProperties || LightMap is not null;
}

/// <summary>
/// Per-instance data besides the world matrix: the light map's scale and offset, and where the instance's bones and shader
/// properties start in the bone texture.
/// </summary>
public readonly record struct DrawDetail(Vector4 LightMapPlace, float FirstBone, float FirstInstanceProperty = 0);

/// <summary>
/// The only boundary to the graphics API. It takes the engine's meshes, materials and textures and uploads what has changed, so
/// the code above it sees no GPU handles and never calls OpenGL.
/// </summary>
public abstract class GraphicsDevice : IDisposable
{
    /// <summary>The driver's renderer and version strings; empty without a driver.</summary>
    public virtual string Name => "";
    public virtual string Version => "";
    /// <summary>Megabytes of GPU memory; 0 if unknown.</summary>
    public virtual int MemorySize => 0;

    /// <summary>Swaps front and back faces, as reflections need.</summary>
    public bool InvertCulling { get; set; }

    /// <summary>The active render target.</summary>
    public DrawTarget Target { get; private set; }

    public void SetTarget(in DrawTarget target)
    {
        Target = target;
        Use(target);
    }

    protected abstract void Use(in DrawTarget target);
    public abstract void Clear(ClearMode mode, Color color);
    /// <summary>Takes a camera's whole draw list, so that all world matrices are uploaded at once.</summary>
    public abstract void Draw(ReadOnlySpan<DrawCall> calls, ReadOnlySpan<Matrix4x4> matrices, ReadOnlySpan<DrawDetail> details = default);
    /// <summary>Copies pixels without scaling or filtering; null is the window on either side.</summary>
    public abstract void CopyPixels(RenderTexture? source, Rect area, RenderTexture? target);
    /// <summary>Scales the source's depth and stencil to the target's area. Does nothing if either has no depth buffer.</summary>
    public abstract void CopyDepths(in DrawTarget source, in DrawTarget target);
    public abstract void ReadPixels(RenderTexture? source, int x, int y, int width, int height, TextureFormat format, Span<byte> into);
    public abstract void Present(Window window);

    /// <summary>Throws <see cref="ShaderException"/>, naming file and line, if the GLSL does not compile.</summary>
    public abstract void Compile(Shader shader);
    /// <summary>Uploads immediately, so that the caller can free its CPU copy.</summary>
    public abstract void Upload(Texture texture);
    public abstract void Upload(Mesh mesh);
    public abstract bool Supports(TextureFormat format, bool asTarget);
    public virtual void Dispose() { }
}
