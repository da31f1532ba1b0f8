using EbonEngine;

namespace Client.Render;

/// <summary>A camera component that records a command buffer for every render, run before the camera's image effects.</summary>
public abstract partial class PostProcessBase : ScriptBehaviour
{
    private protected readonly CommandBuffer commands = new();
    Camera? camera;

    /// <summary>The size of the camera's image; empty without a camera.</summary>
    private protected Rect CameraArea => camera.OrNull()?.PixelArea ?? default;

    /// <summary>Records a temporary texture of the camera's size, or of the overrides where they are above 0.</summary>
    /// <param name="readWrite">Ignored: the engine has no sRGB textures, so shaders convert colours themselves.</param>
    public void GetScreenSpaceTemporaryRT(
        CommandBuffer cmd, PropertyId nameID, int depthBufferBits = 0, TextureFormat colorFormat = TextureFormat.Rgba32, int readWrite = 0,
        FilterMode filter = FilterMode.Bilinear, int widthOverride = 0, int heightOverride = 0)
    {
        int width = widthOverride > 0 ? widthOverride : (int)CameraArea.Width;
        int height = heightOverride > 0 ? heightOverride : (int)CameraArea.Height;
        cmd.Borrow(nameID, width, height, depthBufferBits, filter, colorFormat);
    }

    public static float Exp2(float x) => float.Exp2(x);

    private protected abstract void Record();
    private protected virtual void OnAttached() { }

    protected override void OnEnabled() => Attach();

    protected override void OnDisabled()
    {
        if (camera != null)
        {
            camera.RemoveCommands(CameraEvent.BeforeImageEffects, commands);
            camera.UsesIntermediateTexture = GameObject.GetAll<PostProcessBase>().Exists(static other => other.Running);
        }
        camera = null;
        commands.Clear();
    }

    protected override void OnBeforeCulling()
    {
        if (camera == null) Attach();
        commands.Clear();
        Record();
    }

    void Attach()
    {
        camera = Get<Camera>();
        if (camera is null) return;
        camera.UsesIntermediateTexture = true;
        camera.AddCommands(CameraEvent.BeforeImageEffects, commands);
        OnAttached();
    }

    /// <summary>Copies the camera's image with a copy shader, whose pass 1 replaces NaN values, or plainly without one.</summary>
    private protected void CopyCameraImage(PropertyId target, Material? copy, bool replaceNan) =>
        commands.Copy(CommandTarget.Camera, target, copy, pass: copy != null && replaceNan ? 1 : 0);

    private protected static void SetKeyword(KeywordSet keywords, string keyword, bool on)
    {
        if (on) keywords.Add(keyword);
        else keywords.Remove(keyword);
    }
}
