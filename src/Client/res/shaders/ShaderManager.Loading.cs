using Client.Core;
using EbonEngine;

namespace Client.Res;

// Loads the shader bundles at start-up and after an update.
public sealed partial class ShaderManager
{
    const string UpdateShaderBundleTag = "shaderUpdateTag";
    /// <summary>The limit on concurrent bundle loads while the game waits for its shaders, and afterwards.</summary>
    const int LoadsWhileStarting = 15, LoadsWhilePlaying = 3;

    Action? OnAllShaderLoadComplete, OnAllShaderLoadCompleteForUpdate;
    bool mAllShaderLoadComplete;
    Routine? loadRestShaderCoroutine;

    /// <summary>When the current load began, for logging its duration.</summary>
    internal static float StartLoadShaderTime;

    // Frequently used scene and UI shaders, set when loading completes.
    internal Shader? SceneSpriteShaderOrder2, SceneSpriteAlphaShaderOrder5, SceneSpriteAlphaShaderOrder6, UITranspartColorShader;

    internal bool CheckAllShaderLoadComplete() => mAllShaderLoadComplete;

    /// <summary>Reloads all shaders. Calls only one callback: the second, if it is given.</summary>
    /// <param name="isClear">Drops the current shaders now. Otherwise they stay in use, and the new bundle only adds missing ones.</param>
    internal void LoadShaderBundle(Action? LoadCompleteHandle, Action? LoadCompleteHandleForUpdate, bool isClear)
    {
        JLog.Log("ShaderManager LoadShaderBundle, isclear = {0}, frame = {1},cur time={2}", isClear, Time.Frame, Time.RealNow);
        AllShaderLoadManagerEx.Instance.Cancel();
        CloseBundle();
        loadRestShaderCoroutine?.Stop();
        shaderNamePath.Clear();
        if (isClear)
        {
            mShaderDic.Clear();
            mAllShaderLoadComplete = false;
        }
        OnAllShaderLoadComplete = LoadCompleteHandle;
        OnAllShaderLoadCompleteForUpdate = LoadCompleteHandleForUpdate;
        loadRestShaderCoroutine = Routines.Start(StartLoading());
    }

    IEnumerator<Wait?> StartLoading()
    {
        yield return null;
        CommonConst.MaxConcurrentWWWCnt = LoadsWhileStarting;
        var loads = AllShaderLoadManagerEx.Instance;
        loads.OnIndependentShaderComplete = LoadIndependentShaderComplete;
        loads.ClearAllDependencyShaderBundle();
        loads.LoadDependencyShader();
        loads.LoadIndependentShader("shaderEX", OnAllShaderLoadCompleteForUpdate is null ? "" : UpdateShaderBundleTag);
    }

    internal void LoadIndependentShaderComplete(AssetBundle shaderBundle, string updateTag)
    {
        CommonConst.MaxConcurrentWWWCnt = LoadsWhilePlaying;
        _shaderBundle = shaderBundle;
        ReadNames();
        JLog.Log("LoadIndependentShaderComplete, updateTag = {0}, frame = {1}", updateTag, Time.Frame);
        SceneSpriteShaderOrder2 = FindShader("J/Scene/SpriteOrder2");
        SceneSpriteAlphaShaderOrder5 = FindShader("J/Scene/SpriteAlphaOrder5");
        SceneSpriteAlphaShaderOrder6 = FindShader("J/Scene/SpriteAlphaOrder6");
        UITranspartColorShader = FindShader("Unlit/Transparent Colored");
        mAllShaderLoadComplete = true;
        loadRestShaderCoroutine = Routines.Start(LoadRestShader());
        bundleLoaded?.Invoke();
        (updateTag == UpdateShaderBundleTag ? OnAllShaderLoadCompleteForUpdate : OnAllShaderLoadComplete)?.Invoke();
    }

    /// <summary>Reads the bundle's index. Without one, every later lookup fails and is logged.</summary>
    void ReadNames()
    {
        if (EbonInterfaceAdapter.Load(_shaderBundle, "ShaderEXConfig", typeof(ShaderEXConfig)) is not ShaderEXConfig table)
        {
            JLog.LogError("the shader bundle has no table of its shaders");
            return;
        }
        foreach (var (name, path) in table.shaderNames.Zip(table.shaderPaths)) shaderNamePath[name] = path;
    }

    /// <summary>Preloads one shader every second frame, to avoid frame spikes, and then closes the bundle.</summary>
    IEnumerator<Wait?> LoadRestShader()
    {
        yield return null;
        foreach (string name in shaderNamePath.Keys)
        {
            yield return null;
            yield return null;
            FindShader(name);
        }
        CloseBundle();
        JLog.Log("Load All ShaderEx complete,cur time={0}", Time.RealNow);
    }

    void CloseBundle()
    {
        _shaderBundle.OrNull()?.Close(keepLoaded: true);
        _shaderBundle = null;
    }
}
