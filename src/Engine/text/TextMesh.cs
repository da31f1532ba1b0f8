using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Text in the scene, in the xy plane and facing -z. It uses a bitmap or an SDF font, and that font's material unless the
/// renderer has been given another.
/// </summary>
public sealed partial class TextMesh : Renderer
{
    [Stored] string text = "";
    [Stored] Font? font;
    [Stored] SdfFont? distanceFont;
    [Stored] float height = 1;
    [Stored] int pixelSize = 48;
    [Stored] FontStyle style;
    [Stored] Color color = Color.White;
    [Stored] Vector2 pivot = new(0.5f, 0.5f);

    readonly Mesh mesh = new() { Name = "Text" };
    readonly List<Vector3> positions = [];
    readonly List<Vector2> uvs = [];
    Material? fontMaterial;
    bool stale = true;

    public string Text { get => text; set => Change(ref text, value); }
    /// <summary>Without this or the other font there is no text.</summary>
    public Font? Font { get => font; set => Change(ref font, value); }
    /// <summary>
    /// Takes precedence over the bitmap font. Made with <c>letters</c> (see "packages.md"): the characters of a <c>labelfont</c> overlap here.
    /// </summary>
    public SdfFont? DistanceFont { get => distanceFont; set => Change(ref distanceFont, value); }
    /// <summary>The line height in local units.</summary>
    public float Height { get => height; set => Change(ref height, value); }
    /// <summary>The size at which a bitmap font is rasterised; ignored for an SDF font.</summary>
    public int PixelSize { get => pixelSize; set => Change(ref pixelSize, value); }
    public FontStyle Style { get => style; set => Change(ref style, value); }
    public Color Color { get => color; set => Change(ref color, value); }
    /// <summary>The point of the text at the object's origin: (0, 0) is its bottom left, (1, 1) its top right.</summary>
    public Vector2 Pivot { get => pivot; set => Change(ref pivot, value); }

    internal override Mesh? Mesh
    {
        get
        {
            if (stale) Build();
            return mesh;
        }
    }

    internal override void Join()
    {
        base.Join();
        Font.TextureRebuilt += OnFontRebuilt;
        stale = true;
    }

    internal override void Leave()
    {
        base.Leave();
        Font.TextureRebuilt -= OnFontRebuilt;
    }

    /// <summary>
    /// Rebuilds immediately: another text may trigger this while the draw list is being built, after this mesh was added to it.
    /// </summary>
    void OnFontRebuilt(Font rebuilt)
    {
        if (!stale && rebuilt == font) Build();
    }

    public override void FieldsChanged()
    {
        base.FieldsChanged();
        stale = true;
    }

    void Change<T>(ref T field, T value)
    {
        field = value;
        stale = true;
    }

    void Build()
    {
        stale = true;   // until the end: the font may be rebuilt below, and must not start another build
        positions.Clear();
        uvs.Clear();
        if (SharedMaterial == null || SharedMaterial == fontMaterial) SharedMaterial = fontMaterial = distanceFont?.Material ?? font?.Material;
        float unit = height / (distanceFont?.Face.PointSize ?? pixelSize), width = 0, x = 0, y = 0;
        font.OrNull()?.RequestCharacters(text, pixelSize, style);
        foreach (var character in text.EnumerateRunes())
        {
            if (character.Value == '\n')
            {
                (x, y) = (0, y - height);
                continue;
            }
            if (!TryGetCharacter(character.Value, out var info)) continue;
            AddQuad(info, unit, x, y);
            x += info.Advance * unit;
            width = Math.Max(width, x);
        }

        // The baseline is a fifth of the line height above the bottom of the line.
        var corner = new Vector3(width, height - y, 0) * new Vector3(pivot, 0) + new Vector3(0, y - height / 5, 0);
        for (int i = 0; i < positions.Count; i++) positions[i] -= corner;
        mesh.SetStream(VertexStream.Position, positions.ToArray());
        mesh.SetStream(VertexStream.Uv0, uvs.ToArray());
        mesh.SetStream(VertexStream.Color, Enumerable.Repeat(color, positions.Count).ToArray());
        mesh.SetQuads(positions.Count / 4);
        stale = false;
    }

    bool TryGetCharacter(int codePoint, out CharacterInfo info)
    {
        if (distanceFont != null) return distanceFont.TryGetCharacter(codePoint, out info);
        info = default;
        return font != null && font.TryGetCharacter(codePoint, pixelSize, style, out info);
    }

    void AddQuad(in CharacterInfo info, float unit, float x, float y)
    {
        var pen = new Vector3(x, y, 0);
        positions.AddRange([
            pen + new Vector3(info.Left, info.Bottom, 0) * unit, pen + new Vector3(info.Left, info.Top, 0) * unit,
            pen + new Vector3(info.Right, info.Top, 0) * unit, pen + new Vector3(info.Right, info.Bottom, 0) * unit]);
        uvs.AddRange([info.UvBottomLeft, info.UvTopLeft, info.UvTopRight, info.UvBottomRight]);
    }
}
