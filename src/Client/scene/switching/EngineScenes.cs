using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>The engine's side of a scene change, for both flows. At most one 3D scene is being read at a time.</summary>
static class EngineScenes
{
    static SceneRequest? reading;

    public static bool LoadEmpty() => Scenes.Load(Scenes.Loading);

    /// <summary>Starts reading a scene, whose bundle must stay open meanwhile. Null, with an error in the log, when the bundle lacks it.</summary>
    public static SceneRequest? Load(AssetBundle bundle, string name)
    {
        CancelLoad();
        if (bundle.ScenePaths.Contains(name)) return reading = EbonInterfaceAdapter.LoadLevelAsync(name);
        JLog.LogError("The bundle {0} has no scene {1}.", bundle.Name, name);
        return null;
    }

    /// <summary>Keeps a scene that is still being read from replacing the one that comes next.</summary>
    public static void CancelLoad()
    {
        reading?.Cancel();
        reading = null;
    }

    /// <summary>The name of the object template that belongs to a scene, and of its bundle.</summary>
    public static string ExtraNameOf(string scene) => $"{scene}_prefab";

    /// <summary>Instantiates a scene's object template. False, with an error in the log, when it is missing or damaged.</summary>
    public static bool PlaceExtra(WWWLoaderBatch batch, string name, bool combine)
    {
        if (batch.Load<GameObject>(name) is not { } template)
        {
            JLog.LogError("The object template {0} of a scene cannot be loaded.", name);
            return false;
        }
        var instance = template.Clone();
        if (combine) StaticParts.Combine(instance, Moves);
        return true;
    }

    static bool Moves(MeshRenderer renderer) => renderer.GameObject.GetInParents<GearParent>() is not null
        || renderer.GameObject.GetInParents<WexoSimpleMotor>() is not null
        || renderer.GameObject.GetInParents<CameraFacingBillboard>() is not null;
}
