using System.Numerics;
using System.Runtime.InteropServices;

namespace Client.World;

/// <summary>
/// Works out which markers enter and leave. The result is that of testing all pairs in the order in which the entities were added, but
/// a pass only looks at what has moved, its surroundings and the hot list. It runs no callbacks.
/// </summary>
sealed class AoiPairing
{
    public readonly record struct Change(bool Entered, AoiEntity Watcher, AoiEntity Marker);

    readonly record struct EntityPair(AoiEntity watcher, AoiEntity marker, int watcherVersion, int markerVersion)
    {
        public bool IsVoid => marker.Removed || watcher.version != watcherVersion || marker.version != markerVersion;
    }

    /// <summary>In the order in which they are paired.</summary>
    enum Product { StillWatcherMovingMarker, MovingWatcherStillMarker, BothMoving }

    readonly record struct Candidate(Product Product, AoiEntity Watcher, AoiEntity Marker);

    readonly AoiRadii radii = new();
    readonly AoiGrid watcherGrid = new(), markerGrid = new();
    readonly HashSet<AoiEntity> watchers = [];
    /// <summary>Markers between the enter radius and the hot radius, tested in every pass.</summary>
    readonly List<EntityPair> mHotEntityPair = [];
    /// <summary>
    /// The entities whose Move mark is set, in no order. Not a hash set: iterating one costs time in proportion to its largest size so
    /// far.
    /// </summary>
    readonly List<AoiEntity> moved = [];

    // Scratch lists of a pass.
    readonly List<AoiEntity> entities = [], nearby = [];
    readonly List<Candidate> candidates = [];

    public void SetRadii(int type, float enter, float leave)
    {
        radii.Set(type, enter, leave);
        foreach (var watcher in watchers) MarkMoved(watcher);
    }

    public void Add(AoiEntity entity)
    {
        Join(entity);
        MarkMoved(entity);
    }

    public void MoveTo(AoiEntity entity, Vector2 position)
    {
        entity.curPos = position;
        GridOf(entity).Update(entity);
        if (!(Vector2.DistanceSquared(position, entity.lastPos) > radii.mMoveRadis2)) return;   // also for NaN
        entity.lastPos = position;
        MarkMoved(entity);
    }

    /// <summary>Ends the entity's hot pairs. Its interests from the old role stay until a pass drops them.</summary>
    public void SwitchRole(AoiEntity entity)
    {
        Leave(entity);
        entity.isWatcher = !entity.isWatcher;
        entity.version++;
        Join(entity);
    }

    /// <summary>The markers that a watcher held become free, and are offered to the other watchers in the next pass.</summary>
    public void Remove(AoiEntity entity)
    {
        Leave(entity);
        ClearMoved(entity);
        entity.InterestOf?.Interests!.Remove(entity);
        foreach (var marker in CollectionsMarshal.AsSpan(entity.Interests))
        {
            marker.InterestOf = null;
            MarkMoved(marker);
        }
        // The hot pairs of a removed marker are dropped by the next pass.
        bool hasWatched = entity.isWatcher || entity.version > 0;
        if (hasWatched) RemoveHotPairsOf(entity);
    }

    public void Clear()
    {
        watcherGrid.Clear();
        markerGrid.Clear();
        watchers.Clear();
        mHotEntityPair.Clear();
        moved.Clear();
    }

    /// <summary>Hot: AoiBenchmark. Appends what has entered and left, in order.</summary>
    public void Run(List<Change> changes)
    {
        FlushPair(changes);
        if (moved.Count == 0) return;
        FlushInterestEntity(changes);
        DistributeEntity();
        GenPairList(changes);
    }

    void FlushPair(List<Change> changes)
    {
        var pairs = CollectionsMarshal.AsSpan(mHotEntityPair);
        int firstKept = pairs.Length;
        for (int i = pairs.Length - 1; i >= 0; i--)
        {
            var (watcher, marker, _, _) = pairs[i];
            var limits = radii[marker.type];
            float distance2 = watcher.DistanceSquared(marker);
            // The Hot mark is the marker's: the first of its pairs to end clears it, even if others remain.
            if (pairs[i].IsVoid || marker.InterestOf is not null || distance2 > limits.Hot2) marker.Hot = false;
            else if (distance2 < limits.Enter2)
            {
                AddToInterestList(watcher, marker, changes);
                marker.Hot = false;
            }
            else pairs[--firstKept] = pairs[i];
        }
        mHotEntityPair.RemoveRange(0, firstKept);
    }

