namespace EbonEngine;

/// <summary>
/// A scope for temporary render textures: what was borrowed through it goes back to the pool when it is disposed, also
/// when an effect throws. Scopes may nest, and allocate nothing.
/// <code>
/// using var targets = TemporaryTargets.Begin();
/// var half = targets.Borrow(source.Width / 2, source.Height / 2, source.Format);
/// </code>
/// </summary>
public readonly struct TemporaryTargets : IDisposable
{
    readonly RenderTexturePool pool;
    readonly long scope;

    TemporaryTargets(RenderTexturePool pool)
    {
        this.pool = pool;
        scope = pool.NewScope();
    }

    public static TemporaryTargets Begin() => new(Engine.Current.Targets);

    /// <summary>Bilinear and clamped, with contents left over from its last use. A side below one pixel becomes one.</summary>
    public RenderTexture Borrow(int width, int height, TextureFormat format = TextureFormat.Rgba32, int depthBits = 0, int samples = 1) =>
        pool.Borrow(Math.Max(width, 1), Math.Max(height, 1), format, depthBits, samples, scope);

    /// <summary>Whether the texture was borrowed through this scope and has not been returned.</summary>
    public bool Holds(RenderTexture? texture) => texture is not null && texture.Scope == scope;

    /// <summary>Returns a texture early, so that the next pass can reuse it. Does nothing for one that the scope does not hold.</summary>
    public void Return(RenderTexture? texture)
    {
        if (Holds(texture)) pool.Return(texture!);
    }

    public void Dispose() => pool?.EndScope(scope);
}
