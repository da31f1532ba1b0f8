using System.Runtime.InteropServices;
using SkiaSharp;

namespace EbonEngine;

/// <summary>An RGBA image in CPU memory, eight bits per channel, bottom row first.</summary>
public sealed class Image(int width, int height)
{
    /// <summary>The largest width or height that is decoded. Larger files are rejected before any allocation.</summary>
    public const int MaxSide = 8192;

    public int Width { get; } = width;
    public int Height { get; } = height;
    public byte[] Pixels { get; } = new byte[width * height * 4];

    /// <summary>Reads a PNG or JPEG file. Throws <see cref="InvalidDataException"/>, naming file and cause, when it is neither or damaged.</summary>
    public static Image Decode(ReadOnlySpan<byte> file, string name) => Decode(file, name, shrinks: false);

    /// <summary>The same for a player's photo: one with longer sides is scaled down.</summary>
    public static Image DecodePhoto(ReadOnlySpan<byte> file, string name)
    {
        var photo = Decode(file, name, shrinks: true);
        float scale = (float)MaxSide / Math.Max(photo.Width, photo.Height);
        return scale >= 1 ? photo : photo.Scale(Math.Max(1, (int)(photo.Width * scale)), Math.Max(1, (int)(photo.Height * scale)));
    }

    static Image Decode(ReadOnlySpan<byte> file, string name, bool shrinks)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data) ?? throw new InvalidDataException($"{name} is no picture that can be read.");
        var (width, height) = (codec.Info.Width, codec.Info.Height);
        int longest = Math.Max(width, height);
        if (shrinks && longest > MaxSide)
        {
            // A JPEG file can be read at any eighth of its size; the codec rounds to the nearest. Other files are read whole.
            var smaller = codec.GetScaledDimensions((float)MaxSide / longest - 1 / 16f);
            (width, height) = (smaller.Width, smaller.Height);
        }
        bool isTooLarge = shrinks ? (long)width * height > MaxSide * MaxSide : longest > MaxSide;
        if (width < 1 || height < 1 || isTooLarge)
            throw new InvalidDataException($"{name} measures {width} x {height}, more than {MaxSide} a side.");

        var image = new Image(width, height);
        SKCodecResult result;
        unsafe
        {
            fixed (byte* pixels = image.Pixels)
                result = codec.GetPixels(InfoOf(width, height), (nint)pixels);
        }
        if (result != SKCodecResult.Success) throw new InvalidDataException($"{name} is a damaged image ({result}).");
        image.SwapRows();
        return image.Oriented(codec.EncodedOrigin);
    }

    /// <summary>Applies the EXIF orientation of a photo.</summary>
    Image Oriented(SKEncodedOrigin origin)
    {
        if (origin <= SKEncodedOrigin.TopLeft) return this;
        bool isOnItsSide = origin >= SKEncodedOrigin.LeftTop;
        bool swapsRows = origin is SKEncodedOrigin.BottomRight or SKEncodedOrigin.BottomLeft or SKEncodedOrigin.RightTop or SKEncodedOrigin.RightBottom;
        bool swapsColumns = origin is SKEncodedOrigin.TopRight or SKEncodedOrigin.BottomRight or SKEncodedOrigin.RightBottom or SKEncodedOrigin.LeftBottom;

        var oriented = isOnItsSide ? new Image(Height, Width) : new Image(Width, Height);
        var from = MemoryMarshal.Cast<byte, uint>(Pixels);
        var to = MemoryMarshal.Cast<byte, uint>(oriented.Pixels.AsSpan());
        for (int i = 0; i < to.Length; i++)
        {
            int x = i % oriented.Width, fromTop = oriented.Height - 1 - i / oriented.Width;
            var (column, row) = isOnItsSide ? (fromTop, x) : (x, fromTop);
            if (swapsColumns) column = Width - 1 - column;
            if (swapsRows) row = Height - 1 - row;
            to[i] = from[(Height - 1 - row) * Width + column];
        }
        return oriented;
    }

    /// <summary>A resized copy, with linear filtering.</summary>
    public unsafe Image Scale(int width, int height)
    {
        var scaled = new Image(width, height);
        fixed (byte* from = Pixels, to = scaled.Pixels)
        {
            using var source = new SKPixmap(InfoOf(Width, Height), (nint)from);
            using var target = new SKPixmap(InfoOf(width, height), (nint)to);
            source.ScalePixels(target, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        return scaled;
    }

    /// <summary>Resizes the texture to this image and copies the pixels.</summary>
    public void CopyTo(Texture texture)
    {
        texture.Resize(Width, Height, TextureFormat.Rgba32);
        texture.SetPixels(Pixels);
    }

    public byte[] EncodePng() => Encode(SKAlphaType.Unpremul, static map => map.Encode(SKEncodedImageFormat.Png, 100));

    /// <summary>Alpha is discarded; the colours are not premultiplied.</summary>
    public byte[] EncodeJpeg(int quality = 75) => Encode(SKAlphaType.Opaque, map => map.Encode(SKEncodedImageFormat.Jpeg, quality));

    /// <summary>Lossless if no quality is given.</summary>
    public byte[] EncodeWebP(int? quality = null) => Encode(SKAlphaType.Unpremul, map => map.Encode(quality is null
        ? new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossless, 75) : new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossy, quality.Value)));

    unsafe byte[] Encode(SKAlphaType alpha, Func<SKPixmap, SKData?> encode)
    {
        var upright = new Image(Width, Height);
        Pixels.CopyTo(upright.Pixels, 0);
        upright.SwapRows();
        fixed (byte* pixels = upright.Pixels)
        {
            using var map = new SKPixmap(InfoOf(Width, Height).WithAlphaType(alpha), (nint)pixels);
            using var data = encode(map) ?? throw new InvalidOperationException($"An image of {Width} x {Height} is too large for this kind of file.");
            return data.ToArray();
        }
    }

    static SKImageInfo InfoOf(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    void SwapRows()
    {
        int row = Width * 4;
        byte[] kept = new byte[row];
        for (int low = 0, high = (Height - 1) * row; low < high; low += row, high -= row)
        {
            var bottom = Pixels.AsSpan(low, row);
            var top = Pixels.AsSpan(high, row);
            bottom.CopyTo(kept);
            top.CopyTo(bottom);
            kept.CopyTo(top);
        }
    }
}
