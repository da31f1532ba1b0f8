using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// What a texture widget shows. Each call that gives a picture takes the next number, because pictures arrive in any order. Copies of the
/// widget share the picture; files hold only its texture.
/// </summary>
struct ShownPicture : IStored
{
    public Picture? Picture;
    /// <summary>The numbers of the call that gave the picture, of the last call, and of the last one that named an icon.</summary>
    public int Call, LastCall, IconCall;

    /// <summary>No later call's picture has replaced the named icon.</summary>
    public readonly bool IsIcon => Call == IconCall;

    public void CopyFields(IStored source) => this = (ShownPicture)source;

    public void VisitFields(FieldVisitor visitor)
    {
        var texture = Picture?.Texture;
        visitor.Reference("mTexture", ref texture);
        if (texture != Picture?.Texture) Picture = texture is null ? null : new(texture);
    }
}
