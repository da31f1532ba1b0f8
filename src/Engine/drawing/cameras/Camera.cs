using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Draws what its mask lets through, into the window or a texture, in the order of <see cref="Depth"/>. It looks along
/// its object's +z; the scale of its object plays no part.
/// </summary>
public sealed partial class Camera : Behaviour
{
    [Stored] public float Depth, Near = 0.3f, Far = 1000, FieldOfView = 60, OrthographicSize = 5;
    [Stored] public bool Orthographic;
    [Stored] public int LayerMask = -1;
    /// <summary>For scripts to read and set. The engine itself tells no object of touches.</summary>
    [Stored] public int EventMask = -1;
    [Stored] public ClearMode Clear = ClearMode.Color;
    [Stored] public Color Background;
    [Stored] public Vector4 Viewport = new(0, 0, 1, 1);
    [Stored] public RenderTexture? Target;
    /// <summary>Above 1, edges are smoothed. A camera that wipes nothing draws straight into the picture before it, as that is.</summary>
    [Stored] public int Samples = 1;
    /// <summary>Keeps colours brighter than white until the image effects have seen them.</summary>
    [Stored] public bool Hdr;
    /// <summary>Draws into a texture of its own even where nothing else asks for that, and then into its target.</summary>
    [Stored] public bool DrawsApart;
    [Stored] float ownAspect;

    /// <summary>Frames skip it, because another camera hides all that it would show or its target needs no update. Unlike a disabled camera it stays <see cref="Main"/>.</summary>
    [System.ComponentModel.EditorBrowsable(System.ComponentModel.EditorBrowsableState.Never)]
    public bool Covered { get; set; }

    /// <summary>Set, they stand in for the matrices that placement and lens give.</summary>
    public Matrix4x4? OwnView, OwnProjection;

    /// <summary>
    /// Set, the picture is made in this texture and stays there; image effects take it from there to the target. Its depths
    /// go into <see cref="DepthBuffer"/> where that is set, and can be read as a texture if it has the format for depths.
    /// </summary>
    public RenderTexture? ColorBuffer { get; set; }
    public RenderTexture? DepthBuffer { get; set; }

    /// <summary>How far each layer is seen; 0 sees as far as the camera does.</summary>
    public float[]? LayerDistances { get; set; }

    /// <summary>
    /// Set, it draws everything in place of the materials' own shaders. With a tag that is not empty, it draws only objects
    /// whose own shader has that tag: with the pass that is named like the tag's value, and with unnamed passes.
    /// </summary>
    public Shader? Replacement { get; set; }
    public string? ReplacementTag { get; set; }

    /// <summary>The running camera on the object tagged "MainCamera".</summary>
    public static Camera? Main => Engine.Current.Cameras.Main;
    /// <summary>The one that draws right now.</summary>
    public static Camera? Current => Engine.Current.Cameras.Current;
    /// <summary>The running cameras in the order in which they draw.</summary>
    public static IReadOnlyList<Camera> All => Engine.Current.Cameras.Sorted();

    internal override void Join() => Engine.Current.Cameras.Add(this);
    internal override void Leave() => Engine.Current.Cameras.Remove(this);

    /// <summary>Width by height of the picture, unless it has been set; 0 returns to that.</summary>
    public float Aspect
    {
        get => ownAspect > 0 ? ownAspect : PixelArea is { Height: > 0 } area ? area.Width / area.Height : 1;
        set => ownAspect = value;
    }

    /// <summary>The part of its target that the camera fills, counted from the lower left.</summary>
    public Rect PixelArea => AreaIn(Target.OrNull());

    internal Rect AreaIn(RenderTexture? texture)
    {
        var (_, _, width, height) = Drawing.AreaOf(texture);
        float left = MathF.Round(Viewport.X * width), bottom = MathF.Round(Viewport.Y * height);
        return new(left, bottom, MathF.Round((Viewport.X + Viewport.Z) * width) - left, MathF.Round((Viewport.Y + Viewport.W) * height) - bottom);
    }

    /// <summary>
    /// Takes over every setting of another camera and its place in the world, but neither whether it runs nor its own
    /// colour and depth buffers: the copy draws into the target, where the other's picture and depths end up.
    /// </summary>
    public void CopyFrom(Camera other)
    {
        bool runs = Enabled;
        CopyFields(other);
        Enabled = runs;
        ColorBuffer = DepthBuffer = null;
        (OwnView, OwnProjection) = (other.OwnView, other.OwnProjection);
        (Replacement, ReplacementTag) = (other.Replacement, other.ReplacementTag);
        LayerDistances = other.LayerDistances;
        (Transform.Position, Transform.Rotation) = (other.Transform.Position, other.Transform.Rotation);
    }

    internal List<(CameraEvent When, CommandBuffer Buffer)> Commands { get; } = [];

    /// <summary>The buffer runs whenever the camera comes to that point, after those that were added before it.</summary>
    public void AddCommands(CameraEvent when, CommandBuffer buffer) => Commands.Add((when, buffer));
    public void RemoveCommands(CameraEvent when, CommandBuffer buffer) => Commands.Remove((when, buffer));
    public void RemoveAllCommands() => Commands.Clear();

    /// <summary>Draws now, also while disabled. Scripts may change target and materials up to the step before drawing.</summary>
    public void Render() => Engine.Current.Cameras.Render(this);

    /// <summary>Whether any running renderer on its layers lies in its view now.</summary>
    [System.ComponentModel.EditorBrowsable(System.ComponentModel.EditorBrowsableState.Never)]
    public bool SeesAnyRenderer()
    {
        var renderers = Engine.Current.Cameras.Renderers;
        var frustum = new Frustum(View * Projection);
        for (int i = 0; i < renderers.Count; i++)
            if ((LayerMask & 1 << renderers[i].GameObject.Layer) != 0 && frustum.Sees(renderers[i].Bounds)) return true;
        return false;
    }

    /// <summary>World to camera: x to the right, y up, z the distance ahead.</summary>
    public Matrix4x4 View => OwnView ?? ViewFrom(Transform);

    internal static Matrix4x4 ViewFrom(Transform eye) =>
        Matrix4x4.CreateTranslation(-eye.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(eye.Rotation));

    /// <summary>Camera to picture: the near plane becomes -w, the far plane +w.</summary>
    public Matrix4x4 Projection => OwnProjection ?? Lens(Orthographic, OrthographicSize, FieldOfView, Aspect, Near, Far);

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
