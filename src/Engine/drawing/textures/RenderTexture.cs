namespace EbonEngine;

/// <summary>A texture that cameras and copies draw into. It lives on the device only and keeps its picture until it is drawn into again.</summary>
public sealed class RenderTexture : Texture
{
    public RenderTexture(int width, int height, TextureFormat format = TextureFormat.Rgba32, int depthBits = 0, int samples = 1)
        : base(width, height, format)
    {
        (DepthBits, Samples, Wrap) = (depthBits, samples, WrapMode.Clamp);
    }

    /// <summary>0 for none. Any other number gives at least that precision, up to 24, and a stencil.</summary>
    public int DepthBits { get; }
    internal bool HasDepth => DepthBits > 0 || Format == TextureFormat.Depth;
    /// <summary>Above 1, edges are smoothed.</summary>
    public int Samples { get; }

    /// <summary>The scope that has borrowed it; null while it is not borrowed.</summary>
    internal long? Scope;

    /// <summary>How many textures have been borrowed and neither returned nor destroyed.</summary>
    public static int BorrowedCount => Engine.Current.Targets.BorrowedCount;

    /// <summary>
    /// Lends a texture of this kind; what it shows at first is left over from its last use. Within one call, prefer
    /// <see cref="TemporaryTargets"/>.
    /// </summary>
    public static RenderTexture Borrow(int width, int height, TextureFormat format = TextureFormat.Rgba32, int depthBits = 0, int samples = 1) =>
        Engine.Current.Targets.Borrow(width, height, format, depthBits, samples);

    /// <summary>Gives a borrowed texture back. The borrower must not use it any more.</summary>
    public void Return() => Engine.Current.Targets.Return(this);

    internal override void End()
    {
        if (Scope is not null) Engine.Current.Targets.EndLoan(this);
        base.End();
    }
}
