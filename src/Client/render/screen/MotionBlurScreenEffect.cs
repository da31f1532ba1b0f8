using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Render;

/// <summary>A radial blur that holds for a while, fades out, disables itself and calls the script's callback.</summary>
public sealed partial class MotionBlurScreenEffect : ImageEffectBase
{
    float mSampleDist = 0.26f, mSampleStrength = 2.94f;
    /// <summary>Seconds until <see cref="ImageEffectManager.Update"/> enables the effect.</summary>
    internal float mDelayTime;
    /// <summary>How many times smaller than the screen the blurred image is.</summary>
    int mDownSampleCount = 4;
    /// <summary>Seconds of full blur.</summary>
    float mLastTime = 0.2f;
    RadialBlurFade fade = new();
    LuaFunction? mEndCallBack;
    bool searchedShader;

    internal void init(int count, float dist, float strength, float lastTime, float delayTime, LuaFunction? callBack)
    {
        mDownSampleCount = count;
        mSampleDist = dist;
        mSampleStrength = strength;
        mLastTime = lastTime;
        fade = new() { mBeginSampleDist = dist };
        mDelayTime = delayTime;
        LuaScriptMgr.Replace(ref mEndCallBack, callBack);
        initShader();
        // 0 leaves the shader's own, 2.94: the material ends with each blur.
        if (mSampleStrength > 0.00001f) material.Set(RadialBlur.SampleStrengthId, mSampleStrength);
    }

    /// <summary>Changes the blur while it runs.</summary>
    /// <param name="sampleDist">The length of the streaks, such as 0.26.</param>
    /// <param name="sampleStrength">Such as 2.9.</param>
    public void SetArg(float sampleDist, float sampleStrength)
    {
        mSampleDist = sampleDist;
        mSampleStrength = sampleStrength;
        material.Set(RadialBlur.SampleDistId, sampleDist);
        material.Set(RadialBlur.SampleStrengthId, sampleStrength);
    }

    /// <summary>Searches once, since the registry logs every miss.</summary>
    void initShader()
    {
        if (shader == null && !searchedShader) shader = ShaderManager.Instance.FindShader(RadialBlur.ShaderName);
        searchedShader = true;
    }

    protected override void OnCreated() => initShader();
    protected override void OnDestroyed() => LuaScriptMgr.Replace(ref mEndCallBack, null);

    protected override void OnUpdate()
    {
        if (!fade.Advance(ref mSampleDist, mLastTime)) return;
        Enabled = false;
        EndCallback.CallOnce(ref mEndCallBack);
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (!PassesThrough(source, destination)) RadialBlur.Draw(material, source, destination, mSampleDist, mDownSampleCount);
    }
}
