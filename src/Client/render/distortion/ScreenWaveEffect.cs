using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>Waves around a point of the screen that move with the shader's own time until the effect is closed.</summary>
public sealed partial class ScreenWaveEffect : ScriptBehaviour
{
    Material? mDistortionMaterial;
    float mDownSampleCount = 1;

    /// <summary>False when the shader is missing; the effect is then disabled. ScreenWave.shader explains the factors.</summary>
    public bool Init(float sampleCnt, float center_x, float center_y, float distanceFactor, float timeFactor, float totalFactor, float waveWidth)
    {
        if (EffectShaders.NewMaterial(ShaderManager.Instance.FindShader("J/ScreenEffect/ScreenWave")) is not { } material)
        {
            JLog.LogWarningOrError("ScreenDistortionEffect J/ScreenEffect/ScreenWave shader create failed");
            Enabled = false;
            return false;
        }
        material.Set("_CenterX", center_x);
        material.Set("_CenterY", center_y);
        material.Set("_DistanceFactor", distanceFactor);
        material.Set("_TimeFactor", timeFactor);
        material.Set("_TotalFactor", totalFactor);
        material.Set("_WaveWidth", waveWidth);
        DestroyNow(mDistortionMaterial);
        mDistortionMaterial = material;
        mDownSampleCount = sampleCnt;
        return true;
    }

    /// <summary>Drawing this effect may have suspended the plane shadows' own camera.</summary>
    public void Clear() => OffscreenChain.ResumePlaneShadows();

    protected override void OnDisabled() => Clear();
    protected override void OnDestroyed() => DestroyNow(mDistortionMaterial);

    protected override void OnBeforeRender()
    {
        if (mDistortionMaterial is null) return;
        OffscreenChain.Add(Camera.Current!, mDistortionMaterial, ImageEffectManager.PolygonMesh, mDownSampleCount);
    }
}
