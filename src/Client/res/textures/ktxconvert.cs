/*
 * Keeps the signatures of the JPEG conversions callable while every call ends in a
 * NotSupportedException, before any buffer or pointer is touched.
 */
namespace Client.Res;

/// <summary>JPEG conversions that the companion library provides on other platforms. They throw here, where textures are WebP.</summary>
static class @ktxconvert
{
    public static void ConvertRGB565(byte[] jpg_buf, int jpg_len, byte[]? alpha_buf, int alpha_len, nint out_rgb, nint out_alpha, int width,
        int height, bool hasAlpha) => throw Fail();
    public static void GetJPGRect(byte[] jpg_buf, int jpg_len, out int width, out int height) => throw Fail();
    public static void GeneratePngFrom2Jpg(byte[] jpg_buf, byte[]? alpha_buf, int jpg_len, int alpha_len, int width, int height, bool hasAlpha,
        nint out_rgb) => throw Fail();
    public static void ConvertRGB565AndAlpha8(byte[] jpg_data, int jpg_len, byte[]? alpha_data, int alpha_len, nint out_rgb565, nint out_alpha8,
        int jpg_w, int jpg_h, int alpha_w, int alpha_h, bool has_alpha) => throw Fail();

    /// <summary>
    /// Returns the exception instead of throwing it: the throw in each caller lets GetJPGRect
    /// compile without assigning its out parameters.
    /// </summary>
    static NotSupportedException Fail() => new("the companion library does not convert JPEG images");
}
