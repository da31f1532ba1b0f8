using Client.Core;
using Client.Res;
using EbonEngine;
using static Client.Actor.ModelResourceManager.ResCacheType;

namespace Client.Actor;

/// <summary>
/// The base of the strategies for animated models: it loads parts, a skeleton and an animation bundle in one batch, each
/// from the cache where possible. Unless the model is rapid, it reads one mesh or material per frame.
/// </summary>
abstract partial class SkinObjectSpawn(int id, int sceneKey, EntityType eType, bool rapidCreate) : ObjectSpawn(id, sceneKey, eType, rapidCreate)
{
    protected enum AssetType { BoneAsset, MeshAsset, TextureAsset, AnimationAsset }

    /// <summary>A bundle of the batch, and what it was asked for. The type of a material is <see cref="AssetType.TextureAsset"/>.</summary>
    protected readonly record struct LoaderRecord(WWWLoader Loader, AssetType Type, string AssetName, string PartName);

    /// <summary>A batch with its records, in the order in which they are handled: the skeleton before its animation.</summary>
    protected sealed record SkinBatch(BundleRequest Bundles)
    {
        public readonly List<LoaderRecord> Records = [];
    }

    /// <summary>The parts that are being loaded, or wait to be combined, by lower-case name.</summary>
    protected readonly OrderedDictionary<string, PartElement> mCurrentConfiguration = [];
    protected string mBoneName = "", mAnimName = "";

    public override void CancelLoad()
    {
        base.CancelLoad();
        mCurrentConfiguration.Clear();
    }

    /// <summary>Installs the skeleton from its bundle with <see cref="LoadBone"/>.</summary>
    protected abstract void LoadBoneAsset(WWWLoader loader, string boneName);

    /// <summary>Installs a cached skeleton. False when its bundle has to be loaded.</summary>
    protected virtual bool TryLoadCachedBone() => false;

    protected override void LoadLook(VisualPropertyInfo vpi)
    {
        var batch = new SkinBatch(CreateBatch(GetType().Name, mRapidCreate));
        mBoneName = vpi.boneName;
        for (int i = 0; i < vpi.partCount; i++) LoadElement(vpi.partName[i], vpi.meshName[i], vpi.materialName[i], batch);
        LoadBoneElement(vpi.boneName, vpi.animName, vpi.getPreloadAnims(), batch);
        StartLoad(batch, sliced: !mRapidCreate);
    }

    void LoadElement(string partName, string meshName, string materialName, SkinBatch batch)
    {
        if (meshName.Length == 0 || materialName.Length == 0)
        {
            JLog.LogWarningOrError("SkinObjectSpawn Create element failed, mesh or material name is null. "
                + "meshName={0}, materialName={1}, part={2}, boneName={3}",
                meshName, materialName, partName, mBoneName);
            return;
        }
        CreateElementAsset(partName, meshName, materialName, batch);
    }

    /// <summary>Adds a part with the assets that are named.</summary>
    protected void CreateElementAsset(string partName, string meshName, string materialName, SkinBatch batch)
    {
        mCurrentConfiguration.TryAdd(partName, default);
        if (meshName.Length > 0)
        {
            if (Cache.TryGetCacheMesh(meshName) is { } holder) LoadMesh(partName, holder, meshName);
            else Request(batch, AssetType.MeshAsset, meshName, partName);
        }
        if (materialName.Length == 0) return;
        if (TryGetCacheMaterial(materialName) is { } material) LoadMaterial(partName, material);
        else Request(batch, AssetType.TextureAsset, materialName, partName);
    }

    /// <summary>Asks for the skeleton and its animation bundle.</summary>
    protected void LoadBoneElement(string boneName, string animName, IEnumerable<string> preloads, SkinBatch batch)
    {
        mBoneName = boneName;
        mAnimName = animName;
        mPreLoadAnims = [.. preloads];
        if (boneName.Length == 0)
            JLog.LogWarningOrError(GetType().Name
                + " LoadBoneElement, boneName is null. sceneKey={0}, animName={1}, type= {2}", mSceneKey, animName, mEntityType);
        if (animName.Length == 0)
            JLog.LogWarningOrError(GetType().Name
                + " LoadBoneElement, animName is null. sceneKey={0}, boneName={1}, type= {2}", mSceneKey, boneName, mEntityType);

        // A cached animation comes before the skeleton, which takes it. One that has to be loaded comes after, since it needs the skeleton.
        bool animIsCached = Cache.TryGetCacheAnim(animName) is not null;
        if (animIsCached) Assets.SetDependAnimation(CachedAnimation);
        if (!TryLoadCachedBone()) Request(batch, AssetType.BoneAsset, boneName);
        if (!animIsCached) Request(batch, AssetType.AnimationAsset, animName);
    }

    /// <summary>The model keeps its skeleton, with the animation bundle.</summary>
    protected void KeepBoneElement()
    {
        mPreLoadAnims = [];
        Assets.SetDependAnimation(WornAnimation);
    }

    /// <summary>Makes the skeleton the root that the parts go onto, and animates it if its animation is cached.</summary>
    protected void LoadBone(GameObject go)
    {
        if (!SetTemplateGameObject(go)) go.Name = $"{Path.GetFileNameWithoutExtension(mBoneName)}_{mSceneKey}";
        if (Assets.Animation is { } animation) AddAnimClip(animation);
    }

    protected void StartLoad(SkinBatch batch, bool sliced) =>
        Load(batch.Bundles, HandleLoadingComplete(batch, sliced), sliced, done: CreateBreakUpAnimAsset);

    void Request(SkinBatch batch, AssetType type, string assetName, string partName = "") =>
        batch.Records.Add(new(batch.Bundles.Add(Locations.Bundle(assetName)), type, assetName, partName));

    IEnumerable<Wait?> HandleLoadingComplete(SkinBatch batch, bool sliced)
    {
        foreach (var (loader, type, assetName, partName) in batch.Records)
        {
            switch (type)
            {
                case AssetType.BoneAsset:
                    LoadBoneAsset(loader, assetName);
                    break;
                case AssetType.MeshAsset:
                    LoadMesh(partName, LoadMeshAsset(loader, assetName), assetName);
                    yield return null;
                    break;
                case AssetType.TextureAsset:
                    LoadMaterial(partName, LoadMaterialAsset(loader, assetName));
                    yield return null;
                    break;
                case AssetType.AnimationAsset:
                    if (TryLoadBreakUpAnimInfo(loader)) break;
                    foreach (var wait in LoadAnimAsset(loader, inBackground: sliced && CommonConst.OpenAsyncLoadAnimation)) yield return wait;
                    break;
            }
        }
    }

    void LoadMesh(string partName, MeshHolder? holder, string meshName)
    {
        if (!mCurrentConfiguration.TryGetValue(partName, out var part)) return;
        mCurrentConfiguration[partName] = part with { meshHolder = holder };
        if (holder is not null) Assets.AddDependResKey(ObjectType, meshName);
    }

    void LoadMaterial(string partName, Material? material)
    {
        if (mCurrentConfiguration.TryGetValue(partName, out var part)) mCurrentConfiguration[partName] = part with { material = material };
    }
}
