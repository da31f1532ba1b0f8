namespace EbonEngine;

/// <summary>
/// Runs background loads in request order and limits their concurrency, so that many loads do not starve the frames.
/// <see cref="Application.BackgroundLoadingPriority"/> sets the limit.
/// </summary>
sealed class LoadingQueue(ApplicationState application)
{
    readonly Queue<Task> waiting = new();
    int running;

    public Task<T> Run<T>(Func<T> work)
    {
        var task = new Task<T>(work);
        lock (waiting) waiting.Enqueue(task);
        StartNext();
        return task;
    }

    int MaxConcurrent => application.LoadingPriority switch { LoadingPriority.Low => 1, LoadingPriority.BelowNormal => 2, LoadingPriority.Normal => 4, _ => 8 };

    void StartNext()
    {
        lock (waiting)
            while (running < MaxConcurrent && waiting.TryDequeue(out var next))
            {
                running++;
                next.ContinueWith(_ => End(), TaskContinuationOptions.ExecuteSynchronously);
                next.Start(TaskScheduler.Default);
            }
    }

    void End()
    {
        lock (waiting) running--;
        StartNext();
    }
}
