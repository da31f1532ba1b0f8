using System.Buffers;
using EbonEngine;

namespace Client.Res;

/// <summary>What a texture is used for. Each category has its own scale factor.</summary>
enum TextureCategory { SceneTexture, ModelTexture, FxMainTexture, FXMaskTexture, UITexture, OtherTexture }

/// <summary>The image encoding. Only WebP is decoded.</summary>
enum TexDecodeType { JPG2PNG, RGB565, WebP }

/// <summary>Higher values are decoded first.</summary>
enum TexDecodePriority { NORMAL, PARTICLE, MODEL, SCENE, UI }

/// <summary>One image to decode.</summary>
sealed class TextureDecoderRequestInfo
{
    public string Tex_name = "";
    /// <summary>The material's property that the texture is for.</summary>
    public string mainTxtPropertyName = "";
    public byte[]? Jpg_buf;
    /// <summary>Non-null means that the image has alpha. Callers pass the image's bytes again.</summary>
    public byte[]? Alpha_buf;
    public Material? Mat;
    public TextureCategory category;
    /// <summary>Called once with the key, on success or failure.</summary>
    public Action<string, TextureDecoderResponseInfo>? Callback;
    /// <summary>Keeps eight bits per channel instead of converting to RGB565.</summary>
    public bool lossless;
}

/// <summary>
/// The result of a request. The pixel buffer is rented from a pool and returned after the GPU upload; it is null if decoding
/// failed.
/// </summary>
sealed class TextureDecoderResponseInfo(TextureDecoderRequestInfo request)
{
    public TextureDecoderRequestInfo Request => request;
    public int Width, Height;
    public TextureFormat Format;
    public byte[]? Pixels;
    public bool Succeeded { get; internal set; }

    internal void Free()
    {
        if (Pixels is not null) ArrayPool<byte>.Shared.Return(Pixels);
        Pixels = null;
    }
}

/// <summary>One decoded image of a key. The response is null if the key had no images.</summary>
/// <param name="AllDecodeComplete">This is the key's last result.</param>
sealed record TexDecoderResult(string KeyName, TexDecodeType DecodeType, TextureDecoderResponseInfo? Response, bool AllDecodeComplete);
