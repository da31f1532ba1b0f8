/*
 * Gives test scenes types to refer to: components that at most store references, and static
 * holders for a table of objects and for resource-debugging switches.
 */
using Client.Toolkit;
using EbonEngine;

namespace Client.Diag;

// Components and holders that developers' test scenes refer to. None of them has any behaviour.

sealed partial class MemMonitor : ScriptBehaviour;

sealed partial class CollectDataManager : ScriptBehaviour;

sealed partial class BehaviourHelp : ScriptBehaviour
{
    [Stored] public Texture? tex;
}

sealed partial class DynamicBatchView : ScriptBehaviour
{
    [Stored] public UIWidget[] widgets = [];
    [Stored] public UIDrawCall[] drawcalls = [];
}

static class TTT
{
    public static readonly Dictionary<string, GameObject> PuppetInUse = [];
}

static class DebugMobileResource
{
    public static bool mSimulateMobileResMode { get; set; }
    public static bool mForceUseLocalShader { get; set; }
    public static string m_Platform => ResCommon.m_Platform;

    /// <summary>
    /// Visits the live objects, but the GameObject overload it calls has an empty body, so no
    /// shader changes.
    /// </summary>
    public static void HandleMobileAllResourceShader() => LiveObjects.GameObjects().ForEach(HandleMobileResourceShader);
    public static void HandleMobileResourceShader(GameObject target) { }
    public static void HandleMobileResourceShader(Material material) { }
}
