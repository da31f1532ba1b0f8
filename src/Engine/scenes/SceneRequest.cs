namespace EbonEngine;

/// <summary>An asynchronous scene change; a routine can yield it.</summary>
public sealed class SceneRequest : Wait
{
    readonly Request<EngineObject>? reading;
    internal SceneRequest(string name, Request<EngineObject>? reading)
    {
        Name = name;
        this.reading = reading;
    }

    internal string Name { get; }
    internal bool Read => reading?.Done ?? true;
    internal string? ReadError => reading?.Error;
    /// <summary>Referenced here until the switch, because a bundle holds its assets only weakly.</summary>
    internal Scene? Scene => reading?.Result as Scene;

    bool done;
    public override bool Done => done;
    /// <summary>The new scene is active. False while loading, after a failure and after <see cref="Cancel"/>.</summary>
    public bool Succeeded { get; private set; }

    /// <summary>Completes the request at once and keeps the current scene. Does nothing if it is already done.</summary>
    public void Cancel() => done = true;

    internal void End(bool succeeded)
    {
        Succeeded = succeeded && !done;
        done = true;
    }
}
