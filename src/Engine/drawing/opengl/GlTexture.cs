/*
 * Keeps an OpenGL texture in step with an engine texture. The device asks NeedsWork whether a
 * bound texture can be left alone; if not, Bind uploads the whole chain or just the changed rows
 * and then applies the sampler settings. The private helpers act on whatever texture is bound to
 * the active unit, so Bind has to bind Handle first. LayoutOf is the common table of pixel
 * layouts, which render targets, readback and the format probe use too.
 */
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>A texture on the GPU. Formats that OpenGL lacks are stored in similar ones and swizzled.</summary>
class GlTexture(GL gl, GlResource.DeletionQueue deletions) : GlResource(deletions)
{
    const GLEnum MaxAnisotropy = (GLEnum)0x84FE;

    (FilterMode Filter, WrapMode Wrap, int Anisotropy, bool Levels)? sampling;

    /// <summary>
    /// Generated while the object is constructed, so the OpenGL context must be current by then.
    /// </summary>
    public uint Handle { get; } = gl.GenTexture();

    /// <summary>
    /// Storage is how the GPU keeps the pixels; Format and Type describe the bytes passed in.
    /// IsFloat makes readback fetch floats instead of bytes.
    /// </summary>
    public readonly record struct Layout(InternalFormat Storage, PixelFormat Format, PixelType Type, bool IsFloat = false);

