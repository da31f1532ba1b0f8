using EbonEngine;

namespace Packer;

/// <summary>The bundles that others refer to, made when needed and opened once in a run.</summary>
sealed class BundleLibrary(Workshop workshop, string folder)
{
    readonly Dictionary<string, AssetBundle> open = [];

    public const string Extension = ".ebon3d";

    /// <summary>The output for a bundle's name. A name with an extension of its own keeps it.</summary>
    public string TargetOf(string bundle) => $"{folder}/{(Path.HasExtension(bundle) ? bundle : bundle + Extension)}";

    /// <summary>An asset named "bundle:asset".</summary>
    public EngineObject Load(string address, Type type, SourceLine line)
    {
        int colon = address.IndexOf(':');
        var (name, asset) = (address[..colon], address[(colon + 1)..]);
        return Open(name, line).Load(asset, type) ?? throw line.Error($"the bundle '{name}' has no {type.Name} called '{asset}'");
    }

    public AssetBundle Open(string name, SourceLine line)
    {
        string target = TargetOf(name);
        if (!workshop.Makes(target)) throw line.Error($"there is no bundle '{name}'");
        workshop.Need(target);
        if (!open.TryGetValue(name, out var bundle)) open.Add(name, bundle = AssetBundle.Open(workshop.PathOf(target)));
        return bundle;
    }
}
