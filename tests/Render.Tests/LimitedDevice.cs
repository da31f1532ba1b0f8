/*
 * Forwards graphics work to the real device, noting each draw call and pixel copy in Passes on the
 * way. Lacks and CannotReadBack let a test take abilities away, which shows how effects fall back.
 * Passes grows until a test clears it, so a check on one frame has to clear it first or pick its
 * passes by shader.
 */
using System.Numerics;
using EbonEngine;

namespace Render.Tests;

/// <summary>A real device that can pretend to lack formats, and that lists what it draws.</summary>
sealed class LimitedDevice(GraphicsDevice real) : GraphicsDevice
{
    public readonly record struct Pass(string Shader, int Index, int Width, int Height, TextureFormat? Format);

    public HashSet<TextureFormat> Lacks { get; } = [];
    /// <summary>The draws since the list was last cleared; a copy of pixels is the shader "pixels".</summary>
    public List<Pass> Passes { get; } = [];
    public bool CannotReadBack { get; set; }

    /// <summary>
    /// Lacks can take a format away but cannot add one that the real device does not support.
    /// </summary>
    public override bool Supports(TextureFormat format, bool asTarget) => !Lacks.Contains(format) && real.Supports(format, asTarget);

    public override void Draw(ReadOnlySpan<DrawCall> calls, ReadOnlySpan<Matrix4x4> places, ReadOnlySpan<DrawDetail> details = default)
    {
        // The size is that of the area drawn into, and the format is null if there is no colour
        // texture.
        foreach (var call in calls) Passes.Add(new(call.Shader.Name, call.Pass, (int)Target.Area.Width, (int)Target.Area.Height, Target.Color?.Format));
        // The flag is set on this wrapper, so the real device would draw with its own old value
        // without this line.
        real.InvertCulling = InvertCulling;
        real.Draw(calls, places, details);
    }

    public override void CopyPixels(RenderTexture? source, Rect area, RenderTexture? target)
    {
        Passes.Add(new("pixels", 0, (int)area.Width, (int)area.Height, target?.Format));
        real.CopyPixels(source, area, target);
    }

    protected override void Use(in DrawTarget target) => real.SetTarget(target);
    public override void Clear(ClearMode mode, Color color) => real.Clear(mode, color);
    public override void CopyDepths(in DrawTarget source, in DrawTarget target) => real.CopyDepths(source, target);
    public override void ReadPixels(RenderTexture? source, int x, int y, int width, int height, TextureFormat format, Span<byte> into)
    {
        if (CannotReadBack) throw new NotSupportedException("This device reads no pixels back.");
        real.ReadPixels(source, x, y, width, height, format, into);
    }
    public override void Present(Window window) => real.Present(window);
    public override void Compile(Shader shader) => real.Compile(shader);
    public override void Upload(Texture texture) => real.Upload(texture);
    public override void Upload(Mesh mesh) => real.Upload(mesh);
    public override void Dispose() => real.Dispose();
}
