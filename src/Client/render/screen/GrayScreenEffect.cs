using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>Turns the screen gray, either until it is closed or in one or two flashes after which it disables itself.</summary>
public sealed partial class GrayScreenEffect : ImageEffectBase
{
    /// <summary>The first of two flashes is shorter and weaker by these factors.</summary>
    const float mDoubleTimeDamp = 2, mDoubleIntensityDamp = 1.3f;

    bool mOpenFadeInOut;
    /// <summary>Seconds into the current flash, and its duration.</summary>
    float mPastTime, mDeltaTime;
    float mIntensity = 1;
    int mCount = 1, mCountIndex;

    /// <summary>Fades to gray and back within <paramref name="deltaTime"/> seconds.</summary>
    /// <param name="flashTwice">A weaker flash comes first and takes half as long.</param>
    public void FadeGrayScreen(float deltaTime, float intensity, bool flashTwice)
    {
        Enabled = true;
        mOpenFadeInOut = true;
        mPastTime = 0;
        mCountIndex = 0;
        mCount = flashTwice ? 2 : 1;
        mDeltaTime = flashTwice ? deltaTime / mDoubleTimeDamp : deltaTime;
        mIntensity = flashTwice ? intensity / mDoubleIntensityDamp : intensity;
    }

    /// <summary>Gray with the shader's defaults, whatever fade came before.</summary>
    internal void ShowSteadily()
    {
        if (mOpenFadeInOut) Enabled = false;   // drops the material with the fade's values
        mOpenFadeInOut = false;
        Enabled = true;
    }

    protected override void OnStart()
    {
        shader = ShaderManager.Instance.FindShader("J/ScreenEffect/GrayScreen_Effect_Shader");
        base.OnStart();
    }

    protected override void OnUpdate()
    {
        if (!mOpenFadeInOut) return;
        mPastTime += Time.Delta;
        if (mPastTime < mDeltaTime) return;
        mPastTime = 0;
        if (++mCountIndex < mCount)
        {
            mDeltaTime *= mDoubleTimeDamp;
            mIntensity *= mDoubleIntensityDamp;
        }
        else Enabled = false;
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (PassesThrough(source, destination)) return;
        if (mOpenFadeInOut)
        {
            material.Set(ShaderManager.GrayPercentId, mDeltaTime > 0 ? MathF.Sin(mPastTime / mDeltaTime * MathF.PI) : 0);
            material.Set(ShaderManager.IntensityId, mIntensity);
        }
        Drawing.Copy(source, destination, material);
    }
}
