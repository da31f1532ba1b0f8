using System.Numerics;
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// Makes a label an editable text field. The object needs a collider, so that the player can select it. While selected it takes keyboard and
/// IME input, validates each character and reports every change. With an on-screen keyboard it moves the content out of the way.
/// </summary>
public partial class UIInput : ScriptBehaviour
{
    /// <summary>AutoCorrect is the same as Standard.</summary>
    public enum InputType { Standard, AutoCorrect, Password }
    /// <summary>
    /// What may be typed. Username takes letters and digits and makes them small, Name gives each word a capital, and Filename refuses what
    /// a file's name cannot contain.
    /// </summary>
    public enum Validation { None, Integer, Float, Alphanumeric, Username, Name, Filename }
    public enum KeyboardType { Default, ASCIICapable, NumbersAndPunctuation, URL, NumberPad, PhonePad, NamePhonePad, EmailAddress }
    /// <summary>
    /// What the return key does. By default it begins a new line where the label has several lines and there is no validation, and submits
    /// elsewhere.
    /// </summary>
    public enum OnReturnKey { Default, Submit, NewLine }
    public enum EditboxAlign { TOP, CENTER, BOTTOM }
    /// <summary>Returns the character to insert instead of the typed one; 0 rejects it. Null, the answer of a script that fails, accepts it.</summary>
    public delegate char? OnValidate(string text, int charIndex, char addedChar);

    /// <summary>Every input that has started.</summary>
    public static readonly List<UIInput> inputList = [];
    /// <summary>The input whose list <see cref="onChange"/> or <see cref="onSubmit"/> is running. Null in the functions that scripts register.</summary>
    public static UIInput? current;
    /// <summary>The input that takes what the player types.</summary>
    public static UIInput? selection;
    /// <summary>The field that was left last.</summary>
    public static UIInput? lastSelected;

    /// <summary>Scripts may set it; it has no effect.</summary>
    [Stored] public EditboxAlign editBoxAlign = EditboxAlign.CENTER;
    /// <summary>
    /// The label that shows the text. Its first text becomes the placeholder. One that later replaces another shows the text after
    /// <see cref="UpdateLabel"/>.
    /// </summary>
    [Stored] public UILabel? label;
    /// <summary>
    /// To show or hide a password that is there already, call <see cref="UpdateLabel"/> after the change. The button for it takes the caret from
    /// the field: to give it back, set <see cref="selectAllTextOnFocus"/> to false and then <see cref="isSelected"/> to true.
    /// </summary>
    [Stored] public InputType inputType;
    [Stored] public OnReturnKey onReturnKey;
    /// <summary>Scripts may set it; it has no effect.</summary>
    [Stored] public KeyboardType keyboardType;
    /// <summary>Keeps the selection when the on-screen keyboard opens, except in multi-line texts and for passwords.</summary>
    [Stored] public bool hideInput;
    /// <summary>On by default.</summary>
    [Stored] public bool selectAllTextOnFocus = true;
    [Stored] public Validation validation;
    /// <summary>0 for no limit.</summary>
    [Stored] public int characterLimit;
    /// <summary>The preference key under which the text is saved. Passwords are never saved.</summary>
    [Stored] public string? savedAs;
    /// <summary>Selected by the tab key.</summary>
    [Stored] public GameObject? selectOnTab;
    /// <summary>After a later change call <see cref="UpdateLabel"/>.</summary>
    [Stored] public Color activeTextColor = Color.White, caretColor = new(1, 1, 1, 0.8f), selectionColor = new(1, 0.875f, 0.55f, 0.5f);
    [Stored] public List<EventDelegate> onSubmit = [], onChange = [];
    /// <summary>Called without arguments after every change, and after a character that was rejected.</summary>
    public LuaFunction? onChangeCallBack;
    /// <summary>
    /// Called for each character, in place of <see cref="validation"/>, with the text before it, its position and its code. Returns the code
    /// to insert instead; 0 rejects the character.
    /// </summary>
    public OnValidate? onValidate;

