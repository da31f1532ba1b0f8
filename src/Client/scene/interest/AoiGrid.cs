using System.Numerics;

namespace Client.World;

/// <summary>
/// A spatial hash of entities by their current position. Each cell is a linked list through the entities themselves, so
/// moving allocates nothing.
/// </summary>
sealed class AoiGrid
{
    /// <summary>About the default hot radius: a query reads three by three cells.</summary>
    const float CellSize = 32;

    readonly Dictionary<(int X, int Y), AoiEntity> heads = [];

    public void Add(AoiEntity entity)
    {
        entity.Cell = CellOf(entity.curPos);
        entity.Previous = null;
        entity.Next = heads.GetValueOrDefault(entity.Cell);
        entity.Next?.Previous = entity;
        heads[entity.Cell] = entity;
    }

    public void Remove(AoiEntity entity)
    {
        entity.Next?.Previous = entity.Previous;
        if (entity.Previous is not null) entity.Previous.Next = entity.Next;
        else if (entity.Next is not null) heads[entity.Cell] = entity.Next;
        else heads.Remove(entity.Cell);
    }

    /// <summary>Moves the entity to the cell of its current position.</summary>
    public void Update(AoiEntity entity)
    {
        if (CellOf(entity.curPos) == entity.Cell) return;
        Remove(entity);
        Add(entity);
    }

    public void Clear() => heads.Clear();

    /// <summary>Adds every entity within the radius, and some beyond it, in no particular order.</summary>
    public void Query(Vector2 center, float radius, List<AoiEntity> found)
    {
        var first = CellOf(center - new Vector2(radius));
        var last = CellOf(center + new Vector2(radius));
        double cellsInRange = ((double)last.X - first.X + 1) * ((double)last.Y - first.Y + 1);
        if (cellsInRange >= heads.Count)
        {
            foreach (var head in heads.Values) AddCell(head, found);
            return;
        }
        // Far away, both ends are int.MaxValue, which an int would never pass.
        for (long x = first.X; x <= last.X; x++)
            for (long y = first.Y; y <= last.Y; y++) AddCell(heads.GetValueOrDefault(((int)x, (int)y)), found);
    }

    static void AddCell(AoiEntity? entity, List<AoiEntity> found)
    {
        for (; entity is not null; entity = entity.Next) found.Add(entity);
    }

    static (int X, int Y) CellOf(Vector2 position) => ((int)MathF.Floor(position.X / CellSize), (int)MathF.Floor(position.Y / CellSize));
}
