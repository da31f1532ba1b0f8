using System.Numerics;

namespace EbonEngine;

/// <summary>
/// One draw: <see cref="Count"/> copies of a sub-mesh, at the places that start at <see cref="FirstPlace"/>. A mirrored
/// place turns the front sides round.
/// </summary>
public readonly record struct DrawCall(
    Mesh Mesh, int SubMesh, Material Material, Shader Shader, int Pass, PropertySet? Overrides, int FirstPlace, int Count, bool Mirrored);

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

    /// <summary>Null draws into the window. The area is in pixels, counted from the lower left.</summary>
    public abstract void SetTarget(RenderTexture? target, Rect area);
    public abstract void Clear(ClearMode mode, Color color);
    /// <summary>A camera's whole list at once: its places are one upload.</summary>
    public abstract void Draw(ReadOnlySpan<DrawCall> calls, ReadOnlySpan<Matrix4x4> places);
    /// <summary>Copies pixels as they are; null is the window on either side.</summary>
    public abstract void CopyPixels(RenderTexture? source, Rect area, RenderTexture? target);
    /// <summary>Fills an area of a target, or of the window, with the depths of a source of that size.</summary>
    public abstract void CopyDepths(RenderTexture source, RenderTexture? target, Rect area);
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
