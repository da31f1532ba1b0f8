using System.Globalization;
using Client.Core;
using Scripting;
using static Client.World.SceneLoadTask;
using static Client.World.SceneLoadTask.TaskIndex;

namespace Client.World;

/// <summary>Turns the ids that a script names into tasks, and finds every step that has been built by its id.</summary>
sealed class SceneTaskTable
{
    /// <summary>The latest step of each id, also of earlier switches.</summary>
    readonly Dictionary<TaskIndex, Step> TaskDic = [];

    public Step? Find(TaskIndex id) => TaskDic.GetValueOrDefault(id);

    /// <summary>
    /// Builds the named tasks, without duplicates, in the order of their first ids. Empty when the table holds anything but numbers. An id
    /// names its task if it belongs to the first step, or to any step of a task that was built before.
    /// </summary>
    public List<SceneLoadTask> GenTasks(LuaTable? taskIds, SceneSwitchSteps steps)
    {
        var tasks = new List<SceneLoadTask>();
        foreach (var id in ReadIds(taskIds))
        {
            var known = Find(id)?.TaskRef;
            if (known is not null && tasks.Contains(known)) continue;
            if (Build(known?.FirstStep ?? id, steps) is { } task) tasks.Add(task);
            else JLog.LogWarning("[CSKeyPath] [SwitchScene] Attemp to regist an unknown task.TaskIndex[{0}]", id);
        }
        return tasks;
    }

    static List<TaskIndex> ReadIds(LuaTable? table)
    {
        if (table == null)
        {
            JLog.LogWarning("[CSKetPath] [SwitchScene] Task Mask Type Invalid, Lua Table Expected.");
            return [];
        }
        int count = table.Length;
        if (count == 0) JLog.LogWarning("[CSKetPath] [SwitchScene] Did Not Regist Any Switch Scene Task.");
        var ids = new List<TaskIndex>();
        for (int key = 1; key <= count; key++)
        {
            object? value = table[key];
            (value as LuaHandle)?.Dispose();
            if (!int.TryParse(Convert.ToString(value, CultureInfo.InvariantCulture), CultureInfo.InvariantCulture, out int id))
            {
                JLog.LogError("[CSKetPath] [SwitchScene] Task Mask ID Type Invalid, Number Expected.");
                return [];
            }
            ids.Add((TaskIndex)id);
        }
        return ids;
    }

    SceneLoadTask? Build(TaskIndex id, SceneSwitchSteps steps) => id switch
    {
        LOAD_EMPTY_SCENE => Register(new("LoadEmptyScene"), id, steps.LoadEmptyScene),
        REQUEST_EBON_SCENE_PREFAB => Register(new("RequestAndLoadEbonScenePrefab") { OnTaskComplete = steps.OnRequestAndLoadEbonScenePrefabComplete },
            id, steps.RequestEbonScenePrefab, steps.LoadEbonScenePrefab),
        REQUEST_SCENE_OBSTACLE_CONFIG => Register(new("RequestAndLoadSceneObstacleConfig") { OnTaskComplete = steps.OnRequestAndLoadSceneObstacleComplete },
            id, steps.RequestSceneObstacleConfig, steps.LoadSceneObstacleConfig),
        REQUEST_SCENE_COMPONENT_CONFIG =>
            Register(new("RequestAndLoadSceneComponentConfig"), id, steps.RequestSceneComponentConfig, steps.LoadSceneComponentConfig),
        DOWNLOAD_SCENE_RESOURCES => Register(new("DownloadSceneResources") { Pass = AreRequestsDone }, id, steps.DownloadSceneResources),
        UNLOAD_LAST_SCENE_RESOURCES => Register(new("UnloadLastSceneResources") { Pass = AreRequestsDone }, id, steps.UnloadLastSceneResouces),
        REQUEST_SPECIAL_SCENE_PREFAB => Register(new("RequestAndLoadSpecialScenePrefab"), id, steps.RequestSpecialScenePrefab, steps.LoadSpecialScenePrefab),
        _ => null,
    };

    /// <summary>The steps of a task have consecutive ids.</summary>
    SceneLoadTask Register(SceneLoadTask task, TaskIndex id, params ReadOnlySpan<TaskFunc> functions)
    {
        foreach (var function in functions)
        {
            TaskDic[id] = task.AddStep(id, function);
            id++;
        }
        return task;
    }

    bool AreRequestsDone() =>
        IsCompleted(REQUEST_EBON_SCENE_PREFAB) && IsCompleted(REQUEST_SCENE_OBSTACLE_CONFIG) && IsCompleted(REQUEST_SCENE_COMPONENT_CONFIG);

    /// <summary>Also true for a task that no switch has named yet.</summary>
    public bool IsCompleted(TaskIndex id) => Find(id)?.TaskRef.IsCompleted() ?? true;
}
