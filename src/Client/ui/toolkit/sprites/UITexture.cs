using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Shows a texture or a region of it. The texture is set directly, or loaded by the game from a name and path. Everything else is a setting
/// that applies to each picture in turn.
/// </summary>
public partial class UITexture : UIBasicSprite
{
    const string DefaultShader = "Unlit/Transparent Colored", BorderShader = "Unlit/CameraRenderAlphaBlend";

    static readonly PropertyId alphaOffset = "_AlphaOffset";

    // "shown" is declared in UITexture.Resource.cs; "processed", its blurred or cut-out copy, in UITexture.Effects.cs.

    [Stored] Rect mRect = Picture.Whole;
    /// <summary>Its texture is shown when there is no other.</summary>
    [Stored] Material? mMat;
    [Stored] Shader? mShader;
    [Stored] Vector4 mBorder;
    [Stored] bool mFixedAspect;
    /// <summary>The name by which the shader was chosen.</summary>
    [Stored] public string mShaderName = "";

    internal override WidgetType widgetType => WidgetType.Texture;

    [HideFromLua]
    public override Material? material
    {
        get => mMat.OrNull();
        set
        {
            if (mMat == value) return;
            mMat = value;
            mShader = null;
            grayShaderLookedUp = false;
            Show(shown.Picture, shown.Call);   // without a picture, the texture of the new material
            RebindPanel();
        }
    }

    [HideFromLua]
    public override Shader? shader
    {
        get => mGray && GrayShader is { } gray ? gray : PlainShader;
        set
        {
            mShaderName = value.OrNull()?.Name ?? "";
            if (mShader == value) return;
            mShader = value;
            grayShaderLookedUp = false;
            RebindPanel();
        }
    }

    Shader? PlainShader => mShader.OrNull() ?? (mShader = ResCommon.FindShader(DefaultShader));

    /// <summary>A shader of the client or the game, such as "Unlit/Transparent Colored". An unknown name is ignored.</summary>
    public string ShaderName
    {
        get => mShaderName.Length > 0 ? mShaderName : DefaultShader;
        set
        {
            if (ResCommon.FindShader(value) is not { } found) return;
            shader = found;
            mShaderName = value;
        }
    }

    public override bool premultipliedAlpha => mMat.IsPremultiplied() || mShader.IsPremultiplied();

    /// <summary>The nine-slice border in pixels: left, bottom, right and top.</summary>
    public override Vector4 border { get => mBorder; set => Change(ref mBorder, value); }

    /// <summary>The part of the picture that is shown, 0 to 1. Outside of that it repeats, unless its texture clamps.</summary>
    public Rect uvRect
    {
        get => mRect;
        set
        {
            if (!Set(ref mRect, value)) return;
            if (NeedsProcessing != (processed is not null)) Redraw();
            else MarkAsChanged();
        }
    }

    /// <summary>Keeps the picture's aspect ratio by letterboxing.</summary>
    public bool fixedAspect
    {
        get => mFixedAspect;
        set
        {
            if (mFixedAspect == value) return;
            mFixedAspect = value;
            mDrawRegion = new(0, 0, 1, 1);
            MarkAsChanged();
        }
    }

    /// <summary>Fades the texture out towards its edges, over these fractions of its height and width.</summary>
    internal void InitBorderTransparent(float top, float bottom, float left, float right)
    {
        if (mMat == null) material = new Material(PlainShader);
        ShaderName = BorderShader;
        var widths = new Vector4(left, right, bottom, top);
        mMat!.Set(alphaOffset, widths);
        drawCall?.dynamicMaterial.OrNull()?.Set(alphaOffset, widths);
    }

    public override Vector4 drawingDimensions
    {
        get
        {
            var borders = mFixedAspect ? Vector2.Zero : new Vector2(mBorder.X + mBorder.Z, mBorder.Y + mBorder.W) * pixelSize;
            return CutDimensions(shown.Picture is { } picture ? OddPaddingInUnits(new(picture.Width, picture.Height)) : default, borders);
        }
    }

    /// <summary>A blurred picture has fewer pixels, but its tiles keep their size.</summary>
    protected override Vector2 TextureSize =>
        processed is not null && shown.Picture is { } picture ? new(picture.Width, picture.Height) : base.TextureSize;

