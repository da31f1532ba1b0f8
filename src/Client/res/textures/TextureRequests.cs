using System.Buffers;
using EbonEngine;

namespace Client.Res;

/// <summary>What a picture is for. Each has a scale of its own.</summary>
enum TextureCategory { SceneTexture, ModelTexture, FxMainTexture, FXMaskTexture, UITexture, OtherTexture }

/// <summary>How pictures are stored. All that are decoded today are WebP.</summary>
enum TexDecodeType { JPG2PNG, RGB565, WebP }

/// <summary>The higher, the sooner.</summary>
enum TexDecodePriority { NORMAL, PARTICLE, MODEL, SCENE, UI }

/// <summary>One picture to decode.</summary>
sealed class TextureDecoderRequestInfo
{
    public string Tex_name = "";
    /// <summary>The material's property that the texture is for.</summary>
    public string mainTxtPropertyName = "";
    public byte[]? Jpg_buf;
    /// <summary>Anything here says that the picture has alpha; callers give its own bytes again.</summary>
    public byte[]? Alpha_buf;
    public Material? Mat;
    public TextureCategory category;
    /// <summary>Called once, with the key, whatever comes of it.</summary>
    public Action<string, TextureDecoderResponseInfo>? Callback;
    /// <summary>Colours keep their eight bits.</summary>
    public bool lossless;
}

/// <summary>
/// What came of a request. The pixels are lent by a pool and go back once they are on the graphics device; there are none
/// when the picture could not be decoded.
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

/// <summary>
/// One finished picture of a key; none when the key had nothing to decode.
/// </summary>
/// <param name="AllDecodeComplete">Nothing else of the key is left.</param>
sealed record TexDecoderResult(string KeyName, TexDecodeType DecodeType, TextureDecoderResponseInfo? Response, bool AllDecodeComplete);
