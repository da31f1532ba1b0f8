using System.Numerics;
using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>
/// The occlusion mask of one tile. Each sprite on the tile gets a quad that leans from its foot like a tilted character, so the depth
/// test decides which is in front. All quads share one mesh and one texture, so a mask costs one bundle and one draw call.
/// </summary>
sealed class MaskPiece
{
    /// <summary>Empty pixels between two silhouettes in the texture.</summary>
    const int Gap = 2;

    /// <summary>The part of a sprite that is on the tile, in map pixels, and the position of its silhouette in the texture.</summary>
    readonly record struct Part(PlacedSprite Placed, SKRectI Area, SKPointI InTexture);

    readonly MapSettings settings;
    readonly SKRectI tile;
    readonly List<Part> parts = [];
    readonly SKSizeI size;

    public bool IsEmpty => parts.Count == 0;

    public MaskPiece(MapSource map, SKRectI tile)
    {
        settings = map.Settings;
        this.tile = tile;
        var standing = map.Sprites.Where(placed => placed.Sprite.Occludes && placed.Bounds.IntersectsWith(tile));
        var known = new Dictionary<(MapSprite, SKRectI), SKPointI>();
        int width = tile.Width + 2 * Gap, x = Gap, y = Gap, bottom = Gap;
        foreach (var (placed, area) in standing.Select(placed => (placed, SKRectI.Intersect(placed.Bounds, tile)))
            .OrderByDescending(static part => part.Item2.Height))
        {
            // Copies of a sprite share one silhouette. Silhouettes are packed in rows, the tallest first.
            var key = (placed.Sprite, SKRectI.Create(area.Location - new SKSizeI(placed.Foot), area.Size));
            if (!known.TryGetValue(key, out var corner))
            {
                if (x + area.Width + Gap > width) (x, y) = (Gap, bottom);
                corner = known[key] = new(x, y);
                x += area.Width + Gap;
                bottom = Math.Max(bottom, y + area.Height + Gap);
            }
            parts.Add(new(placed, area, corner));
        }
        // Front to back: the depth test then keeps farther quads from blending over a character a second time.
        parts = [.. parts.OrderByDescending(static part => part.Placed.Foot.Y)];
        size = new(width, bottom);
    }

    /// <summary>In world space.</summary>
    public Mesh BuildMesh(string name)
    {
        float slope = 1 / MathF.Tan(float.DegreesToRadians(settings.Tilt));
        List<Vector3> positions = [];
        List<Vector2> onTile = [], onMask = [];
        List<int> triangles = [];
        foreach (var (placed, area, corner) in parts)
        {
            int first = positions.Count;
            triangles.AddRange([first, first + 2, first + 1, first, first + 3, first + 2]);
            foreach (var (x, y) in new[] { (area.Left, area.Bottom), (area.Right, area.Bottom), (area.Right, area.Top), (area.Left, area.Top) })
            {
                positions.Add(new Vector3(x, (placed.Foot.Y - y) * slope, -y) / settings.Pixels);
                onTile.Add(new((float)(x - tile.Left) / tile.Width, 1 - (float)(y - tile.Top) / tile.Height));
                onMask.Add(new((float)(corner.X + x - area.Left) / size.Width, 1 - (float)(corner.Y + y - area.Top) / size.Height));
            }
        }
        var mesh = new Mesh { Name = name, Vertices = [.. positions], Triangles = [.. triangles] };
        mesh.SetStream(VertexStream.Uv0, onTile.ToArray());
        mesh.SetStream(VertexStream.Uv1, onMask.ToArray());
        return mesh;
    }

    public Texture BuildTexture(string name)
    {
        using var bitmap = new SKBitmap(size.Width, size.Height, SKColorType.Alpha8, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = SKColors.Black.WithAlpha((byte)(settings.Cover * 255)), BlendMode = SKBlendMode.Src };
        canvas.Clear();
        foreach (var (placed, area, corner) in parts)
        {
            // One pixel of padding on each side keeps filtering from fading the mask at the tile's edge.
            canvas.Save();
            canvas.ClipRect(SKRect.Create(corner.X - 1, corner.Y - 1, area.Width + 2, area.Height + 2));
            canvas.DrawImage(placed.Sprite.Picture.Value, corner.X + placed.Bounds.Left - area.Left,
                corner.Y + placed.Bounds.Top - area.Top, SKSamplingOptions.Default, paint);
            canvas.Restore();
        }
        var texture = new Texture(size.Width, size.Height, TextureFormat.Alpha8) { Name = name, Wrap = WrapMode.Clamp };
        for (int row = 0; row < size.Height; row++)
            bitmap.GetPixelSpan().Slice(row * bitmap.RowBytes, size.Width).CopyTo(texture.GetPixels()[((size.Height - 1 - row) * size.Width)..]);
        return texture;
    }
}
