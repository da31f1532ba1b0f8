using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.World;

/// <summary>
/// Carries the baked lightmaps of a scene object: each instance appends its textures to the scene's list when it is created, and
/// releases the entries when it is destroyed.
/// </summary>
public sealed partial class PrefabLightmapData : ScriptBehaviour
{
    public partial struct RendererInfo
    {
        [Stored] public Renderer? renderer;
        /// <summary>Into <see cref="m_Lightmaps"/>.</summary>
        [Stored] public int lightmapIndex;
        /// <summary>Scale in x and y, offset in z and w.</summary>
        [Stored] public Vector4 lightmapOffsetScale;
    }

    /// <summary>The scene's lightmap list as these components last set it. A scene that installs its own list starts a new one.</summary>
    sealed class SceneList
    {
        public Texture?[] Textures = [];

        public bool IsInstalled => ReferenceEquals(Textures, RenderSettings.LightMaps);
        public void Install(Texture?[] textures) => RenderSettings.LightMaps = Textures = textures;
    }

    static readonly WeakReference<SceneList?> latest = new(null);

    [Stored] public RendererInfo[]? m_RendererInfo;
    [Stored] public Texture?[]? m_Lightmaps;

    SceneList? joined;
    Range entries;

    protected override void OnCreated()
    {
        if (m_RendererInfo is not { Length: > 0 }) return;
        var before = RenderSettings.LightMaps;
        joined = latest.TryGetTarget(out var list) && list.IsInstalled ? list : new();
        latest.SetTarget(joined);
        ApplyRendererInfo(m_RendererInfo, before.Length);
        joined.Install([.. before, .. m_Lightmaps ?? []]);
        entries = before.Length..joined.Textures.Length;
    }

    /// <summary>Entries of other objects keep their indices, so the list only shrinks from its end.</summary>
    protected override void OnDestroyed()
    {
        if (joined is not { IsInstalled: true } || entries.End.Value > joined.Textures.Length) return;
        Texture?[] textures = [.. joined.Textures];
        textures.AsSpan(entries).Clear();
        joined.Install(textures[..(Array.FindLastIndex(textures, static texture => texture is not null) + 1)]);
    }

    public static void ApplyRendererInfo(RendererInfo[] infos, int lightmapOffsetIndex)
    {
        JLog.Log("PrefabLightmapData ApplyRendererInfo {0} ", infos.Length);
        foreach (var info in infos)
        {
            if (info.renderer == null) continue;
            info.renderer.LightMapIndex = lightmapOffsetIndex + info.lightmapIndex;
            info.renderer.LightMapPlace = info.lightmapOffsetScale;
        }
    }

    /// <summary>For authoring: every such component in the scene records the lightmaps that its renderers use now.</summary>
    public static void GenerateLightmapInfo()
    {
        foreach (var data in GameObject.FindAll<PrefabLightmapData>()) data.Record(RenderSettings.LightMaps);
    }

    void Record(Texture?[] sceneLightmaps)
    {
        var infos = new List<RendererInfo>();
        var textures = new List<Texture?>();
        foreach (var renderer in GameObject.GetAllInChildren<MeshRenderer>())
        {
            if ((uint)renderer.LightMapIndex >= sceneLightmaps.Length) continue;
            var texture = sceneLightmaps[renderer.LightMapIndex];
            if (!textures.Contains(texture)) textures.Add(texture);
            infos.Add(new() { renderer = renderer, lightmapIndex = textures.IndexOf(texture), lightmapOffsetScale = renderer.LightMapPlace });
        }
        m_RendererInfo = [.. infos];
        m_Lightmaps = [.. textures];
    }
}
