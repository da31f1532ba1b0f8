using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>
/// Falling rain or snow: three groups of meshes, one above the other in front of the weather's camera. A group that has
/// fallen out of sight returns to the top with other meshes.
/// </summary>
sealed class FallingGroups
{
    const int groupCount = 3;
    /// <summary>The vertical distance between the groups when they are created.</summary>
    const float MeshHeight = 15;

    readonly List<Transform> groupList = [];
    PieceSet? pieces;

    public required string GroupName { get; init; }
    public required string PieceName { get; init; }
    /// <summary>How far in front of the camera the groups fall.</summary>
    public required float Offset { get; init; }
    public required float startHeight { get; init; }
    public required float hideHeight { get; init; }

    int groupChildCount = 2;
    /// <summary>Units per second.</summary>
    public required float speed { get; set; }

    /// <summary>A group has fallen all the way since the weather began.</summary>
    public bool HasLanded { get; private set; }
    public bool IsEmpty => groupList.Count == 0;

    public void SetPieces(PieceSet set) => pieces = set;

    /// <param name="groupChildCount">Meshes in each group; a change shows when the weather is opened again.</param>
    public void Set(int groupChildCount, float speed)
    {
        this.groupChildCount = groupChildCount;
        this.speed = speed;
    }

    public void Create(Transform parent, Vector3 camera)
    {
        for (int i = 0; i < groupCount; i++)
        {
            var group = new GameObject(GroupName, parent).Transform;
            group.LocalPosition = camera + new Vector3(0, i * MeshHeight, Offset);
            groupList.Add(group);
        }
        for (int i = 0; i < groupCount * groupChildCount; i++) pieces!.CreatePiece(PieceName, i, groupList[i % groupCount]);
    }

    public void Update(Vector3 camera, float wind, float deltaTime)
    {
        foreach (var group in groupList)
        {
            // Later, a group is only placed in front of the camera when it returns to the top.
            if (!HasLanded) group.Position = InFrontOf(camera, group.Position.Y);
            Fall(group, wind, deltaTime);
            float overshoot = hideHeight - group.Position.Y;
            if (overshoot <= 0) continue;
            group.Position = InFrontOf(camera, startHeight - overshoot % (startHeight - hideHeight));
            // Only new groups may have the last mesh.
            foreach (var piece in group.Children) piece.Get<MeshFilter>()?.Mesh = pieces![GameRandom.Source.Next(PieceSet.meshCount - 1)];
            HasLanded = true;
        }
    }

    /// <summary>Lets the groups finish their fall without recycling them.</summary>
    public void Release(float wind, float deltaTime)
    {
        // A wind as fast as the fall would keep the tilted groups from landing, and the wind no longer changes now.
        bool neverLands = speed <= Math.Abs(wind);
        for (int i = groupList.Count - 1; i >= 0; i--)
        {
            Fall(groupList[i], wind, deltaTime);
            if (groupList[i].Position.Y >= hideHeight && !neverLands) continue;
            EngineObject.DestroyNow(groupList[i].GameObject);
            groupList.RemoveAt(i);
        }
    }

    public void Destroy()
    {
        foreach (var group in groupList) EngineObject.DestroyNow(group.GameObject);
        groupList.Clear();
        pieces?.Dispose();
        pieces = null;
        HasLanded = false;
    }

    Vector3 InFrontOf(Vector3 camera, float height) => new(camera.X, height, camera.Z + Offset);

    void Fall(Transform group, float wind, float deltaTime)
    {
        group.Translate(new Vector3(wind, -speed, 0) * deltaTime);
        float curAngle = wind == 0 ? 0 : float.RadiansToDegrees(MathF.Atan(wind / speed));
        group.EulerAngles = new(0, 0, curAngle);
    }
}
