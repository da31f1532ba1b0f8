using System.Numerics;
using Client.Core;
using Scripting;

namespace Client.PathFinding;

/// <summary>
/// Plans routes on a worker thread and calls back in request order, one route per frame. A scene change drops pending requests
/// without a callback. Lua functions are used on the main thread only.
/// </summary>
sealed class DijFindPathAsync(MapInstance map)
{
    const int mStackSize = 8 << 20;

    sealed record FindWayTask(Vector2 start, Vector2 end, float range, LuaFunction? callback);
    sealed record FindWayResult(FindWayTask task, FWMovement[]? path);

    // Shared by both threads, guarded by this lock
    readonly object queues = new();
    readonly Queue<FindWayTask> mTasksQueue = [];
    readonly Queue<FindWayResult> mResultQueue = [];
    DijFindPath? mDij;
    FindWayTask? planned;
    bool mThreadRun = true;

    Thread? mFindThread;

    /// <summary>
    /// Builds the planner from the scene's jump tables. No route works without it, so an error in the tables is thrown to the
    /// caller.
    /// </summary>
    public void InitSceneJumps(LuaTable? sceneJumps, LuaTable? jumpWeights, LuaTable? areaList)
    {
        Replace(null);
        if (mFindThread is null)
        {
            mFindThread = new Thread(FindWayInThread, mStackSize) { IsBackground = true, Name = "routes" };
            mFindThread.Start();
        }
        Replace(new(new(sceneJumps, jumpWeights, areaList), map.CopyMapTo, cell => map.GetAreaNoOfPosition(cell.x, cell.y)));
    }

    public void FindPathListAsync(Vector2 start, Vector2 end, float range, LuaFunction? callback)
    {
        lock (queues)
        {
            mTasksQueue.Enqueue(new(start, end, range, callback));
            Monitor.Pulse(queues);
        }
    }

    /// <summary>Once per frame: delivers at most one result.</summary>
    public void Update()
    {
        FindWayResult? result;
        lock (queues)
            if (!mResultQueue.TryDequeue(out result)) return;
        if (result.task.callback is not { } callback) return;
        // The fourth argument, a new end point, is always zero.
        callback.Call(result.path is not null, result.path, result.path?.Length ?? 0, Vector2.Zero);
        callback.Dispose();
    }

    public void OnDestroy()
    {
        JLog.Log("DijFindPathAsync thread stop.");
        lock (queues)
        {
            mThreadRun = false;
            Monitor.Pulse(queues);
        }
        Replace(null);
    }

    /// <summary>Replaces the planner, and drops all pending requests and results.</summary>
    void Replace(DijFindPath? planner)
    {
        var dropped = new List<FindWayTask>();
        lock (queues)
        {
            dropped.AddRange(mTasksQueue);
            dropped.AddRange(mResultQueue.Select(static result => result.task));
            if (planned is not null) dropped.Add(planned);
            mTasksQueue.Clear();
            mResultQueue.Clear();
            planned = null;
            mDij = planner;
        }
        foreach (var task in dropped) task.callback?.Dispose();
    }

    void FindWayInThread()
    {
        while (TakeTask(out var planner) is { } task)
        {
            var path = Plan(planner, task);
            lock (queues)
                if (planned == task)
                {
                    mResultQueue.Enqueue(new(task, path));
                    planned = null;
                }
        }
    }

    /// <summary>Blocks until there is a task; null at shutdown.</summary>
    FindWayTask? TakeTask(out DijFindPath? planner)
    {
        lock (queues)
        {
            while (mThreadRun && mTasksQueue.Count == 0) Monitor.Wait(queues);
            planner = mDij;
            return planned = mThreadRun ? mTasksQueue.Dequeue() : null;
        }
    }

    /// <summary>Null if there is no route, if planning throws, or if there is no planner.</summary>
    static FWMovement[]? Plan(DijFindPath? planner, FindWayTask task)
    {
        try
        {
            return planner?.FindPathList(task.start, task.end, task.range) == true ? [.. planner.mResultPath] : null;
        }
        catch (Exception e)
        {
            JLog.LogWarningOrError("A route could not be planned: {0}", e.Message);
            return null;
        }
    }
}
