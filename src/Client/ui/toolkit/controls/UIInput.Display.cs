using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Updates the label, the caret and the selection highlight.
partial class UIInput
{
    const float BlinkSeconds = 0.5f;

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
            // The IME composition replaces the selection.
            text = GetLeftText() + composed + GetRightText();
            start = end = GetLeftText().Length + composed.Length;
        }
        string shown = isEmpty ? mDefaultText : Mask(text);

        label.color = isEmpty ? mDefaultColor : activeTextColor;
        label.text = shown;
        if (isSelected && !isEmpty) label.ScrollTo(end);
        else label.StopScrolling();
        if (isSelected) ShowCaret(start, end);
        else HideCaret();
    }

    string Mask(string text) => inputType == InputType.Password ? new string(label!.GlyphAvailable('*') ? '*' : 'x', text.Length) : text;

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

    /// <summary>A widget for the caret or the highlight. Its geometry is written directly, in the label's local space.</summary>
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
        overlay.rawPivot = label!.pivot;
        overlay.width = label.width;
        overlay.height = label.height;
        overlay.alpha = alpha;
        overlay.MarkAsChanged();
    }

    /// <summary>The label's lower left corner in screen pixels.</summary>
    public Vector2 GetInputPos()
    {
        if (label == null || PentoTools.FindCameraForLayer(label.GameObject.Layer) is not { } camera) return Vector2.Zero;
        var corner = camera.WorldToScreen(label.worldCorners[0]);
        return new(corner.X, corner.Y);
    }
}
