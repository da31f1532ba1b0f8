using EbonEngine;

namespace Client.Actor;

/// <summary>All that the spawns and the template factories need of the models that they work for.</summary>
static class ModelRegistry
{
    // PENDING(model): ModelData.AdjustAngleFor2D
    public static float AdjustAngleFor2D => 60;
    // PENDING(model): ModelDataManager.Instance.GetModelDataCount()
    public static int Count => 0;

    // PENDING(model): ModelDataManager.Instance.GetModelData(id)?.Spawn
    public static ObjectSpawn? SpawnOf(int id) => null;
    // PENDING(model): ModelDataManager.Instance.GetModelData(id)?.GetVPI()
    public static VisualPropertyInfo? DescriptionOf(int id) => null;
    // PENDING(model): ModelDataManager.Instance.GetModelData(id)?.CreateWithConfig()
    public static void RestartBuild(int id) { }
    // PENDING(model): ModelDataManager.Instance.GetModelDataByObject(target) is not null
    public static bool IsModelObject(GameObject target) => false;

    // PENDING(model): the three methods of ModelDataManager with the same names
    public static void AddAsyncTexture(string matName, string textureName, int id, string templateKey) { }
    public static void AsyncTextureBack(string keyName) { }
    public static EntityType GetTextureUsedModelType(string keyName) => EntityType.Monster;
}
