/*
 * Turns a list of points into a strip of quads, widened at right angles to the line of sight so
 * that it faces the camera. Points are added in order along the strip and stay until cleared, so
 * one list can be written for several cameras.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>Builds a camera-facing strip of quads through world-space points.</summary>
sealed class Ribbon
{
    /// <summary>Part runs from 0 at the start of the strip to 1 at its end, and drives width, colour and UV.</summary>
    readonly List<(Vector3 Position, float Part)> points = [];

    public void Clear() => points.Clear();
    public void Add(Vector3 position, float part) => points.Add((position, part));

    public void Write(QuadBatch quads, Camera camera, (float Start, float End) width, (Color Start, Color End) color)
    {
        // Each quad spans two neighbouring points: three points give two quads, and fewer than two
        // give none.
        int count = points.Count - 1;
        if (count < 1) return;
        var reserved = quads.Reserve(count);
        Matrix4x4.Invert(camera.View, out var eye);
        // Remains zero, and the strip without width, until a point yields a usable direction.
        var side = Vector3.Zero;
        (Vector3 Left, Vector3 Right, float Part, Color32 Color) before = default;
        for (int i = 0; i <= count; i++)
        {
            var (position, part) = points[i];
            // Measured from the previous point to the next, so the quads meeting at a point share
            // one edge; an end point uses its single neighbour.
            var along = points[Math.Min(i + 1, count)].Position - points[Math.Max(i - 1, 0)].Position;
            var sight = camera.Orthographic ? new Vector3(eye.M31, eye.M32, eye.M33) : position - eye.Translation;
            var turned = Vector3.Cross(sight, along);
            // Coincident points keep the previous side vector.
            if (turned.LengthSquared() > 0) side = Vector3.Normalize(turned);
            // Half to each side: a width of 2 puts the edges 1 unit from the point.
            var across = side * float.Lerp(width.Start, width.End, part) / 2;
            var here = (Left: position - across, Right: position + across, Part: part, Color: (Color32)Color.Lerp(color.Start, color.End, part));
            if (i > 0)
            {
                reserved.Positions[i - 1] = new(before.Left, before.Right, here.Right, here.Left);
                reserved.Uvs[i - 1] = new(new(before.Part, 0), new(before.Part, 1), new(part, 1), new(part, 0));
                reserved.Colors[i - 1] = new(before.Color, before.Color, here.Color, here.Color);
            }
            before = here;
        }
        quads.Commit(count);
    }
}
