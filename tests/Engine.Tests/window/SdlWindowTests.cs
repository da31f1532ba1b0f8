using EbonEngine;
using Silk.NET.OpenGL;

namespace Engine.Tests;

public class SdlWindowTests
{
    [Fact]
    public void A_window_shows_what_its_context_draws()
    {
        using var window = new SdlWindow("Test", 320, 240);
        using var gl = GL.GetApi(window.GetGraphicsFunction);
        gl.ClearColor(1, 0.5f, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        Span<byte> pixel = stackalloc byte[4];
        gl.ReadPixels(160, 120, 1, 1, PixelFormat.Rgba, PixelType.UnsignedByte, pixel);
        window.Present();

        Assert.Equal((320, 240), (window.Width, window.Height));
        Assert.Equal([255, 128, 0, 255], pixel.ToArray());
        Assert.False(window.Closed);
    }
}
