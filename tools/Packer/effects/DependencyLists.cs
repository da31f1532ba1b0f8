using System.Text.Json;
using Client.Fx;

namespace Packer;

/// <summary>Generates the lists that tell the client which bundles effects and models depend on.</summary>
/// <param name="bundles">The names of all bundles.</param>
sealed class DependencyLists(BundleLibrary library, IReadOnlyList<string> bundles)
{
    const string ShaderFolder = "shader/";
    /// <summary>The client always loads this bundle, so the lists omit it.</summary>
    const string ShaderRegistry = ShaderFolder + "shaderEX";

    /// <summary>"effect.json": the dependencies of every effect and of other bundles in "effect/", and the shader bundles that they use.</summary>
    public byte[] Effects()
    {
        string[] effects = [.. bundles.Where(IsEffect)];
        var needs = new SortedDictionary<string, string[]>(StringComparer.Ordinal) { ["Shader"] = ShadersOf(effects) };
        foreach (string bundle in effects)
        {
            string key = KeyOf(bundle);
            string[] keys = [.. library.DependenciesOf(bundle).Where(static other => !IsShader(other)).Select(other => Linked(bundle, other)),
                .. EffectNames.TextureBundlesOf(key).Select(texture => Named(bundle, texture))];
            if (keys.Length > 0 || key.EndsWith(EffectNames.Prefab, StringComparison.Ordinal)) needs[key] = [.. keys.Distinct()];
        }
        return JsonSerializer.SerializeToUtf8Bytes(new { m_ResourcesInfo = needs });
    }

    /// <summary>"model_shader.json": the shader bundles used by models and all other bundles that are not effects.</summary>
    public byte[] ModelShaders() =>
        JsonSerializer.SerializeToUtf8Bytes(new { shader = ShadersOf(bundles.Where(static bundle => !IsEffect(bundle) && !IsShader(bundle))) });

    string[] ShadersOf(IEnumerable<string> users) =>
        [.. users.SelectMany(library.DependenciesOf).Where(static bundle => IsShader(bundle) && bundle != ShaderRegistry)
            .Select(static bundle => bundle[ShaderFolder.Length..]).Distinct().Order(StringComparer.Ordinal)];

    static bool IsEffect(string bundle) => bundle.StartsWith(EffectNames.Folder, StringComparison.Ordinal);
    static bool IsShader(string bundle) => bundle.StartsWith(ShaderFolder, StringComparison.Ordinal);
    static string KeyOf(string bundle) => bundle[EffectNames.Folder.Length..];

    static string Linked(string bundle, string other) => IsEffect(other) ? KeyOf(other)
        : throw new SourceError(bundle, 0, $"it refers to the bundle '{other}', but for an effect the client opens only those below effect/ and shader/");

    string Named(string bundle, string texture) => library.Has(EffectNames.Folder + texture) ? texture
        : throw new SourceError(bundle, 0, $"its name makes the client load the bundle '{EffectNames.Folder}{texture}', which does not exist");
}
