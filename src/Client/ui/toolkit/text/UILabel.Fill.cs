using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// The label's quads. SDF text gets its outline and shadow from the shader; other fonts draw copies of the glyphs.
public partial class UILabel
{
    internal override bool requireUV2 => !PrintsGlyphImages;
    internal override bool requireUV3 => !PrintsGlyphImages;
    internal override bool requireNormal => !PrintsGlyphImages;
    /// <summary>Depends on the font in use and not on <see cref="useArtFont"/>: the labels of a font share draw calls.</summary>
    bool PrintsGlyphImages => mFont is { isUsingSDF: false, isDynamic: false };

    /// <summary>Markup, gradients and effects can give vertices another alpha than the label's; premultiplied colours include it.</summary>
    internal override bool hasOwnAlphas => mHasOwnAlphas || mPremultiply;
    bool mHasOwnAlphas;

    /// <summary>How many copies of the text the last fill drew, including the text itself.</summary>
    internal int Copies { get; private set; } = 1;

    /// <summary>A font texture rebuild refills every label, so one caused by this fill is handled when the quads are complete.</summary>
    internal override bool UpdateGeometry()
    {
        using var scope = EnabledLabels.BeginLayout();
        return base.UpdateGeometry();
    }

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols) => OnFill(verts, uvs, cols, null, null, null);

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols,
        BetterListVector2? uv2s, BetterListVector4? uv3s, BetterListVector3? normals)
    {
        if (!isValid) return;
        int start = verts.size, textStart = start;
        string printed = processedText;
        using (EnabledLabels.BeginLayout())
        {
            var layout = PrintSettings();
            var tint = color with { A = finalAlpha };
            layout.tint = mFont != null && mFont.premultipliedAlphaShader ? PentoTools.ApplyPMA(tint) : tint;
            layout.addsTint = blink;
            bool isSdf = UseSdfMaterial(ref layout);
            bool hasAlphaCode = layout.Print(printed, verts, uvs, cols, uv2s, uv3s, normals);
            ApplyOffset(verts, start, layout.BaseLineShift());
            // The colours of a packed font encode its channels: effects and letter animations would overwrite them.
            mHasOwnAlphas = true;
            if (mFont != null && mFont.packedFontShader) return;

            bool hasCopies = mEffectStyle != Effect.None && !useArtFont && !isSdf;
            if (hasCopies) textStart = AddCopies(start);
            bool hasTranslucentGradient = mApplyGradient && (mGradientTop.A != 1 || mGradientBottom.A != 1);
            mHasOwnAlphas = hasAlphaCode || hasTranslucentGradient || hasCopies && mEffectColor.A != 1 || HasSeveralAlphas(cols.Used[start..]);
        }
        int textVertices = verts.size - textStart;
        Copies = textVertices == 0 ? 1 : (verts.size - start) / textVertices;
        onPostFill?.Invoke(this, textStart, verts, uvs, cols);

        // Returns where the text itself begins, which is drawn last.
        int AddCopies(int from)
        {
            int end = verts.size;
            Copy(mEffectDistance.X, -mEffectDistance.Y);
            switch (mEffectStyle)
            {
                case Effect.Outline16: Circle(16); break;
                case Effect.Outline32: Circle(32); break;
                case Effect.Outline or Effect.Outline8:
                    Copy(-mEffectDistance.X, mEffectDistance.Y);
                    Copy(mEffectDistance.X, mEffectDistance.Y);
                    Copy(-mEffectDistance.X, -mEffectDistance.Y);
                    if (mEffectStyle == Effect.Outline) break;
                    Copy(-mEffectDistance.X, 0);
                    Copy(mEffectDistance.X, 0);
                    Copy(0, mEffectDistance.Y);
                    Copy(0, -mEffectDistance.Y);
                    break;
            }
            return from;

            void Copy(float x, float y)
            {
                ApplyShadow(verts, uvs, cols, uv2s, uv3s, normals, from, end, x, y);
                from = end;
                end = verts.size;
            }

            void Circle(int count)
            {
                float radius = mEffectDistance.Length();
                for (int i = 0; i < count; i++)
                {
                    var (x, y) = MathF.SinCos(i * MathF.Tau / count);
                    Copy(x * radius, y * radius);
                }
            }
        }
    }

    static bool HasSeveralAlphas(ReadOnlySpan<Color32> colors)
    {
        foreach (var color in colors)
            if (color.A != colors[0].A) return true;
        return false;
    }

    public void ApplyShadow(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols, int start, int end, float x, float y) =>
        ApplyShadow(verts, uvs, cols, null, null, null, start, end, x, y);

    /// <summary>Appends a copy of a vertex range, and turns the original range into its offset shadow.</summary>
    public void ApplyShadow(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols,
        BetterListVector2? uv2s, BetterListVector4? uv3s, BetterListVector3? normals, int start, int end, float x, float y)
    {
        int count = end - start;
        Double(verts);
        Double(uvs);
        Double(cols);
        if (uv2s is { size: > 0 }) Double(uv2s);
        if (uv3s is { size: > 0 }) Double(uv3s);
        if (normals is { size: > 0 }) Double(normals);

        var effect = mEffectColor with { A = mEffectColor.A * finalAlpha };
        Color32 shade = mFont != null && mFont.premultipliedAlphaShader ? PentoTools.ApplyPMA(effect) : effect;
        var places = verts.buffer.AsSpan(start, count);
        var colors = cols.buffer.AsSpan(start, count);
        for (int i = 0; i < count; i++)
        {
            places[i].X += x;
            places[i].Y += y;
            // Translucent letters have a translucent shadow.
            byte alpha = colors[i].A;
            colors[i] = alpha == 255 ? shade : shade with { A = (byte)(effect.A * alpha) };
        }

        void Double<T>(BetterList<T> list)
        {
            TextPrinter.Room(list, count);
            Array.Copy(list.buffer!, start, list.buffer!, list.size, count);
            list.size += count;
        }
    }

    /// <summary>Moves the text from the upper left to where the pivot and the scrolling put it.</summary>
    Vector2 ApplyOffset(BetterListVector3 verts, int start, float up = 0)
    {
        var pivot = pivotOffset;
        float x = Lerp(0, -mWidth, pivot.X), y = Lerp(mHeight, 0, pivot.Y) + Lerp(mCalculatedSize.Y - mHeight, 0, pivot.Y);
        var offset = new Vector2(MathF.Round(x), MathF.Round(y) + up) - scroll.GetValueOrDefault();
        for (int i = start; i < verts.size; i++)
        {
            verts.buffer![i].X += offset.X;
            verts.buffer[i].Y += offset.Y;
        }
        return offset;

        static float Lerp(float from, float to, float part) => from + (to - from) * part;
    }
}
