using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

// Requesting and releasing the icon that a texture widget names.
partial class UITexture
{
    [Stored] string mTextureName = "", mPath = "";
    /// <summary>Decodes the icon with full colour depth.</summary>
    [Stored] public bool lossless;
    /// <summary>The icon must be requested.</summary>
    public bool dirty = true;
    /// <summary>A clone starts with its original's texture and material: it requests its own and does not destroy these.</summary>
    bool inherited;
    /// <summary>Neither an inherited material nor the gray one counts.</summary>
    internal bool hasOwnMaterial => mMat != null && !inherited;

    /// <summary>The texture is a dynamic atlas, and the icon a region of it.</summary>
    public bool useDynamicAtlas { get; set; }
    public DynamicAtlas? dynamicAtlas;

    /// <summary>Counts the requests. A widget that is hidden and shown while its icon loads asks again, and only its last request matters.</summary>
    int requests;

    /// <summary>Drops an object's reference to an icon.</summary>
    internal static Action<GameObject, string>? reduceResRefDelegate;

    /// <summary>Called when the icon has arrived.</summary>
    public LuaFunction? ResLoadCallback { get; set => LuaScriptMgr.Replace(ref field, value); }

    public string TextureName { get => mTextureName; set => ChangeSprite(value, mPath); }
    public string TexturePath { get => mPath; set => ChangeSprite(mTextureName, value); }
    /// <summary>The icon is packed into the dynamic atlas at run time.</summary>
    public bool isDynamic => mPath.StartsWith("Dynamic", StringComparison.Ordinal);

    public void ChangeSprite(string name, string path)
    {
        if (name == mTextureName && path == mPath) return;
        Clear();
        mTextureName = name ?? "";
        mPath = path ?? "";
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

    /// <summary>Requests the icon. A cached one is on the widget when this returns.</summary>
    internal void GetTexture()
    {
        dirty = false;
        if (mPath.Length == 0 || mTextureName.Length == 0 || mainTexture is not null && !inherited)
        {
            Answer();
            return;
        }
        RequestTexture();
    }

    /// <summary>A method of its own, so that widgets that ask for nothing allocate no closure.</summary>
    void RequestTexture()
    {
        var game = ResCommon.instance;
        var asked = (mTextureName, mPath);
        var ask = isDynamic && game.getDynamic is { } dynamic ? dynamic : game.getIcon;
        int request = ++requests;
        bool isLoaded = false;
        ask?.Invoke(this, mTextureName, mPath, OnLoaded, lossless);
        if (!isLoaded && HasTexture) InitAfterResLoad();   // a placeholder

        void OnLoaded()
        {
            isLoaded = true;
            if (this == null || request != requests || (mTextureName, mPath) != asked) return;
            if (HasTexture) InitAfterResLoad();
            Answer();
        }
    }

    bool HasTexture => mTexture != null || mMat != null;

    void InitAfterResLoad()
    {
        Answer();
        MarkAsChanged();
        if (mGray) InitGray();
        if (mBlur) InitBlur();
        ResLoadCallback?.Call();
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
        grayShaderLookedUp = false;
        if (reduceResRefDelegate is { } reduce)
        {
            string key = ResCommon.sb.Clear().Append(mTextureName).Append(mPath).ToString();
            reduce(GameObject, key);
        }
        Answer();
    }

    protected override void OnRelease()
    {
        Clear();
        ResLoadCallback = null;
    }
}
