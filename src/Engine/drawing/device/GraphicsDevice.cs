using System.Numerics;

namespace EbonEngine;

/// <summary>
/// One draw: <see cref="Count"/> copies of a sub-mesh, at the places that start at <see cref="FirstPlace"/>. A mirrored
/// place turns the front sides round.
/// </summary>
public readonly record struct DrawCall(
    Mesh Mesh, int SubMesh, Material Material, Shader Shader, int Pass, PropertySet? Overrides, int FirstPlace, int Count, bool Mirrored)
{
    /// <summary>How many further sub-meshes are drawn along with the first.</summary>
    public int MoreSubMeshes { get; init; }
    /// <summary>The baked light on all copies.</summary>
    public Texture? LightMap { get; init; }
    /// <summary>How many bones move each vertex: none to four.</summary>
    public int BonesPerVertex { get; init; }
    /// <summary>Each copy has values of its own in the bone buffer.</summary>
    public bool HasOwnValues { get; init; }
    /// <summary>With a light map, bones or own values, where the copies' values begin in the list of details.</summary>
    public int FirstDetail { get; init; }

    /// <summary>Set, only these quads of a mesh of quads are drawn.</summary>
    public int FirstQuad { get; init; }
    public int QuadCount { get; init; }

    /// <summary>Each pair of vertices is a line, and the triangles play no part.</summary>
    public bool IsLines { get; init; }

    internal bool HasDetails => BonesPerVertex > 0 || HasOwnValues || LightMap is not null;
}

/// <summary>What a copy has beside its place: its part of the light map, and where its bones and its own values begin in the bone buffer.</summary>
public readonly record struct DrawDetail(Vector4 LightMapPlace, float FirstBone, float FirstOwnValue = 0);

/// <summary>
/// The only boundary to the graphics library. It takes the engine's own meshes, materials and textures and uploads
/// what is newer than its copy, so the code above knows no handles. Nothing above it calls OpenGL.
/// </summary>
public abstract class GraphicsDevice : IDisposable
{
    /// <summary>What the driver calls the device and its interface. Empty without one.</summary>
    public virtual string Name => "";
    public virtual string Version => "";
    /// <summary>Megabytes; 0 where the driver does not tell.</summary>
    public virtual int MemorySize => 0;

    /// <summary>Draws back sides for front sides, as mirror images need it.</summary>
    public bool InvertCulling { get; set; }

    /// <summary>What is drawn into now.</summary>
    public DrawTarget Target { get; private set; }

    public void SetTarget(in DrawTarget target)
    {
        Target = target;
        Use(target);
    }

    protected abstract void Use(in DrawTarget target);
    public abstract void Clear(ClearMode mode, Color color);
    /// <summary>A camera's whole list at once: its places are one upload.</summary>
    public abstract void Draw(ReadOnlySpan<DrawCall> calls, ReadOnlySpan<Matrix4x4> places, ReadOnlySpan<DrawDetail> details = default);
    /// <summary>Copies pixels as they are; null is the window on either side.</summary>
    public abstract void CopyPixels(RenderTexture? source, Rect area, RenderTexture? target);
    /// <summary>Stretches the source's depth and stencil over the target's area. Does nothing where either has none.</summary>
    public abstract void CopyDepths(in DrawTarget source, in DrawTarget target);
    public abstract void ReadPixels(RenderTexture? source, int x, int y, int width, int height, TextureFormat format, Span<byte> into);
    public abstract void Present(Window window);

    /// <summary>Throws <see cref="ShaderException"/>, naming file and line, when a body does not compile.</summary>
    public abstract void Compile(Shader shader);
    /// <summary>Uploads now, for those who drop their own copy afterwards.</summary>
    public abstract void Upload(Texture texture);
    public abstract void Upload(Mesh mesh);
    public abstract bool Supports(TextureFormat format, bool asTarget);
    public virtual void Dispose() { }
}
