using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Res;
using EbonEngine;

namespace Client.Fx;

/// <summary>
/// An afterimage as an image effect of the main camera, for the view from above: a second camera samples the user layer at
/// intervals, and the samples accumulate and fade in a texture that is blended over the scene. Nothing in the client opens it:
/// <c>ModelData.OpenMotionGhost</c> opens <see cref="MotionGhost2"/>.
/// </summary>
public sealed partial class MotionGhost : ScriptBehaviour
{
    const int AccumulatePass = 0, BlendPass = 1, ClearPass = 2;
    const int TexWidth = 1024, TexHeight = 512;

    static readonly PropertyId PreviousTexId = "_PreviousTex", FallOffFactorId = "_FallOffFactor", GhostColorId = "_GhostColor";
    static readonly PropertyId CameraXOffsetId = "_CameraXOffset", CameraYOffsetId = "_CameraYOffset";

    /// <summary>The fraction of the accumulated image that is left after a frame.</summary>
    [Stored] float mFalloffFactor = 0.97f;
    [Stored] Color mGhostColor = Color.White;
    /// <summary>Seconds from <see cref="Close"/> until the textures are released, and between two samples.</summary>
    [Stored] float mCloseDelaytime = 2, mSampleIntervalTime = 0.15f;
    /// <summary>Only changes the size that is logged.</summary>
    [Stored] int mTextureScale = 2;

    Material? mMotionGhostMaterial;
    Camera? mGhostCamera;
    Vector3 mGhostCameraPrePos;
    /// <summary>The three textures are created and released together.</summary>
    RenderTexture? mGhostTex, mAccumulationTex, mPreGhostTex;
    /// <summary>Only its presence counts: whatever is on the user layer leaves the afterimage.</summary>
    IGhostModel? mGhostModel;
    float mCurCloseAccumulateTime, mCurSampleAccumulateTime;
    bool mOpen, sizeIsLogged;

    Camera? GhostCamera => mGhostCamera.OrNull();

    public void SetArg(IGhostModel? model, Color color, float sampleTime, int textureScale, float falloffFactor, float closeDelay)
    {
        mGhostModel = model;
        mGhostColor = color;
        mSampleIntervalTime = sampleTime;
        mTextureScale = textureScale;
        mFalloffFactor = falloffFactor;
        mCloseDelaytime = closeDelay;
        mCurSampleAccumulateTime = 0;
        if (ImageEffectManager.GetMainCamera() is { } main) mGhostCameraPrePos = main.Viewpoint.Transform.Position;
    }

    /// <summary>Does nothing on a device that cannot show the effect.</summary>
    public void Open()
    {
        if (mMotionGhostMaterial is not { } material || GhostCamera is not { } camera) return;
        mOpen = true;
        Enabled = true;
        InitTexture(material);
        camera.Target = mGhostTex;
        camera.Enabled = false;
        FollowMainCamera();
    }

    /// <summary>No more samples are taken, and the afterimage fades out.</summary>
    public void Close()
    {
        mCurCloseAccumulateTime = 0;
        mOpen = false;
        GhostCamera?.Target = null;
        GhostCamera?.Enabled = false;
    }

    public void SetDisable()
    {
        Close();
        Enabled = false;
        ReleaseTextures();
        mGhostModel = null;
    }

    protected override void OnCreated()
    {
        Enabled = false;
        if (!HardWareQuality.SupportImageEffects())
        {
            JLog.LogWarning("Disabling the Motion Ghost. Image effects are not supported !!");
            return;
        }
        mMotionGhostMaterial = EffectShaders.NewMaterial(ShaderManager.Instance.FindShader("J/ModelEffect/MotionGhost"));
        if (mMotionGhostMaterial is null) JLog.LogWarning("Disabling the Motion Ghost. MotionGhost shader are not supported !!");
        else mGhostCamera = CreateCamera();
    }

    protected override void OnDisabled() => GhostCamera?.Enabled = false;

    protected override void OnDestroyed()
    {
        SetDisable();
        Destroy(GhostCamera?.GameObject);
        Destroy(mMotionGhostMaterial);
    }

    static Camera CreateCamera()
    {
        var camera = new GameObject("motionGhostCamera") { KeptAcrossScenes = true }.Add<Camera>();
        if (ImageEffectManager.GetMainCamera() is { } main)
        {
            camera.CopyFrom(main);
            camera.Depth = main.Depth - 1;
        }
        camera.Enabled = false;
        camera.Transform.EulerAngles = new(90, 0, 0);
        camera.Clear = ClearMode.Color;
        camera.Background = new Color(0, 0, 0, 0);
        camera.LayerMask = 1 << CommonConst.UserLayer;
        return camera;
    }

