/*
 * Packs small maps from text and checks what the client side then reads: ground tiles as images,
 * the cell grid, tilted masks, rebuild counts and error messages. A test writes its sources into a
 * PackingFolder, packs them, opens a Stage and only then loads bundles through Load and Tile.
 * Village is the map shared by the tile and grid tests. The error cases stop at packing and need
 * no Stage.
 */
using Client.Maps;
using EbonEngine;

namespace Packer.Tests;

public class MapSourceTests
{
    /// <summary>
    /// The map is 8 by 4 cells with 8 pixels to a cell. The circles sit at x = 4, where tiles of 2
    /// or 4 cells meet, so a shape drawn differently on either side of a seam would show. Tests
    /// vary the map by replacing the text 'tile 4', which must therefore occur just once.
    /// </summary>
    const string Village = """
        size 8 4
        tile 4
        pixels 8
        pattern gravel
          size 12 12
          fill 808080
          specks 20 3 3 ffffff varied 0.3
        ground
          fill gravel
          noise 20602080 3
          circle 4 2 1.7 2060a0 rough 0.1 zone water zone block area 7
          circle 4 0.5 0.4 a06020 soft 0.2
          path "M 0 0.5 L 8 0.5" none line 0.8 zone way
        mesh post
          box 0.5 2 0.5 color 804020
        prop sign foot 4 8 blocks -1 -0.5 2 0.4
          size 8 8
          fill ff0000
        place post 3.9 3.5  1.5 3.5
        place sign 7 3.5
        """;

    /// <summary>
    /// Expects the bundle to have been packed for android already, and a Stage to be open.
    /// </summary>
    static T Load<T>(PackingFolder folder, string bundle, string asset) where T : EngineObject =>
        AssetBundle.Open(folder.Packed($"assetbundle/android/{bundle}.ebon3d"), bundle).Load<T>(asset)!;

    /// <summary>
    /// A ground tile is a text asset whose bytes are an encoded image. Bundle and asset share the
    /// name map_column_row.
    /// </summary>
    static Image Tile(PackingFolder folder, string map, string tile) =>
        Image.Decode(Load<TextAsset>(folder, $"2dmap/{map}/{map}_{tile}", $"{map}_{tile}").Bytes.Span, tile);

    [Fact]
    public void Small_tiles_join_into_the_same_image_as_one_large_tile()
    {
        using var folder = new PackingFolder(("maps/cut.map", Village.Replace("tile 4", "tile 2")), ("maps/whole.map", Village.Replace("tile 4", "tile 8")));
        folder.Pack();
        using var stage = new Stage();
        var whole = Tile(folder, "whole", "0_0");
        for (int i = 0; i < 8; i++)
        {
            // The map of 8 by 4 cells in tiles of 2 makes 4 columns and 2 rows, so i = 5 is tile
            // 1_1.
            int column = i % 4, row = i / 4;
            var tile = Tile(folder, "cut", $"{column}_{row}");
            // A small tile has 16 by 16 pixels of 4 bytes, the large one 64 by 64. The map fills
            // only the lower 32 rows of the large tile, and map row 0 is at the bottom: tile 1_0
            // is compared from x 16, y 48, and tile 1_1 from y 32. Each channel may differ by up
            // to 6.
            for (int y = 0; y < 16; y++)
                for (int x = 0; x < 16 * 4; x++)
                    Assert.InRange(tile.Pixels[y * 16 * 4 + x] - whole.Pixels[((y + 48 - row * 16) * 64 + column * 16) * 4 + x], -6, 6);
        }
    }

    [Fact]
    public void Shapes_and_props_mark_the_grid()
    {
        using var folder = new PackingFolder(("maps/village.map", Village));
        folder.Pack();
        using var stage = new Stage();
        var map = new TerrainLoader();
        map.loadMapFile(Load<TextAsset>(folder, "2dmap/villageData", "village").Bytes.ToArray());
        // One string is one row of cells, starting at y = 0, while m_v is indexed by column first.
        // The path comes after the water and wins in row 0. In row 3 the post at 3.9 leaves the
        // water cells at 129, the post at 1.5 blocks cell 1, and the sign at 7 blocks cells 6 and
        // 7. An unexpected value would show as '?'.
        Assert.Equal(
            ["========", "..~~~~..", "..~~~~..", ".#.~~.##"],
            Enumerable.Range(0, 4).Select(y =>
                string.Concat(map.m_v.Select(column => column[y] switch { 0 => '.', 1 => '#', 2 => '=', 129 => '~', _ => '?' }))));
        // Column 3, row 1 lies in the circle with 'area 7'; column 0 lies outside and keeps 0.
        Assert.Equal((7, 0), (map.m_area_no![3][1], map.m_area_no[0][1]));
    }

