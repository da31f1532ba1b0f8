using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A drop-down list: it opens its items next to the control and keeps the selected one.</summary>
public partial class UIPopupList : UIWidgetContainer
{
    public enum Position { Auto, Above, Below }
    public enum OpenOn { ClickOrTap, RightClick, DoubleClick, Manual }
    public delegate void LegacyEvent(string? value);

    /// <summary>The open one, or the one whose callbacks are running.</summary>
    public static UIPopupList? current;
    /// <summary>
    /// When Escape closes a list or leaves a text field, the script's "update" of that frame still finds this true, or
    /// <see cref="UIInput.selection"/> set. Ask both before Escape closes a window.
    /// </summary>
    public static bool isOpen => current is { mChild: not null };

    /// <summary>
    /// For the list's background and highlight. The list does not open without one. A sprite of the window has its atlas from
    /// "OnWindowDisplay" on.
    /// </summary>
    [Stored] public UIAtlas? atlas;
    [Stored] public UIFont? bitmapFont;
    [Stored] public Font? trueTypeFont;
    [Stored] public int fontSize = 16;
    [Stored] public FontStyle fontStyle;
    [Stored] public string backgroundSprite = "", highlightSprite = "";
    /// <summary>
    /// Auto opens the list below the control, or above it where there is more room. A list that fits on neither side reaches beyond the
    /// screen: put a control with many items near the upper or the lower edge.
    /// </summary>
    [Stored] public Position position;
    [Stored] public PentoText.Alignment alignment = PentoText.Alignment.Left;
    /// <summary>At the start the first one is selected. If they come later, set <see cref="value"/> too.</summary>
    [Stored] public List<string> items = [];
    /// <summary>A script value for each item.</summary>
    public List<object?> itemData = [];
    /// <summary>The padding around each item.</summary>
    [Stored] public Vector2 padding = new(4, 4);
    [Stored] public Color textColor = Color.White, backgroundColor = Color.White, highlightColor = new(0.882f, 0.784f, 0.588f);
    [Stored] public bool isAnimated = true;
    /// <summary>The items are localisation keys.</summary>
    [Stored] public bool isLocalized;
    [Stored] public OpenOn openOn;
    [Stored] public List<EventDelegate> onChange = [];

    // Legacy fields of older layouts.
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public GameObject? eventReceiver;
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public string functionName = "OnSelectionChange";
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public float textScale;
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public UIFont? font;
    /// <summary>Shows the selected item. Read at the start.</summary>
    [Stored] public UILabel? textLabel;

    /// <summary>The object that opened the list. The list closes when the selection leaves it.</summary>
    public GameObject? source;
    /// <summary>Called with the selected item, at the start and at each change.</summary>
    public LegacyEvent? onSelectionChange { get; set; }

    [Stored] string mSelectedItem = "";
    bool mExecuting;

    /// <summary>The dynamic or bitmap font.</summary>
    public EngineObject? ambigiousFont
    {
        get => (EngineObject?)trueTypeFont.OrNull() ?? bitmapFont.OrNull() ?? font.OrNull();
        set
        {
            trueTypeFont = value as Font;
            bitmapFont = value as UIFont;
        }
    }

    public int activeFontSize => fontSize;
    /// <summary>The font size relative to the bitmap font's native size.</summary>
    public float activeFontScale => bitmapFont == null ? 1 : (float)fontSize / bitmapFont.defaultSize;
    /// <summary>A font is set; otherwise the items use the default font.</summary>
    public bool isValid => ambigiousFont != null;
    public bool isColliderEnabled => UICamera.HasCollider(GameObject);

    /// <summary>The selected item, not localised. Null selects none, without callbacks.</summary>
    public string? value
    {
        get => mSelectedItem;
        set
        {
            if (mSelectedItem == value) return;
            mSelectedItem = value ?? "";
            if (value != null) TriggerCallbacks();
        }
    }
    /// <summary>The <see cref="itemData"/> of the selected item.</summary>
    public object? data => items.IndexOf(mSelectedItem) is >= 0 and var index && index < itemData.Count ? itemData[index] : null;
    public string? selection { get => value; set => this.value = value; }

