using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>The paths of scene bundles, and how to request them. A scene change requests its own through <see cref="SceneChange.Load"/>.</summary>
static class SceneBundles
{
    public static string MapRoot(string? map) => $"2dmap/{map}.ebon3d";
    public static string MapData(string? data) => $"2dmap/{data}Data.ebon3d";
    public static string MapComponents(string? map) => $"2dmap/{map}Component.ebon3d";
    public static string Component(string? name) => $"2dmap/Component/{name}.ebon3d";
    public static string Background(string? id) => $"2dmap/Background/{id}_bg.ebon3d";
    public static string Scene(string? scene) => $"map/scene/{scene}.ebon3d";
    public static string Model(string type, string name) => $"map/model/{type}/{name}.ebon3d";

    /// <summary>
    /// Loads one bundle and lends it to the callback, which runs once and gets null when the load has failed. A path that leaves the
    /// bundle folder fails too.
    /// </summary>
    /// <param name="path">Below the platform's bundle folder.</param>
    /// <returns>The request, which can be cancelled until its callback runs. An immediate one may have ended already.</returns>
    public static BundleRequest Request(string name, string? path, AssetPRI priority, Action<WWWLoader?> use, bool immediate = false) =>
        BundleRequest.Load(name, path is not null && IsAllowed(path) ? Locations.Bundle(path) : null, priority, use, immediate);

    /// <summary>For a request that has failed: repeats it when its bundle has been downloaded. False when it will never come.</summary>
    /// <param name="thing">What the bundle is for. Its request ends when it is destroyed, and replaces its earlier one.</param>
    /// <param name="isWanted">Ends this when it returns false.</param>
    public static bool TryRequestLater(object thing, string path, Action request, Func<bool>? isWanted = null) =>
        StaysInFolder(path) && ResService.Instance.FailedDownloads.TryRequestLater(thing, Locations.Bundle(path), request, isWanted);

    /// <summary>Names come from scripts and map files: one with ".." or a leading "/" changes when its path is resolved.</summary>
    public static bool IsAllowed(string path)
    {
        if (StaysInFolder(path)) return true;
        JLog.LogError("The scene resource path {0} is refused: it must be relative and must not leave its folder.", path);
        return false;
    }

    static bool StaysInFolder(string path)
    {
        const string Folder = "/bundles";
        return Paths.Below(Folder, path) == $"{Folder}/{path}";
    }

    /// <summary>Null when the bundle did not load, or when the asset is missing, damaged or of another type.</summary>
    public static T? Load<T>(this WWWLoader? loader, string? name) where T : EngineObject => Load<T>(loader?.assetBundle, name);

    public static T? Load<T>(AssetBundle? bundle, string? name) where T : EngineObject =>
        bundle == null ? null : EbonInterfaceAdapter.Load(bundle, name, typeof(T)) as T;

    /// <summary>The bytes of a text asset, which is unloaded again.</summary>
    public static byte[]? TakeBytes(this WWWLoader? loader, string? name) => TakeBytes(loader.Load<TextAsset>(name));

    public static byte[]? TakeBytes(TextAsset? asset)
    {
        byte[]? bytes = asset?.Bytes.ToArray();
        EngineObject.DestroyNow(asset);
        return bytes;
    }
}
