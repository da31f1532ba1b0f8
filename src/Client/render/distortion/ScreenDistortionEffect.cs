using Client.Core;
using Client.Res;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Render;

/// <summary>A shock wave, refracted per pixel. At its maximum radius it disables itself and calls the script's callback.</summary>
public sealed partial class ScreenDistortionEffect : ImageEffectBase
{
    RadialWave wave = RadialWave.Default;
    LuaFunction? m_EndCallBack;
    /// <summary>Seconds until <see cref="ImageEffectManager.Update"/> enables the effect.</summary>
    internal float m_DelayTime;

    /// <summary>The centre is in viewport coordinates; radius, growth per frame and wave size are in screen widths.</summary>
    public void Init(float center_x, float center_y, float deltaValue, float maxValue, float waveSize, float delayTime, LuaFunction? endCallBack)
    {
        wave = new(new(center_x, center_y), startRadius: 0, deltaValue, maxValue, waveSize);
        m_DelayTime = delayTime;
        LuaScriptMgr.Replace(ref m_EndCallBack, endCallBack);
    }

    protected override void OnStart()
    {
        shader = ShaderManager.Instance.FindShader("J/ScreenEffect/ScreenDistortionEffect");
        base.OnStart();
        if (shader == null) JLog.LogWarningOrError("ScreenDistortionEffect material create failed");
    }

    protected override void OnDestroyed() => LuaScriptMgr.Replace(ref m_EndCallBack, null);

    protected override void OnUpdate()
    {
        if (!wave.Advance()) return;
        Enabled = false;
        EndCallback.CallOnce(ref m_EndCallBack);
    }

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        if (PassesThrough(source, destination)) return;
        wave.WriteTo(material);
        Drawing.Copy(source, destination, material);
    }
}
