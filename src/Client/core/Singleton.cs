namespace Client.Core;

/// <summary>
/// The base of most managers: one instance for the whole process, made on first use. There is no lock:
/// whoever uses it first does so on the main thread.
/// </summary>
public class Singleton<T> where T : class, new()
{
    static T? _Instance;

    public static T Instance => _Instance ??= new T();
    public static T GetInstance() => Instance;
    /// <summary>The instance at index 0, if it has been made; none at any other.</summary>
    public static T? GetInstance(int i) => i == 0 ? _Instance : null;
    public static void CreateInstance() => _Instance ??= new T();
    /// <summary>Forgets the instance without disposing of it; the next use makes a new one.</summary>
    public static void DestroyInstance() => _Instance = null;
}
