using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Heat haze for a limited time, wherever objects of the layer "AirWall" cover the screen. A child camera renders those
/// objects into a mask. The effect waits out its delay while enabled and disables itself after its duration.
/// </summary>
public sealed partial class MaskScreenDistortionEffect : ScriptBehaviour
{
    const string MaskCameraName = "additionalDistortCam";
    static readonly PropertyId NoiseTexId = "_NoiseTex", DistortTimeFactorId = "_DistortTimeFactor", DistortStrengthId = "_DistortStrength";

    [Stored] float mDistortTimeFactor = 0.15f, mDistortStrength = 0.01f;
    [Stored] Texture? mNoiseTexture;
    /// <summary>Seconds before the distortion starts, and its duration.</summary>
    [Stored] float mDelayTime, mDuration = 10;
    /// <summary>The mask objects are drawn with their own shaders, and their alpha is the mask.</summary>
    [Stored] bool mUseAlphaMask;
    /// <summary>Takes the engine's shaders instead of the game's and applies the fields again in every frame.</summary>
    [Stored] bool mTestMode;
    [Stored] float mMaskTexDownSampleCount = 4, mMainTexDownSampleCount = 1;

    Shader? mMaskObjShader;
    Camera? mAdditionalCam;
    RenderTexture? mMaskRT;
    Material? mDistortionMaterial;
    bool mInited, mCanEnable, mBegined;
    /// <summary>Seconds into the delay, then into the duration.</summary>
    float mCurPassTime;

    /// <summary>The layer whose objects form the mask.</summary>
    internal static int SPECIALlAYER => CommonConst.AirWallLayer;

    /// <summary>Restarts the effect at the beginning of its delay.</summary>
    public void SetArg(
        float distortTimeFactor, float distortStrength, float delayTime, float duration, bool useAlphaMask, string? noiseTexture,
        float maskDownSample, float mainDownSample)
    {
        mDistortTimeFactor = distortTimeFactor;
        mDistortStrength = distortStrength;
        mDelayTime = delayTime;
        mDuration = duration;
        mUseAlphaMask = useAlphaMask;
        mNoiseTexture = SyncResLoader.LoadTextureFromBundle($"model/auxTexture/commonTexture/{noiseTexture}.ebon3d");
        mMaskTexDownSampleCount = maskDownSample;
        mMainTexDownSampleCount = mainDownSample;
        Stop();
    }

    protected override void OnUpdate()
    {
        mCurPassTime += Time.Delta;
        if (!mBegined)
        {
            if (mCurPassTime >= mDelayTime) Begin();
        }
        else if (mCurPassTime >= mDuration) Enabled = false;
        else if (mTestMode || mMaskRT is null || (mMaskRT.Width, mMaskRT.Height) != MaskSize) SetUpMask();
    }

    /// <summary>The scene's lens may have changed since the mask was set up, for instance with a story's shot.</summary>
    protected override void OnLateUpdate()
    {
        if (!mBegined || mAdditionalCam == null || Get<Camera>() is not { } camera) return;
        mAdditionalCam.OwnProjection = camera.Projection;
        mAdditionalCam.Viewport = camera.Viewpoint.Viewport;
    }

    protected override void OnBeforeRender()
    {
        if (mBegined) OffscreenChain.Add(Camera.Current!, mDistortionMaterial!, ImageEffectManager.PolygonMesh, mMainTexDownSampleCount);
    }

    protected override void OnDisabled() => Stop();

    protected override void OnDestroyed()
    {
        DestroyNow(mAdditionalCam.OrNull()?.GameObject);
        DestroyNow(mDistortionMaterial);
        mNoiseTexture = null;
    }

    void Begin()
    {
        if (!mInited) mCanEnable = FindShaders() && CreateMaskCamera();
        mInited = true;
        if (!mCanEnable)
        {
            Enabled = false;
            return;
        }
        mBegined = true;
        mCurPassTime = 0;
        SetUpMask();
    }

    void Stop()
    {
        mBegined = false;
        mCurPassTime = 0;
        if (mAdditionalCam != null)
        {
            mAdditionalCam.Enabled = false;
            mAdditionalCam.Target = null;
        }
        mMaskRT?.Return();
        mMaskRT = null;
    }

    bool FindShaders()
    {
        mDistortionMaterial = EffectShaders.NewMaterial(FindShader("J/ScreenEffect/MaskScreenDistortionEffect"));
        mMaskObjShader = FindShader("J/ScreenEffect/MaskObj");
        return mDistortionMaterial is not null && mMaskObjShader is not null;
    }

    Shader? FindShader(string name)
    {
        var shader = mTestMode ? Shader.Find(name) : ShaderManager.Instance.FindShader(name);
        if (shader.IsUsable()) return shader;
        JLog.LogWarningOrError("MaskScreenDistortionEffect {0} shader create failed", name);
        return null;
    }

    bool CreateMaskCamera()
    {
        if (Transform.Find(MaskCameraName) is not null)
        {
            JLog.LogWarning("Already have one MaskScreenDistortionEffect running, not support multiple MaskScreenDistortionEffect instance!");
            return false;
        }
        mAdditionalCam = new GameObject(MaskCameraName, Transform).Add<Camera>();
        return true;
    }

    (int Width, int Height) MaskSize
    {
        get
        {
            float divider = Math.Max(mMaskTexDownSampleCount, 1);
            return (Math.Max((int)(Screen.Width / divider), 1), Math.Max((int)(Screen.Height / divider), 1));
        }
    }

    void SetUpMask()
    {
        if (Get<Camera>() is not { } camera || mAdditionalCam == null)
        {
            Enabled = false;
            return;
        }
        mMaskRT?.Return();
        mMaskRT = RenderTexture.Borrow(MaskSize.Width, MaskSize.Height);

        MaskCamera.SetUp(mAdditionalCam, camera, mMaskRT, Color.Clear);
        mAdditionalCam.Transform.LocalPosition = Vector3.Zero;
        mAdditionalCam.Transform.LocalRotation = Quaternion.Identity;
        mAdditionalCam.LayerMask = 1 << SPECIALlAYER;
        mAdditionalCam.Depth = camera.Depth - 1;
        mAdditionalCam.Replacement = mUseAlphaMask ? null : mMaskObjShader;
        mAdditionalCam.Enabled = true;

        mDistortionMaterial!.Set(NoiseTexId, mNoiseTexture);
        mDistortionMaterial.Set(ShaderManager.MaskTexId, mMaskRT);
        mDistortionMaterial.Set(DistortTimeFactorId, mDistortTimeFactor);
        mDistortionMaterial.Set(DistortStrengthId, mDistortStrength);
    }
}
