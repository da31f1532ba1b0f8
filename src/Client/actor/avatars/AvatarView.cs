using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>An avatar's main camera, and the render texture that it shares with the effect cameras. Colours in it are premultiplied by alpha.</summary>
/// <param name="lens">The orthographic size, or the field of view in degrees.</param>
sealed class AvatarView(Transform root, AvatarSize size, float lens, bool perspective)
{
    const int StencilDepthBits = 24;
    // The tenth of a degree is intended.
    static readonly Vector3 CameraOffset = new(0, 1, 10), CameraAngles = new(5, 180.1f, 0);

    Camera? FullAvatarCam;
    RenderTexture? mFullRenderTexture;
    Vector3 mInitCameraPos;

    /// <summary>Raised after the texture has been replaced. Listeners must stop using the old one.</summary>
    public event Action? TextureChanged;

    public AvatarSize Size => size;
    public Camera? Camera => FullAvatarCam.OrNull();
    public RenderTexture? Texture => mFullRenderTexture.OrNull();

    static int DefaultDepthBits => CommonConst.Avatar3DCameraUse24Depth ? 24 : 16;

    /// <summary>Creates the texture and the camera, unless they exist.</summary>
    public void InitCamera(Vector3 modelPosition)
    {
        mFullRenderTexture = Texture ?? Borrow(TextureFormat.Rgba32, DefaultDepthBits, CommonConst.AvatarUseAntiAliasing);
        if (Camera is not null) return;

        var camera = FullAvatarCam = new GameObject("UIAvatarCamera", root).Add<Camera>();
        camera.Clear = ClearMode.Color;
        camera.Background = Color.Clear;
        camera.LayerMask = 1 << CommonConst.AvatarLayer | 1 << CommonConst.AttachEffectLayer;
        camera.Near = 0.3f;
        camera.Far = 200;
        camera.Aspect = (float)size.Width / size.Height;
        camera.Depth = CommonConst.AvatarCameraDepth;
        camera.Orthographic = !perspective;
        if (perspective) camera.FieldOfView = lens;
        else camera.OrthographicSize = lens;
        camera.Target = mFullRenderTexture;
        camera.Transform.Position = mInitCameraPos = modelPosition + CameraOffset;
        camera.Transform.LocalEulerAngles = CameraAngles;
    }

    public void MoveCamera(Vector3 offset) => Camera?.Transform.Position = mInitCameraPos + offset;

    /// <summary>A camera with the placement and settings of the main one, running if that runs. Null without a main camera.</summary>
    public Camera? CopyCamera(string name)
    {
        if (Camera is not { } main) return null;
        var copy = new GameObject(name, root).Add<Camera>();
        copy.CopyFrom(main);
        copy.Hdr = false;
        copy.Samples = 1;
        copy.Enabled = main.Enabled;
        copy.Skipped = main.Skipped;
        return copy;
    }

    public void UseHalfFloats() => ReplaceTexture(TextureFormat.RgbaHalf, DefaultDepthBits, CommonConst.HDRAvatarUseAntiAliasing);

    /// <summary>Replaces a smaller depth buffer by one of 24 bits, which also turns off anti-aliasing. A half-float texture stays one.</summary>
    public void RequireStencil()
    {
        if (Texture is { DepthBits: <= 16 } texture) ReplaceTexture(texture.Format, StencilDepthBits, antiAliased: false);
    }

    public void Clear()
    {
        DestroyCamera(ref FullAvatarCam);
        Return(ref mFullRenderTexture);
    }

    public static void DestroyCamera(ref Camera? camera)
    {
        if (camera != null)
        {
            camera.Target = null;
            EngineObject.DestroyNow(camera.GameObject);
        }
        camera = null;
    }

    /// <summary>Gives a texture back to the temporary pool.</summary>
    public static void Return(ref RenderTexture? texture)
    {
        if (texture is null) return;
        if (ReferenceEquals(Drawing.Target, texture)) Drawing.Target = null;
        texture.Return();
        texture = null;
    }

    void ReplaceTexture(TextureFormat format, int depthBits, bool antiAliased)
    {
        if (Camera is not { } camera) return;
        Return(ref mFullRenderTexture);
        camera.Target = mFullRenderTexture = Borrow(format, depthBits, antiAliased);
        TextureChanged?.Invoke();
    }

    /// <summary>The texture is cleared, because an inactive avatar would show what the texture's last user drew.</summary>
    RenderTexture Borrow(TextureFormat format, int depthBits, bool antiAliased)
    {
        var texture = RenderTexture.Borrow(size.rtWidth, size.rtHeight, format, depthBits, samples: antiAliased ? 2 : 1);
        var active = Drawing.Target;
        Drawing.Target = texture;
        Drawing.Clear(ClearMode.Color, Color.Clear);
        Drawing.Target = active;
        return texture;
    }
}
