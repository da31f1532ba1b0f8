using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Quad generation for each sprite type. Rectangles are left, bottom, right and top.
partial class UIBasicSprite
{
    const float MinFill = 0.001f;

    /// <summary>The sprite's UV rectangle, and the one inside its border.</summary>
    protected Rect mOuterUV, mInnerUV;
    /// <summary>The value of <see cref="IsFiltered"/> for which tiles were drawn beside a border; null without them.</summary>
    bool? areTilesFiltered;

    protected Vector4 drawingUVs => Flipped(mOuterUV);
    /// <summary>How far the picture's edge fades out to the left, bottom, right and top of it, as fractions of its size.</summary>
    protected virtual Vector4 edge => default;

    Vector4 Flipped(Rect uv)
    {
        var (left, right) = FlipsHorizontally ? (uv.Right, uv.X) : (uv.X, uv.Right);
        var (bottom, top) = FlipsVertically ? (uv.Top, uv.Y) : (uv.Y, uv.Top);
        return new(left, bottom, right, top);
    }

    /// <summary>The picture's left, bottom, right and top side, as sides of the widget.</summary>
    Vector4 Flipped(Vector4 sides)
    {
        if (FlipsHorizontally) (sides.X, sides.Z) = (sides.Z, sides.X);
        if (FlipsVertically) (sides.Y, sides.W) = (sides.W, sides.Y);
        return sides;
    }

