using System.Numerics;

namespace EbonEngine;

partial class Mesh
{
    /// <summary>
    /// Takes the corners of a mesh at rest to where its bones put them. The device does this by itself; here it is for
    /// those who need the places, or a shader that reads them from the mesh.
    /// </summary>
    /// <param name="places">For each bone, from the mesh at rest to where this one is drawn.</param>
    public void TakePose(Mesh rest, ReadOnlySpan<Matrix4x4> places)
    {
        var from = rest.GetStream<Vector3>(VertexStream.Position);
        var to = FillStream<Vector3>(VertexStream.Position, from.Length);
        ref readonly var weights = ref rest.Streams[(int)VertexStream.BoneWeights];
        ref readonly var numbers = ref rest.Streams[(int)VertexStream.BoneIndices];
        int bones = rest.BonesPerVertex;
        if (bones == 0 || weights.Count < from.Length || numbers.Count < from.Length)
        {
            from.CopyTo(to);
            return;
        }
        for (int i = 0; i < from.Length; i++)
        {
            var (corner, weight, number) = (Vector3.Zero, weights[i], numbers[i]);
            for (int j = 0; j < bones; j++)
                if ((int)number[j] is >= 0 and var bone && bone < places.Length) corner += Vector3.Transform(from[i], places[bone]) * weight[j];
            to[i] = corner;
        }
    }
}
