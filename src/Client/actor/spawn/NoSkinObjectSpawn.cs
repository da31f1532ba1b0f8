/*
 * Builds a template from a mesh holder, a material and an optional skeleton. LoadLook takes the
 * mesh and material from the cache where it can, puts the bundles of the rest into one batch, and
 * gives Load the Assemble steps to run once they are open. The mesh must come first, because the
 * bones and the material are applied to the template that LoadMesh sets.
 */
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>A model without animation: one mesh object, one material on all its renderers, and optionally a skeleton.</summary>
sealed class NoSkinObjectSpawn(int id, int sceneKey, EntityType eType, bool rapidCreate) : ObjectSpawn(id, sceneKey, eType, rapidCreate)
{
    protected override void LoadLook(VisualPropertyInfo vpi)
    {
        string meshName = vpi.meshName[0], materialName = vpi.materialName[0], boneName = vpi.boneName;
        // Without a name it goes on: the load then fails, which the waiting models must be told.
        if (meshName.Length == 0)
            JLog.LogWarningOrError("NoSkinObjectSpawn LoadAsset, meshName is null. sceneKey={0}, materialName={1}, type= {2}",
                mSceneKey, materialName, mEntityType);
        if (materialName.Length == 0)
            JLog.LogWarningOrError("NoSkinObjectSpawn LoadAsset, materialName is null. sceneKey={0}, meshName={1}, type= {2}",
                mSceneKey, meshName, mEntityType);

        var batch = CreateBatch("NoSkinObjectSpawn", mRapidCreate);
        var holder = Cache.TryGetCacheMesh(meshName);
        // A null loader tells Assemble that the step has nothing to read.
        var meshLoader = holder is null ? batch.Add(Locations.Bundle(meshName)) : null;
        if (holder is not null) LoadMesh(holder, meshName);
        // The skeleton is not looked up in the cache, so a bone name adds a bundle even when mesh
        // and material are cached.
        var boneLoader = boneName.Length > 0 ? batch.Add(Locations.Bundle(boneName)) : null;
        var material = TryGetCacheMaterial(materialName);
        var materialLoader = material is null ? batch.Add(Locations.Bundle(materialName)) : null;
        // With mesh and material cached and no bone name the batch is empty, no step yields, and
        // the template is finished within this call.
        Load(batch, Assemble(), sliced: true, Assets.SetFinishedLoadAsset);

        // One frame for each asset that has to be read.
        IEnumerable<Wait?> Assemble()
        {
            if (meshLoader is not null)
            {
                holder = LoadMeshAsset(meshLoader, meshName);
                LoadMesh(holder, meshName);
                yield return null;
            }
            // LoadMesh returns quietly when there is no mesh object, so this check keeps the later
            // steps from using a template that was not set. Load turns the exception into a failed
            // load.
            if (holder?.MeshContent == null) throw new InvalidDataException($"{meshName} has no mesh holder with a mesh object");
            if (boneLoader is not null)
            {
                AddBoneToGameObject(boneLoader, holder);
                yield return null;
            }
            if (materialLoader is not null)
            {
                material = LoadMaterialAsset(materialLoader, materialName);
                yield return null;
            }
            LoadMaterial(material);
        }
    }

    /// <summary>The mesh object is parked as the template at once, so that it is never seen half assembled.</summary>
    void LoadMesh(MeshHolder? holder, string meshName)
    {
        if (holder?.MeshContent == null) return;
        SetTemplateGameObject(holder.MeshContent.Clone());
        Assets.AddDependResKey(ModelResourceManager.ResCacheType.ObjectType, meshName);
    }

    /// <summary>
    /// Without a material the clone keeps its own. Inactive children are included, so a part
    /// switched on later has the same material.
    /// </summary>
    void LoadMaterial(Material? material)
    {
        if (material is null) return;
        foreach (var renderer in mTemplateGameObject!.GetAllInChildren<Renderer>(includeInactive: true)) renderer.SharedMaterial = material;
    }

    /// <summary>
    /// The skeleton is cloned below the template and loses its own renderer. The mesh object's
    /// renderer is then bound to the bones that BoneContent names.
    /// </summary>
    void AddBoneToGameObject(WWWLoader loader, MeshHolder holder)
    {
        if (loader.Load(Skeleton.AssetName) is not GameObject asset) return;
        var bones = asset.Clone(mTemplateGameObject!.Transform);
        EngineObject.DestroyNow(bones.Get<SkinnedMeshRenderer>());
        if (mTemplateGameObject.Get<SkinnedMeshRenderer>() is { } renderer) renderer.Bones = new Skeleton(bones).Find(holder.BoneContent ?? []);
    }
}
