using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Shows a texture or a region of it. The texture is set directly, or loaded by the game from a name and path.</summary>
public partial class UITexture : UIBasicSprite
{
    const string DefaultShader = "Unlit/Transparent Colored", BorderShader = "Unlit/CameraRenderAlphaBlend";

    static readonly PropertyId alphaOffset = "_AlphaOffset";

    [Stored] Rect mRect = new(0, 0, 1, 1);
    [Stored] Texture? mTexture;
    /// <summary>Its texture is used if none is set directly.</summary>
    [Stored] Material? mMat;
    [Stored] Shader? mShader;
    [Stored] Vector4 mBorder;
    [Stored] bool mFixedAspect;
    /// <summary>Whether the texture has premultiplied alpha; -1 until first queried.</summary>
    int mPMA = -1;
    /// <summary>The name by which the shader was chosen.</summary>
    [Stored] public string mShaderName = "";

    internal override WidgetType widgetType => WidgetType.Texture;

    [HideFromLua]
    public override Material? material
    {
        get => mGray && grayMaterial.OrNull() is { } gray ? gray : mMat.OrNull();
        set
        {
            if (mMat == value) return;
            mMat = value;
            inherited = false;
            mShader = null;
            grayShaderLookedUp = false;
            RefreshBatching();
        }
    }

    public override Texture? mainTexture
    {
        get => mGray && grayMaterial.OwnTexture() is { } gray ? gray : mBlur && blurTexture.OrNull() is { } blurred ? blurred : OwnTexture;
        set
        {
            if (mTexture == value) return;
            SetTexture(value);
        }
    }

    Texture? OwnTexture => mTexture.OrNull() ?? mMat.OwnTexture();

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
            if (mGray) InitGray();
            RefreshBatching();
        }
    }

    Shader? PlainShader => mShader.OrNull() ?? (mShader = ResCommon.FindShader(DefaultShader));

    /// <summary>An unknown name is ignored.</summary>
    public string ShaderName
    {
        get => mShaderName;
        set
        {
            if (ResCommon.FindShader(value) is not { } found) return;
            if (mMat != null) mMat.Shader = found;
            shader = found;
            mShaderName = value;
            RebindPanel();
        }
    }

    public override bool premultipliedAlpha
    {
        get
        {
            if (mPMA < 0) mPMA = mMat.IsPremultiplied() ? 1 : 0;
            return mPMA == 1;
        }
    }

    /// <summary>The nine-slice border in pixels: left, bottom, right and top.</summary>
    public override Vector4 border { get => mBorder; set => Change(ref mBorder, value); }

    /// <summary>The part of the texture that is shown, 0 to 1.</summary>
    public Rect uvRect { get => mRect; set => Change(ref mRect, value); }

    /// <summary>Keeps the texture's aspect ratio by letterboxing.</summary>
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

    public void SetTexture(Texture? tex)
    {
        mTexture = tex;
        inherited = false;
        if (mGray) InitGray();
        RefreshBatching();
    }

    public void SetMainTexAndForceUpdate(Texture? tex)
    {
        if (mTexture == tex) return;
        drawCall = null;
        dirty = true;
        SetTexture(tex);
    }

    void RefreshBatching()
    {
        mPMA = -1;
        MarkAsChanged();
        RebindPanel();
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
            return CutDimensions(mainTexture is { } texture ? OddPaddingInUnits(new(texture.Width, texture.Height)) : default, borders);
        }
    }

    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (type == Type.Tiled || mainTexture is not { } texture) return;
        if (type is Type.Simple or Type.Filled || !hasBorder) SetDimensions(Even(texture.Width), Even(texture.Height));
    }

    public void SetSize(int width, int height) => SetDimensions(width, height);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (mFixedAspect && mainTexture is { } texture) drawRegion = RegionFor(Even(texture.Width) / (float)Even(texture.Height));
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
        if (mainTexture is not { } texture) return;
        if (!useDynamicAtlas || dynamicAtlas.OrNull()?.GetouterAndInner(this, out var outer, out var inner) != true)
        {
            float w = AuthoredSize(texture.Width), h = AuthoredSize(texture.Height);
            outer = mRect;
            inner = Rect.Between(new(mRect.X + mBorder.X / w, mRect.Y + mBorder.Y / h), new(mRect.Right - mBorder.Z / w, mRect.Top - mBorder.W / h));
        }
        int start = verts.size;
        Fill(verts, uvs, cols, outer, inner);
        onPostFill?.Invoke(this, start, verts, uvs, cols);
    }

    /// <summary>A dimension at the authored size, to which borders refer: images may be stored scaled down.</summary>
    static int AuthoredSize(int stored) => ResCommon.instance.UIWebpScale is var scale and > 0 and < 1 ? Even((int)(stored / scale)) : stored;

    public static new UITexture Create(GameObject? parent)
    {
        var made = PentoTools.AddChild(parent).Add<UITexture>();
        made.Name = "Sprite";
        return made;
    }

    /// <summary>Takes a pooled widget, which gets a depth above the parent's other widgets, or else creates one.</summary>
    public static UITexture Create(string textureName, GameObject? parent, string texturePath)
    {
        var made = ResCommon.instance.getUITexturePool?.Invoke().OrNull();
        if (made is null)
        {
            made = PentoTools.AddChild(parent).Add<UITexture>();
            made.Name = textureName;
        }
        else
        {
            int depth = PentoTools.CalculateNextDepth(parent);
            made.RemoveFromPanel();
            PentoTools.Adopt(made.GameObject, parent);
            made.Name = "UITexture";
            made.depth = depth;
        }
        made.ChangeSprite(textureName, texturePath);
        return made;
    }

    /// <summary>The width and height arguments are ignored.</summary>
    public static UITexture Create(string name, GameObject? parent, string texturePath, int width, int height)
    {
        var made = Create(name, parent, texturePath);
        made.Name = name;
        return made;
    }
}
