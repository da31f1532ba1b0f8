using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Fx;

/// <summary>
/// Creates effect instances and takes them back. An instance gets a pooled object or a clone of its effect's template; it gets a
/// placeholder while the template loads, and permanently when the particle budget is used up. Main thread only.
/// </summary>
public sealed class FxManager : Singleton<FxManager>, IEffectTextureOwner
{
    /// <summary>Templates never expire; only a scene change releases them.</summary>
    public static bool mIsOnlyChangeSceneRelease;

    /// <summary>Diagnostics hook: gets an effect's name and the milliseconds that one copy took.</summary>
    internal static Action<string, double>? CollectInitTime { get; set; }
    /// <summary>Diagnostics hook: posts the collected data to a URL.</summary>
    internal static Action<string>? PostInitReport { get; set; }

    readonly ObjectPool<ParticleInstance> mParticleInstancePool = new();
    readonly Dictionary<string, Texture> mEffectShareTexture = new(256);
    readonly SceneFxList mSceneFxList = new();

    [HideFromLua]
    public FxManager()
    {
        Templates = new(this);
        Loads = new(this);
        Live = new(Objects);
        mParticleInstancePool.Initialize(typeof(ParticleInstance), null, 15, 100);
        WebPConvert.Effects = this;
    }

    /// <summary>The name of the objects that stand in for effects.</summary>
    public string FakeGameObjectName { get; set; } = "_tempFxObj";
    /// <summary>The name suffixes of the children that hide strategies leave out.</summary>
    public string HighLevelEffectPostFixName { get; set; } = "_gj";
    public string MidLevelEffectPostFixName { get; set; } = "_zj";
    /// <summary>The suffixes of pool keys.</summary>
    public string HighLevelEffectPoolName { get; set; } = "_gjpool";
    public string MidLevelEffectPoolName { get; set; } = "_zjpool";

    internal EffectDependInfo FxdependInfo { get; private set; } = new();
    internal EffectObjects Objects { get; } = new();
    internal EffectTemplates Templates { get; }
    internal EffectLoads Loads { get; }
    internal LiveEffects Live { get; }
    /// <summary>For lightning in an effect that has no line of its own.</summary>
    internal Material BoltMaterial => field ??= new(Shader.Find("Additive"));

    // Dependencies

    internal void ReadEffectDependencyConfig()
    {
        JLog.Log("FxManager ReadEffectDependencyConfig");
        FxdependInfo = EffectDependInfo.Read();
        GC.Collect(0);
    }

    /// <summary>The names of the shader bundles that effects need; null when the list does not say.</summary>
    internal List<string>? GetShaderDependencyConfig() => FxdependInfo.m_ResourcesInfo.GetValueOrDefault("Shader")?.OfType<string>().ToList();

    /// <summary>The bundles of materials and textures that an effect needs, below "effect" and without extension: "Texture/glow_png".</summary>
    /// <param name="key">An effect's name followed by "_prefab".</param>
    public string[] GetAllDepenciesByPrefabName(string key) => [.. FxdependInfo.GetAllDepenList(key)];

    // Templates

    /// <summary>
    /// Loads an effect before it is needed, and keeps one copy ready, which the next effect with that strategy takes. The result and the
    /// callback are as for <see cref="PreLoadCommonFxTemplate"/>.
    /// </summary>
    public bool PreLoadMainRoleFxTemplate(string name, LuaFunction? sucCallBack, FxWeight createWeight, FxHideStrategy strategy) =>
        PreLoadFxTemplateInternal(name, sucCallBack, createWeight, GetFxPoolName(name, strategy));

    /// <summary>As with a strategy, for effects that show all their parts (2).</summary>
    public bool PreLoadMainRoleFxTemplate(string name, LuaFunction? sucCallBack, FxWeight createWeight) =>
        PreLoadFxTemplateInternal(name, sucCallBack, createWeight, name);

    /// <summary>
    /// Loads an effect before it is needed. True when a load has begun; the callback runs when it ends, even if it fails. False, and no
    /// callback, when the effect is there or is being preloaded.
    /// </summary>
    /// <param name="name">As in <see cref="SceneFxBuildInfo.fxName"/>.</param>
    public bool PreLoadCommonFxTemplate(string name, LuaFunction? sucCallBack, FxWeight createWeight) =>
        PreLoadFxTemplateInternal(name, sucCallBack, createWeight, "");

