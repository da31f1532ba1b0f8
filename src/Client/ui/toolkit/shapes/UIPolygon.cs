using Client.Script;
using System.Numerics;
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>Flat-coloured triangles. Their place among the other widgets is that of their depth, but panels do not clip them.</summary>
/// <remarks>A renderer of their own draws them. The widget's quad only reserves their place in the draw order.</remarks>
[Requires<MeshFilter>, Requires<MeshRenderer>]
public sealed partial class UIPolygon : UIWidget
{
    MeshRenderer render = null!;
    Mesh? mesh;
    /// <summary>A unique texture, which keeps other widgets out of the draw call.</summary>
    RenderTexture? tex;

    /// <summary>Never called, since it loads nothing.</summary>
    public LuaFunction? ResLoadCallback { get; set => LuaScriptMgr.Replace(ref field, value); }

    internal override WidgetType widgetType => WidgetType.Polygon;

    [HideFromLua]
    public override Material? material => render.SharedMaterial.OrNull();
    [HideFromLua]
    public override Texture? mainTexture => tex.OrNull();

    /// <summary>The colour is set on the material in <see cref="OnFill"/>, so an alpha change needs a refill.</summary>
    internal override bool hasOwnAlphas => true;

    /// <summary>
    /// Every three points make a triangle; leftover points are ignored. Logs an error and returns null for fewer than three.
    /// </summary>
    /// <param name="points">Units from the object's centre.</param>
    public static UIPolygon? Create(GameObject? parent, List<Vector2> points) => Create(parent, points.ToArray());
    /// <inheritdoc cref="Create(GameObject, List{Vector2})"/>
    public static UIPolygon? Create(GameObject? parent, Vector2[] points)
    {
        if (points.Length < 3)
        {
            JLog.LogError("Create UIPolygon vector is not valid");
            return null;
        }
        var child = PentoTools.AddChild(parent);
        child.Name = "Polygon";
        child.Add<MeshFilter>();
        child.Add<MeshRenderer>().SharedMaterial = new Material(ResCommon.FindShader("Unlit/Transparent Color"));
        var polygon = child.Add<UIPolygon>();
        polygon.SetPoints(points);
        return polygon;
    }

    void SetPoints(Vector2[] points)
    {
        (mWidth, mHeight) = SizeAround(points);
        SetCorners(Array.ConvertAll(points, static point => new Vector3(point, 0)));
    }

    void SetCorners(Vector3[] corners)
    {
        mesh = new Mesh { Name = Name, Vertices = corners };
        mesh.SetStream(VertexStream.Uv0, new Vector2[corners.Length]);
        mesh.SetTriangles(Enumerable.Range(0, corners.Length - corners.Length % 3).ToArray());
        Get<MeshFilter>()!.Mesh = mesh;
    }

    /// <summary>The smallest size around a centred pivot that contains all points.</summary>
    internal static (int Width, int Height) SizeAround(Vector2[] points)
    {
        var farthest = Vector2.Zero;
        foreach (var point in points) farthest = Vector2.Max(farthest, Vector2.Abs(point));
        return ((int)MathF.Round(farthest.X * 2), (int)MathF.Round(farthest.Y * 2));
    }

    /// <summary>Lets it be touched, within its shape only. A <see cref="UIEventListener"/> tells of the touches.</summary>
    public void EnableCollider() => GameObject.GetOrAdd<MeshCollider>().Mesh = mesh;

    protected override void OnCreated()
    {
        base.OnCreated();
        canDynamicBatch = false;   // its renderer is not part of a cached texture
        render = Get<MeshRenderer>()!;
        render.Enabled = false;   // until the widget has a draw call
        // A clone needs its own mesh and material, since it may outlive its original.
        if (Get<MeshFilter>()!.Mesh is not { } original) return;
        SetCorners(original.Vertices);
        if (material is { } shared) render.SharedMaterial = new Material(shared);
    }

    protected override void OnStart()
    {
        tex = RenderTexture.Borrow(10, 10);
        onDrawCallChanged = FollowDrawCall;
        base.OnStart();
        if (panel == null) render.Enabled = true;   // a shape in the scene
    }

    /// <summary>An invisible widget has no draw call.</summary>
    void FollowDrawCall(UIDrawCall? drawCall)
    {
        render.Enabled = drawCall is not null;
        if (drawCall is null) return;
        drawCall.DisableMeshRenderer();
        drawCall.onRenderQueueChanged = queue =>
        {
            if (material is { } own) own.RenderQueue = queue;
            if (panel != null) render.SortingOrder = panel.sortingOrder;
        };
    }

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        var shown = color with { A = finalAlpha };
        if (material is { } own) own.Color = shown;
        new QuadWriter(verts, uvs, cols, shown).Add(new Vector4(0, 0, 1, 1), new Vector4(0, 0, 1, 1));
    }

    protected override void OnRelease()
    {
        ResLoadCallback = null;
        tex?.Return();
        tex = null;
        DestroyNow(mesh);
    }
}
