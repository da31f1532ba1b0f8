using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

// Hit tests for words and links, and the caret of a text input.
public partial class UILabel
{
    const string linkStart = "[url=", linkEnd = "[/url]";

    static readonly BetterListVector3 mTempVerts = new();
    static readonly BetterList<int> mTempIndices = new();

    /// <summary>
    /// The caret position nearest to a point: 0 is before the first character of <see cref="processedText"/>. For the character itself, call
    /// <see cref="GetCharacterIndexAtPosition(Vector3, bool)"/>.
    /// </summary>
    public int GetCharacterIndex(Vector3 worldPos) => GetCharacterIndexAtPosition(worldPos, false);
    /// <inheritdoc cref="GetCharacterIndex(Vector3)"/>
    public int GetCharacterIndex(Vector2 localPos) => GetCharacterIndexAtPosition(localPos, false);

    /// <summary>The character at a point, as an index into <see cref="processedText"/>; 0 is the first.</summary>
    /// <param name="precise">True gives -1 outside the text, also for an empty label. False gives the nearest caret position instead.</param>
    public int GetCharacterIndexAtPosition(Vector3 worldPos, bool precise)
    {
        var local = cachedTransform.ToLocalPoint(worldPos);
        JLog.Log("Ray: Local[{0}], World[{1}]", Text(local), Text(worldPos));
        return GetCharacterIndexAtPosition(new Vector2(local.X, local.Y), precise);

        static string Text(Vector3 place) => FormattableString.Invariant($"({place.X:F4}, {place.Y:F4}, {place.Z:F4})");
    }

    /// <inheritdoc cref="GetCharacterIndexAtPosition(Vector3, bool)"/>
    /// <param name="precise">True gives -1 outside the text, also for an empty label. False gives the nearest caret position instead.</param>
    public int GetCharacterIndexAtPosition(Vector2 localPos, bool precise)
    {
        string printed = processedText;
        if (!isValid || printed.Length == 0) return 0;
        using var scope = EnabledLabels.BeginLayout();
        var layout = PrintSettings();
        ClearPlaces();
        if (precise) layout.PrintExactCharacterPositions(printed, mTempVerts, mTempIndices);
        else layout.PrintApproximateCharacterPositions(printed, mTempVerts, mTempIndices);
        ApplyOffset(mTempVerts, 0);
        return precise ? PentoText.GetExactCharacterIndex(mTempVerts, mTempIndices, localPos)
            : PentoText.GetApproximateCharacterIndex(mTempVerts, mTempIndices, localPos);
    }

    /// <summary>Where Up, Down, Home or End takes the caret. Other keys leave it.</summary>
    public int GetCharacterIndex(int currentIndex, KeyCode key)
    {
        string printed = processedText;
        if (isValid && printed.Length > 0)
        {
            using var scope = EnabledLabels.BeginLayout();
            var layout = PrintSettings() with { window = null };   // the line to go to may be scrolled out of sight
            ClearPlaces();
            layout.PrintCaretAndSelection(printed, currentIndex, currentIndex, mTempVerts, null);
            var caret = (mTempVerts[0] + mTempVerts[2]).AsVector2() / 2;
            ClearPlaces();
            layout.PrintApproximateCharacterPositions(printed, mTempVerts, mTempIndices);
            const float farAway = 1000;
            var step = key switch
            {
                KeyCode.UpArrow => new Vector2(0, layout.finalLineHeight),
                KeyCode.DownArrow => new Vector2(0, -layout.finalLineHeight),
                KeyCode.Home => new Vector2(-farAway, 0),
                KeyCode.End => new Vector2(farAway, 0),
                _ => Vector2.Zero,
            };
            int found = PentoText.GetApproximateCharacterIndex(mTempVerts, mTempIndices, caret + step);
            bool hasNoLineAbove = key == KeyCode.UpArrow && layout.FindCaret(printed, currentIndex).Line.First == 0;
            if (found != currentIndex && !hasNoLineAbove) return found;
        }
        return key switch
        {
            KeyCode.UpArrow or KeyCode.Home => 0,
            KeyCode.DownArrow or KeyCode.End => printed.Length,
            _ => currentIndex,
        };
    }

