using Client.Core;
using Client.Instances;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Owns the template factories and the pool of idle model objects. Its step follows the main component's update, so a
/// model of a loaded look has its object in the frame in which the scripts' update asked for it.
/// </summary>
sealed partial class TemplateFactoryManager : ScriptBehaviour
{
    const int MaxPooledInstances = 60;

    /// <summary>After this time, no further look is combined in a frame: the rest of a crowd in new clothes follows in the next ones.</summary>
    static readonly TimeSpan CombineTime = TimeSpan.FromMilliseconds(4);

    static TemplateFactoryManager? _instance;

    /// <summary>Ordered, so that the step can walk it by index while scripts add factories.</summary>
    readonly OrderedDictionary<string, TemplateFactory> mTemplateFactoryMap = [];
    /// <summary>Looks from before an update, which models still wear.</summary>
    readonly List<TemplateFactory> outdated = [];
    readonly GameObjectPool mModelInstacePool = new(ReleaseModelInstance, MaxPooledInstances);
    bool mIsUpdating;
    /// <summary>A script has asked from inside the step to release all unused factories.</summary>
    bool releaseAllDue;

    public static TemplateFactoryManager GetInstance() => _instance.OrNull()
        ?? (_instance = new GameObject("TemplateFactoryManager") { KeptAcrossScenes = true }.Add<TemplateFactoryManager>());

    public IReadOnlyDictionary<string, TemplateFactory> GetAllTemplateFactory() => mTemplateFactoryMap;
    public GameObjectPool GetModelInstancePool() => mModelInstacePool;
    public float GetFactoryMaxCacheTime() => CommonConst.TemplateFactoryCacheTime;

    public TemplateFactory? GetTemplateFactory(string name) => mTemplateFactoryMap.GetValueOrDefault(name);
    public GameObject? GetTemplateGameObject(string name) => GetTemplateFactory(name)?.GetTemplateGameObject();

    /// <summary>The factory of that key, created when it is missing.</summary>
    public TemplateFactory CreateTemplateFactory(string name)
    {
        if (!mTemplateFactoryMap.TryGetValue(name, out var factory)) mTemplateFactoryMap.Add(name, factory = new(name));
        return factory;
    }

    /// <summary>The factory of an object that is loaded within the call and then kept. Null when its bundle has no object.</summary>
    /// <param name="prepare">Called once with the loaded object.</param>
    public TemplateFactory? KeepLoaded(string path, Action<GameObject>? prepare = null)
    {
        if (GetTemplateFactory(path) is { } known && known.IsCreated() && !known.IsInvalidStatus()) return known.Keep();
        if (SyncResLoader.LoadGameObjectFromBundle(path)?.Clone() is not { } loaded) return null;
        prepare?.Invoke(loaded);
        return CreateTemplateFactory(path).Keep(loaded);
    }

    /// <summary>Takes back an object that a model no longer uses. One whose look has been updated meanwhile is destroyed.</summary>
    public void AddInstaceToPool(TemplateFactory factory, GameObject go)
    {
        string key = factory.GetTemplateKey();
        if (GetTemplateFactory(key) == factory && mModelInstacePool.AddCache(key, go)) ModelHierarchyManager.Instance.AddToInstancePoolRoot(go);
        else Destroy(go);
    }

    /// <summary>An idle object, active and without a parent.</summary>
    public GameObject? GetInstaceFromPool(string templateKey)
    {
        if (mModelInstacePool.TryHitCache(templateKey) is not { } idle) return null;
        idle.Transform.SetParent(null);
        idle.Active = true;
        return idle;
    }

    static void ReleaseModelInstance(GameObject go) => Destroy(go);

    public void PoolUpdate() => mModelInstacePool.Update();
    public void ClearInstancePoolByKey(string key) => mModelInstacePool.ClearCacheByKey(key);
    public void AddAnimClipToAllPoolGameobject(string key, AnimationClip clip) => mModelInstacePool.AddAnimClipToAllPoolGameobject(key, clip);

    public void SubCacheTimeAfterChangeScene()
    {
        foreach (var factory in mTemplateFactoryMap.Values) factory.SubCacheTimeAfterChangeScene();
        DropExpired();
    }

    public void ImmediateReleaseAllUnUsedFactory()
    {
        releaseAllDue = true;
        DropExpired();
    }

    /// <summary>At a scene change, when nearly all models should be gone.</summary>
    public void PrintWarningInfo()
    {
        bool any = false;
        foreach (var (key, factory) in mTemplateFactoryMap)
        {
            if (factory.GetRefCount() < CommonConst.TemplateFactoryWarningCount) continue;
            JLog.LogWarningOrError("TemplateFacotry reference count is too big, may be have object leak, check it!! refCount = {0}, templateKey = {1}",
                factory.GetRefCount(), key);
            any = true;
        }
        if (any) JLog.LogWarningOrError("Currently have {0} ModelData Instance in use.", ModelRegistry.Count);
    }

    /// <summary>
    /// The game's files have been updated. Looks that are requested from now on are loaded anew; those that models wear end with the last of
    /// these.
    /// </summary>
    public void ForgetLooks()
    {
        ModelResourceManager.instance.ForgetAssets();
        foreach (var (key, factory) in mTemplateFactoryMap.ToArray())
        {
            if (!factory.IsCreated())
            {
                factory.Restart();
                continue;
            }
            mTemplateFactoryMap.Remove(key);
            ClearInstancePoolByKey(key);
            if (factory.GetRefCount() > 0) outdated.Add(factory);
            else factory.Destroy();
        }
    }

    /// <summary>Hot: allocates nothing while no model waits.</summary>
    protected override void OnUpdate()
    {
        mIsUpdating = true;
        try
        {
            var timeLeft = CombineTime;
            for (int i = 0, count = mTemplateFactoryMap.Count; i < count; i++) mTemplateFactoryMap.GetAt(i).Value.UpdateWaitingList(ref timeLeft);
            // Models may have waited for their copies when the update came.
            for (int i = 0; i < outdated.Count; i++) outdated[i].UpdateWaitingList(ref timeLeft);
        }
        finally
        {
            mIsUpdating = false;
        }
        DropExpired();
    }

    /// <summary>Nothing is dropped before the end of the step, in which scripts may use any factory again.</summary>
    void DropExpired()
    {
        if (mIsUpdating) return;
        for (int i = mTemplateFactoryMap.Count - 1; i >= 0; i--)
        {
            var (key, factory) = mTemplateFactoryMap.GetAt(i);
            if (!(releaseAllDue ? factory.HasExpired(0) : factory.CheckNeedDestroy())) continue;
            mTemplateFactoryMap.RemoveAt(i);
            ClearInstancePoolByKey(key);
            factory.Destroy();
        }
        releaseAllDue = false;
        for (int i = outdated.Count - 1; i >= 0; i--)
        {
            if (outdated[i].GetRefCount() > 0) continue;
            outdated[i].Destroy();
            outdated.RemoveAt(i);
        }
    }
}