    [Fact]
    public void An_image_is_cut_into_tiles_and_its_masks_are_tilted_about_their_foot_point()
    {
        using var folder = new PackingFolder(("maps/yard.map", "size 8 4\ntile 4\npixels 2\ntilt 45\nground\n  picture yard.png\nmask box 5 1 2 2 foot 3.5"));
        var picture = new Image(16, 8);
        new Random(1).NextBytes(picture.Pixels);
        // Every fourth byte is alpha. It is made opaque so that the random colours can be compared
        // byte for byte.
        for (int i = 3; i < picture.Pixels.Length; i += 4) picture.Pixels[i] = 255;
        folder.Write("yard.png", picture.EncodePng());
        folder.Pack();

        using var stage = new Stage();
        // A picture row is 16 pixels, or 64 bytes, so chunks of 32 bytes alternate between the
        // left and right tile. The odd ones are tile 1_0.
        Assert.Equal(picture.Pixels.Chunk(32).Where(static (_, half) => half % 2 == 1).SelectMany(static row => row), Tile(folder, "yard", "1_0").Pixels);
        var piece = Assert.Single(Load<GameObject>(folder, "2dmap/yard", "yard").Transform.Find("mask")!.Children);
        var bounds = piece.GameObject.Get<MeshFilter>()!.Mesh!.Bounds;
        Assert.Equal("1_0", piece.GameObject.Name);
        // The box spans x 5 to 7 and y 1 to 3, so its middle is 6, 2. That is 1.5 before the foot
        // at 3.5, and a tilt of 45 degrees turns 1.5 into an equal height. Map y becomes negative
        // z.
        Assert.True(System.Numerics.Vector3.Distance(new(6, 1.5f, -2), bounds.Center) < 0.001f, $"{bounds.Center}");
        // Two by two cells at 2 pixels each are 4 by 4 masked pixels.
        Assert.Equal(4 * 4, Load<Texture>(folder, "2dmap/yard/yard_mask_1_0", "yard_mask_1_0").GetPixels().Count((byte)204));
    }

    [Fact]
    public void A_map_is_packed_again_when_anything_that_it_reads_has_changed_and_only_then()
    {
        using var folder = new PackingFolder(("maps/yard.map", "size 4 4\npixels 1\ninclude maps/ground.txt"),
            ("maps/ground.txt", "ground\n  fill grass\n  picture yard.png"), ("palette.txt", "grass 00ff00"));
        folder.Write("yard.png", new Image(1, 1).EncodePng());
        Assert.Contains("bundles  5 of 5 written", folder.Pack());
        // No source names this picture, so it must not cause a rebuild.
        folder.Write("other.png", new Image(1, 1).EncodePng());
        Assert.Contains("bundles  0 of 5 written", folder.Pack());
        // The order matters: the new ground.txt no longer uses the palette or the picture, so
        // those two have to change before it does.
        foreach (var (file, bytes) in ((string, byte[])[])[("palette.txt", "grass 008000"u8.ToArray()), ("yard.png", new Image(2, 2).EncodePng()),
            ("maps/ground.txt", "ground\n  fill 000000"u8.ToArray()), ("maps/yard.map", "size 4 4\npixels 2\ninclude maps/ground.txt"u8.ToArray())])
        {
            folder.Write(file, bytes);
            Assert.Contains("bundles  5 of 5 written", folder.Pack());
        }
    }

    [Theory]
    [InlineData("maps/a.map", "pixels 4", "maps/a.map:1: the map lacks a 'size'")]
    [InlineData("maps/a.map", "size 4 4\npixels 128", "more than the client decodes")]
    [InlineData("maps/a.map", "size 4 4\nplace tree 1 1", "maps/a.map:2: there is no Mesh called 'tree'")]
    [InlineData("maps/a.map", "size 4 4\nmesh hut\n  box 1 1 1\nplace hut 2 2  8 1", "maps/a.map:4: 'hut' at 8 1 is outside of the map, which has 4 by 4 cells")]
    [InlineData("maps/a.map", "size 4 4\nmesh hut\n  box 1 1 1\nscatter hut 3 in 8 8 2 2", "maps/a.map:4: the box is outside of the map")]
    [InlineData("maps/a.map", "size 4 4\nmesh hut\n  box 1 1 1\nscatter hut 3 apart 4\nscatter hut 3 apart 4", "maps/a.map:5: no cell is free for 'hut'")]
    [InlineData("maps/a.map", "size 4 4\nground\n  fill 000000 zone lava", "maps/a.map:3: a zone is one of")]
    [InlineData("maps/a.map", "size 4 4\ncomponent fire 1 1", "maps/a.map:2: there is no source 'bundles/2dmap/Component/fire.bundle'")]
    [InlineData("maps/a.map", "size 4 4\nmask box 9 9 1 1", "maps/a.map:2: the mask covers nothing")]
    [InlineData("bundles/map/scene/a.bundle", "scene b", "a.bundle:1: the scene must be called like its file: 'a'")]
    [InlineData("bundles/sound/a.bundle", "sound b\n  noise 1", "a.bundle:1: the sound must be called like its file: 'a'")]
    [InlineData("bundles/map/scene/a.bundle", "scene a\n  fog ffffff 9 3", "a.bundle:2: the fog must end farther away")]
    public void An_error_is_reported_with_its_line(string file, string source, string message)
    {
        using var folder = new PackingFolder((file, source));
        Assert.Contains(message, Assert.Throws<SourceError>(() => folder.Pack()).Message);
    }
}
