using System.Buffers.Binary;
using System.Runtime.InteropServices;
using EbonEngine;

namespace Client.Res;

/// <summary>libwebp's decoder. It scales, turns the picture upside down and chooses the pixel format while it decodes.</summary>
static unsafe partial class LibWebP
{
    const string Library = "libwebp.so.7";
    const int Interface = 0x208;

    public enum Status
    {
        VP8_STATUS_OK, VP8_STATUS_OUT_OF_MEMORY, VP8_STATUS_INVALID_PARAM, VP8_STATUS_BITSTREAM_ERROR, VP8_STATUS_UNSUPPORTED_FEATURE,
        VP8_STATUS_SUSPENDED, VP8_STATUS_USER_ABORT, VP8_STATUS_NOT_ENOUGH_DATA,
    }

    /// <summary>Three bytes: major, minor, revision.</summary>
    public static int Version => WebPGetDecoderVersion();

    public static Status ReadHeader(ReadOnlySpan<byte> file, out int width, out int height, out bool hasAlpha)
    {
        Features features;
        Status status;
        fixed (byte* data = file) status = WebPGetFeaturesInternal(data, (nuint)file.Length, &features, Interface);
        (width, height, hasAlpha) = (features.Width, features.Height, features.HasAlpha != 0);
        return status;
    }

    /// <summary>Fills the pixels of a texture of that size and format, the picture's lowest row first.</summary>
    public static Status Decode(ReadOnlySpan<byte> file, int width, int height, TextureFormat format, Span<byte> pixels)
    {
        int stride = width * format.BytesPerPixel();
        pixels = pixels[..(stride * height)];
        fixed (byte* data = file, target = pixels)
        {
            Config config;
            if (WebPInitDecoderConfigInternal(&config, Interface) == 0)
                throw new InvalidOperationException("WebPInitDecoderConfig failed. Wrong version?");
            var status = WebPGetFeaturesInternal(data, (nuint)file.Length, &config.Input, Interface);
            if (status != Status.VP8_STATUS_OK) return status;

            ref var options = ref config.Options;
            (options.NoFancyUpsampling, options.Flip) = (1, 1);
            // Scaling to the picture's own size would cost time for nothing.
            options.UseScaling = width == config.Input.Width && height == config.Input.Height ? 0 : 1;
            (options.ScaledWidth, options.ScaledHeight) = (width, height);

            ref var output = ref config.Output;
            output.ColorSpace = format switch
            {
                TextureFormat.Rgba32 => ColorSpace.Rgba,
                TextureFormat.Rgb24 => ColorSpace.Rgb,
                TextureFormat.Rgb565 => ColorSpace.Rgb565,
                _ => throw new ArgumentException($"no picture is decoded to {format}"),
            };
            (output.IsExternalMemory, output.Stride, output.Size) = (1, stride, (nuint)pixels.Length);
            output.Pixels = target;
            status = WebPDecode(data, (nuint)file.Length, &config);
            if (status != Status.VP8_STATUS_OK) return status;
        }
        if (format == TextureFormat.Rgb565) OrderBytes(MemoryMarshal.Cast<byte, ushort>(pixels));
        return Status.VP8_STATUS_OK;
    }

    /// <summary>The library writes the high byte of a 16-bit pixel first, graphics devices read numbers of this machine.</summary>
    static void OrderBytes(Span<ushort> pixels)
    {
        if (BitConverter.IsLittleEndian) BinaryPrimitives.ReverseEndianness(pixels, pixels);
    }

    enum ColorSpace { Rgb, Rgba, Bgr, Bgra, Argb, Rgba4444, Rgb565 }

    // The sizes count the room that the library keeps for later versions.
    [StructLayout(LayoutKind.Sequential, Size = 40)]
    struct Features
    {
        public int Width, Height, HasAlpha;
    }

    [StructLayout(LayoutKind.Sequential, Size = 120)]
    struct Buffer
    {
        public ColorSpace ColorSpace;
        public int Width, Height, IsExternalMemory;
        public byte* Pixels;
        public int Stride;
        public nuint Size;
    }

    [StructLayout(LayoutKind.Sequential, Size = 76)]
    struct Options
    {
        public int BypassFiltering, NoFancyUpsampling, UseCropping, CropLeft, CropTop, CropWidth, CropHeight;
        public int UseScaling, ScaledWidth, ScaledHeight, UseThreads, DitheringStrength, Flip;
    }

    struct Config
    {
        public Features Input;
        public Buffer Output;
        public Options Options;
    }

    [LibraryImport(Library)]
    private static partial int WebPGetDecoderVersion();
    [LibraryImport(Library)]
    private static partial Status WebPGetFeaturesInternal(byte* data, nuint size, Features* features, int version);
    [LibraryImport(Library)]
    private static partial int WebPInitDecoderConfigInternal(Config* config, int version);
    [LibraryImport(Library)]
    private static partial Status WebPDecode(byte* data, nuint size, Config* config);
}
