using EbonEngine;

namespace Client.Render;

/// <summary>The renderers that the main camera draws after its post-processing in this frame.</summary>
sealed class SceneHud
{
    readonly List<Renderer> SceneHudRenderList = [];
    int frame;

    public void Add(Renderer renderer)
    {
        DropEarlierFrames();
        SceneHudRenderList.Add(renderer);
    }

    public void Record(CommandBuffer commands)
    {
        DropEarlierFrames();
        commands.SetTarget(CommandTarget.Camera);
        foreach (var renderer in SceneHudRenderList)
            if (renderer != null && renderer.SharedMaterial is { } material) commands.DrawRenderer(renderer, material);
        SceneHudRenderList.Clear();
    }

    /// <summary>A camera does not render in every frame, for instance while the window has no size.</summary>
    void DropEarlierFrames()
    {
        if (frame != Time.Frame) SceneHudRenderList.Clear();
        frame = Time.Frame;
    }
}
