using System.Numerics;

namespace EbonEngine;

/// <summary>A ribbon through a row of points that always shows its full width to the camera.</summary>
public sealed partial class LineRenderer : Renderer
{
    [Stored] Vector3[] points = [];
    [Stored] public float StartWidth = 1, EndWidth = 1;
    [Stored] public Color StartColor = Color.White, EndColor = Color.White;
    /// <summary>Off, the points move with the object.</summary>
    [Stored] public bool InWorld = true;

    readonly Mesh mesh = new() { Name = "Line" };
    Vector3[] corners = [];
    Vector2[] uvs = [];
    Color[] colors = [];

    public int PointCount { get => points.Length; set => Array.Resize(ref points, Math.Max(0, value)); }

    public void SetPoint(int index, Vector3 point) => points[index] = point;
    public Vector3 GetPoint(int index) => points[index];

    public override Bounds Bounds
    {
        get
        {
            var line = Bounds.Of(points);
            line.Size += new Vector3(Math.Max(StartWidth, EndWidth));
            return line.Transform(Place);
        }
    }

    internal override Mesh? Mesh => mesh;
    internal override Matrix4x4 Place => InWorld ? Matrix4x4.Identity : base.Place;

    internal override void Face(Camera camera)
    {
        int count = points.Length < 2 ? 0 : points.Length;
        if (corners.Length != count * 2) Resize(count);
        Matrix4x4.Invert(Place * camera.View, out var back);
        for (int i = 0; i < count; i++)
        {
            float part = (float)i / (count - 1);
            var along = points[Math.Min(i + 1, count - 1)] - points[Math.Max(i - 1, 0)];
            var sight = camera.Orthographic ? new Vector3(back.M31, back.M32, back.M33) : points[i] - back.Translation;
            var across = Vector3.Cross(sight, along);
            if (across.LengthSquared() > 0) across = Vector3.Normalize(across) * float.Lerp(StartWidth, EndWidth, part) / 2;
            (corners[i * 2], corners[i * 2 + 1]) = (points[i] - across, points[i] + across);
            colors[i * 2] = colors[i * 2 + 1] = Color.Lerp(StartColor, EndColor, part);
        }
        mesh.SetStream(VertexStream.Position, corners);
        mesh.SetStream(VertexStream.Color, colors);
    }

    void Resize(int count)
    {
        (corners, uvs, colors) = (new Vector3[count * 2], new Vector2[count * 2], new Color[count * 2]);
        for (int i = 0; i < uvs.Length; i++) uvs[i] = new(i / 2 / (count - 1f), i % 2);
        mesh.SetStream(VertexStream.Uv0, uvs);
        int[] triangles = new int[Math.Max(0, count - 1) * 6];
        for (int i = 0; i < triangles.Length; i++) triangles[i] = i / 6 * 2 + (i % 6) switch { 0 => 0, 1 => 1, 2 => 3, 3 => 3, 4 => 2, _ => 0 };
        mesh.SetTriangles(triangles);
    }
}
