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
sealed class MultiSkinObjectSpawn(int id, int sceneKey, EntityType eType, bool useDummyRes, bool rapidCreate)
    : SkinObjectSpawn(id, sceneKey, eType, useDummyRes, rapidCreate)
{
    // A combined mesh belongs to its template or its model, and the suffix of its name says to which.
    public const string NewMeshName = "_newMesh", ChangeElemetMeshName = "_changeElement";

    sealed record Look(OrderedDictionary<string, PartElement> Parts, string BoneName, string AnimName);

    /// <summary>What the model still shows while a change is in progress.</summary>
    Look? before;

    /// <summary>This spawn knows the model's parts: it has built the template or completed a change.</summary>
    bool mHaveCreatedRes => mCurrentConfiguration.Count > 0;

    /// <summary>After a change of the skeleton the model's animation bundle may no longer be the template's.</summary>
    ModelResourceManager.ResValue? OwnAnimation => HasOwnLook ? Cache.GetResCache(AnimationType, before?.AnimName ?? mAnimName) : null;

    public override bool TryLoadAnimAssetBeforePlay(string animName) =>
        OwnAnimation?.TryLoadAnimAssetBeforePlay(animName) ?? base.TryLoadAnimAssetBeforePlay(animName);

    public override bool GetAllAnimationLoadCompleted() => OwnAnimation?.GetAnimationLoadCompleted() ?? base.GetAllAnimationLoadCompleted();

    protected override bool LoadLook(VisualPropertyInfo vpi)
    {
        if (!vpi.CheckIsValidMultiSkin())
        {
            JLog.LogWarningOrError("Create MultiSkinObjectSpawn failed :invalid VisualPropertyInfo");
            return false;
        }
        var batch = new SkinBatch(CreateBatch("MultiSkinObjectSpawn", mRapidCreate));
        mBoneName = vpi.boneName;
        // If two parts have the same name, the later one wins.
        for (int i = 0; i < vpi.partCount; i++)
            if (!vpi.partName.Skip(i + 1).Contains(vpi.partName[i])) LoadElement(vpi.partName[i], vpi.meshName[i], vpi.materialName[i], batch);
        LoadBoneElement(vpi.boneName, vpi.animName, vpi.getPreloadAnims(), batch);
        StartLoad(batch, sliced: !mRapidCreate);
        return true;
    }

    protected override bool TryLoadCachedBone()
    {
        if (Cache.TryGetCacheBone(mBoneName) is not { } bone) return false;
        AddDependResKey(GameObjectType, mBoneName);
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
        if (HasOwnLook) ModelHierarchyManager.Instance.AddToObjectTemplateRoot(bone);
    }

    public override void ChangeElement(VisualPropertyInfo vpi)
    {
        BeginChange();
        before = new(new(mCurrentConfiguration), mBoneName, mAnimName);
        mTemplateGameObject = null;
        mUseAbsolutePath = vpi.getUseAbsolutePath();
        if (!mHaveCreatedRes && ModelRegistry.DescriptionOf(mId) is { } worn) vpi = vpi.CompletedFrom(worn);

        var batch = new SkinBatch(CreateBatch("ChangeElementSpawn", immediate: false));
        if (vpi.boneName.Length > 0) LoadBoneElement(vpi.boneName, vpi.animName.Length > 0 ? vpi.animName : mAnimName, vpi.getPreloadAnims(), batch);
        for (int i = 0; i < vpi.partCount; i++)
        {
            if (vpi.meshName[i].Length == 0 && vpi.materialName[i].Length == 0) mCurrentConfiguration.Remove(vpi.partName[i]);
            else CreateElementAsset(vpi.partName[i], vpi.meshName[i], vpi.materialName[i], batch);
        }
        StartLoad(batch, sliced: true);
    }

    /// <summary>The model then combines its object again, or takes the new skeleton as its object.</summary>
    protected override bool CommitChange()
    {
        var skeleton = GetTemplateGameObject();
        // A skeleton without a renderer would replace the character by nothing.
        bool canBeDressed = skeleton is null || skeleton.Get<SkinnedMeshRenderer>() is not null;
        if (!canBeDressed || GroupParts() is null) return false;
        before = null;
        if (skeleton is null) return true;
        skeleton.Active = true;
        mGameObject = skeleton;
        return true;
    }

    public override void CancelLoad()
    {
        base.CancelLoad();
        // The parts of a template that was not finished must not be mistaken for the model's.
        if (!HasOwnLook) mCurrentConfiguration.Clear();
        if (before is null) return;
        mCurrentConfiguration = before.Parts;
        mBoneName = before.BoneName;
        mAnimName = before.AnimName;
        before = null;
        EngineObject.Destroy(mTemplateGameObject);
        mTemplateGameObject = null;
    }

    public override GameObject? CombineGameObject(GameObject? root, bool changeElement)
    {
        if (root == null || GroupParts() is not { } combiner) return null;
        if (root.Get<SkinnedMeshRenderer>() is not { } renderer) return root;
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
