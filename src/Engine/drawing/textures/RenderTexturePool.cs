namespace EbonEngine;

/// <summary>The pool of temporary render textures. Those that stay unused for a while are destroyed.</summary>
sealed class RenderTexturePool
{
    /// <summary>The scope of a texture that its borrower returns by hand.</summary>
    public const long NoScope = -1;
    const int IdleFrames = 120;
    /// <summary>While the window is resized, each frame leaves textures of a size that never comes back.</summary>
    const int IdleFramesWhileResizing = 4;

    readonly List<(RenderTexture Texture, int Frame)> idle = [];
    /// <summary>The textures that open scopes hold.</summary>
    readonly List<RenderTexture> scoped = [];
    long lastScope;
    (int, int) screenSize;

    public int BorrowedCount { get; private set; }

    public long NewScope() => ++lastScope;

    public RenderTexture Borrow(int width, int height, TextureFormat format, int depthBits, int samples, long scope = NoScope)
    {
        var texture = TakeIdle(width, height, format, depthBits, samples)
            ?? new RenderTexture(width, height, format, depthBits, samples) { Name = $"Borrowed {width} x {height}" };
        texture.Scope = scope;
        if (scope != NoScope) scoped.Add(texture);
        BorrowedCount++;
        return texture;
    }

    RenderTexture? TakeIdle(int width, int height, TextureFormat format, int depthBits, int samples)
    {
        for (int i = idle.Count - 1; i >= 0; i--)
        {
            var found = idle[i].Texture;
            if (found == null) // destroyed after it was returned
            {
                idle.RemoveAt(i);
                continue;
            }
            if (found.Width != width || found.Height != height || found.Format != format || found.DepthBits != depthBits || found.Samples != samples) continue;
            idle.RemoveAt(i);
            found.Filter = FilterMode.Bilinear;
            found.Wrap = WrapMode.Clamp;
            return found;
        }
        return null;
    }

    public void Return(RenderTexture texture)
    {
        EndLoan(texture);
        foreach (var (other, _) in idle)
            if (ReferenceEquals(other, texture)) return;
        if (texture != null) idle.Add((texture, Time.Frame));
    }

    /// <summary>The texture no longer counts as borrowed: it has been returned or destroyed.</summary>
    public void EndLoan(RenderTexture texture)
    {
        if (texture.Scope is not { } scope) return;
        if (scope != NoScope) scoped.Remove(texture);
        texture.Scope = null;
        BorrowedCount--;
    }

    public void EndScope(long scope)
    {
        for (int i = scoped.Count - 1; i >= 0; i--)
            if (scoped[i].Scope == scope) Return(scoped[i]);
    }

    public void ReleaseIdle()
    {
        var size = (Screen.Width, Screen.Height);
        int kept = size == screenSize ? IdleFrames : IdleFramesWhileResizing;
        screenSize = size;
        for (int i = idle.Count - 1; i >= 0; i--)
        {
            if (Time.Frame - idle[i].Frame < kept) continue;
            EngineObject.DestroyNow(idle[i].Texture);
            idle.RemoveAt(i);
        }
    }
}
