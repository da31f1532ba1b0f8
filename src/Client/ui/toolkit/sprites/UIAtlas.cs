using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Many pictures in one texture, each under its name. An atlas may answer for another one (its replacement), so that all
/// sprites change their looks at once.
/// </summary>
public sealed partial class UIAtlas : ScriptBehaviour
{
    public enum Coordinates { Pixels, TexCoords }

    /// <summary>How older atlases tell a sprite: its area and the part inside its borders, in pixels from the top left or in texture coordinates.</summary>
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
    /// <summary>Seconds for which it stays loaded when nothing shows it.</summary>
    [Stored] public int CacheTime;
    [Stored] public bool refreshRelated;
    /// <summary>-1 until somebody asks whether the texture's colours are already multiplied by their alpha.</summary>
    int mPMA = -1;
    readonly Dictionary<string, int> mSpriteIndices = [];
    /// <summary>How many pictures the index was made of; two may have the same name.</summary>
    int indexed;

    // How its picture was packed and is to be decoded.
    [Stored] public FilterMode filterMode = FilterMode.Bilinear;
    [Stored] public int pngZipLevel, alphaZipLevel;
    [Stored] public bool beWithPng, losslessWebp, decodeAsync;

    // The same picture through other forms of its shader, made when a sprite first wants them.
    Material? gMaterial, blinkMaterail;
    readonly List<string> missingShaders = [];
    string? defaultSpriteName;

    /// <summary>Which object shows which resource, as the game counts them.</summary>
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
                DropLooks();
                MarkAsChanged();
            }
        }
    }

    /// <summary>What a gray sprite is drawn with; none before one has asked for it, or when the game has no gray form of the shader.</summary>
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

    /// <summary>The atlas that answers instead of this one. It cannot lead back here.</summary>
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

    /// <summary>From now on every name shows this one picture. For an atlas that stands in for others.</summary>
    public void UseAsDefaultAtlas(string spriteName)
    {
        JLog.Log("UIAtlas.UseAsDefaultAtlas atlas[{0}] will force use this spriteName[{1}].", Name, spriteName);
        defaultSpriteName = spriteName;
    }

    public UISpriteData? GetSprite(string? name)
    {
        if (string.IsNullOrEmpty(name)) return null;
        if (string.IsNullOrEmpty(defaultSpriteName)) return GetSpriteInternal(name);
        if (GetSpriteInternal(defaultSpriteName) is not { } standIn) return null;
        var copy = new UISpriteData();
        copy.CopyFrom(standIn);
        copy.name = name;
        return copy;
    }

    /// <summary>By way of an index, which is made anew when the list has changed under it.</summary>
    UISpriteData? GetSpriteInternal(string name)
    {
        if (replacement is { } other) return other.GetSprite(name);
        var list = spriteList;
        if (indexed != list.Count) MarkSpriteListAsChanged();
        if (Indexed(name) is { } known) return known;
        int at = list.FindIndex(sprite => sprite.name == name);
        if (at < 0) return null;
        MarkSpriteListAsChanged();
        return list[at];
    }

    UISpriteData? Indexed(string name) =>
        mSpriteIndices.TryGetValue(name, out int at) && at < mSprites.Count && mSprites[at].name == name ? mSprites[at] : null;

    public void MarkSpriteListAsChanged()
    {
        mSpriteIndices.Clear();
        indexed = mSprites.Count;
        for (int i = 0; i < mSprites.Count; i++) mSpriteIndices.TryAdd(mSprites[i].name, i);
    }

    public void SortAlphabetically()
    {
        mSprites.Sort(static (a, b) => string.CompareOrdinal(a.name, b.name));
        MarkSpriteListAsChanged();
    }

    public List<string> GetListOfSprites() => [.. spriteList.Select(static sprite => sprite.name).Where(static name => name.Length > 0)];

    /// <summary>The name of any sprite that begins with the text; none when there is no such sprite.</summary>
    public string? GetRandomSprite(string startsWith)
    {
        var matching = GetListOfSprites().FindAll(name => name.StartsWith(startsWith, StringComparison.Ordinal));
        return matching.Count > 0 ? matching[Random.Shared.Next(matching.Count)] : null;
    }

    /// <summary>True when the other atlas is this one or answers for it.</summary>
    public bool References(UIAtlas? atlas) => atlas != null && (atlas == this || replacement is { } next && next.References(atlas));

    public static bool CheckIfRelated(UIAtlas? a, UIAtlas? b) => a != null && b != null && (a.References(b) || b.References(a));

    /// <summary>Every sprite that shows the atlas looks at it anew.</summary>
    public void MarkAsChanged()
    {
        foreach (var sprite in GameObject.FindAll<UISprite>())
            if (CheckIfRelated(this, sprite.atlas)) sprite.OnAtlasChanged();
    }

    /// <summary>None when the atlas has no texture yet, or the game no gray form of its shader.</summary>
    internal Material? MakeGrayMaterial() =>
        replacement is { } other ? other.MakeGrayMaterial() : gMaterial.OrNull() ?? (gMaterial = MakeLook("_Gray"));

    internal Material? MakeBlinkMaterial() =>
        replacement is { } other ? other.MakeBlinkMaterial() : blinkMaterail.OrNull() ?? (blinkMaterail = MakeLook("_Blink"));

    Material? MakeLook(string suffix)
    {
        if (material.OrNull() is not { } source || texture is not { } picture) return null;
        string name = source.Shader.Name + suffix;
        if (missingShaders.Contains(name)) return null;
        if (ResCommon.FindShader(name) is { } shader) return new Material(shader) { Name = Name + suffix, MainTexture = picture };
        missingShaders.Add(name);
        return null;
    }

    void DropLooks()
    {
        Destroy(gMaterial);
        Destroy(blinkMaterail);
        gMaterial = blinkMaterail = null;
        missingShaders.Clear();
    }

    protected override void OnDestroyed() => DropLooks();

    /// <summary>Takes over what an older atlas tells.</summary>
    void Upgrade()
    {
        var size = mCoordinates == Coordinates.TexCoords && texture is { } picture ? new(picture.Width, picture.Height) : System.Numerics.Vector2.One;
        foreach (var old in sprites)
        {
            Rect outer = Placed(old.outer), inner = Placed(old.inner);
            var sprite = new UISpriteData { name = old.name };
            sprite.SetRect((int)outer.X, (int)outer.Y, (int)outer.Width, (int)outer.Height);
            sprite.SetBorder((int)(inner.X - outer.X), (int)(outer.Top - inner.Top), (int)(outer.Right - inner.Right), (int)(inner.Y - outer.Y));
            mSprites.Add(sprite);
        }
        sprites.Clear();

        // Texture coordinates count from below.
        Rect Placed(Rect area) => mCoordinates == Coordinates.Pixels ? area
            : new(MathF.Round(area.X * size.X), MathF.Round((1 - area.Top) * size.Y), MathF.Round(area.Width * size.X), MathF.Round(area.Height * size.Y));
    }
}
