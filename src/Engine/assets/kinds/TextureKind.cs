/*
 * Stores a texture as its size, format, sampling settings and the pixels of each mipmap level,
 * beginning with the full size. Reading creates the texture first and takes the number and sizes
 * of the levels from it.
 */
namespace EbonEngine;

sealed class TextureKind() : AssetKind<Texture>("texture", anyThread: true)
{
    protected override Texture ReadAsset(string name, BoundedReader file, AssetBundle bundle)
    {
        var (width, height) = (file.Int(1, Image.MaxSide), file.Int(1, Image.MaxSide));
        var format = (TextureFormat)file.Int(0, (int)TextureFormat.RgbaFloat);
        if (format is TextureFormat.Depth) throw file.Damaged("a stored texture has no depth format");
        // The constructor's arguments are evaluated before the initializer, and that from top to
        // bottom, so these lines must keep the order of WriteAsset.
        var texture = new Texture(width, height, format, mipmaps: file.Bool())
        {
            Name = name,
            Filter = (FilterMode)file.Int(0, (int)FilterMode.Trilinear),
            Wrap = (WrapMode)file.Int(0, (int)WrapMode.Clamp),
            Anisotropy = file.Int(1, 16),
        };
        for (int level = 0; level < texture.LevelCount; level++)
        {
            var pixels = file.Bytes().Span;
            if (pixels.Length == 0 && level > 0) continue;   // never supplied
            // For 256 by 128 pixels of 4 bytes, level 1 is 128 by 64 and needs 32768 bytes.
            if (pixels.Length != texture.WidthOf(level) * texture.HeightOf(level) * format.BytesPerPixel())
                throw file.Damaged($"level {level} has {pixels.Length} bytes");
            texture.SetPixels(pixels, level);
        }
        texture.DropAfterUpload();
        return texture;
    }

    protected override void WriteAsset(Texture asset, BoundedWriter file, BundleWriter bundle)
    {
        file.Int(asset.Width);
        file.Int(asset.Height);
        file.Int((int)asset.Format);
        file.Bool(asset.LevelCount > 1);
        file.Int((int)asset.Filter);
        file.Int((int)asset.Wrap);
        file.Int(asset.Anisotropy);
        file.Bytes(asset.GetPixels());
        // A level without pixels is still written, as an empty block, to keep the later ones in
        // place.
        for (int level = 1; level < asset.LevelCount; level++) file.Bytes(asset.FilledLevel(level));
    }
}
