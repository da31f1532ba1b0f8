namespace EbonEngine;

/// <summary>The running cameras and renderers, and the drawing of a frame.</summary>
sealed class CameraList
{
    public readonly List<Renderer> Renderers = [];
    public readonly DrawList DrawList = new();
    readonly List<Camera> cameras = [];

    public void Add(Camera camera) => cameras.Add(camera);
    public void Remove(Camera camera) => cameras.Remove(camera);

    public void Draw(GraphicsDevice device) { }
}
