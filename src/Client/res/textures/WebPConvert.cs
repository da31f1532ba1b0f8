using System.Buffers;
using Client.Core;
using EbonEngine;
using static Client.Res.TextureCategory;

namespace Client.Res;

/// <summary>
/// Creates textures from WebP images, scaled by category. Small images are decoded synchronously, large ones on the threads of
/// <see cref="TexDecoder"/>.
/// </summary>
static partial class WebPConvert
{
    /// <summary>The maximum pixel count of an image, which bounds its memory and decoding time.</summary>
    static readonly int staticLength =
        CommonConst.Scene2dUseWebp || CommonConst.EffectUseWebp || CommonConst.UIUseWebp || CommonConst.ModelUseWebp ? 1024 * 1024 : 0;

    /// <summary>In hexadecimal digits.</summary>
    public static string GetUsedWebpVersion() => LibWebP.Version.ToString("x");

    public static bool HaveAlpha(byte[] lData)
    {
        ReadHeader(lData, out _, out _, out bool hasAlpha);
        return hasAlpha;
    }

    /// <summary>Gets the scaled size. Returns false for null data, and throws for a corrupt image.</summary>
    public static bool GetTextureInfo(byte[]? lData, out bool hasAlpha, out int width, out int height, TextureCategory category)
    {
        hasAlpha = false;
        width = 1;
        height = 1;
        if (lData is null)
        {
            JLog.LogWarningOrError("Webp GetTextureInfo, lData is null");
            return false;
        }
        ReadHeader(lData, out width, out height, out hasAlpha);
        (width, height) = (Scale(width, category), Scale(height, category));
        return true;
    }

    public static void GetWebPDimensions(byte[]? lData, out int lWidth, out int lHeight, TextureCategory category)
    {
        if (LibWebP.ReadHeader(lData, out int width, out int height, out _) != 0) throw new InvalidDataException("Invalid WebP header detected");
        (lWidth, lHeight) = (Scale(width, category), Scale(height, category));
    }

    public static float GetWebpScaleByType(TextureCategory category) => category switch
    {
        SceneTexture => CommonConst.SceneWebpScale,
        ModelTexture => CommonConst.ModelWebpScale,
        FxMainTexture or FXMaskTexture => CommonConst.FxWebpScale,
        UITexture => CommonConst.UIWebpScale,
        _ => 1,
    };

    /// <summary>Large opaque images use 16 bits per pixel, except normal maps, which would show banding.</summary>
    public static bool UseRGB565(string? propetyName, int width, int height, bool lossless) =>
        width > 128 && height > 128 && !lossless && propetyName?.StartsWith("_Normal", StringComparison.Ordinal) != true;

    public static bool UseRGB24() => !HardWareQuality.IsMetalGraphicAPI();

    /// <summary>Decodes an image into a texture synchronously. Null if the image is missing or too large.</summary>
    public static Texture? ConvertTextureImmediately(byte[]? lData, int category, bool useRGB565, bool nolongerReadable) =>
        ConvertTextureImmediately(lData, (TextureCategory)category, useRGB565, nolongerReadable);

    /// <param name="name">For the log.</param>
    public static Texture? ConvertTextureImmediately(byte[]? lData, TextureCategory category, bool useRGB565, bool nolongerReadable, string name = "")
    {
        GetTextureInfo(lData, out bool hasAlpha, out int width, out int height, category);
        return ConvertTextureImmediately(lData, width, height, FormatOf(hasAlpha, useRGB565), nolongerReadable, name);
    }

    public static Texture? ConvertTextureImmediately(byte[]? lData, bool hasAlpha, int width, int height, bool useRGB565, bool nolongerReadable) =>
        ConvertTextureImmediately(lData, width, height, FormatOf(hasAlpha, useRGB565), nolongerReadable);

    /// <summary>Any format but RGBA32 and RGB565 becomes RGB24.</summary>
    public static Texture? ConvertTextureImmediately(byte[]? lData, int lWidth, int lHeight, TextureFormat format, bool nolongerReadable, string name = "")
    {
        if (format is not (TextureFormat.Rgba32 or TextureFormat.Rgb565)) format = TextureFormat.Rgb24;
        if (Decode(lData, lWidth, lHeight, format, name) is not { } pixels) return null;
        try
        {
            var texture = new Texture(lWidth, lHeight, format);
            if (nolongerReadable) texture.Upload(pixels);
            else texture.SetPixels(pixels);
            return texture;
        }
        finally { ArrayPool<byte>.Shared.Return(pixels); }
    }

    /// <summary>For the decoder's threads: uses no engine objects. A failure is logged and gives a response without pixels.</summary>
    internal static TextureDecoderResponseInfo ConvertTextureByThread(string key, TextureDecoderRequestInfo request)
    {
        var response = new TextureDecoderResponseInfo(request);
        try
        {
            GetWebPDimensions(request.Jpg_buf, out response.Width, out response.Height, request.category);
            bool useRGB565 = UseRGB565(request.mainTxtPropertyName, response.Width, response.Height, request.lossless);
            response.Format = FormatOf(hasAlpha: request.Alpha_buf is not null, useRGB565);
            response.Pixels = Decode(request.Jpg_buf, response.Width, response.Height, response.Format, key);
        }
        catch (Exception e)
        {
            JLog.LogError("TexDecoder request Exception {0}, {1}", e.Message, key);
        }
        return response;
    }

    /// <summary>Returns pixels in a buffer rented from the shared pool; null if the image is missing or too large.</summary>
    static byte[]? Decode(byte[]? file, int width, int height, TextureFormat format, string name)
    {
        if ((long)width * height > staticLength)
        {
            JLog.LogWarning("Too big texture covert from webp, default buffer is not big enough! width={0}, height={1}, name={2}",
                width, height, name);
            return null;
        }
        if (file is null)
        {
            JLog.LogWarning("LoadRGBAFromWebP failed, lData is null");
            return null;
        }
        byte[] pixels = ArrayPool<byte>.Shared.Rent(width * height * format.BytesPerPixel());
        var status = LibWebP.Decode(file, width, height, format, pixels);
        if (status == 0) return pixels;
        ArrayPool<byte>.Shared.Return(pixels);
        throw new InvalidDataException($"Failed WebPDecode with error {status}.");
    }

    static TextureFormat FormatOf(bool hasAlpha, bool useRGB565) =>
        hasAlpha ? TextureFormat.Rgba32 : useRGB565 ? TextureFormat.Rgb565 : UseRGB24() ? TextureFormat.Rgb24 : TextureFormat.Rgba32;

    static void ReadHeader(byte[] file, out int width, out int height, out bool hasAlpha)
    {
        var status = LibWebP.ReadHeader(file, out width, out height, out hasAlpha);
        if (status != 0) throw new InvalidDataException($"Failed WebPGetFeatures with error {status}.");
    }

    /// <summary>Never less than a pixel.</summary>
    static int Scale(int side, TextureCategory category) => Math.Max(1, (int)(side * GetWebpScaleByType(category)));
}
