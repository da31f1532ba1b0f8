/*
 * Turns the parsed lines of a map source into settings, a grid, sorted sprites, component
 * placements and a recorded ground picture, all in the constructor. Paint then draws any pixel
 * rectangle from that state in four layers: ground, flat sprites, shadows, standing sprites. The
 * constructor has to finish first, since it fills what Paint reads. MaskPiece takes the same
 * sprites and settings to build the occlusion quads that match the rendered tiles.
 */
using System.Numerics;
using Client.World;
using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>
/// A parsed 2D map source: ground, props, grid and components. The constructor finds all errors but renders nothing. Any rectangle can
/// then be rendered on its own, and neighbouring ones join without a seam.
/// </summary>
sealed class MapSource
{
    /// <summary>
    /// Applied once to the finished shadow layer, so a full shadow covers the ground at 84/255,
    /// about a third.
    /// </summary>
    const byte ShadowAlpha = 84;

    /// <summary>
    /// Recorded in cells, not pixels, so Paint scales it by Settings.Pixels.
    /// </summary>
    readonly SKPicture ground;

    public MapSettings Settings { get; }
    public MapGrid Grid { get; }
    public PlacedSprite[] Sprites { get; }
    public List<PrefabTransformInfoProto> Components { get; } = [];

    public MapSource(string source, List<SourceLine> lines, BuildGraph graph, BundleLibrary library)
    {
        var palette = new Palette(graph);
        Settings = new(source, lines, palette);
        // A part of a cell counts as a whole one: the battle size of 35.5625 by 20 gives a grid of
        // 36 by 20.
        Grid = new((int)MathF.Ceiling(Settings.Size.Width), (int)MathF.Ceiling(Settings.Size.Height));
        using var painter = new MapGround(Settings.Size, Settings.Pixels, Grid, graph, palette);
        var meshes = new BundleRecipe(source, [.. lines.Where(static line => line.Key == "mesh")], graph, palette, library);
        var props = new MapProps(Settings, Grid, meshes, graph, palette);

        // Read definitions first, so that they may come after their use.
        foreach (var line in lines.OrderBy(static line => line.Key is not ("pattern" or "prop")))
        {
            // The settings and the mesh recipe have already been given these lines. Without this
            // skip they would reach the default case and be rejected.
            if (line.Key == "mesh" || MapSettings.Keys.Contains(line.Key)) continue;
            var words = new ArgumentReader(line, palette);
            switch (line.Key)
            {
                case "pattern": painter.AddPattern(line, words); break;
                case "prop": props.Define(line, words); break;
                case "ground": painter.Paint(line); break;
                case "place": props.Place(line, words); break;
                case "scatter": props.Scatter(line, words); break;
                case "mask": props.AddMask(line, words); break;
                case "component": Components.Add(ReadComponent(line, words, library)); break;
                default:
                    throw line.Error($"a map has no '{line.Key}': {string.Join(", ", MapSettings.Keys)}, "
                        + "pattern, mesh, prop, ground, place, scatter, mask, component, include");
            }
            words.End();
        }
        // Runs after the loop, when the handlers have had their chance to read each line. Mesh
        // lines are left to their own recipe, which checks them next.
        foreach (var line in lines.Where(static line => line.Key != "mesh")) line.CheckRead();
        meshes.CheckLines();
        ground = painter.Finish();
        Sprites = props.InDrawingOrder();
    }

