/*
 * Passes asset, scene, component, lightmap and log calls unchanged to the static methods of
 * EbonInterfaceNew, which hold the argument checks, the error logging and the cache of types found
 * by name. The font callback, the camera projection and the asset path lookups are handled here
 * instead. The class keeps no state, but handlers registered through it stay subscribed to the
 * engine until they are removed.
 */
using System.Numerics;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// The facade for engine operations whose API changes between engine releases. The release-specific code is in
/// <see cref="EbonInterfaceNew"/>.
/// </summary>
public class EbonInterfaceAdapter
{
    /// <summary>
    /// A null bundle or an empty name logs an error and gives null. A damaged asset is also logged
    /// and gives null.
    /// </summary>
    public static EngineObject? Load(AssetBundle? bundle, string? resName) => EbonInterfaceNew.Load(bundle, resName);
    public static EngineObject? Load(AssetBundle? bundle, string? resName, Type type) => EbonInterfaceNew.Load(bundle, resName, type);
    /// <summary>
    /// Unlike Load, a null bundle gives null here without a log entry.
    /// </summary>
    public static EngineObject? LoadMain(AssetBundle? bundle) => EbonInterfaceNew.LoadMain(bundle);
    public static EngineObject[]? LoadAll(AssetBundle? bundle) => EbonInterfaceNew.LoadAll(bundle);
    public static AssetBundle LoadFromMemory(byte[] bytes) => EbonInterfaceNew.LoadFromMemory(bytes);
    public static SceneRequest LoadLevelAsync(string sceneName) => EbonInterfaceNew.LoadLevelAsync(sceneName);
    public static void GetAllScenePaths(AssetBundle bundle) => EbonInterfaceNew.GetAllScenePaths(bundle);
    /// <summary>
    /// Code 34 falls in the range 32 to 35 and gives 4; code 6 is unlisted and gives 0, so check
    /// before dividing by the result.
    /// </summary>
    public static int GetBitsPerPixel(int format) => EbonInterfaceNew.GetBitsPerPixel(format);
    /// <summary>
    /// Null also when the name belongs to a class that does not derive from Component; nothing is
    /// added then.
    /// </summary>
    public static Component? AddChildComp(string typeName, GameObject target) => EbonInterfaceNew.AddChildComp(typeName, target);
    public static void SetLightmapOffset(Renderer renderer, float x, float y, float z, float w) =>
        EbonInterfaceNew.SetLightmapOffset(renderer, x, y, z, w);
    public static Vector4 GetLightmapOffset(Renderer renderer) => EbonInterfaceNew.GetLightmapOffset(renderer);
    public static string GetStreamingAssets() => EbonInterfaceNew.GetStreamingAssets();
    /// <summary>
    /// Registering the same handler twice makes it run twice per message, as nothing is removed
    /// first.
    /// </summary>
    public static void RegisterExceptionHandler(Action<string, string, LogKind> handler) => EbonInterfaceNew.RegisterExceptionHandler(handler);
    public static void UnregisterExceptionHandler(Action<string, string, LogKind> handler) => EbonInterfaceNew.UnregisterExceptionHandler(handler);
    public static Rect CreateRect(float x, float y, float width, float height) => EbonInterfaceNew.CreateRect(x, y, width, height);

    /// <summary>The callback runs whenever a font's glyph atlas is rebuilt. One subscription covers all fonts.</summary>
    public static void SetFontTextureRebuildCallback(Action<Font> callback)
    {
        // Removing first keeps a repeated call from subscribing the same callback twice; removing
        // an absent one does nothing. A different callback is added beside the earlier ones.
        Font.TextureRebuilt -= callback;
        Font.TextureRebuilt += callback;
    }

    public static string GetResVersion() => "";
    public static void SetGameIsOrthoGraphic(Camera camera, bool orthographic) => camera.Orthographic = orthographic;
    public static void SetIOSNobackupFlag(string path) => EbonInterfaceNew.SetNoBackupFlag(path);

    /// <summary>Always null: assets have project paths only in the authoring tools.</summary>
    public static EngineObject? LoadAssetAtPath(string path, Type type) => null;
    public static T? LoadAssetAtPath<T>(string path) where T : EngineObject => null;
}
