using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Renders runs of draw calls into render textures for <see cref="StaticDrawing"/>. It owns a camera with a layer of its own, and a grid
/// over the view: a cached texture is drawn only in the grid cells that its run covers, which saves fill rate.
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

    /// <summary>The main UI root, in whose space the grid lies.</summary>
    public Transform Root { get; }
    /// <summary>The object "PanelStaticDrawRoot".</summary>
    public Transform Parent { get; }

    /// <summary>Null while there is no UI root or the layer is not defined.</summary>
    public static StaticStage? Find()
    {
        if (Layers.Find(OwnLayer) < 0 || UIRoot.ActiveMainRoot is not { } root || root.GameObject.GetInChildren<UIPanel>() is not { } panel) return null;
        bool canStay = stage is not null && stage.Root == root.Transform && stage.drawCamera != null && stage.Parent != null;
        if (!canStay) stage = new StaticStage(root.Transform);
        stage!.FitGrid(panel.localCorners);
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

    /// <summary>Fits the grid to the view, whose aspect ratio follows the screen's.</summary>
    void FitGrid(Vector3[] corners)
    {
        float width = Math.Abs(corners[2].X - corners[0].X), height = Math.Abs(corners[1].Y - corners[0].Y);
        for (int i = 0; i < commonVerts.Length; i++)
        {
            var place = new Vector2(i % Corners, i / Corners) / Cells;
            commonUVs[i] = place;
            commonVerts[i] = new(width * (place.X - 0.5f), height * (place.Y - 0.5f), 0);
        }
    }

    /// <summary>Renders the draw calls into the texture, and fills the mesh with the grid cells that they overlap.</summary>
    public void RenderToTexture(ReadOnlySpan<UIDrawCall> run, RenderTexture texture, Mesh mesh)
    {
        Array.Clear(marked);
        int layer = Layers.Find(OwnLayer), before = run[0].GameObject.Layer;
        foreach (var drawCall in run)
        {
            drawCall.RememberAlphaBlending();
            // The texture's alpha becomes the transmittance: how much of the background still shows.
            drawCall.SetAlphaBlending(BlendFactor.Zero, BlendFactor.OneMinusSourceAlpha);
            drawCall.GameObject.Layer = layer;
            if (drawCall.mesh is { } shape) Mark(shape.Bounds.Transform(drawCall.cachedTransform.LocalToWorld * Root.WorldToLocal));
        }
        drawCamera.Target = texture;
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
