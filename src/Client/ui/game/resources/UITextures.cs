using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>Decoding of the WebP images of atlases and icons, and the shader that draws them.</summary>
static class UITextures
{
    public static Shader? WidgetShader => ShaderManager.Instance.UITranspartColorShader.OrNull() ?? ResCommon.FindShader("Unlit/Transparent Colored");

    /// <summary>Null for an image that is too large. Throws for a damaged one.</summary>
    /// <param name="isReadable">Keeps the pixels in memory.</param>
    public static Texture? DecodeNow(TextAsset image, bool lossless, bool isReadable = false) =>
        WebPConvert.ConvertTextureImmediately(image.Bytes.ToArray(), TextureCategory.UITexture, !lossless, !isReadable, image.Name);

    /// <summary>Decodes on a worker thread into the material's main texture.</summary>
    public static void DecodeAsync(string key, Material material, TextAsset image, Action<string, TextureDecoderResponseInfo> callback, bool lossless)
    {
        byte[] bytes = image.Bytes.ToArray();
        // Passing the bytes a second time tells the decoder to keep the alpha channel.
        TexDecoder.AddMultiDecodeInfo(key, key, material, bytes, bytes, TextureCategory.UITexture, callback, lossless);
        TexDecoder.StartMultiDecode(key, TexDecodeType.WebP, TexDecodePriority.UI);
    }
}
