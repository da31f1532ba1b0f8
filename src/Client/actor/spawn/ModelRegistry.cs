using EbonEngine;

namespace Client.Actor;

/// <summary>All that the spawns and the template factories need of the models that they work for.</summary>
static class ModelRegistry
{
    static ModelDataManager Models => ModelDataManager.Instance;

    public static float AdjustAngleFor2D => ModelData.AdjustAngleFor2D;
    public static int Count => Models.GetModelDataCount();

    public static ObjectSpawn? SpawnOf(int id) => Models.GetModelData(id)?.ObjectSpawn;
    public static VisualPropertyInfo? DescriptionOf(int id) => Models.GetModelData(id)?.GetVPI();
    public static void RestartBuild(int id) => Models.GetModelData(id)?.CreateWithConfig();
    public static void Wear(int id, Material material) => Models.GetModelData(id)?.Materials.Swap(material);
    public static bool IsModelObject(GameObject target) => Models.IsLinked(target);

    public static void AddAsyncTexture(string matName, string textureName, int id, string templateKey) =>
        Models.AddAsyncTexture(matName, textureName, id, templateKey);
    public static void AsyncTextureBack(string keyName) => Models.AsyncTextureBack(keyName);
    public static EntityType GetTextureUsedModelType(string keyName) => Models.GetTextureUsedModelType(keyName);
}
