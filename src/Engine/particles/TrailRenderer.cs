using System.Numerics;

namespace EbonEngine;

/// <summary>A camera-facing ribbon along the object's recent path.</summary>
public sealed partial class TrailRenderer : QuadRenderer
{
    /// <summary>Every frame iterates over all points, so beyond this count the oldest are dropped early.</summary>
    const int MaxPoints = 2048;

    readonly record struct Point(Vector3 Position, double Time);

    /// <summary>Seconds until a point of the trail expires.</summary>
    [Stored] public float Duration = 1;
    /// <summary>The minimum distance between two points, in world units.</summary>
    [Stored] public float PointDistance = 0.1f;
    /// <summary>The start is at the object, the end at the tail.</summary>
    [Stored] public float StartWidth = 1, EndWidth;
    [Stored] public Color StartColor = Color.White, EndColor = new(1, 1, 1, 0);

    /// <summary>Oldest first.</summary>
    readonly List<Point> points = [];
    readonly Ribbon ribbon = new();

    static double Now => Engine.Current.Clock.Now;

    /// <summary>Restarts the trail at the object's position.</summary>
    public void Clear() => points.Clear();

    public override Bounds Bounds
    {
        get
        {
            Follow();
            var (min, max) = (Transform.Position, Transform.Position);
            foreach (var point in points) (min, max) = (Vector3.Min(min, point.Position), Vector3.Max(max, point.Position));
            var width = new Vector3(Math.Max(StartWidth, EndWidth) / 2);
            return Bounds.Between(min - width, max + width);
        }
    }

    internal override void Leave()
    {
        base.Leave();
        Clear();
    }

    /// <summary>Records the path. Called from <see cref="Bounds"/>, which culling reads in every frame.</summary>
    void Follow()
    {
        double now = Now;
        int old = 0;
        while (old < points.Count && now - points[old].Time >= Duration) old++;
        points.RemoveRange(0, old);
        // Scripts read the bounds too, and outside of this scope a camera with a Shot is not where the player sees it.
        using var shots = Engine.Current.Cameras.ShowShots();
        var position = Transform.Position;
        if (points.Count > 0 && !IsStepAway(points[^1].Position, position)) return;
        if (points.Count == MaxPoints) points.RemoveAt(0);
        points.Add(new(position, now));
    }

    bool IsStepAway(Vector3 last, Vector3 position) => position != last && Vector3.DistanceSquared(last, position) >= PointDistance * PointDistance;

    internal override void Write(QuadBatch quads, Camera camera)
    {
        var position = Transform.Position;
        ribbon.Clear();
        ribbon.Add(position, 0);
        for (int i = points.Count - 1; i >= 0; i--)
            if (points[i].Position != position) ribbon.Add(points[i].Position, Math.Min((float)(Now - points[i].Time) / Duration, 1));
        ribbon.Write(quads, camera, (StartWidth, EndWidth), (StartColor, EndColor));
    }
}
