using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

// The stand-in of a model whose assets are missing, or not wanted yet.
partial class ObjectSpawn
{
    public const string CircleShadowResPath = "model/prefab/circleshadow_prefab.ebon3d";

    static readonly Dictionary<EntityType, string?> mDefaultResPath = [];
    /// <summary>The first of two player dummies, which lends its material to the second.</summary>
    static string mPrePlayerDefaultRes = "";

    /// <summary>The generated object is a dummy.</summary>
    bool showsDummy;
    /// <summary>The dummy stands in for missing assets, and the model still waits for its template.</summary>
    bool fellBack;

    public static void SetDefaultDummyResPath(EntityType etype, string? path) => mDefaultResPath[etype] = path;

    public static string GetDefaultDummyResPath(EntityType etype) =>
        mDefaultResPath.GetValueOrDefault(etype) is { Length: > 0 } path ? path : CircleShadowResPath;

    public bool IsUsingDummy() => mIsUseDummyRes;

    public void SetUsingDummy(bool flag)
    {
        mIsUseDummyRes = flag;
        fellBack = false;
    }

    /// <summary>
    /// Clears the dummy flag when the template's assets are ready. While a dummy is displayed, the flag stays until the real object
    /// arrives.
    /// </summary>
    public void TrySetUseDummyRes()
    {
        if (!showsDummy && Factory?.AllDependAssetAreReady() == true) SetUsingDummy(false);
    }

    /// <summary>Called when the template is unavailable for now.</summary>
    public void FallBackToDummy()
    {
        if (mIsUseDummyRes) return;
        mIsUseDummyRes = true;
        fellBack = true;
        // The model destroys an earlier dummy when it takes the new one.
        mGameObject = null;
        LoadDummyAsset();
    }

    protected bool HasRealObject => mGameObject != null && !showsDummy;

    bool TryUseDummyRes(VisualPropertyInfo vpi)
    {
        mUseAbsolutePath = vpi.getUseAbsolutePath();
        if (!mIsUseDummyRes || fellBack) return false;
        LoadDummyAsset();
        return true;
    }

    void LoadDummyAsset()
    {
        if (mGameObject != null || IsDestroyed) return;
        mGameObject = CommonConst.ModelUseEmptyDummyGameObject ? new GameObject("EmptyDummyGameObject") : SyncLoadingDummyAsset();
        showsDummy = true;
        CallLoadCompleteEvent();
    }

    /// <summary>A copy of the entity type's dummy. Its template is loaded once and kept permanently.</summary>
    GameObject SyncLoadingDummyAsset()
    {
        string path = GetDefaultDummyResPath(mEntityType);
        var factories = TemplateFactoryManager.GetInstance();
        try
        {
            if (factories.GetTemplateGameObject(path) is not null) return factories.ProduceFromFactory(path)!;
            if (SyncResLoader.LoadGameObjectFromBundle(path)?.Clone() is { } dummy)
            {
                if (mEntityType == EntityType.OtherRole && !path.Contains("circleshadow")) SharePlayerDummyMaterial(dummy, path);
                var factory = factories.CreateTemplateFactory(path)!;
                // The same bundle may already be loading as a whole-object model.
                if (!factory.IsEmpty()) return dummy;
                factory.SetTemplateGameObject(dummy);
                factory.SetFactoryStatus(TemplateFactory.FactoryStatus.Created);
                factory.AddRefCount(0);
                return factory.Produce();
            }
        }
        catch (Exception e)
        {
            JLog.LogWarning("SyncDummyAssetLoading Exception: {0}", e);
        }
        return new GameObject("Empty_DummyObj");
    }

    static void SharePlayerDummyMaterial(GameObject dummy, string path)
    {
        if (mPrePlayerDefaultRes.Length == 0) mPrePlayerDefaultRes = path;
        if (mPrePlayerDefaultRes == path) return;
        var lender = TemplateFactoryManager.GetInstance().GetTemplateGameObject(mPrePlayerDefaultRes)?.Get<MeshRenderer>();
        mPrePlayerDefaultRes = "";
        if (lender is null || dummy.Get<MeshRenderer>() is not { } renderer || renderer.SharedMaterial == lender.SharedMaterial) return;
        EngineObject.DestroyNow(renderer.SharedMaterial);
        renderer.SharedMaterial = lender.SharedMaterial;
    }

    GameObject GenerateDummy()
    {
        if (GetObject() is not { } dummy) return new GameObject().Add<SkinnedMeshRenderer>().GameObject;
        dummy.Transform.EulerAngles = new Vector3(ModelRegistry.AdjustAngleFor2D, 0, 0);
        return dummy;
    }
}
