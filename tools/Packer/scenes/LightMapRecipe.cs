using System.Numerics;
using Client.World;
using EbonEngine;

namespace Packer;

/// <summary>
/// "lightmap TEXTURE W D": projects a painted light map from above onto the meshes of an object and its descendants. It is centred on
/// the object and measured in its local units, with the image's top towards +z.
/// </summary>
static class LightMapRecipe
{
    public static void Apply(GameObject target, SourceLine line, BundleRecipe bundle, Palette palette)
    {
        var words = new ArgumentReader(line, palette);
        var texture = (Texture)bundle.Find(words.Text("the texture"), typeof(Texture), line);
        var size = words.Pair("the size");
        words.End();
        if (size.X <= 0 || size.Y <= 0) throw line.Error("the size must be above 0");

        var infos = new List<PrefabLightmapData.RendererInfo>();
        foreach (var renderer in target.GetAllInChildren<MeshRenderer>(includeInactive: true))
        {
            if (renderer.GameObject.Get<MeshFilter>() is not { Mesh: { } mesh } filter) continue;
            filter.Mesh = bundle.AddGenerated(WithLightMapUvs(mesh, renderer.Transform.LocalToWorld * target.Transform.WorldToLocal, size));
            infos.Add(new() { renderer = renderer, lightmapOffsetScale = new(1, 1, 0, 0) });   // scale first, in spite of its name
        }
        if (infos.Count == 0) throw line.Error("there is no mesh at or below this object");
        var data = target.Add<PrefabLightmapData>();
        data.m_RendererInfo = [.. infos];
        data.m_Lightmaps = [texture];
    }

    /// <summary>Returns a copy, since each instance of a mesh needs its own light map UVs.</summary>
    static Mesh WithLightMapUvs(Mesh mesh, Matrix4x4 transform, Vector2 size)
    {
        var copy = new Mesh { Name = mesh.Name };
        copy.Combine([.. Enumerable.Range(0, mesh.SubMeshCount).Select(part => new MeshPart(mesh, part))], merge: false);
        copy.SetStream(VertexStream.Uv1, Array.ConvertAll(copy.Vertices, vertex =>
        {
            var at = Vector3.Transform(vertex, transform);
            return new Vector2(at.X, at.Z) / size + new Vector2(0.5f);
        }));
        return copy;
    }
}