    protected void Fill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols, Rect outer, Rect inner)
    {
        mOuterUV = outer;
        mInnerUV = inner;
        areTilesFiltered = null;
        var quads = new QuadWriter(verts, uvs, cols, drawingColor);
        switch (type)
        {
            case Type.Simple: FillSimple(quads); break;
            case Type.Sliced: FillSliced(quads); break;
            case Type.Tiled: FillTiled(quads); break;
            case Type.Filled: FillPartly(quads); break;
            case Type.Advanced: FillAdvanced(quads); break;
            case Type.MirroredSimple: FillMirrored(quads); break;
        }
    }

    void FillSimple(in QuadWriter quads)
    {
        quads.Reserve(4);
        quads.Add(WithEdge(drawingDimensions), WithEdge(drawingUVs));
    }

    /// <summary>The picture's place on the widget or its UVs, with the edge that fades out around it.</summary>
    Vector4 WithEdge(Vector4 picture)
    {
        float width = picture.Z - picture.X, height = picture.W - picture.Y;
        return picture + Flipped(edge) * new Vector4(-width, -height, width, height);
    }

    void FillMirrored(in QuadWriter quads)
    {
        quads.Reserve(12);
        Vector4 area = drawingDimensions, uv = drawingUVs;
        float middle = (area.X + area.Z) / 2, end = 1 - Flipped(edge).Z;
        float left = float.Lerp(area.X, middle, end), right = area.X + area.Z - left, last = float.Lerp(uv.X, uv.Z, end);
        quads.Add(area with { Z = left }, uv with { Z = last });
        // A transparent edge would be filtered into a line between the halves: they are joined by the colours of their last texels.
        if (left < right) quads.Add(area with { X = left, Z = right }, uv with { X = last, Z = last });
        quads.Add(area with { X = right }, uv with { X = last, Z = uv.X });
    }

    void FillSliced(in QuadWriter quads)
    {
        if (!hasBorder)
        {
            FillSimple(quads);
            return;
        }
        quads.Reserve(36);
        var parts = new NineSlice(this);
        for (int column = 0; column < 3; column++)
            for (int row = 0; row < 3; row++)
                if (column != 1 || row != 1 || centerType != AdvancedType.Invisible)
                    quads.Add(parts.Place(column, row), parts.Uv(column, row));
    }

    void FillTiled(in QuadWriter quads)
    {
        var tile = TileSize;
        if (tile.X >= 2 && tile.Y >= 2) quads.Tile(drawingDimensions, tile, AwayFromBorder(Flipped(mInnerUV), across: true, up: true));
    }

    /// <summary>Not where a texel is a screen pixel.</summary>
    bool IsFiltered => mainTexture?.Filter != FilterMode.Point && pixelSize != (root?.pixelSizeAdjustment ?? 1);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (areTilesFiltered is not null) Change(ref areTilesFiltered, IsFiltered);
    }

    /// <summary>Half a texel less beside the border or a transparent edge, because filtering would mix them into each tile.</summary>
    Vector4 AwayFromBorder(Vector4 uv, bool across, bool up)
    {
        if (!hasBorder && edge == default) return uv;
        areTilesFiltered = IsFiltered;
        if (areTilesFiltered == false) return uv;
        var half = new Vector2(across ? 0.5f : 0, up ? 0.5f : 0) / Vector2.Max(Vector2.One, mInnerUV.Size * TextureSize);
        var less = hasBorder ? new Vector4(half, half.X, half.Y) : Flipped(edge);
        return PartOf(uv, new(less.X, less.Y, 1 - less.Z, 1 - less.W));
    }

    Vector2 TileSize => mInnerUV.Size * TextureSize * pixelSize;

    /// <summary>The pixels that the UV range 0 to 1 stands for.</summary>
    protected virtual Vector2 TextureSize => mainTexture is { } texture ? new(texture.Width, texture.Height) : default;

    void FillAdvanced(in QuadWriter quads)
    {
        if (!hasBorder)
        {
            FillSimple(quads);
            return;
        }
        var tile = Vector2.Max(TileSize, Vector2.One);
        var parts = new NineSlice(this);
        for (int column = 0; column < 3; column++)
            for (int row = 0; row < 3; row++)
            {
                Vector4 area = parts.Place(column, row), uv = parts.Uv(column, row);
                bool across = column == 1, up = row == 1;
                var kind = KindOf(column, row);
                // Edges tile along their length and stretch across it.
                var size = new Vector2(across ? tile.X : area.Z - area.X, up ? tile.Y : area.W - area.Y);
                if (kind == AdvancedType.Tiled) quads.Tile(area, size, AwayFromBorder(uv, across, up));
                else if (kind == AdvancedType.Sliced) quads.Add(area, uv);
            }
    }

    /// <summary>A corner is stretched, and hidden only if both of its edges are.</summary>
    AdvancedType KindOf(int column, int row)
    {
        var side = column == 0 ? leftType : rightType;
        var end = row == 0 ? bottomType : topType;
        if (column == 1) return row == 1 ? centerType : end;
        if (row == 1) return side;
        return side == AdvancedType.Invisible && end == AdvancedType.Invisible ? AdvancedType.Invisible : AdvancedType.Sliced;
    }

    /// <summary>The nine-slice grid lines, as positions and UVs, from left to right and from bottom to top.</summary>
    readonly struct NineSlice
    {
        readonly Vector4 x, y, u, v;

        public NineSlice(UIBasicSprite sprite)
        {
            var border = sprite.Flipped(sprite.border * sprite.pixelSize);
            Vector4 area = sprite.drawingDimensions, outer = sprite.drawingUVs, inner = sprite.Flipped(sprite.mInnerUV);
            // A layout may make the widget smaller than its borders, which then shrink to fit. Round corners stay round.
            var needed = Vector2.Max(new(border.X + border.Z, border.Y + border.W), new(0.001f));
            var fit = Vector2.Clamp(new Vector2(area.Z - area.X, area.W - area.Y) / needed, Vector2.Zero, Vector2.One);
            border *= Math.Min(fit.X, fit.Y);
            x = new(area.X, area.X + border.X, area.Z - border.Z, area.Z);
            y = new(area.Y, area.Y + border.Y, area.W - border.W, area.W);
            u = new(outer.X, inner.X, inner.Z, outer.Z);
            v = new(outer.Y, inner.Y, inner.W, outer.W);
        }

        public Vector4 Place(int column, int row) => new(x[column], y[row], x[column + 1], y[row + 1]);
        public Vector4 Uv(int column, int row) => new(u[column], v[row], u[column + 1], v[row + 1]);
    }

    void FillPartly(in QuadWriter quads)
    {
        if (mFillAmount < MinFill) return;
        if (mFillDirection is FillDirection.Horizontal or FillDirection.Vertical)
        {
            quads.Add(Shortened(drawingDimensions), Shortened(drawingUVs));
            return;
        }
        Vector4 area = WithEdge(drawingDimensions), uv = WithEdge(drawingUVs);
        if (mFillAmount >= 1)
        {
            quads.Add(area, uv);
            return;
        }
        switch (mFillDirection)
        {
            case FillDirection.Radial90:
                AddCut(quads, area, uv, mFillAmount, isClockwise: mInvert, corner: 0);
                break;
            case FillDirection.Radial180:
                for (int side = 0; side < 2; side++)
                {
                    var half = new Vector4(side * 0.5f, 0, side * 0.5f + 0.5f, 1);
                    float fill = mFillAmount * 2 - (mInvert ? 1 - side : side);
                    AddCut(quads, PartOf(area, half), PartOf(uv, half), fill, isClockwise: !mInvert, (side + 3) % 4);
                }
                break;
            case FillDirection.Radial360:
                for (int quarter = 0; quarter < 4; quarter++)
                {
                    float x = quarter < 2 ? 0 : 0.5f, y = quarter is 0 or 3 ? 0 : 0.5f;
                    var part = new Vector4(x, y, x + 0.5f, y + 0.5f);
                    int corner = (quarter + 2) % 4;
                    float fill = mFillAmount * 4 - (mInvert ? corner : 3 - corner);
                    AddCut(quads, PartOf(area, part), PartOf(uv, part), fill, isClockwise: mInvert, corner);
                }
                break;
        }
    }

    /// <summary>
    /// The part that a horizontal or vertical fill keeps. It ends in the picture itself, not in the transparent edge, so that the other part of
    /// a gauge can begin there.
    /// </summary>
    Vector4 Shortened(Vector4 picture)
    {
        var whole = WithEdge(picture);
        if (mFillAmount > 1 - MinFill) return whole;   // there is no other part
        return (mFillDirection, mInvert) switch
        {
            (FillDirection.Horizontal, false) => whole with { Z = float.Lerp(picture.X, picture.Z, mFillAmount) },
            (FillDirection.Horizontal, true) => whole with { X = float.Lerp(picture.X, picture.Z, 1 - mFillAmount) },
            (_, false) => whole with { W = float.Lerp(picture.Y, picture.W, mFillAmount) },
            _ => whole with { Y = float.Lerp(picture.Y, picture.W, 1 - mFillAmount) },
        };
    }

    static Vector4 PartOf(Vector4 whole, Vector4 part) => new(
        float.Lerp(whole.X, whole.Z, part.X), float.Lerp(whole.Y, whole.W, part.Y),
        float.Lerp(whole.X, whole.Z, part.Z), float.Lerp(whole.Y, whole.W, part.W));

    /// <summary>Adds the part of a quad that a ray from one of its corners has swept: 0 is the lower left one, 1 the upper left one.</summary>
    static void AddCut(in QuadWriter quads, Vector4 area, Vector4 uv, float fill, bool isClockwise, int corner)
    {
        fill = Math.Clamp(fill, 0, 1);
        if (fill < MinFill) return;
        Span<Vector2> corners = [new(area.X, area.Y), new(area.X, area.W), new(area.Z, area.W), new(area.Z, area.Y)];
        Span<Vector2> uvs = [new(uv.X, uv.Y), new(uv.X, uv.W), new(uv.Z, uv.W), new(uv.Z, uv.Y)];

        bool fromVertical = isClockwise != (corner % 2 == 1);
        if (fromVertical || fill <= 1 - MinFill)
        {
            var (sin, cos) = MathF.SinCos((fromVertical ? 1 - fill : fill) * (MathF.PI / 2));
            Cut(corners, cos, sin, fromVertical, corner);
            Cut(uvs, cos, sin, fromVertical, corner);
        }
        quads.Add(corners, uvs);
    }

    /// <summary>Clips a quad to one side of a ray that starts at one of its corners.</summary>
    /// <param name="fromVertical">Keeps the side with the vertical edge of that corner, not the one with its horizontal edge.</param>
    static void Cut(Span<Vector2> p, float cos, float sin, bool fromVertical, int corner)
    {
        int center = corner, next = (corner + 1) % 4, opposite = (corner + 2) % 4, last = (corner + 3) % 4;
        // A steep ray exits through the top or bottom edge, a flat one through the left or right edge.
        bool steep = sin > cos, flat = cos > sin;
        float x = p[center].X + (p[opposite].X - p[center].X) * (steep ? cos / sin : 1);
        float y = p[center].Y + (p[opposite].Y - p[center].Y) * (flat ? sin / cos : 1);

        if (corner % 2 == 1)
        {
            if (steep && fromVertical) p[next].X = p[opposite].X = x;
            if (flat && !fromVertical) p[opposite].Y = p[last].Y = y;
            if (fromVertical) p[next].Y = y;
            else p[last].X = x;
        }
        else
        {
            if (flat && !fromVertical) p[next].Y = p[opposite].Y = y;
            if (steep && fromVertical) p[opposite].X = p[last].X = x;
            if (fromVertical) p[last].Y = y;
            else p[next].X = x;
        }
    }
}
