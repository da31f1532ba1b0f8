using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Where panels have their photographs taken: a camera that sees only a layer of its own, and a grid over the whole view,
/// of which each photograph shows only the cells that hold something.
/// </summary>
sealed class StaticStage
{
    const int Cells = 10, Corners = Cells + 1;
    const string OwnLayer = "UI_UP_2";

    static StaticStage? stage;

    readonly Camera drawCamera;
    readonly Vector3[] commonVerts = new Vector3[Corners * Corners];
    readonly Vector2[] commonUVs = new Vector2[Corners * Corners];
    readonly bool[] marked = new bool[Cells * Cells];
    readonly List<int> triangles = [];

    /// <summary>The main root of the user interface, in whose space the grid lies.</summary>
    public Transform Root { get; }
    /// <summary>The object "PanelStaticDrawRoot".</summary>
    public Transform Parent { get; }

    /// <summary>Null while there is no user interface, or no layer for it.</summary>
    public static StaticStage? Find()
    {
        if (Layers.Find(OwnLayer) < 0 || UIRoot.ActiveMainRoot is not { } root || root.GameObject.GetInChildren<UIPanel>() is not { } panel) return null;
        bool canStay = stage is not null && stage.Root == root.Transform && stage.drawCamera != null && stage.Parent != null;
        if (!canStay) stage = new StaticStage(root.Transform);
        stage!.Cover(panel.localCorners);
        return stage;
    }

    StaticStage(Transform root)
    {
        Root = root;
        Parent = new GameObject("PanelStaticDrawRoot", UIDrawCall.Root).Transform;

        var holder = new GameObject("DrawCamera", root);
        holder.Transform.Position = root.Position - 5 * Vector3.UnitZ;
        drawCamera = holder.Add<Camera>();
        drawCamera.Enabled = false;
        drawCamera.LayerMask = Layers.Mask(OwnLayer);
        drawCamera.Orthographic = true;
        drawCamera.OrthographicSize = 1;
        drawCamera.Far = 10;
        drawCamera.Background = Color.Black;
    }

    /// <summary>Lays the grid over the view, whose shape changes with the window's.</summary>
    void Cover(Vector3[] corners)
    {
        float width = Math.Abs(corners[2].X - corners[0].X), height = Math.Abs(corners[1].Y - corners[0].Y);
        for (int i = 0; i < commonVerts.Length; i++)
        {
            var place = new Vector2(i % Corners, i / Corners) / Cells;
            commonUVs[i] = place;
            commonVerts[i] = new(width * (place.X - 0.5f), height * (place.Y - 0.5f), 0);
        }
    }

    /// <summary>Draws the draw calls into the picture, and gives the mesh those cells of the grid that they reach.</summary>
    public void Photograph(ReadOnlySpan<UIDrawCall> run, RenderTexture picture, Mesh mesh)
    {
        Array.Clear(marked);
        int layer = Layers.Find(OwnLayer), before = run[0].GameObject.Layer;
        foreach (var drawCall in run)
        {
            drawCall.RememberAlphaBlending();
            // The picture's alpha becomes the part of what lies behind that still shows.
            drawCall.SetAlphaBlending(BlendFactor.Zero, BlendFactor.OneMinusSourceAlpha);
            drawCall.GameObject.Layer = layer;
            if (drawCall.mesh is { } shape) Mark(shape.Bounds.Transform(drawCall.cachedTransform.LocalToWorld * Root.WorldToLocal));
        }
        drawCamera.Target = picture;
        drawCamera.Render();
        drawCamera.Target = null;
        foreach (var drawCall in run)
        {
            drawCall.SetAlphaBlending(drawCall.SrcAlphaBlendMode, drawCall.DstAlphaBlendMode);
            drawCall.GameObject.Layer = before;
        }
        Show(mesh);
    }

    void Mark(Bounds region)
    {
        for (int row = 0; row < Cells; row++)
            for (int column = 0; column < Cells; column++)
            {
                Vector3 min = commonVerts[row * Corners + column], max = commonVerts[(row + 1) * Corners + column + 1];
                bool meets = Math.Max(min.X, region.Min.X) < Math.Min(max.X, region.Max.X) && Math.Max(min.Y, region.Min.Y) < Math.Min(max.Y, region.Max.Y);
                marked[row * Cells + column] |= meets;
            }
    }

    void Show(Mesh mesh)
    {
        triangles.Clear();
        for (int cell = 0; cell < marked.Length; cell++)
        {
            if (!marked[cell]) continue;
            int corner = cell / Cells * Corners + cell % Cells;
            triangles.AddRange([corner, corner + Corners, corner + Corners + 1, corner + Corners + 1, corner + 1, corner]);
        }
        mesh.SetStream(VertexStream.Position, commonVerts);
        mesh.SetStream(VertexStream.Uv0, commonUVs);
        mesh.SetTriangles(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(triangles));
    }
}
