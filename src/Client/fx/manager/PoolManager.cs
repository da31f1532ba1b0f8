using Client.Core;

namespace Client.Fx;

/// <summary>Drives the shrinking of the model and effect pools, and lets scripts clear the effect caches.</summary>
public sealed class PoolManager : Singleton<PoolManager>
{
    /// <summary>The pool step of the model template factories.</summary>
    internal static Action? UpdateModelPools { get; set; }

    public static PoolManager instance => Instance;

    internal void OnUpdate()
    {
        UpdateModelPools?.Invoke();
        FxManager.Instance.PoolUpdate();
    }

    /// <inheritdoc cref="FxManager.ClearAllCache"/>
    public void ClearAllCache(bool clearHighWeightResource) => FxManager.Instance.ClearAllCache(clearHighWeightResource);
    /// <summary>The same as <see cref="ClearAllCache"/> with true.</summary>
    public void Destroy() => ClearAllCache(true);
}
