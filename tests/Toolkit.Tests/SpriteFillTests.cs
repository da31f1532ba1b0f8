/*
 * Checks how UISprite turns its type, borders, padding, flip and fill into quads. Sprite() puts a
 * 32 x 32 picture from a 64 x 64 atlas on the wall's panel; a test changes its properties and
 * reads the result through QuadsOf, AreaOf or Covers, which step the stage before they read.
 * Places are in widget units. UVs are fractions of the atlas, and many tests scale them by 64 to
 * compare texels. KeepEdge marks a picture as surrounded by transparent pixels, which shifts some
 * edges by half a texel.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using static Client.Toolkit.UIBasicSprite;
using Type = Client.Toolkit.UIBasicSprite.Type;

namespace Toolkit.Tests;

public sealed class SpriteFillTests : IDisposable
{
    readonly SpriteWall wall = new();
    public void Dispose() => wall.Dispose();

    /// <summary>The sprite covers the upper left quarter of the texture.</summary>
    UISprite Sprite(Type type, int border = 0, int width = 100, int height = 100)
    {
        // The picture's y counts from the top of the atlas but v from the bottom, so u runs from 0
        // to 0.5 and v from 0.5 to 1.
        var sprite = wall.Sprite(wall.Atlas(SpriteWall.SpriteData("one", 0, 0, 32, 32, border)), "one", width, height);
        sprite.type = type;
        return sprite;
    }

    [Theory]
    [InlineData(Flip.Nothing, 0, 0.5, 0.5, 1)]
    [InlineData(Flip.Horizontally, 0.5, 0.5, 0, 1)]
    [InlineData(Flip.Vertically, 0, 1, 0.5, 0.5)]
    [InlineData(Flip.Both, 0.5, 1, 0, 0.5)]
    public void A_flip_mirrors_the_UVs_and_not_the_widget(Flip flip, double left, double bottom, double right, double top)
    {
        var sprite = Sprite(Type.Simple);
        sprite.flip = flip;
        var quad = Assert.Single(wall.QuadsOf(sprite));
        Assert.Equal(new Vector4(0, 0, 100, 100), quad.Place);
        Assert.Equal(new Vector4((float)left, (float)bottom, (float)right, (float)top), quad.Uv);
    }

    [Fact]
    public void A_mirrored_sprite_meets_its_mirror_in_the_middle()
    {
        var sprite = Sprite(Type.MirroredSimple, height: 50);
        sprite.pivot = UIWidget.Pivot.Left;
        var quads = wall.QuadsOf(sprite);
        Assert.Equal([new Vector4(0, -25, 50, 25), new Vector4(50, -25, 100, 25)], quads.Select(static quad => quad.Place));
        Assert.Equal([new Vector4(0, 0.5f, 0.5f, 1), new Vector4(0.5f, 0.5f, 0, 1)], quads.Select(static quad => quad.Uv));

        // Where the picture has transparent pixels on its inner side, the last texels' centres meet.
        sprite.width = 128 + 8;   // with the padding
        // Without the padding of 4 at both ends, 128 units remain for two halves of 32 texels, so
        // a texel is 2 units wide. Each half stops half a texel, or 1 unit, before the middle at
        // 68, and a third quad from 67 to 69 repeats the texel centre at 31.5.
        KeepEdge(sprite.GetAtlasSprite()!);
        quads = wall.QuadsOf(sprite);
        Assert.Equal([67, 69, 132], quads.Select(static quad => quad.Place.Z));
        Assert.Equal([(0, 31.5f), (31.5f, 31.5f), (31.5f, 0)], quads.Select(static quad => (quad.Uv.X * 64, quad.Uv.Z * 64)));
    }

    [Fact]
    public void Borders_keep_their_size_and_the_centre_can_be_left_out()
    {
        var sprite = Sprite(Type.Sliced, height: 60);
        sprite.pivot = UIWidget.Pivot.Left;
        // The order is left, bottom, right, top. With a width of 100 and y from -30 to 30, the
        // centre goes from 8 to 100 - 6 = 94 and from -30 + 4 = -26 to 30 - 2 = 28. Quads come row
        // by row from the lower left, so the centre has index 4.
        sprite.GetAtlasSprite()!.SetBorder(8, 4, 6, 2);
        var quads = wall.QuadsOf(sprite);
        Assert.Equal(9, quads.Length);
        Assert.Equal(new(new Vector4(0, -30, 8, -26), new Vector4(0, 32, 8, 36) / 64), quads[0]);
        Assert.Equal(new(new Vector4(8, -26, 94, 28), new Vector4(8, 36, 26, 62) / 64), quads[4]);
        Assert.Equal(new(new Vector4(94, 28, 100, 30), new Vector4(26, 62, 32, 64) / 64), quads[8]);

        sprite.fillCenter = false;
        Assert.Equal(8, wall.QuadsOf(sprite).Length);
        Assert.DoesNotContain(wall.QuadsOf(sprite), static quad => quad.Place == new Vector4(8, -26, 94, 28));

        sprite.fillCenter = true;
        sprite.flip = Flip.Horizontally;
        // The lower left corner now shows the picture's right border, 6 texels wide, from its
        // outer side at 32 inwards to 26.
        Assert.Equal(new Vector4(32, 32, 26, 36) / 64, wall.QuadsOf(sprite)[0].Uv);

        // A layout may make it smaller than its borders. The corners keep their shape.
        foreach (var (width, height) in ((int, int)[])[(100, 1), (7, 60), (2, 2), (0, 0), (100, 3)])
        {
            (sprite.mWidth, sprite.mHeight) = (width, height);
            // The sizes were written to mWidth and mHeight because the width and height properties
            // would raise them to the minimum. The sprite must then be told to rebuild its
            // geometry.
            sprite.MarkAsChanged();
            // Equal areas show that the shrunken borders neither overlap nor stick out. At 0 x 0
            // the area has to be 0 too.
            Assert.Equal(width * height, wall.AreaOf(sprite).Widget, 0.001);
        }
        // Left from the last size, 100 x 3. Bottom and top borders need 4 + 2 = 6 units, so they
        // are scaled by 3 / 6, and the horizontal ones with them: the corner is 4 / 2 = 2 high
        // and, as the sprite is still flipped, 6 / 2 = 3 wide.
        Assert.Equal(new Vector4(0, -1.5f, 3, 0.5f), wall.QuadsOf(sprite)[0].Place);
    }

    [Fact]
    public void A_sprite_is_never_smaller_than_its_borders()
    {
        var picture = SpriteWall.SpriteData("one", 0, 0, 32, 32, padding: 3);
        picture.SetBorder(5, 2, 6, 2);
        var atlas = wall.Atlas(picture);
        var sprite = wall.Sprite(atlas, "one");
        Assert.Equal((2, 2), (sprite.minWidth, sprite.minHeight));
        sprite.type = Type.Sliced;
        // Borders and padding add up to 5 + 6 + 3 + 3 = 17, which is rounded up to an even 18. The
        // height is 2 + 2 + 3 + 3 = 10.
        Assert.Equal((18, 10), (sprite.minWidth, sprite.minHeight));
        atlas.pixelSize = 2;   // scales the horizontal padding, but not the vertical
        // The width is 2 * (11 + 6) = 34, the height 2 * 4 + 6 = 14.
        Assert.Equal((34, 14), (sprite.minWidth, sprite.minHeight));
        (sprite.width, sprite.height) = (1, 1);
        Assert.Equal((34, 14), (sprite.width, sprite.height));

        // Unless its layout has made it so, and only until that side is written.
        sprite.mHeight = 4;
        // Writing one side must not correct the other: the height stays at 4 until it is set
        // itself, and then 5 becomes 14.
        sprite.width = 90;
        Assert.Equal((90, 4), (sprite.width, sprite.height));
        sprite.height = 5;
        Assert.Equal((90, 14), (sprite.width, sprite.height));
    }

    [Fact]
    public void Tiles_are_cropped_at_the_edges()
    {
        var quads = wall.QuadsOf(Sprite(Type.Tiled, width: 80, height: 40));
        Assert.Equal([32, 32, 16, 32, 32, 16], quads.Select(static quad => quad.Place.Z - quad.Place.X));
        Assert.Equal([32, 32, 32, 8, 8, 8], quads.Select(static quad => quad.Place.W - quad.Place.Y));
        // The last quad is the third column of the second row. It is 16 units wide and 8 high, so
        // it shows 16/64 of the atlas in u and 8/64 in v, starting at the picture's lower left.
        Assert.Equal(new Vector4(0, 0.5f, 0.25f, 0.625f), quads[5].Uv);
    }

    [Theory]
    [InlineData(8, FilterMode.Bilinear, 480, 0.5f)]
    [InlineData(8, FilterMode.Bilinear, 720, 0)]   // a texel is a pixel
    [InlineData(8, FilterMode.Point, 480, 0)]
    [InlineData(0, FilterMode.Bilinear, 480, 0.5f)]
    [InlineData(0, FilterMode.Bilinear, 720, 0)]
    public void Filtering_mixes_nothing_from_around_a_tile_into_it(int border, FilterMode filter, int unitsOnScreen, float texelsInside)
    {
        // What remains between the borders is drawn once at this size, so a single quad is
        // expected.
        int side = 32 - 2 * border;
        var sprite = Sprite(Type.Tiled, border, side, side);
        if (border == 0) KeepEdge(sprite.GetAtlasSprite()!);
        sprite.mainTexture!.Filter = filter;
        wall.Stage.Step();
        // The stage is 720 pixels high. With 480 units a texel covers 1.5 pixels, so bilinear
        // filtering would blend in neighbouring texels at the rim; with 720 it covers exactly one.
        wall.Panel.Get<UIRoot>()!.manualHeight = unitsOnScreen;
        var quad = Assert.Single(wall.QuadsOf(sprite));
        Assert.Equal(new Vector4(0, 0, side, side), quad.Place);
        // For a border of 8 and an inset of 0.5 this gives 8.5 to 23.5. The vertical range is 32
        // higher, as the picture is in the upper half of the atlas.
        float near = border + texelsInside, far = 32 - near;
        Assert.Equal(new Vector4(near, 32 + near, far, 32 + far), quad.Uv * 64);
    }

    /// <summary>A line along such a side would be thinner than the others.</summary>
    [Fact]
    public void A_tile_is_complete_on_the_sides_without_a_transparent_edge()
    {
        var sprite = Sprite(Type.Tiled, width: 32, height: 32);
        KeepEdge(sprite.GetAtlasSprite()!);
        // Replaces the padding from KeepEdge but leaves keepsEdge on. Just the right side has
        // transparent pixels now, so it alone is inset to 31.5, and the flip puts it on the left.
        sprite.GetAtlasSprite()!.SetPadding(0, 0, 4, 0);
        sprite.flip = Flip.Horizontally;
        wall.Stage.Step();
        wall.Panel.Get<UIRoot>()!.manualHeight = 480;
        Assert.Equal(new Vector4(31.5f, 32, 0, 64), Assert.Single(wall.QuadsOf(sprite)).Uv * 64);
    }

    /// <summary>
    /// Both settings matter: padding without keepsEdge leaves the quad at the exact picture bounds,
    /// and with keepsEdge a side without padding is not shifted.
    /// </summary>
    static void KeepEdge(UISpriteData picture)
    {
        picture.SetPadding(4, 4, 4, 4);
        picture.keepsEdge = true;
    }

    [Theory]
    [InlineData(Type.Filled, false)]
    [InlineData(Type.Filled, true)]
    [InlineData(Type.Simple, false)]
    [InlineData(Type.Simple, true)]
    public void A_bar_with_a_transparent_edge_is_not_empty_at_one_percent(Type type, bool invert)
    {
        var sprite = Sprite(type, width: 40, height: 40);
        KeepEdge(sprite.GetAtlasSprite()!);
        sprite.fillDirection = FillDirection.Horizontal;
        sprite.fillAmount = 0.01f;
        sprite.invert = invert;
        if (type == Type.Simple) sprite.drawRegion = invert ? new(0.99f, 0, 1, 1) : new(0, 0, 0.01f, 1);
        var place = Assert.Single(wall.QuadsOf(sprite)).Place;
        // The amount counts along the 32 units of the picture and not the 40 of the widget: 4 +
        // 0.01 * 32 = 4.32. One percent of the widget would be 0.4, still within the padding of 4.
        // An inverted bar is measured from the right.
        Assert.Equal(4.32f, invert ? 40 - place.X : place.Z, 0.01f);
    }

    [Theory]
    [InlineData(FillDirection.Horizontal)]
    [InlineData(FillDirection.Vertical)]
    public void The_two_parts_of_a_gauge_with_a_transparent_edge_meet_without_overlapping(FillDirection direction)
    {
        var sprite = Sprite(Type.Filled, width: 40, height: 40);
        KeepEdge(sprite.GetAtlasSprite()!);
        sprite.pivot = direction == FillDirection.Horizontal ? UIWidget.Pivot.Left : UIWidget.Pivot.Bottom;
        sprite.fillDirection = direction;
        sprite.fillAmount = 0.25f;
        var (begin, end) = Extent();
        // The outer end lies half a texel beyond the picture, at 4 - 0.5. The cut is at 4 + 0.25 *
        // 32 = 12 without any such shift, and the inverted part has to begin at the same 12.
        Assert.Equal((3.5f, 12), (begin, end));
        sprite.invert = true;
        sprite.fillAmount = 0.75f;
        Assert.Equal((12, 36.5f), Extent());
        // At 0.0005 the first part is not drawn.
        sprite.fillAmount = 0.9995f;
        // The cut would be at about 4.02, but an amount this close to 1 counts as full. The quad
        // therefore includes the soft edge from 3.5, which no other part would draw.
        Assert.Equal((3.5f, 36.5f), Extent());

        (float, float) Extent()
        {
            var place = Assert.Single(wall.QuadsOf(sprite)).Place;
            // The pivots chosen above put the start of the measured axis at 0, so positions can be
            // compared directly.
            return direction == FillDirection.Horizontal ? (place.X, place.Z) : (place.Y, place.W);
        }
    }

    [Fact]
    public void Edges_are_tiled_where_borders_leave_no_centre()
    {
        var picture = SpriteWall.SpriteData("one", 0, 0, 16, 32);
        picture.SetBorder(8, 8, 8, 8);
        var sprite = wall.Sprite(wall.Atlas(picture), "one", 16, 32);
        (sprite.type, sprite.leftType) = (Type.Advanced, AdvancedType.Tiled);
        wall.Stage.Step();
        wall.Panel.Get<UIRoot>()!.manualHeight = 480;
        var edge = wall.QuadsOf(sprite).Single(static quad => quad.Place == new Vector4(0, 8, 8, 24));
        // The borders of 8 + 8 use up the width of 16, but 16 units are left vertically. The left
        // edge repeats along y, so it is inset by half a texel there, while its u keeps the full 0
        // to 8.
        Assert.Equal(new Vector4(0, 40.5f, 8, 55.5f), edge.Uv * 64);
    }

    [Theory]
    [InlineData(Type.Simple, 0.5f)]
    [InlineData(Type.Sliced, 0)]
    [InlineData(Type.Advanced, 0)]
    [InlineData(Type.MirroredSimple, 0)]
    [InlineData(Type.Tiled, 0)]
    public void A_sprite_fades_out_into_the_transparent_pixels_around_it_unless_it_is_sliced_or_repeated(Type type, float pixels)
    {
        // 10 x 8 pixels, trimmed on each side but the right one.
        var picture = SpriteWall.SpriteData("one", 20, 30, 10, 8);
        picture.SetPadding(2, 3, 0, 3);
        picture.keepsEdge = true;
        var sprite = wall.Sprite(wall.Atlas(picture), "one", 24, 28);   // twice its own size
        sprite.type = type;
        var quad = wall.QuadsOf(sprite)[0];
        // In v the picture goes from 64 - 30 - 8 = 26 to 34. The right side has no padding and
        // stays at 30 for a simple sprite as well.
        Assert.Equal(new Vector4(20 - pixels, 26 - pixels, 30, 34 + pixels), quad.Uv * 64);
        // At twice its size, the padding of 2 and 3 becomes 4 and 6, and half a texel becomes 1
        // unit: 4 - 1 = 3, 6 - 1 = 5 and 28 - 6 + 1 = 23. The right side reaches 24.
        if (type == Type.Simple) Assert.Equal(new Vector4(3, 5, 24, 23), quad.Place);

        picture.width = 0;   // a script may set it
        sprite.MarkAsChanged();
        // A scale computed by dividing by the picture's width would give infinity or NaN here.
        // Having no quads at all also passes.
        Assert.All(wall.QuadsOf(sprite), static quad => Assert.True(float.IsFinite(quad.Place.X + quad.Uv.X)));
    }

    [Fact]
    public void Only_advanced_sprites_draw_tiles_of_less_than_two_pixels()
    {
        var sprite = wall.Sprite(wall.Atlas(SpriteWall.SpriteData("one", 0, 0, 3, 3, border: 1)), "one", 6, 6);
        sprite.type = Type.Advanced;
        sprite.centerType = AdvancedType.Tiled;
        // The borders of 1 leave a centre of 4 x 4 units, filled by tiles of one pixel: 16, plus 8
        // pieces of the frame.
        Assert.Equal(8 + 16, wall.QuadsOf(sprite).Length);

        foreach (var (width, height) in ((int, int)[])[(1, 8), (8, 1)])
        {
            var thin = wall.Sprite(wall.Atlas(SpriteWall.SpriteData("one", 0, 0, width, height)), "one");
            thin.type = Type.Tiled;
            // One side below two pixels is enough to suppress the tiles, whichever it is.
            Assert.Empty(wall.QuadsOf(thin));
        }
    }

    [Fact]
    public void An_advanced_corner_is_hidden_only_with_both_of_its_edges()
    {
        var sprite = Sprite(Type.Advanced, border: 8);
        sprite.leftType = sprite.bottomType = AdvancedType.Invisible;
        var places = wall.QuadsOf(sprite).Select(static quad => quad.Place).ToArray();
        Assert.DoesNotContain(new Vector4(0, 0, 8, 8), places);
        Assert.Contains(new Vector4(0, 92, 8, 100), places);
        // Of nine pieces, the left edge, the bottom edge and the corner between them are missing.
        // The upper left corner stays because the top edge is visible.
        Assert.Equal(6, places.Length);
    }

    [Theory]
    [InlineData(FillDirection.Horizontal)]
    [InlineData(FillDirection.Vertical)]
    [InlineData(FillDirection.Radial90)]
    [InlineData(FillDirection.Radial180)]
    [InlineData(FillDirection.Radial360)]
    public void An_inverted_fill_covers_what_the_normal_fill_leaves_free(FillDirection direction)
    {
        var sprite = Sprite(Type.Filled);
        sprite.fillDirection = direction;
        Vector2[] points = [new(7, 13), new(24, 88), new(41, 33), new(61, 74), new(87, 56), new(92, 4)];
        float before = 0;
        foreach (float amount in (float[])[0.1f, 0.2f, 0.3f, 0.45f, 0.5f, 0.7f, 0.85f, 0.95f])
        {
            sprite.fillAmount = amount;
            sprite.invert = false;
            var filled = wall.AreaOf(sprite);
            // Evaluated into an array at once, since Covers reads the sprite's current state and
            // the sprite is changed below. The lazy query in the comparison runs after that
            // change.
            bool[] isCovered = [.. points.Select(point => wall.Covers(sprite, point))];
            sprite.fillAmount = 1 - amount;
            sprite.invert = true;
            var rest = wall.AreaOf(sprite);
            Assert.Equal(isCovered, points.Select(point => !wall.Covers(sprite, point)));
            Assert.Equal(10000, filled.Widget + rest.Widget, 0.5);
            // The whole picture takes up 0.25 of the atlas. Equal fractions show that the UVs are
            // cut at the same place as the shape, so the picture is not stretched.
            Assert.Equal(filled.Widget / 10000, filled.Texture / 0.25f, 0.001);
            Assert.True(filled.Widget > before);
            before = filled.Widget;
        }
    }

    [Theory]
    [InlineData(FillDirection.Radial360, 0.0005, 0)]
    [InlineData(FillDirection.Radial90, 0.9995, 10000)]
    [InlineData(FillDirection.Radial360, 0.25, 2500)]
    [InlineData(FillDirection.Radial180, 0.5, 5000)]
    [InlineData(FillDirection.Radial180, 1, 10000)]
    public void A_fill_covers_its_fraction_of_the_area(FillDirection direction, double amount, double area)
    {
        var sprite = Sprite(Type.Filled);
        sprite.fillDirection = direction;
        sprite.fillAmount = (float)amount;
        // Exact fractions of 0.0005 and 0.9995 would differ from the expected areas by 5, ten
        // times the tolerance, so they must be treated as empty and full.
        Assert.Equal(area, wall.AreaOf(sprite).Widget, 0.5);
    }

    [Fact]
    public void A_NaN_fill_amount_is_zero()
    {
        var sprite = Sprite(Type.Filled);
        // Comparisons such as NaN < 0 and NaN > 1 are false, so a plain range check would let the
        // value through into the vertices.
        sprite.fillAmount = 0f / 0;   // a health bar whose maximum is 0
        Assert.Empty(wall.QuadsOf(sprite));
    }

    [Fact]
    public void Trimmed_padding_around_a_sprite_stays_empty()
    {
        var picture = SpriteWall.SpriteData("one", 0, 0, 15, 20);
        picture.SetPadding(4, 3, 6, 7);
        var sprite = wall.Sprite(wall.Atlas(picture), "one");
        sprite.MakePixelPerfect();
        // The width 4 + 15 + 6 = 25 is rounded up to 26, and the spare unit ends up on the right:
        // the picture covers 4 to 19 and leaves 7. The height is 3 + 20 + 7 = 30.
        Assert.Equal((26, 30), (sprite.width, sprite.height));
        Assert.Equal(new Vector4(4, 3, 19, 23), Assert.Single(wall.QuadsOf(sprite)).Place);
        sprite.flip = Flip.Horizontally;
        Assert.Equal(new Vector4(7, 3, 22, 23), Assert.Single(wall.QuadsOf(sprite)).Place);
        sprite.drawRegion = new(0.5f, 0, 1, 1);
        // The region applies to the flipped picture, which begins at 7 and is 15 wide: 7 + 0.5 *
        // 15 = 14.5.
        Assert.Equal(14.5f, Assert.Single(wall.QuadsOf(sprite)).Place.X);
    }

    /// <summary>They would exceed a draw call's vertex limit, and generating them all would take minutes.</summary>
    [Fact]
    public void Tiling_stops_at_the_vertex_limit()
    {
        // This would take 31,250,000 columns in 32 rows, about a billion tiles. The limit of 65000
        // vertices allows 16250 quads, and one more is tolerated.
        var sprite = Sprite(Type.Tiled, width: 1_000_000_000, height: 1000);
        Assert.InRange(wall.QuadsOf(sprite).Length, 65000 / 4, 65000 / 4 + 1);
    }
}
