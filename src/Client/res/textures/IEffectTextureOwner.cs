using EbonEngine;

namespace Client.Res;

/// <summary>What the texture decoder needs of the effect manager.</summary>
interface IEffectTextureOwner
{
    Texture? TryGetCacheTexture(string name);
    void AddTextureToCache(string name, Texture? texture);
    /// <summary>All textures of a key are done, decoded or failed. A key without textures need not be an effect's.</summary>
    void DecodeCallBack(TexDecoderResult result);
}
