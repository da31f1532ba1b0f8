using Client.Core;
using Client.Instances;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// The template of one look, from which all its models are copied. One spawn, the builder, loads and assembles it; every
/// model of the look waits here until it is ready.
/// </summary>
sealed partial class TemplateFactory(string templateKey)
{
    public enum FactoryStatus
    {
        EMPTY,
        LOADING,
        /// <summary>All assets are there, and the parts have not been combined yet.</summary>
        READY,
        Created,
    }

    readonly HashSet<int> mRefEntityIdList = [];
    GameObject? mGameObject;
    FactoryStatus mStatus;
    float mLastUseTime = Time.RealNow;
    bool mNeedReBind;

    /// <summary>What the template is made of. Each load begins with a new set.</summary>
    public LookAssets Assets { get; private set; } = new();
    /// <summary>Kept without models.</summary>
    public bool IsPermanent { get; private set; }

    public string GetTemplateKey() => templateKey;
    public GameObject? GetTemplateGameObject() => mGameObject.OrNull();
    public float GetLastUseTime() => mLastUseTime;

    public FactoryStatus GetFactoryStatus() => mStatus == FactoryStatus.LOADING && Assets.AllDependAssetAreReady ? FactoryStatus.READY : mStatus;
    public bool IsEmpty() => mStatus == FactoryStatus.EMPTY;
    public bool IsReady() => GetFactoryStatus() == FactoryStatus.READY;
    public bool IsCreated() => mStatus == FactoryStatus.Created;
    public bool IsReadyOrCreated() => IsReady() || IsCreated();
    public bool IsInvalidStatus() => IsReadyOrCreated() && mGameObject == null;

    public int GetRefCount() => mRefEntityIdList.Count;
    public void AddRefCount(int id) => mRefEntityIdList.Add(id);

    public void SubRefCount(int id)
    {
        if (!mRefEntityIdList.Remove(id)) return;
        mWaitingEntityIdList.Remove(id);
        if (mRefEntityIdList.Count == 0) mLastUseTime = Time.RealNow;
    }

    public bool CheckNeedDestroy() => HasExpired(CommonConst.TemplateFactoryCacheTime);
    public bool HasExpired(float cacheTime) => GetRefCount() == 0 && !IsPermanent && IsReadyOrCreated() && Time.RealNow - mLastUseTime >= cacheTime;

    public void SubCacheTimeAfterChangeScene()
    {
        if (GetRefCount() == 0) mLastUseTime -= CommonConst.FactorySubTimeAfterChangeScene;
    }

    /// <summary>Names and parks the object. False when models use another template already; the caller then keeps it.</summary>
    public bool SetTemplateGameObject(GameObject go)
    {
        if (GetRefCount() > 0 && mGameObject != null)
        {
            JLog.LogWarningOrError("Try to set an already exit template to an another!! templateKey = {0}", templateKey);
            return false;
        }
        DestoyTemplateGameObject();
        mGameObject = go;
        go.Name = templateKey;
        ModelHierarchyManager.Instance.AddToObjectTemplateRoot(go);
        return true;
    }

    /// <summary>Keeps the template also without models.</summary>
    /// <param name="finished">Becomes the template. Models that wait for the same bundle get copies of it too.</param>
    public TemplateFactory Keep(GameObject? finished = null)
    {
        IsPermanent = true;
        if (finished is null) return this;
        ResetStatus();
        SetTemplateGameObject(finished);
        mStatus = FactoryStatus.Created;
        return this;
    }

    /// <summary>An active copy of the template, still at the template's parking place.</summary>
    public GameObject Produce()
    {
        if (mGameObject == null)
        {
            JLog.LogWarningOrError("Template game object is still null when try to produce game object from template!!!");
            return new GameObject();
        }
        var copy = mGameObject.Clone();
        copy.Active = true;
        return copy;
    }

    public void DestoyTemplateGameObject()
    {
        MeshCombiner.DestroyCombinedMesh(mGameObject, MultiSkinObjectSpawn.NewMeshName);
        EngineObject.Destroy(mGameObject);
        mGameObject = null;
    }

    public void Destroy()
    {
        DestoyTemplateGameObject();
        // Before the assets are released: the entry may then go back to its pool and become another asset's.
        Assets.Animation?.RemoveReferenceFac(this);
        Assets.ClearDependResKey();
    }

    /// <summary>The live models need no update: as copies of the template they share its controller.</summary>
    public bool AddAnimClipToAllGameObject(AnimationClip clip)
    {
        if (mGameObject == null)
        {
            JLog.LogError("AddAnimClipToAllGameObject failed, this.mGameObject is null, mTemplateKey = {0}", templateKey);
            return false;
        }
        mNeedReBind |= SplitClips.Bind(mGameObject, clip);
        TemplateFactoryManager.GetInstance().AddAnimClipToAllPoolGameobject(templateKey, clip);
        return true;
    }

    /// <summary>True once after a split clip has been added.</summary>
    public bool CheckNeedRebind()
    {
        bool needed = mNeedReBind;
        mNeedReBind = false;
        return needed;
    }
}
