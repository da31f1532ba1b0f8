using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>An animated model of one part, such as a monster. Its mesh asset is used as it is, and its material can be swapped.</summary>
sealed class SingleSkinObjectSpawn(int id, int sceneKey, EntityType eType, bool useDummyRes, bool rapidCreate)
    : SkinObjectSpawn(id, sceneKey, eType, useDummyRes, rapidCreate)
{
    /// <summary>The material of a swap, until its textures are there.</summary>
    Material? nextMaterial;

    protected override AssetPRI Priority => HasOwnLook ? AssetPRI.DownloadPRI_Common : base.Priority;

    protected override bool LoadLook(VisualPropertyInfo vpi)
    {
        if (!vpi.CheckIsValidSingleSkin())
        {
            JLog.LogWarningOrError("Create SingleSkinObjectSpawn failed:invalid VisualPropertyInfo");
            return false;
        }
        var batch = new SkinBatch(CreateBatch("SingleSkinObjectSpawn", mRapidCreate));
        mBoneName = vpi.boneName;
        LoadElement(MainPartName, vpi.meshName[0], vpi.materialName[0], batch);
        LoadBoneElement(vpi.boneName, vpi.animName, vpi.getPreloadAnims(), batch);
        StartLoad(batch, sliced: !mRapidCreate);
        return true;
    }

    protected override void LoadBoneAsset(WWWLoader loader, string boneName)
    {
        var asset = loader.Load(Skeleton.AssetName) as GameObject;
        if (asset is null) JLog.LogWarningOrError("SingleSkinObjectSpawn's characterBase is null, boneName={0}", boneName);
        LoadBone(asset?.Clone() ?? new GameObject());
    }

    public override GameObject? CombineGameObject(GameObject? root, bool changeElement)
    {
        if (root == null) return null;
        try
        {
            var part = mCurrentConfiguration.GetValueOrDefault(MainPartName);
            var source = part.GetSkinnedMeshRenderer();
            var renderer = root.GetOrAdd<SkinnedMeshRenderer>();
            if (part.GetBoneNames() is { Length: > 0 } names) renderer.Bones = new Skeleton(root).Find(names);
            renderer.SharedMesh = source.SharedMesh;
            renderer.SharedMaterials = [part.material, .. source.SharedMaterials.Skip(1)];
            return root;
        }
        catch (InvalidDataException e)
        {
            JLog.LogWarningOrError("{0}", e.Message);
            return null;
        }
    }

    /// <summary>The old material stays until the new one has all its textures. If two swaps overlap, the later one wins.</summary>
    public override bool ChangeMaterial(string materialAsset)
    {
        if (IsUsingDummy() || !HasRealObject) return false;
        BeginChange();
        var batch = CreateBatch("SingleSkinObject ChangeMaterial", immediate: false);
        nextMaterial = TryGetCacheMaterial(materialAsset);
        var loader = nextMaterial is null ? batch.Add(GetResPath(materialAsset)) : null;
        Load(batch, ChangeMaterialLoadingComplete(), sliced: false, AllAssetsLoadComplete);
        return true;

        IEnumerable<Wait?> ChangeMaterialLoadingComplete()
        {
            if (loader is not null) nextMaterial = LoadMaterialAsset(loader, materialAsset);
            yield break;
        }
    }

    protected override bool CommitChange()
    {
        if (nextMaterial == null || GetObject()?.Get<SkinnedMeshRenderer>() is null) return false;
        ModelRegistry.Wear(mId, nextMaterial);
        return true;
    }
}
