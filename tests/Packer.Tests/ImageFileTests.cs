/*
 * Covers pictures on their way through the packer: recipes drawn into PNG files, images used by
 * bundles and maps, and colour lookup tables. The tests write sources into a temporary packing
 * folder, pack it and decode or load the result, comparing single pixels. Bad input must end in a
 * SourceError that names the source line using the picture, not the picture file alone.
 */
using EbonEngine;

namespace Packer.Tests;

public sealed class ImageFileTests
{
    [Theory]
    [InlineData("misc", 0)]
    [InlineData("resources", 255)]   // the UI filters it
    public void A_picture_recipe_among_the_files_becomes_a_listed_png(string place, int redBelow)
    {
        // The box fills one of the two rows, leaving the row that Pixels holds first empty.
        using var folder = new PackingFolder(($"files/{place}/mask.picture", "size 4 2\nbox 0 0 4 1 ff0000"));
        folder.Pack();
        var image = Image.Decode(folder.Packed($"{place}/mask.png"), "mask");
        Assert.Equal((4, 2), (image.Width, image.Height));
        // Under resources the empty pixel takes the red of its neighbour and an alpha of 1, as 255
        // / 255 gives; under misc it stays 0 in both.
        Assert.Equal((redBelow, redBelow / 255), (image.Pixels[0], image.Pixels[3]));
        Assert.Equal(new Color32(255, 0, 0), TextureFormat.Rgba32.Read(image.Pixels, 4));
        Assert.Contains($"/{place}/mask.png", folder.PackedText("pack/rawpack/local_res.json"));
    }

    [Theory]
    [InlineData("bundles/a.bundle", "texture a\n  size 64 64\n  picture half.png 0 0", 3)]
    [InlineData("bundles/a.bundle", "artfont a 40\n  picture \"1\" half.png", 2)]
    [InlineData("maps/a.map", "size 4 4\nground\n  picture half.png", 3)]
    [InlineData("maps/a.map", "size 4 4\nprop sign from half.png", 2)]
    public void Half_a_picture_is_refused(string file, string source, int line)
    {
        var image = new Image(64, 64);
        // Noise hardly compresses, so half of the file still holds the header and breaks off
        // within the pixel data. The seed keeps runs alike.
        new Random(1).NextBytes(image.Pixels);
        byte[] picture = image.EncodePng();
        using var folder = new PackingFolder((file, source));
        folder.Write("half.png", picture[..(picture.Length / 2)]);
        Assert.Equal($"{file}:{line}: the picture is damaged", Assert.Throws<SourceError>(() => folder.Pack()).Message);
        // The same source must pack once the picture is whole, which shows that the damage alone
        // caused the refusal.
        folder.Write("half.png", picture);
        folder.Pack();
    }

    [Fact]
    public void A_lookup_table_is_raw_half_floats_adjusted_line_by_line()
    {
        using var folder = new PackingFolder(("bundles/grade.bundle", "lut grade\n  tint ff00ff\n  brightness 2\n  contrast 0.5"));
        folder.Pack();
        using var stage = new Stage();
        var bytes = AssetBundle.Open(Path.Combine(folder.Output, "package/assetbundle/android/grade.ebon3d"))!.Load<TextAsset>("grade")!.Bytes;
        // 32 * 32 * 32 colours of four channels, at two bytes a channel.
        Assert.Equal(262_144, bytes.Length);

        // Red 31, green 10 and blue 8 of 31.
        var texel = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, Half>(bytes.Span).Slice((10 * 1024 + 8 * 32 + 31) * 4, 4);
        // The lines apply in order and nothing is clamped at 1. Red goes 1, 2, then (2 - 0.5) *
        // 0.5 + 0.5 = 1.25; green is tinted to 0 and contrast lifts it to 0.25; blue goes 8/31,
        // 16/31, then 0.25 + 8/31. Alpha is left alone.
        Assert.Equal([(Half)1.25, (Half)0.25, (Half)(0.25f + 8 / 31f), (Half)1], texel.ToArray());
    }

    [Fact]
    public void A_lookup_table_from_an_image_can_be_an_ordinary_texture()
    {
        using var folder = new PackingFolder(("bundles/grade.bundle", "lut grade texture from art/graded.png\n  tint ff00ff"));
        var image = new Image(1024, 32);
        // One marked pixel is enough: the tint clears its green, and finding it at index 5000
        // again shows that the layout is kept.
        TextureFormat.Rgba32.Write(new Color32(200, 100, 50), image.Pixels, 5000);
        folder.Write("art/graded.png", image.EncodePng());
        folder.Pack();
        using var stage = new Stage();
        var table = AssetBundle.Open(folder.Packed("assetbundle/android/grade.ebon3d"), "grade").Load<Texture>("grade")!;
        Assert.Equal(new Color32(200, 0, 50), table.Format.Read(table.GetPixels(), 5000));
    }

    [Theory]
    [InlineData("files/a.picture", "", "files/a.picture:1: the picture lacks a size")]
    [InlineData("files/a.picture", "size 4 4\npicture empty.png 0 0", "files/a.picture:2: the file is no picture")]
    [InlineData("bundles/a.bundle", "artfont a 40\n  picture \"1\" empty.png", "bundles/a.bundle:2: the file is no picture")]
    [InlineData("bundles/a.bundle", "atlas a\n  sprite b from empty.png", "bundles/a.bundle:2: empty.png is no picture that can be read.")]
    [InlineData("bundles/a.bundle", "lut a\n  glow 2", "bundles/a.bundle:2: a lookup table has no 'glow'")]
    public void An_error_is_reported_with_its_line(string file, string text, string message)
    {
        using var folder = new PackingFolder((file, text), ("empty.png", ""));
        Assert.StartsWith(message, Assert.Throws<SourceError>(() => folder.Pack()).Message);
    }
}
