using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Renders the layers in its mask into the window or a texture. Cameras render in ascending <see cref="Depth"/>. A camera looks
/// along its object's +z and ignores the object's scale.
/// </summary>
public sealed partial class Camera : Behaviour
{
    // While a camera shows another one's view, the settings that the player sees are not its own: see Camera.Shot.cs.

    /// <summary>
    /// The place in the order of the cameras: lower numbers render first. Of cameras with the same number, the one that was enabled last
    /// renders last, over the others.
    /// </summary>
    [Stored] public float Depth;
    /// <summary>Only stored for scripts; the engine sends no pointer events to objects.</summary>
    [Stored] public int EventMask = -1;
    [Stored] public ClearMode Clear = ClearMode.Color;
    /// <summary>Null is the window.</summary>
    [Stored] public RenderTexture? Target;
    /// <summary>MSAA samples; 1 turns it off. Ignored by a camera that clears nothing, which renders directly into its target.</summary>
    [Stored] public int Samples = 1;
    /// <summary>Renders into a floating-point texture, so that image effects see colours above 1.</summary>
    [Stored] public bool Hdr;
    /// <summary>Forces rendering through an intermediate texture, even without MSAA, HDR or image effects.</summary>
    [Stored] public bool UsesIntermediateTexture;

    /// <summary>Does not render the camera with the frame, because its target needs no update.</summary>
    [System.ComponentModel.EditorBrowsable(System.ComponentModel.EditorBrowsableState.Never)]
    public bool Skipped { get; set; }

    /// <summary>
    /// If set, these override the matrices computed from the transform and the lens settings. They have the form of
    /// <see cref="View"/> and <see cref="Projection"/>.
    /// </summary>
    public Matrix4x4? OwnView, OwnProjection;

    /// <summary>
    /// If set, the scene is rendered into this texture, and only image effects write to the target. Depth goes into
    /// <see cref="DepthBuffer"/> if that is set, and can be sampled if that has the depth format.
    /// </summary>
    public RenderTexture? ColorBuffer { get; set; }
    public RenderTexture? DepthBuffer { get; set; }

    /// <summary>
    /// The cull distance of each layer; 0, or a missing entry, uses the far plane. An object is drawn until all of it is farther away: for an
    /// effect, all that its particles can reach.
    /// </summary>
    public float[]? LayerDistances { get; set; }

    /// <summary>
    /// The camera whose <see cref="LayerDistances"/> apply, measured from there; null for this one. A camera that renders mirrored
    /// objects or their shadows thus leaves out those that the viewer does not see.
    /// </summary>
    public Camera? DistancesFrom { get => field.OrNull(); set; }

    /// <summary>
    /// If set, replaces the shader of every material. With a non-empty <see cref="ReplacementTag"/>, only objects whose own
    /// shader has that tag are drawn, using the pass named after the tag's value and all unnamed passes.
    /// </summary>
    public Shader? Replacement { get; set; }
    public string? ReplacementTag { get; set; }

    /// <summary>
    /// The enabled camera on the object tagged "MainCamera". That object also runs the game: while it is off or destroyed, scripts
    /// get no "update" and buttons do not click. When an object above it is destroyed, it stays where it is, without a parent. To hide the
    /// scene, set Enabled = false on the camera, and keep it, since this is then null. A camera that draws an inset over the scene needs a
    /// higher <see cref="Depth"/>, or the scene covers it when it is shown again.
    /// </summary>
    public static Camera? Main => Engine.Current.Cameras.Main;
    /// <summary>The camera that is rendering right now, or null.</summary>
    public static Camera? Current => Engine.Current.Cameras.Current;
    /// <summary>The enabled cameras in rendering order.</summary>
    public static IReadOnlyList<Camera> All => Engine.Current.Cameras.Sorted();

    internal override void Join() => Engine.Current.Cameras.Add(this);
    internal override void Leave() => Engine.Current.Cameras.Remove(this);

    /// <summary>The viewport in pixels of the target, from the lower left.</summary>
    public Rect PixelArea => viewer?.PixelArea ?? AreaIn(Target.OrNull());

    internal Rect AreaIn(RenderTexture? texture) => AreaIn(texture, Shown.Viewport);

