using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// The base of the strategies that turn a description into a model's scene object; each model owns one for its life. The first spawn
/// of a look builds the template for its <see cref="TemplateFactory"/>, and all spawns copy it. After a part or material change the
/// spawn has a look of its own, and keeps its own references and texture counts.
/// </summary>
abstract partial class ObjectSpawn(int id, int sceneKey, EntityType eType, bool useDummyRes, bool rapidCreate)
{
    public delegate void LoadCompleteHandle();
    public delegate void LoadPartCompleteHandle();

    protected readonly int mId = id;
    protected readonly EntityType mEntityType = eType;
    protected readonly bool mRapidCreate = rapidCreate;
    protected int mSceneKey = sceneKey;
    protected string mTemplateKey = "";
    /// <summary>The model's object, real or dummy.</summary>
    protected GameObject? mGameObject;
    /// <summary>The root that this spawn is assembling.</summary>
    protected GameObject? mTemplateGameObject;
    protected bool mUseAbsolutePath;

    readonly HashSet<ModelResourceManager.ResKey> mDependResKeyList = [];
    LoadCompleteHandle? LoadCompleteEvent;
    LoadPartCompleteHandle? LoadPartCompleteEvent;
    Action? partFailed;
    bool mIsUseDummyRes = useDummyRes;
    // These belong to a part or material change; a template's are kept by its factory.
    bool mFinishedLoadAsset;
    int mTotalThreadTextureCount, mCompleteThreadTextureCount;

    public bool IsDestroyed { get; private set; }
    /// <summary>A part or material change has begun, so the object no longer matches its template and must not be pooled.</summary>
    public bool HasOwnLook { get; private set; }

    /// <summary>Looked up each time: the factory may be made after the key is set, and dropped while the model shows a dummy.</summary>
    protected TemplateFactory? Factory => TemplateFactoryManager.GetInstance().GetTemplateFactory(mTemplateKey);
    protected static ModelResourceManager Cache => ModelResourceManager.instance;

    /// <summary>Shows the dummy if that is wanted; otherwise loads the look as the builder of its template.</summary>
    public void CreateWithConfig(VisualPropertyInfo vpi)
    {
        if (IsDestroyed || TryUseDummyRes(vpi)) return;
        BeginLoad();
        Factory?.BeginLoad(this);
        if (!LoadLook(vpi)) FailLoad();
    }

    /// <summary>Starts the loads. False for a description that does not suit the strategy.</summary>
    protected abstract bool LoadLook(VisualPropertyInfo vpi);

    /// <summary>A strategy that cannot change parts never completes the change, not even with a later material swap.</summary>
    public virtual void ChangeElement(VisualPropertyInfo vpi) => LoadPartCompleteEvent = null;
    public virtual bool ChangeMaterial(string materialAsset) => false;

    /// <summary>Puts the loaded parts onto the root. Null when that fails.</summary>
    public virtual GameObject? CombineGameObject(GameObject? root, bool changeElement) => root;

    /// <summary>Makes sure that a split clip is loaded. False without a template.</summary>
    public virtual bool TryLoadAnimAssetBeforePlay(string animName) => Factory?.TryLoadAnimAssetBeforePlay(animName) ?? false;
    public virtual bool GetAllAnimationLoadCompleted() => Factory?.GetAllAnimationLoadCompleted() ?? true;

    public void SetTemplateKey(string templateKey) => mTemplateKey = templateKey;
    public void SetSceneKey(int key) => mSceneKey = key;
    public void RegisterLoadCompleteEvent(LoadCompleteHandle? handler) => LoadCompleteEvent = handler;
    public void RegisterPartCompleteEvent(LoadPartCompleteHandle? handler) => LoadPartCompleteEvent = handler;
    /// <summary>Called instead of the completion when the files of a part change are missing or damaged. The old look stays.</summary>
    public void RegisterPartFailedEvent(Action? handler) => partFailed = handler;

    public GameObject? GetObject() => mGameObject.OrNull();
    public GameObject? GetTemplateGameObject() => mTemplateGameObject.OrNull();
    /// <summary>Forgets the object, which then outlives the spawn.</summary>
    public void ResetObject() => mGameObject = null;

    /// <summary>Returns the object for the model: the dummy, a copy of the template, or the spawn's own root after a part change.</summary>
    public GameObject? Generate(bool notFromTemplate)
    {
        if (mIsUseDummyRes) return GenerateDummy();
        showsDummy = false;
        return mGameObject = notFromTemplate ? CombineGameObject(mTemplateGameObject, changeElement: true) : GetObjectFromTemplateFactory();
    }

    GameObject? GetObjectFromTemplateFactory()
    {
        if (Factory is not { } factory) return CombineGameObject(mTemplateGameObject, changeElement: false);
        if (factory.IsReady()) factory.Combine();
        else if (!factory.IsCreated())
            JLog.LogWarningOrError("TemplateFactory status invalid, status = {0}, templateKey = {1}", factory.GetFactoryStatus(), mTemplateKey);
        var generated = TemplateFactoryManager.GetInstance().GetInstaceFromPool(mTemplateKey) ?? factory.Produce();
        generated.Name = $"{mTemplateKey}_{mSceneKey}";
        return generated;
    }