    /// <summary>
    /// Formats without a line of their own share the RGBA8 fallback. Argb32 is one of them: its
    /// bytes go up unchanged, and UploadWhole corrects the channel order with a swizzle.
    /// </summary>
    public static Layout LayoutOf(TextureFormat format) => format switch
    {
        TextureFormat.Rgb24 => new(InternalFormat.Rgb8, PixelFormat.Rgb, PixelType.UnsignedByte),
        TextureFormat.Rgb565 => new(InternalFormat.Rgb, PixelFormat.Rgb, PixelType.UnsignedShort565),   // storage as Rgb565 needs OpenGL 4.1
        TextureFormat.Alpha8 => new(InternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
        TextureFormat.RgbaHalf or TextureFormat.DefaultHdr => new(InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat, true),
        TextureFormat.RgbaFloat => new(InternalFormat.Rgba32f, PixelFormat.Rgba, PixelType.Float, true),
        TextureFormat.RHalf => new(InternalFormat.R16f, PixelFormat.Red, PixelType.HalfFloat, true),
        TextureFormat.R11G11B10Float => new(InternalFormat.R11fG11fB10f, PixelFormat.Rgb, PixelType.UnsignedInt10f11f11fRev, true),
        TextureFormat.Depth => new(InternalFormat.Depth24Stencil8, PixelFormat.DepthStencil, PixelType.UnsignedInt248),
        _ => new(InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
    };

    /// <summary>Whether the texture has pending uploads or sampler changes, and so needs <see cref="Bind"/> even if it is bound.</summary>
    public virtual bool NeedsWork(Texture texture) => texture.ChangedWhole || texture.ChangedRows.End > 0 || sampling != SamplingOf(texture);

    /// <summary>Binds it to the active texture unit and uploads what has changed.</summary>
    public virtual void Bind(Texture texture)
    {
        gl.BindTexture(TextureTarget.Texture2D, Handle);
        // A whole upload includes the changed rows, so it takes precedence over them.
        if (texture.ChangedWhole) UploadWhole(texture);
        else if (texture.ChangedRows.End > 0) UploadRows(texture);
        SetSampling(texture);
    }

    void UploadWhole(Texture texture)
    {
        var layout = LayoutOf(texture.Format);
        bool levelsGiven = false;
        int last = texture.LevelCount - 1;
        for (int level = 0; level <= last; level++)
        {
            // The mip chain ends at the first level that was not supplied.
            ReadOnlySpan<byte> pixels = texture.FilledLevel(level);
            if (pixels.IsEmpty)
            {
                // With 4 levels of which 0 and 1 are supplied, the loop stops at level 2 and last
                // becomes 1. If only level 0 is supplied, last stays 3 and the remaining levels
                // are generated below.
                if (levelsGiven) last = level - 1;
                break;
            }
            levelsGiven = level > 0;
            gl.TexImage2D(TextureTarget.Texture2D, level, layout.Storage, (uint)texture.WidthOf(level), (uint)texture.HeightOf(level),
                0, layout.Format, layout.Type, pixels);
        }
        // The limit has to match the levels that exist, or a mipmap filter makes the texture
        // incomplete. It also bounds how far GenerateMipmap goes, so it is set first.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, last);
        if (last > 0 && !levelsGiven) gl.GenerateMipmap(TextureTarget.Texture2D);
        // Argb32 bytes 255, 10, 20, 30 are stored as red 255, green 10, blue 20 and alpha 30.
        // Reading red from green, green from blue, blue from alpha and alpha from red gives colour
        // 10, 20, 30 with alpha 255. Alpha8 reads as white with its single channel as alpha.
        // Swizzles belong to the texture, so row uploads need not repeat them.
        if (texture.Format == TextureFormat.Argb32) SetSwizzle(GLEnum.Green, GLEnum.Blue, GLEnum.Alpha, GLEnum.Red);
        else if (texture.Format == TextureFormat.Alpha8) SetSwizzle(GLEnum.One, GLEnum.One, GLEnum.One, GLEnum.Red);
        texture.MarkUploaded();
    }

    /// <summary>
    /// Overwrites part of level 0, whose storage must already have been allocated by a whole
    /// upload.
    /// </summary>
    void UploadRows(Texture texture)
    {
        var layout = LayoutOf(texture.Format);
        var (first, end) = texture.ChangedRows;
        int row = texture.Width * texture.Format.BytesPerPixel();
        // The end row is exclusive. For rows 2 to 5 of a texture 8 pixels wide with 4 bytes each,
        // a row is 32 bytes, so the slice starts at 64 and is 96 long.
        ReadOnlySpan<byte> pixels = texture.FilledLevel(0).AsSpan(first * row, (end - first) * row);
        gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, first, (uint)texture.Width, (uint)(end - first), layout.Format, layout.Type, pixels);
        // Generated levels would still show the old rows. Levels that were supplied are left as
        // they are.
        if (texture.LevelCount > 1 && texture.FilledLevel(1) is null) gl.GenerateMipmap(TextureTarget.Texture2D);
        texture.MarkUploaded();
    }

    void SetSwizzle(GLEnum red, GLEnum green, GLEnum blue, GLEnum alpha)
    {
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleR, (int)red);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleG, (int)green);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleB, (int)blue);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleA, (int)alpha);
    }

    static (FilterMode, WrapMode, int, bool) SamplingOf(Texture texture) => (texture.Filter, texture.Wrap, texture.Anisotropy, texture.LevelCount > 1);

    protected void SetSampling(Texture texture)
    {
        var wanted = SamplingOf(texture);
        // sampling is null until the first call, which therefore applies the settings in every
        // case.
        if (sampling == wanted) return;
        // Worked out before sampling is overwritten: when anisotropy drops from 8 to 1, the old
        // value still causes the 1 to be written. A texture that stays at 1 skips the extension
        // query.
        bool anisotropic = texture.Anisotropy > 1 || sampling?.Anisotropy > 1;
        sampling = wanted;
        // Mipmap filters are chosen only if there are further levels, because a texture without
        // them would be incomplete under such a filter.
        var minFilter = (texture.Filter, texture.LevelCount > 1) switch
        {
            (FilterMode.Point, false) => TextureMinFilter.Nearest,
            (FilterMode.Point, true) => TextureMinFilter.NearestMipmapNearest,
            (_, false) => TextureMinFilter.Linear,
            (FilterMode.Bilinear, true) => TextureMinFilter.LinearMipmapNearest,
            _ => TextureMinFilter.LinearMipmapLinear,
        };
        var magFilter = texture.Filter == FilterMode.Point ? TextureMagFilter.Nearest : TextureMagFilter.Linear;
        int wrap = (int)(texture.Wrap == WrapMode.Repeat ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)minFilter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)magFilter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        if (anisotropic && gl.IsExtensionPresent("GL_EXT_texture_filter_anisotropic"))
            gl.TexParameter(GLEnum.Texture2D, MaxAnisotropy, (float)Math.Clamp(texture.Anisotropy, 1, 16));
    }

    protected override void Delete(GL gl) => gl.DeleteTexture(Handle);
}
