using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// The label of a text field, whose text can be longer than the label. It lays out the whole text and prints the part around the caret.
public partial class UILabel
{
    /// <summary>The place in the text that is at the label's upper left corner. Null for a label that cuts its text.</summary>
    Vector2? scroll;
    /// <summary>See <see cref="PentoText.caretEndsLine"/>.</summary>
    internal bool caretEndsLine;

    /// <summary>Scrolls until the caret before this character is visible. A label that shrinks its text shows all of it.</summary>
    internal void ScrollTo(int index)
    {
        if (mOverflow == Overflow.ShrinkContent)
        {
            StopScrolling();
            return;
        }
        if (scroll is null)
        {
            scroll = Vector2.Zero;
            Invalidate(Stale.Text);
        }
        if (!isValid) return;

        using var scope = EnabledLabels.BeginLayout();
        string printed = processedText;
        var layout = PrintSettings();
        var shown = layout.window!.Value;
        Vector2 caret = layout.FindCaret(printed, index).Place, size = layout.CalculatePrintedSize(printed);
        float hiddenWidth = multiLine ? 0 : MathF.Max(0, MathF.Ceiling(size.X - shown.Width));
        float hiddenHeight = MathF.Max(0, size.Y - shown.Height);
        var next = new Vector2(Math.Clamp(MathF.Round(Left()), 0, hiddenWidth), Math.Clamp(Top(), -hiddenHeight, 0));
        if (next == scroll) return;
        scroll = next;
        Invalidate(Stale.Print);

        float Left()
        {
            // Some of the text on either side of the caret comes into view with it.
            float beside = MathF.Min(2 * mFontSize, shown.Width / 2);
            if (caret.X < shown.X - PentoText.WindowMargin) return caret.X - beside;
            if (caret.X > shown.Right + PentoText.WindowMargin) return caret.X + beside - shown.Width;
            return shown.X;
        }

        float Top() => Math.Clamp(shown.Top, caret.Y, MathF.Max(caret.Y, caret.Y - layout.finalLineHeight + shown.Height));
    }

    /// <summary>Shows the beginning of the text and cuts the rest.</summary>
    internal void StopScrolling()
    {
        if (scroll is null) return;
        scroll = null;
        Invalidate(Stale.Text);
    }

    /// <summary>How far a point is outside the label, in the direction in which its text scrolls.</summary>
    internal Vector2 PastEdge(Vector2 place)
    {
        var area = drawingDimensions;
        var past = place - Vector2.Clamp(place, new(area.X, area.Y), new(area.Z, area.W));
        return multiLine ? past with { X = 0 } : past with { Y = 0 };
    }

    /// <summary>The line of the printed text that contains the caret before this character.</summary>
    internal (int First, int Last) FindLine(int index)
    {
        using var scope = EnabledLabels.BeginLayout();
        string printed = processedText;
        return isValid ? PrintSettings().FindCaret(printed, index).Line : (0, printed.Length);
    }

    /// <summary>How the text is laid out and printed. A scrolled text has as much room as it needs, and a window.</summary>
    PentoText PrintSettings()
    {
        var layout = LayoutSettings();
        layout.caretEndsLine = caretEndsLine;
        if (scroll is not { } start) return layout;
        LiftLimits(ref layout);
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
