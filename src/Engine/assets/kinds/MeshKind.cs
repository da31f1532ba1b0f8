/*
 * Stores a mesh as its vertex streams, the triangles of each submesh, its bounds and, if there are
 * any, its bind poses. Streams carry no names: their position tells which they are, and a leading
 * number tells the element type.
 */
using System.Numerics;

namespace EbonEngine;

sealed class MeshKind() : AssetKind<Mesh>("mesh", anyThread: true)
{
    protected override Mesh ReadAsset(string name, BoundedReader file, AssetBundle bundle)
    {
        var mesh = new Mesh { Name = name };
        for (int i = 0; i < Mesh.StreamCount; i++)
        {
            var stream = (VertexStream)i;
            // The stream's floats per vertex: 0 for colours, which are bytes, and -1 for a stream that the mesh lacks.
            switch (file.Int(-1, 4))
            {
                case -1: break;
                case 0: mesh.SetStream(stream, file.Values<Color32>()); break;
                case 1: mesh.SetStream(stream, file.Values<float>()); break;
                case 2: mesh.SetStream(stream, file.Values<Vector2>()); break;
                case 3: mesh.SetStream(stream, file.Values<Vector3>()); break;
                case 4: mesh.SetStream(stream, file.Values<Vector4>()); break;
            }
        }
        mesh.SetSubMeshCount(file.Int(0, 255));
        for (int i = 0; i < mesh.SubMeshCount; i++) mesh.SetTriangles(file.Values<int>(), i);
        mesh.Bounds = file.Value<Bounds>();
        // Nothing marks missing bind poses except the end of the data, so they must stay the last
        // item.
        if (file.Left > 0) mesh.BindPoses = file.Values<Matrix4x4>();
        return mesh;
    }

    protected override void WriteAsset(Mesh asset, BoundedWriter file, BundleWriter bundle)
    {
        foreach (var stream in asset.Streams)
        {
            // An empty stream is only the number -1, with no count or data after it.
            file.Int(stream.Count == 0 ? -1 : stream.Floats);
            if (stream.Count == 0) continue;
            // Count and raw data together must match what Values reads. A stream of 100 Vector3
            // elements is written as 3, then 100, then its data.
            file.Count(stream.Count);
            file.Raw(stream.Used);
        }
        file.Int(asset.SubMeshCount);
        for (int i = 0; i < asset.SubMeshCount; i++) file.Values(asset.GetTriangles(i));
        file.Value(asset.Bounds);
        if (asset.BindPoses.Length > 0) file.Values<Matrix4x4>(asset.BindPoses);
    }
}