    bool PreLoadFxTemplateInternal(string name, LuaFunction? sucCallBack, FxWeight createWeight, string key)
    {
        if (name.Length > 0)
        {
            Templates.Weights[name] = createWeight;
            if (Loads.PreLoad(name, sucCallBack, key)) return true;
        }
        sucCallBack?.Dispose();
        return false;
    }

    internal void StoreMainRoleClone(string name, string key)
    {
        if (CloneFromTemplate(name) is not { } clone) return;
        if (!Objects.AddMainRoleGameObjectToPool(key, clone)) Objects.PushGameObjectToDestroy(clone);
        else if (key.EndsWith(HighLevelEffectPoolName, StringComparison.Ordinal)) ParticleInstance.HideHighLevelEffect(clone);
        else if (key.EndsWith(MidLevelEffectPoolName, StringComparison.Ordinal)) ParticleInstance.HideMiddelLevelEffect(clone);
    }

    /// <summary>Objects that were prepared for one hide strategy are pooled separately from the others.</summary>
    internal string GetFxPoolName(string name, FxHideStrategy strategy) => strategy switch
    {
        FxHideStrategy.HideHighLevel => name + HighLevelEffectPoolName,
        FxHideStrategy.HideMiddleLevel => name + MidLevelEffectPoolName,
        _ => name,
    };

    internal GameObject? CloneFromTemplate(string name) => Templates.Clone(name, Objects.SceneRoot);
    internal bool IsDecodedEnd(string name) => Templates.Find(name) is not { DecodedLevel: EffectDecodeLevel.begin };

    // Textures, shared by name among all effects

    [HideFromLua]
    public Texture? TryGetCacheTexture(string name) => mEffectShareTexture.GetValueOrDefault(name).OrNull();

    [HideFromLua]
    public void AddTextureToCache(string name, Texture? texture)
    {
        if (texture == null || name.Length == 0 || TryGetCacheTexture(name) != null) return;
        if (name.EndsWith("_clamp", StringComparison.Ordinal)) texture.Wrap = WrapMode.Clamp;
        mEffectShareTexture[name] = texture;
    }

    /// <summary>Materials keep the textures that they have.</summary>
    internal void ReleaseAllCacheEffectTexture() => mEffectShareTexture.Clear();

    void IEffectTextureOwner.DecodeCallBack(TexDecoderResult result) => Loads.OnDecoded(result.KeyName);

    // Instances

    /// <summary>Null for an empty name. The instance takes ownership of the callback; its owner calls it.</summary>
    /// <param name="forceCreate">Ignores the particle budget.</param>
    /// <param name="fixScale">Has no effect.</param>
    internal ParticleInstance? CreateParticleInstance(string? name, Vector3 pos, FxWeight createrWeight, LuaFunction? sucCallBack,
        bool forceCreate, FxHideStrategy strategy, bool fixScale)
    {
        if (string.IsNullOrEmpty(name))
        {
            sucCallBack?.Dispose();
            return null;
        }
        Templates.Weights.TryAdd(name, createrWeight);   // a preload's weight stays
        var instance = mParticleInstancePool.RentObject()!;
        instance.Begin(name, GetFxPoolName(name, strategy), createrWeight, strategy, sucCallBack);

        bool usesBudget = createrWeight != FxWeight.UI && !forceCreate;
        bool overBudget = DebugSwitches.HideAllEffects || usesBudget && !IsSystemLeisure();
        if (overBudget || !TakeObject(instance))
        {
            // All that wait for one template get their objects in the same frame.
            overBudget |= usesBudget && Loads.WaitingCount > HardWareQuality.GetParticleBalanceCount();
            instance.TakePlaceholder(Objects.RentFakeGameObject(FakeGameObjectName), overBudget);
        }
        var effect = instance.InstanceObject!;
        Objects.RecoverGameObject(effect, pos);

        if (instance.IsCreateComplete) AddActiveParticleCount(effect.Name, instance);
        else Loads.Await(instance);
        return instance;
    }

