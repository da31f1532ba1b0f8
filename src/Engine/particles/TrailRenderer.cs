using System.Numerics;

namespace EbonEngine;

/// <summary>A ribbon along the way that its object has come, which shows its full width to the camera and ends after some time.</summary>
public sealed partial class TrailRenderer : QuadRenderer
{
    /// <summary>Each frame walks all points. Of a longer way the oldest part is forgotten before its time.</summary>
    const int MostPoints = 2048;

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
    readonly Ribbon ribbon = new();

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
        if (points.Count > 0 && !IsStepAway(points[^1].Place, place)) return;
        if (points.Count == MostPoints) points.RemoveAt(0);
        points.Add(new(place, now));
    }

    bool IsStepAway(Vector3 last, Vector3 place) => place != last && Vector3.DistanceSquared(last, place) >= PointDistance * PointDistance;

    internal override void Write(QuadBatch quads, Camera camera)
    {
        var place = Transform.Position;
        ribbon.Clear();
        ribbon.Add(place, 0);
        for (int i = points.Count - 1; i >= 0; i--)
            if (points[i].Place != place) ribbon.Add(points[i].Place, Math.Min((float)(Now - points[i].Time) / Duration, 1));
        ribbon.Write(quads, camera, (StartWidth, EndWidth), (StartColor, EndColor));
    }
}