    static Rect AreaIn(RenderTexture? texture, Vector4 part)
    {
        var (_, _, width, height) = Drawing.AreaOf(texture);
        float left = MathF.Round(part.X * width), bottom = MathF.Round(part.Y * height);
        return new(left, bottom, MathF.Round((part.X + part.Z) * width) - left, MathF.Round((part.Y + part.W) * height) - bottom);
    }

    /// <summary>
    /// Copies another camera's settings and world pose, but not its enabled state or its colour and depth buffers: the copy
    /// renders into the target.
    /// </summary>
    public void CopyFrom(Camera other)
    {
        bool runs = Enabled;
        CopyFields(other);
        own = other.Present;
        Enabled = runs;
        ColorBuffer = DepthBuffer = null;
        var viewpoint = Engine.Current.Cameras.ShowsShots ? other.Viewpoint : other;
        OwnView = viewpoint.OwnView;
        OwnProjection = viewpoint.OwnProjection;
        Replacement = other.Replacement;
        ReplacementTag = other.ReplacementTag;
        LayerDistances = other.LayerDistances;
        DistancesFrom = other.DistancesFrom;
        Transform.Position = other.Transform.Position;
        Transform.Rotation = other.Transform.Rotation;
    }

    internal List<(CameraEvent When, CommandBuffer Buffer)> Commands { get; } = [];

    /// <summary>The buffer runs at that point of every render, after the buffers added earlier.</summary>
    public void AddCommands(CameraEvent when, CommandBuffer buffer)
    {
        ArgumentNullException.ThrowIfNull(buffer);
        Commands.Add((when, buffer));
    }
    public void RemoveCommands(CameraEvent when, CommandBuffer buffer) => Commands.Remove((when, buffer));
    /// <summary>Also ends what screen effects draw through this camera, until they are enabled again.</summary>
    public void RemoveAllCommands() => Commands.Clear();

    /// <summary>Renders immediately, even while disabled. Scripts may change the target and materials up to <c>OnBeforeRender</c>.</summary>
    public void Render() => Engine.Current.Cameras.Render(this);

    /// <summary>Whether any enabled renderer on its layers intersects its frustum now.</summary>
    [System.ComponentModel.EditorBrowsable(System.ComponentModel.EditorBrowsableState.Never)]
    public bool SeesAnyRenderer()
    {
        var renderers = Engine.Current.Cameras.Renderers;
        var frustum = new Frustum(View * Projection);
        int mask = ShownLayers;
        for (int i = 0; i < renderers.Count; i++)
            if ((mask & 1 << renderers[i].GameObject.Layer) != 0 && frustum.Sees(renderers[i].Bounds)) return true;
        return false;
    }

    /// <summary>World to view space: x right, y up, z forward.</summary>
    public Matrix4x4 View => Shot?.View ?? OwnView ?? ViewFrom(Transform);

    internal static Matrix4x4 ViewFrom(Transform eye) =>
        Matrix4x4.CreateTranslation(-eye.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(eye.Rotation));

    /// <summary>View to clip space: the near plane maps to -w, the far plane to +w.</summary>
    public Matrix4x4 Projection
    {
        get
        {
            if ((Shot ?? this).OwnProjection is { } given) return given;
            var shown = Shown;
            return Lens(shown.Orthographic, shown.OrthographicSize, shown.FieldOfView, AspectOf(shown), shown.Near, shown.Far);
        }
    }

    internal static Matrix4x4 Lens(bool orthographic, float orthographicSize, float fieldOfView, float aspect, float near, float far)
    {
        float depth = far - near;
        if (orthographic)
            return new(
                1 / (orthographicSize * aspect), 0, 0, 0,
                0, 1 / orthographicSize, 0, 0,
                0, 0, 2 / depth, 0,
                0, 0, -(far + near) / depth, 1);
        float focus = 1 / MathF.Tan(fieldOfView * MathF.PI / 360);
        return new(
            focus / aspect, 0, 0, 0,
            0, focus, 0, 0,
            0, 0, (far + near) / depth, 1,
            0, 0, -2 * far * near / depth, 0);
    }
}
