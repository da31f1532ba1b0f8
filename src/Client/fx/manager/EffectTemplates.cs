using Client.Core;
using EbonEngine;

namespace Client.Fx;

/// <summary>The inactive objects that effects are cloned from, with their weights and the timers by which unused ones expire.</summary>
sealed class EffectTemplates(FxManager manager)
{
    internal sealed class TemplateEffectInfo(GameObject go, EffectDecodeLevel level, string mainRoleInstanceKey)
    {
        public GameObject Object => go;
        /// <summary>The pool key under which a preload keeps one clone for the main role; empty for none.</summary>
        public string MainRoleInstanceKey => mainRoleInstanceKey;
        public EffectDecodeLevel DecodedLevel = level;
        /// <summary>Seconds since start-up.</summary>
        public float LastUseTime = Time.RealNow;
        /// <summary>Set by each use. The first check that finds no pool of its clones clears it, and the time until it expires begins.</summary>
        public bool Used = true;
    }

    readonly Dictionary<string, TemplateEffectInfo> mFxTemplateMap = new(150);
    readonly Transform mFxTemplateTransform = new GameObject("FxTemplatePool") { KeptAcrossScenes = true }.Transform;
    float mLastClearTime = Time.RealNow;

    public Dictionary<string, FxWeight> Weights { get; } = new(200);

    /// <summary>Null also when its object has been destroyed.</summary>
    public TemplateEffectInfo? Find(string name) => mFxTemplateMap.TryGetValue(name, out var found) && found.Object != null ? found : null;

    /// <summary>The object's name is the effect's. Only one load of an effect runs at a time, and only while it has no template.</summary>
    public void Add(GameObject template, EffectDecodeLevel level, string mainRoleInstanceKey)
    {
        template.Transform.SetParent(mFxTemplateTransform, keepWorld: false);
        mFxTemplateMap[template.Name] = new(template, level, mainRoleInstanceKey);
    }

    /// <summary>False when no template of that name waited for its textures.</summary>
    public bool MarkDecoded(string name)
    {
        if (mFxTemplateMap.GetValueOrDefault(name) is not { DecodedLevel: EffectDecodeLevel.begin } template) return false;
        template.DecodedLevel = EffectDecodeLevel.end;
        return true;
    }

    /// <summary>Inactive, at the origin. Null unless the template is ready.</summary>
    public GameObject? Clone(string name, Transform parent)
    {
        if (Find(name) is not { DecodedLevel: EffectDecodeLevel.end } template) return null;
        var clone = template.Object.Clone(parent);
        clone.Name = name;
        clone.Transform.LocalPosition = default;
        NoteUse(name);
        return clone;
    }

    public void NoteUse(string name)
    {
        if (Find(name) is not { } template) return;
        template.LastUseTime = Time.RealNow;
        template.Used = true;
    }

    /// <summary>Call once per frame. Checks the templates once per update interval of the quality level.</summary>
    public void TryClearOutDataTemplate()
    {
        var quality = HardWareQuality.GetQualityInfo();
        float now = Time.RealNow;
        if (now - mLastClearTime <= quality.mFxUpdateFrequency) return;
        mLastClearTime = now;
        foreach (var (name, template) in mFxTemplateMap)
        {
            // A pool of clones with HideMiddleLevel does not keep the template.
            bool isPooled = manager.Objects.HasPool(name) || manager.Objects.HasPool(manager.GetFxPoolName(name, FxHideStrategy.HideHighLevel));
            if (template.Used && !isPooled)
            {
                template.LastUseTime = now;
                template.Used = false;
            }
            bool expired = !template.Used && now - template.LastUseTime >= quality.mFxTemplateLiveTime;
            if (!expired || !CanClearTemplate(name, evenLasting: false)) continue;
            mFxTemplateMap.Remove(name);
            EngineObject.Destroy(template.Object);
            UnusedAssets.Mark(weight: 1);
        }
    }

    /// <summary>Sends the templates that nothing waits for to the destroy queue.</summary>
    public void Clear(bool evenLasting, bool keepWeights = false)
    {
        foreach (var (name, template) in mFxTemplateMap)
        {
            if (!CanClearTemplate(name, evenLasting)) continue;
            manager.Objects.PushGameObjectToDestroy(template.Object);
            mFxTemplateMap.Remove(name);
            if (!keepWeights) Weights.Remove(name);
        }
    }

    bool CanClearTemplate(string name, bool evenLasting) =>
        Weights.TryGetValue(name, out var weight) && (evenLasting || weight != FxWeight.DontDestroyOnLoad) && !manager.Loads.IsAwaited(name);
}
