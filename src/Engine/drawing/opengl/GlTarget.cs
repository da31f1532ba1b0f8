/*
 * Keeps the GPU objects behind a render texture: the texture itself, a framebuffer that it is
 * attached to and, with several samples, a second framebuffer that takes the drawing. The device
 * calls MarkDrawn and then binds Framebuffer, or FramebufferWith when the depths come from another
 * target. needsResolve notes that the samples are newer than the texture; Bind and
 * ResolvedFramebuffer go through Resolve, which blits them across and clears the flag.
 * Construction leaves the new texture and framebuffer bound, so the caller has to restore its own
 * bindings.
 */
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>
/// A render texture on the GPU. A multisampled one renders into a separate framebuffer, which is resolved into the texture when
/// that is read.
/// </summary>
sealed unsafe class GlTarget : GlTexture
{
    /// <summary>Every depth buffer is 24-bit with stencil, like the window's, because a blit needs equal formats.</summary>
    const FramebufferAttachment DepthAndStencil = FramebufferAttachment.DepthStencilAttachment;

    readonly GL gl;
    /// <summary>
    /// Zero means that the object was not created, because OpenGL never generates that name. depth
    /// stays zero for a depth texture, which is its own depth buffer.
    /// </summary>
    readonly uint framebuffer, multisampleFramebuffer, multisampleColor, depth;
    readonly (uint Width, uint Height) size;
    readonly bool isDepth;
    /// <summary>
    /// The target whose depths are attached to mixedFramebuffer. Just the latest pairing is kept,
    /// so alternating between two depth targets attaches again each time.
    /// </summary>
    GlTarget? otherDepths;
    uint mixedFramebuffer;
    bool needsResolve;

    public GlTarget(GL gl, DeletionQueue deletions, RenderTexture texture) : base(gl, deletions)
    {
        this.gl = gl;
        size = ((uint)texture.Width, (uint)texture.Height);
        var layout = LayoutOf(texture.Format);
        isDepth = texture.Format == TextureFormat.Depth;
        // A request beyond the device's limit is lowered: 8 samples where the maximum is 4 gives
        // 4. Depth textures stay at one sample, as they are attached directly and have no buffer
        // to resolve from.
        Samples = isDepth ? 1 : Math.Min(texture.Samples, gl.GetInteger(GLEnum.MaxSamples));

        gl.BindTexture(TextureTarget.Texture2D, Handle);
        gl.TexImage2D(TextureTarget.Texture2D, 0, layout.Storage, size.Width, size.Height, 0, layout.Format, layout.Type, null);
        // Level 0 is the only one allocated. Without this cap, a filter that uses mipmaps would
        // find the texture incomplete.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, 0);
        SetSampling(texture);

        framebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        var attachment = isDepth ? DepthAndStencil : FramebufferAttachment.ColorAttachment0;
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, attachment, TextureTarget.Texture2D, Handle, 0);
        if (Samples > 1)
        {
            multisampleFramebuffer = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, multisampleFramebuffer);
            multisampleColor = AddBuffer(layout.Storage, FramebufferAttachment.ColorAttachment0);
        }
        // AddBuffer attaches to whichever framebuffer is bound. That is the multisampled one if it
        // was just made, so colours and depths there have equal sample counts; otherwise it is the
        // plain one.
        if (texture.DepthBits > 0 && !isDepth) depth = AddBuffer(InternalFormat.Depth24Stencil8, DepthAndStencil);
        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (status != GLEnum.FramebufferComplete) Log.Error($"{texture}: the device cannot draw into {texture.Format} ({status}).");
    }

    public int Samples { get; }

    /// <summary>The framebuffer to draw into.</summary>
    public uint Framebuffer => multisampleFramebuffer != 0 ? multisampleFramebuffer : framebuffer;

    /// <summary>Call before drawing. A draw through <see cref="FramebufferWith"/> bypasses the multisampled buffer.</summary>
    public void MarkDrawn(bool separateDepth) => needsResolve = multisampleFramebuffer != 0 && !separateDepth;

    /// <summary>A framebuffer with this colour texture and another target's depth buffer. Not multisampled.</summary>
    public uint FramebufferWith(GlTarget depths)
    {
        // On this path nothing is bound, while the path below leaves the framebuffer bound.
        // Callers must therefore bind the result themselves.
        if (ReferenceEquals(depths, otherDepths)) return mixedFramebuffer;
        otherDepths = depths;
        if (mixedFramebuffer == 0) mixedFramebuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, mixedFramebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Handle, 0);
        // A depth texture is attached as a texture, while a colour target lends its depth
        // renderbuffer. The lender keeps ownership, and its sample count must match this
        // single-sampled colour texture for the framebuffer to be complete.
        if (depths.isDepth) gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, DepthAndStencil, TextureTarget.Texture2D, depths.Handle, 0);
        else gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, DepthAndStencil, RenderbufferTarget.Renderbuffer, depths.depth);
        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (status != GLEnum.FramebufferComplete) Log.Error($"The device cannot draw colours and depths into these two textures ({status}).");
        return mixedFramebuffer;
    }

    /// <summary>The framebuffer to read from, after resolving.</summary>
    public uint ResolvedFramebuffer { get { Resolve(); return framebuffer; } }

    /// <summary>
    /// Without the extra condition, a texture that is already bound would be sampled with its old
    /// contents after new drawing.
    /// </summary>
    public override bool NeedsWork(Texture texture) => needsResolve || base.NeedsWork(texture);

    public override void Bind(Texture texture)
    {
        Resolve();
        gl.BindTexture(TextureTarget.Texture2D, Handle);
        SetSampling(texture);
        texture.MarkUploaded();
    }

    void Resolve()
    {
        if (!needsResolve) return;
        needsResolve = false;
        // A resolve can be set off by binding a texture between two draws, so the draw framebuffer
        // and the scissor switch are put back at the end. The read binding is left changed.
        int drawing = gl.GetInteger(GetPName.DrawFramebufferBinding);
        bool scissors = gl.IsEnabled(EnableCap.ScissorTest);
        // The scissor rectangle also clips blits, so leaving it on would resolve only the area of
        // the current target.
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, multisampleFramebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, framebuffer);
        gl.BlitFramebuffer(0, 0, (int)size.Width, (int)size.Height, 0, 0, (int)size.Width, (int)size.Height,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, (uint)drawing);
        if (scissors) gl.Enable(EnableCap.ScissorTest);
    }

    uint AddBuffer(InternalFormat format, FramebufferAttachment attachment)
    {
        uint buffer = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        // Zero samples asks for ordinary storage, which matches a texture attachment; with Samples
        // at 4, the buffer gets 4.
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, Samples > 1 ? (uint)Samples : 0, format, size.Width, size.Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, attachment, RenderbufferTarget.Renderbuffer, buffer);
        return buffer;
    }

    protected override void Delete(GL gl)
    {
        base.Delete(gl);
        gl.DeleteFramebuffer(framebuffer);
        if (multisampleFramebuffer != 0) gl.DeleteFramebuffer(multisampleFramebuffer);
        if (mixedFramebuffer != 0) gl.DeleteFramebuffer(mixedFramebuffer);
        if (multisampleColor != 0) gl.DeleteRenderbuffer(multisampleColor);
        if (depth != 0) gl.DeleteRenderbuffer(depth);
    }
}
