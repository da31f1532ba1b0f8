using System.Text;
using Client.Core;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// Loads the shader bundles: the one that <see cref="ShaderManager"/> reads, and those that only stay open because effects
/// and models refer to shaders in them.
/// </summary>
sealed class AllShaderLoadManagerEx : Singleton<AllShaderLoadManagerEx>
{
    /// <summary>Gives a new list of the shader bundles that effects need, or null when the effect list names none.</summary>
    internal static Func<List<string>?>? getEffectShaders { get; set; }

    /// <summary>Receives the shader registry's bundle, which it then owns, and the tag of the load.</summary>
    internal Action<AssetBundle, string>? OnIndependentShaderComplete;

    readonly List<AssetBundle> mAllDependencyShaderBundle = [];
    readonly ShaderBatch independent = new("ShaderExLoader", immediate: false, startNeeds: true), dependencies = new("EffectShader", immediate: true);

    public void LoadIndependentShader(string shaderAssetName, string updateTag)
    {
        JLog.Log("KeyPath: begin to LoadIndependentShader. cur time={0}", Time.RealNow);
        independent.Load([$"shader/{shaderAssetName}.ebon3d"], bundles =>
        {
            JLog.Log("KeyPath: LoadIndependentShaderComplete.cur time={0}", Time.RealNow);
            foreach (var bundle in bundles) OnIndependentShaderComplete?.Invoke(bundle, updateTag);
            JLog.Log("KeyPath: parse IndependentShaderComplete.cur time={0}", Time.RealNow);
        });
    }

    /// <summary>Without the effects' list nothing is loaded.</summary>
    public void LoadDependencyShader()
    {
        JLog.Log("GetEffectDependencyShader config,cur time={0}", Time.RealNow);
        if (getEffectShaders?.Invoke() is not { } names)
        {
            JLog.LogError("Effect dependency shader config is null !");
            return;
        }
        JLog.Log("GetModelDependencyShader config");
        if (LoadModelDependencyShaderConfig() is { } ofModels) names.AddRange(ofModels);
        else JLog.LogError("Model dependency shader config is null !");

        dependencies.Load([.. names.Distinct().Select(static name => $"shader/{name}.ebon3d")], bundles =>
        {
            JLog.Log("KeyPath: LoadDependencyShaderComplete cur time={0}", Time.RealNow);
            mAllDependencyShaderBundle.AddRange(bundles);
            JLog.Log("KeyPath: HandleDependencyShaderComplete cur time={0}", Time.RealNow);
        });
    }

    public void ClearAllDependencyShaderBundle()
    {
        foreach (var bundle in mAllDependencyShaderBundle) bundle.OrNull()?.Close(keepLoaded: true);
        mAllDependencyShaderBundle.Clear();
    }

    /// <summary>Cancels the loads in progress.</summary>
    public void Cancel()
    {
        independent.Cancel();
        dependencies.Cancel();
    }

    static List<string>? LoadModelDependencyShaderConfig() =>
        Read<Dictionary<string, List<string>>>("model_shader.json")?.GetValueOrDefault("shader");

    static T? Read<T>(string file) where T : class
    {
        try
        {
            byte[] bytes = ResService.Instance.ReadFileWithVersion($"/misc/{Locations.Platform}/{file}") ?? [];
            DataEncrypt.LoadEncryptBufferFromMemory(ref bytes);
            return JsonHelper.ToObject<T>(Encoding.UTF8.GetString(bytes));
        }
        catch (Exception e)
        {
            JLog.Log("Load File {0} error: {1}", file, e.Message);
            return null;
        }
    }
}
