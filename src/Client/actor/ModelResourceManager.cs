using EbonEngine;

namespace Client.Actor;

/// <summary>Assets that models have in common. Textures and materials that loaders put here under a name stay for good.</summary>
public sealed partial class ModelResourceManager : ScriptBehaviour
{
    static ModelResourceManager? _Instance;

    readonly Dictionary<string, Texture> mCommTextureMap = [];
    readonly Dictionary<string, Material> mCommMaterialMap = [];

    public static ModelResourceManager GetInstance() => instance;
    public static ModelResourceManager instance => _Instance.OrNull()
        ?? (_Instance = new GameObject("ModelResourceManager") { KeptAcrossScenes = true }.Add<ModelResourceManager>());

    public Texture? GetCommTexture2D(string texName) => mCommTextureMap.GetValueOrDefault(texName).OrNull();
    public Material? GetCommMaterial(string matName) => mCommMaterialMap.GetValueOrDefault(matName).OrNull();

    /// <summary>The first of a name stays.</summary>
    public void AddCommTexture2D(string texName, Texture? tex) => Add(mCommTextureMap, texName, tex);
    public void AddCommMaterial(string matName, Material? mat) => Add(mCommMaterialMap, matName, mat);

    static void Add<T>(Dictionary<string, T> map, string name, T? asset) where T : EngineObject
    {
        if (asset != null && map.GetValueOrDefault(name) == null) map[name] = asset;
    }
}
