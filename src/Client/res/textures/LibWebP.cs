/*
 * Reads the size and alpha flag of WebP images and decodes them straight into memory that the
 * caller provides. RGBA32 and RGB24 go directly through DecodeBytes, while RGB565 takes a detour
 * over a rented RGBA buffer that Pack565 then shrinks. No state is kept between calls. The nested
 * structs mirror the library's C structs, so their field order and sizes must change together with
 * the ABI version.
 */
using System.Buffers;
using System.Numerics;
using System.Runtime.InteropServices;
using EbonEngine;

namespace Client.Res;

/// <summary>Bindings for libwebp's decoder, which scales, flips and converts the pixel format while decoding.</summary>
static unsafe partial class LibWebP
{
    const string Library = "libwebp.so.7";
    /// <summary>
    /// The library compares the high byte with its own and refuses a mismatch, which protects
    /// against structs of another layout.
    /// </summary>
    const int AbiVersion = 0x208;

    public enum Status
    {
        /// <summary>
        /// The order gives the numeric values that the library returns, starting with 0 for
        /// success.
        /// </summary>
        VP8_STATUS_OK, VP8_STATUS_OUT_OF_MEMORY, VP8_STATUS_INVALID_PARAM, VP8_STATUS_BITSTREAM_ERROR, VP8_STATUS_UNSUPPORTED_FEATURE,
        VP8_STATUS_SUSPENDED, VP8_STATUS_USER_ABORT, VP8_STATUS_NOT_ENOUGH_DATA,
    }

    /// <summary>Three bytes: major, minor, revision.</summary>
    public static int Version => WebPGetDecoderVersion();

    public static Status ReadHeader(ReadOnlySpan<byte> file, out int width, out int height, out bool hasAlpha)
    {
        Features features;
        Status status;
        // Only the header is parsed here, so the out values mean something only when the status is
        // OK.
        fixed (byte* data = file) status = WebPGetFeaturesInternal(data, (nuint)file.Length, &features, AbiVersion);
        width = features.Width;
        height = features.Height;
        hasAlpha = features.HasAlpha != 0;
        return status;
    }

    /// <summary>Decodes into a pixel buffer of the given size and format, bottom row first.</summary>
    public static Status Decode(ReadOnlySpan<byte> file, int width, int height, TextureFormat format, Span<byte> pixels)
    {
        if (format != TextureFormat.Rgb565) return DecodeBytes(file, width, height, format, pixels);

        // The library's own 16-bit output is slow, so decode to RGBA and pack.
        int count = width * height;
        // The rented array may be longer than asked for, so the packing below cuts it to count * 4
        // bytes.
        byte[] whole = ArrayPool<byte>.Shared.Rent(count * 4);
        try
        {
            var status = DecodeBytes(file, width, height, TextureFormat.Rgba32, whole);
            if (status == Status.VP8_STATUS_OK) Pack565(MemoryMarshal.Cast<byte, uint>(whole.AsSpan(0, count * 4)), MemoryMarshal.Cast<byte, ushort>(pixels));
            return status;
        }
        finally { ArrayPool<byte>.Shared.Return(whole); }
    }

    /// <summary>Packs RGBA32 into RGB565. Hot path, measured by the image decoding benchmark.</summary>
    static void Pack565(ReadOnlySpan<uint> pixels, Span<ushort> packed)
    {
        int i = 0, step = Vector<uint>.Count;
        // Each pass packs two vectors into one of 16-bit values. With 8 lanes that is 16 pixels,
        // so of 100 pixels 96 are packed here and 4 in the scalar loop below.
        for (; i <= pixels.Length - 2 * step; i += 2 * step)
            Vector.Narrow(Packed(new Vector<uint>(pixels[i..])), Packed(new Vector<uint>(pixels[(i + step)..]))).CopyTo(packed[i..]);
        // Red is the lowest byte of a pixel and alpha, the highest, is dropped. Red 255, green
        // 128, blue 0 give 0xF800 | 0x0400 = 0xFC00.
        for (; i < pixels.Length; i++)
            packed[i] = (ushort)(pixels[i] << 8 & 0xF800 | pixels[i] >> 5 & 0x07E0 | pixels[i] >> 19 & 0x001F);

        // Must stay the same formula as the scalar loop. The masks keep each lane within 16 bits,
        // so narrowing loses nothing.
        static Vector<uint> Packed(Vector<uint> rgba) =>
            rgba << 8 & new Vector<uint>(0xF800) | rgba >>> 5 & new Vector<uint>(0x07E0) | rgba >>> 19 & new Vector<uint>(0x001F);
    }

    static Status DecodeBytes(ReadOnlySpan<byte> file, int width, int height, TextureFormat format, Span<byte> pixels)
    {
        int stride = width * format.BytesPerPixel();
        // Rows have no padding: 10 x 4 pixels of RGB24 need 30 * 4 = 120 bytes. A buffer that is
        // too short throws here, before native code could write past its end.
        pixels = pixels[..(stride * height)];
        fixed (byte* data = file, target = pixels)
        {
            Config config;
            if (WebPInitDecoderConfigInternal(&config, AbiVersion) == 0)
                throw new InvalidOperationException("WebPInitDecoderConfig failed. Wrong version?");
            // Fills in the source size, which decides below whether to scale.
            var status = WebPGetFeaturesInternal(data, (nuint)file.Length, &config.Input, AbiVersion);
            if (status != Status.VP8_STATUS_OK) return status;

            ref var options = ref config.Options;
            // Trades smoother colour edges for speed.
            options.NoFancyUpsampling = 1;
            options.Flip = 1;
            // Scaling costs time even at a factor of 1.
            options.UseScaling = width == config.Input.Width && height == config.Input.Height ? 0 : 1;
            (options.ScaledWidth, options.ScaledHeight) = (width, height);

            ref var output = ref config.Output;
            output.ColorSpace = format switch
            {
                TextureFormat.Rgba32 => ColorSpace.Rgba,
                TextureFormat.Rgb24 => ColorSpace.Rgb,
                _ => throw new ArgumentException($"images cannot be decoded to {format}"),
            };
            // The library writes into the pinned span and allocates no output of its own, so there
            // is nothing to free afterwards.
            output.IsExternalMemory = 1;
            output.Stride = stride;
            output.Size = (nuint)pixels.Length;
            output.Pixels = target;
            return WebPDecode(data, (nuint)file.Length, &config);
        }
    }

    /// <summary>
    /// The values 0 and 1 are the library's own numbers for these modes.
    /// </summary>
    enum ColorSpace { Rgb, Rgba }

    // The struct sizes include the library's reserved padding.
    [StructLayout(LayoutKind.Sequential, Size = 40)]
    struct Features
    {
        public int Width, Height, HasAlpha;
    }

    /// <summary>
    /// Pixels, Stride and Size overlay the RGBA member of a C union, whose larger YUVA member
    /// accounts for much of the remaining size. The 120 bytes hold for 64-bit pointers.
    /// </summary>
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

    /// <summary>
    /// The library fills and reads this as one block, so the three parts must keep this order.
    /// </summary>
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
