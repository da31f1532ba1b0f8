using Client.GameUI;

namespace Client.World;

/// <summary>What other subsystems keep for reuse, and the next scene is unlikely to need.</summary>
static class SceneCaches
{
    public static void Release()
    {
        // PENDING(switch): PoolManager's cache clear, high-weight resources excepted
        UIResourceManager.instance.TryUnloadUIResouce(true);
        // PENDING(switch): age template factories and model resources, release mesh holders and effect textures
    }

    public static void PrintLeakWarnings()
    {
        // PENDING(switch): TemplateFactoryManager.PrintWarningInfo
    }
}
