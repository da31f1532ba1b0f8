using Client.Render;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>A radial blur that grows in strength, holds, shrinks and disables itself. Growing and shrinking advance per frame.</summary>
sealed partial class CinemaMotionBlur : CinemaImageEffect
{
    const int RiseFrames = 20;

    /// <summary>How many times smaller than the screen the work textures are.</summary>
    [Stored] public int mDownSampleCount = 4;
    [Stored] public float mSampleDist = 0.26f, mSampleStrength = 2.94f;
    /// <summary>Seconds before the blur shrinks.</summary>
    [Stored] public float mLastTime = 0.2f;
    /// <summary>Stored only; the blur begins at once.</summary>
    [Stored] public float mDelayTime;

    RadialBlurFade fade = new();
    /// <summary>Never lowered: the next run begins with what the last one has reached.</summary>
    float nowStrength;

    protected override string ShaderName => RadialBlur.ShaderName;

    public void init(int count, float dist, float strength, float lastTime, float delayTime)
    {
        mDownSampleCount = count;
        mSampleDist = dist;
        mSampleStrength = strength;
        mLastTime = lastTime;
        mDelayTime = delayTime;
        fade = new() { mBeginSampleDist = dist };
    }

    protected override void OnStart()
    {
        base.OnStart();
        fade.mBeginSampleDist = mSampleDist;
    }

    protected override void OnUpdate()
    {
        if (nowStrength < mSampleStrength) nowStrength += mSampleStrength / RiseFrames;
        if (fade.Advance(ref mSampleDist, mLastTime)) Enabled = false;
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (PassesThrough(source, destination)) return;
        material.Set(RadialBlur.SampleStrengthId, nowStrength);
        RadialBlur.Draw(material, source, destination, mSampleDist, mDownSampleCount);
    }
}