    /// <summary>Takes the size of the picture, if that has arrived, unless it is tiled or nine-sliced.</summary>
    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (type == Type.Tiled || shown.Picture is not { } picture) return;
        if (type is Type.Simple or Type.Filled || !hasBorder) SetDimensions(Even(picture.Width), Even(picture.Height));
    }

    public void SetSize(int width, int height) => SetDimensions(width, height);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (mBlur && blurredWith != (power, radius, iterations)) Redraw();
        if (mFixedAspect && shown.Picture is { } picture) drawRegion = RegionFor(Even(picture.Width) / (float)Even(picture.Height));
    }

    /// <summary>The centred draw region with this aspect ratio.</summary>
    Vector4 RegionFor(float aspect)
    {
        if (aspect < (float)mWidth / mHeight)
        {
            float side = (mWidth - mHeight * aspect) / mWidth / 2;
            return new(side, 0, 1 - side, 1);
        }
        float end = (mHeight - mWidth / aspect) / mHeight / 2;
        return new(0, end, 1, 1 - end);
    }

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        if (mainTexture is not { } texture || shown.Picture is not { } picture) return;
        if (texture.Wrap == WrapMode.ClampUntilRepeated && MayRepeat) texture.Wrap = WrapMode.Repeat;
        Rect outer = mRect, inner = hasBorder ? InsideBorder(picture) : outer;
        if (processed is null && picture.IsPacked) (outer, inner) = (picture.ToTexture(outer), picture.ToTexture(inner));
        int start = verts.size;
        Fill(verts, uvs, cols, outer, inner);
        onPostFill?.Invoke(this, start, verts, uvs, cols);
    }

    /// <summary>
    /// Any shader but the default one may scroll the picture. Its own name counts, since a widget of a layout may lack <see cref="mShaderName"/>.
    /// </summary>
    bool MayRepeat => Repeats || IsPattern || mMat is not null || PlainShader is { } drawn && drawn.Name != DefaultShader;

    /// <summary>It is tiled in both directions. A strip, such as a shadow, would show its lower edge as a line above the upper one.</summary>
    bool IsPattern => type == Type.Tiled && !hasBorder && shown.Picture is { } tile && mWidth > Even(tile.Width) && mHeight > Even(tile.Height);

    Rect InsideBorder(Picture picture)
    {
        float w = AuthoredSize(picture.Width), h = AuthoredSize(picture.Height);
        return Rect.Between(new(mRect.X + mBorder.X / w, mRect.Y + mBorder.Y / h), new(mRect.Right - mBorder.Z / w, mRect.Top - mBorder.W / h));
    }

    /// <summary>A dimension at the authored size, to which borders refer: images may be stored scaled down.</summary>
    static int AuthoredSize(int stored) => ResCommon.instance.UIWebpScale is var scale and > 0 and < 1 ? Even((int)(stored / scale)) : stored;

    /// <summary>Shows nothing, at depth 0, until a script sets <see cref="mainTexture"/> or calls <see cref="ChangeSprite"/>.</summary>
    public static new UITexture Create(GameObject? parent)
    {
        var made = PentoTools.AddChild(parent).Add<UITexture>();
        made.Name = "Sprite";
        return made;
    }

    /// <summary>
    /// Shows an icon, above the parent's other widgets. It keeps its size when the icon has arrived; <see cref="MakePixelPerfect"/> gives
    /// it the picture's.
    /// </summary>
    /// <param name="textureName">The icon in that bundle.</param>
    /// <param name="texturePath">A bundle of icons in "gui/Icon".</param>
    public static UITexture Create(string textureName, GameObject? parent, string texturePath)
    {
        int depth = PentoTools.CalculateNextDepth(parent);
        var made = ResCommon.instance.getUITexturePool?.Invoke().OrNull();
        if (made is null)
        {
            made = PentoTools.AddChild(parent).Add<UITexture>();
            made.Name = textureName;
        }
        else
        {
            made.RemoveFromPanel();
            PentoTools.Adopt(made.GameObject, parent);
            made.Name = "UITexture";
        }
        made.depth = depth;
        made.ChangeSprite(textureName, texturePath);
        return made;
    }

    /// <inheritdoc cref="Create(string, GameObject, string)"/>
    /// <param name="name">The icon, which also names the object.</param>
    /// <param name="texturePath">A bundle of icons in "gui/Icon".</param>
    /// <param name="width">Ignored: set <see cref="UIWidget.width"/> and <see cref="UIWidget.height"/>.</param>
    public static UITexture Create(string name, GameObject? parent, string texturePath, int width, int height)
    {
        var made = Create(name, parent, texturePath);
        made.Name = name;
        return made;
    }
}
