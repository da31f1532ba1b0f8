using System.Numerics;

namespace EbonEngine;

/// <summary>The points during rendering at which a camera runs its command buffers.</summary>
public enum CameraEvent { AfterTransparent, BeforeImageEffects }

/// <summary>
/// The source or destination of a command: a texture, a temporary texture borrowed under a property name, or the current image of
/// the camera that runs the buffer.
/// </summary>
public readonly record struct CommandTarget(Texture? Texture, PropertyId Borrowed = default)
{
    public static CommandTarget Camera => default;

    public static implicit operator CommandTarget(Texture texture) => new(texture);
    public static implicit operator CommandTarget(PropertyId borrowed) => new(null, borrowed);
    public static implicit operator CommandTarget(string borrowed) => new(null, borrowed);
}

/// <summary>
/// A recorded list of rendering commands that a camera runs in every render. Materials, meshes and textures are read when the
/// commands run. Recording again after <see cref="Clear"/> allocates nothing.
/// </summary>
public sealed class CommandBuffer
{
    enum Kind { Borrow, Return, Copy, SetTarget, ClearTarget, DrawMesh, DrawRenderer, SetTexture, SetVector }

    struct Command
    {
        public Kind Kind;
        public CommandTarget Source, Target;
        public PropertyId Property;
        public int Width, Height, DepthBits, Samples, SubMesh, Pass;
        public TextureFormat Format;
        public FilterMode Filter;
        public ClearMode Mode;
        public Vector4 Vector;
        public Mesh? Mesh;
        public Renderer? Renderer;
        public Matrix4x4 WorldMatrix;
        public Material? Material;
        public PropertySet? Overrides;
    }

    readonly List<Command> commands = [];

    public string Name { get; set; } = "";

    public void Clear() => commands.Clear();

    /// <summary>
    /// Borrows a temporary texture until <see cref="Return"/> or the end of the camera's render, and sets it as a global shader
    /// property.
    /// </summary>
    public void Borrow(PropertyId name, int width, int height, int depthBits = 0, FilterMode filter = FilterMode.Bilinear,
        TextureFormat format = TextureFormat.Rgba32, int samples = 1) =>
        commands.Add(new()
        {
            Kind = Kind.Borrow, Property = name, Width = width, Height = height,
            DepthBits = depthBits, Filter = filter, Format = format, Samples = samples,
        });

    public void Return(PropertyId name) => commands.Add(new() { Kind = Kind.Return, Property = name });

    /// <summary>Blits the source to the target, through one pass of a material or all of them (-1).</summary>
    public void Copy(CommandTarget source, CommandTarget target, Material? material = null, int pass = -1) =>
        commands.Add(new() { Kind = Kind.Copy, Source = source, Target = target, Material = material, Pass = pass });

    /// <summary>Sets the render target of the following draws. Initially it is the camera's image.</summary>
    public void SetTarget(CommandTarget target) => commands.Add(new() { Kind = Kind.SetTarget, Target = target });

    public void ClearTarget(ClearMode mode, Color color) =>
        commands.Add(new() { Kind = Kind.ClearTarget, Mode = mode, Vector = new(color.R, color.G, color.B, color.A) });

    public void DrawMesh(Mesh mesh, in Matrix4x4 matrix, Material material, int subMesh = 0, int pass = -1, PropertySet? overrides = null) =>
        commands.Add(new()
        {
            Kind = Kind.DrawMesh, Mesh = mesh, WorldMatrix = matrix, Material = material,
            SubMesh = subMesh, Pass = pass, Overrides = overrides,
        });

    /// <summary>Draws a sub-mesh of a renderer with its state at execution time, without culling.</summary>
    public void DrawRenderer(Renderer renderer, Material material, int subMesh = 0, int pass = -1) =>
        commands.Add(new() { Kind = Kind.DrawRenderer, Renderer = renderer, Material = material, SubMesh = subMesh, Pass = pass });

    public void SetGlobal(PropertyId property, CommandTarget texture) => commands.Add(new() { Kind = Kind.SetTexture, Property = property, Source = texture });
    public void SetGlobal(PropertyId property, Vector4 value) => commands.Add(new() { Kind = Kind.SetVector, Property = property, Vector = value });

    internal void Run(CameraPass camera)
    {
        // Drawing may run scripts that change the list.
        for (int i = 0; i < commands.Count; i++) Run(commands[i], camera);
    }

    static void Run(in Command command, CameraPass camera)
    {
        var device = Engine.Current.Device;
        switch (command.Kind)
        {
            case Kind.Borrow:
                camera.Lend(command.Property, command.Width, command.Height, command.Format, command.DepthBits, command.Samples, command.Filter);
                break;
            case Kind.Return: camera.TakeBack(command.Property); break;
            case Kind.Copy: camera.Copy(command.Source, command.Target, command.Material.OrNull(), command.Pass); break;
            case Kind.SetTarget: device.SetTarget(camera.TargetOf(command.Target)); break;
            case Kind.ClearTarget: device.Clear(command.Mode, new(command.Vector.X, command.Vector.Y, command.Vector.Z, command.Vector.W)); break;
            case Kind.DrawMesh:
                Drawing.DrawMesh(command.Mesh!, command.WorldMatrix, command.Material!, command.SubMesh, command.Pass, command.Overrides);
                break;
            case Kind.DrawRenderer: Drawing.DrawRenderer(command.Renderer!, command.Material!, command.SubMesh, command.Pass); break;
            case Kind.SetTexture: Shader.Globals.Set(command.Property, camera.TextureOf(command.Source)); break;
            case Kind.SetVector: Shader.Globals.Set(command.Property, command.Vector); break;
        }
    }
}
