using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Shows one sprite of an atlas. Both are given by name, and the game loads the atlas.</summary>
public partial class UISprite : UIBasicSprite
{
    [Stored] UIAtlas? mAtlas;
    [Stored] string mSpriteName = "", mAtlasName = "";
    /// <summary>A legacy field: false hides the centre slice.</summary>
    [Stored] bool mFillCenter = true;
    [Stored] bool mGray;
    /// <summary>The cached sprite data, looked up again after every change.</summary>
    UISpriteData? mSprite;
    bool blink;

    /// <summary>
    /// Gives the sprite its picture's own size when the atlas has loaded, in place of a size that a script has set before. On for a sprite of
    /// <c>UISprite.Create</c>, and without effect on one that is sliced or has all four sides anchored.
    /// </summary>
    [Stored] public bool PerfectAfterLoad;
    /// <summary>The size that the sprite's picture has given it. A script may have set another one since.</summary>
    [Stored] int nativeWidth, nativeHeight;

    internal override WidgetType widgetType => WidgetType.Sprite;

    /// <summary>
    /// Null until the atlas that <see cref="AtlasName"/> names has loaded. For another sprite's picture, set that name too: an atlas that no
    /// sprite names is unloaded.
    /// </summary>
    public UIAtlas? atlas
    {
        get => mAtlas.OrNull();
        set
        {
            if (hasBeenDestroyed || mAtlas == value) return;
            mAtlas = value;
            if (mSpriteName.Length == 0 && atlas?.spriteList is [var first, ..]) mSpriteName = first.name;
            ForgetSprite();
            RebindPanel();
        }
    }

    /// <summary>
    /// Its name in the atlas. A new <see cref="AtlasName"/> empties it. An empty name shows the atlas's first sprite: <see cref="Clear"/> takes
    /// the picture away. Another picture of the same atlas keeps the size of the first until the sprite is hidden and shown: call
    /// <see cref="MakePixelPerfect"/> after each change, or turn <see cref="PerfectAfterLoad"/> off.
    /// </summary>
    public string spriteName
    {
        get => mSpriteName;
        set
        {
            if (!string.IsNullOrEmpty(value)) EndClear();
            if (Set(ref mSpriteName, value ?? "")) ForgetSprite();
        }
    }

    /// <summary>Whether the atlas has the sprite.</summary>
    public bool isValid => GetAtlasSprite() is not null;

    internal bool fillCenter
    {
        get => centerType != AdvancedType.Invisible;
        set
        {
            if (value == fillCenter) return;
            centerType = value ? AdvancedType.Sliced : AdvancedType.Invisible;
            MarkAsChanged();
        }
    }

    /// <summary>Without a gray shader variant the sprite keeps its colours.</summary>
    public bool Gray
    {
        get => mGray;
        set { if (Set(ref mGray, value) && Running) InitGray(); }
    }

    /// <summary>Adds the colour to the texture instead of multiplying it, so black has no effect.</summary>
    internal bool Blink
    {
        get => blink;
        set
        {
            blink = value;
            RebindPanel();
        }
    }

    /// <summary>Falls back to the normal material when the gray or blink shader variant is missing.</summary>
    public override Material? material
    {
        get
        {
            if (atlas is not { } from) return null;
            var look = mGray ? from.MakeGrayMaterial() : blink ? from.MakeBlinkMaterial() : null;
            return look ?? from.spriteMaterial;
        }
    }
    [HideFromLua]
    public override Texture? mainTexture => atlas?.texture;

    public override Vector4 border =>
        GetAtlasSprite() is { } sprite ? new(sprite.borderLeft, sprite.borderBottom, sprite.borderRight, sprite.borderTop) : default;
    /// <summary>A nine-sliced sprite has none: stretched to a page, it would draw a haze around its widget.</summary>
    protected override Vector4 edge => KeepsBorders ? default : GetAtlasSprite()?.edge ?? default;
    public override float pixelSize => atlas?.pixelSize ?? 1;
    public override bool premultipliedAlpha => atlas?.premultipliedAlpha == true;

    public override int minWidth
    {
        get
        {
            if (!KeepsBorders || GetAtlasSprite() is not { } sprite) return base.minWidth;
            int borders = (int)MathF.Round((sprite.borderLeft + sprite.borderRight) * pixelSize);
            return Math.Max(Even(borders + (int)MathF.Round(pixelSize) * (sprite.paddingLeft + sprite.paddingRight)), 2);
        }
    }

    /// <summary>Unlike in <see cref="minWidth"/>, the padding is not scaled by the pixel size.</summary>
    public override int minHeight
    {
        get
        {
            if (!KeepsBorders || GetAtlasSprite() is not { } sprite) return base.minHeight;
            int borders = (int)MathF.Round((sprite.borderBottom + sprite.borderTop) * pixelSize);
            return Math.Max(Even(borders + sprite.paddingBottom + sprite.paddingTop), 2);
        }
    }

    public override Vector4 drawingDimensions => CutDimensions(PaddingInUnits(), new Vector2(border.X + border.Z, border.Y + border.W) * pixelSize);

