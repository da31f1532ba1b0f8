using EbonEngine;

namespace Client.Toolkit;

/// <summary>An atlas sprite that replaces a character sequence in a text.</summary>
public sealed partial class BMSymbol
{
    [Stored] public string sequence = "";
    [Stored] public string spriteName = "";
    UISpriteData? mSprite;
    bool mIsValid;

    public int length => sequence.Length;

    // Taken from the sprite by Validate
    public int offsetX { get; private set; }
    public int offsetY { get; private set; }
    public int width { get; private set; }
    public int height { get; private set; }
    public int advance { get; private set; }
    public Rect uvRect { get; private set; }

    public void MarkAsChanged() => mIsValid = false;

    /// <summary>Looks up the sprite. False when the atlas does not have it.</summary>
    public bool Validate(UIAtlas? atlas)
    {
        if (mIsValid) return true;
        if (atlas == null || atlas.texture is not { } texture) return false;
        mSprite = atlas.GetSprite(spriteName);
        if (mSprite is null) return false;
        offsetX = mSprite.paddingLeft;
        offsetY = mSprite.paddingTop;
        width = mSprite.width;
        height = mSprite.height;
        advance = mSprite.width + mSprite.paddingLeft + mSprite.paddingRight;
        var size = new System.Numerics.Vector2(texture.Width, texture.Height);
        uvRect = new(mSprite.x / size.X, 1 - (mSprite.y + mSprite.height) / size.Y, mSprite.width / size.X, mSprite.height / size.Y);
        return mIsValid = true;
    }
}
