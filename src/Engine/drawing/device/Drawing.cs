using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Immediate-mode drawing into the active target, outside the cameras' draw lists. In an update, draw into a texture: the cameras
/// render the window afterwards.
/// </summary>
public static class Drawing
{
    /// <summary>Swaps front and back faces until it is reset. If set while a camera renders, it is restored when that camera finishes.</summary>
    public static bool InvertCulling { get => Engine.Current.Device.InvertCulling; set => Engine.Current.Device.InvertCulling = value; }

    /// <summary>The active render target; null is the window. A rendering camera sets its own.</summary>
    public static RenderTexture? Target { get => Engine.Current.Device.Target.Color; set => Engine.Current.Device.SetTarget(DrawTarget.Whole(value.OrNull())); }

    /// <summary>Clears the active target.</summary>
    public static void Clear(ClearMode mode, Color color) => Engine.Current.Device.Clear(mode, color);

    /// <summary>
    /// Draws a mesh with one pass of a material, or with all of them, as the camera sees it that is rendering or was the last to
    /// render. In an update that is the interface's camera, unless another one's <see cref="Camera.Render"/> comes before.
    /// </summary>
    /// <param name="matrix">From the mesh's space to the world, as <see cref="Transform.LocalToWorld"/>.</param>
    /// <param name="subMesh">From 0.</param>
    /// <param name="pass">From 0; -1, as by default, draws with all passes.</param>
    public static void DrawMesh(Mesh mesh, in Matrix4x4 matrix, Material material, int subMesh = 0, int pass = -1, PropertySet? overrides = null)
    {
        if (mesh == null || material == null || !mesh.Drawable || mesh.IndexCount(subMesh) == 0) return;
        bool isMirrored = matrix.GetDeterminant() < 0;
        Draw(new(mesh, subMesh, material, material.Shader.Usable, Pass: 0, overrides, FirstInstance: 0, Count: 1, isMirrored), pass, matrix);
    }

    /// <summary>Draws a sub-mesh of a renderer with another material, using the renderer's transform, bones and light map.</summary>
    /// <param name="subMesh">From 0.</param>
    /// <param name="pass">From 0; -1, as by default, draws with all passes.</param>
    public static void DrawRenderer(Renderer renderer, Material material, int subMesh = 0, int pass = -1)
    {
        if (renderer == null || material == null) return;
        if (Camera.Current is { } camera) renderer.Face(camera);
        if (renderer.Mesh.OrNull() is not { Drawable: true } mesh) return;
        var (first, count) = renderer.SubMeshesIn(mesh);
        if ((uint)subMesh >= count || mesh.IndexCount(first + subMesh) == 0) return;
        var matrix = renderer.WorldMatrix;
        bool isMirrored = matrix.GetDeterminant() < 0;
        var call = new DrawCall(mesh, first + subMesh, material, material.Shader.Usable, Pass: 0, renderer.Overrides,
            FirstInstance: 0, Count: 1, isMirrored)
        {
            BonesPerVertex = renderer.BonesPerVertex, LightMap = renderer.LightMap,
        };
        Draw(call, pass, matrix, [renderer.Detail]);
    }

    /// <summary>Draws each pair of the mesh's vertices as a line in world space.</summary>
    internal static void DrawLines(Mesh mesh, Material material) =>
        Draw(new(mesh, SubMesh: 0, material, material.Shader.Usable, Pass: 0, Overrides: null, FirstInstance: 0, Count: 1, Mirrored: false)
        {
            IsLines = true,
        }, pass: -1, Matrix4x4.Identity);

    /// <summary>Draws one pass, or all of them for -1.</summary>
    static void Draw(in DrawCall call, int pass, in Matrix4x4 matrix, ReadOnlySpan<DrawDetail> details = default)
    {
        int count = call.Shader.Passes.Count, end = pass < 0 ? count : Math.Min(pass + 1, count);
        for (int i = Math.Max(pass, 0); i < end; i++) Engine.Current.Device.Draw([call with { Pass = i }], [matrix], details);
    }

    /// <summary>
    /// Blits a texture to a target (null is the window), through a material that receives it as its main texture. The target stays
    /// active.
    /// </summary>
    /// <param name="pass">From 0; -1, as by default, draws with all passes.</param>
    public static void Copy(Texture source, RenderTexture? target = null, Material? material = null, int pass = -1) =>
        Engine.Current.Blitter.Copy(source, DrawTarget.Whole(target), material, pass);

    /// <summary>
    /// Copies what has been drawn into a target (null is the window) so far into a texture of any size, with its depth, so that
    /// a camera can go on drawing there.
    /// </summary>
    public static void CopyTarget(RenderTexture? source, RenderTexture target)
    {
        using var targets = TemporaryTargets.Begin();
        var from = DrawTarget.Whole(source.OrNull());
        var colors = targets.Borrow((int)from.Area.Width, (int)from.Area.Height);
        Engine.Current.Device.CopyPixels(from.Color, from.Area, colors);
        Copy(colors, target);
        Engine.Current.Device.CopyDepths(from, DrawTarget.Whole(target));
    }

    internal static Rect AreaOf(RenderTexture? target) =>
        target is null ? new(0, 0, Screen.Width, Screen.Height) : new(0, 0, target.Width, target.Height);
}
