using System.Numerics;

namespace Packer;

// A tube along a spline, for trunks, ropes and blades.
partial class ShapeRecipe
{
    /// <summary>Arguments: the start and end radius, then the points that it passes through.</summary>
    static Action Tube(ShapeBuilder shape, Words words)
    {
        var radius = words.Pair("the radii");
        var points = words.Triples("the way", 2);
        int sides = words.Option("sides") ? words.Whole("the number of sides", 3, MostCells) : 8;
        var way = Smooth(points, words.Option("rings") ? words.Whole("the number of rings", 1, 16) : 4);
        var (along, across) = (new Vector3[way.Length], new Vector3[way.Length]);
        for (int i = 0; i < way.Length; i++)
        {
            along[i] = Vector3.Normalize(way[Math.Min(i + 1, way.Length - 1)] - way[Math.Max(i - 1, 0)]);
            // Parallel transport: each ring keeps the previous ring's orientation as far as possible, so the tube does not twist.
            var before = i > 0 ? across[i - 1] : Math.Abs(along[0].Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
            across[i] = Vector3.Normalize(before - along[i] * Vector3.Dot(before, along[i]));
        }
        return () => shape.AddGrid(sides, way.Length - 1, at =>
        {
            int i = (int)MathF.Round(at.Y * (way.Length - 1));
            var side = Vector3.Transform(across[i], Quaternion.CreateFromAxisAngle(along[i], -MathF.Tau * at.X));
            return way[i] + side * float.Lerp(radius.X, radius.Y, at.Y);
        });
    }

    /// <summary>Subdivides a Catmull-Rom spline through the points.</summary>
    static Vector3[] Smooth(List<Vector3> points, int steps)
    {
        var way = new Vector3[(points.Count - 1) * steps + 1];
        way[^1] = points[^1];
        for (int i = 0; i < way.Length - 1; i++)
        {
            int from = i / steps;
            float t = i % steps / (float)steps;
            var (a, b) = (points[from], points[from + 1]);
            var (before, after) = (from > 0 ? points[from - 1] : 2 * a - b, from + 2 < points.Count ? points[from + 2] : 2 * b - a);
            way[i] = a + 0.5f * t * (b - before + t * (2 * before - 5 * a + 4 * b - after + t * (3 * a - before - 3 * b + after)));
        }
        return way;
    }
}
