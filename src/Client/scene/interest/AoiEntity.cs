using System.Numerics;

namespace Client.World;

/// <summary>A watcher or a marker of the area of interest.</summary>
sealed class AoiEntity(long order, int type, int typeId)
{
    /// <summary>Entities are paired in the order in which they were added.</summary>
    public readonly long order = order;
    public readonly int type = type, typeId = typeId;

    public bool isWatcher;
    /// <summary>Incremented on each change of role, which invalidates the entity's hot pairs.</summary>
    public int version;
    public Vector2 curPos;
    /// <summary>Its position when it last counted as moved.</summary>
    public Vector2 lastPos;

    /// <summary>Its index in the list of moved entities, or -1.</summary>
    public int MovedIndex = -1;
    /// <summary>The entity has moved and must be paired again.</summary>
    public bool Move => MovedIndex >= 0;
    /// <summary>The marker is on the hot list.</summary>
    public bool Hot;
    public bool Removed;
    /// <summary>The one watcher that is interested in this marker.</summary>
    public AoiEntity? InterestOf;
    /// <summary>The markers that this watcher is interested in, oldest first; null before the first.</summary>
    public List<AoiEntity>? Interests;

    // Owned by the grid: the entity's cell and its neighbours in that cell's list.
    public (int X, int Y) Cell;
    public AoiEntity? Previous, Next;

    /// <summary>A marker that is hot or has entered takes no part in pairing.</summary>
    public bool IsFree => !Hot && InterestOf is null;

    public float DistanceSquared(AoiEntity other) => Vector2.DistanceSquared(curPos, other.curPos);
}
