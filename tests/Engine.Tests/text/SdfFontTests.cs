using EbonEngine;

namespace Engine.Tests;

public sealed class SdfFontTests : IDisposable
{
    static readonly byte[] file = File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");

    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    static SdfFont Make(string text)
    {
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
        byte[] column = [.. Enumerable.Range(-3, (int)line.Height + 7).Select(down => texture.GetPixels()[(top - down) * texture.Width + x])];
        Assert.True(column[0] < 64 && column[^1] < 64);
        Assert.True(column.Max() > 128);
        int peak = Array.IndexOf(column, column.Max());
        for (int i = 1; i < peak - 1; i++) Assert.InRange(column[i] - column[i - 1], 24, 40);   // 255 over 8 pixels
    }

    [Fact]
    public void Characters_kerning_and_material_survive_a_bundle()
    {
        var font = Make("山AV");
        var writer = new BundleWriter("fonts");
        writer.Add("f", font);
        writer.Add("f", font.Material!);
        writer.Add("f", font.Material!.MainTexture!);
        var read = AssetBundle.Open(writer.ToArray(), "fonts").Load<SdfFont>("f")!;

        Assert.Equal(font.Face, read.Face);
        Assert.Equal(font.Characters, read.Characters);
        Assert.Equal([' ', 'A', 'V', '山'], read.Characters.Select(character => (char)character.Id));
        Assert.Equal(font.GetKerning('A', 'V'), read.GetKerning('A', 'V'));
        Assert.Equal(font.Material.MainTexture!.GetPixels().ToArray(), read.Material!.MainTexture!.GetPixels().ToArray());
        Assert.False(read.TryGetCharacter('水', out SdfCharacter _));
    }

    [Fact]
    public void A_text_mesh_is_as_high_as_its_lines_and_follows_its_font()
    {
        var font = new Font("test", file);
        var text = new GameObject().Add<TextMesh>();
        (text.Text, text.Font, text.Height) = ("山\n水", font, 2);
        new GameObject().Add<Camera>().Transform.Position = new(0, 0, -10);
        stage.Step();

        var mesh = Assert.Single(stage.Draws).Call.Mesh;
        Assert.Equal(8, mesh.VertexCount);
        Assert.InRange(mesh.Bounds.Size.Y, 3.4f, 4);
        Assert.InRange(mesh.Bounds.Center.Y, -0.3f, 0.3f);

        var before = mesh.GetStream<System.Numerics.Vector2>(VertexStream.Uv0)[0];
        font.RequestCharacters(string.Concat(Enumerable.Range('一', 400).Select(code => (char)code)), 48);
        stage.Step();
        Assert.NotEqual(before, mesh.GetStream<System.Numerics.Vector2>(VertexStream.Uv0)[0]);
    }
}
