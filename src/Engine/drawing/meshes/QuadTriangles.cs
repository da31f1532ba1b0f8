namespace EbonEngine;

/// <summary>The index list shared by all quad meshes. It grows to the largest count requested.</summary>
static class QuadTriangles
{
    public const int Indices = 6;

    static int[] list = [];

    /// <summary>Indices for at least this many quads. The array is shared and must not be modified.</summary>
    public static int[] For(int count)
    {
        if (list.Length >= count * Indices) return list;
        int[] longer = new int[Math.Max(count, list.Length / Indices * 2) * Indices];
        for (int i = 0, corner = 0; i < longer.Length; i += Indices, corner += 4)
        {
            longer[i] = longer[i + 5] = corner;
            longer[i + 1] = corner + 1;
            longer[i + 2] = longer[i + 3] = corner + 2;
            longer[i + 4] = corner + 3;
        }
        return list = longer;
    }
}
