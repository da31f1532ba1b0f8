using Client.Core;
using EbonEngine;

namespace Packer;

/// <summary>Resolves references to other bundles. Each is built on demand and opened once per run.</summary>
/// <param name="key">The encryption key; 0 leaves bundles unencrypted.</param>
sealed class BundleLibrary(BuildGraph graph, string folder, uint key)
{
    readonly Dictionary<string, AssetBundle> open = [];

    public const string Extension = ".ebon3d";

    /// <summary>The output path of a bundle. A name that already has one of the client's extensions keeps it.</summary>
    public string TargetOf(string bundle) => $"{folder}/{(Path.GetExtension(bundle) is Extension or ".xxx" ? bundle : bundle + Extension)}";

    public bool Has(string bundle) => graph.HasRule(TargetOf(bundle));

    /// <summary>Loads the asset at the address "bundle:asset".</summary>
    public EngineObject Load(string address, Type type, SourceLine line)
    {
        int colon = address.IndexOf(':');
        string name = address[..colon];
        string asset = address[(colon + 1)..];
        return Open(name, line).Load(asset, type)
            ?? throw line.Error($"the bundle '{name}' has {(type == typeof(EngineObject) ? "nothing" : "no " + type.Name)} called '{asset}'");
    }

    public AssetBundle Open(string name, SourceLine line)
    {
        string target = TargetOf(name);
        if (!Has(name)) throw line.Error($"there is no bundle '{name}'");
        if (graph.IsBuilding(target)) throw line.Error($"the bundle '{name}' needs this one in turn");
        graph.Require(target);
        return Open(name);
    }

    /// <summary>The names of the bundles that this one refers to.</summary>
    public string[] DependenciesOf(string name)
    {
        graph.Require(TargetOf(name));
        return Open(name).Dependencies;
    }

    /// <summary>Opens a bundle that is up to date, and its dependencies.</summary>
    AssetBundle Open(string name)
    {
        if (open.TryGetValue(name, out var bundle)) return bundle;
        string path = graph.PathOf(TargetOf(name));
        open.Add(name, bundle = AssetBundle.Open(Decipher(File.ReadAllBytes(path)), path));
        foreach (string other in bundle.Dependencies) Open(other);
        return bundle;
    }

    public byte[] Encipher(byte[] bundle) => key == 0 ? bundle : DataEncrypt.Encipher(bundle, key);

    byte[] Decipher(byte[] file)
    {
        if (key == 0) return file;
        byte[] bundle = file[DataEncrypt.HeaderLength..];
        DataEncrypt.DecryptHashTableData(bundle, key);
        return bundle;
    }
}