    /// <summary>The transparent padding that the atlas has trimmed, in widget units.</summary>
    Vector4 PaddingInUnits()
    {
        if (type == Type.Tiled || GetAtlasSprite() is not { } sprite) return default;
        var padding = new Vector4(sprite.paddingLeft, sprite.paddingBottom, sprite.paddingRight, sprite.paddingTop);
        if (type is not (Type.Simple or Type.Filled)) return pixelSize == 1 ? padding : Vector4.Round(padding * pixelSize);

        // The padding is stretched with the sprite.
        var size = PaddedSize(sprite);
        int freeX = OddPadding(size.Width), freeY = OddPadding(size.Height);
        padding += new Vector4(0, 0, freeX, freeY);
        float x = (float)mWidth / Math.Max(1, size.Width + freeX), y = (float)mHeight / Math.Max(1, size.Height + freeY);
        return padding * new Vector4(x, y, x, y);
    }

    static (int Width, int Height) PaddedSize(UISpriteData sprite) =>
        (sprite.width + sprite.paddingLeft + sprite.paddingRight, sprite.height + sprite.paddingBottom + sprite.paddingTop);

    /// <summary>Takes the picture's own size, unless it is tiled or nine-sliced. Does nothing before the atlas has loaded.</summary>
    public override void MakePixelPerfect()
    {
        if (GetAtlasSprite() is not { } sprite) return;
        base.MakePixelPerfect();
        if (type == Type.Tiled || type is not (Type.Simple or Type.Filled) && sprite.hasBorder) return;
        var size = PaddedSize(sprite);
        SetDimensions(Even(size.Width * pixelSize), Even(size.Height * pixelSize));
        (nativeWidth, nativeHeight) = (mWidth, mHeight);
    }

    /// <summary>Without a name, the atlas's first sprite is used.</summary>
    public UISpriteData? GetAtlasSprite()
    {
        if (mSprite is not null || atlas is not { } from) return mSprite;
        if (mSpriteName.Length > 0) mSprite = from.GetSprite(mSpriteName);
        else if (from.spriteList.Count > 0)
        {
            mSprite = from.spriteList[0];
            if (mSprite is null) JLog.LogMistake("{0} seems to have a null sprite!", from.Name);
            else mSpriteName = mSprite.name;
        }
        return mSprite;
    }

    void ForgetSprite()
    {
        mSprite = null;
        MarkAsChanged();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (mChanged) mSprite = null;
    }

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        if (mainTexture is not { } texture) return;
        if (GetAtlasSprite() is not { } sprite)
        {
            atlas?.WarnOfMissingSprite(mSpriteName);
            return;
        }
        var (outer, inner) = AreasIn(texture, sprite);
        int start = verts.size;
        Fill(verts, uvs, cols, outer, inner);
        onPostFill?.Invoke(this, start, verts, uvs, cols);
    }

    /// <summary>The sprite's UV rectangle, and the one inside its border.</summary>
    protected static (Rect Outer, Rect Inner) AreasIn(Texture texture, UISpriteData sprite)
    {
        var outer = new Rect(sprite.x, sprite.y, sprite.width, sprite.height);
        var inner = new Rect(sprite.x + sprite.borderLeft, sprite.y + sprite.borderTop,
            sprite.width - sprite.borderLeft - sprite.borderRight, sprite.height - sprite.borderBottom - sprite.borderTop);
        return (Convert(outer), Convert(inner));

        Rect Convert(Rect pixels) => PentoMath.ConvertToTexCoords(pixels, texture.Width, texture.Height, needWepbScale: true);
    }

    /// <summary>
    /// An ordinary sprite, also when called on another class. It has no picture and depth 0: set <see cref="AtlasName"/> and then
    /// <see cref="spriteName"/>.
    /// </summary>
    public static new UISprite Create(GameObject? parent) => Create("Sprite", parent);

    /// <summary>
    /// An ordinary sprite, also when called on another class. It has no picture and depth 0: set <see cref="AtlasName"/> and then
    /// <see cref="spriteName"/>.
    /// </summary>
    /// <param name="name">The object's name.</param>
    public static UISprite Create(string name, GameObject? parent)
    {
        var sprite = PentoTools.AddChild(parent).Add<UISprite>();
        sprite.Name = name;
        sprite.PerfectAfterLoad = true;
        return sprite;
    }

    /// <summary>
    /// An ordinary sprite above the parent's other widgets. It takes its picture's own size when the atlas has loaded: turn
    /// <see cref="PerfectAfterLoad"/> off to set another. Null without a parent.
    /// </summary>
    /// <param name="name">The object's name.</param>
    /// <param name="atlas">Its name in "gui/Atlas".</param>
    public static UISprite? Create(string name, GameObject? parent, string atlas, string sprite)
    {
        if (parent == null) return null;
        int depth = PentoTools.CalculateNextDepth(parent);
        var made = ResCommon.instance.getSpriteFromPool?.Invoke().OrNull();
        if (made is null) made = Create(name, parent);
        else
        {
            made.RemoveFromPanel();
            PentoTools.Adopt(made.GameObject, parent);
            made.Name = name;
            made.PerfectAfterLoad = true;
        }
        made.AtlasName = atlas;
        made.spriteName = sprite;
        made.depth = depth;
        return made;
    }
}
