/*
 * Keeps two frames of draw calls: Draw appends to the current one, and Present swaps it with the
 * last, which LastFrame exposes. Draws store slices of the frame's matrix array, and both list and
 * array are reused after the swap. The GPU operations do nothing or give fixed results.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>One recorded draw call. The world matrices stay valid until the frame after next.</summary>
public readonly record struct RecordedDraw(Camera? Camera, RenderTexture? Target, DrawCall Call, ReadOnlyMemory<Matrix4x4> Places)
{
    public Mesh Mesh => Call.Mesh;
    public Material Material => Call.Material;
}

/// <summary>Records the draw calls of the last frame instead of drawing, for tests and headless runs.</summary>
public sealed class RecordingDevice : GraphicsDevice
{
    sealed class Frame
    {
        public readonly List<RecordedDraw> Draws = [];
        public Matrix4x4[] Places = [];
        public int MatrixCount;
    }

    Frame current = new(), last = new();

    /// <summary>In drawing order.</summary>
    public IReadOnlyList<RecordedDraw> LastFrame => last.Draws;

    protected override void Use(in DrawTarget target) { }

    public override void Draw(ReadOnlySpan<DrawCall> calls, ReadOnlySpan<Matrix4x4> matrices, ReadOnlySpan<DrawDetail> details = default)
    {
        // FirstInstance counts from the start of this call's matrices, so it is shifted by those
        // already stored: with 10 stored, FirstInstance 3 and Count 2 give places 13 and 14.
        int first = current.MatrixCount;
        current.MatrixCount += matrices.Length;
        // Earlier draws keep referencing the old array.
        if (current.MatrixCount > current.Places.Length) Array.Resize(ref current.Places, Math.Max(64, current.MatrixCount * 2));
        matrices.CopyTo(current.Places.AsSpan(first));
        foreach (var call in calls)
            current.Draws.Add(new(Camera.Current, Target.Color, call, current.Places.AsMemory(first + call.FirstInstance, call.Count)));
    }

    public override void Present(Window window)
    {
        (last, current) = (current, last);
        // This was the last frame until the swap, so a list kept from LastFrame is emptied here.
        // Its matrices remain until new draws overwrite them.
        current.Draws.Clear();
        current.MatrixCount = 0;
    }

    public override void Clear(ClearMode mode, Color color) { }
    public override void CopyPixels(RenderTexture? source, Rect area, RenderTexture? target) { }
    public override void CopyDepths(in DrawTarget source, in DrawTarget target) { }
    public override void ReadPixels(RenderTexture? source, int x, int y, int width, int height, TextureFormat format, Span<byte> into) => into.Clear();
    /// <summary>
    /// Never throws ShaderException, so ShaderLibrary.Load leaves every shader supported, even with
    /// broken GLSL.
    /// </summary>
    public override void Compile(Shader shader) { }
    public override void Upload(Texture texture) => texture.MarkUploaded();
    public override void Upload(Mesh mesh) { }
    public override bool Supports(TextureFormat format, bool asTarget) => true;
}
