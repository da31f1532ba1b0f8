using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Named sprites in one texture. An atlas may redirect to a replacement, which reskins all its sprites at once.</summary>
public sealed partial class UIAtlas : ScriptBehaviour
{
    public enum Coordinates { Pixels, TexCoords }

    /// <summary>The legacy sprite format: the outer rectangle and the one inside the border, in pixels from the top left or in UVs.</summary>
    internal sealed partial class Sprite
    {
        [Stored] public string name = "";
        [Stored] public Rect outer, inner;
    }

    [Stored] Material? material;
    [Stored] List<UISpriteData> mSprites = [];
    [Stored] float mPixelSize = 1;
    [Stored] UIAtlas? mReplacement;
    [Stored] Coordinates mCoordinates;
    [Stored] List<Sprite> sprites = [];
    /// <summary>Seconds for which it stays loaded when it is unreferenced.</summary>
    [Stored] public int CacheTime;
    /// <summary>Scripts may set it; it has no effect.</summary>
    [Stored] public bool refreshRelated;
    /// <summary>Whether the texture has premultiplied alpha; -1 until first queried.</summary>
    int mPMA = -1;
    readonly Dictionary<string, int> mSpriteIndices = [];
    /// <summary>The sprite count when the index was built; it differs from the index's size if names repeat.</summary>
    int indexedCount;

    // How the texture was compressed and how to decode it. Nothing reads the zip levels, nor decodeAsync: UIHelper.UIUseAsynDecode decides.
    [Stored] public FilterMode filterMode = FilterMode.Bilinear;
    [Stored] public int pngZipLevel, alphaZipLevel;
    [Stored] public bool beWithPng, losslessWebp, decodeAsync;

    // Materials with the gray and blink shader variants, created on demand.
    Material? gMaterial, blinkMaterail;
    readonly List<string> missingShaders = [];
    /// <summary>The names that a warning has told.</summary>
    readonly HashSet<string> missingSprites = [];
    string? defaultSpriteName;

    /// <summary>For scripts: returns which object references which resource. The client sets it and never calls it.</summary>
    public static Func<Dictionary<GameObject, string>>? DelGetSpriteAtlasMap;

    public Material? spriteMaterial
    {
        get => replacement is { } other ? other.spriteMaterial : material.OrNull();
        set
        {
            if (replacement is { } other) other.spriteMaterial = value;
            else if (material != value)
            {
                material = value;
                mPMA = -1;
                DestroyVariantMaterials();
                MarkAsChanged();
            }
        }
    }

    /// <summary>Null until a gray sprite has needed it, or when the shader has no gray variant.</summary>
    public Material? grayMaterial
    {
        get => replacement is { } other ? other.grayMaterial : gMaterial.OrNull();
        set { if (replacement is { } other) other.grayMaterial = value; else gMaterial = value; }
    }

    public Texture? texture => spriteMaterial.OwnTexture();

    public bool premultipliedAlpha
    {
        get
        {
            if (replacement is { } other) return other.premultipliedAlpha;
            if (mPMA < 0) mPMA = material.IsPremultiplied() ? 1 : 0;
            return mPMA == 1;
        }
    }

    public float pixelSize
    {
        get => replacement is { } other ? other.pixelSize : mPixelSize;
        set
        {
            if (replacement is { } other) other.pixelSize = value;
            else if (mPixelSize != value)
            {
                mPixelSize = value;
                MarkAsChanged();
            }
        }
    }

    /// <summary>A script may add a <see cref="UISpriteData"/> of its own, for another part of the texture.</summary>
    public List<UISpriteData> spriteList
    {
        get
        {
            if (replacement is { } other) return other.spriteList;
            if (mSprites.Count == 0) Upgrade();
            return mSprites;
        }
        set
        {
            if (replacement is { } other) other.spriteList = value;
            else
            {
                mSprites = value;
                MarkSpriteListAsChanged();
            }
        }
    }

    /// <summary>The atlas that this one redirects to. A value that would form a cycle is replaced by null.</summary>
    public UIAtlas? replacement
    {
        get => mReplacement.OrNull();
        set
        {
            if (value != null && value.References(this)) value = null;
            if (mReplacement == value) return;
            mReplacement = value;
            MarkAsChanged();
        }
    }

    /// <summary>
    /// Gives every sprite name the picture of this one sprite, for a placeholder atlas. Sprites that are shown already change after
    /// <see cref="MarkAsChanged"/>.
    /// </summary>
    public void UseAsDefaultAtlas(string spriteName)
    {
        JLog.Log("UIAtlas.UseAsDefaultAtlas atlas[{0}] will force use this spriteName[{1}].", Name, spriteName);
        defaultSpriteName = spriteName;
    }

    /// <summary>Null when the atlas has no such sprite.</summary>
    public UISpriteData? GetSprite(string? name)
    {
        if (string.IsNullOrEmpty(name)) return null;
        if (string.IsNullOrEmpty(defaultSpriteName)) return GetSpriteInternal(name);
        if (GetSpriteInternal(defaultSpriteName) is not { } placeholder) return null;
        var copy = new UISpriteData();
        copy.CopyFrom(placeholder);
        copy.name = name;
        return copy;
    }

