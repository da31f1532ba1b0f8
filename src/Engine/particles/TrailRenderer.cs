using System.Numerics;

namespace EbonEngine;

/// <summary>A ribbon along the way that its object has come, which shows its full width to the camera and ends after some time.</summary>
public sealed partial class TrailRenderer : QuadRenderer
{
    readonly record struct Point(Vector3 Place, double Time);

    /// <summary>Seconds until the object's way is forgotten.</summary>
    [Stored] public float Duration = 1;
    /// <summary>How far the object goes from one point of the ribbon to the next.</summary>
    [Stored] public float PointDistance = 0.1f;
    /// <summary>At the object and at the end.</summary>
    [Stored] public float StartWidth = 1, EndWidth;
    [Stored] public Color StartColor = Color.White, EndColor = new(1, 1, 1, 0);

    /// <summary>From the end to the object.</summary>
    readonly List<Point> points = [];

    static double Now => Engine.Current.Clock.Now;

    /// <summary>Begins anew where the object is.</summary>
    public void Clear() => points.Clear();

    public override Bounds Bounds
    {
        get
        {
            Follow();
            var (min, max) = (Transform.Position, Transform.Position);
            foreach (var point in points) (min, max) = (Vector3.Min(min, point.Place), Vector3.Max(max, point.Place));
            var width = new Vector3(Math.Max(StartWidth, EndWidth) / 2);
            return Bounds.Between(min - width, max + width);
        }
    }

    internal override void Leave()
    {
        base.Leave();
        Clear();
    }

    /// <summary>Every camera looks for the trail in every frame, so this is where it takes notice of its way.</summary>
    void Follow()
    {
        double now = Now;
        int old = 0;
        while (old < points.Count && now - points[old].Time >= Duration) old++;
        points.RemoveRange(0, old);
        var place = Transform.Position;
        if (points.Count == 0 || Vector3.DistanceSquared(points[^1].Place, place) >= PointDistance * PointDistance) points.Add(new(place, now));
    }

    internal override void Write(QuadBatch quads, Camera camera)
    {
        double now = Now;
        var head = new Point(Transform.Position, now);
        if (points.Count == 0 || points.Count == 1 && points[0].Place == head.Place) return;
        var room = quads.Take(points.Count);
        Matrix4x4.Invert(camera.View, out var eye);
        var side = Vector3.Zero;
        (Vector3 Left, Vector3 Right, float Part, Color32 Color) before = default;
        for (int i = 0; i <= points.Count; i++)
        {
            var point = i < points.Count ? points[i] : head;
            var along = (i + 1 < points.Count ? points[i + 1] : head).Place - points[Math.Max(i - 1, 0)].Place;
            var sight = camera.Orthographic ? new Vector3(eye.M31, eye.M32, eye.M33) : point.Place - eye.Translation;
            // Where the object rests for a moment, the ribbon keeps its direction.
            if (Vector3.Cross(sight, along) is var turned && turned.LengthSquared() > 0) side = Vector3.Normalize(turned);
            float part = Math.Clamp((float)(now - point.Time) / Duration, 0, 1);
            var across = side * float.Lerp(StartWidth, EndWidth, part) / 2;
            var here = (Left: point.Place - across, Right: point.Place + across, Part: part, Color: (Color32)Color.Lerp(StartColor, EndColor, part));
            if (i > 0)
            {
                room.Places[i - 1] = new(before.Left, before.Right, here.Right, here.Left);
                room.Uvs[i - 1] = new(new(before.Part, 0), new(before.Part, 1), new(part, 1), new(part, 0));
                room.Colors[i - 1] = new(before.Color, before.Color, here.Color, here.Color);
            }
            before = here;
        }
        quads.Keep(points.Count);
    }
}
