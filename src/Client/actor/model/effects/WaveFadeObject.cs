/*
 * Fixes the wave's values at the start, then lowers only the alpha with each Step, in proportion
 * to the time passed.
 */
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>Ripples and fades out a skinned model.</summary>
sealed class WaveFadeObject : ModelEffect
{
    static readonly PropertyId _WavePowerId = "_WavePower", _WaveFreqId = "_WaveFreq";

    readonly Shader? sh = ShaderManager.Instance.FindShader("J/ModelEffect/ModelWave");
    readonly float mDuration;
    float mCurDuration;

    public WaveFadeObject(float wavePower, float waveFreq, float duration)
    {
        mDuration = duration;
        Alpha = 1;
        Values.Set(_WavePowerId, wavePower);
        Values.Set(_WaveFreqId, waveFreq);
    }

    /// <summary>
    /// If the wave shader was not found, a material keeps its own.
    /// </summary>
    public override Action<Material> ChangeMaterial => material => material.Shader = sh ?? material.Shader;

    public override bool Step()
    {
        mCurDuration += Time.Delta;
        // A duration of zero or less ends here, before the division; 0.5 seconds into 2, alpha is
        // 0.75.
        if (mCurDuration > mDuration || mDuration <= 0) return false;
        Alpha = 1 - mCurDuration / mDuration;
        return true;
    }
}
