using Client.Core;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

// Requesting and releasing a sprite's atlas. A window that opens waits for each of its sprites until Answer is called.
partial class UISprite : IAtlasUser
{
    /// <summary>The atlas must be requested.</summary>
    public bool dirty = true;
    /// <summary>Requests the atlas immediately, not in a batch with the other widgets of its window.</summary>
    [Stored] public bool ignoreBatch;
    /// <summary>This sprite holds a reference to the atlas.</summary>
    bool hasRefAtlas;
    /// <summary>The sprite needs no atlas until its next <see cref="spriteName"/>.</summary>
    bool isCleared;
    string NeededAtlas => isCleared ? "" : mAtlasName;

    /// <summary>For native code: called each time an atlas has arrived. Unlike <see cref="resLoadCallback"/>, it outlasts a new atlas name.</summary>
    internal voidDelegate? ResLoadCallback;

    /// <summary>
    /// Called without arguments when the atlas has loaded, never before the next frame. A new <see cref="AtlasName"/> removes it.
    /// </summary>
    public LuaFunction? resLoadCallback { get; set => LuaScriptMgr.Replace(ref field, value); }

    /// <summary>A hook that drops a widget's reference to the named atlas.</summary>
    internal static Action<UIWidget, string>? ReduceAtlasCountHandler;

    /// <summary>
    /// A new one empties <see cref="spriteName"/>. Set that afterwards, in a statement of its own: Lua assigns from right to left.
    /// </summary>
    public string AtlasName
    {
        get => mAtlasName;
        set
        {
            value ??= "";
            if (mAtlasName == value && atlas is not null && !isCleared) return;
            Clear();
            mAtlasName = value;
            EndClear();
            mSpriteName = "";
            ForgetSprite();
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        bool wasResized = nativeWidth > 0 && (mWidth, mHeight) != (nativeWidth, nativeHeight);
        if (!wasResized) FitToAtlas();
    }

    protected override void OnStart()
    {
        base.OnStart();
        RequestAtlas();
    }

    internal override void UpdateRes()
    {
        if (dirty) RequestAtlas();
    }

    /// <summary>A window's sprites are collected, so that their atlases are loaded together.</summary>
    void RequestAtlas()
    {
        bool together = UIHelper.openWindowSyn && !ignoreBatch, wanted = dirty && NeededAtlas.Length > 0;
        dirty = false;
        if (!together) InitAtlas();
        else if (wanted) ResCommon.instance.pushSpriteIntoCreateContentList?.Invoke(this);
    }

    /// <summary>The atlas comes from the folder of frame effects.</summary>
    internal virtual bool usesFrameAtlas => false;

    /// <summary>Takes the atlas if it is loaded, else requests it.</summary>
    internal void InitAtlas()
    {
        bool hasAtlas = atlas is not null && !dirty;
        if (NeededAtlas.Length > 0 && !hasAtlas)
        {
            LoadAtlas();
            return;
        }
        // A clone starts with its original's atlas but needs its own reference.
        if (NeededAtlas.Length > 0 && !hasRefAtlas) hasRefAtlas = FindAtlas(null) is not null;
        Answer();
    }

    /// <summary>Also references the atlas for this sprite, if it is loaded.</summary>
    UIAtlas? FindAtlas(voidDelegate? loaded) => ResCommon.instance.getAtlas?.Invoke(GameObject, mAtlasName, loaded, usesFrameAtlas).OrNull();

    void LoadAtlas()
    {
        bool isDecoding = UIHelper.UIUseAsynDecode && ResCommon.instance.checkDecodingAtlas?.Invoke(this) == true;
        if (!isDecoding && FindAtlas(WhenLoaded()) is { } found) Take(found);
    }

    bool IAtlasUser.UsesAtlas(string name) => name == NeededAtlas;

    void IAtlasUser.RequestAtlasAgain()
    {
        if (Running)
        {
            LoadAtlas();
            return;
        }
        ForgetAtlas();   // it may have a placeholder
        dirty = true;
    }

    /// <summary>The callback for the end of the current atlas's load. It does nothing if the sprite wants another atlas by then.</summary>
    internal voidDelegate WhenLoaded()
    {
        string asked = mAtlasName;
        return () =>
        {
            if (this == null || NeededAtlas != asked) return;
            var loaded = FindAtlas(null);
            if (loaded is null) JLog.LogMistake("Can't find Atlas {0}", mAtlasName);
            else if (loaded != atlas) Take(loaded);
            Answer();
        };
    }

    /// <summary>Runs again when the atlas replaces a placeholder.</summary>
    void Take(UIAtlas found)
    {
        Answer();
        atlas = found;
        hasRefAtlas = true;
        MarkAsChanged();
        if (mGray) InitGray();
        FitToAtlas();
        ResLoadCallback?.Invoke();
        resLoadCallback?.Call();
    }

    void FitToAtlas()
    {
        if (!mFillCenter)
        {
            mFillCenter = true;
            centerType = AdvancedType.Invisible;
        }
        if (atlas is null || type == Type.Sliced || !PerfectAfterLoad || isFullyAnchored) return;
        var scale = cachedTransform.LocalScale;
        MakePixelPerfect();
        // A closing tween leaves a sprite tiny, and a copy that is made outside its window and then moved into it is huge.
        bool isMeant = Math.Abs(scale.X * scale.Y) is > 0.001f and < 10000;
        if (isMeant) cachedTransform.LocalScale = scale;
    }

    /// <summary>Shows a picture that has no size of its own, such as a camera's, in place of the one from <see cref="AtlasName"/>.</summary>
    internal void ShowWithoutSize(UIAtlas from, string name)
    {
        Clear();
        atlas = from;
        spriteName = name;
        isCleared = true;
        (nativeWidth, nativeHeight) = (1, 1);   // it counts as resized
    }

    /// <summary>Rebinds, because the material may have changed.</summary>
    void InitGray()
    {
        if (atlas?.MakeGrayMaterial() is not null) RebindPanel();
    }

    /// <summary>The atlas has a new texture or replacement.</summary>
    internal void OnAtlasChanged()
    {
        ForgetSprite();
        RebindPanel();
    }

    protected void ForgetAtlas() => mAtlas = null;

    /// <summary>
    /// Takes the picture away and releases the atlas, until <see cref="spriteName"/> is set again. A copy has the picture: clear it too.
    /// </summary>
    public void Clear()
    {
        atlas = null;
        mAtlas = null;   // the property ignores a sprite that is being destroyed
        if (hasRefAtlas) ReduceAtlasCountHandler?.Invoke(this, mAtlasName);
        hasRefAtlas = false;
        isCleared = true;
        resLoadCallback = null;
        Answer();
    }

    /// <summary>A cleared sprite requests its atlas again.</summary>
    internal void EndClear()
    {
        dirty |= isCleared;
        isCleared = false;
    }

    /// <summary>A disabled sprite requests its atlas again when it is enabled.</summary>
    protected override void OnDisabled()
    {
        dirty = true;
        base.OnDisabled();
    }

    protected override void OnRelease() => Clear();
}
