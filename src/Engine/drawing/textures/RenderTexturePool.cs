namespace EbonEngine;

/// <summary>Targets that were needed for a moment and may be needed again. Those idle for long are released.</summary>
sealed class RenderTexturePool
{
    const int IdleFrames = 120;

    readonly List<(RenderTexture Texture, int Frame)> idle = [];

    public RenderTexture Borrow(int width, int height, TextureFormat format, int depthBits, int samples)
    {
        for (int i = idle.Count - 1; i >= 0; i--)
        {
            var found = idle[i].Texture;
            if (found == null)   // destroyed after it had been given back
            {
                idle.RemoveAt(i);
                continue;
            }
            if (found.Width != width || found.Height != height || found.Format != format || found.DepthBits != depthBits || found.Samples != samples) continue;
            idle.RemoveAt(i);
            (found.Filter, found.Wrap) = (FilterMode.Bilinear, WrapMode.Clamp);
            return found;
        }
        return new RenderTexture(width, height, format, depthBits, samples) { Name = $"Borrowed {width} x {height}" };
    }

    public void Return(RenderTexture texture)
    {
        foreach (var (other, _) in idle)
            if (ReferenceEquals(other, texture)) return;
        if (texture != null) idle.Add((texture, Time.Frame));
    }

    public void ReleaseIdle()
    {
        for (int i = idle.Count - 1; i >= 0; i--)
        {
            if (Time.Frame - idle[i].Frame < IdleFrames) continue;
            EngineObject.DestroyNow(idle[i].Texture);
            idle.RemoveAt(i);
        }
    }
}
