using EbonEngine;

namespace Client.Actor;

/// <summary>The state of the textures of cached materials: which are set and referenced, and which are still loading.</summary>
sealed class MaterialTextures
{
    /// <summary>For each material, property name to the cached texture on which it holds a reference.</summary>
    readonly Dictionary<Material, Dictionary<string, ModelResourceManager.ResValue>> referenced = [];
    readonly HashSet<(Material Material, string Property)> decoding = [];
    /// <summary>Loads and decodes in progress, by texture key.</summary>
    readonly Dictionary<string, int> pending = [];

    public static string KeyOf(Material material, string texturePath) => material.Name + texturePath;

    public bool IsSet(Material material, string property) => referenced.GetValueOrDefault(material)?.ContainsKey(property) == true;

    /// <summary>Returns the texture that the property had before.</summary>
    public ModelResourceManager.ResValue? NoteSet(Material material, string property, ModelResourceManager.ResValue texture)
    {
        if (!referenced.TryGetValue(material, out var textures)) referenced.Add(material, textures = []);
        textures.Remove(property, out var before);
        textures.Add(property, texture);
        return before;
    }

    /// <summary>Returns the textures that the material referenced.</summary>
    public IEnumerable<ModelResourceManager.ResValue> Forget(Material material) => referenced.Remove(material, out var textures) ? textures.Values : [];

    public bool IsDecoding(Material material, string property) => decoding.Contains((material, property));
    public void BeginDecode(Material material, string property) => decoding.Add((material, property));
    public void EndDecode(Material material, string property) => decoding.Remove((material, property));

    public void AddPending(string key) => pending[key] = pending.GetValueOrDefault(key) + 1;

    /// <summary>True when nothing else is pending under the key.</summary>
    public bool RemovePending(string key)
    {
        if (!pending.Remove(key, out int count) || count == 1) return true;
        pending.Add(key, count - 1);
        return false;
    }
}
