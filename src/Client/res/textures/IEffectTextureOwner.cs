using EbonEngine;

namespace Client.Res;

/// <summary>What the texture decoder needs of the effect manager.</summary>
interface IEffectTextureOwner
{
    Texture? TryGetCacheTexture(string name);
    void AddTextureToCache(string name, Texture? texture);
    /// <summary>Called when all textures of a key are decoded or have failed. A key without textures may belong to another subsystem.</summary>
    void DecodeCallBack(TexDecoderResult result);
}
