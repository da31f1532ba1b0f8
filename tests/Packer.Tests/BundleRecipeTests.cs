/*
 * Small text recipes are packed into bundles here, and the tests check the assets that come out or
 * the SourceError that a wrong recipe causes. Most tests call Pack, which writes the recipe as
 * bundles/game/test.bundle, packs the whole folder, creates the Stage if there is none and opens
 * the result. Files and bundles that a recipe refers to have to be written to the PackingFolder
 * before that. Tests about several bundles or about rebuilding call folder.Pack themselves and
 * read its report. The later tests cover windows, whose recipes expand into widgets and rely on
 * the assets from WriteWindowAssets.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Client.Core;
using Client.GameUI;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using Fixtures;

namespace Packer.Tests;

public sealed class BundleRecipeTests : IDisposable
{
    readonly PackingFolder folder = new();
    /// <summary>
    /// Stays null until a bundle has been packed without an error, so tests that expect a
    /// SourceError at once have nothing to dispose. A second Pack in the same test keeps the stage
    /// it finds.
    /// </summary>
    Stage? stage;

    public void Dispose()
    {
        stage?.Dispose();
        folder.Dispose();
    }

    /// <summary>Packs one bundle with these lines and opens it.</summary>
    AssetBundle Pack(string lines)
    {
        // Packing comes first, so an error in the recipe is thrown before the stage exists. The
        // whole folder is packed, including other bundles a test has written.
        folder.Write("bundles/game/test.bundle", lines);
        folder.Pack();
        stage ??= new Stage();
        ClientShaders.Offer();
        return Open("game/test");
    }
    /// <summary>
    /// Opens a bundle that has been packed already. A test can call it again to see how references
    /// resolve once another bundle is open.
    /// </summary>
    AssetBundle Open(string name) => AssetBundle.Open(folder.Packed($"assetbundle/android/{name}.ebon3d"), name);

    static Color32 PixelOf(Texture texture, int x, int yFromTop)
    {
        // Pixels are stored from the bottom row up with four bytes each, so a row counted from the
        // top is turned round. In a texture of 20 x 10, the pixel (11, 1) lies in stored row 8 and
        // begins at byte (8 * 20 + 11) * 4 = 684.
        var pixels = texture.GetPixels()[(((texture.Height - 1 - yFromTop) * texture.Width + x) * 4)..];
        return new Color32(pixels[0], pixels[1], pixels[2], pixels[3]);
    }

    [Fact]
    public void Shapes_are_drawn_in_order_with_the_origin_at_the_top_left()
    {
        folder.Write("palette.txt", "leaf 00ff00");
        var texture = Pack("""
            texture sign clamp point
              size 20 10
              fill 000000 to 0000ff
              box 10 0 10 5 leaf
              circle 15 2.5 2.4 ff000080
            """).Load<Texture>("sign")!;
        Assert.Equal((20, 10, FilterMode.Point, WrapMode.Clamp), (texture.Width, texture.Height, texture.Filter, texture.Wrap));
        // This pixel lies in the box, which covers columns 10 to 19 and rows 0 to 4, but outside
        // the circle, so it shows the palette's leaf colour alone. The two checks after it look
        // left of the box, where the fill runs from black at the top to blue at the bottom.
        Assert.Equal(new Color32(0, 255, 0), PixelOf(texture, 11, 1));
        Assert.InRange(PixelOf(texture, 2, 0).B, 0, 30);
        Assert.InRange(PixelOf(texture, 2, 9).B, 225, 255);
        // The circle's red has an alpha of 0x80, about half, and is drawn over pure green, so red
        // ends near 128. Drawn before the box, it would be hidden.
        Assert.InRange(PixelOf(texture, 15, 2).R, 120, 136);
    }

    [Fact]
    public void A_gradient_that_begins_transparent_ends_opaque()
    {
        var texture = Pack("texture fade\n  size 4 32\n  fill 000000\n  fill ffffff00 to ffffff").Load<Texture>("fade")!;
        // Over 32 rows the value changes by about 8 a row, so a margin of 12 admits the first and
        // last row without reaching exactly 0 or 255.
        Assert.InRange(PixelOf(texture, 1, 0).R, 0, 12);
        Assert.InRange(PixelOf(texture, 1, 31).R, 243, 255);
    }

    [Fact]
    public void A_sound_that_the_client_cannot_play_is_refused()
    {
        folder.Write("horn.ogg", File.ReadAllBytes(TestFolders.InRepository("tests/Packer.Tests/surround.ogg")));
        // The packer itself refuses the file, so the mistake shows up with a line number and not
        // when a game tries to play the sound.
        Assert.Equal("bundles/game/test.bundle:1: horn cannot be played: it has 6 channels and 8000 samples a second.",
            Assert.Throws<SourceError>(() => Pack("sound horn from horn.ogg")).Message);
    }

    [Theory]
    [InlineData("\uFEFF..#\n..", "maps/test.txt:2: the row has 2 cells, the first one 3")]
    [InlineData("..\n.?", "maps/test.txt:2: '?' is not one of")]
    [InlineData("..\n..\n\n12", "maps/test.txt:4: 2 rows are expected")]
    public void An_error_in_a_text_grid_is_reported_with_its_line(string drawing, string message)
    {
        folder.Write("maps/test.txt", drawing);
        Assert.StartsWith(message, Assert.Throws<SourceError>(() => Pack("map here maps/test.txt")).Message);
    }

    [Fact]
    public void A_label_font_has_the_sdf_assets_that_labels_load()
    {
        folder.Write("words.txt", "灯");
        var bundle = Pack("labelfont plain /usr/share/fonts/truetype/wqy/wqy-microhei.ttc 24 reach 3 of words.txt");
        var font = bundle.Load<GameObject>("plain_sdf")!.Get<UIFont>()!;
        var letters = bundle.Load<SdfFont>("plain_sdf_fa")!;
        // The names are derived from the word after labelfont: plain_sdf is the object,
        // plain_sdf_fa the font and plain_sdf_t its texture. The label's font must refer to the
        // very same font and material, not to copies.
        Assert.Same(letters, font.sdfFontAsset);
        Assert.Same(letters.Material, font.material);
        // The words file contributes one character. The other 95, as many as ASCII has printable
        // ones, are included without being listed.
        Assert.Equal(96, letters.Characters.Count);
        Assert.True(letters.TryGetCharacter('灯', out SdfCharacter _));
        Assert.Equal("plain_sdf_t", letters.Material!.MainTexture!.Name);
    }

    [Fact]
    public void Rendered_glyphs_and_images_become_a_bitmap_font()
    {
        folder.Write("dot.png", new Image(10, 6).EncodePng());
        var bundle = Pack("""
            artfont numbers 40
              draw "017" /usr/share/fonts/truetype/wqy/wqy-microhei.ttc ffcc00 to ff0000 line 2 0000ff
              picture "." dot.png
            """);
        var font = bundle.Load<GameObject>("numbers_bitmap")!.Get<UIFont>()!;
        Assert.Equal((4, 40, "Unlit/Transparent Colored"), (font.bmFont.glyphCount, font.defaultSize, font.material!.Shader.Name));
        var dot = font.bmFont.GetGlyph('.')!;
        // An offset of 17 is (40 - 6) / 2, so a picture 6 pixels high stands in the middle of the
        // line of 40. Its advance is its own width.
        Assert.Equal((10, 6, 17, 10), (dot.width, dot.height, dot.offsetY, dot.advance));

        // The digit 1 has a yellow-to-red gradient and a blue outline, and sits on the baseline.
        var one = font.bmFont.GetGlyph('1')!;
        var texture = (Texture)font.texture!;
        // Red is 255 along the whole gradient and 0 in the blue outline, so the reddest column at
        // half height runs through the stem of the digit.
        int stem = Enumerable.Range(one.x, one.width).MaxBy(x => PixelOf(texture, x, one.y + one.height / 2).R);
        Color32 At(int y) => PixelOf(texture, stem, one.y + y);
        // Green falls from 0xcc, or 204, at the top to 0 at the bottom. Between a quarter and
        // three quarters of the height that is about 100, so a difference of 40 leaves ample room.
        Assert.True(At(one.height / 4).G > At(one.height * 3 / 4).G + 40);
        // The outline is 2 pixels wide, so the last row but one still belongs to it and shows pure
        // blue.
        Assert.Equal(new Color32(0, 0, 255), At(one.height - 2));
        Assert.InRange(one.offsetY + one.height, 31, 35);
    }

    [Fact]
    public void An_atlas_records_the_rectangle_borders_and_trimmed_padding_of_each_sprite()
    {
        // The four sprites differ in what trimming does to them: frame is full, dot and shade
        // shrink to rectangles, and cross shrinks to a shape with empty corners. The same lines
        // are packed twice, as a plain texture and as an encoded picture.
        const string lines = """
              sprite frame border 4 3 2 1
                size 12 10
                fill ff0000
              sprite dot
                size 20 20
                box 5 2 6 8 0000ff
              sprite cross
                size 8 8
                box 3 1 2 6 00ff00
                box 1 3 6 2 00ff00
              sprite shade
                size 8 8
                box 1 1 6 6 00000060
            """;
        var bundle = Pack("atlas shapes texture point\n" + lines);
        var atlas = bundle.Load<GameObject>("shapes")!.Get<Client.Toolkit.UIAtlas>()!;
        Assert.Equal((true, FilterMode.Point), (atlas.beWithPng, atlas.filterMode));
        var frame = atlas.GetSprite("frame")!;
        var dot = atlas.GetSprite("dot")!;
        Assert.Equal("12 x 10, border 4 3 2 1, padding 0 0 0 0", Describe(frame));
        // The box at 5 2 with size 6 8 leaves 5 pixels on the left and 2 above; on the right it
        // leaves 20 - 5 - 6 = 9 and below 20 - 2 - 8 = 10. Describe prints them as left, bottom,
        // right, top.
        Assert.Equal("6 x 8, border 0 0 0 0, padding 5 10 9 2", Describe(dot));

        var picture = bundle.Load<Texture>("shapes")!;
        Assert.Same(picture, atlas.texture);
        // Edge pixels are extruded.
        Assert.Equal(new Color32(255, 0, 0), PixelOf(picture, frame.x - 1, frame.y - 1));
        Assert.Equal(new Color32(255, 0, 0), PixelOf(picture, frame.x + frame.width, frame.y + frame.height));
        Assert.Equal(new Color32(0, 0, 255), PixelOf(picture, dot.x - 1, dot.y - 1));
        // Both are plain rectangles once trimmed, and the translucent colour of shade makes no
        // difference to that.
        Assert.False(dot.keepsEdge || atlas.GetSprite("shade")!.keepsEdge);
        // Unless it is a rectangle, a trimmed one is followed by a transparent pixel, which smooths its edge.
        var cross = atlas.GetSprite("cross")!;
        // The cross is trimmed to begin at its source pixel (1, 1), so y + 2 is source row 3,
        // where the horizontal bar touches the left edge. The neighbour outside keeps the green
        // with an alpha of 1 out of 255, so that smoothing does not mix in another colour.
        Assert.Equal(new Color32(0, 255, 0), PixelOf(picture, cross.x, cross.y + 2));
        Assert.Equal(new Color32(0, 255, 0, 1), PixelOf(picture, cross.x - 1, cross.y + 2));
        Assert.True(cross.keepsEdge);

        bundle.Close(keepLoaded: false);
        // Without the word texture the atlas is stored as an encoded file, which is decoded here.
        // The place of dot still comes from the first packing, so both must arrange the sprites
        // alike; the pixel checked is the last one of its 6 x 8.
        var file = Pack("atlas shapes\n" + lines).Load<TextAsset>("shapes")!;
        var decoded = Client.Res.WebPConvert.ConvertTextureImmediately(file.Bytes.ToArray(), 4, false, false)!;
        Assert.Equal(new Color32(0, 0, 255), PixelOf(decoded, dot.x + 5, dot.y + 7));

        // Borders and paddings are printed as left, bottom, right, top, the order in which the
        // recipe's border option gives them.
        static string Describe(Client.Toolkit.UISpriteData sprite) => $"{sprite.width} x {sprite.height}, "
            + $"border {sprite.borderLeft} {sprite.borderBottom} {sprite.borderRight} {sprite.borderTop}, "
            + $"padding {sprite.paddingLeft} {sprite.paddingBottom} {sprite.paddingRight} {sprite.paddingTop}";
    }

    [Fact]
    public void Mesh_primitives_face_outwards_whatever_their_transform()
    {
        var mesh = Pack("""
            mesh things
              box 2 4 2
              ball 1 sides 8 at 0 10 0
              lathe 0 0 1 0 1 2 0 2 at 0 20 0
              tube 1 0  0 0 0  0 3 0 sides 4
              plate 1 0 0 2 0 0 2 at 0 30 0
              plate 1 0 0 0 2 2 0 at 0 40 0 scale -1 1 1
              box 1 1 1 at 5 50 0 around 4 of 8 color ff0000
              mesh crate scale -2 1 1 at 0 60 0 row 2 0 5 0
            mesh crate
              box 1 1 1
            """).Load<Mesh>("things")!;
        // A box stands on its origin instead of being centred on it, so the first one reaches from
        // 0 to 4 and the lowest point of the mesh is 0.
        Assert.InRange(mesh.Bounds.Center.Y - mesh.Bounds.Size.Y / 2, -0.001f, 0.001f);
        // Four copies at eighths of a turn stand at 0, 45, 90 and 135 degrees. The first reaches 5
        // + 0.5 to the right; the last has its centre at 5 * sqrt(0.5) to the left, and its
        // corner, turned by 45 degrees, reaches sqrt(0.5) further.
        Assert.Equal(5.5f + 5 * MathF.Sqrt(0.5f) + MathF.Sqrt(0.5f), mesh.Bounds.Size.X, 0.01f);

        // The volume under outward triangles is positive; it is the sum of all bodies' volumes.
        float volume = 0;
        var positions = mesh.Vertices;
        int[] indices = mesh.Triangles;
        var normals = mesh.GetStream<Vector3>(VertexStream.Normal);
        for (int i = 0; i < indices.Length; i += 3)
        {
            var (a, b, c) = (positions[indices[i]], positions[indices[i + 1]], positions[indices[i + 2]]);
            // Each triangle spans a tetrahedron with the origin, whose signed volume this is. Over
            // a closed body the parts outside cancel out, so it does not matter where the body
            // stands; one turned inside out would be subtracted.
            volume += Vector3.Dot(a, Vector3.Cross(b, c)) / 6;
            var facing = Vector3.Cross(b - a, c - a);
            // The normal must not point against the side from which the triangle is seen. The
            // tolerance grows with the length of facing, which is twice the area, and a triangle
            // without area passes with 0 >= 0.
            Assert.True(Vector3.Dot(facing, normals[indices[i]]) >= -0.001f * facing.Length(), $"{a} {b} {c} {normals[indices[i]]}");
        }
        // In the order of the recipe: the box has 2 * 4 * 2 = 16, the ball at most 4.19 and less
        // with 8 sides, the lathe about 2 pi. The tube is a pyramid with base 2 and height 3, so
        // 2; each plate is a triangle of area 2 and thickness 1. Then come four unit boxes, and
        // two crates of volume 2. A mirrored body counts in full only if its triangles were turned
        // back.
        Assert.InRange(volume, 16 + 2.9f + 6.1f + 2 + 2 + 2 + 4 + 4, 16 + 4.2f + 6.3f + 2 + 2 + 2 + 4 + 4);
    }

    [Fact]
    public void Mesh_primitives_stay_watertight_when_they_are_deformed()
    {
        var mesh = Pack("""
            mesh things
              ball 1 sides 12 scale 2 1 1 rough 0.3 1.5 flat at 0 -10 0
              lathe 0 0  2 0  2 0.2  1 0.5  0 1 corners 6 lift 0.5 bend 0.1
              tube 0.2 0  0 0 0  0 1 0  1 2 0  1 3 1 sides 5 at 0 10 0
            """).Load<Mesh>("things")!;
        // Two triangles meet at each edge. Only the tube has an open end, with five sides.
        var edges = new Dictionary<(Vector3, Vector3), int>();
        for (int i = 0; i < mesh.Triangles.Length; i += 3)
        {
            // Corners at one place may be separate vertices, for the sake of normals or colours.
            // Rounding to thousandths makes them the same key.
            var corners = mesh.Triangles[i..(i + 3)].Select(corner => Vector3.Round(mesh.Vertices[corner] * 1000)).ToArray();
            if (corners.Distinct().Count() < 3) continue;   // at a pole
            for (int side = 0; side < 3; side++)
            {
                var (a, b) = (corners[side], corners[(side + 1) % 3]);
                // An edge counts up in its own direction and down in the opposite one, so two
                // neighbours that wind alike leave 0. An open edge leaves 1 in one direction and
                // -1 in the other; counting the positive ones finds it once, hence 5 for the tube.
                edges[(a, b)] = edges.GetValueOrDefault((a, b)) + 1;
                edges[(b, a)] = edges.GetValueOrDefault((b, a)) - 1;
            }
        }
        Assert.Equal(5, edges.Values.Count(static left => left > 0));
        // The roof's edge, its corner's lift and its bend.
        Assert.InRange(mesh.Vertices.Where(static v => v.Y is > -5 and < 5).Max(static v => v.Y), 1.09f, 1.11f);
    }

    [Theory]
    [InlineData("0 0 0  0 0 0  0 1 0  0 1 0", 1)]   // points written twice
    [InlineData("0 0 0  0 1 0  0 1 0  1 1 0", 1.1f)]
    [InlineData("0 0 0  0 1 0  0 0 0", 1)]          // the way turns back
    [InlineData("0 0 0  0 1 0  1 0 0", 1.1f)]       // the first ring's orientation is the second one's direction
    public void A_tube_can_be_seen_whatever_its_way(string way, float height)
    {
        var mesh = Pack($"mesh rope\n  tube 0.1 0.1 {way} sides 4 rings 1").Load<Mesh>("rope")!;
        // A ring of four sides has five vertices, the last closing it at the place of the first.
        // Vertices 0 and 2 are opposite, so their distance is twice the radius of 0.1; a ring
        // without a direction would collapse.
        Assert.All(mesh.Vertices.Chunk(5), static ring => Assert.Equal(0.2f, Vector3.Distance(ring[0], ring[2]), 0.001f));
        // A ring that lies flat at height 1 leaves the top at 1, while an upright one reaches 1 +
        // 0.1. The second way ends horizontally, and in the fourth the line from its first to its
        // third point is horizontal.
        Assert.Equal(height, mesh.Vertices.Max(static at => at.Y), 0.001f);
    }

    [Fact]
    public void Scattered_copies_stay_in_their_volume_and_have_a_vertical_gradient()
    {
        var mesh = Pack("""
            mesh stones
              box 0.1 0.1 0.1 scatter 50 4 1 2 7 color 200000 to e00000 at 10 0 0
            """).Load<Mesh>("stones")!;
        Color32[] colors = [.. mesh.GetStream<Color32>(VertexStream.Color)];
        var places = mesh.Vertices;
        // The copies do not share vertices, and neither do the triangles: 6 faces of 2 triangles
        // make 36 vertices for a box.
        Assert.Equal(50 * 6 * 6, places.Length);
        // The volume of 4 x 1 x 2 is centred in x and z but begins at the ground in y: around x =
        // 10 that is 8 to 12, 0 to 1 and -1 to 1. The margin is for the size of the boxes
        // themselves.
        Assert.All(places, static place => Assert.True(place.X is > 7.8f and < 12.2f && place.Y is > -0.1f and < 1.2f && place.Z is > -1.2f and < 1.2f));
        Assert.InRange(mesh.Bounds.Size.X, 3, 4.4f);
        // A chunk of 36 vertices is one stone, so the gradient has to run from its own lowest to
        // its own highest point and not across the whole heap.
        Assert.All(places.Zip(colors).Chunk(6 * 6), static stone =>
            Assert.Equal((0x20, 0xe0), (stone.MinBy(static at => at.First.Y).Second.R, stone.MaxBy(static at => at.First.Y).Second.R)));
    }

    [Fact]
    public void Each_flat_triangle_has_one_shade_whatever_stands_before_its_body()
    {
        var mesh = Pack("mesh stones\n  card 1 1\n  ball 1 sides 6 flat color 808080 varied 0.5").Load<Mesh>("stones")!;
        // The card's four vertices are skipped. Four is no multiple of three, so shades chosen by
        // counting vertices from the start of the mesh would change inside the ball's triangles.
        var colors = mesh.GetStream<Color32>(VertexStream.Color)[4..].ToArray();
        Assert.All(colors.Chunk(3), static triangle => Assert.Single(triangle.Distinct()));
        Assert.True(colors.Distinct().Count() > 2);
    }

    [Fact]
    public void A_series_of_meshes_spreads_its_cards_upright_and_differently_in_each()
    {
        var bundle = Pack("""
            meshes drops 3
              card 0.1 1 spread 40 20 10 4 1 at 0 -25 0
            object cloud
              MeshFilter
                mesh drops2
            """);
        // The number on the line makes drops0, drops1 and drops2. The object names one of them
        // like any other mesh, which the last assertion checks.
        Mesh[] meshes = [.. Enumerable.Range(0, 3).Select(i => bundle.Load<Mesh>($"drops{i}")!)];
        Assert.Equal(3, meshes.Select(static mesh => mesh.Vertices[0]).Distinct().Count());
        Assert.All(meshes, static mesh => Assert.Equal(40 * 4, mesh.VertexCount));
        Assert.Equal(40, meshes[0].Vertices.Chunk(4).Select(static card => card[0]).Distinct().Count());
        // The cards are spread over 20 x 10 x 4 around (0, -25, 0). Half a card's width of 0.05
        // and half its height of 0.5 come on top, while z stays within exactly 2 because the cards
        // are not turned.
        Assert.All(meshes[0].Vertices, static at => Assert.True(Math.Abs(at.X) < 10.1f && Math.Abs(at.Y + 25) < 5.7f && Math.Abs(at.Z) <= 2));
        // Corners 0 and 2 lie one above the other, and 0 and 3 have the same depth, so each card
        // is upright and faces along z.
        Assert.All(meshes[0].Vertices.Chunk(4), static card => Assert.True(card[0].X == card[2].X && card[0].Z == card[3].Z));
        Assert.Same(meshes[2], bundle.Load<GameObject>("cloud")!.Get<MeshFilter>()!.Mesh);
    }

    [Fact]
    public void A_source_may_include_others_and_its_materials_find_the_shaders_beside_them()
    {
        folder.Write("glow.shader", "\uFEFFshader \"Glow\"\nproperty _Size float 3");
        folder.Write("look/paints.recipe", "material paint Glow");
        // The object uses the material before the include that defines it, and the material uses a
        // shader listed after it: the order of lines does not matter. The shader file begins with
        // a byte order mark, which must be skipped.
        var bundle = Pack("""
            object lamp
              MeshRenderer
                materials paint
            include look/paints.recipe
            shaders glow.shader
            """);
        Assert.Same(bundle.Load<Shader>("Glow"), ((GameObject)bundle.Main!).Get<MeshRenderer>()!.SharedMaterial!.Shader);
        folder.Write("look/paints.recipe", "material paint Glow\n  number _Size 5");
        // The shader gives _Size a default of 3, so 5 can only come from the rewritten included
        // file.
        Assert.Equal(5, Pack("include look/paints.recipe\nshaders glow.shader").Load<Material>("paint")!.GetFloat("_Size"));
    }

    [Fact]
    public void A_games_own_shader_replaces_that_of_the_client()
    {
        const string name = "J/ScreenEffect/ScreenCircleEffect";
        folder.Write("own.shader", $"shader \"{name}\"\nqueue 4007");
        // The shader's own file is named after the client's set, which contains a shader of the
        // same name. The queue of 4007 tells which one was kept, and the table must list the name
        // once.
        var bundle = Pack("shadertable table\nshaders client\nshaders own.shader");
        Assert.Equal(4007, bundle.Load<Shader>(name)!.Queue);
        Assert.Single(bundle.Load<ShaderEXConfig>("table")!.shaderNames, name);
        Assert.NotNull(bundle.Load<Shader>("Unlit/Text"));
    }

    [Fact]
    public void Objects_have_components_with_fields_of_every_kind()
    {
        // This bundle is packed together with the other one but left closed at first, so that the
        // reference look:paint can be seen both unresolved and resolved.
        folder.Write("bundles/look.bundle",
            "texture t\n  size 2 2\n  fill ffffff\nmaterial paint Lit\n  texture _MainTex t\n  color _Color 00ff00\n  number _Gloss 0.5");
        var root = (GameObject)Pack("""
            object Place
              tag MainCamera
              object House
                layer UI
                off
                at 1 2 3
                turn 0 90 0
                MeshFilter
                  mesh wall
                MeshRenderer
                  materials look:paint none
                  sortingOrder -3
              Camera
                Orthographic yes
                Clear Depth
                Background ff0000
                Viewport 0 0 0.5 1
            mesh wall
              box 1 1 1
            """).Main!;
        var house = root.Transform.Children[0].GameObject;
        Assert.Equal((5, false, new Vector3(1, 2, 3)), (house.Layer, house.Active, house.Transform.LocalPosition));
        Assert.Equal(("MainCamera", 90), (root.Tag, MathF.Round(house.Transform.LocalEulerAngles.Y)));
        Assert.Equal("wall", house.Get<MeshFilter>()!.Mesh!.Name);
        Assert.Null(house.Get<MeshRenderer>()!.SharedMaterial);   // its bundle is not open

        Open("look");
        // Opening the bundle a second time loads the object anew, now with look open, so the
        // material is found. The word none keeps an empty place in the list, hence two materials.
        var again = (GameObject)Open("game/test").Main!;
        var renderer = again.Transform.Children[0].GameObject.Get<MeshRenderer>()!;
        Assert.Equal(("paint", 2, -3), (renderer.SharedMaterial!.Name, renderer.SharedMaterials.Length, renderer.SortingOrder));
        Assert.Equal((0.5f, Color.White with { R = 0, B = 0 }), (renderer.SharedMaterial.GetFloat("_Gloss"), renderer.SharedMaterial.Color));
        var camera = again.Get<Camera>()!;
        Assert.Equal((true, ClearMode.Depth, new Color(1, 0, 0)), (camera.Orthographic, camera.Clear, camera.Background));
        Assert.Equal(new Vector4(0, 0, 0.5f, 1), camera.Viewport);
        // The line 'off' stands below House and not below Place, so the root is inactive for
        // another reason: it has merely been loaded and not placed in a scene.
        Assert.False(again.ActiveInHierarchy);
    }

    /// <summary>
    /// The messages are compared as a whole, so a new kind of asset, shape or field changes the
    /// lists in some of them. Several cases sit right at a limit: 1025 pixels where 1024 are
    /// allowed, 1e40 beyond the range of a float, and key times that go back from 0.5 to 0.2. The
    /// number after the file name counts the recipe's lines from 1.
    /// </summary>
    [Theory]
    [InlineData("clip c 0", "game/test.bundle:1: a clip takes up to 600 seconds, not 0")]
    [InlineData("clip c 1\n  self\n    turn 0.5 0 0 0 0.2 0 0 0",
        "game/test.bundle:3: times are parts of the clip, from 0 to 1, each later than the one before")]
    [InlineData("clip c 1 on s", "game/test.bundle:1: there is no skeleton called 's' in this bundle")]
    [InlineData("skeleton s\n  a 0 0 0\nmesh m on s\n  ball 1 follows b", "game/test.bundle:4: there is no bone 'b': a")]
    [InlineData("texture t\n  size 2 2\n  sqare 1 1", "game/test.bundle:3: there is no shape 'sqare': fill, circle, box, path, noise, specks, stones, picture")]
    [InlineData("webp face\n  size 1025 1024\n  fill ffffff",
        "game/test.bundle:1: 'face' has 1025 x 1024 pixels, more than the client decodes: 1024 x 1024")]
    [InlineData("texture t from lamp.png", "game/test.bundle:1: there is no file 'lamp.png'")]
    [InlineData("texture t from palette.txt", "game/test.bundle:1: palette.txt is no picture that can be read.")]
    [InlineData("mesh m\n  box 1 high 1", "game/test.bundle:2: the size takes 3 numbers, not '1 high 1'")]
    [InlineData("material m Lit\n  texture _MainTex t", "game/test.bundle:2: there is no Texture called 't' in this bundle")]
    [InlineData("mesh m\n  box 1 1 1 around 2 scatter 3 1 1 1 5", "game/test.bundle:2: it is copied already")]
    [InlineData("object o\n  MeshFilter\n    mesh m\nmehs m\n  ball 1", "game/test.bundle:4: there is no kind of asset 'mehs': "
        + "text, webp, texture, material, mesh, meshes, object, window, scene, data, sound, font, letters, labelfont, artfont, atlas, "
        + "shaders, shadertable, manifest, map, skeleton, clip, controller, lut, story")]
    [InlineData("include look.recipe", "game/test.bundle:1: there is no file 'look.recipe'")]
    [InlineData("material m Lamp", "game/test.bundle:1: neither this bundle nor the engine has a shader 'Lamp'; one of another bundle is 'BUNDLE:Lamp'")]
    [InlineData("material m look:Lit", "game/test.bundle:1: there is no bundle 'look'")]
    [InlineData("material m Lit\n  color _Colr leaf", "game/test.bundle:2: the shader 'Lit' has no property '_Colr'")]
    [InlineData("sound s from palette.txt", "game/test.bundle:1: s is no sound that can be read.")]
    [InlineData("object o\n  Camra", "game/test.bundle:2: no component is called 'Camra'")]
    [InlineData("object o\n  MeshFilter\n    mash m", "game/test.bundle:3: MeshFilter has no field 'mash': mesh")]
    [InlineData("object o\n  Camera\n    Near 1 2", "game/test.bundle:3: '2' is not expected here")]
    [InlineData("object o\n  ParticleSystem\n    sizeOverLife 0 1 1", "game/test.bundle:3: a curve takes pairs of time and value")]
    [InlineData("object o\n  ParticleSystem\n    box 1 1", "game/test.bundle:3: 'box' takes 3 values")]
    [InlineData("object o\n  ParticleSystem\n    rate 2,5", "game/test.bundle:3: '2,5' is not a number that fits here")]
    [InlineData("object o\n  Light\n    Intensity NaN", "game/test.bundle:3: 'NaN' is not a number that fits here")]
    [InlineData("object o\n  Light\n    Intensity 1e40", "game/test.bundle:3: '1e40' is not a number that fits here")]
    [InlineData("object o\n  Camera\n    Clear 9", "game/test.bundle:3: '9' is none of Nothing, Depth, Color")]
    [InlineData("text a \"1\"\ntext a \"2\"", "game/test.bundle:2: game/test already has a text called a.")]
    [InlineData("object a\n  at 1 2 3\n at 1 2 3", "game/test.bundle:3: the indentation fits no line above; line 2 has 2 blanks")]
    [InlineData("shaders bad.shader", "bad.shader:2: 'quue' is no setting of a shader.")]
    public void An_error_is_reported_with_its_file_line_and_cause(string lines, string message)
    {
        // Both helper files are written for each case, though just a few cases name them. The
        // wrong shader is reported with its own file and line, not with those of the bundle that
        // lists it.
        folder.Write("palette.txt", "leaf 00ff00");
        folder.Write("bad.shader", "shader \"Bad\"\nquue solid");
        folder.Write("bundles/game/test.bundle", lines);
        // Calling folder.Pack directly creates no stage. The folder bundles/ is cut from the
        // message to keep the cases short.
        Assert.Equal(message, Assert.Throws<SourceError>(() => folder.Pack()).Message.Replace("bundles/", ""));
    }

    [Fact]
    public void A_skinned_object_gets_its_bones_and_is_animated_by_its_clips()
    {
        var figure = Pack("""
            object figure
              skeleton walker
              Animator
                controller moves
              SkinnedMeshRenderer
                mesh body
            skeleton walker
              hips 0 1 0
                arm 1 1 0
            mesh body on walker
              ball 0.1 at 0 1 0 follows hips
              tube 0.1 0.1  1 1 0  2 1 0
            clip wave 1 loop on walker
              arm
                move 0 0 0 0  0.5 0 2 0
                turn 0 0 0 0  1 0 0 360
              hips/arm                            -- a path does as well
                value GameObject Active 0 0
            controller moves wave
            """).Load<GameObject>("figure")!.Clone();
        var skin = figure.Get<SkinnedMeshRenderer>()!;
        var arm = figure.Transform.Find("hips/arm")!;
        Assert.Equal([figure.Transform.Find("hips"), arm], skin.Bones);
        var mesh = skin.SharedMesh!;
        // The ball comes first in the mesh and follows hips, so its vertex depends on one bone
        // with full weight. The tube names no bone, and its far end has been given to bone 1, the
        // arm.
        Assert.Equal(new Vector4(1, 0, 0, 0), mesh.GetStream<Vector4>(VertexStream.BoneWeights)[0]);
        Assert.Equal(1, mesh.GetStream<Vector4>(VertexStream.BoneIndices)[^1].X);
        // Places in a skeleton are those of the whole figure, not relative to the parent: the arm
        // is at (1, 1, 0), and its bind pose takes that point to the origin.
        Assert.Equal(new Vector3(0, 0, 0), Vector3.Transform(new(1, 1, 0), mesh.BindPoses[1]));

        stage!.Step(16);
        // Sixteen steps make half a second of the one-second clip. The arm rests at (1, 0, 0)
        // relative to the hips, and the move of (0, 2, 0) is added to that instead of replacing
        // it.
        Assert.Equal(new Vector3(1, 2, 0), arm.LocalPosition);
        // As orientations 0 and 360 degrees are equal, so the angle itself must be interpolated;
        // otherwise the arm would not turn.
        Assert.Equal(180, arm.LocalEulerAngles.Z, 0.1f);   // a full turn at constant speed
        stage.Step(16);
        // After 32 steps the looping clip is back at its start. The arm has been switched off by
        // the value line, which addresses it by its path.
        Assert.Equal((1, false), (MathF.Round(arm.LocalPosition.X, 3), arm.GameObject.Active));
    }

    [Fact]
    public void A_component_needs_no_fields() => Assert.NotNull(Pack("object o\n  LineRenderer").Load<GameObject>("o")!.Get<LineRenderer>());

    [Fact]
    public void A_particle_system_gets_its_ranges_bursts_and_curves_from_the_source()
    {
        var fire = Pack("""
            material flames Additive
            object Fire
              turn -90 0 0
              ParticleSystem
                materials flames
                rate 20
                bursts 0.5 3  1 4
                lifetime 0.5 2
                speed 3
                color ff0000 00ff00
                shape Sphere
                sizeOverLife 0 0.5  0.25 1  1 0
                colorOverLife 0 ffffff00  1 ff0000
            """).Load<GameObject>("Fire")!.Clone();
        var system = fire.Get<ParticleSystem>()!;
        Assert.Equal("flames", system.SharedMaterial!.Name);
        Assert.Equal((20, new Spread(0.5f, 2), EmitterShape.Sphere), (system.EmissionRate, system.Lifetimes, system.Shape));
        Assert.Equal(3, system.Speeds); // one value for a whole range
        Assert.Equal([new Burst(0.5f, 3), new(1, 4)], system.Bursts);
        Assert.Equal(new ColorSpread(Color.Red, Color.Green), system.Colors);
        Assert.Equal([(0, 0.5f), (0.25f, 1), (1, 0)], system.SizeOverLife!.Keys.Select(static key => (key.Time, key.Value)));
        Assert.Equal([new ColorKey(0, new(1, 1, 1, 0)), new(1, Color.Red)], system.ColorOverLife);
        stage!.Step(1, 0.375);
        // At 20 a second, 0.375 seconds make 7.5, which comes out as 8. The first burst is due at
        // 0.5 and the shortest life lasts 0.5, so neither adds nor removes any.
        Assert.Equal(8, system.ParticleCount);
    }

    [Fact]
    public void Assets_of_one_name_find_each_other_by_their_kinds()
    {
        // One name stands for three assets, so each reference must be resolved by the kind its
        // field takes: _MainTex wants a texture, materials a material. The texture is defined
        // last, after both uses.
        var bundle = Pack("""
            material icons Sprite
              texture _MainTex icons
            object icons
              MeshRenderer
                materials icons
            texture icons
              size 4 4
              fill ffffff
            """);
        var material = bundle.Load<GameObject>("icons")!.Get<MeshRenderer>()!.SharedMaterial;
        Assert.Same(bundle.Load<Material>("icons"), material);
        Assert.Same(bundle.Load<Texture>("icons"), material!.MainTexture);
    }

    [Fact]
    public void Scenes_and_synthesized_sounds_are_built_from_their_sources()
    {
        var bundle = Pack("""
            sound bell
              tone 880 0.5 to 870
              noise 0.1 after 0.6 volume 0.1
            scene Yard
              object Camera
                Camera
              object Ground
                at 0 -1 0
            """);
        // The tone ends at 0.5, but the noise begins at 0.6 and lasts 0.1, so the sound is 0.7
        // seconds long, with the gap included.
        Assert.InRange(bundle.Load<AudioClip>("bell")!.Length, 0.69f, 0.71f);
        Assert.Equal(["Yard"], bundle.ScenePaths);
        Assert.True(Scenes.Load("Yard"));
        Assert.Equal(new Vector3(0, -1, 0), GameObject.Find("Ground")!.Transform.Position);
    }

    [Fact]
    public void A_sound_that_rises_slowly_reaches_its_full_volume()
    {
        // The sound is mixed without a bundle, straight from its parsed line. A tone needs nothing
        // from the palette, so null will do.
        byte[] wave = SoundRecipe.Mix(SourceLine.Parse("sound wave\n  tone 440 3 volume 0.25 rise 1", "test")[0], palette: null!);
        // The first 44 bytes are the WAV header; 16-bit samples follow.
        short[] samples = MemoryMarshal.Cast<byte, short>(wave.AsSpan(44)).ToArray();
        // Half way through a rise of one second the peak is about half of the volume 0.25, and
        // near its end almost all of it. The third check covers the last tenth of a second, where
        // the tone has died away.
        Assert.InRange(Loudest(0.45f), 0.1, 0.13);
        Assert.InRange(Loudest(0.95f), 0.2, 0.25);
        Assert.InRange(Loudest(2.9f), 0, 0.01);

        // Gives the peak within a tenth of a second, 2205 samples at 22050 a second, as a share of
        // the largest 16-bit value.
        double Loudest(float second) => samples.Skip((int)(second * 22050)).Take(2205).Max() / 32767.0;
    }

    /// <summary>
    /// The rise is as long as the tone, far longer than it, or left out in a tone of 0.003 seconds,
    /// which is about 66 samples. In these cases the rise and the fall at the end compete for the
    /// same samples.
    /// </summary>
    [Theory]
    [InlineData("0.1 rise 0.1"), InlineData("0.1 rise 5"), InlineData("0.003")]
    public void A_sound_may_rise_until_its_end_and_does_not_click_there(string length)
    {
        byte[] wave = SoundRecipe.Mix(SourceLine.Parse($"sound beep\n  tone 880 {length}", "test")[0], palette: null!);
        short[] samples = MemoryMarshal.Cast<byte, short>(wave.AsSpan(44)).ToArray();
        Assert.True(samples.Max() > 1000);
        // A sound that stops far from 0 ends in a jump, which is heard as a click; 500 is about
        // 1.5 percent of full scale. The cast to int matters because Math.Abs of the lowest short
        // would throw.
        Assert.InRange(Math.Abs((int)samples[^1]), 0, 500);
    }

    [Fact]
    public void A_manifest_lists_what_each_bundle_of_a_folder_needs_in_order()
    {
        folder.Write("bundles/puppet/shaders.bundle", "shaders t.shader");
        folder.Write("t.shader", "shader \"Puppet\"");
        folder.Write("bundles/puppet/look.bundle", "material m puppet/shaders:Puppet");
        folder.Write("bundles/puppet/fox.bundle", "object fox\n  MeshRenderer\n    materials puppet/look:m");
        folder.Write("bundles/puppet/puppet.xxx.bundle", "manifest BundleManifest puppet");
        folder.Pack();
        stage = new Stage();
        // A source whose name has a suffix of its own is packed under just that name, without
        // .ebon3d, so Open cannot be used for it.
        var manifest = AssetBundle.Open(folder.Packed("assetbundle/android/puppet/puppet.xxx"), "m").Load<BundleManifest>("BundleManifest")!;
        Assert.Equal(["fox.ebon3d", "look.ebon3d", "shaders.ebon3d"], manifest.Names);
        // The fox names only the look, which in turn needs the shaders. The list includes such
        // indirect needs and puts them first, so bundles can be opened in its order. The
        // manifest's own bundle is not among the names.
        Assert.Equal(["shaders.ebon3d", "look.ebon3d"], manifest.GetDependencies("fox.ebon3d"));
        Assert.Empty(manifest.GetDependencies("wolf.ebon3d"));
    }

    [Fact]
    public void A_webp_asset_holds_the_encoded_file()
    {
        var file = Pack("webp icon\n  size 8 8\n  fill 12345678").Load<TextAsset>("icon")!;
        // A WebP file is a RIFF container and begins with these letters, so the asset holds the
        // encoded file and not its pixels. The alpha of 0x78 may be off by one after encoding.
        Assert.StartsWith("RIFF", file.Text);
        var image = Image.Decode(file.Bytes.Span, "icon");
        Assert.Equal((8, 8), (image.Width, image.Height));
        Assert.InRange(image.Pixels[3], 0x77, 0x79);
    }

    /// <summary>
    /// The name of the bundle decides: below gui/Icon and gui/Font the colour spreads into
    /// transparent pixels, below effect/Texture the picture stays as it was. In the last case red
    /// is 0, which the test also uses to tell the two apart.
    /// </summary>
    [Theory]
    [InlineData("gui/Icon/things", "webp dot", "dot", 255)]
    [InlineData("gui/Font/digits", "artfont digits 20\n  picture \"1\" dot.png", "digits_bitmap_t", 255)]
    [InlineData("effect/Texture/dot_png", "webp dot", "dot", 0)]
    public void The_colour_of_a_picture_for_the_UI_reaches_into_its_transparent_pixels(string bundle, string line, string asset, int red)
    {
        folder.Write("dot.png", Dot().EncodePng());
        folder.Write($"bundles/{bundle}.bundle", line + (line.StartsWith("webp") ? " from dot.png" : ""));
        folder.Pack();
        stage = new Stage();
        var packed = Open(bundle).Load(asset, typeof(EngineObject));
        var texture = packed as Texture ?? Client.Res.WebPConvert.ConvertTextureImmediately(((TextAsset)packed!).Bytes.ToArray(), 4, false, false)!;
        int x = packed is Texture ? 1 : 0;   // the characters of a font have a gap between them
        // The corner pixel is empty in the source and lies next to the opaque red one. For the UI
        // it becomes red with an alpha of 1, since 255 / 255 is 1; otherwise both values stay 0.
        Assert.Equal((red, red / 255), (PixelOf(texture, x, x).R, PixelOf(texture, x, x).A));
        // For the UI the faint green pixel takes a colour weighted by alpha: red is 255 * 255 /
        // 258 = 252 and green 255 * 3 / 258 = 2, while its alpha of 3 is kept.
        Assert.Equal(red == 0 ? new Color32(0, 255, 0, 3) : new Color32(252, 2, 0, 3), PixelOf(texture, x + 2, x));

        static Image Dot()
        {
            // Pixels take four bytes, so offset 4 is the second pixel of the top row and offset 8
            // the third. The others stay empty.
            var dot = new Image(3, 3);
            TextureFormat.Rgba32.Write(new Color32(255, 0, 0), dot.Pixels, 4);
            TextureFormat.Rgba32.Write(new Color32(0, 255, 0, 3), dot.Pixels, 8);   // almost transparent
            return dot;
        }
    }

    [Fact]
    public void A_dependency_between_bundles_may_be_reversed_but_not_circular()
    {
        folder.Write("t.shader", "shader \"t\"");
        folder.Write("bundles/a.bundle", "material m b:t");
        folder.Write("bundles/b.bundle", "shaders t.shader");
        folder.Pack();
        folder.Write("bundles/a.bundle", "shaders t.shader");
        folder.Write("bundles/b.bundle", "material m a:t");
        // The first packing left output in which a needs b. The order of work must follow the new
        // sources, where b needs a, or this would look like a circle.
        Assert.Contains("bundles  2 of 2 written", folder.Pack());
        folder.Write("bundles/a.bundle", "shaders t.shader\nmaterial m b:m");
        // Now a needs b for its material while b still needs a for its shader, so neither could be
        // packed first.
        Assert.Equal("bundles/b.bundle:1: the bundle 'a' needs this one in turn", Assert.Throws<SourceError>(() => folder.Pack()).Message);
    }

    [Fact]
    public void A_shader_of_another_bundle_is_only_meant_where_that_is_named()
    {
        folder.Write("own.shader", "shader \"Lit\"\nvariant \"Distance Text\"");
        folder.Write("glow.shader", "shader \"Glow\"");
        folder.Write("bundles/a.bundle", "shaders own.shader glow.shader");
        // Packing this bundle without an error shows that a shader and also a variant are found by
        // the name of their bundle. A name with blanks is quoted together with its prefix.
        folder.Write("bundles/b.bundle", "material m a:Lit\nmaterial n \"a:Distance Text\"");
        // Bundle a has a shader called Lit too, yet the plain name means the engine's, so no
        // dependency arises.
        Assert.Empty(Pack("material m Lit\nletters plain /usr/share/fonts/truetype/wqy/wqy-microhei.ttc 24").Dependencies);
        folder.Write("glow.shader", "shader \"Glow\"\nqueue solid");
        // Glow exists in bundle a alone. Without that bundle's name the shader is not found, even
        // though the packer knows of it.
        Assert.Contains("neither this bundle nor the engine has a shader 'Glow'", Assert.Throws<SourceError>(() => Pack("material m Glow")).Message);
    }

    [Fact]
    public void A_bundle_is_rebuilt_when_a_dependency_changes()
    {
        folder.Write("bundles/a.bundle", "material m b:t");
        folder.Write("bundles/b.bundle", "shaders t.shader");
        folder.Write("t.shader", "shader \"t\"");
        folder.Pack();
        folder.Write("bundles/c.bundle", "text x \"1\"");
        // The new bundle has nothing to do with the other two, so it is the one written and they
        // are kept.
        Assert.Contains("bundles  1 of 3 written", folder.Pack());
        folder.Write("t.shader", "shader \"t\"\nqueue solid");
        // The changed shader lies in b, and a is rebuilt with it because its material uses that
        // shader. The bundle c remains untouched.
        Assert.Contains("bundles  2 of 3 written", folder.Pack());
    }

    /// <summary>
    /// The sizes matter to the window tests: page has a border, so it is stretched as a sliced
    /// sprite, and star is 30 x 24, which controls without a size of their own take over.
    /// </summary>
    const string Shapes = """
        atlas shapes
          sprite page border 6
            size 20 20
            fill ffffff
          sprite star
            size 30 24
            fill ffff00
        """;

    [Fact]
    public void A_window_layout_expands_into_widgets_and_colliders()
    {
        WriteWindowAssets();
        var window = Pack("""
            window bag 400 300 side TopRight
              atlas shapes
              font semibold 24 112233
              sprite page fill
                UISprite
                  mColor ff0000
                UISprite
                  mFillAmount 0.5
              button take star text "Take" at 0 -100
                UIPlaySound
                  trigger OnPress
                UIPlaySound
                  trigger OnRelease
              label title "Bag" letters 40 at 0 120
              icon apple fruits/apple size 60 50
            """).Load<GameObject>("bag")!;
        GameObject Part(string path) => window.Transform.Find(path)!.GameObject;
        Assert.Equal(UIAnchor.Side.TopRight, window.Get<UIAnchor>()!.side);
        Assert.NotNull(window.Get<UIPanel>());

        var page = Part("page").Get<UISprite>()!;
        // The option fill gives the sprite the size of its window, 400 x 300, and the border in
        // the atlas makes it sliced. Its collider has the same size.
        Assert.Equal(("shapes", "page", 400, 300, UIBasicSprite.Type.Sliced), (page.AtlasName, page.spriteName, page.width, page.height, page.type));
        // Both UISprite blocks set fields of the one sprite that the line has made. Blocks of a
        // component that the line does not bring, such as UIPlaySound below, add a new component
        // each time.
        Assert.Equal((new Color(1, 0, 0), 0.5f), (page.color, page.fillAmount));
        Assert.Equal(new Vector3(400, 300, 0), page.GameObject.Get<BoxCollider>()!.Size);
        var button = Part("take").Get<UISprite>()!;
        Assert.Equal((30, 24, UIBasicSprite.Type.Simple), (button.width, button.height, button.type));
        Assert.Equal(new Vector3(30, 24, 0), Part("take").Get<BoxCollider>()!.Size);
        Assert.Equal(new Vector3(0, -100, 0), Part("take").Transform.LocalPosition);
        Assert.Equal([UIPlaySound.Trigger.OnPress, UIPlaySound.Trigger.OnRelease], Part("take").GetAll<UIPlaySound>().Select(static sound => sound.trigger));
        var text = Part("take/label").Get<UILabel>()!;
        Assert.Equal(("Take", "semibold", 24, (Color)new Color32(0x11, 0x22, 0x33)), (text.text, text.FontName, text.fontSize, text.color));
        Assert.Equal(40, Part("title").Get<UILabel>()!.fontSize);
        var icon = Part("apple").Get<UITexture>()!;
        Assert.Equal(("fruits", "apple", 60, 50), (icon.TexturePath, icon.TextureName, icon.width, icon.height));
        // Depths count up in the order of the lines, and the label of a button takes the number
        // after its button, so later lines are drawn above earlier ones.
        Assert.Equal([0, 1, 2, 3, 4], new[] { page.depth, button.depth, text.depth, Part("title").Get<UILabel>()!.depth, icon.depth });
    }

    [Fact]
    public void Windows_share_a_style_and_each_control_has_parts_of_its_own()
    {
        WriteWindowAssets();
        // The style applies to both windows. The look note builds on small and adds a place, so a
        // label with note gets letters of 12 as well as the position 5 6.
        folder.Write("style.txt", "atlas shapes\nlook small letters 12 color ff0000\nlook note small at 5 6");
        var bundle = Pack("""
            window choices 400 300 depth 30
              label hint "Hint" note color 00ff00 side Top
              slider music page page star size 200 10
              slider sound page page star size 200 10
              field name page text "Your name" size 200 40
              slider thumb page page star size 200 10
            window other 400 300
              label hint "Hint" note
            """);
        var window = bundle.Load<GameObject>("choices")!;
        Assert.Equal(12, bundle.Load<GameObject>("other")!.Transform.Find("hint")!.Get<UILabel>()!.fontSize);
        GameObject Part(string path) => window.Transform.Find(path)!.GameObject;
        Assert.Equal(30, window.Get<UIPanel>()!.depth);
        var hint = Part("Top/hint").Get<UILabel>()!;
        // The line's own colour wins over the red that comes from small by way of note. The option
        // side puts the label below an anchor object called Top.
        Assert.Equal((12, new Color(0, 1, 0), new Vector3(5, 6, 0)), (hint.fontSize, hint.color, hint.Transform.LocalPosition));
        Assert.Equal(UIAnchor.Side.Top, Part("Top").Get<UIAnchor>()!.side);
        var sound = Part("sound").Get<UISlider>()!;
        Assert.Equal((Part("sound/track"), Part("sound/filling")), (sound.backgroundWidget!.GameObject, sound.foregroundWidget!.GameObject));
        Assert.Same(Part("sound/thumb").Transform, sound.thumb);
        // This slider has the same name as one of the parts. Its thumb must be looked up inside
        // the control, as a search through the window by name could end at another object.
        Assert.Same(Part("thumb/thumb").Transform, Part("thumb").Get<UISlider>()!.thumb);
        // The collider also covers the thumb at both ends of the track: 200 + 30 wide, and as high
        // as the thumb's 24 since the track has only 10.
        Assert.Equal(new Vector3(230, 24, 0), Part("sound").Get<BoxCollider>()!.Size);
        Assert.Same(Part("name/label"), Part("name").Get<UIInput>()!.label!.GameObject);
        Assert.Equal(window.Layer, Part("name/label").Layer);
    }

    [Fact]
    public void A_rich_text_has_the_style_of_its_window_unless_its_line_has_another()
    {
        WriteWindowAssets();
        folder.Write("bundles/gui/Font/plain.bundle", "text licence \"free\"");
        var window = Pack("""
            window news 400 300
              font plain 20 102030
              richtext one "A" size 90 20
              richtext two "B" size 90 20 font semibold letters 40 ink ff0000 edge 00ff00
            """).Load<GameObject>("news")!;
        var (one, two) = (Part("one"), Part("two"));
        // Without the option edge the outline has an alpha of 0, so none is drawn. Font, size and
        // colour come from the window's font line.
        Assert.Equal(("plain", 20, (Color)new Color32(0x10, 0x20, 0x30, 255), 0f), (one.mFontName, one.mFontSize, one.mTextColor, one.mOutlineColor.A));
        Assert.Equal(("", 40, new Color(1, 0, 0), new Color(0, 1, 0)), (two.mFontName, two.mFontSize, two.mTextColor, two.mOutlineColor));

        UIRichlabel Part(string name) => window.Transform.Find(name)!.Get<UIRichlabel>()!;
    }

    [Fact]
    public void A_window_notices_that_a_font_has_come_or_gone()
    {
        folder.Write("bundles/gui/Font/plain.bundle", "text licence \"free\"");
        Pack("window news 400 300\n  richtext one \"A\" size 90 20 font plain");
        folder.Write("bundles/gui/Font/plain_sdf.bundle", "text licence \"free\"");
        // The window's source is unchanged, yet it is written again together with the new bundle.
        // Whether a bundle plain_sdf exists affects how the font is used, so that question counts
        // among the things a window depends on.
        Assert.Contains("bundles  2 of 3 written", folder.Pack());
        folder.Remove("bundles/gui/Font/plain.bundle");
        folder.Remove("bundles/gui/Font/plain_sdf.bundle");
        Assert.EndsWith("there is no bundle 'gui/Font/plain'", Assert.Throws<SourceError>(() => folder.Pack()).Message);
    }

    /// <summary>
    /// The factor follows from the row's size along the movement: 141 / 3 and 188 / 4 are both 47,
    /// so one unit stands for 47 pixels. If the rows come from a script there is nothing to measure
    /// and the factor is 1, and a factor that the recipe gives is kept.
    /// </summary>
    [Theory]
    [InlineData("movement Vertical", "group row size 188 141", 3)]
    [InlineData("movement Horizontal", "group row size 188 141", 4)]
    [InlineData("movement Vertical", "-- from a script", 1)]
    [InlineData("scrollWheelFactor 1.5", "group row size 188 141", 1.5f)]
    public void A_notch_of_the_mouse_wheel_moves_a_list_by_about_a_row(string setting, string row, float factor)
    {
        var window = Pack($"""
            window bag 400 300
              group list
                UIScrollView
                  {setting}
                group rows
                  {row}
            """).Load<GameObject>("bag")!;
        Assert.Equal(factor, window.Transform.Find("list")!.Get<UIScrollView>()!.scrollWheelFactor);
    }

    /// <summary>
    /// The list's panel lies one above the window's depth of 30 and clips to the list's area. With
    /// the pivot at the top left, the centre of 300 x 200 is at (150, -100). A UIPanel block after
    /// UIScrollView changes that panel, whereas one before it is the list's own and is left without
    /// clipping.
    /// </summary>
    [Theory]
    [InlineData("UIScrollView", 31, UIDrawCall.Clipping.SoftClip, 150, -100, 300, 200)]
    [InlineData("UIScrollView\n    UIPanel\n      mDepth 40", 40, UIDrawCall.Clipping.SoftClip, 150, -100, 300, 200)]
    [InlineData("UIPanel\n      mDepth 40\n    UIScrollView", 40, UIDrawCall.Clipping.None, 0, 0, 300, 200)]
    public void A_list_shows_what_fits_into_it_above_its_window_unless_it_brings_its_own_panel(string components, int depth, UIDrawCall.Clipping clipping,
        float x, float y, float width, float height)
    {
        var window = Pack($"""
            window bag 400 300 depth 30
              group list size 300 200 pivot TopLeft
                {components}
            """).Load<GameObject>("bag")!;
        var panel = Assert.Single(window.Transform.Find("list")!.GameObject.GetAll<UIPanel>());
        Assert.Equal((depth, clipping, new Vector4(x, y, width, height)), (panel.depth, panel.clipping, panel.baseClipRegion));
    }

    /// <summary>
    /// Must run before Pack, as names of atlases, fonts and icons are checked while the window is
    /// packed. The font bundle contains a mere text: the layout needs the bundle to exist, not a
    /// font in it.
    /// </summary>
    void WriteWindowAssets()
    {
        folder.Write("bundles/gui/Atlas/shapes.bundle", Shapes);
        folder.Write("bundles/gui/Icon/fruits.bundle", "webp apple\n  size 4 4");
        folder.Write("bundles/gui/Font/semibold.bundle", "text licence \"free\"");
    }

    [Theory]
    [InlineData("  sprite page", "bundles/game/test.bundle:2: a line 'atlas NAME' above must say where its picture is")]
    [InlineData("  atlas shapes\n  sprite moon", "bundles/game/test.bundle:3: the atlas 'shapes' has no picture 'moon'")]
    [InlineData("  atlas shapes\n  sprite page near 3", "bundles/game/test.bundle:3: 'near' is neither an option nor a look")]
    [InlineData("  label title \"Bag\" color nocolor", "bundles/game/test.bundle:2: the colour must be six or eight hex digits")]
    [InlineData("  picture page", "bundles/game/test.bundle:2: a window has no 'picture': group, sprite")]
    [InlineData("  atlas shapse", "bundles/game/test.bundle:2: there is no bundle 'gui/Atlas/shapse'")]
    [InlineData("  label title \"Bag\" painted semibold", "bundles/game/test.bundle:2: there is no bundle 'gui/Font/semibold_bitmap'")]
    [InlineData("  icon pear fruits/pear", "bundles/game/test.bundle:2: the bundle 'gui/Icon/fruits' has nothing called 'pear'")]
    [InlineData("  group list letters 40", "bundles/game/test.bundle:2: a group has no text")]
    [InlineData("  richtext news \"A\" size 90 20 painted semibold", "bundles/game/test.bundle:2: a rich text is not painted")]
    [InlineData("  label title \"A\" at 5", "bundles/game/test.bundle:2: the place takes 2 numbers, not '5'")]
    [InlineData("  label title \"A\"\n  label title \"B\"", "bundles/game/test.bundle:3: there is a 'title' already, in line 2")]
    [InlineData("  look off off", "bundles/game/test.bundle:2: 'off' is an option, and cannot be the name of a look")]
    [InlineData("  group list\n    UIScrollView\n    group row\n      UIWidget\n        mWidth 12m",
        "bundles/game/test.bundle:6: the size must be a number, not '12m'")]
    [InlineData("  font semibold 20\n    label title \"Bag\"", "bundles/game/test.bundle:3: nothing stands below 'font'")]
    [InlineData("  \"\" page", "bundles/game/test.bundle:2: a line begins with a word")]
    [InlineData("  look big big", "bundles/game/test.bundle:2: 'big' is neither an option nor a look")]
    [InlineData("  look big letters 40\n  look big big", "bundles/game/test.bundle:3: there is a look 'big' already")]
    [InlineData("  atlas shapes\n  slider volume page page", "bundles/game/test.bundle:3: 'slider' lacks its thumb")]
    [InlineData("  atlas shapes\n  slider volume page page size 300 20", "bundles/game/test.bundle:3: the atlas 'shapes' has no picture 'size'")]
    public void An_error_in_a_window_is_reported_with_its_line(string lines, string message)
    {
        WriteWindowAssets();
        // Just the beginning of a message is compared, because some go on with a list of what is
        // allowed, such as the kinds of lines after 'group, sprite'.
        Assert.StartsWith(message, Assert.Throws<SourceError>(() => Pack("window bag 400 300\n" + lines)).Message);
    }
}
