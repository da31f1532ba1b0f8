using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Makes the SDF fonts of labels, for the packer: the object that a label loads, with the numbers by which layout puts
/// text of any size where the dynamic font of the same name has it.
/// </summary>
public static class LabelFontMaker
{
    /// <summary>Labels of this size have their spacing and symbols as they are.</summary>
    const int CharSize = 24;
    /// <summary>The soft edge of small text reaches as far beyond an outline as this part of the point size.</summary>
    const float EdgeOfSmallText = 1 / 24f;

    /// <summary>The widest outline, as a part of the text's size. The shader knows it from the material.</summary>
    const float OutlineWidth = 0.045f;

    /// <param name="text">The characters that the font is to have.</param>
    /// <param name="reach">How far outlines and shadows may reach, in pixels at the point size.</param>
    /// <returns>What belongs in the font's bundle, by name.</returns>
    public static (string, EngineObject)[] Make(string name, FontFace face, string text, int pointSize, int reach)
    {
        int edge = (int)MathF.Ceiling(pointSize * EdgeOfSmallText);
        // Layout adds a pixel to the reach.
        var source = SdfFontMaker.Make(name + UILabelSDFExt.sdfFontSuffix, face, text, pointSize, edge + reach + 1, pointSize * OutlineWidth);
        float down = MoveDown(face, pointSize);
        var character = source.Characters.Select(known => Place(known, edge, pointSize, 1 / down));
        var kerning = source.Kerning.Select(pair => pair with { XAdvanceOffset = pair.XAdvanceOffset * CharSize / pointSize });
        var measures = source.Face with { Scale = down * pointSize / CharSize, Padding = reach };

        var material = source.Material!;
        material.Set("_PointSize", pointSize);
        material.Set("_OutlineReach", pointSize * OutlineWidth);
        material.Set("_UnitScale", down * pointSize * UILabelSDFExt.uv2ScaleCorrection);
        var asset = new SdfFont(measures, [.. character], [.. kerning], material) { Name = name + UILabelSDFExt.sdfFontAssetSuffix };
        var target = GameObject.NewTemplate(name + UILabelSDFExt.sdfFontSuffix);
        var font = target.Add<UIFont>();
        (font.bmFont.charSize, font.sdfFontAsset, font.material, font.enableKerning) = (CharSize, asset, material, kerning.Any());
        return
        [
            (target.Name, target), (asset.Name, asset),
            (target.Name + UILabelSDFExt.sdfMatSuffix, material), (target.Name + UILabelSDFExt.sdfTexSuffix, material.MainTexture!),
        ];
    }

    /// <summary>
    /// Layout moves characters down from the upper end of their line by s + s² times its correction, where s is the scale of
    /// the face at the font's own size. This is the s that leads to the baseline: a bracket stands in the middle of its line.
    /// </summary>
    static float MoveDown(FontFace face, int pointSize)
    {
        var bracket = face.Outline(PentoText.standardChar, pointSize, out _);
        if (bracket.Length == 0) return 1;
        float top = bracket.Max(static piece => piece.From.Y), bottom = bracket.Min(static piece => piece.From.Y);
        float baseLine = (pointSize + top + bottom) / 2 / pointSize * CharSize;
        return (MathF.Sqrt(1 + 4 * baseLine / UILabelSDFExt.baselineCorrection) - 1) / 2;
    }

    /// <summary>The character's own scale takes that of the face back, and its advance the corrections that layout applies.</summary>
    static SdfCharacter Place(SdfCharacter known, int edge, int pointSize, float scale)
    {
        float advance = known.XAdvance * CharSize / pointSize / UILabelSDFExt.advanceCorrection;
        if (known.Id == ' ') advance /= UILabelSDFExt.sdfSpaceMultiplier;
        bool isBlank = known.Width == 0;
        return known with
        {
            XAdvance = advance, Scale = scale * CharSize / pointSize,
            X = isBlank ? known.X : known.X - edge, Y = isBlank ? known.Y : known.Y - edge,
            Width = isBlank ? 0 : known.Width + 2 * edge, Height = isBlank ? 0 : known.Height + 2 * edge,
            XOffset = isBlank ? 0 : known.XOffset - edge, YOffset = isBlank ? 0 : known.YOffset + edge,
        };
    }
}
