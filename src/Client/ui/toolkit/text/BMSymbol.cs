using EbonEngine;

namespace Client.Toolkit;

/// <summary>An atlas sprite that replaces a character sequence in a text.</summary>
public sealed partial class BMSymbol
{
    [Stored] public string sequence = "";
    [Stored] public string spriteName = "";
    bool mIsValid;

    public int length => sequence.Length;

    // Set by Validate, from the sprite.
    public int offsetX { get; private set; }
    public int offsetY { get; private set; }
    public int width { get; private set; }
    public int height { get; private set; }
    public int advance { get; private set; }
    public Rect uvRect { get; private set; }

    /// <summary>The next <see cref="Validate"/> looks up the sprite again.</summary>
    public void MarkAsChanged() => mIsValid = false;

    /// <summary>Looks up the sprite. False when the atlas does not have it.</summary>
    public bool Validate(UIAtlas? atlas)
    {
        if (mIsValid) return true;
        if (atlas == null || atlas.texture is not { } texture) return false;
        if (atlas.GetSprite(spriteName) is not { } sprite) return false;
        offsetX = sprite.paddingLeft;
        offsetY = sprite.paddingTop;
        width = sprite.width;
        height = sprite.height;
        advance = sprite.width + sprite.paddingLeft + sprite.paddingRight;
        var size = new System.Numerics.Vector2(texture.Width, texture.Height);
        uvRect = new(sprite.x / size.X, 1 - (sprite.y + sprite.height) / size.Y, sprite.width / size.X, sprite.height / size.Y);
        return mIsValid = true;
    }
}
