using Client.Core;

namespace Client.Fx;

/// <summary>
/// Counts the instances that have their final object, and the particle systems that use the budget. The sums are adjusted on each
/// change, so asking for them costs the same however many effects there are.
/// </summary>
sealed class LiveEffects(EffectObjects objects)
{
    readonly Dictionary<string, int> mNonFakeEffectDic = new(256);

    /// <summary>By hash code.</summary>
    public Dictionary<int, ParticleInstance> All { get; } = new(200);
    /// <summary>Those with a real object.</summary>
    public int NonFakeCount { get; private set; }
    public int ActiveSystemCount { get; private set; }

    public void Add(string psName, ParticleInstance instance)
    {
        if (!All.TryAdd(instance.GetHashCode(), instance))
        {
            var stored = All[instance.GetHashCode()];
            JLog.LogWarning("Warning: AddActiveParticleCount failed, instance already in dictionary. createPsName={0}, existPsName={1}, instanceEqual={2}",
                psName, stored.PSName, stored == instance);
            return;
        }
        if (!instance.IsUsingFakeObject) CountReal(instance.PSPoolName, 1);
    }

    public void Remove(string psName, bool isFakeObj, ParticleInstance instance)
    {
        bool wasCounted = All.Remove(instance.GetHashCode());
        if (isFakeObj) return;
        if (wasCounted) CountReal(instance.PSPoolName, -1);
        else JLog.LogWarning("Warning: SubActiveParticleCount failed, instance already not in dictionary. psName={0}", psName);
    }

    /// <summary>Call when the instance's object, parts or visibility have changed.</summary>
    public void Recount(ParticleInstance instance)
    {
        int systems = instance.UsesBudget ? instance.ActiveParticleSystemCnt : 0;
        ActiveSystemCount += systems - instance.CountedSystems;
        instance.CountedSystems = systems;
    }

    void CountReal(string poolKey, int change)
    {
        NonFakeCount += change;
        int count = mNonFakeEffectDic[poolKey] = mNonFakeEffectDic.GetValueOrDefault(poolKey) + change;
        objects.SetLiveCount(poolKey, count);
    }
}
