using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

// Input while the field has the focus: keys, characters, clipboard and pointer.
partial class UIInput
{
    const float FirstRepeat = 0.4f, NextRepeat = 0.04f, ScrollRepeat = 0.1f;

    /// <summary>The frame in which the field was selected, until typing begins in the next one; -1 afterwards.</summary>
    int mSelectMe = -1;
    /// <summary>The last frame whose input was taken.</summary>
    int mInputFrame;
    static string mLastIME = "";
    KeyCode repeating;
    float repeatsAt, scrollsAt;

    /// <summary>Whether it takes what the player types. Setting it selects or leaves the field.</summary>
    public bool isSelected
    {
        get => ReferenceEquals(selection, this);
        set
        {
            if (value == isSelected) return;
            UICamera.selectedObject = value ? GameObject : null;
            if (!value) Leave();   // the event camera does not notify an inactive field
        }
    }
    /// <summary>As <see cref="isSelected"/>.</summary>
    public bool selected { get => isSelected; set => isSelected = value; }
    public void RemoveFocus() => isSelected = false;

    /// <summary>Sent by the event camera.</summary>
    protected void OnSelect(bool isSelected)
    {
        if (!isSelected)
        {
            if (UICamera.selectsByEvent && openKeyboard is null) TakeInput();   // typed before the touch, in the same frame
            Leave();
        }
        else if (!this.isSelected && Enabled)
        {
            selection = this;
            mSelectMe = Time.Frame;
        }
    }

    protected override void OnEnabled() => GiveUpSelection();

    protected override void OnDisabled()
    {
        Leave();
        GiveUpSelection();
    }

    /// <summary>A tap on an object that the event camera already has selected sends no <see cref="OnSelect"/>.</summary>
    void GiveUpSelection()
    {
        if (!isSelected && UICamera.selectedObject == GameObject) UICamera.selectedObject = null;
    }

    /// <summary>Runs in the frame after the selection, so that keys pressed in that frame are not typed.</summary>
    void BeginTyping()
    {
        mSelectMe = -1;
        mSelectionEnd = mValue.Length;
        mSelectionStart = selectAllTextOnFocus ? 0 : mSelectionEnd;
        if (openKeyboard is null)
        {
            Input.ImeEnabled = true;
            Input.ImeCursor = GetInputPos();
        }
        else OpenKeyboard();
        UpdateLabel();
    }

    void Leave()
    {
        if (!isSelected) return;
        selection = null;
        lastSelected = this;
        mSelectMe = -1;
        mLastIME = "";
        CloseKeyboard();
        Input.ImeEnabled = false;
        JLog.Log("android keyboard Hide by OnDeselectEvent");
        SaveValue();
        UpdateLabel();
    }

    protected override void OnUpdate()
    {
        if (mDoInit) UpdateLabel();   // the label may be assigned after the start
        if (!isSelected)
        {
            if (keyBoardShow) MoveBackUnlessShared();
            return;
        }
        TakeInput();
        if (!isSelected) return;
        SelectPastEdge();
        FollowLayout();
        Blink();
    }

    void TakeInput()
    {
        if (!isSelected || mSelectMe == Time.Frame || mInputFrame == Time.Frame) return;
        mInputFrame = Time.Frame;
        if (mSelectMe >= 0) BeginTyping();
        if (mKeyboard is not null) ReadKeyboard(mKeyboard);
        else ReadKeys();
    }

    void ReadKeys()
    {
        string composition = Input.Composition;
        if (composition.Length == 0) Edit();
        if (isSelected) Take(Input.Typed);
        if (!isSelected || composition == mLastIME) return;
        mLastIME = composition;
        UpdateLabel();
    }

    void Take(string typed)
    {
        int from = 0;
        for (int i = 0; i < typed.Length; i++)
        {
            char c = typed[i];
            // Some systems report the arrow keys as the characters U+F700 to U+F703.
            if (c >= ' ' && c is not (>= '\uF700' and <= '\uF703')) continue;
            if (i > from) Insert(typed[from..i]);
            from = i + 1;
            if (c == '\b') DeleteTo(Before(selectionEnd));
            else if (c == '\n') Return();
            if (!isSelected) return;   // a listener has deselected the field
        }
        if (from < typed.Length) Insert(typed[from..]);
    }

    static bool Control => IsDown(KeyCode.LeftControl) || IsDown(KeyCode.RightControl);
    static bool Shift => IsDown(KeyCode.LeftShift) || IsDown(KeyCode.RightShift);

    /// <summary>
    /// Held at some time since the last frame. A released key does not count if a letter was typed: with Control still held, that letter
    /// would have typed nothing.
    /// </summary>
    static bool IsDown(KeyCode key) => UICamera.GetKey(key) || UICamera.GetKeyDown(key)
        || UICamera.GetKeyUp(key) && Input.Typed.AsSpan().IndexOfAnyExcept('\b', '\n') < 0;