    /// <summary>False when the template is not ready.</summary>
    bool TakeObject(ParticleInstance instance)
    {
        var stored = Objects.GetMainRoleObjectFromPool(instance.PSPoolName) ?? GetGameObjectFromPool(instance.PSPoolName);
        if ((stored ?? CloneFromTemplate(instance.PSName)) is not { } effect) return false;
        instance.TakeRealObject(effect, fromPool: stored is not null);
        return true;
    }

    internal GameObject? GetGameObjectFromPool(string key)
    {
        var pooled = Objects.GetGameObjectFromPool(key);
        if (pooled is not null) Templates.NoteUse(key);
        return pooled;
    }

    internal void AddFakeGameObjectToPool(GameObject? placeholder)
    {
        if (placeholder != null) Objects.AddGameObjectToPool(FakeGameObjectName, placeholder);
    }

    internal void DestroyParticleInstance(ParticleInstance? instance)
    {
        if (instance is null) return;
        bool isFake = instance.IsUsingFakeObject;
        Live.Remove(instance.PSName, isFake, instance);
        if (instance.UnCast() is { } effect)
        {
            if (!instance.ObjectCanBeCache()) Objects.PushGameObjectToDestroy(effect);
            else if (isFake) AddFakeGameObjectToPool(effect);
            else
            {
                Objects.AddGameObjectToPool(instance.PSPoolName, effect);
                Templates.NoteUse(instance.PSName);
            }
        }
        mParticleInstancePool.GiveBackObject(instance.GetHashCode());
    }

    internal void AddActiveParticleCount(string psName, ParticleInstance instance) => Live.Add(psName, instance);

    /// <summary>The particle systems of all effects that are seen or about to be do not exceed the quality level's budget.</summary>
    internal bool IsSystemLeisure() => Live.ActiveSystemCount <= HardWareQuality.GetParticleBalanceCount();

    /// <summary>The parent of all effects that do not hang on a model.</summary>
    public Transform GetFxInstanceRoot() => Objects.SceneRoot;

    // Scene effects

    internal IEnumerable<SceneFx> GetSceneFxList() => mSceneFxList.All;
    internal void AddSceneFx(SceneFx fx) => mSceneFxList.Add(fx);
    /// <summary>False when it was not registered.</summary>
    internal bool RemoveSceneFx(SceneFx fx) => mSceneFxList.Remove(fx);

    // Maintenance

    internal void OnUpdate(float deltaTime)
    {
        mSceneFxList.Update();
        Objects.DestroySome();
    }

    internal void PoolUpdate()
    {
        Objects.Shrink();
        if (!mIsOnlyChangeSceneRelease) Templates.TryClearOutDataTemplate();
    }

    /// <summary>Destroys pooled objects and templates. Effects that are playing or loading continue.</summary>
    /// <param name="clearHighWeightResource">Also the main role's clones and the templates that outlast scene changes.</param>
    internal void ClearAllCache(bool clearHighWeightResource)
    {
        if (clearHighWeightResource) ClearMainRoleGameObjectsPool();
        Objects.ClearPool();
        Templates.Clear(evenLasting: clearHighWeightResource);
        Objects.DestroyQueued();
    }

    /// <summary>
    /// The game's files have been updated: effects that are asked for from now on are loaded anew, unless their template is still loading.
    /// What was preloaded keeps its weight and its place among the main role's copies.
    /// </summary>
    internal void ForgetLooks()
    {
        ReadEffectDependencyConfig();
        foreach (var playing in Live.All.Values) playing.KeepOutOfPool();
        Objects.ClearPool();
        Objects.DestroyMainRoleObjects();
        Templates.Clear(evenLasting: true, keepWeights: true);
        ReleaseAllCacheEffectTexture();
    }

    /// <summary>Destroys the copies that <c>PreLoadMainRoleFxTemplate</c> has made ready.</summary>
    public void ClearMainRoleGameObjectsPool() => Objects.ClearMainRoleObjects();

    // Statistics

    internal int GetTotalEffectCount() => Live.All.Count;
    internal int GetTotalNonFakeEffectCount() => Live.NonFakeCount;
    internal int GetTotalActiveParticleSystemCount() => Live.ActiveSystemCount;
    internal IReadOnlyDictionary<int, ParticleInstance> GetAllParticleInstance() => Live.All;

    /// <summary>Measures how long each effect of the game takes to copy, and posts the report to the URL.</summary>
    public void SendEffectInitMessage(string url) => new EffectInitMeasurement(url).Start();
}
