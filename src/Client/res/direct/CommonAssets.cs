/*
 * Loaders ask here by the requested name first; on null they load the asset and add it under that
 * same name, so later requests share one object.
 */
using EbonEngine;

namespace Client.Res;

/// <summary>A cache of textures and materials by name, shared by the direct loaders and the models. Nothing is evicted.</summary>
static class CommonAssets
{
    /// <summary>
    /// Separate maps, so a texture and a cubemap can have the same name.
    /// </summary>
    static readonly Dictionary<string, Texture> mCommTextureMap = [], mCommCubemapMap = [];
    static readonly Dictionary<string, Material> mCommMaterialMap = [];

    public static Texture? GetCommTexture2D(string texName) => mCommTextureMap.GetValueOrDefault(texName).OrNull();
    public static Texture? GetCommCubeMap(string texName) => mCommCubemapMap.GetValueOrDefault(texName).OrNull();
    public static Material? GetCommMaterial(string matName) => mCommMaterialMap.GetValueOrDefault(matName).OrNull();

    /// <summary>Does not replace an existing entry.</summary>
    public static void AddCommTexture2D(string texName, Texture? tex) => Add(mCommTextureMap, texName, tex);
    public static void AddCommCubeMap(string texName, Texture? cubemap) => Add(mCommCubemapMap, texName, cubemap);
    public static void AddCommMaterial(string matName, Material? mat) => Add(mCommMaterialMap, matName, mat);

    /// <summary>
    /// Only drops the references and destroys nothing; the next request for a name loads it again.
    /// </summary>
    public static void Clear()
    {
        mCommTextureMap.Clear();
        mCommCubemapMap.Clear();
        mCommMaterialMap.Clear();
    }

    static void Add<T>(Dictionary<string, T> map, string name, T? asset) where T : EngineObject
    {
        // A failed load arrives as null and leaves no entry, so the next request tries again. If
        // two loads of one name overlap, the first result stays.
        if (asset != null && map.GetValueOrDefault(name) == null) map[name] = asset;
    }
}
