using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// The label of a text field, whose text can be longer than the label. It lays out the whole text and prints the part around the caret.
public partial class UILabel
{
    /// <summary>The place in the text that is at the label's upper left corner. Null for a label that cuts its text.</summary>
    Vector2? scroll;

    /// <summary>Scrolls until this character is visible. A label that shrinks its text shows all of it.</summary>
    internal void ScrollTo(int index)
    {
        if (mOverflow == Overflow.ShrinkContent || !isValid)
        {
            StopScrolling();
            return;
        }
        if (scroll is null)
        {
            scroll = Vector2.Zero;
            Invalidate(Stale.Text);
        }
        using var scope = EnabledLabels.BeginLayout();
        string printed = processedText;
        var layout = PrintSettings();
        var shown = layout.window!.Value;
        var (place, size) = layout.FindCaret(printed, index);
        // Some of the text on either side of the caret is visible too.
        float lead = MathF.Min(2 * mFontSize, shown.Width / 2);
        float x = place.X < shown.X ? place.X - lead : place.X > shown.Right ? place.X + lead - shown.Width : shown.X;
        float y = Math.Clamp(shown.Top, place.Y, MathF.Max(place.Y, place.Y - layout.finalLineHeight + shown.Height));
        var next = new Vector2(Math.Clamp(MathF.Round(x), 0, MathF.Max(0, size.X - shown.Width)), Math.Clamp(y, MathF.Min(0, shown.Height - size.Y), 0));
        if (next == scroll) return;
        scroll = next;
        Invalidate(Stale.Print);
    }

    /// <summary>Shows the beginning of the text and cuts the rest.</summary>
    internal void StopScrolling()
    {
        if (scroll is null) return;
        scroll = null;
        Invalidate(Stale.Text);
    }

    /// <summary>The line of the printed text that contains the caret before this character.</summary>
    internal (int First, int Last) FindLine(int index)
    {
        using var scope = EnabledLabels.BeginLayout();
        string printed = processedText;
        return isValid ? PrintSettings().FindLine(printed, index) : (0, printed.Length);
    }

    /// <summary>How the text is laid out and printed. A scrolled text has as much room as it needs, and a window.</summary>
    PentoText PrintSettings()
    {
        var layout = LayoutSettings();
        if (scroll is not { } start) return layout;
        if (mOverflow != Overflow.ClampContent) layout.regionHeight = unlimited;
        if (mOverflow == Overflow.ResizeFreely) layout.regionWidth = unlimited;
        float width = layout.regionWidth, height = layout.LineLimit() * layout.finalLineHeight;
        layout.window = new(start.X, start.Y - height, width, height);
        layout.regionHeight = unlimited;
        layout.maxLines = 0;
        if (multiLine) return layout;
        layout.regionWidth = unlimited;
        if (mCalculatedSize.X >= width) layout.alignment = PentoText.Alignment.Left;
        return layout;
    }
}
