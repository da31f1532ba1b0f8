using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Res;

/// <summary>Loads several textures asynchronously, and caches them under the requested names.</summary>
public static class AsyncResLoader
{
    [HideFromLua]
    public delegate void HandleAssetLoadingComplete(Texture?[] textures, Material? mat);

    /// <summary>
    /// The function gets the textures as its arguments, in the order of their names; one that failed is nil. It is called before this returns
    /// if all are cached, and never for an empty list. What is missing is downloaded.
    /// </summary>
    /// <param name="resList">Bundles such as "model/bark.ebon3d", each with a texture that is named like the file.</param>
    public static void AsyncLoadCommTexFromLua(string[] resList, LuaFunction loadCallBack) => AsyncLoadCommTex(resList, loadCallBack, null, null);

    [HideFromLua]
    public static void AsyncLoadCommTexFromEngine(string[] resList, HandleAssetLoadingComplete loadCallBack, Material? mat) =>
        AsyncLoadCommTex(resList, null, loadCallBack, mat);

    /// <summary>Pass exactly one callback. It is called once; immediately if every texture is cached.</summary>
    [HideFromLua]
    public static void AsyncLoadCommTex(string[]? resList, LuaFunction? luaLoadCallBack, HandleAssetLoadingComplete? engineLoadCallBack, Material? mat)
    {
        if (resList is null or []) return;
        bool hasLuaCallback = luaLoadCallBack != null, hasNativeCallback = engineLoadCallBack is not null;
        if (hasLuaCallback == hasNativeCallback)
        {
            JLog.LogError("Error callback is null");
            return;
        }
        Texture?[] textures = [.. resList.Select(CommonAssets.GetCommTexture2D)];
        int[] missing = [.. Enumerable.Range(0, textures.Length).Where(i => textures[i] is null)];
        if (missing.Length == 0)
        {
            InvokeCallback();
            return;
        }

        var bundles = new BundleRequest(engineLoadCallBack is null ? "AsyncLoadResFromLua" : "AsyncLoadResFromEngine", AssetPRI.DownloadPRI_Common);
        foreach (int i in missing) bundles.Add(Locations.Bundle(resList[i]));
        bundles.Start(() =>
        {
            foreach (var (loader, i) in bundles.Loaders.Zip(missing))
            {
                if (loader.loadedSuccess) textures[i] = loader.Load(Path.GetFileNameWithoutExtension(resList[i]), typeof(Texture)) as Texture;
                CommonAssets.AddCommTexture2D(resList[i], textures[i]);
            }
            InvokeCallback();
        });

        void InvokeCallback()
        {
            engineLoadCallBack?.Invoke(textures, mat);
            luaLoadCallBack?.LazyCall(textures);
            luaLoadCallBack?.Dispose();
        }
    }
}