    /// <summary>Once for each name: a misspelt one shows nothing.</summary>
    internal void WarnOfMissingSprite(string name)
    {
        const int mostNames = 50;
        if (name.Length == 0 || !missingSprites.Add(name)) return;
        string[] names = spriteList.Select(static sprite => sprite.name).Order(StringComparer.Ordinal).ToArray();
        JLog.LogWarning("The atlas {0} has no sprite {1}. It has: {2}{3}", Name, name,
            string.Join(", ", names.Take(mostNames)), names.Length > mostNames ? $" and {names.Length - mostNames} others" : "");
    }

    /// <summary>Uses the name index, and rebuilds it if the list has changed.</summary>
    UISpriteData? GetSpriteInternal(string name)
    {
        if (replacement is { } other) return other.GetSprite(name);
        var list = spriteList;
        if (indexedCount != list.Count) MarkSpriteListAsChanged();
        if (FindIndexed(name) is { } known) return known;
        int at = list.FindIndex(sprite => sprite.name == name);
        if (at < 0) return null;
        MarkSpriteListAsChanged();
        return list[at];
    }

    UISpriteData? FindIndexed(string name) =>
        mSpriteIndices.TryGetValue(name, out int at) && at < mSprites.Count && mSprites[at].name == name ? mSprites[at] : null;

    /// <summary>Call it after changing the names in <see cref="spriteList"/>.</summary>
    public void MarkSpriteListAsChanged()
    {
        mSpriteIndices.Clear();
        indexedCount = mSprites.Count;
        for (int i = 0; i < mSprites.Count; i++) mSpriteIndices.TryAdd(mSprites[i].name, i);
    }

    public void SortAlphabetically()
    {
        mSprites.Sort(static (a, b) => string.CompareOrdinal(a.name, b.name));
        MarkSpriteListAsChanged();
    }

    /// <summary>The names of all sprites.</summary>
    public List<string> GetListOfSprites() => [.. spriteList.Select(static sprite => sprite.name).Where(static name => name.Length > 0)];

    /// <summary>A random sprite name with this prefix; null when there is none.</summary>
    public string? GetRandomSprite(string startsWith)
    {
        var matching = GetListOfSprites().FindAll(name => name.StartsWith(startsWith, StringComparison.Ordinal));
        return matching.Count > 0 ? matching[GameRandom.Source.Next(matching.Count)] : null;
    }

    /// <summary>True when the other atlas is this one or in its chain of replacements.</summary>
    public bool References(UIAtlas? atlas) => atlas != null && (atlas == this || replacement is { } next && next.References(atlas));

    /// <summary>Whether one of the two is the other or one of its replacements.</summary>
    public static bool CheckIfRelated(UIAtlas? a, UIAtlas? b) => a != null && b != null && (a.References(b) || b.References(a));

    /// <summary>Refreshes every sprite that uses this atlas.</summary>
    public void MarkAsChanged()
    {
        foreach (var sprite in GameObject.FindAll<UISprite>())
            if (CheckIfRelated(this, sprite.atlas)) sprite.OnAtlasChanged();
    }

    /// <summary>Null when the atlas has no texture yet or its shader has no gray variant.</summary>
    internal Material? MakeGrayMaterial() =>
        replacement is { } other ? other.MakeGrayMaterial() : gMaterial.OrNull() ?? (gMaterial = CreateVariantMaterial("_Gray"));

    internal Material? MakeBlinkMaterial() =>
        replacement is { } other ? other.MakeBlinkMaterial() : blinkMaterail.OrNull() ?? (blinkMaterail = CreateVariantMaterial("_Blink"));

    Material? CreateVariantMaterial(string suffix)
    {
        if (material.OrNull() is not { } source || texture is not { } image) return null;
        string name = source.Shader.Name + suffix;
        if (missingShaders.Contains(name)) return null;
        if (ResCommon.FindShader(name) is { } shader) return new Material(shader) { Name = Name + suffix, MainTexture = image };
        missingShaders.Add(name);
        return null;
    }

    void DestroyVariantMaterials()
    {
        Destroy(gMaterial);
        Destroy(blinkMaterail);
        gMaterial = blinkMaterail = null;
        missingShaders.Clear();
    }

    protected override void OnDestroyed() => DestroyVariantMaterials();

    /// <summary>Converts legacy sprite data.</summary>
    void Upgrade()
    {
        var size = mCoordinates == Coordinates.TexCoords && texture is { } image ? new(image.Width, image.Height) : System.Numerics.Vector2.One;
        foreach (var old in sprites)
        {
            Rect outer = Placed(old.outer), inner = Placed(old.inner);
            var sprite = new UISpriteData { name = old.name };
            sprite.SetRect((int)outer.X, (int)outer.Y, (int)outer.Width, (int)outer.Height);
            // Pixels count from the top, so a rectangle's Top is its lower edge here.
            sprite.SetBorder((int)(inner.X - outer.X), (int)(outer.Top - inner.Top), (int)(outer.Right - inner.Right), (int)(inner.Y - outer.Y));
            mSprites.Add(sprite);
        }
        sprites.Clear();

        // UVs start at the bottom, pixels at the top.
        Rect Placed(Rect area) => mCoordinates == Coordinates.Pixels ? area
            : new(MathF.Round(area.X * size.X), MathF.Round((1 - area.Top) * size.Y), MathF.Round(area.Width * size.X), MathF.Round(area.Height * size.Y));
    }
}