    /// <summary>Renders a rectangle of the map, given in pixels.</summary>
    public Image Paint(SKRectI area, float scale = 1)
    {
        // Sizes are cut to whole pixels, but at least 1. A width of 33 at scale 0.5 gives 16, so
        // the canvas is scaled by 16/33 to fit the area exactly.
        var size = new SKImageInfo(Math.Max(1, (int)(area.Width * scale)), Math.Max(1, (int)(area.Height * scale)), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(size);
        var canvas = surface.Canvas;
        canvas.Scale((float)size.Width / area.Width, (float)size.Height / area.Height);
        canvas.Translate(-area.Left, -area.Top);
        // Edge tiles can reach past the map. With 100 cells and tiles of 16, the seventh tile
        // spans cells 96 to 112, and the part from 100 on stays transparent.
        canvas.ClipRect(SKRect.Create(Settings.Size.Width * Settings.Pixels, Settings.Size.Height * Settings.Pixels));
        canvas.DrawPicture(ground, SKMatrix.CreateScale(Settings.Pixels, Settings.Pixels));

        var smooth = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        PaintSprites(canvas, area, standing: false, smooth);
        PaintShadows(canvas, area, smooth);
        PaintSprites(canvas, area, standing: true, smooth);

        return surface.ToImage();
    }

    /// <summary>
    /// Sprites that are not painted, such as outline masks, are skipped here but stay in the list
    /// for the mask.
    /// </summary>
    void PaintSprites(SKCanvas canvas, SKRectI area, bool standing, SKSamplingOptions sampling)
    {
        foreach (var placed in Sprites)
            if (placed.Sprite.IsPainted && placed.Sprite.Occludes == standing && placed.Bounds.IntersectsWith(area))
                canvas.DrawImage(placed.Sprite.Picture.Value, placed.Bounds, sampling);
    }

    /// <summary>Shadows share one layer, so that overlapping ones are no darker. Flat props cast none, since it would cover them.</summary>
    void PaintShadows(SKCanvas canvas, SKRect area, SKSamplingOptions sampling)
    {
        // At 32 pixels per cell the blur is 2, so the area grows by 8 on each side. Shadows just
        // outside still bleed in, which keeps neighbouring tiles seamless.
        float blur = Settings.Pixels / 16f;
        area.Inflate(4 * blur, 4 * blur);
        using var layer = new SKPaint
        {
            Color = SKColors.Black.WithAlpha(ShadowAlpha),
            ColorFilter = SKColorFilter.CreateBlendMode(new SKColor(18, 30, 58), SKBlendMode.SrcIn),
            ImageFilter = SKImageFilter.CreateBlur(blur, blur),
            BlendMode = SKBlendMode.SrcATop,
        };
        canvas.SaveLayer(layer);
        foreach (var (sprite, foot) in Sprites)
        {
            if (!sprite.Occludes || sprite.Shadow is not var (bounds, image)) continue;
            // Moves a local copy from foot-relative to map pixels; the sprite itself may be placed
            // many times.
            bounds.Offset(foot);
            if (bounds.IntersectsWith(area)) canvas.DrawImage(image.Value, bounds, sampling);
        }
        canvas.Restore();
    }

    /// <summary>"component NAME X Y", with "height", "turn" and "scale".</summary>
    PrefabTransformInfoProto ReadComponent(SourceLine line, ArgumentReader words, BundleLibrary library)
    {
        string name = words.Text("the component");
        if (!library.Has("2dmap/Component/" + name)) throw line.Error($"there is no source 'bundles/2dmap/Component/{name}.bundle'");
        var cell = words.Pair("the place");
        var rotation = Quaternion.Identity;
        var scale = Vector3.One;
        float height = 0;
        // Options may come in any order, and a repeated one overrides the earlier value. The loop
        // relies on End throwing at an unknown word, as nothing else would consume it.
        while (words.More)
            if (words.Option("height")) height = words.Number("the height");
            else if (words.Option("turn")) rotation = Angles.FromEuler(words.Triple("the angles"));
            else if (words.Option("scale")) scale = words.Triple("the scale");
            else words.End();
        // Map rows run down while world z runs up, so cell (3, 5) at height 2 becomes (3, 2, -5).
        // Keys start at 1, because the count is taken before this component is added.
        return new()
        {
            hashkey = Components.Count + 1, name = name, px = cell.X, py = height, pz = -cell.Y,
            rw = rotation.W, rx = rotation.X, ry = rotation.Y, rz = rotation.Z, sx = scale.X, sy = scale.Y, sz = scale.Z,
        };
    }
}
