using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>What a ray has hit. After a miss there is no collider, and asking for the object is an error.</summary>
/// <param name="Point">In the world.</param>
public readonly record struct RayHit(Collider Collider, Vector3 Point, float Distance)
{
    public GameObject GameObject => Collider.GameObject;
    public override string ToString() => Collider is null ? "no hit" : $"{GameObject.Name} at {Point}";
}

/// <summary>Raycasts against the scene's colliders, including triggers.</summary>
public static class Physics
{
    public const int AllLayers = -1;
    /// <summary>The layer that rays ignore unless their mask includes it.</summary>
    public const int RaycastExemptLayer = 2;
    public const int DefaultLayers = ~(1 << RaycastExemptLayer);

    /// <summary>
    /// Done when a ray can hit every mesh collider that is enabled now without delay. Before that, the first ray onto a large ground
    /// may hold up the frame for hundreds of milliseconds.
    /// </summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public static Wait Preparation => Wait.For(TriangleTree.Unfinished);

    /// <summary>The nearest hit, except on a <see cref="BoxCollider2D"/>. A box is not hit from inside.</summary>
    /// <param name="distance">In units; by default math.huge, no limit.</param>
    /// <param name="layers">Bit n stands for layer n, and -1 for all. By default all but <see cref="RaycastExemptLayer"/>.</param>
    public static bool Raycast(Ray ray, out RayHit hit, float distance = float.PositiveInfinity, int layers = DefaultLayers) =>
        Nearest(ray, distance, layers, flat: false, out hit);

    /// <summary>The nearest hit on a <see cref="BoxCollider2D"/>.</summary>
    /// <param name="distance">In units; by default math.huge, no limit.</param>
    /// <param name="layers">Bit n stands for layer n, and -1 for all. By default all but <see cref="RaycastExemptLayer"/>.</param>
    public static bool Raycast2D(Ray ray, out RayHit hit, float distance = float.PositiveInfinity, int layers = DefaultLayers) =>
        Nearest(ray, distance, layers, flat: true, out hit);

    /// <summary>The nearest hit between two points.</summary>
    /// <param name="layers">Bit n stands for layer n, and -1 for all. By default all but <see cref="RaycastExemptLayer"/>.</param>
    public static bool Linecast(Vector3 from, Vector3 to, out RayHit hit, int layers = DefaultLayers) =>
        Nearest(new(from, to - from), Vector3.Distance(from, to), layers, flat: false, out hit);

    /// <summary>Fills the list with one hit per collider, nearest first.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public static void RaycastAll(Ray ray, List<RayHit> hits, float distance = float.PositiveInfinity, int layers = DefaultLayers) =>
        All(ray, hits, distance, layers, flat: false);

    /// <summary>The same for <see cref="BoxCollider2D"/>s.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public static void RaycastAll2D(Ray ray, List<RayHit> hits, float distance = float.PositiveInfinity, int layers = DefaultLayers) =>
        All(ray, hits, distance, layers, flat: true);

    static void All(Ray ray, List<RayHit> hits, float distance, int layers, bool flat)
    {
        hits.Clear();
        Cast(ray, distance, layers, flat, hits, out _);
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    static bool Nearest(Ray ray, float distance, int layers, bool flat, out RayHit hit)
    {
        Cast(ray, distance, layers, flat, null, out hit);
        return hit.Collider is not null;
    }

    /// <summary>Two float ULPs, relative to the value.</summary>
    const float RoundingError = 2.4e-7f;

    /// <summary>Collects all hits into the list; without a list, finds only the nearest.</summary>
    static void Cast(Ray ray, float distance, int layers, bool flat, List<RayHit>? all, out RayHit nearest)
    {
        nearest = default;
        if (ray.Direction == Vector3.Zero) return;
        using var shots = Engine.Current.Cameras.ShowShots(); // what hangs on a camera is hit where it is seen
        Vector3 origin = ray.Origin, direction = Vector3.Normalize(ray.Direction), inverse = RayMath.Inverse(direction);
        // A ray along the common edge of two boxes must not slip through the rounding errors of both.
        var slack = (Vector3.Abs(origin) + Vector3.One) * RoundingError;
        foreach (ref readonly var entry in Engine.Current.Colliders.Current())
        {
            if (!RayMath.HitsBox(origin, inverse, entry.Min - slack, entry.Max + slack, out float entered) || entered > distance) continue;
            var collider = entry.Collider;
            if ((layers & 1 << collider.GameObject.Layer) == 0 || collider is BoxCollider2D != flat) continue;
            var toLocal = collider.Transform.WorldToLocal;
            Vector3 localOrigin = Vector3.Transform(origin, toLocal), localDirection = Vector3.TransformNormal(direction, toLocal);
            bool hits = collider.Hit(localOrigin, localDirection, out float found)
                || collider.Grazes(localOrigin, localDirection, Vector3.Abs(Vector3.TransformNormal(slack, toLocal)), out found);
            if (!hits || found > distance) continue;
            var hit = new RayHit(collider, origin + direction * found, found);
            if (all is not null) all.Add(hit);
            else
            {
                nearest = hit;
                distance = found;
            }
        }
    }
}
