namespace Client.Actor;

/// <summary>The models and template factories that wait for a texture to be decoded, by texture key.</summary>
sealed class ModelTextureWaiters(ModelDataManager models)
{
    /// <summary>The template key is empty for the part change of one model.</summary>
    readonly record struct Waiter(int ModelId, string TemplateKey);

    readonly Dictionary<string, Queue<Waiter>> mAsyncMaterialDic = [];

    public void Add(string key, int modelId, string templateKey)
    {
        if (!mAsyncMaterialDic.TryGetValue(key, out var waiters)) mAsyncMaterialDic[key] = waiters = new(3);
        waiters.Enqueue(new(modelId, templateKey));
    }

    /// <summary>Notifies each waiter once, including those added meanwhile.</summary>
    public void Advance(string key)
    {
        while (mAsyncMaterialDic.TryGetValue(key, out var waiters))
        {
            if (waiters.TryDequeue(out var waiter)) Advance(waiter, key);
            else mAsyncMaterialDic.Remove(key);
        }
    }

    void Advance(Waiter waiter, string key)
    {
        var spawn = models.GetModelData(waiter.ModelId)?.ObjectSpawn;
        bool changesPart = spawn?.IsChangingElement() == true;
        if (!changesPart && TemplateFactoryManager.GetInstance().GetTemplateFactory(waiter.TemplateKey) is { } factory)
        {
            factory.AddCompleteThreadTextureCount(key);
            factory.TrySetFactoryReady();
        }
        if (spawn is null) return;
        if (changesPart)
        {
            spawn.AddCompleteThreadTextureCount(key);
            if (!spawn.AllDependAssetAreReady()) return;
        }
        spawn.TrySetUseDummyRes();
        if (changesPart) spawn.CallLoadPartCompleteEvent();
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
