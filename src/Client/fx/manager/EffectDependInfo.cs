using System.Text;
using Client.Core;
using Client.Res;

namespace Client.Fx;

/// <summary>The contents of "effect.json": which bundles below "effect/" need which. The file is downloaded, so it is not trusted.</summary>
sealed class EffectDependInfo
{
    const int MaxDepth = 64, MaxDependencies = 10_000;

    readonly Dictionary<string, string[]> bundlesByEffect = [];

    /// <summary>By bundle. One more key, "Shader", lists the shader bundles that effects need.</summary>
    public Dictionary<string, List<string?>?> m_ResourcesInfo { get; private init; } = [];

    /// <summary>Empty when the file is missing or damaged.</summary>
    public static EffectDependInfo Read()
    {
        try
        {
            byte[] bytes = ResService.Instance.ReadFileWithVersion($"/misc/{Locations.Platform}/effect.json") ?? [];
            DataEncrypt.LoadEncryptBufferFromMemory(ref bytes);
            var file = JsonHelper.ToObject<Dictionary<string, Dictionary<string, List<string?>?>?>>(Encoding.UTF8.GetString(bytes));
            return new() { m_ResourcesInfo = file?.GetValueOrDefault(nameof(m_ResourcesInfo)) ?? [] };
        }
        catch (Exception e)
        {
            JLog.Log("Load File effect.json error: {0}", e.Message);
            return new();
        }
    }

    /// <summary>All dependencies, the deepest first, with duplicates.</summary>
    public List<string> GetAllDepenList(string key)
    {
        var found = new List<string>();
        Collect(key, found, []);
        return found;
    }

    /// <summary>The keys of all bundles that an effect needs besides its own, each once, with the textures that its materials name.</summary>
    public string[] BundlesOf(string effect)
    {
        if (bundlesByEffect.TryGetValue(effect, out string[]? known)) return known;
        var keys = GetAllDepenList(effect + EffectNames.Prefab);
        string[] textures = [.. keys.SelectMany(EffectNames.TextureBundlesOf)];
        return bundlesByEffect[effect] = [.. keys.Concat(textures).Distinct()];
    }

    void Collect(string key, List<string> found, HashSet<string> path)
    {
        if (m_ResourcesInfo.GetValueOrDefault(key) is not { } listed) return;
        path.Add(key);
        var direct = new List<string>();
        foreach (string? dependency in listed)
        {
            if (string.IsNullOrEmpty(dependency)) continue;
            if (path.Contains(dependency)) JLog.LogError("effect.json: {0} depends on itself by way of {1}", dependency, key);
            else direct.Add(dependency);
        }
        foreach (string dependency in direct)
            if (path.Count < MaxDepth && found.Count < MaxDependencies) Collect(dependency, found, path);
        found.AddRange(direct);
        path.Remove(key);
    }
}