    bool AcceptsNewLines => onReturnKey == OnReturnKey.NewLine || onReturnKey == OnReturnKey.Default && validation == Validation.None
        && label is { multiLine: true } && label.overflowMethod != UILabel.Overflow.ClampContent;

    void Return()
    {
        if (AcceptsNewLines && !Control) Insert("\n");
        else Submit();
    }

    void Edit()
    {
        if (Control) UseClipboard();
        if (IsPressedOrRepeating(KeyCode.Delete)) DeleteTo(After(selectionEnd));
        // Without Control and Shift, an arrow key leaves a selection at its edge.
        bool leaves = selectionStart != selectionEnd && !Control && !Shift;
        if (IsPressedOrRepeating(KeyCode.LeftArrow)) MoveCaret(leaves ? Math.Min(selectionStart, selectionEnd) : Before(selectionEnd));
        if (IsPressedOrRepeating(KeyCode.RightArrow)) MoveCaret(leaves ? Math.Max(selectionStart, selectionEnd) : After(selectionEnd));
        if (label == null) return;
        if (IsPressedOrRepeating(KeyCode.Home)) MoveCaret(Control ? 0 : label.FindLine(selectionEnd).First);
        if (IsPressedOrRepeating(KeyCode.End)) MoveCaret(Control ? mValue.Length : label.FindLine(selectionEnd).Last, endsLine: true);
        foreach (var key in (ReadOnlySpan<KeyCode>)[KeyCode.UpArrow, KeyCode.DownArrow])
            if (IsPressedOrRepeating(key)) MoveCaret(label.GetCharacterIndex(selectionEnd, key));
    }

    void UseClipboard()
    {
        if (UICamera.GetKeyDown(KeyCode.A)) Select(0, mValue.Length);
        bool cuts = UICamera.GetKeyDown(KeyCode.X);
        if (cuts || UICamera.GetKeyDown(KeyCode.C))
        {
            if (inputType == InputType.Password || selectionStart == selectionEnd) return;
            PentoTools.clipboard = GetSelection();
            if (cuts) Insert("");
        }
        if (!UICamera.GetKeyDown(KeyCode.V)) return;
        string text = PentoTools.clipboard.Replace("\r", "").Replace("\b", "");
        Insert(AcceptsNewLines ? text : text.Replace('\n', ' '));
    }

    /// <summary>True when the key goes down, and at the repeat rate while it is held.</summary>
    bool IsPressedOrRepeating(KeyCode key)
    {
        bool first = UICamera.GetKeyDown(key);
        if (!first && (repeating != key || !UICamera.GetKey(key) || RealTime.time < repeatsAt)) return false;
        repeating = key;
        repeatsAt = RealTime.time + (first ? FirstRepeat : NextRepeat);
        return true;
    }

    /// <summary>One character back, or with Control held, one word.</summary>
    int Before(int position) => Control ? WordBefore(position) : Beside(position, -1);
    int After(int position) => Control ? WordAfter(position) : Beside(position, 1);

    /// <summary>With Shift held, extends the selection.</summary>
    void MoveCaret(int position, bool endsLine = false) => Select(Shift ? selectionStart : position, position, endsLine);

    // Sent by the event camera.

    protected void OnPress(bool isPressed)
    {
        if (isPressed && PlaceOf(UICamera.currentTouch) is { } place) MoveCaret(PositionAt(place));
    }

    protected void OnDragStart() => OnDrag(default);

    protected void OnDrag(Vector2 delta)
    {
        if (PlaceOf(UICamera.currentTouch) is { } place) Select(selectionStart, PositionAt(place));
    }

    /// <summary>While a selection is dragged past the edge of the label, it grows and the text scrolls.</summary>
    void SelectPastEdge()
    {
        if (RealTime.time < scrollsAt || PlaceOf(UICamera.FindDrag(GameObject)) is not { } place) return;
        var past = label!.PastEdge(place);
        if (past == Vector2.Zero) return;
        scrollsAt = RealTime.time + ScrollRepeat;
        int visible = PositionAt(place);
        Select(selectionStart, past.Y == 0 ? Beside(visible, MathF.Sign(past.X))
            : label.GetCharacterIndex(visible, past.Y > 0 ? KeyCode.UpArrow : KeyCode.DownArrow));
    }

    /// <summary>Where a pointer is in the label's local space; null while the field takes no input.</summary>
    Vector2? PlaceOf(UICamera.MouseOrTouch? pointer) =>
        isSelected && mSelectMe < 0 && label != null ? pointer?.PlaceOn(label.cachedTransform) : null;

    int PositionAt(Vector2 place) => Math.Min(label!.GetCharacterIndexAtPosition(place, false), mValue.Length);

    protected void OnKey(KeyCode key)
    {
        if (key == KeyCode.Tab && selectOnTab != null) UICamera.selectedObject = selectOnTab;
        if (key == KeyCode.Escape) isSelected = false;
    }
}