    public GameObject? GetCurrentGameObjectCopy()
    {
        if (GetObject()?.Clone() is not { } copy) return null;
        copy.Transform.Rotation = Quaternion.Identity;
        return copy;
    }

    /// <param name="isRealRaw">Copies the template, so the copy has none of the changes made to the model.</param>
    public GameObject? GetRawGameObjectCopy(out bool isRealRaw)
    {
        isRealRaw = false;
        if (mGameObject == null) return null;
        if (HasOwnLook) return GetCurrentGameObjectCopy();
        var copy = Factory?.Produce();
        isRealRaw = copy is not null;
        return copy;
    }

    public virtual void Destroy()
    {
        IsDestroyed = true;
        CancelLoad();
        LoadCompleteEvent = null;
        LoadPartCompleteEvent = null;
        partFailed = null;
        Factory?.SubRefCount(mId);
        foreach (var key in mDependResKeyList) Cache.SubResRefCount(key);
        mDependResKeyList.Clear();
        EngineObject.Destroy(mGameObject);
        mGameObject = null;
    }

    /// <summary>Called when the template is ready; a model that was showing the dummy gets its real object.</summary>
    public void AnnounceTemplate()
    {
        SetUsingDummy(false);
        CallLoadCompleteEvent();
    }

    /// <summary>A real object is announced once; after a dummy the subscriber stays for the real one.</summary>
    public void CallLoadCompleteEvent()
    {
        bool isReal = !mIsUseDummyRes;
        try
        {
            LoadCompleteEvent?.Invoke();
            if (isReal) LoadCompleteEvent = null;
        }
        catch (Exception e)
        {
            JLog.LogWarningOrError("{0}", e);
        }
    }

    public bool IsChangingElement() => HasOwnLook;
    public bool AsyncTextureComplete() => mCompleteThreadTextureCount >= mTotalThreadTextureCount;
    public bool AllDependAssetAreReady() => mFinishedLoadAsset && AsyncTextureComplete();

    public void AddCompleteThreadTextureCount(string keyName)
    {
        if (HasOwnLook) mCompleteThreadTextureCount++;
        else Factory?.AddCompleteThreadTextureCount(keyName);
    }

    /// <summary>Completes a part or material change once its assets and all its textures are there.</summary>
    public void CallLoadPartCompleteEvent()
    {
        if (!AllDependAssetAreReady() || IsDestroyed) return;
        mFinishedLoadAsset = false;
        if (!CommitChange())
        {
            FailLoad();
            return;
        }
        // Clear it first: the handler's script may start the next change.
        var completed = LoadPartCompleteEvent;
        LoadPartCompleteEvent = null;
        try
        {
            completed?.Invoke();
        }
        catch (Exception e)
        {
            JLog.LogWarning("{0}", e);
        }
    }

    /// <summary>From here on the loads and references are the spawn's own.</summary>
    protected void BeginChange()
    {
        HasOwnLook = true;
        BeginLoad();
    }

    /// <summary>Called when a change's assets have loaded. False when they cannot be used.</summary>
    protected virtual bool CommitChange() => true;

    protected void AllAssetsLoadComplete()
    {
        SetFinishedLoadAsset(true);
        if (HasOwnLook) CallLoadPartCompleteEvent();
        else SetTemplateFactoryReady();
    }

    void SetFinishedLoadAsset(bool finished)
    {
        if (HasOwnLook) mFinishedLoadAsset = finished;
        else Factory?.SetFinishedLoadAsset(finished);
    }

    void SetTemplateFactoryReady()
    {
        if (Factory is { } factory) factory.TrySetFactoryReady();
        else AnnounceTemplate();
    }

    /// <summary>Makes the object the root that is being assembled. True when the factory has taken it as its template.</summary>
    protected bool SetTemplateGameObject(GameObject go)
    {
        mTemplateGameObject = go;
        return !HasOwnLook && Factory?.SetTemplateGameObject(go) == true;
    }

    /// <summary>Keeps a cached asset alive for the template, or for the spawn's own look.</summary>
    protected void AddDependResKey(ModelResourceManager.ResCacheType type, string resName)
    {
        if (IsDestroyed || resName.Length == 0) return;
        var key = new ModelResourceManager.ResKey(type, resName);
        if (!HasOwnLook && Factory is { } factory) factory.AddDependResKey(key);
        else if (!mDependResKeyList.Contains(key) && Cache.AddResRefCount(key)) mDependResKeyList.Add(key);
    }

    /// <summary>Equal materials can be drawn in one call.</summary>
    public static bool IsMaterialEqual(Material? lhs, Material? rhs) => lhs == rhs
        || lhs != null && rhs != null && lhs.Name == rhs.Name && lhs.Shader.Name == rhs.Shader.Name && lhs.MainTexture == rhs.MainTexture;
}
