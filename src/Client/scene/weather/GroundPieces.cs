using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>Splashes or lying snow: a few meshes that take turns to move to the ground below the main camera.</summary>
sealed class GroundPieces
{
    readonly List<MeshFilter> list = [];
    /// <summary>Seconds until each piece moves.</summary>
    float[] times = [];
    PieceSet? pieces;
    GameObject? root;

    public required string PieceName { get; init; }
    /// <summary>Seconds between the first moves of two pieces.</summary>
    public required float Stagger { get; init; }
    /// <summary>Seconds between two moves of one piece; each move also picks a random mesh.</summary>
    public required float intervalChangeMesh { get; init; }

    bool open = true;
    int count = 4;

    public void SetPieces(PieceSet set) => pieces = set;

    /// <param name="open">Turned off during the weather, the pieces stay where they are until it ends.</param>
    /// <param name="count">A change shows when the weather is opened again.</param>
    public void Set(bool open, int count)
    {
        this.open = open;
        this.count = count;
    }

    /// <summary>The pieces stay hidden until <see cref="Show"/>.</summary>
    public void Create(Transform parent, Vector3 camera)
    {
        if (!open) return;
        root = new GameObject(PieceName + "_root", parent) { Active = false };
        times = new float[Math.Max(count, 0)];
        for (int i = 0; i < times.Length; i++)
        {
            list.Add(pieces!.CreatePiece(PieceName, i, root.Transform));
            list[i].Transform.LocalPosition = camera with { Y = 1 };
            times[i] = Stagger * i;
        }
    }

    public void Show() => root.OrNull()?.Active = true;

    public void Update(Vector3 camera, float deltaTime)
    {
        if (!open) return;
        for (int i = 0; i < list.Count; i++)
        {
            times[i] -= deltaTime;
            if (times[i] >= 0) continue;
            list[i].Transform.Position = camera with { Y = 0 };
            list[i].Mesh = pieces![GameRandom.Source.Next(PieceSet.meshCount)];
            times[i] = intervalChangeMesh;
        }
    }

    /// <summary>Each piece disappears when it would have moved.</summary>
    public void Release(float deltaTime)
    {
        if (!open) return;
        for (int i = 0; i < list.Count; i++)
        {
            times[i] -= deltaTime;
            if (times[i] < 0) list[i].GameObject.Active = false;
        }
    }

    public void Destroy()
    {
        EngineObject.DestroyNow(root);
        root = null;
        list.Clear();
        pieces?.Dispose();
        pieces = null;
    }
}
