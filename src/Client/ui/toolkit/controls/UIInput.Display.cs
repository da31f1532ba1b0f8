using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// What the label shows, with caret and selection.
partial class UIInput
{
    const float BlinkSeconds = 0.5f;

    /// <summary>The first character shown of a text that is longer than its field.</summary>
    static int mDrawStart;
    UITexture? mHighlight, mCaret;
    float mNextBlink;

    public UITexture? caret => mCaret.OrNull();

    public void UpdateLabel()
    {
        if (label == null) return;
        Init();
        string composed = isSelected && mKeyboard is null ? Input.Composition : "";
        bool isEmpty = mValue.Length == 0 && composed.Length == 0;
        string text = mValue;
        int start = selectionStart, end = selectionEnd;
        if (composed.Length > 0)
        {
            // It will take the place of the selection.
            text = GetLeftText() + composed + GetRightText();
            start = end = GetLeftText().Length + composed.Length;
        }
        string shown = isEmpty ? mDefaultText : Mask(text);

        int first = isSelected && !isEmpty ? FirstShown(shown, end) : 0;
        label.color = isEmpty ? mDefaultColor : activeTextColor;
        label.text = shown[first..];
        if (isSelected) ShowCaret(Math.Max(start - first, 0), end - first);
        else HideCaret();
    }

    string Mask(string text) => inputType == InputType.Password ? new string(label!.GlyphAvailable('*') ? '*' : 'x', text.Length) : text;

    /// <summary>A field of one line moves under its text so that the caret stays in sight.</summary>
    int FirstShown(string shown, int caretAt)
    {
        bool isWindow = label!.overflowMethod == UILabel.Overflow.ClampContent && !label.multiLine;
        if (!isWindow || label.CalculateOffsetToFit(shown) == 0) return mDrawStart = 0;
        int latest = caretAt, earliest = label.CalculateOffsetToFit(shown[..caretAt]);
        return mDrawStart = Math.Clamp(mDrawStart, earliest, Math.Max(earliest, latest));
    }

    void ShowCaret(int start, int end)
    {
        if (mHighlight == null) mHighlight = MakeOverlay("Input Highlight");
        if (mCaret == null) mCaret = MakeOverlay("Input Caret");
        label!.PrintOverlay(start, end, mCaret.geometry, mHighlight.geometry, caretColor, selectionColor);
        Refresh(mHighlight, selectionColor.A);
        Refresh(mCaret, caretColor.A);
        mNextBlink = RealTime.time + BlinkSeconds;
    }

    void HideCaret()
    {
        if (mCaret != null) mCaret.Enabled = false;
        if (mHighlight != null) mHighlight.Enabled = false;
    }

    void Blink()
    {
        if (mCaret == null || RealTime.time < mNextBlink) return;
        mNextBlink = RealTime.time + BlinkSeconds;
        mCaret.alpha = mCaret.alpha > 0 ? 0 : caretColor.A;
    }

    /// <summary>Its quads are written here, in the label's own space.</summary>
    UITexture MakeOverlay(string name)
    {
        var overlay = PentoTools.AddWidget<UITexture>(label!.GameObject);
        overlay.Name = name;
        overlay.fillGeometry = false;
        overlay.mainTexture = Texture.White;
        return overlay;
    }

    void Refresh(UITexture overlay, float alpha)
    {
        overlay.Enabled = true;
        (overlay.rawPivot, overlay.width, overlay.height, overlay.alpha) = (label!.pivot, label.width, label.height, alpha);
        overlay.MarkAsChanged();
    }

    /// <summary>The lower left corner of the text on the screen.</summary>
    public Vector2 GetInputPos()
    {
        if (label == null || PentoTools.FindCameraForLayer(label.GameObject.Layer) is not { } camera) return Vector2.Zero;
        var corner = camera.WorldToScreen(label.worldCorners[0]);
        return new(corner.X, corner.Y);
    }
}
