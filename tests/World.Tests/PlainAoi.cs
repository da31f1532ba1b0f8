/*
 * Keeps watchers and markers on a plane and adds "enter" and "leave" lines to the caller's list as
 * markers come near a watcher or fall behind. The other public methods prepare state and flags;
 * lines appear when Pass runs. Pass first settles the near misses waiting in hot, then the leaves
 * of moved entities, then pairs watchers and markers of which at least one has moved. A marker is
 * in at most one watcher's Interests at a time, and its Interest flag says so.
 */
using System.Numerics;

namespace World.Tests;

/// <summary>A reference implementation of the area of interest, which tests all pairs in every pass.</summary>
sealed class PlainAoi(List<string> heard)
{
    sealed class Entity
    {
        public int Type, TypeId, Version;
        public bool IsWatcher, Move = true, Hot, Interest;
        public Vector2 Position, LastPosition;
        public readonly List<Entity> Interests = [];
    }

    readonly List<Entity> entities = [];
    readonly List<(Entity Watcher, Entity Marker, int WatcherVersion, int MarkerVersion)> hot = [];
    readonly Dictionary<int, (float Enter, float Leave)> radii = [];
    /// <summary>
    /// Sets the step that MoveTo ignores. It starts at the default enter radius and can only
    /// shrink, so raising a type's radius later does not raise it.
    /// </summary>
    float leastEnter = 20;

    float Enter2(Entity marker) => MathF.Pow(radii.GetValueOrDefault(marker.Type, (20, 24)).Item1, 2);
    float Leave2(Entity marker) => MathF.Pow(radii.GetValueOrDefault(marker.Type, (20, 24)).Item2, 2);
    static float Distance2(Entity a, Entity b) => Vector2.DistanceSquared(a.Position, b.Position);
    Entity? Find(int type, int typeId) => entities.Find(entity => entity.Type == type && entity.TypeId == typeId);

    public void SetRadii(int type, float enter, float leave)
    {
        radii[type] = (enter, leave);
        leastEnter = Math.Min(leastEnter, enter);
        foreach (var entity in entities) entity.Move |= entity.IsWatcher;
    }

    public void Add(bool isWatcher, int type, int typeId, Vector2 position)
    {
        if (Find(type, typeId) is null)
            entities.Add(new() { IsWatcher = isWatcher, Type = type, TypeId = typeId, Position = position, LastPosition = position });
    }

    public void MoveTo(int type, int typeId, Vector2 position)
    {
        if (Find(type, typeId) is not { } entity) return;
        entity.Position = position;
        // Position changes at once, but Move waits until the entity is more than half of
        // leastEnter from LastPosition. With 20, a step of 10 is not enough (100 <= 100); small
        // steps add up because LastPosition stays.
        if (Vector2.DistanceSquared(position, entity.LastPosition) <= leastEnter * leastEnter / 4) return;
        entity.LastPosition = position;
        entity.Move = true;
    }

    public void ChangeRole(int type, int typeId, bool isWatcher)
    {
        if (Find(type, typeId) is not { } entity || entity.IsWatcher == isWatcher) return;
        entity.IsWatcher = isWatcher;
        // Makes the versions stored with this entity's hot pairs stale, so the next Pass drops
        // them.
        entity.Version++;
    }

    public void Remove(int type, int typeId)
    {
        if (Find(type, typeId) is not { } gone) return;
        entities.Remove(gone);
        foreach (var entity in entities) entity.Interests.Remove(gone);
        // Markers that the gone watcher held become free and count as moved, so the next Pass
        // tests them even against watchers that stand still.
        foreach (var marker in gone.Interests) (marker.Interest, marker.Move) = (false, true);
        foreach (var pair in hot.Where(pair => pair.Watcher == gone)) (pair.Marker.Hot, pair.Marker.Move) = (false, true);
        hot.RemoveAll(pair => pair.Watcher == gone || pair.Marker == gone);
    }

    public void Pass()
    {
        // Runs backwards so that RemoveAt does not shift pairs still to be visited. With an enter
        // radius of 20, a pair waits while its squared distance is from 400 to 1000, enters below
        // that and is dropped above.
        for (int i = hot.Count - 1; i >= 0; i--)
        {
            var (watcher, marker, watcherVersion, markerVersion) = hot[i];
            float distance2 = Distance2(watcher, marker);
            bool dropped = watcher.Version != watcherVersion || marker.Version != markerVersion || marker.Interest || distance2 > Enter2(marker) * 2.5f;
            if (!dropped && distance2 >= Enter2(marker)) continue;
            if (!dropped) Enter(watcher, marker);
            marker.Hot = false;
            hot.RemoveAt(i);
        }

        foreach (var watcher in entities.Where(static entity => entity.Move))
            foreach (var marker in watcher.Interests.FindAll(marker => Distance2(watcher, marker) > Leave2(marker)))
            {
                marker.Interest = false;
                watcher.Interests.Remove(marker);
                heard.Add($"leave {marker.Type} {marker.TypeId}");
            }

        var watchers = entities.Where(static entity => entity.IsWatcher).ToLookup(static entity => entity.Move);
        var markers = entities.Where(static entity => !entity.IsWatcher && !entity.Hot && !entity.Interest).ToLookup(static entity => entity.Move);
        // The lookups are already filled, so clearing Move regroups nothing. Markers that are hot
        // or held are not in them and keep their flag.
        foreach (var entity in watchers[true].Concat(markers[true])) entity.Move = false;
        foreach (var (watcherMoves, markerMoves) in new[] { (false, true), (true, false), (true, true) })
            foreach (var watcher in watchers[watcherMoves])
                foreach (var marker in markers[markerMoves])
                {
                    if (Distance2(watcher, marker) < Enter2(marker)) Enter(watcher, marker);
                    else if (Distance2(watcher, marker) < Enter2(marker) * 2.5f)
                    {
                        marker.Hot = true;
                        hot.Add((watcher, marker, watcher.Version, marker.Version));
                    }
                }
    }

    void Enter(Entity watcher, Entity marker)
    {
        if (marker.Interest) return;
        marker.Interest = true;
        watcher.Interests.Add(marker);
        heard.Add($"enter {marker.Type} {marker.TypeId}");
    }
}
