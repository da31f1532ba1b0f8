using Client.Toolkit;

namespace Client.GameUI;

// Widgets that have come in one frame, usually those of one window, get what they show together: their bundles are loaded
// as one batch, and none of them is seen before that is done.
public sealed partial class UIResourceManager
{
    /// <summary>The widgets of a frame. Labels keep the alpha that they will be shown with.</summary>
    sealed class Group
    {
        public readonly List<UISprite> Sprites = [];
        public readonly List<UITexture> Textures = [];
        public readonly List<(UILabel Label, float Alpha)> Labels = [];
        public readonly HashSet<UIWidget> Members = [];

        public bool IsEmpty => Sprites.Count + Textures.Count + Labels.Count == 0;
    }

    /// <summary>Those of the present frame.</summary>
    Group coming = new();

    internal void PushSpriteIntoResInitList(UISprite sp)
    {
        if (coming.Members.Add(sp)) coming.Sprites.Add(sp);
    }

    internal void PushTextureIntoResInitList(UITexture tex)
    {
        if (coming.Members.Add(tex)) coming.Textures.Add(tex);
    }

    /// <summary>A copy of a label that is hidden here was made without an alpha.</summary>
    internal void PushLabelIntoResInitList(UILabel lb)
    {
        coming.Labels.Add((lb, lb.alpha > 0 ? lb.alpha : 1));
        lb.alpha = 0;
    }

    /// <summary>Hot. The panels call this in every frame, when all widgets have said what they need.</summary>
    internal void ProcessResRequest()
    {
        if (!coming.IsEmpty) Serve(coming);
    }

    void Serve(Group group)
    {
        coming = new Group();
        if (UIHelper.openWindowSyn) GetAtlases(BundlesOf(group), () => Initialise(group), absolutePath: true);
        else Initialise(group);
    }

    /// <summary>The bundles that the group needs and that are not open. Icons are kept by a request of their own.</summary>
    List<string> BundlesOf(Group group)
    {
        var bundles = new List<string>();
        foreach (var sprite in group.Sprites)
        {
            if (sprite == null || sprite.AtlasName.Length == 0) continue;
            string path = GetAtlasPath(sprite.AtlasName, false);
            if (!bundles.Contains(path)) bundles.Add(path);
        }
        foreach (var texture in group.Textures)
        {
            if (texture == null || texture.isDynamic || texture.TexturePath.Length == 0 || texture.TextureName.Length == 0) continue;
            if (IconBundleCacheMap.ContainsKey(texture.TexturePath) || TextureCacheMap.ContainsKey(IconKey(texture.TexturePath, texture.TextureName))) continue;
            string path = GetUrlFromIconPath(texture.TexturePath);
            if (bundles.Contains(path)) continue;
            bundles.Add(path);
            LoadIcon(texture.TexturePath, null);
        }
        return bundles;
    }

    static void Initialise(Group group)
    {
        foreach (var sprite in group.Sprites)
            if (sprite != null) Tell(() => { sprite.InitAtlas(); sprite.CreatePanel(); }, sprite.AtlasName);
        foreach (var texture in group.Textures)
            if (texture != null) Tell(() => { texture.GetTexture(); texture.CreatePanel(); }, texture.TexturePath);
        foreach (var (label, alpha) in group.Labels)
            if (label != null && label.alpha == 0) label.alpha = alpha;
        UIInput.UpdateAllInput();
    }
}
