using EbonEngine;

namespace Client.World;

/// <summary>An ordered list of steps of one scene switch.</summary>
sealed class SceneLoadTask(string name)
{
    /// <summary>The ids by which scripts choose tasks and ask for the state of steps.</summary>
    public enum TaskIndex
    {
        NONE,
        LOAD_EMPTY_SCENE,
        REQUEST_EBON_SCENE_PREFAB,
        LOAD_EBON_SCENE_PREFAB,
        REQUEST_SCENE_OBSTACLE_CONFIG,
        LOAD_SCENE_OBSTACLE_CONFIG,
        REQUEST_SCENE_COMPONENT_CONFIG,
        LOAD_SCENE_COMPONENT_CONFIG,
        DOWNLOAD_SCENE_RESOURCES,
        UNLOAD_LAST_SCENE_RESOURCES,
        REQUEST_SPECIAL_SCENE_PREFAB,
        LOAD_SPECIAL_SCENE_PREFAB,
    }

    public enum TaskState { UNKNOWN = -200, PENDING = -100, BEGIN = 0, SUCCESS = 100, FAILED = 200 }

    public delegate void TaskFunc(SceneLoadTask task);
    public delegate bool PreCondition();
    public delegate void TaskCompleteCallback(SceneLoadTask task, bool success);

    public sealed class Step(TaskIndex index, TaskFunc exec, SceneLoadTask task)
    {
        public TaskIndex Index => index;
        public TaskFunc Exec => exec;
        public SceneLoadTask TaskRef => task;
        public TaskState State { get; set; } = TaskState.PENDING;
    }

    /// <summary>What a step leaves for the next one or for the completion callback. A failed step leaves what is missing as null.</summary>
    /// <param name="Name">Of the scene, map file or component list that the task loads.</param>
    public readonly record struct StepResults(string? Name, AssetBundle? Bundle = null, GameObject? Root = null);

    readonly List<Step> steps = [];
    int curStepIndex;

    public string Name => name;
    /// <summary>The task waits while this is false; null means that it never waits.</summary>
    public PreCondition? Pass { get; init; }
    public TaskCompleteCallback? OnTaskComplete { get; init; }
    public StepResults Results { get; set; }

    public TaskIndex FirstStep => steps[0].Index;
    public Step? CurrentStep => curStepIndex < steps.Count ? steps[curStepIndex] : null;

    public Step AddStep(TaskIndex index, TaskFunc exec)
    {
        steps.Add(new(index, exec, this));
        return steps[^1];
    }

    /// <summary>Fails the steps that are left, so that no later switch waits for a task that nothing runs any more.</summary>
    public void Abandon()
    {
        while (CurrentStep is not null) EndStep(TaskState.FAILED);
    }

    /// <summary>Starts the current step, unless it has begun already.</summary>
    public void Exec()
    {
        if (CurrentStep is not { State: TaskState.PENDING } step) return;
        step.State = TaskState.BEGIN;
        step.Exec(this);
    }

    /// <summary>A failed step does not stop its task: the next one runs and finds no results.</summary>
    public void EndStep(TaskState state)
    {
        CurrentStep?.State = state;
        MoveNextStep();
    }

    public void MoveNextStep()
    {
        if (CurrentStep is not { } step) return;
        if (step.State is TaskState.BEGIN or TaskState.PENDING) step.State = TaskState.SUCCESS;
        curStepIndex++;
    }

    /// <summary>Marks a finished task as failed, for a completion callback that finds its result unusable.</summary>
    public void FailAfterwards() => steps[^1].State = TaskState.FAILED;

    /// <param name="state">The state of the last step.</param>
    public bool IsCompleted(out TaskState state)
    {
        state = steps.Count == 0 ? TaskState.SUCCESS : steps[^1].State;
        return CurrentStep is null;
    }

    public bool IsCompleted() => IsCompleted(out _);
}
