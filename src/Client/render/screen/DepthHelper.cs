using EbonEngine;

namespace Client.Render;

/// <summary>
/// Makes its camera render into colour and depth textures of its own and publishes a copy of the depth to all shaders
/// as "_DepthTexture". The textures keep the size that the camera had when <see cref="Init"/> ran.
/// </summary>
public sealed partial class DepthHelper : ScriptBehaviour
{
    static readonly PropertyId DepthTextureId = "_DepthTexture";

    /// <summary>Set permanently once any helper has found that the device can render to all three formats.</summary>
    public static bool support;

    public Camera? gameCamera;
    public RenderTexture? depthRT, colorRT, depthTex;
    readonly CommandBuffer _cbDepth = new() { Name = "DepthBuffer" };

    public RenderTexture? TargetBuffer => colorRT;

    /// <summary>
    /// Allocates the textures at the camera's present size, as the component does itself when it is added. False, and no change, when the
    /// device lacks one of the formats.
    /// </summary>
    public bool Init()
    {
        if (!SystemInfo.SupportsRendering(TextureFormat.R11G11B10Float) || !SystemInfo.SupportsRendering(TextureFormat.RHalf)
            || !SystemInfo.SupportsRendering(TextureFormat.Depth)) return false;
        support = true;
        if (gameCamera == null) return true;

        ReleaseTextures();
        depthRT = Borrow("MainDepthBuffer", TextureFormat.Depth, depthBits: 24);
        depthRT.Filter = FilterMode.Point;
        colorRT = Borrow("MainColorBuffer", TextureFormat.R11G11B10Float);
        depthTex = Borrow("SceneDepthTex", TextureFormat.RHalf);
        _cbDepth.Clear();
        _cbDepth.Copy(depthRT, depthTex);
        return true;
    }

    RenderTexture Borrow(string name, TextureFormat format, int depthBits = 0)
    {
        var area = gameCamera!.PixelArea;
        var texture = RenderTexture.Borrow(Math.Max((int)area.Width, 1), Math.Max((int)area.Height, 1), format, depthBits);
        texture.Name = name;
        return texture;
    }

    void ReleaseTextures()
    {
        if (depthTex != null && Shader.Globals.GetTexture(DepthTextureId) == depthTex) Shader.Globals.Set(DepthTextureId, (Texture?)null);
        depthRT.OrNull()?.Return();
        colorRT.OrNull()?.Return();
        depthTex.OrNull()?.Return();
        depthRT = colorRT = depthTex = null;
    }

    protected override void OnCreated()
    {
        gameCamera = Get<Camera>();
        Init();
    }

    protected override void OnEnabled()
    {
        if (support) gameCamera.OrNull()?.AddCommands(CameraEvent.AfterTransparent, _cbDepth);
    }

    protected override void OnBeforeCulling()
    {
        if (!support || gameCamera == null) return;
        gameCamera.ColorBuffer = colorRT;
        gameCamera.DepthBuffer = depthRT;
        Shader.Globals.Set(DepthTextureId, depthTex);
        // Such a camera draws over what others have drawn, but its texture still holds its last picture.
        if (Camera.Current is { Clear: ClearMode.Depth } camera && colorRT != null) Drawing.CopyTarget(camera.Target, colorRT);
    }

    /// <summary>Copies the image to the camera's target. The source is <see cref="colorRT"/>, or what earlier effects made of it.</summary>
    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination) => Drawing.Copy(source, destination);

    protected override void OnDisabled()
    {
        if (gameCamera == null) return;
        gameCamera.RemoveCommands(CameraEvent.AfterTransparent, _cbDepth);
        gameCamera.ColorBuffer = gameCamera.DepthBuffer = null;
    }

    protected override void OnDestroyed() => ReleaseTextures();
}