    [Stored] string mValue = "";
    [Stored] string mDefaultText = "";
    [Stored] Color mDefaultColor = Color.White;
    /// <summary>What the field has last written to its label. A copy's label still has it; any other text there is a placeholder.</summary>
    [Stored] string? mWritten;
    bool mDoInit = true, mLoadSavedValue = true;

    protected override void OnStart()
    {
        inputList.Add(this);
        Init();
        if (mLoadSavedValue && !string.IsNullOrEmpty(savedAs)) LoadValue();
        else value = mValue;   // validates the stored text
        UpdateLabel();
    }

    protected override void OnDestroyed()
    {
        inputList.Remove(this);
        if (ReferenceEquals(selection, this)) selection = null;
        if (ReferenceEquals(lastSelected, this)) lastSelected = null;
        onChangeCallBack?.Dispose();
        onChangeCallBack = null;
    }

    /// <summary>The label's initial text becomes the placeholder.</summary>
    void Init()
    {
        if (!mDoInit || label == null) return;
        mDoInit = false;
        if (label.text != mWritten) mDefaultText = label.text.Replace("\\n", "\n");
        bool hasColorOfValue = mWritten is not null && mValue.Length > 0;
        if (!hasColorOfValue) mDefaultColor = label.color;
        label.supportEncoding = false;
        label.keepCharactorLine = false;   // the caret's position in the value is the one in the label
        if (label.alignment != PentoText.Alignment.Justified) return;
        label.alignment = PentoText.Alignment.Left;
        JLog.LogMistake("Input fields using labels with justified alignment are not supported at this time");
    }

    /// <summary>The text. Setting another one applies the validation and the limit, and calls <see cref="onChangeCallBack"/>.</summary>
    public string value
    {
        get
        {
            Init();
            return mValue;
        }
        set
        {
            Init();
            mLoadSavedValue = false;
            value = Validate(value ?? "");
            if (mValue == value) return;
            mValue = value;
            mSelectionStart = mSelectionEnd = value.Length;
            ExecuteOnChange();
        }
    }
    /// <summary>As <see cref="value"/>.</summary>
    public string text { get => value; set => this.value = value; }

    /// <summary>The placeholder shown while the field is empty.</summary>
    public string defaultText
    {
        get
        {
            Init();
            return mDefaultText;
        }
        set
        {
            Init();
            mDefaultText = value ?? "";
            UpdateLabel();
        }
    }
    /// <summary>As <see cref="defaultText"/>.</summary>
    public string startingText { get => defaultText; set => defaultText = value; }
    /// <summary>Sets <see cref="defaultText"/>.</summary>
    public void SetHolderString(string holder) => defaultText = holder;

    void ExecuteOnChange()
    {
        ShowOnKeyboard();
        UpdateLabel();
        RaiseEvent(onChange);
        onChangeCallBack?.Call();
    }

    void RaiseEvent(List<EventDelegate> listeners)
    {
        if (current != null) return;
        using (CurrentScope.Enter(ref current, this)) EventDelegate.Execute(listeners);
    }

    /// <summary>
    /// As if the return key had been pressed: calls the function in <see cref="UIEventListener.on_submit"/> of the field's object.
    /// </summary>
    public void Submit()
    {
        if (!PentoTools.GetActive(this)) return;
        RaiseEvent(onSubmit);
        SaveValue();
        if (this != null) UICamera.Notify(GameObject, "OnSubmit", null);
    }

    bool IsSaved => !string.IsNullOrEmpty(savedAs) && inputType != InputType.Password;

    /// <summary>Saves the text under <see cref="savedAs"/>. That happens by itself when the field is left.</summary>
    public void SaveValue()
    {
        if (!IsSaved) return;
        try { Preferences.SetText(savedAs!, mValue); }
        catch (Exception) { JLog.Log("Could not store preference value"); }
    }

    /// <summary>Takes the text that was saved under <see cref="savedAs"/>. That happens by itself at the start.</summary>
    public void LoadValue()
    {
        if (IsSaved && Preferences.Has(savedAs!)) value = Preferences.GetText(savedAs!);
    }

    /// <summary>Refreshes the label of every input, for example after fonts have changed.</summary>
    public static void UpdateAllInput()
    {
        foreach (var input in inputList.ToArray())
            if (input != null) input.UpdateLabel();
    }
}
