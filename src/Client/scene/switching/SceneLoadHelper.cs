using Client.Core;
using Client.Platform;
using Client.Script;
using EbonEngine;
using Scripting;
using static Client.World.SceneLoadTask;

namespace Client.World;

/// <summary>
/// Switches the scene by running the tasks that a script names. Every unfinished task gets one turn per frame, the first one inside the call.
/// The script's callback runs in the frame after the last task has ended, whether they succeeded or not; the step states show which. A switch
/// that another change replaces never calls back.
/// </summary>
public sealed class SceneLoadHelper
{
    static SceneLoadHelper? instance;

    readonly SceneTaskTable table = new();
    /// <summary>The unfinished tasks of the running switch; null between switches.</summary>
    List<SceneLoadTask>? sceneSwitchingTasks;
    LuaFunction? onSwitchSceneComplete;
    string? lastScene = "";
    bool isSkipStaticBatchCombine;

    public static SceneLoadHelper Instance => instance ??= new();
    internal static void DestroyInstance() => instance = null;

    public string? CurrentScene => ActiveScene.Name;
    /// <summary>
    /// The map file that task 4 of the next switch loads: "town" for "2dmap/townData.ebon3d". It is not derived from the scene's name.
    /// </summary>
    public string? CurrentSceneData { get; set; }
    /// <summary>
    /// The component list that task 6 of the next switch loads: "town" for "2dmap/townComponent.ebon3d".
    /// <see cref="TerrainHelper.LoadComponentAsync"/> finds it only under the scene's own name.
    /// </summary>
    public string? CurrentSceneComponent { get; set; }
    public bool IsSceneSwitching => sceneSwitchingTasks is not null;
    internal bool IsLoadingGrid => !table.IsCompleted(TaskIndex.REQUEST_SCENE_OBSTACLE_CONFIG);

    /// <summary>With true, the next 3D scene is not merged into larger meshes, and takes longer to draw.</summary>
    public void SetSkipStaticBatchCombine(bool flag) => isSkipStaticBatchCombine = flag;

    internal bool TakeSkipStaticBatchCombine()
    {
        bool skip = isSkipStaticBatchCombine;
        isSkipStaticBatchCombine = false;
        return skip;
    }

    /// <summary>Loads a scene in place of the present one. Another switch or <c>ChangeScene</c> replaces it, and then it never calls back.</summary>
    /// <param name="sceneName">"town" for "maps/town.map", "hall" for "bundles/map/scene/hall.bundle".</param>
    /// <param name="taskIds">
    /// { 1, 2, 4, 6, 8, 9 } for a 2D map, { 1, 10, 8, 9 } for a 3D scene, with 4 if that has a grid. 1 destroys the objects of the present
    /// scene and those of scripts, such as a light, but no models and no scene effects. 2 loads the map, 4 its map file, 6 its component list, 8
    /// what a mini package lacks, 9 destroys the former map, 10 loads a 3D scene. A task goes by the id of its first step.
    /// </param>
    /// <param name="callback">
    /// Called when all tasks have ended, even if they have failed: ask <see cref="GetTaskStateByIndex"/>. Create the new scene's objects in it:
    /// earlier ones may still be destroyed.
    /// </param>
    public void SwitchScene(string? sceneName, LuaTable? taskIds, LuaFunction? callback)
    {
        if (IsSceneSwitching)
            JLog.LogWarning("[CSKeyPath] [SwitchScene] Switch Scene Was Call Before The Last Call Ends : "
                + "attemp to switch to scene[{0}], force to complete[{1}]",
                sceneName, lastScene);
        JLog.Log("[CSKeyPath] [SwitchScene] Change Scene Begin: scene[{0}]", sceneName);
        JLog.Log("Used Memory : {0}", YDevice.Instance.GetUsedMemory());
        Scene2DLoadManager.Instance.ResetTileCache();
        lastScene = ActiveScene.Name;
        var change = SceneChange.Begin(sceneName, cancelled: Abandon);
        onSwitchSceneComplete = callback;
        using (taskIds) sceneSwitchingTasks = table.GenTasks(taskIds, new SceneSwitchSteps(this, change));
        Routines.Start(SwitchSceneCtrl(change, sceneSwitchingTasks));
    }

