namespace EbonEngine;

public enum ClearMode { Nothing, Depth, Color }
public enum FilterMode { Point, Bilinear, Trilinear }
public enum WrapMode { Repeat, Clamp }
public enum TextureFormat { Rgba32, Rgb24, Rgb565, Argb32, RgbaHalf, DefaultHdr, RHalf, R11G11B10Float, Depth }
public enum VertexStream { Position, Normal, Tangent, Color, Uv0, Uv1, Uv2, Uv3, BoneWeights, BoneIndices }

/// <summary>One pass of a shader: its state and its GLSL bodies.</summary>
public sealed record ShaderPass(string Name, string Vertex, string Fragment);
