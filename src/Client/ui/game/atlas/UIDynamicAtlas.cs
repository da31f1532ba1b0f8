using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>
/// An atlas of icons and portraits that is packed at run time. An icon comes with a texture of its own (it is "loose"); when there are enough
/// loose icons they are packed, so that their widgets batch into one draw call. An icon is forgotten when no widget has shown it for the cache
/// time. Scripts may hold its texture, so that is left to the garbage collector.
/// </summary>
public sealed partial class UIDynamicAtlas : DynamicAtlas
{
    const int InitialSize = 64, Padding = 1;

    /// <summary>By name, in order of arrival.</summary>
    readonly OrderedDictionary<string, Icon> icons = [];
    float _cacheTime;
    int _packGradient = 9, _maxPackerSize = 512;
    int _currentAtlasId = 1;
    /// <summary>A packing pass is due.</summary>
    bool _rebuild;

    /// <summary>Seconds for which an icon is kept that no widget shows.</summary>
    public float CacheTime { get => _cacheTime; set => _cacheTime = value; }
    /// <summary>The number of loose icons from which they are packed into an atlas.</summary>
    public int PackGradient { get => _packGradient; set => _packGradient = value; }
    /// <summary>The longest side of an atlas, in pixels.</summary>
    public int MaxAtlasSize { get => _maxPackerSize; set => _maxPackerSize = value; }

    /// <summary>The number of widgets that show an icon of this atlas.</summary>
    public int ReferenceCount => icons.Values.Sum(static icon => icon.Widgets.Count);

    internal Picture? Find(string name) => icons.GetValueOrDefault(name);

    /// <param name="texture">Must be readable.</param>
    internal Picture AddTexture(string name, Texture texture)
    {
        texture.Name = name;
        texture.Wrap = WrapMode.ClampUntilRepeated;
        _rebuild = true;
        return icons[name] = new Icon(this, texture);
    }

    protected override void OnUpdate()
    {
        if (_rebuild) Pack();
        float now = RealTime.time;
        for (int i = icons.Count - 1; i >= 0; i--)
            if (icons.GetAt(i).Value is { Widgets.Count: 0 } icon && now >= icon.UnusedSince + _cacheTime) icons.RemoveAt(i);
    }

    protected override void OnDestroyed() => Destroy(GameObject);

    /// <summary>Runs at most once per frame, so that icons that arrive together share an atlas.</summary>
    void Pack()
    {
        _rebuild = false;
        List<Icon> loose = [.. icons.Values.Where(static icon => !icon.IsPacked)];
        while (loose.Count >= _packGradient && PackAtlas(loose) is > 0 and var packed) loose.RemoveRange(0, packed);
    }

    /// <summary>Returns how many icons, counted from the start of the list, were packed.</summary>
    int PackAtlas(List<Icon> loose)
    {
        int width = InitialSize, height = InitialSize;
        var places = new List<Rect>();
        RectanglePacker.PackTextures(out var atlas, loose.ConvertAll(static icon => icon.Texture), ref width, ref height, Padding, _maxPackerSize, places);
        if (atlas is not null) atlas.Name = $"{Name} atlasTexture {_currentAtlasId++}";
        for (int i = 0; i < places.Count; i++) loose[i].MoveTo(atlas!, places[i]);
        return places.Count;
    }

    sealed class Icon(UIDynamicAtlas owner, Texture texture) : Picture(texture)
    {
        public readonly HashSet<UITexture> Widgets = [];
        public float UnusedSince = RealTime.time;

        public override DynamicAtlas Atlas => owner;

        public override void Join(UITexture widget) => Widgets.Add(widget);

        public override void Leave(UITexture widget)
        {
            Widgets.Remove(widget);
            UnusedSince = RealTime.time;
        }

        public void MoveTo(Texture atlas, Rect area)
        {
            Texture = atlas;
            Area = area;
            // A callback may change what a widget shows.
            foreach (var widget in Widgets.ToArray()) widget.Redraw();
        }
    }
}