    /// <param name="index">
    /// A task's last step, which shows its outcome: 3 for a 2D map, 5 for its map file, 7 for its component list, 11 for a 3D scene.
    /// </param>
    /// <returns>
    /// 100 when the step has succeeded, 200 when it has failed, 0 while it runs, -100 before, and -200 for one that no switch has used yet.
    /// </returns>
    public int GetTaskStateByIndex(uint index)
    {
        if (index == 0) return (int)TaskState.UNKNOWN;
        if (table.Find((TaskIndex)index) is { } step) return (int)step.State;
        JLog.LogWarning("[CSKeyPath] Attemp to get task state with an Unknow Task Index!");
        return (int)TaskState.UNKNOWN;
    }

    /// <summary>
    /// For scripts, <c>helper:GetTaskStateByMask(mask)</c>: the number of set bits, then a state for each. A bit's value is the
    /// step id, not its position, so only the steps 1, 2, 4 and 8 can be reached.
    /// </summary>
    public static int GetTaskStateByMask(CallingScript L)
    {
        uint mask = (uint)(long)LuaStack.GetNumber(L, 2);
        int count = (int)uint.PopCount(mask);
        if (!LuaNative.CheckStack(L, count + 1)) throw new InsufficientMemoryException("there is no room for the states");
        LuaStack.Push(L, count);
        for (uint bit = 1; bit != 0; bit <<= 1)
            if ((mask & bit) != 0) LuaStack.Push(L, Instance.GetTaskStateByIndex(bit));
        return count + 1;
    }

    /// <summary>Steps hand no results to scripts: always 0.</summary>
    public int GetTaskResult(uint index, string? format) => 0;

    /// <summary>Ends silently as soon as another change has begun, which may happen inside any step.</summary>
    IEnumerator<Wait?> SwitchSceneCtrl(SceneChange change, List<SceneLoadTask> tasks)
    {
        if (tasks.Count > 0) Guarded(null, static _ => TerrainHelper.CloseWeather());
        do
        {
            for (int i = 0; i < tasks.Count && !change.IsCancelled; i++)
                if (StepTask(change, tasks[i])) tasks.RemoveAt(i--);
            yield return null;
        }
        while (tasks.Count > 0 && !change.IsCancelled);
        if (!change.IsCancelled) EndSwitch(change);
    }

    /// <summary>Runs the task once, unless its precondition makes it wait. True when it has ended.</summary>
    static bool StepTask(SceneChange change, SceneLoadTask task)
    {
        if (task.Pass?.Invoke() != false) Guarded(task, static task => task!.Exec());
        if (change.IsCancelled || !task.IsCompleted()) return false;
        Guarded(task, static task => task!.OnTaskComplete?.Invoke(task, task.IsCompleted(out var state) && state == TaskState.SUCCESS));
        return true;
    }

    /// <summary>A step that throws has failed, and so has the last one when the completion callback throws. The switch goes on to its end.</summary>
    static void Guarded(SceneLoadTask? task, Action<SceneLoadTask?> action)
    {
        try
        {
            action(task);
        }
        catch (Exception e)
        {
            JLog.LogError("[CSKeyPath] [SwitchScene] Task {0} Failed: {1}", task?.Name, e);
            if (task?.CurrentStep is null) task?.FailAfterwards();
            else task.EndStep(TaskState.FAILED);
        }
    }

    void Abandon()
    {
        foreach (var task in sceneSwitchingTasks ?? []) task.Abandon();
        sceneSwitchingTasks = null;
        LuaScriptMgr.Replace(ref onSwitchSceneComplete, null);
    }

    void EndSwitch(SceneChange change)
    {
        change.ReleaseBundles();
        sceneSwitchingTasks = null;
        TerrainHelper.RestoreLoadingPriority();
        TerrainHelper.Instance.SceneLoadCompleteTimeTag = (ulong)Time.RealNow;

        // The callback may start the next switch.
        using var callback = onSwitchSceneComplete;
        onSwitchSceneComplete = null;
        JLog.Log("[CSKeyPath] [SwitchScene] Engine Tasks End: Call Lua.Callback Func is {0}", callback == null ? "null." : "not null.");
        callback?.Call();
    }
}
