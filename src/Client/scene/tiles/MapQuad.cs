using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>Marks a quad that was created for a 2D map at a script's request, and frees its material however the object is destroyed.</summary>
sealed partial class MapQuad : Behaviour
{
    Material? created;
    /// <summary>Null for a quad that shares its mesh.</summary>
    internal Mesh? OwnMesh;
    internal Action<MapQuad>? Ended;

    /// <summary>What the quad is drawn with now: a script that asks its renderer for a private material makes another one of the first.</summary>
    internal Material? Material => Get<MeshRenderer>()?.SharedMaterial.OrNull();
    internal Texture? Image => Material.OrNull()?.Properties.GetTexture(ShaderManager.MainTexId);

    internal static MapQuad AddTo(GameObject target, Mesh mesh, Material material)
    {
        target.GetOrAdd<MeshFilter>().Mesh = mesh;
        target.GetOrAdd<MeshRenderer>().SharedMaterial = material;
        var quad = target.Add<MapQuad>();
        quad.created = material;
        return quad;
    }

    protected override void OnDestroyed()
    {
        Ended?.Invoke(this);
        DestroyNow(created);
        DestroyNow(OwnMesh);
    }
}
