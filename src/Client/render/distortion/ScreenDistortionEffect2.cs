using Client.Core;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Render;

/// <summary>
/// The cheap shock wave: the camera renders at a lower resolution and the refraction is computed at the vertices of a grid. Without
/// its shader it draws nothing, but still runs to its end and calls the script's callback.
/// </summary>
public sealed partial class ScreenDistortionEffect2 : ScriptBehaviour
{
    RadialWave wave = RadialWave.Default;
    Material? mDistortionMaterial;
    float mDownSampleCount = 2;
    LuaFunction? mEndCallBack;
    /// <summary>Seconds until <see cref="ImageEffectManager.Update"/> enables the effect.</summary>
    internal float mDelayTime;

    /// <summary>The centre is in viewport coordinates; radii, growth per frame and wave size are in screen widths.</summary>
    public void Init(
        float center_x, float center_y, float curValue, float deltaValue, float maxValue, float waveSize, float delayTime, float sampleCnt,
        LuaFunction? endCallBack)
    {
        wave = new(new(center_x, center_y), curValue, deltaValue, maxValue, waveSize == 0 ? 0 : MathF.Tau / waveSize);
        mDelayTime = delayTime;
        mDownSampleCount = sampleCnt;
        LuaScriptMgr.Replace(ref mEndCallBack, endCallBack);
    }

    protected override void OnCreated()
    {
        mDistortionMaterial = EffectShaders.NewMaterial(ShaderManager.Instance.FindShader("J/FX/ScreenDistortionEffect2"));
        if (mDistortionMaterial is null) JLog.LogWarningOrError("ScreenDistortionEffect J/FX/ScreenDistortionEffect2 shader create failed");
    }

    protected override void OnDestroyed()
    {
        DestroyNow(mDistortionMaterial);
        LuaScriptMgr.Replace(ref mEndCallBack, null);
    }

    protected override void OnUpdate()
    {
        if (!wave.Advance()) return;
        Enabled = false;
        EndCallback.CallOnce(ref mEndCallBack);
    }

    protected override void OnBeforeRender()
    {
        if (mDistortionMaterial is null) return;
        wave.WriteTo(mDistortionMaterial);
        OffscreenChain.Add(Camera.Current!, mDistortionMaterial, ImageEffectManager.PolygonMesh, mDownSampleCount);
    }
}
