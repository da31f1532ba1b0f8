using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Packs loose icons into atlases, and releases unreferenced icons of both kinds.
partial class UIDynamicAtlas
{
    enum ResType { ATLAS, ICON }

    /// <summary>An unreferenced icon, whether it is packed, and when it expires.</summary>
    record struct RemoveResInfo(string name, ResType resType, float removeTime);

    const int InitialSize = 64, Padding = 1;

    /// <summary>The icons packed in the current pass, whose loose textures can be released.</summary>
    readonly List<string> releaseTextures = [];
    readonly Dictionary<string, RemoveResInfo> removeRefMap = [];
    readonly List<RemoveResInfo> due = [];

    float _cacheTime;
    int _packGradient = 9, _maxPackerSize = 512;
    int _currentAtlasId = 1;
    /// <summary>A packing pass is due.</summary>
    bool _rebuild;

    /// <summary>Seconds for which an unreferenced icon is kept.</summary>
    public float CacheTime { get => _cacheTime; set => _cacheTime = value; }
    /// <summary>The number of loose icons from which they are packed into an atlas.</summary>
    public int PackGradient { get => _packGradient; set => _packGradient = value; }
    /// <summary>The longest side of an atlas, in pixels.</summary>
    public int MaxAtlasSize { get => _maxPackerSize; set => _maxPackerSize = value; }

    /// <summary>Runs at most once per frame, so that icons that arrive together share an atlas.</summary>
    void Pack()
    {
        _rebuild = false;
        var remaining = new List<Texture>(iconTextureMap.Values);
        while (remaining.Count >= _packGradient && PackAtlas(remaining) is > 0 and var packed) remaining.RemoveRange(0, packed);
        if (releaseTextures.Count == 0) return;

        foreach (var (widget, name) in uiTextureIconMap.ToArray())
            if (atlasTextureMap.ContainsKey(name)) ShowPacked(widget, name);
        foreach (string name in releaseTextures)
        {
            TryReleaseTextureFromIcon(name);
            if (removeRefMap.TryGetValue(name, out var pending)) removeRefMap[name] = pending with { resType = ResType.ATLAS };
        }
        releaseTextures.Clear();
    }

    /// <summary>Returns how many icons, counted from the start of the list, were packed.</summary>
    int PackAtlas(List<Texture> icons)
    {
        string name = Name + " atlasTexture " + _currentAtlasId++;
        int width = InitialSize, height = InitialSize;
        var places = new List<Rect>();
        RectanglePacker.PackTextures(out var texture, icons, ref width, ref height, Padding, _maxPackerSize, places);
        if (texture is null || places.Count == 0)
        {
            DestroyNow(texture);
            return 0;
        }
        texture.Name = name;
        var atlas = new AtlasTemplate(texture);
        for (int i = 0; i < places.Count; i++)
        {
            string iconName = icons[i].Name;
            var place = places[i];
            atlas.textureAssetMap[iconName] = new(place.X, place.Y, place.Width, place.Height, iconName);
            atlasTextureMap[iconName] = atlas;
            releaseTextures.Add(iconName);
        }
        return places.Count;
    }

    void ReleaseDue()
    {
        if (removeRefMap.Count == 0) return;
        float now = RealTime.time;
        foreach (var pending in removeRefMap.Values)
            if (pending.removeTime <= now) due.Add(pending);
        foreach (var (name, type, _) in due)
        {
            removeRefMap.Remove(name);
            if (type == ResType.ATLAS) TryReleaseTextureFromAtlas(name);
            else TryReleaseTextureFromIcon(name);
        }
        due.Clear();
    }

    void TryReleaseTextureFromIcon(string name)
    {
        if (!iconTextureMap.Remove(name, out var texture)) return;
        ClearTextures(uiTextureIconMap, name, texture);
        DestroyNow(texture);
    }

    void TryReleaseTextureFromAtlas(string name)
    {
        if (!atlasTextureMap.Remove(name, out var atlas)) return;
        ClearTextures(uiTextureAtlasMap, name, atlas.atlasTexture);
        atlas.Remove(name);
        bool hasCachedIcons = atlas.textureAssetMap.Keys.Any(removeRefMap.ContainsKey);
        if (atlas.reference == 0 && !hasCachedIcons) atlas.Destroy();
    }

    static void ClearTextures(Dictionary<UITexture, string> map, string name, Texture texture)
    {
        foreach (var (widget, shown) in map)
        {
            if (shown != name) continue;
            map.Remove(widget);
            ClearTexture(widget, texture);
        }
    }

    /// <summary>Releases everything except the bundles, which it does not own.</summary>
    /// <param name="destoryUITexture">Destroys the widgets as well.</param>
    public void Release(bool destoryUITexture)
    {
        foreach (var atlas in atlasTextureMap.Values) atlas.Destroy();
        atlasTextureMap.Clear();
        foreach (var texture in iconTextureMap.Values) DestroyNow(texture);
        iconTextureMap.Clear();
        UITexture[] widgets = destoryUITexture ? [.. uiTextureIconMap.Keys, .. uiTextureAtlasMap.Keys] : [];
        uiTextureIconMap.Clear();
        uiTextureAtlasMap.Clear();
        foreach (var widget in widgets) Destroy(widget);
        removeRefMap.Clear();
        assetBundleMap.Clear();
        DestroyNow(_mainMaterial);
        DestroyNow(_grayMaterial);
        _mainMaterial = _grayMaterial = null;
        _mainShader = null;
    }
}
