namespace Client.Core;

/// <summary>
/// The base class of most managers: one instance per process, created on first use. There is no lock, so the first use must be on
/// the main thread.
/// </summary>
public class Singleton<T> where T : class, new()
{
    static T? _Instance;

    public static T Instance => _Instance ??= new T();
    public static T GetInstance() => Instance;
    /// <summary>The existing instance for index 0; null if there is none yet, and for any other index.</summary>
    public static T? GetInstance(int i) => i == 0 ? _Instance : null;
    public static void CreateInstance() => _Instance ??= new T();
    /// <summary>Drops the instance without disposing of it; the next use creates a new one.</summary>
    public static void DestroyInstance() => _Instance = null;
}