    protected override void OnStart()
    {
        if (font != null && bitmapFont == null)
        {
            bitmapFont = font;
            font = null;
        }
        if (textScale != 0 && bitmapFont != null)
        {
            fontSize = (int)MathF.Round(bitmapFont.defaultSize * textScale);
            textScale = 0;
        }
        if (textLabel != null) EventDelegate.Add(onChange, ShowChoice);
        if (mSelectedItem.Length == 0 && items.Count > 0) mSelectedItem = items[0];
        if (mSelectedItem.Length > 0) TriggerCallbacks();
    }

    protected override void OnCreated() => Localization.onLocalize += OnLocalize;
    protected override void OnDisabled() => CloseSelf();
    protected override void OnDestroyed() => Localization.onLocalize -= OnLocalize;

    void OnLocalize() { if (isLocalized) TriggerCallbacks(); }

    void ShowChoice() { if (textLabel != null) textLabel.text = TextOf(mSelectedItem); }
    string TextOf(string item) => isLocalized ? Localization.Get(item) ?? item : item;

    public void AddItem(string text) => AddItem(text, null);
    /// <param name="data">Any value for scripts: <see cref="data"/> gives it back while the item is selected.</param>
    public void AddItem(string text, object? data)
    {
        while (itemData.Count < items.Count) itemData.Add(null);
        items.Add(text);
        itemData.Add(data);
    }

    /// <summary>Removes the first item with this text.</summary>
    public void RemoveItem(string text) => RemoveAt(items.IndexOf(text));
    /// <summary>Removes the first item that was added with this value.</summary>
    public void RemoveItemByData(object? data) => RemoveAt(itemData.IndexOf(data));

    void RemoveAt(int index)
    {
        if (index < 0 || index >= items.Count) return;
        items.RemoveAt(index);
        if (index < itemData.Count) itemData.RemoveAt(index);
    }

    /// <summary>Removes all items. The selected one stays in <see cref="value"/>.</summary>
    public void Clear()
    {
        items.Clear();
        itemData.Clear();
    }

    /// <summary>Not re-entrant: a selection made by a callback runs no further callbacks.</summary>
    protected void TriggerCallbacks()
    {
        if (mExecuting) return;
        mExecuting = true;
        using var scope = CurrentScope.Enter(ref current, this);
        try
        {
            onSelectionChange?.Invoke(mSelectedItem);
            if (EventDelegate.IsValid(onChange)) EventDelegate.Execute(onChange);
            else if (eventReceiver != null && functionName.Length > 0) eventReceiver.Send(functionName, mSelectedItem);
        }
        finally { mExecuting = false; }
    }

    void OnClick()
    {
        bool isByPointer = UICamera.currentTouch is { } touch && touch != UICamera.controller;
        if (mChild != null && isByPointer) CloseSelf();
        else if (mChild != null) ChooseHighlighted();
        else if (openOn == OpenOn.ClickOrTap && UICamera.currentTouchID != RightButton
            || openOn == OpenOn.RightClick && UICamera.currentTouchID == RightButton) Show();
    }

    void OnDoubleClick() { if (openOn == OpenOn.DoubleClick) Show(); }

    void OnNavigate(KeyCode key)
    {
        if (!Running || current != this || mChild == null) return;
        int index = mHighlighted == null ? 0 : mLabels.IndexOf(mHighlighted);
        if (key == KeyCode.UpArrow && index > 0) Highlight(mLabels[index - 1], false);
        else if (key == KeyCode.DownArrow && index + 1 < mLabels.Count) Highlight(mLabels[index + 1], false);
    }

    void OnKey(KeyCode key)
    {
        if (Running && current == this && UICamera.current is { } camera && (key == camera.cancelKey0 || key == camera.cancelKey1)) CloseSelf();
    }

    void OnSelect(bool isSelected) { if (!isSelected && !OwnsSelection) CloseSelf(); }
}
