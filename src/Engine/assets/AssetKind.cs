namespace EbonEngine;

/// <summary>
/// One kind of asset: how it is read from a bundle and how it is written into one. A new kind is a class of its own
/// and a place in <see cref="All"/>.
/// </summary>
abstract class AssetKind(string name, Type type)
{
    public static readonly AssetKind[] All =
    [
        new TemplateKind(), new SceneKind(), new DataKind(), new TextKind(), new TextureKind(), new ShaderKind(), new MaterialKind(), new MeshKind(),
        new FontKind(), new AudioClipKind(),
    ];

    /// <summary>What bundles call it.</summary>
    public string Name => name;
    public Type Type => type;

    public static AssetKind Of(EngineObject asset) =>
        Array.Find(All, kind => kind.Type.IsInstanceOfType(asset)) ?? throw new ArgumentException($"{asset} is nothing that a bundle can hold.");

    public abstract EngineObject Read(string name, BoundedReader file, AssetBundle bundle);
    public abstract void Write(EngineObject asset, BoundedWriter file, BundleWriter bundle);
}

abstract class AssetKind<T>(string name) : AssetKind(name, typeof(T)) where T : EngineObject
{
    public sealed override EngineObject Read(string name, BoundedReader file, AssetBundle bundle) => ReadAsset(name, file, bundle);
    public sealed override void Write(EngineObject asset, BoundedWriter file, BundleWriter bundle) => WriteAsset((T)asset, file, bundle);

    protected abstract T ReadAsset(string name, BoundedReader file, AssetBundle bundle);
    protected abstract void WriteAsset(T asset, BoundedWriter file, BundleWriter bundle);
}
