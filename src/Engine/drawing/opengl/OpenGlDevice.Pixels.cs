/*
 * Copies pixels between framebuffers and reads them back into memory. CopyPixels and CopyDepths
 * pick the framebuffers and leave the blit to Copy, which keeps its target bound. ReadPixels reads
 * a render texture directly, but sends the window through ReadWindow, which copies it into a
 * borrowed texture and calls ReadPixels again on that. ReadPixels, ReadWindow and Supports return
 * to the earlier target, so drawing can go on after them.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>Framebuffer blits and readback.</summary>
unsafe partial class OpenGlDevice
{
    /// <summary>
    /// The area lands in the corner at 0, 0 of the target at its own size: 64 by 32 pixels from 10,
    /// 20 go to 0, 0. The source is resolved first, so its samples are already combined.
    /// </summary>
    public override void CopyPixels(RenderTexture? source, Rect area, RenderTexture? target) =>
        Copy(source is null ? 0 : TargetOf(source).ResolvedFramebuffer, area, target, area with { X = 0, Y = 0 }, ClearBufferMask.ColorBufferBit);

    /// <summary>A multisampled blit takes one sample per pixel and cannot scale, so such a scaled copy is skipped.</summary>
    public override void CopyDepths(in DrawTarget source, in DrawTarget target)
    {
        // A separate depth target takes precedence over the colour target's own buffer. If both
        // are null, the window's depths are meant; null does not match the HasDepth patterns
        // below, so the window passes that check.
        var depths = source.Depth ?? source.Color;
        if (depths is { HasDepth: false } || target.Color is { HasDepth: false }) return;
        var (from, fromSamples) = FramebufferOf(depths);
        var (_, samples) = FramebufferOf(target.Color);
        bool stretches = source.Area.Width != target.Area.Width || source.Area.Height != target.Area.Height;
        if (stretches && Math.Max(fromSamples, samples) > 1) return;
        // Blits between two multisampled framebuffers need equal counts. From 4 samples to 1 is
        // allowed, at equal size.
        if (fromSamples > 1 && samples > 1 && fromSamples != samples) return;
        Copy(from, source.Area, target.Color, target.Area, ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
    }

    /// <summary>Null is the window, which is never multisampled.</summary>
    (uint Framebuffer, int Samples) FramebufferOf(RenderTexture? texture)
    {
        if (texture is null) return (0, 1);
        var target = TargetOf(texture);
        return (target.Framebuffer, target.Samples);
    }

    /// <summary>Leaves the target bound: before the next draw, call <see cref="GraphicsDevice.SetTarget"/>.</summary>
    void Copy(uint from, Rect source, RenderTexture? target, Rect area, ClearBufferMask what)
    {
        // Looked up before anything is bound, because creating a target on first use rebinds both
        // the read and the draw framebuffer.
        var (to, _) = FramebufferOf(target);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        // The scissor rectangle still belongs to the last target that was set and would clip the
        // blit. The device otherwise keeps the test on, hence the unconditional enable afterwards.
        gl.Disable(EnableCap.ScissorTest);
        // The blit takes opposite corners, not sizes. Nearest is the only filter that OpenGL
        // accepts for depths and stencils.
        gl.BlitFramebuffer((int)source.X, (int)source.Y, (int)source.Right, (int)source.Top,
            (int)area.X, (int)area.Y, (int)area.Right, (int)area.Top, what, BlitFramebufferFilter.Nearest);
        gl.Enable(EnableCap.ScissorTest);
    }

    public override void ReadPixels(RenderTexture? source, int x, int y, int width, int height, TextureFormat format, Span<byte> into)
    {
        if (source is null)
        {
            ReadWindow(new(x, y, width, height), format, into);
            return;
        }
        int drawing = gl.GetInteger(GetPName.DrawFramebufferBinding);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, TargetOf(source).ResolvedFramebuffer);
        // Float textures are fetched as floats, so that values above 1 reach the conversion
        // unclamped.
        if (GlTexture.LayoutOf(source.Format).IsFloat)
        {
            var colors = new Color[width * height];
            gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.Float, MemoryMarshal.AsBytes(colors.AsSpan()));
            for (int i = 0; i < colors.Length; i++) format.Write(colors[i], into, i);
        }
        else if (format == TextureFormat.Rgba32)
            gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, into);
        else
        {
            // RGBA bytes are a combination that OpenGL ES guarantees for such framebuffers, so
            // other formats are converted from them pixel by pixel on the CPU.
            var colors = new Color32[width * height];
            gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, MemoryMarshal.AsBytes(colors.AsSpan()));
            for (int i = 0; i < colors.Length; i++) format.Write(colors[i], into, i);
        }
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, (uint)drawing);
    }

    /// <summary>
    /// Reads a copy, because the window may have shrunk since the frame began, and drivers crash when they read beyond its edge. What is
    /// missing is black.
    /// </summary>
    void ReadWindow(Rect area, TextureFormat format, Span<byte> into)
    {
        using var targets = TemporaryTargets.Begin();
        var copy = targets.Borrow((int)area.Width, (int)area.Height);
        // A borrowed texture may still show an earlier picture, so it is cleared before the copy;
        // pixels that the blit does not reach then stay black.
        Use(DrawTarget.Whole(copy));
        Clear(ClearMode.Color, Color.Black);
        CopyPixels(null, area, copy);
        ReadPixels(copy, 0, 0, copy.Width, copy.Height, format, into);
        // Brings back the framebuffer, viewport and scissor of the current target. It also resets
        // depthsAreClear, which the clear above had set for the copy and not for this target.
        Use(Target);
    }

    /// <summary>Tested with a real framebuffer, since drivers support more formats than they advertise.</summary>
    public override bool Supports(TextureFormat format, bool asTarget)
    {
        // Only colour targets are probed; the rest is reported as supported without a test.
        if (!asTarget || format == TextureFormat.Depth) return true;
        var layout = GlTexture.LayoutOf(format);
        uint texture = gl.GenTexture(), framebuffer = gl.GenFramebuffer();
        int drawing = gl.GetInteger(GetPName.DrawFramebufferBinding);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, texture);
        // The probe displaces what was bound to unit 0, so BindTexture must not go on believing
        // that the earlier texture is there.
        boundTextures[0] = texture;
        gl.TexImage2D(TextureTarget.Texture2D, 0, layout.Storage, 4, 4, 0, layout.Format, layout.Type, null);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture, 0);
        bool whole = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer) == GLEnum.FramebufferComplete;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)drawing);
        gl.DeleteFramebuffer(framebuffer);
        gl.DeleteTexture(texture);
        return whole;
    }
}
