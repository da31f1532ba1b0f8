using System.Globalization;
using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>An on-screen keyboard, which holds the text while it is being edited.</summary>
public interface IScreenKeyboard
{
    /// <summary>Setting it to false closes the keyboard.</summary>
    bool active { get; set; }
    string text { get; set; }
    /// <summary>The player has confirmed or dismissed it.</summary>
    bool done { get; }
    bool wasCanceled { get; }
    /// <summary>Its height in screen pixels.</summary>
    int akeyboardheight { get; }
}

// The on-screen keyboard, and moving the content out of its way.
partial class UIInput
{
    const float MoveSeconds = 0.2f, Gap = 20;

    /// <summary>
    /// Opens the on-screen keyboard with the text, a password flag and <see cref="akeyboardtype"/>. Null on devices with a physical
    /// keyboard.
    /// </summary>
    [HideFromLua] public static Func<string, bool, int, IScreenKeyboard>? openKeyboard;

    /// <summary>With 1, the keyboard is assumed to cover half the screen until it reports another height, which may be 0 while it opens.</summary>
    public static int akeyboardtype = 1;

    static IScreenKeyboard? mKeyboard;
    /// <summary>The keyboard was requested but is not active yet.</summary>
    static bool mWaitForKeyboard;

    /// <summary>The keyboard's height when it was last polled.</summary>
    int akeyboardheight;
    /// <summary>The keyboard's text when it was last read.</summary>
    string mCached = "";
    GameObject? mIOSMoveObj;
    Vector3 cacheIOSMoveObjPos;
    /// <summary>The content has moved out of the way.</summary>
    bool keyBoardShow;

    /// <summary>Whether the selection stays when the on-screen keyboard opens. The keyboard itself looks the same.</summary>
    public bool inputShouldBeHidden => hideInput && label is { multiLine: false } && inputType != InputType.Password;

    /// <summary>The object, such as the window, that moves to bring the field just above the on-screen keyboard.</summary>
    public void BindInputMoveObj(GameObject? obj) => mIOSMoveObj = obj;

    void OpenKeyboard()
    {
        if (!inputShouldBeHidden) mSelectionStart = mSelectionEnd;
        mWaitForKeyboard = true;
        JLog.Log("open android keyboard type={0}", akeyboardtype);
        mKeyboard = openKeyboard!(mValue, inputType == InputType.Password, akeyboardtype);
        mCached = mValue;
        if (akeyboardtype != 1) return;
        akeyboardheight = Screen.Height / 2;
        OnKeyboardChangeHeight(akeyboardheight.ToString(CultureInfo.InvariantCulture));
    }

    static void CloseKeyboard()
    {
        if (mKeyboard is { active: true } open) open.active = false;
        mKeyboard = null;
    }

    /// <summary>Copies the value to the keyboard, whose old text would otherwise overwrite what code has changed or validation rejected.</summary>
    void ShowOnKeyboard()
    {
        if (!isSelected || mKeyboard is null || mKeyboard.text == mValue) return;
        mKeyboard.text = mCached = mValue;
    }

    void ReadKeyboard(IScreenKeyboard keyboard)
    {
        string typed = keyboard.text;
        if (typed != mCached)
        {
            mCached = typed;
            mSelectionStart = 0;
            mSelectionEnd = mValue.Length;
            Insert(typed);
        }
        if (!isSelected) return;

        mWaitForKeyboard &= !keyboard.active && !keyboard.done && !keyboard.wasCanceled;
        if (!keyboard.active && !mWaitForKeyboard)
        {
            if (keyboard.done && !keyboard.wasCanceled) Submit();
            JLog.Log("android keyboard Hide by update::");
            OnKeyboardHide();
        }
        else if (keyboard.akeyboardheight is var height && height != akeyboardheight)
        {
            akeyboardheight = height;
            JLog.Log("android keyboard height={0}", height);
            OnKeyboardChangeHeight(height.ToString(CultureInfo.InvariantCulture));
        }
    }

    /// <summary>Moves the content back and deselects the field.</summary>
    public void OnKeyboardHide()
    {
        MoveBack();
        isSelected = false;
    }

    void MoveBack()
    {
        if (mIOSMoveObj != null)
        {
            JLog.Log("KeyboardWillHideFun  pos:{0}", cacheIOSMoveObjPos);
            if (keyBoardShow) TweenPosition.Begin(mIOSMoveObj, MoveSeconds, cacheIOSMoveObjPos);
        }
        keyBoardShow = false;
    }

    /// <summary>After deselection, moves the content back unless the newly selected field shares it.</summary>
    void MoveBackUnlessShared()
    {
        if (selection is { } other && other.mIOSMoveObj == mIOSMoveObj) keyBoardShow = false;
        else MoveBack();
    }

    /// <param name="height">In screen pixels.</param>
    public void OnKeyboardChangeHeight(string height)
    {
        if (selection == null) return;
        JLog.Log("OnKeyboardChangeHeight  receiver:{0}", selection!.Name);
        bool isNumber = float.TryParse(height, NumberStyles.Float, CultureInfo.InvariantCulture, out float pixels) && float.IsFinite(pixels);
        if (isNumber) selection.OnChangeHeight(pixels);
        else JLog.Log("\"{0}\" is not a keyboard height.", height);
    }

    /// <summary>Brings the field's lower edge just above the keyboard. A field that stands higher moves down.</summary>
    void OnChangeHeight(float h)
    {
        if (label == null) return;
        var lbRoot = label.root;
        if (lbRoot == null || mIOSMoveObj == null || mIOSMoveObj.Transform.Parent is null)
        {
            JLog.Log("lbRoot == null || mIOSMoveObj == null || mIOSMoveObj.transform.parent == null  return");
            return;
        }
        if (lbRoot.Get<UIPanel>() is not { } panel)
        {
            JLog.Log("lbRoot.GetComponent<UIPanel> () == null  return");
            return;
        }

        var corners = panel.localCorners;
        float rootHeight = corners[1].Y - corners[0].Y, keyboardHeight = rootHeight * h / Screen.Height;
        JLog.Log("keyboard move msg:h={0} rootHeight= {1}, Screen.height = {2}, Screen.width = {3}", keyboardHeight, rootHeight, Screen.Height, Screen.Width);
        float bottom = lbRoot.Transform.ToLocalPoint(label.worldCorners[0]).Y, top = keyboardHeight - rootHeight / 2;
        var place = mIOSMoveObj.Transform.LocalPosition;
        if (!keyBoardShow)
        {
            bool movedBefore = lastSelected != null && lastSelected!.mIOSMoveObj == mIOSMoveObj;
            cacheIOSMoveObjPos = movedBefore ? lastSelected!.cacheIOSMoveObjPos : place;
            keyBoardShow = true;
        }
        JLog.Log("keyboard move msg:{0} {1} {2} {3} {4}", place.X, place.Y, top, bottom, place.Z);

        TweenPosition.Begin(mIOSMoveObj, MoveSeconds, place with { Y = place.Y + (top - bottom) + Gap });
    }
}
