using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>
/// A button that calls script functions. It shrinks when pressed and springs back on release, and the click fires when that animation ends.
/// A quick second tap fires the pending click at once; a drag cancels it. Since a click leaves it at a scale of 1, enlarge its sprite instead,
/// or call <see cref="DisableScale"/> first.
/// </summary>
public partial class UIButton : UIWidgetContainer
{
    /// <summary>The button whose <see cref="onClick"/> list is running.</summary>
    public static UIButton? current;

    /// <summary>Called with the object of each pressed button that has no sound function of its own.</summary>
    public static LuaFunction? onPlayDefaultSound
    {
        get;
        set => LuaScriptMgr.Replace(ref field, value);
    }

    /// <summary>Resizes to the native size whenever the sprite changes.</summary>
    [Stored] public bool pixelSnap;
    /// <summary>
    /// The global script function "OverallOnClickCall", if there is one, is called with the button's object before <see cref="ClickEvent"/>.
    /// </summary>
    [Stored] public bool isReaponseClose = true;
    [Stored] public List<EventDelegate>? onClick = [];
    UISprite? mSprite;
    [Stored] string? mNormalSprite;
    LuaFunction? onPress, onRelease, onPlaySound, mClickCallBack;
    UILabel? mLabel;
    [Stored] string? mAtlasName;

    protected override void OnDestroyed() => ClearAllEvent();

    public UISprite? sprite { get => mSprite == null ? mSprite = Get<UISprite>() : mSprite; set => mSprite = value; }

    /// <summary>The child label, created on demand.</summary>
    public UILabel? label { get => ExistingLabel ?? (mLabel = MakeLabel()); set => mLabel = value; }

    UILabel? ExistingLabel => mLabel == null ? mLabel = GameObject.GetInChildren<UILabel>(includeInactive: true) : mLabel;

    UILabel MakeLabel()
    {
        var made = UILabel.Create(GameObject);
        made.FontName = UILabel.DefaultFontName;
        made.text = "";
        made.overflowMethod = UILabel.Overflow.ResizeFreely;
        made.depth = PentoTools.CalculateNextDepth(GameObject);
        return made;
    }

    /// <summary>Its name in "gui/Atlas". A new one shows its first sprite: set <see cref="normalSprite"/> afterwards.</summary>
    public string? atlasName
    {
        get => mAtlasName;
        set
        {
            mAtlasName = value;
            if (sprite is { } background) background.AtlasName = value ?? "";
        }
    }

    /// <summary>The sprite's name in the atlas. Reading or setting it fits the collider to the sprite, which a button needs to be touched.</summary>
    public virtual string? normalSprite
    {
        get
        {
            RefreshSprite();
            return mNormalSprite;
        }
        set
        {
            if (sprite is { } background)
            {
                background.spriteName = value ?? "";
                if (pixelSnap) background.MakePixelPerfect();
            }
            RefreshSprite();
            mNormalSprite = value;   // also without a sprite
        }
    }

    void RefreshSprite()
    {
        if (sprite is not { } background) return;
        PentoTools.AddWidgetCollider(GameObject);
        mNormalSprite = background.spriteName;
    }

    /// <summary>The sprite's depth; the label is one above it.</summary>
    public int depth
    {
        get => sprite?.depth ?? 0;
        set
        {
            if (sprite is { } background) background.depth = value;
            if (ExistingLabel is { } text) text.depth = value + 1;
        }
    }

    /// <summary>A free number for scripts. A clone has 0.</summary>
    public int LogicTag
    {
        get => sprite?.LogicTag ?? 0;
        set { if (sprite is { } background) background.LogicTag = value; }
    }

    /// <summary>
    /// Whether it can be touched. A finger that is already on it still clicks, and so does a tap of the last 0.2 seconds. If only one of several
    /// buttons may count, call <see cref="UnBindClickEvent"/> on the others, or hide them.
    /// </summary>
    public bool isEnabled
    {
        get => Enabled && UICamera.HasCollider(GameObject);
        set
        {
            if (isEnabled == value) return;
            if (Get<Collider>() is { } collider) collider.Enabled = value;
            else Enabled = value;
        }
    }

    /// <inheritdoc cref="BindClickEvent"/>
    public LuaFunction? ClickEvent { get => mClickCallBack; set => LuaScriptMgr.Replace(ref mClickCallBack, value); }
    /// <summary>Calls the function with the button's object at each click, in place of the one before.</summary>
    public void BindClickEvent(LuaFunction? func) => ClickEvent = func;
    public void UnBindClickEvent() => ClickEvent = null;
    /// <summary>Calls the function with the button's object when it is pressed.</summary>
    public void BindPressEvent(LuaFunction? func) => LuaScriptMgr.Replace(ref onPress, func);
    public void UnBindPressEvent() => LuaScriptMgr.Replace(ref onPress, null);
    /// <summary>Calls the function with the button's object when the finger is lifted, also beside the button or after a drag.</summary>
    public void BindReleaseEvent(LuaFunction? func) => LuaScriptMgr.Replace(ref onRelease, func);
    public void UnBindReleaseEvent() => LuaScriptMgr.Replace(ref onRelease, null);
    /// <summary>Calls the function with the button's object when it is pressed, in place of <see cref="onPlayDefaultSound"/>.</summary>
    public void BindPlaySoundEvent(LuaFunction? func) => LuaScriptMgr.Replace(ref onPlaySound, func);
    public void UnBindPlaySoundEvent() => LuaScriptMgr.Replace(ref onPlaySound, null);

    /// <summary>Removes the functions of all four kinds, and the list <see cref="onClick"/>.</summary>
    public void ClearAllEvent()
    {
        UnBindClickEvent();
        UnBindPressEvent();
        UnBindReleaseEvent();
        UnBindPlaySoundEvent();
        onClick = null;
    }

    /// <summary>The event camera's click runs the delegate list. Script callbacks are driven by press and release instead.</summary>
    void OnClick()
    {
        if (current != null || !isEnabled) return;
        using (CurrentScope.Enter(ref current, this)) EventDelegate.Execute(onClick);
    }

    void Click()
    {
        if (mClickCallBack == null) return;
        if (isReaponseClose) LuaScriptMgr.Instance.CallLuaFunction("OverallOnClickCall", GameObject);
        mClickCallBack?.Call(GameObject);
    }
}
