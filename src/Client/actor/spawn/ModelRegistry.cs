/*
 * Passes calls from the spawning code on to the one ModelDataManager, so that callers keep a
 * model's id and not the model. The three build notifications go through Tell, which looks the
 * model up afresh; the texture calls are handed straight on.
 */
using EbonEngine;

namespace Client.Actor;

/// <summary>All that the spawns and the template factories need of the models that they work for.</summary>
static class ModelRegistry
{
    static ModelDataManager Models => ModelDataManager.Instance;

    public static float AdjustAngleFor2D => ModelData.AdjustAngleFor2D;
    public static int Count => Models.GetModelDataCount();

    // Each is false when the model is gone.

    public static bool RestartBuild(int id) => Tell(id, static model => model.CreateWithConfig());
    public static bool GiveRealObject(int id) => Tell(id, static model => model.OnObjectCreated());
    public static bool GiveDummy(int id) => Tell(id, static model => model.OnAssetsMissing());

    /// <summary>
    /// A model counts as gone when its id finds nothing or its ObjectSpawn is null. The message is
    /// then not sent.
    /// </summary>
    static bool Tell(int id, Action<ModelData> message)
    {
        if (Models.GetModelData(id) is not { ObjectSpawn: not null } model) return false;
        message(model);
        return true;
    }

    /// <summary>
    /// An unknown id is ignored. Unlike Tell, this does not require an ObjectSpawn.
    /// </summary>
    public static void Wear(int id, Material material) => Models.GetModelData(id)?.Materials.Swap(material);
    public static bool IsModelObject(GameObject target) => ModelInstance.IsModelObject(target);

    public static void AddAsyncTexture(string key, int id, LookAssets assets) => Models.AddAsyncTexture(key, id, assets);
    public static void AsyncTextureBack(string keyName) => Models.AsyncTextureBack(keyName);
    public static EntityType GetTextureUsedModelType(string keyName) => Models.GetTextureUsedModelType(keyName);
}
