using System.Numerics;
using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Client.Actor;

/// <summary>The UI side of an avatar: the one-sprite atlas over its render texture, the atlas's material, and the sprite with its listener.</summary>
sealed class AvatarDisplay
{
    const string SpriteName = "playerAvatar";
    const string PlainShader = "J/UI/UIHeadMask", SingleColorShader = "Unlit/Transparent Colored Single Color";

    readonly UIAtlas mAvatarAtlas;
    readonly AvatarView view;
    Material? FullAvatarMat;
    UISprite? mUISprite;
    UIEventListener? mEventListener;
    /// <summary>Those of all sprites on which the avatar can be turned.</summary>
    readonly HashSet<UIEventListener> turnListeners = [];
    Action<GameObject, bool>? onPress;
    Action<GameObject, Vector2>? onDrag;
    bool mShowSingleColor;

    public AvatarDisplay(UIAtlas atlas, AvatarView view)
    {
        mAvatarAtlas = atlas;
        this.view = view;
        view.TextureChanged += OnTextureChanged;
    }

    public UIEventListener? Listener => mEventListener.OrNull();

    /// <summary>False when there is no material because its shader is missing.</summary>
    public bool TryCreateMaterial()
    {
        if (FullAvatarMat == null && ShaderManager.Instance.FindShader(PlainShader) is { } shader) FullAvatarMat = new Material(shader);
        return FullAvatarMat != null;
    }

    public UIAtlas Bind(UISprite sprite)
    {
        mUISprite = sprite;
        sprite.canDynamicBatch = false;
        sprite.width = view.Size.Width;
        sprite.height = view.Size.Height;
        WriteSpriteEntry();

        var go = sprite.GameObject;
        if (go.Get<BoxCollider>() is null) go.Add<BoxCollider>().Size = new(sprite.width, sprite.height, 0);
        mEventListener = UIEventListener.Get(go);
        return mAvatarAtlas;
    }

    public void Listen(Action<GameObject, bool> press, Action<GameObject, Vector2> drag)
    {
        mEventListener!.onPress = onPress = press;
        mEventListener.onDrag = onDrag = drag;
        turnListeners.Add(mEventListener);
    }

    public void Show(UISprite? sprite)
    {
        if (sprite == null || mAvatarAtlas == null) return;
        var material = GetFullAvatar();
        if (mShowSingleColor) material?.Shader = ShaderManager.Instance.FindShader(SingleColorShader)!;
        mAvatarAtlas.spriteMaterial = material;
        (sprite as UIExFrameASprite)?.Clear();
        sprite.ShowWithoutSize(mAvatarAtlas, SpriteName);
    }

    public void SetColliderBox(Vector3 center, Vector3 size)
    {
        if (mUISprite == null)
        {
            JLog.LogWarningOrError("Set Avatar info error: mUISprite is null, use SetUiSprite before SetBoxColliderInfo !!!");
            return;
        }
        if (mUISprite.GameObject.Get<BoxCollider>() is not { } collider) return;
        collider.Size = size;
        collider.Center = center;
    }

    public void SetSingleColor(bool on)
    {
        mShowSingleColor = on;
        // Off does not return to PlainShader: the avatar is then drawn like any other sprite.
        if (mAvatarAtlas.spriteMaterial is not null) UseShader(on ? SingleColorShader : "Unlit/Transparent Colored");
    }

    public void SetOutline(bool open, Color color, Vector2 scale, float threshold)
    {
        if (MaterialFor("OpenModelOutLine") is not { } material) return;
        if (open)
        {
            material.Set("OutlineColor", color);
            material.Set("OutlineThreshold", threshold);
            material.Set("OutlineScale", new Vector4(scale, 0, 0));
        }
        UseShader(open ? "J/UI/UIHeadMaskOutLine" : PlainShader);
    }

    /// <param name="widths">Left, right, bottom, top.</param>
    public void SetBorder(bool open, Vector4 widths)
    {
        if (MaterialFor("OpenBorderTransparent") is not { } material) return;
        if (open) material.Set("_AlphaOffset", widths);
        UseShader(open ? "J/UI/UIHeadMaskAlphaBlend" : PlainShader);
    }

    /// <summary>Leaves a sprite and a listener alone that another avatar has taken over.</summary>
    public void Clear()
    {
        foreach (var listener in turnListeners)
        {
            if (listener.onPress == onPress) listener.onPress = null;
            if (listener.onDrag == onDrag) listener.onDrag = null;
        }
        if (mUISprite != null && mUISprite.atlas == mAvatarAtlas) mUISprite.atlas = null;
        mUISprite = null;
        // Sprites that were only given the preview must release the texture, too.
        mAvatarAtlas.spriteMaterial = null;
        EngineObject.DestroyNow(FullAvatarMat);
        FullAvatarMat = null;
    }

    Material? GetFullAvatar()
    {
        if (view.Camera is null || FullAvatarMat == null) return null;
        FullAvatarMat.MainTexture = view.Texture;
        return FullAvatarMat;
    }

    /// <summary>The entry covers the whole texture. The toolkit assumes that every atlas texture is stored scaled down.</summary>
    void WriteSpriteEntry()
    {
        int width = view.Texture?.Width ?? view.Size.rtWidth, height = view.Texture?.Height ?? view.Size.rtHeight;
        var entry = new UISpriteData { name = SpriteName };
        entry.SetRect(0, 0, (int)(width / CommonConst.UIWebpScale), (int)(height / CommonConst.UIWebpScale));
        mAvatarAtlas.spriteList = [entry];
    }

    void OnTextureChanged()
    {
        FullAvatarMat.OrNull()?.MainTexture = view.Texture;
        WriteSpriteEntry();
        mAvatarAtlas.MarkAsChanged();
        mUISprite.OrNull()?.OnAtlasChanged();
    }

    Material? MaterialFor(string operation)
    {
        if (FullAvatarMat == null) JLog.LogWarning("FullAvatarMat is null, avatar {0} failed.", operation);
        return FullAvatarMat.OrNull();
    }

    /// <summary>The panel draws with a copy of the material, which it recreates when the sprite is rebound.</summary>
    void UseShader(string name)
    {
        FullAvatarMat!.Shader = ShaderManager.Instance.FindShader(name)!;
        mUISprite.OrNull()?.RebindPanel();
    }
}
