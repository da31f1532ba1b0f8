using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>Washes the capture away with a wave that runs from the centre of the screen past its corners.</summary>
sealed class WaterWaveTransition(string shader_name, float distanceFactor, float timeFactor, float totalFactor, float waveWidth) : FadewickDelegate
{
    static readonly PropertyId CurWaveDisId = "_curWaveDis";

    /// <summary>How far the wave travels, in screen heights.</summary>
    float maxDis;

    public void Init(Fadewick fadewick)
    {
        fadewick.UseShader(shader_name);
        fadewick.material.Set("_distanceFactor", distanceFactor);
        fadewick.material.Set("_timeFactor", timeFactor);
        fadewick.material.Set("_totalFactor", totalFactor);
        fadewick.material.Set("_waveWidth", waveWidth);
        maxDis = waveWidth + new Vector2(0.5f * Screen.Width / Screen.Height, 0.5f).Length();
    }

    public void onScreenObscured(Fadewick fadewick, float progress) => fadewick.material.Set(CurWaveDisId, maxDis * progress);
}
