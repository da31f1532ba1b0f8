using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>Marks a quad that was created for a 2D map at a script's request, and frees its material however the object is destroyed.</summary>
sealed partial class MapQuad : Behaviour
{
    internal Material? Material;
    /// <summary>Null for a quad that shares its mesh.</summary>
    internal Mesh? OwnMesh;
    internal Action<MapQuad>? Ended;

    internal Texture? Image => Material.OrNull()?.Properties.GetTexture(ShaderManager.MainTexId);

    internal static MapQuad AddTo(GameObject target, Mesh mesh, Material material)
    {
        target.GetOrAdd<MeshFilter>().Mesh = mesh;
        target.GetOrAdd<MeshRenderer>().SharedMaterial = material;
        var quad = target.Add<MapQuad>();
        quad.Material = material;
        return quad;
    }

    protected override void OnDestroyed()
    {
        Ended?.Invoke(this);
        DestroyNow(Material);
        DestroyNow(OwnMesh);
    }
}
