using System.Numerics;
using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>
/// The props of a 2D map: meshes and images, placed one by one or scattered. By default a mesh blocks the cells that it stands on, unless it is
/// low, and an image blocks none.
/// </summary>
/// <param name="meshes">The map source's own meshes.</param>
sealed class MapProps(MapSettings settings, MapGrid grid, BundleRecipe meshes, BuildGraph graph, Palette palette)
{
    /// <summary>The options of a "prop" line. A prop without an image is the mesh of the same name.</summary>
    sealed class Prop
    {
        public MapSprite? Picture;
        /// <summary>The blocked boxes, in cells from the foot point. Null uses the mesh's footprint.</summary>
        public List<SKRect>? Blocks;
        public bool IsFlat;
    }

    /// <summary>The number of combinations of rotation and scale for a scattered mesh.</summary>
    const int Variants = 6;

    readonly Dictionary<string, Prop> props = [];
    readonly Dictionary<(string Name, float Turn, float Scale), MapSprite> sprites = [];
    readonly List<PlacedSprite> placed = [];

    /// <summary>Flat props first, then the others from back to front.</summary>
    public PlacedSprite[] InDrawingOrder() => [.. placed.OrderBy(static one => one.Sprite.Occludes).ThenBy(static one => one.Foot.Y)];

    public void Define(SourceLine line, ArgumentReader words)
    {
        string name = words.Text("a name");
        var prop = new Prop();
        if (!props.TryAdd(name, prop)) throw line.Error($"there is a prop '{name}' already");
        var image = line.SearchedChildren.Count > 0 || line.Values is [_, "from", ..] ? MapSprite.ReadPicture(line, words, graph, palette) : null;
        var foot = image is null ? default : new Vector2(image.Width / 2, image.Height);
        while (words.More)
            if (image is not null && words.Option("foot")) foot = words.Pair("the foot");
            else if (words.Option("blocks")) (prop.Blocks ??= []).Add(ShapePaint.Box(words));
            else if (words.Option("open")) prop.Blocks ??= [];
            else if (words.Option("flat")) prop.IsFlat = true;
            else words.End();
        if (image is not null) prop.Picture = new(SKRectI.Create(-(int)foot.X, -(int)foot.Y, image.Width, image.Height), new(image), SKRect.Empty);
    }

    /// <summary>"place NAME X Y ...", with "turn", "scale" and "row".</summary>
    public void Place(SourceLine line, ArgumentReader words)
    {
        string name = words.Text("what to place");
        var feet = words.Pairs("the place", 1);
        float turn = 0, scale = 1;
        while (words.More)
            if (words.Option("turn")) turn = words.Number("the angle");
            else if (words.Option("scale")) scale = words.Number("the scale");
            else if (words.Option("row"))
            {
                int count = words.Integer("the number of copies", 1, 1024);
                var step = words.Pair("the way to the next");
                feet = [.. feet.SelectMany(first => Enumerable.Range(0, count).Select(copy => first + step * copy))];
            }
            else words.End();
        var map = SKRectI.Create((int)(settings.Size.Width * settings.Pixels), (int)(settings.Size.Height * settings.Pixels));
        foreach (var foot in feet)
            if (!Add(name, SpriteOf(name, turn, scale, line), foot).Bounds.IntersectsWith(map))
                throw line.Error($"'{name}' at {foot.X} {foot.Y} is outside of the map, which has {settings.Size.Width} by {settings.Size.Height} cells");
    }

    /// <summary>"scatter NAME COUNT" on cells without a zone. "in" limits it to a box; "apart" is the distance from any zone, in cells.</summary>
    public void Scatter(SourceLine line, ArgumentReader words)
    {
        const int TriesEach = 40;
        string name = words.Text("what to scatter");
        int count = words.Integer("the number of copies", 1, 100_000), seed = 0;
        var area = SKRect.Create(settings.Size);
        float apart = 0.5f;
        while (words.More)
            if (words.Option("in")) area = ShapePaint.Box(words);
            else if (words.Option("apart")) apart = words.Number("the distance");
            else if (words.Option("seed")) seed = words.Integer("the seed", 0, int.MaxValue);
            else words.End();
        if (!area.IntersectsWith(SKRect.Create(settings.Size))) throw line.Error("the box is outside of the map");

        // Two lines that differ only in the name must not choose the same positions.
        seed += name.Sum(static letter => letter) * 31;
        bool isPicture = props.GetValueOrDefault(name)?.Picture is not null;
        int before = placed.Count;
        for (int attempt = 0, left = count; left > 0 && attempt < count * TriesEach; attempt++)
        {
            var foot = new Vector2(area.Left + area.Width * ValueNoise.Random(attempt, 0, seed), area.Top + area.Height * ValueNoise.Random(attempt, 1, seed));
            if (!grid.IsFree(new(foot.X - apart, foot.Y - apart, foot.X + apart, foot.Y + apart))) continue;
            int variant = left-- % Variants;
            Add(name, isPicture ? SpriteOf(name, 0, 1, line) : SpriteOf(name, variant * 137, 0.85f + 0.3f * variant / (Variants - 1), line), foot);
        }
        if (placed.Count == before) throw line.Error($"no cell is free for '{name}'");
    }

    /// <summary>"mask SHAPE ... foot ROW": a part of the ground image that occludes the characters behind that row.</summary>
    public void AddMask(SourceLine line, ArgumentReader words)
    {
        var outline = ShapePaint.Outline(words.Text("a shape"), words, SKRect.Create(settings.Size)) ?? throw line.Error("a mask is a circle, a box or a path");
        if (outline.TightBounds.IsEmpty || !SKRect.Create(settings.Size).IntersectsWith(outline.TightBounds))
            throw line.Error("the mask covers nothing of the map");
        int row = (int)MathF.Round((words.Option("foot") ? words.Number("the row") : outline.TightBounds.Bottom) * settings.Pixels);
        placed.Add(new(MapSprite.OfOutline(outline, new(0, (float)row / settings.Pixels), settings.Pixels), new(0, row)));
    }

    PlacedSprite Add(string name, MapSprite sprite, Vector2 foot)
    {
        placed.Add(new(sprite, new((int)MathF.Round(foot.X * settings.Pixels), (int)MathF.Round(foot.Y * settings.Pixels))));
        foreach (var box in props.GetValueOrDefault(name)?.Blocks ?? (sprite.Footprint.IsEmpty ? [] : [sprite.Footprint]))
            grid.Block(SKRect.Create(box.Left + foot.X, box.Top + foot.Y, box.Width, box.Height));
        return placed[^1];
    }

    MapSprite SpriteOf(string name, float turn, float scale, SourceLine line)
    {
        if (sprites.TryGetValue((name, turn, scale), out var known)) return known;
        var prop = props.GetValueOrDefault(name);
        if (prop?.Picture is not null && (turn != 0 || scale != 1)) throw line.Error($"'{name}' is a picture: only meshes can be turned and scaled");
        if (scale <= 0) throw line.Error("the scale must be above 0");
        var transform = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationY(float.DegreesToRadians(turn));
        var sprite = prop?.Picture ?? MeshSprite.Create((Mesh)meshes.Find(name, typeof(Mesh), line), transform, settings.Tilt, settings.Pixels, line);
        return sprites[(name, turn, scale)] = prop is { IsFlat: true } ? sprite with { Occludes = false, Footprint = SKRect.Empty } : sprite;
    }
}
