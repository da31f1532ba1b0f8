using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>An animated model of one part, such as a monster. Its mesh asset is used as it is, and its material can be swapped.</summary>
sealed class SingleSkinObjectSpawn(int id, int sceneKey, EntityType eType, bool rapidCreate) : SkinObjectSpawn(id, sceneKey, eType, rapidCreate)
{
    /// <summary>The material of a swap, until its textures are there.</summary>
    Material? nextMaterial;
    /// <summary>The materials asked for since the last one that the model wears, the newest last.</summary>
    readonly List<string> wanted = [];
    /// <summary>The last material asked for, until the model wears it or it turns out to be missing.</summary>
    string newest = "";

    public string Awaited => newest;

    protected override AssetPRI Priority => IsChangingElement ? AssetPRI.DownloadPRI_Common : base.Priority;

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
            var part = mCurrentConfiguration.Values.FirstOrDefault();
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

    /// <summary>
    /// The old material stays until the new one has all its textures. If two swaps overlap, the later one wins, unless its files are missing.
    /// One that could not be downloaded comes later, unless there is another swap before.
    /// </summary>
    public override bool ChangeMaterial(string materialAsset)
    {
        newest = materialAsset;
        wanted.Add(materialAsset);
        LoadMaterial(materialAsset);
        return true;
    }

    /// <summary>Ends the swaps that are still to come.</summary>
    public void CancelSwaps()
    {
        if (wanted.Count > 0) CancelLoad();
        wanted.Clear();
        newest = "";
    }

    void LoadMaterial(string materialAsset)
    {
        BeginChange(completed: () =>
        {
            if (materialAsset == newest) newest = "";
            wanted.Clear();
        }, failed: notDownloaded =>
        {
            // Missing or damaged: the material that was asked for before it is the newest again.
            if (notDownloaded is null && materialAsset == newest) newest = wanted.Count > 1 ? wanted[^2] : "";
            bool comesLater = notDownloaded is not null && materialAsset == newest;
            if (comesLater)
                ResService.Instance.FailedDownloads.RequestLater(this, notDownloaded, () => ChangeMaterial(materialAsset),
                    () => materialAsset == newest && !mAlreadyDestroyed);
            LoadPrevious();
        });
        string path = GetResPath(materialAsset);
        var batch = CreateBatch("SingleSkinObject ChangeMaterial", immediate: false);
        nextMaterial = TryGetCacheMaterial(path);
        var loader = nextMaterial is null ? batch.Add(Locations.Bundle(path)) : null;
        Load(batch, ChangeMaterialLoadingComplete(), sliced: false, Assets.SetFinishedLoadAsset);

        IEnumerable<Wait?> ChangeMaterialLoadingComplete()
        {
            if (loader is not null) nextMaterial = LoadMaterialAsset(loader, path);
            yield break;
        }
    }

    void LoadPrevious()
    {
        wanted.RemoveAt(wanted.Count - 1);
        if (wanted.Count > 0) LoadMaterial(wanted[^1]);
    }

    protected override bool CommitChange()
    {
        if (nextMaterial == null) return false;
        ModelRegistry.Wear(mId, nextMaterial);
        return true;
    }
}
