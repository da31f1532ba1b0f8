using Client.Core;
using Client.Fx;
using Client.Res;
using EbonEngine;

namespace Client.Diag;

/// <summary>
/// Creates every effect of the package in turn and lists those with a missing material or texture and those with inactive
/// objects. Call <see cref="checkMissEffect"/>, then <see cref="OnUpdate"/> in each frame.
/// </summary>
sealed class EffectCheckTest : Singleton<EffectCheckTest>
{
    const string ReportFolder = "effect_check_file";
    const float TimeoutSeconds = 30;

    static readonly string[] bundleSuffixes = ["_prefab.ebon3d", ".prefab.ebon3d"];

    /// <summary>The faulty effects, and those with inactive objects.</summary>
    readonly List<string> miss_mat_prefab_list = [], active_prefab_list = [];
    Queue<string> file_list = [];
    /// <summary>Faulty effects stay below it for inspection.</summary>
    GameObject? obj;
    SceneFx? loading;
    float deadline;

    /// <summary>A run is in progress.</summary>
    public bool mIsUpdate { get; private set; }

    public void checkMissEffect()
    {
        JLog.Log("checkMissEffect  正在检查中...");
        loading?.Destroy();
        loading = null;
        miss_mat_prefab_list.Clear();
        active_prefab_list.Clear();
        string folder = Locations.PackageFolder + Locations.Bundle(EffectNames.Folder);
        file_list = new(Directory.Exists(folder) ? EffectsIn(folder) : []);
        obj = new("Checked effects");
        mIsUpdate = true;
    }

    public void OnUpdate()
    {
        if (!mIsUpdate) return;
        if (loading is not null)
        {
            if (Time.RealNow > deadline) RecordFailure(loading);
        }
        else if (file_list.TryDequeue(out string? name)) Load(name);
        else Finish();
    }

    public void FXCreateSuccess(SceneFx fx)
    {
        loading = null;
        fx.OnLost = null;
        var effect = fx.GetGameobject()!;
        effect.Name = fx.GetEffectName();
        // Every effect's root is inactive until it plays; that is not a fault.
        effect.Active = true;
        process(effect, effect);
        if (miss_mat_prefab_list.Contains(effect.Name)) effect.Transform.SetParent(obj.OrNull()?.Transform);
        else fx.Destroy();
    }

    /// <summary>Checks an object and everything below it; findings are recorded under the root's name.</summary>
    public void process(GameObject target, GameObject root)
    {
        if (!target.Active) Record(active_prefab_list, root.Name);
        foreach (var renderer in target.GetAll<Renderer>())
            if (renderer is MeshRenderer or LineRenderer or TrailRenderer or ParticleSystem { Enabled: true } && IsFaulty(renderer))
                Record(miss_mat_prefab_list, root.Name);
        foreach (var child in target.Transform.Children) process(child.GameObject, root);
    }

    /// <summary>In the current working folder.</summary>
    public static bool CreateTargetFolder()
    {
        try
        {
            Directory.CreateDirectory(ReportFolder);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    static IEnumerable<string> EffectsIn(string folder) => Directory.EnumerateFiles(folder, "*prefab.ebon3d", SearchOption.AllDirectories)
        .Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/'))
        .SelectMany(static file => bundleSuffixes.Select(ending => EffectNames.Stem(file, ending)))
        .OfType<string>().Distinct().Order(StringComparer.Ordinal);

    void Load(string name)
    {
        JLog.Log(name);
        var info = SceneFx.mSceneBuildInfo;
        info.Reset();
        info.fxName = name;
        info.mSuccessCallBack = FXCreateSuccess;
        // The budget would hand out a placeholder, and the quality level would deactivate parts.
        info.forceCreate = true;
        info.hideFxStrategy = FxHideStrategy.NotHide;

        deadline = Time.RealNow + TimeoutSeconds;
        loading = CSceneFxManager.Instance.CreateSceneFx()!;
        loading.SetEffectName(name);
        loading.Create(info);
        loading.OnLost = RecordFailure;   // Create would forget an earlier one
        info.Reset();
    }

    /// <summary>An effect that fails to load counts as faulty.</summary>
    void RecordFailure(SceneFx fx)
    {
        loading = null;
        Record(miss_mat_prefab_list, fx.GetEffectName());
        fx.Destroy();
    }

    static bool IsFaulty(Renderer renderer)
    {
        if (renderer.SharedMaterial.OrNull() is not { } material || material.Shader.Name.Contains("ErrorShader", StringComparison.Ordinal)) return true;
        bool needsTexture = material.Has(ShaderManager.MainTexId) && !material.Shader.Name.Contains("J/Particles/TransparentRim", StringComparison.Ordinal);
        // The material's MainTexture would return the shader's default.
        if (!needsTexture || material.Properties.GetTexture(ShaderManager.MainTexId) != null) return false;
        JLog.Log("checkMissEffect: the material {0} of {1} has no main texture", material.Name, renderer.Name);
        return true;
    }

    static void Record(List<string> findings, string name)
    {
        if (!findings.Contains(name)) findings.Add(name);
    }

    void Finish()
    {
        mIsUpdate = false;
        if (!CreateTargetFolder()) return;
        WriteReport("playing_miss_mat_prefab.log", miss_mat_prefab_list, "丢失了材质或贴图");
        WriteReport("playing_active_prefab.log", active_prefab_list, "存在active为false");
    }

    static void WriteReport(string file, List<string> names, string finding)
    {
        File.WriteAllText($"{ReportFolder}/{file}", string.Concat(names.Select(name => $"{name.Split(' ')[0]}   {finding}\n")));
        JLog.Log($"检测成功，文件生成在{ReportFolder}/{file}！！！");
    }
}
