/*
 * Builds a small village on a grid and lets a character walk through it by mouse clicks. Village
 * raises boxes and marks the cells below them as blocked; Ways hands that grid to the shared
 * MapInstance before it adds the walker, since a click asks the same instance for a way. Walker
 * turns a click into a ground point, stores the corners found and uses them up frame by frame.
 * Cell x and y correspond to world X and Z.
 */
using System.Numerics;
using Client.PathFinding;
using Client.Maps;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    /// <summary>Path finding in a village: a character walks to wherever you click, around houses and water, and a line shows the path.</summary>
    static void Ways()
    {
        AddCamera(new(24, 33, -1), new(68, 0, 0), sky).FieldOfView = 45;
        AddSun(new(48, 30, 0), new(1, 0.95f, 0.85f), 0.9f);
        Add(Mesh.CreatePlane(), Paint("Lit", new(0.55f, 0.68f, 0.42f)), new(24, 0, 13), new(6, 1, 4));
        var map = new Village();
        MapInstance.GetInstance().CreateZoneInfo(map.Zones, Village.Width, Village.Height);
        AddWalker(map);
    }

    static void AddWalker(Village map)
    {
        var body = Add(Mesh.CreateSphere(), Paint("Lit", new(0.88f, 0.30f, 0.22f)), map.PlaceOf(new(2, 2)), new(0.9f, 1.5f, 0.9f));
        var line = new GameObject("Way").Add<LineRenderer>();
        line.SharedMaterial = Paint("Sprite", Color.White);
        line.StartWidth = 0.18f;
        line.EndWidth = 0.18f;
        line.StartColor = new(1, 0.95f, 0.6f);
        line.EndColor = new(1, 0.6f, 0.2f);
        body.Add<Walker>().Begin(map, line);
    }
}

/// <summary>Houses, a pond and a fence with a gate.</summary>
sealed class Village
{
    public const int Width = 48, Height = 26;
    /// <summary>
    /// Indexed by x first, then y. Raise marks blocked cells and the others stay 0.
    /// </summary>
    public byte[][] Zones { get; } = [.. Enumerable.Range(0, Width).Select(static _ => new byte[Height])];

    public Village()
    {
        Material wall = Paint("Lit", new(0.90f, 0.84f, 0.74f)), roof = Paint("Lit", new(0.72f, 0.36f, 0.28f)), water = Paint("Lit", new(0.35f, 0.62f, 0.78f));
        // The fixed seed gives the same houses on each run, which pixel checks rely on.
        var random = new Random(5);
        for (int i = 0; i < 12; i++)
        {
            // Two rows of six. House 7 starts at x 12 or 13 and y 15 to 17. Columns are 7 apart
            // with a shift of at most 1 and a width of at most 5, so a free cell remains between
            // neighbours.
            int width = random.Next(3, 6), depth = random.Next(3, 5), x = 5 + i % 6 * 7 + random.Next(2), y = 3 + i / 6 * 12 + random.Next(3);
            Raise(x, y, width, depth, 1.6f, wall);
            Add(Mesh.CreateCube(), roof, PlaceOf(new(x, y)) + new Vector3(width - 1, 3.5f, depth - 1) / 2, new(width + 0.3f, 0.4f, depth + 0.3f));
        }
        Raise(20, 10, 9, 3, 0.06f, water);
        for (int x = 30; x < Width; x++)
            if (x != 38) Raise(x, 11, 1, 1, 0.7f, wall);
    }

    void Raise(int left, int top, int width, int depth, float height, Material material)
    {
        // PlaceOf gives a cell's centre, so half of width - 1 leads to the middle of the block:
        // left 20 and width 9 give 24.5.
        Add(Mesh.CreateCube(), material, PlaceOf(new(left, top)) + new Vector3(width - 1, height, depth - 1) / 2, new(width, height, depth));
        for (int x = left; x < left + width; x++)
            for (int y = top; y < top + depth; y++) Zones[x][y] = SceneConfig.ZONE_TYPE_BLOCK;
    }

    public Vector3 PlaceOf(AStarPoint cell) => new(cell.x + 0.5f, 0, cell.y + 0.5f);
}

/// <summary>Goes where the player clicks.</summary>
sealed partial class Walker : ScriptBehaviour
{
    const float Speed = 9;
    readonly List<Vector3> path = [];
    Village? map;
    LineRenderer? line;

    /// <summary>
    /// Must run before the first click, because GoTo uses both fields without a null check.
    /// </summary>
    public void Begin(Village village, LineRenderer shown)
    {
        map = village;
        line = shown;
    }

    protected override void OnUpdate()
    {
        if (Input.GetMouseButtonDown(0)) GoTo(Input.MousePosition);
        // Spends this frame's distance across several corners if need be: with 0.3 left and a
        // corner 0.1 away, 0.2 goes towards the next. A corner out of reach makes the rest
        // negative, which ends the loop and keeps that corner.
        for (float left = Speed * Time.Delta; path.Count > 0 && left > 0; )
        {
            var here = Transform.Position;
            var next = path[0];
            float distance = Vector3.Distance(here, next);
            Transform.Position = distance <= left ? next : here + (next - here) * (left / distance);
            left -= distance;
            if (left >= 0) path.RemoveAt(0);
        }
    }

    /// <summary>Walks to where the ray through this pixel hits the ground.</summary>
    void GoTo(Vector2 pixel)
    {
        var ray = Camera.Main!.ScreenToRay(new(pixel, 0));
        // Solves Origin.Y + t * Direction.Y = 0 for t, the point where the ray meets height 0.
        var ground = ray.Origin + ray.Direction * (-ray.Origin.Y / ray.Direction.Y);
        var here = Transform.Position;
        var instance = MapInstance.GetInstance();
        // With no way found, the walker carries on along its earlier path.
        if (!instance.FindWay(new(here.X, here.Z), new(ground.X, ground.Z), 0, false)) return;
        path.Clear();
        // Inserting at the front reverses the list from getPath, whose last point is walked to
        // first.
        foreach (var corner in instance.getPath()) path.Insert(0, map!.PlaceOf(corner));
        line!.PointCount = path.Count;
        for (int i = 0; i < path.Count; i++) line.SetPoint(i, path[i] + new Vector3(0, 0.15f, 0));
    }
}
