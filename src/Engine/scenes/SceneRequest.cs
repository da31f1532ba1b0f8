namespace EbonEngine;

/// <summary>A change of scene that is under way; a routine can yield it.</summary>
public sealed class SceneRequest : Wait
{
    readonly Request<EngineObject>? reading;
    internal SceneRequest(string name, Request<EngineObject>? reading) => (Name, this.reading) = (name, reading);

    internal string Name { get; }
    internal bool Read => reading?.Done ?? true;
    internal string? ReadError => reading?.Error;
    /// <summary>Held until the change: a bundle holds its assets only weakly.</summary>
    internal Scene? Scene => reading?.Result as Scene;

    bool done;
    public override bool Done => done;
    /// <summary>The scene has replaced the one before. False while it is read, after a failure and after a cancel.</summary>
    public bool Succeeded { get; private set; }

    /// <summary>The request is done at once, and the present scene stays. Nothing happens to one that is done already.</summary>
    public void Cancel() => done = true;

    internal void End(bool succeeded)
    {
        done = true;
        Succeeded = succeeded;
    }
}
