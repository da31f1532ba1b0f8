namespace EbonEngine;

/// <summary>
/// A result that comes later; a routine can yield it. The work runs on another thread; what must happen on the main
/// thread happens the first time that somebody there asks whether it is done.
/// </summary>
public sealed class Request<T> : Wait where T : class
{
    Task<Func<T?>>? work;
    T? result;

    /// <param name="prepare">Runs on another thread and gives the last step, which runs on the main thread.</param>
    internal Request(Func<Func<T?>> prepare) => work = Engine.Current.Loading.Run(prepare);

    public override bool Done { get { Finish(); return work is null; } }
    /// <summary>None until it is done, and when it failed.</summary>
    public T? Result { get { Finish(); return result; } }
    /// <summary>Why it failed.</summary>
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
