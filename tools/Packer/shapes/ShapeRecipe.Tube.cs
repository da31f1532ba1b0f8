using System.Numerics;

namespace Packer;

// A tube along a spline, for trunks, ropes and blades.
partial class ShapeRecipe
{
    /// <summary>Arguments: the start and end radius, then the points that it passes through.</summary>
    static Action Tube(ShapeBuilder shape, ArgumentReader words)
    {
        const float Tiny = 1e-10f;
        var radius = words.Pair("the radii");
        var points = words.Triples("the way", 2);
        if (points.TrueForAll(point => point == points[0])) throw words.Error("the way leads nowhere");
        int sides = words.Option("sides") ? words.Integer("the number of sides", 3, MaxCells) : 8;
        var spline = Smooth(points, words.Option("rings") ? words.Integer("the number of rings", 1, 16) : 4);
        var along = new Vector3[spline.Length];
        var across = new Vector3[spline.Length];
        var direction = Vector3.Normalize(points.Find(point => point != points[0]) - points[0]);
        for (int i = 0; i < spline.Length; i++)
        {
            var step = spline[Math.Min(i + 1, spline.Length - 1)] - spline[Math.Max(i - 1, 0)];
            if (step.LengthSquared() > Tiny) direction = Vector3.Normalize(step);   // none where the way turns back or has a point twice
            along[i] = direction;
            // Parallel transport: each ring keeps the previous ring's orientation as far as possible, so the tube does not twist.
            var before = i > 0 ? across[i - 1] : Math.Abs(along[0].Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
            float shared = Vector3.Dot(before, along[i]);
            var side = before - along[i] * shared;
            // After a right angle the previous orientation may be the new direction.
            across[i] = Vector3.Normalize(side.LengthSquared() > Tiny ? side : along[i - 1] * -shared);
        }
        return () => shape.AddGrid(sides, spline.Length - 1, at =>
        {
            int i = (int)MathF.Round(at.Y * (spline.Length - 1));
            var side = Vector3.Transform(across[i], Quaternion.CreateFromAxisAngle(along[i], -MathF.Tau * at.X));
            return spline[i] + side * float.Lerp(radius.X, radius.Y, at.Y);
        });
    }

    /// <summary>Subdivides a Catmull-Rom spline through the points.</summary>
    static Vector3[] Smooth(List<Vector3> points, int steps)
    {
        var spline = new Vector3[(points.Count - 1) * steps + 1];
        spline[^1] = points[^1];
        for (int i = 0; i < spline.Length - 1; i++)
        {
            int from = i / steps;
            float t = i % steps / (float)steps;
            var (a, b) = (points[from], points[from + 1]);
            var before = from > 0 ? points[from - 1] : 2 * a - b;
            var after = from + 2 < points.Count ? points[from + 2] : 2 * b - a;
            spline[i] = a + 0.5f * t * (b - before + t * (2 * before - 5 * a + 4 * b - after + t * (3 * a - before - 3 * b + after)));
        }
        return spline;
    }
}
