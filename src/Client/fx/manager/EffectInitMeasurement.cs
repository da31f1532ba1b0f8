/*
 * Start requests one scene effect per prefab key in effect.json; End, reached from CreateSuccess
 * or through OnLost, destroys it and counts effectsLeft down to the report.
 */
using System.Diagnostics;
using EbonEngine;

namespace Client.Fx;

/// <summary>A developer's tool that creates every effect of the game, times ten copies of each and posts the report.</summary>
sealed class EffectInitMeasurement(string url)
{
    const int Copies = 10;

    int effectsLeft;

    public void Start()
    {
        foreach (string key in EffectDependInfo.Read().m_ResourcesInfo.Keys)
        {
            // Keys without the suffix, such as "Shader", give null and are skipped; "Fire_prefab"
            // gives "Fire".
            if (EffectNames.Stem(key, EffectNames.Prefab) is not { Length: > 0 } name) continue;
            if (CSceneFxManager.Instance.Create(name, CreateSuccess) is not { } fx) continue;
            effectsLeft++;
            fx.OnLost = End;
        }
    }

    void CreateSuccess(SceneFx fx)
    {
        for (int i = 0; i < Copies && fx.GetGameobject() is { } effect; i++)
        {
            effect.Active = true;
            long start = Stopwatch.GetTimestamp();
            var copy = effect.Clone();
            // The elapsed time is taken before the report call and the copy's destruction, so it
            // covers only Clone, not activation.
            FxManager.CollectInitTime?.Invoke(fx.GetEffectName(), Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            EngineObject.DestroyNow(copy);
        }
        End(fx);
    }

    void End(SceneFx fx)
    {
        fx.Destroy();
        if (--effectsLeft == 0) FxManager.PostInitReport?.Invoke(url);
    }
}
