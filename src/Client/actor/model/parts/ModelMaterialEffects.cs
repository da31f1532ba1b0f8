using System.Numerics;
using Client.Core;
using Client.Fx;
using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>Starts the components that animate a model's materials. They live on its object and end when that leaves the model.</summary>
sealed class ModelMaterialEffects(ModelData model)
{
    GameObject? SkinnedObject => model.Materials.Skin is null ? null : model.GetInstanceObj();
    GameObject? SingleRendererObject => model.Materials.SingleRenderer is null ? null : model.GetInstanceObj();

    public void OpenFlash(Color from, Color to, float frequency)
    {
        if (SkinnedObject?.GetOrAdd<FlashObject>() is not { } flash) return;
        flash.SetArg(model, from, to, frequency);
        flash.SetEnable(true);
    }

    public void CloseFlash() => model.GetInstanceObj()?.Get<FlashObject>()?.SetEnable(false);

    public void Blink(float duration, float toIntensity)
    {
        if (SingleRendererObject?.GetOrAdd<BlinkObject>() is not { } blink) return;
        blink.SetArg(model, duration, toIntensity);
        blink.SetEnable(true);
    }

    public void BlinkByFrames()
    {
        if (SingleRendererObject?.GetOrAdd<BlinkObjectCustomFrame>() is not { } blink) return;
        blink.SetArg(model);
        blink.SetEnable(true);
    }

    public void BlinkRim(float duration, float rimPower, Color from, Color to)
    {
        if (SingleRendererObject?.GetOrAdd<BlinkObjectRimLight>() is not { } blink) return;
        blink.SetArg(model, duration, rimPower, from, to);
        blink.SetEnable(true);
    }

    public void FadeOut(float beginAlpha, float endAlpha, float duration, LuaFunction? callBack)
    {
        if (SkinnedObject is { } go)
        {
            go.GetOrAdd<FadeOutObject>().SetArg(model, beginAlpha, endAlpha, duration, callBack);
            return;
        }
        JLog.LogWarning("Null object or no SkinMeshRender, not support FadeOutEffect!!!");
        callBack?.Dispose();
    }

    public void WaveFade(float wavePower, float waveFreq, float duration, LuaFunction? callBack)
    {
        if (SkinnedObject is { } go) go.GetOrAdd<WaveFadeObject>().SetArg(model, wavePower, waveFreq, duration, callBack);
        else callBack?.Dispose();
    }

    public void Dissolve(float speed, float startValue, float endValue, Vector4 zeroPos, string matBundlePath, LuaFunction? callBack)
    {
        var go = model.Materials.GpuPlayer is null ? SkinnedObject : model.GetInstanceObj();
        if (go is not null) go.GetOrAdd<DynamicDisslove>().SetArg(model, speed, startValue, endValue, zeroPos, matBundlePath, callBack);
        else callBack?.Dispose();
    }

    /// <summary>Removes them immediately and without callbacks, because another model may reuse the object in this frame.</summary>
    public void RemoveAll()
    {
        if (model.GetInstanceObj() is not { } go) return;
        foreach (var component in go.Components)
            if (component is ModelEffect or BlinkObject or BlinkObjectCustomFrame) EngineObject.DestroyNow(component);
    }
}
