namespace Client.Fx;

/// <summary>
/// The scene effects that are stepped each frame, in the order of their creation. Callbacks may add and remove effects during the
/// iteration: a removal leaves a gap, which the next iteration closes.
/// </summary>
sealed class SceneFxList
{
    /// <summary>Effects that callbacks create are stepped in the same frame, up to this many: each may create the next.</summary>
    const int MaxAddedPerUpdate = 256;

    readonly List<SceneFx?> effects = new(200);
    bool hasGaps;

    public IEnumerable<SceneFx> All => effects.OfType<SceneFx>();

    public void Add(SceneFx fx)
    {
        if (fx.IsRegistered) return;
        fx.ListIndex = effects.Count;
        effects.Add(fx);
    }

    public bool Remove(SceneFx fx)
    {
        if (!fx.IsRegistered) return false;
        effects[fx.ListIndex] = null;
        fx.ListIndex = -1;
        hasGaps = true;
        return true;
    }

    /// <summary>Hot: bench/EffectBenchmark watches it.</summary>
    public void Update()
    {
        if (hasGaps) CloseGaps();
        int limit = effects.Count + MaxAddedPerUpdate;
        for (int i = 0; i < effects.Count && i < limit; i++) effects[i]?.Update();
    }

    void CloseGaps()
    {
        effects.RemoveAll(static fx => fx is null);
        for (int i = 0; i < effects.Count; i++) effects[i]!.ListIndex = i;
        hasGaps = false;
    }
}
