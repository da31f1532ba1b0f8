namespace Client.Actor;

/// <summary>The looks that wait for a texture to be decoded, by texture key.</summary>
sealed class ModelTextureWaiters(ModelDataManager models)
{
    readonly record struct Waiter(int ModelId, LookAssets Look);

    readonly Dictionary<string, Queue<Waiter>> mAsyncMaterialDic = [];

    /// <param name="modelId">The model for which the look is loaded.</param>
    public void Add(string key, int modelId, LookAssets look)
    {
        if (!mAsyncMaterialDic.TryGetValue(key, out var waiters)) mAsyncMaterialDic[key] = waiters = new(3);
        waiters.Enqueue(new(modelId, look));
    }

    /// <summary>Notifies each waiter once, including those added meanwhile.</summary>
    public void Advance(string key)
    {
        while (mAsyncMaterialDic.TryGetValue(key, out var waiters))
        {
            if (waiters.TryDequeue(out var waiter)) waiter.Look.AddCompleteThreadTextureCount();
            else mAsyncMaterialDic.Remove(key);
        }
    }

    /// <summary>The first waiting model that is still registered.</summary>
    public ModelData? FirstModel(string key)
    {
        if (!mAsyncMaterialDic.TryGetValue(key, out var waiters)) return null;
        foreach (var waiter in waiters)
            if (models.GetModelData(waiter.ModelId) is { } model) return model;
        return null;
    }

    public void Clear() => mAsyncMaterialDic.Clear();
}
