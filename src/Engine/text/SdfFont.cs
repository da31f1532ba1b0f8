using System.Numerics;

namespace EbonEngine;

/// <summary>
/// A glyph of an SDF font, in pixels at the font's point size. Its atlas rectangle is measured from the top left and excludes the
/// padding. The offsets lead from the pen position on the baseline to its top left, y up. The channel is the atlas channel that
/// holds it, starting at 1.
/// </summary>
public readonly record struct SdfCharacter(
    int Id, float X, float Y, float Width, float Height, float XOffset, float YOffset, float XAdvance, float Scale, int Channel);

/// <summary>The advance adjustment between a pair of characters.</summary>
public readonly record struct SdfKerning(int Left, int Right, float XAdvanceOffset);

/// <summary>The metrics shared by all glyphs of an SDF font. The padding is the spread of the distance field.</summary>
public readonly record struct SdfFace(float PointSize, float Scale, float Padding, float AtlasWidth, float AtlasHeight);

/// <summary>
/// A signed distance field font (0.5 on the contour, more inside): one texture is sharp at every size and supports outlines and
/// shadows. It contains only the characters that it was built with.
/// </summary>
public sealed partial class SdfFont : DataAsset
{
    [Stored] SdfFace face;
    [Stored] SdfCharacter[] characters = [];
    [Stored] SdfKerning[] kerning = [];
    [Stored] Material? material;
    Dictionary<int, SdfCharacter>? charactersById;
    Dictionary<(int, int), float>? kerningByPair;

    public SdfFont() { }

    public SdfFont(SdfFace face, SdfCharacter[] characters, SdfKerning[] kerning, Material material)
    {
        this.face = face;
        this.characters = characters;
        this.kerning = kerning;
        this.material = material;
    }

    public SdfFace Face => face;
    public Material? Material { get => material; set => material = value; }
    public IReadOnlyList<SdfCharacter> Characters => characters;
    public IReadOnlyList<SdfKerning> Kerning => kerning;

    public bool TryGetCharacter(int codePoint, out SdfCharacter character)
    {
        if (charactersById is null)
        {
            charactersById = new(characters.Length);
            foreach (var known in characters) charactersById.TryAdd(known.Id, known);
        }
        return charactersById.TryGetValue(codePoint, out character);
    }

    /// <summary>The glyph's quad including the padding, in which outlines are drawn.</summary>
    public bool TryGetCharacter(int codePoint, out CharacterInfo info)
    {
        info = default;
        if (!TryGetCharacter(codePoint, out SdfCharacter character)) return false;
        float padding = character.Width > 0 ? face.Padding : 0, top = face.AtlasHeight - character.Y;
        var atlas = new Vector2(face.AtlasWidth, face.AtlasHeight);
        info = new CharacterInfo(
            character.XOffset - padding, character.XOffset + character.Width + padding,
            character.YOffset + padding, character.YOffset - character.Height - padding, character.XAdvance,
            new Vector2(character.X - padding, top - character.Height - padding) / atlas,
            new Vector2(character.X + character.Width + padding, top + padding) / atlas);
        return true;
    }

    /// <summary>0 for a pair without kerning.</summary>
    public float GetKerning(int left, int right)
    {
        if (kerning.Length == 0) return 0;
        if (kerningByPair is null)
        {
            kerningByPair = new(kerning.Length);
            foreach (var pair in kerning) kerningByPair.TryAdd((pair.Left, pair.Right), pair.XAdvanceOffset);
        }
        return kerningByPair.GetValueOrDefault((left, right));
    }
}