    static void ClearPlaces()
    {
        mTempVerts.Clear();
        mTempIndices.Clear();
    }

    /// <summary>The word under a point, such as <see cref="UICamera.lastWorldPosition"/>; null beside the text.</summary>
    public string? GetWordAtPosition(Vector3 worldPos) => GetWordAtCharacterIndex(GetCharacterIndexAtPosition(worldPos, true));
    /// <inheritdoc cref="GetWordAtPosition(Vector3)"/>
    public string? GetWordAtPosition(Vector2 localPos) => GetWordAtCharacterIndex(GetCharacterIndexAtPosition(localPos, true));

    /// <param name="characterIndex">An index into <see cref="processedText"/>; 0 is the first.</param>
    public string? GetWordAtCharacterIndex(int characterIndex)
    {
        string printed = processedText;
        if (characterIndex < 0 || characterIndex >= printed.Length) return null;
        // A comma or full stop ends a word, but none begins after it: at the 5 of "3,500" the word is "3,500".
        int start = printed.AsSpan(0, characterIndex).LastIndexOfAny(' ', '\n') + 1;
        int length = printed.AsSpan(characterIndex).IndexOfAny(" \n,.") is >= 0 and var left ? characterIndex - start + left : -1;
        string word = length < 0 ? printed[start..] : printed.Substring(start, length);
        return word.Length == 0 ? null : PentoText.StripSymbols(word);
    }

    /// <summary>
    /// The target of the link "[url=TARGET]" under a point, such as <see cref="UICamera.lastWorldPosition"/>; null beside a link.
    /// </summary>
    public string? GetUrlAtPosition(Vector3 worldPos) => GetUrlAtCharacterIndex(GetCharacterIndexAtPosition(worldPos, true));
    /// <inheritdoc cref="GetUrlAtPosition(Vector3)"/>
    public string? GetUrlAtPosition(Vector2 localPos) => GetUrlAtCharacterIndex(GetCharacterIndexAtPosition(localPos, true));

    /// <summary>The target of the link that contains this character.</summary>
    /// <param name="characterIndex">An index into <see cref="processedText"/>; 0 is the first.</param>
    public string? GetUrlAtCharacterIndex(int characterIndex)
    {
        string printed = processedText;
        if (characterIndex < 0 || characterIndex >= printed.Length - linkEnd.Length) return null;
        // The code may begin at the character itself.
        int start = printed.LastIndexOf(linkStart, Math.Min(printed.Length - 1, characterIndex + linkStart.Length - 1), StringComparison.Ordinal);
        if (start < 0) return null;
        start += linkStart.Length;
        int end = printed.IndexOf(']', start);
        if (end < 0) return null;
        int closing = printed.IndexOf(linkEnd, end, StringComparison.Ordinal);
        return closing >= 0 && closing < characterIndex ? null : printed[start..end];
    }

    /// <summary>Builds the geometry of a text input's caret, before the character <paramref name="end"/>, and of its selection.</summary>
    internal void PrintOverlay(int start, int end, UIGeometry? caret, UIGeometry? highlight, Color caretColor, Color highlightColor)
    {
        caret?.Clear();
        highlight?.Clear();
        if (!isValid) return;
        string printed = processedText;
        using var scope = EnabledLabels.BeginLayout();
        var layout = PrintSettings();
        layout.PrintCaretAndSelection(printed, start, end, caret?.verts, start == end ? null : highlight?.verts);
        Paint(caret, caretColor);
        Paint(highlight, highlightColor);

        void Paint(UIGeometry? shape, Color color)
        {
            if (shape is null) return;
            ApplyOffset(shape.verts, 0);
            color.A *= finalAlpha;
            for (int i = 0; i < shape.verts.size; i++)
            {
                // The texture is plain white, so any UV will do.
                shape.uvs.Add(0.5f, 0.5f);
                shape.cols.Add(color);
            }
        }
    }
}
