/*
 * Describes the meshes and textures that drawing works with, as engine objects. A texture's size
 * and format are fixed when it is constructed, while filter and wrap can change later; a render
 * texture hands these values to its base and adds a depth buffer's bits.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>Vertex streams, carried unchanged. Setting one marks it for upload before the next draw.</summary>
public sealed class Mesh : EngineObject
{
    public void SetStream<T>(VertexStream stream, ReadOnlySpan<T> values) where T : unmanaged => throw new NotImplementedException();
    public void SetTriangles(ReadOnlySpan<int> indices, int subMesh = 0) => throw new NotImplementedException();
    public ReadOnlySpan<T> GetStream<T>(VertexStream stream) where T : unmanaged => throw new NotImplementedException();
    /// <summary>
    /// A plain value that whoever fills the mesh has to set: it is not worked out from the
    /// positions here, and starts with both corners at zero.
    /// </summary>
    public (Vector3 Min, Vector3 Max) Bounds { get; set; }
}

/// <summary>Pixels with the first row at the bottom.</summary>
public class Texture(int width, int height, TextureFormat format) : EngineObject
{
    public int Width { get; } = width;
    public int Height { get; } = height;
    public TextureFormat Format { get; } = format;
    public FilterMode Filter { get; set; }
    public WrapMode Wrap { get; set; }
    public void SetPixels(ReadOnlySpan<byte> pixels, int level = 0) => throw new NotImplementedException();
    public void Apply(bool dropPixels = false) => throw new NotImplementedException();
}

public sealed class RenderTexture(int width, int height, TextureFormat format, int depthBits = 0) : Texture(width, height, format)
{
    public int DepthBits { get; } = depthBits;
    /// <summary>
    /// Left out, depthBits is 0, so a caller that needs depths has to ask for them.
    /// </summary>
    public static RenderTexture Borrow(int width, int height, TextureFormat format, int depthBits = 0) => throw new NotImplementedException();
    public void Return() => throw new NotImplementedException();
}
