using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Builds SDF fonts for the packer: the object that a label loads, with metrics that put text of any size where the dynamic font of the
/// same name puts it.
/// </summary>
public static class LabelFontMaker
{
    /// <summary>The native size: at this font size, spacing and symbols are unscaled.</summary>
    const int CharSize = 24;
    /// <summary>How far the anti-aliased edge of small text extends beyond an outline, as a fraction of the point size.</summary>
    const float EdgeOfSmallText = 1 / 24f;

    /// <summary>The widest outline, as a fraction of the text size. The shader reads it from the material.</summary>
    const float OutlineWidth = 0.045f;

    /// <param name="text">The characters to include.</param>
    /// <param name="reach">The largest extent of outlines and shadows, in pixels at the point size.</param>
    /// <returns>The assets of the font's bundle, by name.</returns>
    public static (string, EngineObject)[] Make(string name, FontFace face, string text, int pointSize, int reach)
    {
        int edge = (int)MathF.Ceiling(pointSize * EdgeOfSmallText);
        // Layout adds one pixel of padding.
        var source = SdfFontMaker.Make(name + UILabelSDFExt.sdfFontSuffix, face, text, pointSize, edge + reach + 1, pointSize * OutlineWidth);
        float faceScale = ScaleThatCentres(face);
        var character = source.Characters.Select(known => Place(known, edge, pointSize, 1 / faceScale));
        var kerning = source.Kerning.Select(pair => pair with { XAdvanceOffset = pair.XAdvanceOffset * CharSize / pointSize });
        var measures = source.Face with { Scale = faceScale * pointSize / CharSize, Padding = reach };

        var material = source.Material!;
        material.Set("_PointSize", pointSize);
        material.Set("_OutlineReach", pointSize * OutlineWidth);
        material.Set("_UnitScale", faceScale * pointSize * UILabelSDFExt.uv2ScaleCorrection);
        var asset = new SdfFont(measures, [.. character], [.. kerning], material) { Name = name + UILabelSDFExt.sdfFontAssetSuffix };
        var target = GameObject.NewTemplate(name + UILabelSDFExt.sdfFontSuffix);
        var font = target.Add<UIFont>();
        font.bmFont.charSize = CharSize;
        font.sdfFontAsset = asset;
        font.material = material;
        font.enableKerning = kerning.Any();
        return
        [
            (target.Name, target), (asset.Name, asset),
            (target.Name + UILabelSDFExt.sdfMatSuffix, material), (target.Name + UILabelSDFExt.sdfTexSuffix, material.MainTexture!),
        ];
    }

    /// <summary>
    /// Layout moves glyphs down from the top of their line by (s + s²) times the baseline correction, where s is the face's scale at the
    /// native size. This solves for the s that centres a bracket in its line.
    /// </summary>
    static float ScaleThatCentres(FontFace face)
    {
        if ((face.Middle(PentoText.standardChar) ?? face.Middle('A')) is not { } middle) return 1;
        float baseLine = (0.5f + middle) * CharSize;
        return (MathF.Sqrt(1 + 4 * baseLine / UILabelSDFExt.baselineCorrection) - 1) / 2;
    }

    /// <summary>Compensates the glyph's scale for the face's scale, and its advance for the corrections that layout applies.</summary>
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
