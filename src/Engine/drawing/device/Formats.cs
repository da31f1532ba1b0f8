/*
 * Defines the enums for clearing, filtering, wrapping and pixel formats, and converts single
 * pixels between colours and raw bytes. Write and Read both find a pixel by multiplying its index
 * by BytesPerPixel, then switch on the format to place or pick the channels. Write accepts more
 * formats than Read, and both throw for the rest. No state is kept between calls.
 */
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>What a camera clears before it draws. Color includes depth; both include the stencil.</summary>
public enum ClearMode { Nothing, Depth, Color }

public enum FilterMode { Point, Bilinear, Trilinear }
/// <summary>An icon clamps until a widget repeats it or a material gets it.</summary>
public enum WrapMode { Repeat, Clamp, ClampUntilRepeated }

/// <summary>Pixel formats. Channels lie in memory in the order of the name.</summary>
public enum TextureFormat { Rgba32, Rgb24, Rgb565, Argb32, RgbaHalf, DefaultHdr, RHalf, R11G11B10Float, Depth, Alpha8, RgbaFloat }

public static class TextureFormats
{
    /// <summary>
    /// The default of 4 covers Rgba32, Argb32, R11G11B10Float and Depth, so a new format of another
    /// size needs its own case, or Write and Read would address the wrong bytes.
    /// </summary>
    public static int BytesPerPixel(this TextureFormat format) => format switch
    {
        TextureFormat.Alpha8 => 1,
        TextureFormat.Rgb565 or TextureFormat.RHalf => 2,
        TextureFormat.Rgb24 => 3,
        TextureFormat.RgbaHalf or TextureFormat.DefaultHdr => 8,
        TextureFormat.RgbaFloat => 16,
        _ => 4,
    };

    /// <summary>Encodes one pixel. Slow; not meant for per-frame work.</summary>
    public static void Write(this TextureFormat format, Color color, Span<byte> pixels, int index)
    {
        // The index counts pixels, not bytes: index 2 in Rgb24 starts at byte 6.
        var at = pixels[(index * format.BytesPerPixel())..];
        // Only the integer formats use this 8-bit value; the half and float cases take the
        // channels from the unrounded colour.
        Color32 eight = color;
        switch (format)
        {
            case TextureFormat.Rgba32: (at[0], at[1], at[2], at[3]) = (eight.R, eight.G, eight.B, eight.A); break;
            case TextureFormat.Argb32: (at[0], at[1], at[2], at[3]) = (eight.A, eight.R, eight.G, eight.B); break;
            case TextureFormat.Rgb24: (at[0], at[1], at[2]) = (eight.R, eight.G, eight.B); break;
            case TextureFormat.Alpha8: at[0] = eight.A; break;
            case TextureFormat.Rgb565:
                // Drops the low bits of each channel: (255, 128, 0) becomes 31, 32 and 0, packed
                // as 0xFC00.
                BitConverter.TryWriteBytes(at, (ushort)(eight.R >> 3 << 11 | eight.G >> 2 << 5 | eight.B >> 3));
                break;
            case TextureFormat.RgbaHalf or TextureFormat.DefaultHdr:
                BitConverter.TryWriteBytes(at, (Half)color.R);
                BitConverter.TryWriteBytes(at[2..], (Half)color.G);
                BitConverter.TryWriteBytes(at[4..], (Half)color.B);
                BitConverter.TryWriteBytes(at[6..], (Half)color.A);
                break;
            // Copies the struct's memory as it is, so the channel order in the pixel is the field
            // order of Color.
            case TextureFormat.RgbaFloat: MemoryMarshal.Write(at, color); break;
            case TextureFormat.RHalf: BitConverter.TryWriteBytes(at, (Half)color.R); break;
            default: throw new NotSupportedException($"Pixels of the format {format} are written by the device only.");
        }
    }

    /// <summary>Reads one pixel in one of the formats that image decoders produce.</summary>
    public static Color32 Read(this TextureFormat format, ReadOnlySpan<byte> pixels, int index)
    {
        var at = pixels[(index * format.BytesPerPixel())..];
        switch (format)
        {
            case TextureFormat.Rgba32: return new(at[0], at[1], at[2], at[3]);
            case TextureFormat.Argb32: return new(at[1], at[2], at[3], at[0]);
            case TextureFormat.Rgb24: return new(at[0], at[1], at[2]);
            case TextureFormat.Rgb565:
                int packed = BitConverter.ToUInt16(at), red = packed >> 11, green = packed >> 5 & 63, blue = packed & 31;
                // Repeats the high bits in the low ones so that the full range is reached: red 31
                // gives 248 | 7 = 255, and green 32 gives 128 | 2 = 130.
                return new((byte)(red << 3 | red >> 2), (byte)(green << 2 | green >> 4), (byte)(blue << 3 | blue >> 2));
            default: throw new NotSupportedException($"Pixels of the format {format} are not a decoded image.");
        }
    }
}
