/*
 * Makes placeholder objects by entity type. LoadDummyAsset gives an empty object if so configured;
 * otherwise it asks the template factory of the type's path for one, and falls back on an empty
 * object when there is no factory or loading throws. The paths are static, so a change reaches
 * every spawn, but only for dummies made afterwards.
 */
using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Actor;

// The stand-ins of models whose assets are missing, or not wanted yet.
partial class ObjectSpawn
{
    public const string CircleShadowResPath = "model/prefab/circleshadow_prefab.ebon3d";

    static readonly Dictionary<EntityType, string?> mDefaultResPath = [];
    /// <summary>The first of two player dummies, which lends its material to the second.</summary>
    static string mPrePlayerDefaultRes = "";

    public static void SetDefaultDummyResPath(EntityType etype, string? path) => mDefaultResPath[etype] = path;

    /// <summary>
    /// An unset, null or empty path gives the circle shadow.
    /// </summary>
    public static string GetDefaultDummyResPath(EntityType etype) =>
        mDefaultResPath.GetValueOrDefault(etype) is { Length: > 0 } path ? path : CircleShadowResPath;

    /// <summary>A new stand-in for a model of that type.</summary>
    public static GameObject LoadDummyAsset(EntityType type)
    {
        var dummy = CommonConst.ModelUseEmptyDummyGameObject ? new GameObject("EmptyDummyGameObject") : SyncLoadingDummyAsset(type);
        dummy.Transform.EulerAngles = new Vector3(ModelRegistry.AdjustAngleFor2D, 0, 0);
        return dummy;
    }

    static GameObject SyncLoadingDummyAsset(EntityType type)
    {
        string path = GetDefaultDummyResPath(type);
        try
        {
            var factory = TemplateFactoryManager.GetInstance().KeepLoaded(path, loaded =>
            {
                if (type == EntityType.OtherRole && !path.Contains("circleshadow")) SharePlayerDummyMaterial(loaded, path);
            });
            if (factory is not null) return factory.Produce();
        }
        catch (Exception e)
        {
            JLog.LogWarning("SyncDummyAssetLoading Exception: {0}", e);
        }
        return new GameObject("Empty_DummyObj");
    }

    /// <summary>
    /// Works in pairs: with the paths A, B, C in turn, A is noted as lender, B takes A's material
    /// and clears the note, and C becomes the next lender. A repeated A changes nothing.
    /// </summary>
    static void SharePlayerDummyMaterial(GameObject dummy, string path)
    {
        if (mPrePlayerDefaultRes.Length == 0) mPrePlayerDefaultRes = path;
        if (mPrePlayerDefaultRes == path) return;
        var lender = TemplateFactoryManager.GetInstance().GetTemplateGameObject(mPrePlayerDefaultRes)?.Get<MeshRenderer>();
        mPrePlayerDefaultRes = "";
        // Equal materials must stop here, or the next line would destroy the one that the lender
        // still uses.
        if (lender is null || dummy.Get<MeshRenderer>() is not { } renderer || renderer.SharedMaterial == lender.SharedMaterial) return;
        EngineObject.DestroyNow(renderer.SharedMaterial);
        renderer.SharedMaterial = lender.SharedMaterial;
    }
}
