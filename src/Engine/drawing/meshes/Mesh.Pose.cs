using System.Numerics;

namespace EbonEngine;

partial class Mesh
{
    /// <summary>
    /// Skins the positions of a mesh on the CPU and stores them in this one. Rendering skins on the GPU; this is for code that
    /// needs the positions.
    /// </summary>
    /// <param name="matrices">The skinning matrix of each bone, from the source mesh's space to this one's.</param>
    public void TakePose(Mesh rest, ReadOnlySpan<Matrix4x4> matrices)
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
            var corner = Vector3.Zero;
            var weight = weights[i];
            var number = numbers[i];
            for (int j = 0; j < bones; j++)
                if ((int)number[j] is >= 0 and var bone && bone < matrices.Length) corner += Vector3.Transform(from[i], matrices[bone]) * weight[j];
            to[i] = corner;
        }
    }
}
