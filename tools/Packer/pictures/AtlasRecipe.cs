/*
 * Builds a UI atlas from a declaration whose child lines are sprites. Read turns each child into a
 * record and a picture, and AtlasPacker.Pack trims the pictures, writes each place into its record
 * and draws the sheet. Make then puts those same records into the atlas component and returns the
 * template, the material and the sheet, all under one name.
 */
using Client.Toolkit;
using EbonEngine;

namespace Packer;

/// <summary>
/// Builds a sprite atlas for the UI. Each child line is a sprite: an image file or shapes as for a texture, and optional nine-slice
/// borders.
/// </summary>
sealed class AtlasRecipe(BuildGraph graph, Palette palette)
{
    /// <summary>The client refuses WebP images with more pixels than a square of this side.</summary>
    const int LargestSide = 1024;

    public (string, EngineObject)[] Make(string name, SourceLine line, ArgumentReader words)
    {
        bool asTexture = words.Option("texture"), point = words.Option("point");
        // Null stands for lossless encoding.
        int? quality = words.Option("quality") ? words.Integer("the quality", 1, 100) : null;
        var sprites = line.Children.Select(Read).ToList();
        if (sprites.GroupBy(static sprite => sprite.Record.name).FirstOrDefault(static same => same.Count() > 1) is { } twice)
            throw line.Error($"'{twice.Key}' is there twice");
        var sheet = AtlasPacker.Pack(sprites, LargestSide) ?? throw line.Error($"the pictures need more than {LargestSide} x {LargestSide} pixels");

        var material = new Material(Engine.Current.Shaders.FindBuiltIn("Unlit/Transparent Colored")) { Name = name };
        var root = GameObject.NewTemplate(name);
        var atlas = root.Add<UIAtlas>();
        atlas.spriteMaterial = material;
        // Pack has changed these record objects in place, so they now hold the rectangles within
        // the sheet.
        atlas.spriteList = [.. sprites.Select(static sprite => sprite.Record)];
        atlas.filterMode = point ? FilterMode.Point : FilterMode.Bilinear;
        atlas.beWithPng = asTexture;
        atlas.losslessWebp = quality is null;

        EngineObject picture = new TextAsset(name, sheet.EncodeWebP(quality));
        // Only in this case does the material get its texture here; otherwise the bundle carries
        // the sheet as WebP bytes.
        if (asTexture)
        {
            var texture = new Texture(sheet.Width, sheet.Height) { Name = name, Filter = atlas.filterMode };
            texture.SetPixels(sheet.Pixels);
            picture = material.MainTexture = texture;
        }
        return [(name, root), (name, material), (name, picture)];
    }

    (UISpriteData Record, Image Picture) Read(SourceLine line)
    {
        if (line.Key != "sprite") throw line.Error($"an atlas has no '{line.Key}': sprite");
        var words = new ArgumentReader(line, palette);
        var record = new UISpriteData { name = words.Text("a name") };
        var picture = words.Option("from") ? words.Image(graph) : new PictureRecipe(graph, palette).Paint(line);
        // The rectangle starts as the whole picture. Pack trims it later unless the sprite has
        // borders.
        record.SetRect(0, 0, picture.Width, picture.Height);
        if (words.Option("border"))
        {
            // A single number applies to all four sides; otherwise four are read, in the order in
            // which SetBorder takes them.
            int left = Width(picture.Width);
            if (words.More) record.SetBorder(left, Width(picture.Height), Width(picture.Width), Width(picture.Height));
            else record.SetBorder(left, left, left, left);
            // A single border is limited only by the width when read. On a picture of 32 x 10, a
            // border of 8 passes there but fails here, as 8 + 8 exceeds 10.
            if (record.borderLeft + record.borderRight > picture.Width || record.borderBottom + record.borderTop > picture.Height)
                throw line.Error("the borders are larger than the picture");
        }
        words.End();
        return (record, picture);

        // Each call consumes the next word, so the order of the calls is the order of the words.
        int Width(int highest) => words.Integer("the border", 0, highest);
    }
}
