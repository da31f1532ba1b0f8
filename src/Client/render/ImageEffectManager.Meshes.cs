using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Render;

// The shared grids that cover the screen in clip space.
partial class ImageEffectManager
{
    static Mesh? m_PolygonMesh, m_SquareMesh;

    /// <summary>A grid of 30 x 25 vertices. It can only be set to null, which destroys it.</summary>
    [System.Diagnostics.CodeAnalysis.AllowNull]
    internal static Mesh PolygonMesh
    {
        get => SharedGrid(ref m_PolygonMesh, nameof(PolygonMesh), 30, 25);
        set => DestroyGrid(ref m_PolygonMesh, value, "Do not set ImageEffectManager m_PolygonMesh any other null value");
    }

    /// <summary>A grid of 2 x 2 vertices. It can only be set to null, which destroys it.</summary>
    [System.Diagnostics.CodeAnalysis.AllowNull]
    internal static Mesh SquareMesh
    {
        get => SharedGrid(ref m_SquareMesh, nameof(SquareMesh), 2, 2);
        set => DestroyGrid(ref m_SquareMesh, value, "Do not set ImageEffectManager m_SquareMesh any other null value");
    }

    /// <summary>A grid from -1 to 1 on x and y, with positions only. Both sizes count vertices and are at least 2.</summary>
    internal static Mesh CreateMesh(int width, int height)
    {
        var vertices = new Vector3[width * height];
        for (int row = 0; row < height; row++)
            for (int column = 0; column < width; column++)
                vertices[column + row * width] = new(2f * column / (width - 1) - 1, 2f * row / (height - 1) - 1, 0);

        var triangles = new List<int>((width - 1) * (height - 1) * 6);
        for (int row = 0; row < height - 1; row++)
            for (int column = 0; column < width - 1; column++)
            {
                int lower = column + row * width, upper = lower + width;
                triangles.AddRange([lower, upper, upper + 1, lower, upper + 1, lower + 1]);
            }
        return new Mesh { Vertices = vertices, Triangles = [.. triangles] };
    }

    static Mesh SharedGrid(ref Mesh? grid, string name, int width, int height)
    {
        if (grid != null) return grid;
        grid = CreateMesh(width, height);
        grid.Name = name;
        return grid;
    }

    static void DestroyGrid(ref Mesh? grid, Mesh? value, string refusal)
    {
        if (value != null)
        {
            JLog.LogError(refusal);
            return;
        }
        EngineObject.Destroy(grid);
        grid = null;
    }
}
