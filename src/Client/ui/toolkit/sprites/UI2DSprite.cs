/*
 * Draws a region of a texture as a simple, tiled, filled or nine-sliced widget. The texture comes
 * from the sprite asset or, failing that, from the material. Area picks the pixels, which
 * drawingDimensions and MakePixelPerfect use for sizes and OnFill turns into UVs for the base
 * class's Fill. Setters that swap sprite, material or shader go through RefreshBatching, which
 * also rebinds the panel.
 */
using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Shows a standalone sprite that is not part of an atlas.</summary>
public sealed partial class UI2DSprite : UIBasicSprite
{
    [Stored] SpriteAsset? mSprite;
    [Stored] Material? mMat;
    [Stored] Shader? mShader;
    [Stored] Vector4 mBorder;
    [Stored] float mPixelSize = 1;

    /// <summary>Replaces the current sprite in the next frame.</summary>
    public SpriteAsset? nextSprite;

    internal override WidgetType widgetType => WidgetType.Texture;

    public SpriteAsset? sprite2D { get => mSprite.OrNull(); set { if (Set(ref mSprite, value)) RefreshBatching(); } }
    public override Material? material { get => mMat.OrNull(); set { if (Set(ref mMat, value)) RefreshBatching(); } }
    public override Texture? mainTexture => sprite2D?.texture.OrNull() ?? mMat.OwnTexture();
    public override Shader? shader
    {
        // A material's shader wins over mShader. With neither, the default is looked up once and
        // kept in the field directly, so reading causes no refresh.
        get => material?.Shader ?? mShader.OrNull() ?? (mShader = ResCommon.FindShader("Unlit/Transparent Colored"));
        set { if (Set(ref mShader, value)) RefreshBatching(); }
    }

    /// <summary>The sprite's border, unless the widget overrides it.</summary>
    public override Vector4 border
    {
        // A zero override counts as none, so setting zero brings the sprite's border back.
        get => mBorder != Vector4.Zero ? mBorder : sprite2D?.border ?? default;
        set => Change(ref mBorder, value);
    }
    public override float pixelSize => mPixelSize;
    public override bool premultipliedAlpha => mMat.IsPremultiplied();

    void RefreshBatching()
    {
        MarkAsChanged();
        RebindPanel();
    }

    Rect Area(Texture texture) => sprite2D is { area: { Width: > 0, Height: > 0 } part } ? part : new(0, 0, texture.Width, texture.Height);

    public override Vector4 drawingDimensions
    {
        get
        {
            if (type == Type.Tiled || mainTexture is not { } texture) return base.drawingDimensions;
            return CutDimensions(OddPaddingInUnits(Area(texture).Size), new Vector2(border.X + border.Z, border.Y + border.W) * pixelSize);
        }
    }

    /// <summary>Takes the picture's own size, unless it is tiled or nine-sliced.</summary>
    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        // A sliced widget without a border still takes the picture's size.
        if (type == Type.Tiled || mainTexture is not { } texture || type is not (Type.Simple or Type.Filled) && hasBorder) return;
        var size = Area(texture).Size * pixelSize;
        SetDimensions(Even(size.X), Even(size.Y));
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Null means nothing is waiting, so this cannot clear the sprite.
        if (nextSprite is null) return;
        sprite2D = nextSprite;
        nextSprite = null;
    }

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        if (mainTexture is not { } texture) return;
        var area = Area(texture);
        int start = verts.size;
        // The second rectangle is the area inside the border. In a 200x100 texture, area (50, 20,
        // 100, 40) with border 10, 5, 10, 5 gives outer UVs (0.25, 0.2, 0.5, 0.4) and inner (0.3,
        // 0.25, 0.4, 0.3).
        Fill(verts, uvs, cols, Part(area), Part(Rect.Between(new(area.X + border.X, area.Y + border.Y), new(area.Right - border.Z, area.Top - border.W))));
        onPostFill?.Invoke(this, start, verts, uvs, cols);

        Rect Part(Rect pixels) =>
            new(pixels.X / texture.Width, pixels.Y / texture.Height, pixels.Width / texture.Width, pixels.Height / texture.Height);
    }
}
