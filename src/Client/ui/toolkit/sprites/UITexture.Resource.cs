using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

// What the widget shows: the icon that it names, or a picture that a script has given since.
partial class UITexture
{
    [Stored, Inline] ShownPicture shown;
    [Stored] string mTextureName = "", mPath = "";
    /// <summary>Decodes the icon with full colour depth.</summary>
    [Stored] public bool lossless;
    /// <summary>The icon must be requested.</summary>
    public bool dirty = true;

    /// <summary>The picture knows this widget. One that was never active is not told of its destruction, and could not leave.</summary>
    bool hasJoined;

    /// <summary>Counts the requests. A widget that is hidden and shown while its icon loads asks again, and only its last request matters.</summary>
    int requests;

    /// <summary>Drops an object's reference to an icon.</summary>
    internal static Action<GameObject, string>? reduceResRefDelegate;
    /// <summary>Gives an object a reference to the icon that has this texture, if one has.</summary>
    internal static Action<GameObject, Texture>? addResRefDelegate;

    /// <summary>
    /// Called without arguments when the icon has arrived or, if its bundle is missing, that of UIResourceManager.PreloadDefaultIcon. Not for an
    /// icon that its bundle lacks or that is already shown.
    /// </summary>
    public LuaFunction? ResLoadCallback { get; set => LuaScriptMgr.Replace(ref field, value); }

    /// <summary>The icon in the bundle <see cref="TexturePath"/>. <see cref="ChangeSprite"/> sets both.</summary>
    public string TextureName { get => mTextureName; set => ChangeSprite(value, mPath); }
    /// <summary>A bundle of icons in "gui/Icon". One whose NAME begins with "Dynamic" is "gui/Dynamic/NAME/NAME".</summary>
    public string TexturePath { get => mPath; set => ChangeSprite(mTextureName, value); }
    /// <summary>Whether <see cref="TexturePath"/> begins with "Dynamic".</summary>
    public bool isDynamic => mPath.StartsWith("Dynamic", StringComparison.Ordinal);

    /// <summary>The texture is a dynamic atlas, and the icon a region of it. Clearing it shows the whole atlas.</summary>
    public bool useDynamicAtlas
    {
        get => shown.Picture?.IsPacked == true;
        set { if (!value && useDynamicAtlas) Show(new Picture(shown.Picture!.Texture), BeginLoad()); }
    }

    /// <summary>The atlas of the widget's icon. Clearing it has the effect of clearing <see cref="useDynamicAtlas"/>.</summary>
    public DynamicAtlas? dynamicAtlas { get => shown.Picture?.Atlas; set { if (value == null) useDynamicAtlas = false; } }

    /// <summary>
    /// Shows a texture in place of the icon. Null while there is none. For a dynamic icon of another widget, call <see cref="ChangeSprite"/>
    /// with its names: its texture may hold other icons too.
    /// </summary>
    public override Texture? mainTexture
    {
        get => processed.OrNull() ?? shown.Picture?.Texture.OrNull();
        set
        {
            var picture = value is null ? null : value == mainTexture ? shown.Picture : new Picture(value);
            Show(picture, BeginLoad());
            if (value is not null) addResRefDelegate?.Invoke(GameObject, value);   // it may be another widget's icon
        }
    }

    /// <summary>Takes this texture away, if it has not been replaced by another picture.</summary>
    internal void StopShowing(Texture texture)
    {
        if (shown.Picture?.Texture == texture) mainTexture = null;
    }

    /// <summary>Shows a texture in place of what the widget shows or waits for.</summary>
    public void SetTexture(Texture? tex)
    {
        mainTexture = tex;
        MarkAsChanged();
    }

    /// <inheritdoc cref="SetTexture"/>
    public void SetMainTexAndForceUpdate(Texture? tex) => SetTexture(tex);

    /// <summary>The number of a call whose picture will arrive later, for <see cref="Show"/>.</summary>
    internal int BeginLoad() => ++shown.LastCall;
    /// <summary>The number of the call that named the icon.</summary>
    internal int IconCall => shown.IconCall;
    /// <summary>Nothing has been asked of the widget since that call.</summary>
    internal bool IsLastCall(int call) => call == shown.LastCall;

    /// <summary>The only method that changes what the widget shows. False, without a change, if a later call's picture is shown already.</summary>
    internal bool Show(Picture? picture, int call)
    {
        if (call < shown.Call) return false;
        shown.Call = call;
        picture ??= mMat.OwnTexture() is { } own ? new Picture(own) : null;
        if (picture == shown.Picture) return true;
        if (shown.Picture is { } old)
        {
            old.Leave(this);
            reduceResRefDelegate?.Invoke(GameObject, mTextureName + mPath);
        }
        shown.Picture = picture;
        if (hasJoined) picture?.Join(this);
        Redraw();
        return true;
    }

    /// <summary>Names the icon to show, and empties the widget until it arrives.</summary>
    /// <param name="name">The icon in that bundle.</param>
    /// <param name="path">A bundle of icons in "gui/Icon".</param>
    public void ChangeSprite(string name, string path)
    {
        name ??= "";
        path ??= "";
        bool isNamedLast = shown.LastCall == shown.IconCall;
        if (isNamedLast && name == mTextureName && path == mPath) return;
        Clear();
        mTextureName = name;
        mPath = path;
        dirty = true;
    }

    void Clear()
    {
        mMat = null;
        shown.IconCall = BeginLoad();
        Show(null, shown.IconCall);
        Answer();   // a window may wait for the old icon before it appears
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        hasJoined = true;
        shown.Picture?.Join(this);
        Show(shown.Picture, shown.Call);   // without a picture, the texture of its material
        if (HasPicture) addResRefDelegate?.Invoke(GameObject, shown.Picture!.Texture);   // a copy of a widget with another's icon
        if (NeedsProcessing) Redraw();
    }

    protected override void OnEnabled()
    {
        if (!HasPicture) dirty = true;
        base.OnEnabled();
    }

    bool HasPicture => shown.Picture?.Texture != null;

    internal override void UpdateRes()
    {
        if (!dirty) return;
        dirty = false;
        ResCommon.instance.pushTextureIntoCreateContentList?.Invoke(this);
    }

    /// <summary>A copy has its original's picture already, but must request the icon to hold a reference of its own.</summary>
    internal bool NeedsIcon => shown.IsIcon && mPath.Length > 0 && mTextureName.Length > 0 && (requests == 0 || !HasPicture);

    /// <summary>Requests the icon. A cached one is on the widget when this returns.</summary>
    internal void GetTexture()
    {
        dirty = false;
        if (NeedsIcon) RequestTexture();
        else Answer();
    }

    /// <summary>A method of its own, so that widgets that ask for nothing allocate no closure.</summary>
    internal void RequestTexture()
    {
        var game = ResCommon.instance;
        var ask = isDynamic && game.getDynamic is { } dynamic ? dynamic : game.getIcon;
        int call = shown.IconCall, request = ++requests;
        bool isLoaded = false;
        ask?.Invoke(this, mTextureName, mPath, OnLoaded, lossless);
        if (!isLoaded && HasPicture) InitAfterResLoad();   // a placeholder

        void OnLoaded()
        {
            isLoaded = true;
            if (this != null && request == requests && call == shown.IconCall) InitAfterResLoad();
        }
    }

    void InitAfterResLoad()
    {
        Answer();
        if (HasPicture && shown.IsIcon) ResLoadCallback?.Call();
    }

    protected override void OnRelease()
    {
        Clear();
        ResLoadCallback = null;
    }
}
