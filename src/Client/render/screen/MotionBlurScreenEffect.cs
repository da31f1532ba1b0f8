using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Render;

/// <summary>A radial blur that holds for a while, fades out, disables itself and tells the script.</summary>
public sealed partial class MotionBlurScreenEffect : ImageEffectBase
{
    const float FadePerFrame = 0.02f, SmallestDistance = 0.009f;

    float mSampleDist = 0.26f, mSampleStrength = 2.94f;
    /// <summary>Seconds until <see cref="ImageEffectManager.Update"/> enables the effect.</summary>
    internal float mDelayTime;
    int mDownSampleCount = 4;
    /// <summary>Seconds of full blur: in all, and so far.</summary>
    float mLastTime = 0.2f, mPassTime;
    LuaFunction? mEndCallBack;
    /// <summary>The distance to restore after the fade-out.</summary>
    float mBeginSampleDist = -1;
    bool searchedShader;

    internal void init(int count, float dist, float strength, float lastTime, float delayTime, LuaFunction? callBack)
    {
        mDownSampleCount = count;
        mSampleDist = mBeginSampleDist = dist;
        mSampleStrength = strength;
        mLastTime = lastTime;
        mPassTime = 0;
        mDelayTime = delayTime;
        LuaScriptMgr.Replace(ref mEndCallBack, callBack);
        initShader();
        if (mSampleStrength > 0.00001f) material.Set(RadialBlur.SampleStrengthId, mSampleStrength);
    }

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
        if (mPassTime <= mLastTime)
        {
            mPassTime += Time.Delta;
            return;
        }
        mSampleDist -= FadePerFrame;
        if (mSampleDist >= SmallestDistance) return;
        mPassTime = 0;
        mSampleDist = mBeginSampleDist;
        Enabled = false;
        EndCallback.CallOnce(ref mEndCallBack);
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (!PassesThrough(source, destination)) RadialBlur.Draw(material, source, destination, mSampleDist, mDownSampleCount);
    }
}
