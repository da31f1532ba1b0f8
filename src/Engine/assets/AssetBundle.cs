namespace EbonEngine;

/// <summary>
/// An open <c>.ebon3d</c> file. It holds its assets weakly: what is still used outlives it, and collecting unused
/// assets is a garbage collection followed by the release of their device copies.
/// </summary>
public sealed class AssetBundle : EngineObject
{
    /// <summary>Throws <see cref="InvalidDataException"/>, naming file and cause, when the contents are damaged.</summary>
    public static AssetBundle Open(string path) => throw new NotImplementedException();
    public static AssetBundle Open(ReadOnlyMemory<byte> file, string name) => throw new NotImplementedException();
    public static Request<AssetBundle> OpenInBackground(string path) => throw new NotImplementedException();

    public IReadOnlyList<AssetEntry> Entries { get; } = [];
    public IEnumerable<string> ScenePaths => Entries.Where(e => e.Kind == "scene").Select(e => e.Name);
    /// <summary>Assets of one name may differ in kind: the wanted type decides. None when it is absent.</summary>
    public T? Load<T>(string name) where T : EngineObject => throw new NotImplementedException();
    public Request<T> LoadInBackground<T>(string name) where T : EngineObject => throw new NotImplementedException();
    public void Close(bool keepLoaded) => throw new NotImplementedException();
}

public sealed record AssetEntry(string Name, string Kind, long Offset, int Length);

/// <summary>A result that comes later; a routine can yield it.</summary>
public sealed class Request<T> : Wait where T : class
{
    public T? Result { get; internal set; }
    public string? Error { get; internal set; }
    public override bool Done => Result is not null || Error is not null;
}
