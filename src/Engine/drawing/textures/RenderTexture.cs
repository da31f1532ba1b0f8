namespace EbonEngine;

/// <summary>A texture that can be rendered into. It exists only on the GPU and keeps its contents until it is drawn into again.</summary>
public sealed class RenderTexture : Texture
{
    public RenderTexture(int width, int height, TextureFormat format = TextureFormat.Rgba32, int depthBits = 0, int samples = 1)
        : base(width, height, format)
    {
        DepthBits = depthBits;
        Samples = samples;
        Wrap = WrapMode.Clamp;
    }

    /// <summary>0 for no depth buffer. Any other value gives 24 bits and a stencil.</summary>
    public int DepthBits { get; }
    internal bool HasDepth => DepthBits > 0 || Format == TextureFormat.Depth;
    /// <summary>MSAA samples; 1 turns it off.</summary>
    public int Samples { get; }

    /// <summary>The scope that has borrowed it, or <see cref="RenderTexturePool.NoScope"/>; null while it is not borrowed.</summary>
    internal long? Scope;

    /// <summary>How many textures have been borrowed and neither returned nor destroyed.</summary>
    public static int BorrowedCount => Engine.Current.Targets.BorrowedCount;

    /// <summary>
    /// Borrows a texture from the pool until <see cref="Return"/>, for <see cref="Camera.Target"/> or a video. It may still show an earlier
    /// picture.
    /// </summary>
    /// <remarks>Within one call, prefer <see cref="TemporaryTargets"/>.</remarks>
    /// <param name="format">Usually 0.</param>
    /// <param name="depthBits">0 for no depth buffer, 24 for one.</param>
    /// <param name="samples">The MSAA samples; 1, as by default, turns it off.</param>
    public static RenderTexture Borrow(int width, int height, TextureFormat format = TextureFormat.Rgba32, int depthBits = 0, int samples = 1) =>
        Engine.Current.Targets.Borrow(width, height, format, depthBits, samples);

    /// <summary>Returns a borrowed texture to the pool. The caller must not use it afterwards.</summary>
    public void Return() => Engine.Current.Targets.Return(this);

    internal override void End()
    {
        if (Scope is not null) Engine.Current.Targets.EndLoan(this);
        base.End();
    }
}
