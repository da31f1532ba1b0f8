using System.Diagnostics.CodeAnalysis;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

/// <summary>
/// Shows markup with styled text, inline sprites and links. It draws nothing itself: each piece of a line is a child label or sprite. A new
/// text is wrapped to the width in the next frame, and replaces the old one when all its atlases are loaded. After a change of the
/// width, set the text to "" and then again. Of its color only the opacity shows: the markup colours the text.
/// </summary>
public sealed partial class UIRichlabel : UIWidget
{
    [Stored] string mText = "";
    /// <summary>The font of text outside of any element, without a suffix. Empty for the default font.</summary>
    [Stored] internal string mFontName = "";
    /// <summary>The same name, for the font's SDF form. Empty if it has none.</summary>
    [Stored] string mBitmapFontName = "";
    [Stored] internal int mFontSize = 18;
    [Stored] internal Color mTextColor = Color.White;
    /// <summary>Transparent for no outline.</summary>
    [Stored] internal Color mOutlineColor;
    /// <summary>The spacing between lines.</summary>
    [Stored] int mLineInterval = 2;
    [Stored] UIHAlign mAlign = UIHAlign.UIAlign_AtCenter;
    /// <summary>The text must be parsed again.</summary>
    bool mDirty = true;
    bool mNeedReLayout;
    Dictionary<int, LuaFunction>? mCallbackList;

    /// <summary>
    /// Called after each layout with the label, the width of the widest line, the height of all lines, without empty ones and the spacing,
    /// and the number of lines. Not for an empty text, nor when it is given the text that it has.
    /// </summary>
    public LuaFunction? layoutCallback { get; set => LuaScriptMgr.Replace(ref field, value); }

    /// <summary>
    /// Markup, such as <c>&lt;font color='#ff0000' size='24'&gt;red&lt;/font&gt;</c>. A font that it names must be in "gui/Font" in both
    /// forms, NAME and NAME_sdf, or the text is left out; with an empty "bitmap" the first is enough. Null changes nothing.
    /// </summary>
    [AllowNull]
    public string text
    {
        get => mText;
        set
        {
            if (value is null || value == mText) return;
            mText = value.Replace("<br>", "\n", StringComparison.Ordinal);
            mDirty = true;
        }
    }

    /// <summary>Units between two lines.</summary>
    public int lineInterval
    {
        get => mLineInterval;
        set
        {
            mNeedReLayout |= mLineInterval != value;
            mLineInterval = value;
        }
    }

    public UIHAlign align
    {
        get => mAlign;
        set
        {
            mNeedReLayout |= mAlign != value;
            mAlign = value;
        }
    }

    public override int depth
    {
        get => base.depth;
        set
        {
            if (value == depth) return;
            foreach (var piece in mWidgetList)
                if (piece.used) piece.widget.depth = value + piece.depth;
            base.depth = value;
        }
    }

    /// <summary>A label above the parent's other widgets.</summary>
    /// <param name="width">Units, after which the text wraps.</param>
    /// <param name="height">Units. The text begins at the top and may be longer.</param>
    public static UIRichlabel Create(GameObject? parent, string text, int width, int height)
    {
        var label = PentoTools.AddChild(parent).Add<UIRichlabel>();
        label.Name = "Richlabel";
        label.depth = PentoTools.CalculateNextDepth(parent);
        label.width = width;
        label.height = height;
        label.text = text;
        return label;
    }

    /// <summary>Calls the function with the clicked object and the text of "param" when a link is clicked.</summary>
    /// <param name="id">The number of the link: <c>&lt;event id='7' param='4021'&gt;Marrow&lt;/event&gt;</c>.</param>
    public void AddCallback(int id, LuaFunction? func)
    {
        if (mCallbackList?.GetValueOrDefault(id) is { } before && !ReferenceEquals(before, func)) RemoveCallback(id);
        if (func is not null) (mCallbackList ??= [])[id] = func;
    }

    public void RemoveCallback(int id)
    {
        if (mCallbackList?.Remove(id, out var function) == true) function.Dispose();
    }

    internal void NodeClickCallback(int id, GameObject obj, string param) => mCallbackList?.GetValueOrDefault(id)?.Call(obj, param);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (mDirty) Init();
        if (mNeedReLayout) ReLayout();
    }

    protected override void OnRelease()
    {
        mText = "";
        foreach (var piece in mWidgetList) RichWidgetPool.Return(piece);
        mWidgetList = [];
        if (mCallbackList is not null)
            foreach (var function in mCallbackList.Values) function.Dispose();
        mCallbackList = null;
        layoutCallback = null;
    }
}
