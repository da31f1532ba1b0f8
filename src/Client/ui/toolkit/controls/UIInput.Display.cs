using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

// Updates the label, the caret and the selection highlight.
partial class UIInput
{
    const float BlinkSeconds = 0.5f;

    [Stored] UITexture? mHighlight, mCaret;
    float mNextBlink;
    /// <summary>The label's layout for which the caret was placed.</summary>
    int placedIn;

    public UITexture? caret => mCaret.OrNull();

    /// <summary>A copy of a selected field is not selected.</summary>
    protected override void OnCreated() => HideCaret();

    /// <summary>Shows text, caret and selection again. Setting the text or the placeholder does that by itself.</summary>
    public void UpdateLabel()
    {
        if (label == null) return;
        Init();
        string composed = Composed;
        // The IME composition replaces the selection.
        string text = composed.Length == 0 ? mValue : GetLeftText() + composed + GetRightText();
        bool isEmpty = text.Length == 0;
        // A label that was hidden at the start has been faded in since.
        if (mDefaultColor.A == 0 && label.alpha > 0) mDefaultColor = mDefaultColor with { A = 1 };
        label.dirty = false;   // it must not wait for the resources of other widgets
        label.color = isEmpty ? mDefaultColor : activeTextColor;
        label.text = mWritten = isEmpty ? mDefaultText : Mask(text);
        PlaceCaret();
    }

    /// <summary>What is being composed with an IME.</summary>
    string Composed => isSelected && mKeyboard is null ? Input.Composition : "";

    void PlaceCaret()
    {
        int start = selectionStart, end = selectionEnd, composed = Composed.Length;
        if (composed > 0) start = end = GetLeftText().Length + composed;
        if (isSelected && mValue.Length + composed > 0) label!.ScrollTo(end);
        else label!.StopScrolling();
        if (isSelected) ShowCaret(start, end);
        else HideCaret();
        placedIn = label.layoutVersion;
    }

    /// <summary>A script may change the label's size, font or overflow method at any time.</summary>
    void FollowLayout()
    {
        if (label != null && label.layoutVersion != placedIn) PlaceCaret();
    }

    string Mask(string text) => inputType == InputType.Password ? new string(label!.GlyphAvailable('*') ? '*' : 'x', text.Length) : text;

    void ShowCaret(int start, int end)
    {
        if (mHighlight == null) mHighlight = MakeOverlay("Input Highlight");
        if (mCaret == null) mCaret = MakeOverlay("Input Caret");
        label!.PrintOverlay(start, end, mCaret.geometry, mHighlight.geometry, caretColor, selectionColor);
        Refresh(mHighlight, label.depth - 1, selectionColor.A); // behind the letters, in front of the field's background
        Refresh(mCaret, label.depth + 1, caretColor.A);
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
        overlay.mainTexture = Texture.White;
        return overlay;
    }

    void Refresh(UITexture overlay, int depth, float alpha)
    {
        overlay.Enabled = true;
        overlay.fillGeometry = false;
        overlay.rawPivot = label!.pivot;
        overlay.width = label.width;
        overlay.height = label.height;
        overlay.depth = depth;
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
