using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// One material for all labels of an SDF font, so that they batch into one draw call. A material expires after three
/// minutes and is destroyed once no enabled label uses it.
/// </summary>
static class SdfMaterialPool
{
    sealed record SDFMatPoolInfo(Material material, float time);

    const float LifetimeSeconds = 180;
    const int FramesBetweenPurges = 30;

    static readonly Dictionary<(string Font, bool UsesBitmapFont), SDFMatPoolInfo> sdfMatPool = [];
    static readonly List<Material> expired = [];
    static int checkFrameCount;

    /// <summary>Null when the font is missing or has no material.</summary>
    public static Material? Get(string fontName, bool usesBitmapFont, bool isArtFont)
    {
        Purge();
        var key = (fontName, usesBitmapFont);
        if (sdfMatPool.TryGetValue(key, out var pooled) && pooled.material != null) return pooled.material;
        if (FontCache.GetSDFFont(fontName, isArtFont)?.material is not { } source) return null;
        var material = new Material(source);
        sdfMatPool[key] = new(material, RealTime.time);
        return material;
    }

    public static void SetShader(Shader shader)
    {
        foreach (var pooled in sdfMatPool.Values) pooled.material.Shader = shader;
    }

    public static void ExpireAll()
    {
        foreach (var pooled in sdfMatPool.Values) expired.Add(pooled.material);
        sdfMatPool.Clear();
    }

    /// <summary>At most one material expires per purge.</summary>
    static void Purge()
    {
        if (Time.Frame - checkFrameCount <= FramesBetweenPurges) return;
        checkFrameCount = Time.Frame;
        foreach (var (key, info) in sdfMatPool)
        {
            if (RealTime.time - info.time <= LifetimeSeconds) continue;
            sdfMatPool.Remove(key);
            expired.Add(info.material);
            break;
        }
        for (int i = expired.Count - 1; i >= 0; i--)
        {
            if (EnabledLabels.AnyUses(expired[i])) continue;
            EngineObject.Destroy(expired[i]);
            expired.RemoveAt(i);
        }
    }
}
