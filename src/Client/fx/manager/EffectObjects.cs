using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Fx;

/// <summary>
/// The effect objects that are not in use: the pool, the main role's ready clones and the destroy queue. Whatever is stored here is
/// inactive and reset to its initial state.
/// </summary>
sealed class EffectObjects
{
    const int MaxPooled = 80;
    /// <summary>From this many on, more than one waiting object is destroyed per frame.</summary>
    const int LongQueue = 32;
    static readonly Vector3 farAway = new(-1000);

    readonly GameObjectPool mFxObjectPool;
    /// <summary>An entry holds null while its object is in use.</summary>
    readonly Dictionary<string, GameObject?> mMainRoleEffectGameObjects = new(30);
    readonly Queue<GameObject> mObjectToDestroy = new(32);
    readonly Transform mFxPoolTransform = CreateRoot("FxInstancePool", farAway);
    readonly Transform mMainRoleEffecTransform = CreateRoot("PreInstanceMainRoleEffectRoot", farAway);

    public EffectObjects() => mFxObjectPool = new(PushGameObjectToDestroy, MaxPooled);

    /// <summary>The parent of playing effects.</summary>
    public Transform SceneRoot { get; } = CreateRoot("SceneFxInstaceRoot", Vector3.Zero);

    static Transform CreateRoot(string name, Vector3 position)
    {
        var root = new GameObject(name) { KeptAcrossScenes = true }.Transform;
        root.LocalPosition = position;
        return root;
    }

    public bool HasPool(string key) => mFxObjectPool.IsContainCacheInfo(key);
    public GameObject? GetGameObjectFromPool(string key) => mFxObjectPool.TryHitCache(key);
    /// <summary>A key with many live effects gives up its pooled objects more slowly.</summary>
    public void SetLiveCount(string key, int count) => mFxObjectPool.CalShrinkSpeed(key, count);
    public void Shrink() => mFxObjectPool.Update();

    public GameObject? GetMainRoleObjectFromPool(string key)
    {
        if (mMainRoleEffectGameObjects.GetValueOrDefault(key).OrNull() is not { } stored) return null;
        mMainRoleEffectGameObjects[key] = null;
        return stored;
    }

    /// <summary>An empty placeholder, for an effect that is not ready or that is not shown because there are too many particles.</summary>
    public GameObject RentFakeGameObject(string name) => mFxObjectPool.TryHitCache(name) ?? new GameObject(name, SceneRoot) { Active = false };

    /// <summary>Moves an object that is now in use into the scene.</summary>
    public void RecoverGameObject(GameObject effect, Vector3 pos)
    {
        effect.Transform.SetParent(SceneRoot, keepWorld: false);
        effect.Transform.Position = pos;
    }

    /// <summary>Takes back a used object: into the main role's empty slot for that key, else into the pool.</summary>
    public void AddGameObjectToPool(string key, GameObject effect)
    {
        if (effect.Get<EffectBody>()?.TryReset() != true)
        {
            PushGameObjectToDestroy(effect);
            return;
        }
        Hierarchy.SetLayer(effect, CommonConst.EffectLayer);
        if (mMainRoleEffectGameObjects.ContainsKey(key) && AddMainRoleGameObjectToPool(key, effect)) return;
        Park(effect, mFxPoolTransform);
        if (!mFxObjectPool.AddCache(key, effect)) PushGameObjectToDestroy(effect);
    }

    /// <summary>False when the key holds an object already.</summary>
    public bool AddMainRoleGameObjectToPool(string key, GameObject effect)
    {
        if (mMainRoleEffectGameObjects.GetValueOrDefault(key) != null) return false;
        mMainRoleEffectGameObjects[key] = effect;
        Park(effect, mMainRoleEffecTransform);
        return true;
    }

    static void Park(GameObject effect, Transform root)
    {
        effect.Transform.SetParent(root, keepWorld: false);
        effect.Transform.LocalPosition = Vector3.Zero;
    }

    /// <summary>The object is detached from its parent at once.</summary>
    public void PushGameObjectToDestroy(GameObject? effect)
    {
        if (effect == null) return;
        effect.Active = false;
        Park(effect, mFxPoolTransform);
        mObjectToDestroy.Enqueue(effect);
    }

    /// <summary>Call once per frame: destroys one object, and more only while many wait.</summary>
    public void DestroySome() => DestroyOldest(1 + mObjectToDestroy.Count / LongQueue);

    public void DestroyQueued() => DestroyOldest(mObjectToDestroy.Count);

    void DestroyOldest(int count)
    {
        while (count-- > 0 && mObjectToDestroy.TryDequeue(out var oldest)) EngineObject.Destroy(oldest);
    }

    public void ClearPool() => mFxObjectPool.ClearAllCache();

    public void ClearMainRoleObjects()
    {
        DestroyMainRoleObjects();
        mMainRoleEffectGameObjects.Clear();
    }

    /// <summary>Their places stay, for the next objects.</summary>
    public void DestroyMainRoleObjects()
    {
        foreach (var stored in mMainRoleEffectGameObjects.Values) EngineObject.DestroyNow(stored);
    }
}
