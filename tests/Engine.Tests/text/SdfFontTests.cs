/*
 * Checks fonts whose atlas stores distances to the outline instead of coverage, and meshes of
 * text. The first tests make an SdfFont from a font file and measure its pixels: slope,
 * straightness, area and gaps. One sends such a font through a bundle. The last two use TextMesh
 * with an ordinary Font and check that a mesh gets new texture coordinates when the atlas grows. A
 * glyph's Y counts from the top of the texture but pixel rows run from the bottom, so each lookup
 * flips the row.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed class SdfFontTests : IDisposable
{
    static readonly byte[] file = File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");

    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    static SdfFont Make(string text)
    {
        // The face is closed on return, so the finished font must not depend on it.
        using var face = new FontFace(file, "test");
        return SdfFontMaker.Make("test", face, text, pointSize: 32, padding: 4);
    }

    [Fact]
    public void The_distance_grows_evenly_across_an_outline()
    {
        var font = Make("口一");
        Assert.True(font.TryGetCharacter('一', out SdfCharacter line));
        var texture = font.Material!.MainTexture!;

        // Down the middle of a horizontal stroke, from the clear padding above to that below.
        int x = (int)(line.X + line.Width / 2), top = texture.Height - 1 - (int)line.Y;
        // Begins 3 rows above the glyph, in the padding, and ends below it, so both ends of the
        // column must be far outside the outline.
        byte[] column = [.. Enumerable.Range(-3, (int)line.Height + 7).Select(down => texture.GetPixels()[(top - down) * texture.Width + x])];
        Assert.True(column[0] < 64 && column[^1] < 64);
        Assert.True(column.Max() > 128);
        int peak = Array.IndexOf(column, column.Max());
        // The loop stops short of the peak, where the slope flattens because the other side of the
        // stroke is now the nearer one. Below it, 255 / 8 gives about 32 per pixel.
        for (int i = 1; i < peak - 1; i++) Assert.InRange(column[i] - column[i - 1], 24, 40);   // 255 over 8 pixels
    }

    [Fact]
    public void A_diagonal_stroke_has_a_straight_edge()
    {
        var font = Make("/");
        Assert.True(font.TryGetCharacter('/', out SdfCharacter stroke));
        var texture = font.Material!.MainTexture!;
        var edge = new List<float>();
        // Three rows are left out at either end, where the stroke's corners bend the distance.
        for (int down = 3; down < stroke.Height - 3; down++)
        {
            int row = (texture.Height - 1 - (int)stroke.Y - down) * texture.Width, x = (int)stroke.X - 3;
            while (texture.GetPixels()[row + x + 1] < 128) x++;
            float before = texture.GetPixels()[row + x], after = texture.GetPixels()[row + x + 1];
            // Interpolates where the value crosses the outline at 127.5. With 112 before and 144
            // after, that is 15.5 / 32, or 0.48 of a pixel past x.
            edge.Add(x + (127.5f - before) / (after - before));
        }
        float lean = (edge[^1] - edge[0]) / (edge.Count - 1);
        Assert.InRange(lean, -0.6f, -0.2f);
        // No row may stray more than a twentieth of a pixel from the line through the first and
        // last edge.
        for (int i = 0; i < edge.Count; i++) Assert.InRange(edge[i] - (edge[0] + lean * i), -0.05f, 0.05f);
    }

    [Fact]
    public void A_glyph_covers_the_same_area_as_when_it_is_rasterised()
    {
        const string text = "四⒍⒏口B";
        using var face = new FontFace(file, "test");
        var font = Make(text);
        var texture = font.Material!.MainTexture!;
        // The query is lazy and runs in Assert.Empty, while the face is still open.
        var wrong = text.Where(character =>
        {
            Assert.True(font.TryGetCharacter(character, out SdfCharacter glyph));
            float inside = 0;
            for (int y = 0; y < glyph.Height; y++)
                for (int x = 0; x < glyph.Width; x++)
                {
                    byte value = texture.GetPixels()[(texture.Height - 1 - (int)glyph.Y - y) * texture.Width + (int)glyph.X + x];
                    // Turns a distance back into coverage: half the range is the outline and the
                    // full range spans 8 pixels. A value of 112 lies about half a pixel outside
                    // and counts 0.01; one on the outline counts one half.
                    inside += Math.Clamp((value / 255f - 0.5f) * 8 + 0.5f, 0, 1);
                }
            float area = face.Draw(character, 32).Coverage.Sum(static coverage => coverage / 255f);
            return MathF.Abs(inside / area - 1) > 0.1f;
        });
        Assert.Empty(wrong);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1.5f, false)]
    public void An_outline_leaves_no_specks_between_close_strokes(float outlineWidth, bool isSpeckLeft)
    {
        using var face = new FontFace(file, "test");
        var font = SdfFontMaker.Make("test", face, "笼", pointSize: 32, padding: 4, outlineWidth);
        Assert.True(font.TryGetCharacter('笼', out SdfCharacter character));
        var texture = font.Material!.MainTexture!;
        // The value 1.5 pixels outside the outline: (0.5 - 0.1875) * 255 gives 79. Pixels from
        // there up would be covered by an outline of that width.
        byte covered = (byte)((0.5f - 1.5f / 8) * 255);
        int specks = 0, open = 0;
        for (int y = 1; y < character.Height - 1; y++)
            for (int x = 1; x < character.Width - 1; x++)
            {
                int at = (texture.Height - 1 - (int)character.Y - y) * texture.Width + (int)character.X + x;
                if (IsOpen(at)) open++;
                // A speck is an open pixel whose four neighbours are all covered. The loops leave
                // out the border, so the neighbours belong to the same glyph.
                if (IsOpen(at) && !IsOpen(at - 1) && !IsOpen(at + 1) && !IsOpen(at - texture.Width) && !IsOpen(at + texture.Width)) specks++;
            }
        // The case without an outline must show specks, or the other case would prove nothing.
        Assert.Equal(isSpeckLeft, specks > 0);
        Assert.True(open > 20, "the large gaps are left open");

        bool IsOpen(int at) => texture.GetPixels()[at] < covered;
    }

    [Fact]
    public void Characters_kerning_and_material_survive_a_bundle()
    {
        var made = Make("山AV");
        // The kerning pair is added by hand, so that the bundle has one to carry.
        var font = new SdfFont(made.Face, [.. made.Characters], [new('A', 'V', -1.5f)], made.Material!);
        var writer = new BundleWriter("fonts");
        writer.Add("f", font);
        // Font, material and texture share one name, so Load has to pick by type.
        writer.Add("f", font.Material!);
        writer.Add("f", font.Material!.MainTexture!);
        var read = AssetBundle.Open(writer.ToArray(), "fonts").Load<SdfFont>("f")!;

        Assert.Equal((32f, 4f, 4f), (read.Face.PointSize, read.Face.Padding, read.Material!.GetFloat("_GradientScale")));
        Assert.Equal(font.Characters, read.Characters);
        // The space was not asked for but is included, and the characters are in order of their
        // code points.
        Assert.Equal([' ', 'A', 'V', '山'], read.Characters.Select(character => (char)character.Id));
        Assert.Equal(-1.5f, read.GetKerning('A', 'V'));
        Assert.Equal(font.Material.MainTexture!.GetPixels().ToArray(), read.Material.MainTexture!.GetPixels().ToArray());
        Assert.False(read.TryGetCharacter('水', out SdfCharacter _));
    }

    [Fact]
    public void A_text_keeps_its_glyphs_in_the_frame_in_which_another_grows_the_atlas()
    {
        var font = new Font("test", file);
        TextMesh still = new GameObject().Add<TextMesh>(), changing = new GameObject().Add<TextMesh>();
        still.Text = "水";
        still.Font = font;
        changing.Text = "山";
        changing.Font = font;
        new GameObject().Add<Camera>().Transform.Position = new(0, 0, -10);
        stage.Step();
        var drawn = stage.Draws[0].Call.Mesh;

        string many = string.Concat(Enumerable.Range('一', 400).Select(static code => (char)code));
        // Changing the text just before rendering makes the atlas grow at the latest moment, when
        // the first text's coordinates have already been set.
        changing.GameObject.Add<DrawingProbe>().WillRender = () => changing.Text = many; // the others are laid out already
        stage.Step();
        Assert.True(font.TryGetCharacter('水', still.PixelSize, FontStyle.Normal, out var info));
        // The first text itself did not change, yet its mesh must hold the new place of its glyph
        // in this same frame.
        Assert.Equal(info.UvTopRight, drawn.GetStream<System.Numerics.Vector2>(VertexStream.Uv0)[2]);
    }

    [Fact]
    public void A_text_mesh_is_as_high_as_its_lines_and_follows_its_font()
    {
        var font = new Font("test", file);
        var text = new GameObject().Add<TextMesh>();
        text.Text = "山\n水";
        text.Font = font;
        text.Height = 2;
        new GameObject().Add<Camera>().Transform.Position = new(0, 0, -10);
        stage.Step();

        var mesh = Assert.Single(stage.Draws).Call.Mesh;
        // Two glyphs of four vertices each; the line break adds none. Vertex 4 is therefore the
        // first one of the second line.
        Assert.Equal(8, mesh.VertexCount);
        Assert.InRange(mesh.Bounds.Size.Y, 3.4f, 4);
        Assert.InRange(mesh.Bounds.Center.Y, -0.3f, 0.3f);
        Assert.True(mesh.Vertices[0].Y > mesh.Vertices[4].Y + 1, "the first line is the upper one");

        var before = mesh.GetStream<System.Numerics.Vector2>(VertexStream.Uv0)[0];
        // The mesh never asked for these characters. They make the atlas grow, and the text must
        // follow with new coordinates in the mesh it already has.
        font.RequestCharacters(string.Concat(Enumerable.Range('一', 400).Select(code => (char)code)), 48);
        stage.Step();
        Assert.NotEqual(before, mesh.GetStream<System.Numerics.Vector2>(VertexStream.Uv0)[0]);
        Assert.Equal(8, mesh.VertexCount);
    }
}