    /// <summary>Only a watcher that has moved notices that a marker is gone.</summary>
    void FlushInterestEntity(List<Change> changes)
    {
        foreach (var entity in moved)
            if (entity.Interests is { Count: > 0 }) entities.Add(entity);
        entities.Sort(static (a, b) => a.order.CompareTo(b.order));

        foreach (var watcher in entities)
        {
            var interests = watcher.Interests!;
            int kept = 0;
            for (int i = 0; i < interests.Count; i++)
            {
                var marker = interests[i];
                if (watcher.DistanceSquared(marker) > radii[marker.type].Leave2)
                {
                    marker.InterestOf = null;
                    changes.Add(new(Entered: false, watcher, marker));
                }
                else interests[kept++] = marker;
            }
            interests.RemoveRange(kept, interests.Count - kept);
        }
        entities.Clear();
    }

    /// <summary>Collects the pairs near the entities that have moved. A marker that is not free keeps its Move mark until it is.</summary>
    void DistributeEntity()
    {
        foreach (var entity in moved)
            if (entity.isWatcher || entity.IsFree) entities.Add(entity);
        foreach (var entity in entities)
        {
            if (entity.isWatcher) CollectMarkersNear(entity);
            else CollectStillWatchersNear(entity);
            nearby.Clear();
        }
        foreach (var entity in entities) ClearMoved(entity);
        entities.Clear();
    }

    void CollectMarkersNear(AoiEntity watcher)
    {
        markerGrid.Query(watcher.curPos, radii.Reach, nearby);
        foreach (var marker in nearby)
            if (marker.IsFree) Collect(marker.Move ? Product.BothMoving : Product.MovingWatcherStillMarker, watcher, marker);
    }

    void CollectStillWatchersNear(AoiEntity marker)
    {
        watcherGrid.Query(marker.curPos, radii.Reach, nearby);
        foreach (var watcher in nearby)
            if (!watcher.Move) Collect(Product.StillWatcherMovingMarker, watcher, marker);
    }

    void Collect(Product product, AoiEntity watcher, AoiEntity marker)
    {
        if (watcher.DistanceSquared(marker) < radii[marker.type].Hot2) candidates.Add(new(product, watcher, marker));
    }

    void GenPairList(List<Change> changes)
    {
        candidates.Sort(static (a, b) => ((int)a.Product, a.Watcher.order, a.Marker.order).CompareTo(((int)b.Product, b.Watcher.order, b.Marker.order)));
        foreach (var (_, watcher, marker) in candidates)
        {
            if (watcher.DistanceSquared(marker) < radii[marker.type].Enter2) AddToInterestList(watcher, marker, changes);
            else
            {
                marker.Hot = true;
                mHotEntityPair.Add(new(watcher, marker, watcher.version, marker.version));
            }
        }
        candidates.Clear();
    }

    static void AddToInterestList(AoiEntity watcher, AoiEntity marker, List<Change> changes)
    {
        if (marker.InterestOf is not null) return;
        marker.InterestOf = watcher;
        (watcher.Interests ??= []).Add(marker);
        changes.Add(new(Entered: true, watcher, marker));
    }

    void RemoveHotPairsOf(AoiEntity watcher)
    {
        foreach (var pair in mHotEntityPair)
        {
            if (pair.watcher != watcher || pair.marker.Removed) continue;
            pair.marker.Hot = false;
            MarkMoved(pair.marker);
        }
        mHotEntityPair.RemoveAll(pair => pair.watcher == watcher);
    }

    void MarkMoved(AoiEntity entity)
    {
        if (entity.Move) return;
        entity.MovedIndex = moved.Count;
        moved.Add(entity);
    }

    void ClearMoved(AoiEntity entity)
    {
        if (!entity.Move) return;
        var last = moved[^1];
        moved[entity.MovedIndex] = last;
        last.MovedIndex = entity.MovedIndex;
        moved.RemoveAt(moved.Count - 1);
        entity.MovedIndex = -1;
    }

    void Join(AoiEntity entity)
    {
        GridOf(entity).Add(entity);
        if (entity.isWatcher) watchers.Add(entity);
    }

    void Leave(AoiEntity entity)
    {
        GridOf(entity).Remove(entity);
        watchers.Remove(entity);
    }

    AoiGrid GridOf(AoiEntity entity) => entity.isWatcher ? watcherGrid : markerGrid;
}
