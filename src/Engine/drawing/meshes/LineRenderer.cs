/*
 * Draws a band through stored points, blending width and colour from start to end. Write refills
 * the ribbon from the points on each call and hands it to the quad batch. Bounds uses the same
 * matrix as Write, so both must change together.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>A ribbon through a list of points that always faces the camera.</summary>
public sealed partial class LineRenderer : QuadRenderer
{
    [Stored] Vector3[] points = [];
    [Stored] public float StartWidth = 1, EndWidth = 1;
    [Stored] public Color StartColor = Color.White, EndColor = Color.White;
    /// <summary>If false, the points are in local space and the width scales with the object.</summary>
    [Stored] public bool InWorld = true;

    readonly Ribbon ribbon = new();

    /// <summary>
    /// New points are at the origin; a negative count becomes 0.
    /// </summary>
    public int PointCount { get => points.Length; set => Array.Resize(ref points, Math.Max(0, value)); }

    public void SetPoint(int index, Vector3 point) => points[index] = point;
    public Vector3 GetPoint(int index) => points[index];

    Matrix4x4 FromPoints => InWorld ? Matrix4x4.Identity : Transform.LocalToWorld;

    public override Bounds Bounds
    {
        get
        {
            var line = Bounds.Of(points);
            // The ribbon reaches beyond its points by its width.
            line.Size += new Vector3(Math.Max(StartWidth, EndWidth));
            return line.Transform(FromPoints);
        }
    }

    internal override void Write(QuadBatch quads, Camera camera)
    {
        var matrix = FromPoints;
        // The mean scale of the axes: scales of 1, 2 and 4 give 2.
        float scale = MathF.Cbrt(Math.Abs(matrix.GetDeterminant()));
        ribbon.Clear();
        // Progress counts points, not distance: three points give 0, 0.5 and 1.
        for (int i = 0; i < points.Length; i++) ribbon.Add(Vector3.Transform(points[i], matrix), i / (points.Length - 1f));
        ribbon.Write(quads, camera, (StartWidth * scale, EndWidth * scale), (StartColor, EndColor));
    }
}
