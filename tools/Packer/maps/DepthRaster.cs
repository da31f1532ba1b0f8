using System.Numerics;

namespace Packer;

/// <summary>
/// A software depth buffer that keeps the nearest triangle for each sample. Vertices are given in samples, and z grows towards the
/// viewer.
/// </summary>
sealed class DepthRaster
{
    readonly int width, height;
    readonly Vector3[] vertices;
    readonly int[] triangles;
    readonly float[] depths;
    /// <summary>For each sample, the offset of the nearest triangle in the index list.</summary>
    readonly int[] nearest;

    public DepthRaster(int width, int height, Vector3[] vertices, int[] triangles)
    {
        (this.width, this.height) = (width, height);
        this.vertices = vertices;
        this.triangles = triangles;
        depths = new float[width * height];
        nearest = new int[width * height];
        Array.Fill(depths, float.NegativeInfinity);
        for (int triangle = 0; triangle < triangles.Length; triangle += 3) Draw(triangle);
    }

    /// <summary>Minus infinity where there is no triangle, and outside the grid.</summary>
    public float DepthAt(int x, int y) => (uint)x < width && (uint)y < height ? depths[y * width + x] : float.NegativeInfinity;

    /// <summary>The nearest triangle and the sample's barycentric weights in it; null where there is none.</summary>
    public (int Triangle, Vector3 Weights)? Hit(int x, int y) =>
        float.IsFinite(DepthAt(x, y)) && nearest[y * width + x] is var triangle ? (triangle, WeightsAt(triangle, x, y)) : null;

    void Draw(int triangle)
    {
        var (a, b, c) = VerticesOf(triangle);
        var (min, max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        for (int y = Math.Max((int)min.Y, 0); y <= Math.Min((int)max.Y, height - 1); y++)
            for (int x = Math.Max((int)min.X, 0); x <= Math.Min((int)max.X, width - 1); x++)
            {
                var weights = WeightsAt(triangle, x, y);
                float depth = Vector3.Dot(weights, new(a.Z, b.Z, c.Z));
                bool isInside = weights.X >= -1e-4f && weights.Y >= -1e-4f && weights.Z >= -1e-4f;
                if (!isInside || !(depth > depths[y * width + x])) continue;
                depths[y * width + x] = depth;
                nearest[y * width + x] = triangle;
            }
    }

    (Vector3, Vector3, Vector3) VerticesOf(int triangle) =>
        (vertices[triangles[triangle]], vertices[triangles[triangle + 1]], vertices[triangles[triangle + 2]]);

    /// <summary>Barycentric weights; NaN for a triangle that is seen edge-on.</summary>
    Vector3 WeightsAt(int triangle, int x, int y)
    {
        var (a, b, c) = VerticesOf(triangle);
        var point = new Vector3(x + 0.5f, y + 0.5f, 0);
        float area = Cross(b - a, c - a);
        if (Math.Abs(area) < 1e-4f) return new(float.NaN);
        float second = Cross(point - a, c - a) / area, third = Cross(b - a, point - a) / area;
        return new(1 - second - third, second, third);

        static float Cross(Vector3 u, Vector3 v) => u.X * v.Y - u.Y * v.X;
    }
}
