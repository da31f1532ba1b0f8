using Client.Actor;
using Client.Fx;
using Client.GameUI;

namespace Client.World;

/// <summary>Clears the caches of other subsystems that the next scene is unlikely to need.</summary>
static class SceneCaches
{
    public static void Release()
    {
        PoolManager.Instance.ClearAllCache(clearHighWeightResource: false);
        UIResourceManager.instance.TryUnloadUIResouce(true);
        TemplateFactoryManager.GetInstance().SubCacheTimeAfterChangeScene();
        ModelResourceManager.instance.SubCacheTimeAfterChangeScene();
        ModelResourceManager.instance.ReleaseAllIdleMeshHolder();
        FxManager.Instance.ReleaseAllCacheEffectTexture();
    }

    public static void PrintLeakWarnings() => TemplateFactoryManager.GetInstance().PrintWarningInfo();
}
