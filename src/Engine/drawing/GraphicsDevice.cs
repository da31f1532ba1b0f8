using System.Numerics;

namespace EbonEngine;

/// <summary>One draw: <see cref="Count"/> copies of a sub-mesh, at the places that start at <see cref="FirstPlace"/>.</summary>
public readonly record struct DrawCall(
    Mesh Mesh, int SubMesh, Material Material, int Pass, PropertySet? Overrides, int FirstPlace, int Count);

/// <summary>
/// The only boundary to the graphics library. It takes the engine's own meshes, materials and textures and uploads
/// what is newer than its copy, so the code above knows no handles. Nothing above it calls OpenGL.
/// </summary>
public abstract class GraphicsDevice : IDisposable
{
    /// <summary>What the driver calls the device and its interface. Empty without one.</summary>
    public virtual string Name => "";
    public virtual string Version => "";
    /// <summary>Megabytes; 0 where the driver does not tell.</summary>
    public virtual int MemorySize => 0;

    /// <summary>Null draws into the window.</summary>
    public abstract void SetTarget(RenderTexture? target, Vector4 viewport);
    public abstract void Clear(ClearMode mode, Color color);
    /// <summary>A camera's whole list at once: its places are one upload.</summary>
    public abstract void Draw(ReadOnlySpan<DrawCall> calls, ReadOnlySpan<Matrix4x4> places);
    public abstract void ReadPixels(Texture into);
    public abstract void Present(Window window);

    /// <summary>Throws with file and line when a body does not compile.</summary>
    public abstract void Compile(Shader shader);
    /// <summary>Uploads now, for those who drop the CPU copy afterwards.</summary>
    public abstract void Upload(Texture texture);
    public abstract void Upload(Mesh mesh);
    /// <summary>Safe from the finaliser thread; the release happens at the next present.</summary>
    public abstract void Release(int slot);
    public abstract bool Supports(TextureFormat format, bool asTarget);
    public virtual void Dispose() { }
}

/// <summary>Draws nothing and keeps the last finished frame, for tests and machines without a screen.</summary>
public sealed class RecordingDevice : GraphicsDevice
{
    List<RecordedDraw> current = [], last = [];
    RenderTexture? target;

    public IReadOnlyList<RecordedDraw> LastFrame => last;

    public override void SetTarget(RenderTexture? target, Vector4 viewport) => this.target = target;
    public override void Draw(ReadOnlySpan<DrawCall> calls, ReadOnlySpan<Matrix4x4> places)
    {
        foreach (var call in calls)
            current.Add(new(target, call, places.Slice(call.FirstPlace, call.Count).ToArray()));
    }
    public override void Present(Window window)
    {
        (last, current) = (current, last);
        current.Clear();
    }

    public override void Clear(ClearMode mode, Color color) { }
    public override void ReadPixels(Texture into) { }
    public override void Compile(Shader shader) { }
    public override void Upload(Texture texture) { }
    public override void Upload(Mesh mesh) { }
    public override void Release(int slot) { }
    public override bool Supports(TextureFormat format, bool asTarget) => true;
}

public sealed record RecordedDraw(RenderTexture? Target, DrawCall Call, Matrix4x4[] Places);
