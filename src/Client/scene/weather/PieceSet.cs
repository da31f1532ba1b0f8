using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>
/// What one kind of weather piece is made of: the bundle's ten meshes "NAME_LQ0" to "NAME_LQ9" and a material with its
/// texture "NAME". Whatever the bundle lacks stays empty.
/// </summary>
sealed class PieceSet : IDisposable
{
    public const int meshCount = 10;
    public const string LayerName = "Water";

    readonly Mesh?[] meshes = new Mesh?[meshCount];
    readonly Material material;

    public PieceSet(WWWLoader loader, string assetName, string shaderName)
    {
        for (int i = 0; i < meshCount; i++) meshes[i] = loader.Load($"{assetName}_LQ{i}", typeof(Mesh)) as Mesh;
        material = new Material(ShaderManager.Instance.FindShader(shaderName))
        {
            Name = assetName,
            MainTexture = loader.Load(assetName, typeof(Texture)) as Texture,
        };
    }

    public Mesh? this[int index] => meshes[index % meshCount];

    public MeshFilter CreatePiece(string name, int index, Transform parent)
    {
        var piece = new GameObject(name, parent) { Layer = Layers.Find(LayerName) };
        var filter = piece.Add<MeshFilter>();
        filter.Mesh = this[index];
        piece.Add<MeshRenderer>().SharedMaterial = material;
        return filter;
    }

    public void Dispose() => EngineObject.DestroyNow(material);
}
