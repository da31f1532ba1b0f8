using System.Numerics;
using System.Reflection;
using EbonEngine;

namespace Client.Core;

/// <summary>The release-specific engine operations, implemented for the current release.</summary>
public class EbonInterfaceNew
{
    /// <summary>Caches successful lookups, which search several assemblies.</summary>
    static readonly Dictionary<string, Type> typesByName = [];

    public static EngineObject? Load(AssetBundle? bundle, string? resName) => Load(bundle, resName, typeof(EngineObject));

    /// <summary>Null if the bundle lacks the asset; the caller reports that.</summary>
    public static EngineObject? Load(AssetBundle? bundle, string? resName, Type type)
    {
        if (bundle != null && !string.IsNullOrEmpty(resName)) return LoadOrNull(bundle, () => bundle.Load(resName, type));
        JLog.LogError("Load asset failed, bundle or resName is null. bundle = {0}, resName = {1}", bundle, resName);
        return null;
    }

    /// <summary>The bundle's main asset.</summary>
    public static EngineObject? LoadMain(AssetBundle? bundle) => bundle == null ? null : LoadOrNull(bundle, () => bundle.Main);

    public static EngineObject[]? LoadAll(AssetBundle? bundle) => bundle == null ? null : LoadOrNull(bundle, bundle.LoadAll);
    public static AssetBundle LoadFromMemory(byte[] bytes) => AssetBundle.Open(bytes, "a bundle in memory");

    /// <summary>The new scene replaces the current one at the beginning of a later frame.</summary>
    public static SceneRequest LoadLevelAsync(string sceneName) => Scenes.LoadInBackground(sceneName);

    /// <summary>Callers query the scene paths before loading a scene, and ignore the result.</summary>
    public static void GetAllScenePaths(AssetBundle bundle) => _ = bundle.ScenePaths;

    /// <summary>Returns 0 for a code that is not listed. The codes are not the values of <see cref="TextureFormat"/>.</summary>
    public static int GetBitsPerPixel(int format) => format switch
    {
        30 or 31 => 2,
        10 or (>= 32 and <= 35) => 4,
        1 or 12 or 36 => 8,
        2 or 7 or 13 => 16,
        3 => 24,
        4 or 5 or 14 => 32,
        _ => 0,
    };

    /// <summary>
    /// Finds a class by name, with or without its namespace. Searches the client, the runtime, the logic module and the engine in
    /// that order, so a later assembly cannot shadow an earlier one.
    /// </summary>
    public static Type? GetTypeByString(string typeName)
    {
        if (string.IsNullOrEmpty(typeName)) return null;
        if (typesByName.TryGetValue(typeName, out var known)) return known;
        foreach (var module in new[] { typeof(EbonInterfaceNew).Assembly, typeof(object).Assembly, LogicModule, typeof(Engine).Assembly })
            if (module is not null && Find(typeName, module) is { } found) return typesByName[typeName] = found;
        return null;
    }

    static Type? Find(string typeName, Assembly module)
    {
        // Assembly-qualified and generic type names can make Assembly.GetType throw.
        bool isPlain = typeName.AsSpan().IndexOfAny(",[]*&") < 0;
        return ObjectTypes.Find(typeName, module) ?? (isPlain ? module.GetType(typeName) : null);
    }

    static Assembly? LogicModule => AppDomain.CurrentDomain.GetAssemblies().FirstOrDefault(static module => module.GetName().Name == "kroLogic");

    /// <summary>Null if no component type has that name.</summary>
    public static Component? AddChildComp(string typeName, GameObject target) =>
        GetTypeByString(typeName) is { } type && type.IsAssignableTo(typeof(Component)) ? target.Add(type) : null;

    /// <summary>The renderer's region of the lightmap: x and y are the scale, z and w the offset.</summary>
    public static void SetLightmapOffset(Renderer renderer, float x, float y, float z, float w) =>
        renderer.LightMapPlace = new(x, y, z, w);

    public static Vector4 GetLightmapOffset(Renderer renderer) => renderer.LightMapPlace;

    /// <summary>The folder of files packed with the application.</summary>
    public static string GetStreamingAssets() => "StreamingAssets";

    /// <summary>Does nothing: this platform does not back up application files.</summary>
    public static void SetNoBackupFlag(string path) { }

    public static void RegisterExceptionHandler(Action<string, string, LogKind> handler) => Log.Received += handler;
    public static void UnregisterExceptionHandler(Action<string, string, LogKind> handler) => Log.Received -= handler;

    public static Rect CreateRect(float x, float y, float width, float height) => new(x, y, width, height);

    /// <summary>Returns null for a corrupt asset: callers already handle a missing one.</summary>
    static T? LoadOrNull<T>(AssetBundle bundle, Func<T?> load) where T : class
    {
        try
        {
            return load();
        }
        catch (InvalidDataException e)
        {
            JLog.LogError("an asset of bundle {0} is damaged: {1}", bundle.Name, e.Message);
            return null;
        }
    }
}

/// <summary>An alias for code that names the older engine release.</summary>
public class EbonInterfaceOld : EbonInterfaceNew;
