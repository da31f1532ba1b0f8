namespace EbonEngine;

/// <summary>
/// An asynchronous result that a routine can yield. The work runs on a worker thread; its final step runs on the main thread, the
/// first time that the request is polled afterwards.
/// </summary>
public sealed class Request<T> : Wait where T : class
{
    Task<Func<T?>>? work;
    T? result;

    /// <param name="prepare">Runs on a worker thread and returns the final step for the main thread.</param>
    internal Request(Func<Func<T?>> prepare) => work = Engine.Current.Loading.Run(prepare);

    public override bool Done { get { Finish(); return work is null; } }
    /// <summary>Null until the request is done, and after a failure.</summary>
    public T? Result { get { Finish(); return result; } }
    /// <summary>Null unless the request has failed.</summary>
    public string? Error { get; private set; }

    void Finish()
    {
        if (work is not { IsCompleted: true } finished) return;
        work = null;
        try { result = finished.GetAwaiter().GetResult()(); }
        catch (Exception e)
        {
            Error = e.Message;
            if (e is not (InvalidDataException or IOException or UnauthorizedAccessException)) Log.Exception(e);
        }
    }
}
