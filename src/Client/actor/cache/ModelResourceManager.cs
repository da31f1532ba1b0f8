using Client.Core;
using Client.Instances;
using EbonEngine;
using static Client.Actor.ModelResourceManager.ResCacheType;

namespace Client.Actor;

/// <summary>
/// The reference-counted cache of the assets that models are built from, by the path of their bundle. Lookups change no count: a
/// <see cref="LookAssets"/> holds what it uses. An asset without references is released after its cache time, at most one per frame. Mesh
/// holders have a rule of their own: see <see cref="ReleaseAllIdleMeshHolder"/>.
/// </summary>
sealed partial class ModelResourceManager : ScriptBehaviour
{
    static ModelResourceManager? _Instance;

    readonly Dictionary<ResKey, ResValue> mResMap = [];
    /// <summary>From before an update. Nothing finds them any more.</summary>
    readonly List<(ResKey Key, ResValue Entry)> outdated = [];
    /// <summary>Each material's texture configuration: property name to texture path.</summary>
    readonly Dictionary<string, Dictionary<string, string?>> mMaterialTexturePropertyInfo = new(40);

    public static ModelResourceManager GetInstance() => instance;
    public static ModelResourceManager instance => _Instance.OrNull()
        ?? (_Instance = new GameObject("ModelResourceManager") { KeptAcrossScenes = true }.Add<ModelResourceManager>());

    public MaterialTextures Textures { get; } = new();

    public float GetCacheUnUsedTime() => CommonConst.ModelResCacheTime;
    public IReadOnlyDictionary<ResKey, ResValue> GetResMap() => mResMap;

    public bool Contains(ResKey key) => mResMap.ContainsKey(key);
    public ResValue? GetResCache(ResCacheType resType, string resName) => mResMap.GetValueOrDefault(new(resType, resName));

    public Texture? TryGetCacheTexture2D(string resName) => GetResCache(TextureType, resName)?.obj.OrNull() as Texture;
    public Material? TryGetCacheMaterial(string resName) => GetResCache(MaterialType, resName)?.obj.OrNull() as Material;
    public MeshHolder? TryGetCacheMesh(string resName) => GetResCache(ObjectType, resName)?.obj.OrNull() as MeshHolder;

    /// <summary>A new, active copy of the cached skeleton.</summary>
    public GameObject? TryGetCacheBone(string resName)
    {
        if (GetResCache(GameObjectType, resName)?.obj.OrNull() is not GameObject bone) return null;
        var copy = bone.Clone();
        copy.Active = true;
        return copy;
    }

    /// <summary>Null while the preloads of a split animation are still loading.</summary>
    public EngineObject?[]? TryGetCacheAnim(string resName) =>
        GetResCache(AnimationType, resName) is { } entry && entry.GetPreLoadAnimCompleted() ? entry.objs : null;

    /// <summary>The first object of a key stays, unless it has been destroyed. A skeleton is renamed and parked.</summary>
    public void SetResCache(EngineObject? obj, ResCacheType resType, string resName, EntityType eType)
    {
        if (obj == null || resName.Length == 0) return;
        var entry = GetResCache(resType, resName) ?? CreateValue(resType, resName, eType);
        if (entry.obj != null) return;
        entry.obj = obj;
        if (resType != GameObjectType || obj is not GameObject bone) return;
        bone.Name = resName;
        ModelHierarchyManager.Instance.AddToBoneTemplateRoot(bone);
    }

    /// <summary>Returns the key's entry, new or not. An entry that is not <paramref name="completed"/> may be filled later.</summary>
    public ResValue? SetResCache(EngineObject?[]? objs, ResCacheType resType, string resName, EntityType eType, bool completed)
    {
        if (objs is null && completed) return null;
        if (GetResCache(resType, resName) is { } known) return known;
        var entry = CreateValue(resType, resName, eType);
        entry.objs = objs;
        return entry;
    }

    ResValue CreateValue(ResCacheType resType, string resName, EntityType eType)
    {
        var entry = ResValue.Create();
        entry.lastUseTime = Time.RealNow;
        entry.extraCacheTime = GetExtraCacheTimeByType(eType, resType);
        mResMap.Add(new(resType, resName), entry);
        return entry;
    }

    /// <summary>A texture has been kept by its materials already, so it stays only for the minimum cache time.</summary>
    static float GetExtraCacheTimeByType(EntityType eType, ResCacheType resType) => resType == TextureType ? -CommonConst.ModelResCacheTime : eType switch
    {
        EntityType.MainRole => CommonConst.MainRoleResExtraCacheTime,
        EntityType.OtherRole => CommonConst.PlayerResExtraCacheTime,
        EntityType.Pet => CommonConst.PetResExtraCacheTime,
        EntityType.Mount => CommonConst.MountResExtraCacheTime,
        EntityType.Wing => CommonConst.WingResExtraCacheTime,
        _ => 0,
    };

    /// <summary>The idle time begins when the last reference goes.</summary>
    public void SubResRefCount(ResValue entry)
    {
        if (--entry.refCount > 0) return;
        entry.refCount = 0;
        entry.lastUseTime = Time.RealNow;
    }

    /// <summary>Assets that are asked for from now on are loaded anew; those that looks still hold are released after their last use.</summary>
    public void ForgetAssets()
    {
        foreach (var (key, entry) in mResMap)
        {
            outdated.Add((key, entry));
            if (key.resType == MaterialType) mMaterialTexturePropertyInfo.Remove(key.resName);
        }
        mResMap.Clear();
        mImmediateCheck = true;
    }

    public void AddMaterialTextureProperty(string matName, Dictionary<string, string?>? info)
    {
        if (matName.Length == 0 || info is null || mMaterialTexturePropertyInfo.TryAdd(matName, info)) return;
        JLog.LogWarning("A material with the same name already in the dictionary. matName = {0}, info = {1}", matName, string.Join(", ", info));
    }

    public Dictionary<string, string?>? GetMaterialTextureProperty(string matName) => mMaterialTexturePropertyInfo.GetValueOrDefault(matName);
}
