/*
 * Runs timed effects on a model's materials and calls the script back when one ends. Each public
 * starter checks that the model has what its effect needs, then hands the effect to Start, which
 * records it here and adds it to ModelMaterials, where its look is composed. Update has to be
 * called regularly: it steps the effects, takes ended ones off the materials and runs their
 * callbacks.
 */
using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>Starts and steps the effects on a model's materials. They go on when the model changes its parts or its object.</summary>
sealed class ModelMaterialEffects(ModelData model)
{
    sealed class Run(ModelEffect effect)
    {
        /// <summary>
        /// A get-only view of the constructor argument, whereas OnEnd is a field so that Set, Drop
        /// and Run act on the stored value itself.
        /// </summary>
        public ModelEffect Effect => effect;
        public PendingCallback OnEnd;
    }

    /// <summary>
    /// Oldest first, with at most one effect of each exact type, since Start removes its
    /// predecessor.
    /// </summary>
    readonly List<Run> running = [];

    ModelMaterials Materials => model.Materials;
    /// <summary>
    /// Skin is null until the real object is there, so a request made before that starts nothing.
    /// </summary>
    bool HasSkin => Materials.Skin is not null;
    bool HasSingleRenderer => Materials.SingleRenderer is not null;

    public void OpenFlash(Color from, Color to, float frequency)
    {
        if (!HasSkin) return;
        if (Materials.HasProperty(ShaderManager.ColorId)) Start(new FlashObject(from, to, frequency));
        else JLog.LogWarning("Material doesn't have _Color property, can't use flashobject component!");
    }

    public void CloseFlash()
    {
        if (running.Find(static run => run.Effect is FlashObject) is not { } flash) return;
        running.Remove(flash);
        Materials.End(flash.Effect);
    }

    public void Blink(float duration, float toIntensity)
    {
        if (HasSingleRenderer && Materials.HasProperty(ShaderManager.IntensityId)) Start(new BlinkObject(duration, toIntensity));
    }

    public void BlinkByFrames()
    {
        if (HasSingleRenderer && Materials.HasProperty(ShaderManager.IntensityId) && BlinkObjectCustomFrame.HasKeys) Start(new BlinkObjectCustomFrame());
    }

    public void BlinkRim(float duration, float rimPower, Color from, Color to)
    {
        if (HasSingleRenderer) Start(new BlinkObjectRimLight(duration, rimPower, from, to));
    }

    public void FadeOut(float beginAlpha, float endAlpha, float duration, LuaFunction? callBack)
    {
        if (!HasSkin) JLog.LogWarning("Null object or no SkinMeshRender, not support FadeOutEffect!!!");
        Start(HasSkin ? new FadeOutObject(beginAlpha, endAlpha, duration) : null, callBack);
    }

    public void WaveFade(float wavePower, float waveFreq, float duration, LuaFunction? callBack) =>
        Start(HasSkin ? new WaveFadeObject(wavePower, waveFreq, duration) : null, callBack);

    public void Dissolve(float speed, float startValue, float endValue, Vector4 zeroPos, string matBundlePath, LuaFunction? callBack)
    {
        bool canDissolve = HasSkin || Materials.GpuPlayer is not null;
        var material = canDissolve ? SyncResLoader.LoadMaterialFromBundle(matBundlePath, false).OrNull() : null;
        var dissolve = material is null ? null : new DynamicDisslove(material, speed, startValue, endValue, zeroPos);
        // This must precede Start: Materials.Dissolve makes the effects already added leave the
        // materials alone, and would include this one if it had been added.
        if (Materials.GpuPlayer is { } player) dissolve?.ApplyToGpuModel(player);
        else if (dissolve is not null) Materials.Dissolve(dissolve.ApplyTo);
        Start(dissolve, callBack);
    }

    /// <summary>An earlier effect of the same kind ends without its callback. So does one that cannot start.</summary>
    void Start(ModelEffect? effect, LuaFunction? callBack = null)
    {
        if (effect is null)
        {
            callBack?.Dispose();
            return;
        }
        // Compares exact types, so BlinkObject and BlinkObjectCustomFrame can run side by side.
        if (running.Find(run => run.Effect.GetType() == effect.GetType()) is { } earlier)
        {
            earlier.OnEnd.Drop();
            running.Remove(earlier);
        }
        var started = new Run(effect);
        started.OnEnd.Set(callBack);
        running.Add(started);
        Materials.Add(effect);   // also removes the earlier one
    }

    /// <summary>Hot: nothing happens without effects. A callback may start others, or destroy the model.</summary>
    public void Update()
    {
        if (running.Count == 0)
        {
            Materials.FollowWrites();   // for effects without an end, such as an avatar's self shadow
            return;
        }
        // Backwards, and clamped because a callback may shorten the list. If the effect at index 2
        // of three ends and its callback resets everything, i becomes Math.Min(2, 0) - 1 = -1 and
        // the loop stops. An effect appended by a callback is first stepped in the next Update.
        for (int i = running.Count - 1; i >= 0; i = Math.Min(i, running.Count) - 1)
        {
            var run = running[i];
            if (run.Effect.Step()) continue;
            // Removed before its callback runs; otherwise a callback that starts the same kind
            // again would find this run as the earlier one.
            running.RemoveAt(i);
            Materials.End(run.Effect);
            run.OnEnd.Run();
        }
        // Once after all steps, so that the property block gets the values they have just changed.
        Materials.SetRenderPropertyBlock();
    }

    /// <summary>Ends all effects without their callbacks.</summary>
    public void Reset()
    {
        foreach (var run in running) run.OnEnd.Drop();
        running.Clear();
    }
}
