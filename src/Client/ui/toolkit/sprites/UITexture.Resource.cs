using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

// How a texture widget comes to the picture that it names, and gives it back.
partial class UITexture
{
    [Stored] string mTextureName = "", mPath = "";
    /// <summary>The picture must lose nothing when it is decoded.</summary>
    [Stored] public bool lossless;
    /// <summary>The picture must be asked for.</summary>
    public bool dirty = true;
    /// <summary>What a copy shows at first belongs to its original: it asks for a picture of its own and destroys nothing.</summary>
    internal bool inherited { get; private set; }

    /// <summary>The texture is one that the game packs while it runs; the picture is a part of it.</summary>
    public bool useDynamicAtlas { get; set; }
    public DynamicAtlas? dynamicAtlas;

    /// <summary>An object shows the picture of that key no longer.</summary>
    internal static Action<GameObject, string>? reduceResRefDelegate;

    /// <summary>Called when the picture has come.</summary>
    public LuaFunction? ResLoadCallback { get; set => LuaScriptMgr.Replace(ref field, value); }

    public string TextureName { get => mTextureName; set => ChangeSprite(value, mPath); }
    public string TexturePath { get => mPath; set => ChangeSprite(mTextureName, value); }
    /// <summary>Small pictures that are packed while the game runs have paths of their own.</summary>
    public bool isDynamic => mPath.StartsWith("Dynamic", StringComparison.Ordinal);

    public void ChangeSprite(string name, string path)
    {
        if (name == mTextureName && path == mPath) return;
        Clear();
        (mTextureName, mPath) = (name ?? "", path ?? "");
        dirty = true;
        MarkAsChanged();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        inherited = mTexture != null || mMat != null;
    }

    protected override void OnEnabled()
    {
        if (mainTexture is null) dirty = true;
        base.OnEnabled();
    }

    internal override void UpdateRes()
    {
        if (!dirty) return;
        dirty = false;
        ResCommon.instance.pushTextureIntoCreateContentList?.Invoke(this);
    }

    /// <summary>Asks the game for the picture. If it is there, it is on the widget afterwards.</summary>
    internal void GetTexture()
    {
        dirty = false;
        if (mPath.Length == 0 || mTextureName.Length == 0 || mainTexture is not null && !inherited)
        {
            CheckNeedOpenWindow();
            return;
        }
        AskForTexture();
    }

    /// <summary>A method of its own, so that widgets that ask for nothing allocate no closure.</summary>
    void AskForTexture()
    {
        var game = ResCommon.instance;
        var asked = (mTextureName, mPath);
        var ask = isDynamic && game.getDynamic is { } dynamic ? dynamic : game.getIcon;
        bool calledBack = false;
        ask?.Invoke(this, mTextureName, mPath, OnLoaded, lossless);
        if (!calledBack) InitAfterResLoad();

        void OnLoaded()
        {
            calledBack = true;
            if (this == null || (mTextureName, mPath) != asked) return;
            InitAfterResLoad();
            // A missing texture must not hold up its window. With asynchronous decoding it may still arrive.
            if (!UIHelper.UIUseAsynDecode) CheckNeedOpenWindow();
        }
    }

    /// <summary>The picture has been set; also for whoever decodes it.</summary>
    internal void InitAfterResLoad()
    {
        if (mTexture == null && mMat == null) return;
        MarkAsChanged();
        if (mGray) InitGray();
        if (mBlur) InitBlur();
        ResLoadCallback?.Call();
        CheckNeedOpenWindow();
    }

    /// <summary>Releases the texture and its gray and blurred copies. The dynamic atlas's material is shared and stays.</summary>
    internal void Clear()
    {
        // A script can put a dynamic icon on a widget with any path.
        bool showsDynamicIcon = isDynamic || dynamicAtlas is not null;
        DestroyNow(grayMaterial);
        if (!showsDynamicIcon && !inherited)
        {
            DestroyNow(mMat);
            if (mTexture is RenderTexture) DestroyNow(mTexture);
        }
        DestroyNow(blurTexture);
        grayMaterial = mMat = null;
        mTexture = blurTexture = null;
        if (showsDynamicIcon)
        {
            useDynamicAtlas = false;
            dynamicAtlas.OrNull()?.ReduceUITextureRef(this);
            dynamicAtlas = null;
        }
        mShader = null;
        askedForGray = false;
        if (reduceResRefDelegate is { } reduce)
        {
            string key = ResCommon.sb.Clear().Append(mTextureName).Append(mPath).ToString();
            reduce(GameObject, key);
        }
        CheckNeedOpenWindow();
        groupIndex = -1;
    }

    protected override void OnRelease()
    {
        Clear();
        ResLoadCallback = null;
    }
}