    void InitTexture(Material material)
    {
        if (!sizeIsLogged) LogScreenSize();
        mGhostTex ??= Borrow();
        mAccumulationTex ??= Borrow();
        mPreGhostTex ??= Borrow();
        foreach (var texture in (ReadOnlySpan<RenderTexture>)[mGhostTex, mAccumulationTex, mPreGhostTex])
            Drawing.Copy(Texture.Black, texture, material, ClearPass);
        material.Set(PreviousTexId, mPreGhostTex);
        material.Set(FallOffFactorId, mFalloffFactor);
        material.Set(GhostColorId, mGhostColor);

        static RenderTexture Borrow()
        {
            var texture = RenderTexture.Borrow(TexWidth, TexHeight);
            texture.Wrap = WrapMode.Clamp;
            texture.Filter = FilterMode.Bilinear;
            return texture;
        }
    }

    /// <summary>Logs the size that would suit the screen. The textures keep their fixed size.</summary>
    void LogScreenSize()
    {
        sizeIsLogged = true;
        int longer = Math.Max(Screen.Width, Screen.Height);
        int side = (longer / Math.Max(1, mTextureScale)) switch { >= 1024 => 1024, < 256 => 256, _ => 512 };
        JLog.Log("Motion Ghost RenderTexture size width = {0}, height = {1}", side * Screen.Width / longer, side * Screen.Height / longer);
    }

    void ReleaseTextures()
    {
        if (mGhostTex is null) return;
        if (Drawing.Target is { } active && (active == mGhostTex || active == mAccumulationTex || active == mPreGhostTex)) Drawing.Target = null;
        mGhostTex.Return();
        mAccumulationTex!.Return();
        mPreGhostTex!.Return();
        mGhostTex = mAccumulationTex = mPreGhostTex = null;
    }

    void FollowMainCamera()
    {
        if (GhostCamera is not { } camera || ImageEffectManager.GetMainCamera() is not { } main) return;
        camera.Transform.Position = main.Viewpoint.Transform.Position;
        // The sample is stretched over the screen, whatever the texture's own proportions.
        camera.OwnProjection = main.Projection;
    }

    protected override void OnUpdate()
    {
        FollowMainCamera();
        if (mOpen) TakeSampleWhenDue();
        else if (mCurCloseAccumulateTime >= mCloseDelaytime) SetDisable();
        else mCurCloseAccumulateTime += Time.Delta;
    }

    /// <summary>Enables the camera for one frame. <see cref="OnImageEffect"/> takes its picture and disables it again.</summary>
    void TakeSampleWhenDue()
    {
        if (GhostCamera is not { Enabled: false } camera) return;
        camera.Enabled = mCurSampleAccumulateTime >= mSampleIntervalTime;
        mCurSampleAccumulateTime = camera.Enabled ? 0 : mCurSampleAccumulateTime + Time.Delta;
    }

    /// <summary>Tells the shader how far the scene has scrolled, so that the afterimage stays where it was in the world.</summary>
    protected override void OnBeforeRender()
    {
        if (mGhostModel is null || GhostCamera is not { } camera || ImageEffectManager.GetMainCamera() is not { } main) return;
        var position = camera.Transform.Position;
        // A perspective camera cannot project its own position.
        var scrolled = main.Orthographic ? main.WorldToScreen(mGhostCameraPrePos) - main.WorldToScreen(position) : Vector3.Zero;
        mMotionGhostMaterial!.Set(CameraXOffsetId, scrolled.X / Screen.Width);
        mMotionGhostMaterial.Set(CameraYOffsetId, scrolled.Y / Screen.Height);
        mGhostCameraPrePos = position;
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (GhostCamera is { } camera && mGhostModel is not null && mGhostTex is not null)
        {
            Drawing.Copy(camera.Enabled ? mGhostTex : Texture.Black, mAccumulationTex, mMotionGhostMaterial, AccumulatePass);
            Drawing.Copy(mAccumulationTex!, mPreGhostTex);
            Drawing.Copy(source, destination, mMotionGhostMaterial, BlendPass);
        }
        else Drawing.Copy(source, destination);
        GhostCamera?.Enabled = false;
    }
}
