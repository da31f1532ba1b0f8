using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>A cubic Bézier path whose control points are relative to its object's position.</summary>
public sealed partial class Bezier : ScriptBehaviour
{
    const int SegmentsPerDetail = 10;

    [Stored] public Vector3 startPoint = new(-5, 0, 0), endPoint = new(5, 0, 0), startTangent = new(-2, 0, 0), endTangent = new(2, 0, 0);
    [Stored] public int pathDetail = 5;
    /// <summary>The path that was calculated last, in world space and without repeated points.</summary>
    [Stored] public Vector3[] pathPoints = [];

    public void CalculatePath()
    {
        var origin = Transform.Position;
        pathPoints = [.. GetPoints(origin + startPoint, origin + startTangent, origin + endTangent, origin + endPoint, pathDetail).Distinct()];
    }

    /// <summary>Ten segments for each step of detail; detail 0 gives the first point alone, a negative one none.</summary>
    public static List<Vector3> GetPoints(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, int detail)
    {
        var points = new List<Vector3>();
        int segments = detail * SegmentsPerDetail;
        for (int i = 0; i <= segments; i++)
        {
            // In double precision, so that equal control points give exactly equal results.
            double t = i == 0 ? 0 : (double)i / segments, s = 1 - t;
            points.Add(new(Blend(0), Blend(1), Blend(2)));

            float Blend(int axis) => (float)(s * s * s * p0[axis] + 3 * t * s * s * p1[axis] + 3 * t * t * s * p2[axis] + t * t * t * p3[axis]);
        }
        return points;
    }
}
