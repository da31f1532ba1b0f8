namespace EbonEngine;

/// <summary>
/// One kind of asset: how it is read from a bundle and how it is written into one. A new kind is a class of its own
/// and a place in <see cref="All"/>.
/// </summary>
/// <param name="anyThread">Reading it needs neither other assets nor the device.</param>
abstract class AssetKind(string name, Type type, bool anyThread)
{
    public static readonly AssetKind[] All =
    [
        new TemplateKind(), new SceneKind(), new DataKind(), new TextKind(), new TextureKind(), new ShaderKind(), new MaterialKind(), new MeshKind(),
        new FontKind(), new AudioClipKind(), new AnimationClipKind(), new ControllerKind(),
    ];

    /// <summary>What bundles call it.</summary>
    public string Name => name;
    public Type Type => type;
    public bool AnyThread => anyThread;

    public static AssetKind Of(EngineObject asset) =>
        Array.Find(All, kind => kind.Type.IsInstanceOfType(asset)) ?? throw new ArgumentException($"{asset} is nothing that a bundle can hold.");

    public abstract EngineObject Read(string name, BoundedReader file, AssetBundle bundle);
    public abstract void Write(EngineObject asset, BoundedWriter file, BundleWriter bundle);
}

abstract class AssetKind<T>(string name, bool anyThread = false) : AssetKind(name, typeof(T), anyThread) where T : EngineObject
{
    public sealed override EngineObject Read(string name, BoundedReader file, AssetBundle bundle) => ReadAsset(name, file, bundle);
    public sealed override void Write(EngineObject asset, BoundedWriter file, BundleWriter bundle) => WriteAsset((T)asset, file, bundle);

    protected abstract T ReadAsset(string name, BoundedReader file, AssetBundle bundle);
    protected abstract void WriteAsset(T asset, BoundedWriter file, BundleWriter bundle);
}
