using Client.Core;
using Client.Instances;
using Client.Res;
using EbonEngine;
using static Client.Actor.ModelResourceManager.ResCacheType;

namespace Client.Actor;

/// <summary>
/// A character dressed from several parts on one skeleton, combined into one mesh. Its parts can be changed; a change
/// either takes effect as a whole or leaves the character as it was.
/// </summary>
sealed class MultiSkinObjectSpawn(int id, int sceneKey, EntityType eType, bool rapidCreate) : SkinObjectSpawn(id, sceneKey, eType, rapidCreate)
{
    // A combined mesh belongs to its template or its model, and the suffix of its name says to which.
    public const string NewMeshName = "_newMesh", ChangeElemetMeshName = "_changeElement";

    protected override bool TryLoadCachedBone()
    {
        if (Cache.TryGetCacheBone(mBoneName) is not { } bone) return false;
        Assets.AddDependResKey(GameObjectType, mBoneName);
        InstallBone(bone);
        return true;
    }

    protected override void LoadBoneAsset(WWWLoader loader, string boneName)
    {
        // The cache renames and parks what it is given, and other spawns may still read the bundle's own asset.
        if (Cache.GetResCache(GameObjectType, boneName)?.obj == null && loader.Load(Skeleton.AssetName) is GameObject asset)
            Cache.SetResCache(asset.Clone(), GameObjectType, boneName, mEntityType);
        if (TryLoadCachedBone()) return;
        JLog.LogWarningOrError("MultiSkinObjectSpawn's bone is null, boneName={0}", boneName);
        InstallBone(new GameObject());
    }

    /// <summary>The skeleton of a change waits out of sight, and safe from scene changes, until the change is complete.</summary>
    void InstallBone(GameObject bone)
    {
        LoadBone(bone);
        if (IsChangingElement) ModelHierarchyManager.Instance.AddToObjectTemplateRoot(bone);
    }

    /// <summary>Loads the changed look.</summary>
    /// <param name="newSkeleton">Also replaces the skeleton.</param>
    public void ChangeElement(VisualPropertyInfo look, bool newSkeleton, Action completed, Action<string?> failed)
    {
        BeginChange(completed, failed);
        mUseAbsolutePath = look.getUseAbsolutePath();
        var batch = new SkinBatch(CreateBatch("ChangeElementSpawn", immediate: false));
        if (newSkeleton) LoadBoneElement(look.boneName, look.animName, look.getPreloadAnims(), batch);
        else KeepBoneElement();
        // What the model wears already comes from the cache.
        for (int i = 0; i < look.partCount; i++) CreateElementAsset(look.partName[i], look.meshName[i], look.materialName[i], batch);
        StartLoad(batch, sliced: true);
    }

    /// <summary>The new skeleton of a change that is complete, without its parts. The caller owns it.</summary>
    public GameObject? TakeSkeleton()
    {
        var skeleton = mTemplateGameObject.OrNull();
        mTemplateGameObject = null;
        skeleton?.Active = true;
        return skeleton;
    }

    protected override bool CommitChange()
    {
        // A skeleton without a renderer would replace the character by nothing.
        bool canBeDressed = mTemplateGameObject == null || mTemplateGameObject.Get<SkinnedMeshRenderer>() is not null;
        return canBeDressed && GroupParts() is not null;
    }

    public override void CancelLoad()
    {
        if (IsChangingElement) EngineObject.Destroy(mTemplateGameObject);   // a template belongs to its factory
        mTemplateGameObject = null;
        base.CancelLoad();
    }

    public override GameObject? CombineGameObject(GameObject? root, bool changeElement)
    {
        if (root == null || GroupParts() is not { } combiner) return null;
        if (root.Get<SkinnedMeshRenderer>() is not { } renderer) return root;   // not a failure: the model is used without visible parts
        if (changeElement) MeshCombiner.DestroyCombinedMesh(root, ChangeElemetMeshName);
        try
        {
            combiner.ApplyTo(renderer, root.Name + (changeElement ? ChangeElemetMeshName : NewMeshName));
            return root;
        }
        catch (Exception e)
        {
            JLog.LogWarning("{0}", e);
            return null;
        }
    }

    MeshCombiner? GroupParts()
    {
        try
        {
            return new MeshCombiner(mCurrentConfiguration);
        }
        catch (InvalidDataException e)
        {
            JLog.LogWarning("{0}", e.Message);
            return null;
        }
    }
}
