using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>The WebP file of a tile or a minimap, on its way from a bundle to the decoder's threads.</summary>
sealed record SceneImage(byte[] Bytes, bool HasAlpha)
{
    /// <summary>Null, with an error in the log, when the image is missing or has no valid header.</summary>
    public static SceneImage? From(WWWLoader? loader, string name)
    {
        try
        {
            byte[] bytes = loader.TakeBytes(name) ?? throw new InvalidDataException("it is missing.");
            return new(bytes, WebPConvert.HaveAlpha(bytes));
        }
        catch (InvalidDataException e)
        {
            JLog.LogError("The scene image {0} cannot be read: {1}", name, e.Message);
            return null;
        }
    }

    /// <summary>The decoder makes it the material's main texture in a later frame.</summary>
    public void Decode(string key, string textureName, Material material, bool withAlpha, Action<string, TextureDecoderResponseInfo>? callback)
    {
        TexDecoder.AddMultiDecodeInfo(key, textureName, material, Bytes, withAlpha ? Bytes : null, TextureCategory.SceneTexture, callback, lossless: true);
        TexDecoder.StartMultiDecode(key, TexDecodeType.WebP, TexDecodePriority.SCENE);
    }
}
