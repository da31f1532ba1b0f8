using Client.Toolkit;

namespace Client.GameUI;

/// <summary>
/// The widgets that asked for resources in one frame, usually those of one window. Their bundles are loaded as one batch,
/// and none of them is visible before that has ended, except a label whose colour or alpha is written meanwhile.
/// </summary>
sealed class NewWidgets
{
    readonly List<UISprite> sprites = [];
    readonly List<UITexture> textures = [];
    readonly List<UILabel> labels = [];
    readonly HashSet<UIWidget> members = [];

    public bool IsEmpty => members.Count + labels.Count == 0;

    public void Add(UISprite sprite)
    {
        if (members.Add(sprite)) sprites.Add(sprite);
    }

    public void Add(UITexture texture)
    {
        if (members.Add(texture)) textures.Add(texture);
    }

    public void Add(UILabel label)
    {
        labels.Add(label);
        label.waitsForOthers = true;
    }

    public void LoadAndInitialise(BundleGroup bundles, IconCache icons)
    {
        foreach (var sprite in sprites)
            if (sprite != null) bundles.AddAtlas(sprite.AtlasName, sprite.usesFrameAtlas);
        foreach (var texture in textures)
        {
            if (texture == null || texture.isDynamic || !texture.NeedsIcon) continue;
            // The batch only fetches an icon bundle; the cache's own request keeps it open.
            bool isMissing = icons.NeedsBundle(texture.TexturePath, texture.TextureName);
            if (isMissing && bundles.AddIcons(texture.TexturePath)) icons.LoadIcon(texture.TexturePath, null);
        }
        bundles.Load(Initialise);
    }

    public void Initialise()
    {
        foreach (var sprite in sprites)
            if (sprite != null) PendingBundles.RunSafely(() => { sprite.InitAtlas(); sprite.CreatePanel(); }, sprite.AtlasName);
        foreach (var texture in textures)
            if (texture != null) PendingBundles.RunSafely(() => { texture.GetTexture(); texture.CreatePanel(); }, texture.TexturePath);
        foreach (var label in labels) label.waitsForOthers = false;
        UIInput.UpdateAllInput();
    }
}
