namespace EbonEngine;

/// <summary>Serializes one type of asset in bundles. To add a type, derive a class and list it in <see cref="All"/>.</summary>
/// <param name="anyThread">It can be read on a worker thread, because it needs neither other assets nor the GPU.</param>
abstract class AssetKind(string name, Type type, bool anyThread)
{
    public static readonly AssetKind[] All =
    [
        new TemplateKind(), new SceneKind(), new DataKind(), new TextKind(), new TextureKind(), new ShaderKind(), new MaterialKind(), new MeshKind(),
        new FontKind(), new AudioClipKind(), new AnimationClipKind(), new ControllerKind(),
    ];

    /// <summary>The type name stored in bundles.</summary>
    public string Name => name;
    public Type Type => type;
    public bool AnyThread => anyThread;

    public static AssetKind Of(EngineObject asset) =>
        Array.Find(All, kind => kind.Type.IsInstanceOfType(asset)) ?? throw new ArgumentException($"{asset} cannot be stored in a bundle.");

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
