using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using Scripting;
using static Client.GameUI.UIBundles;
using static EbonEngine.EngineObject;

namespace Client.GameUI;

/// <summary>
/// Sprite atlases by the name that was requested. A requested one is pending: its bundle is opened, its object instantiated as a child of the
/// service's, and its texture decoded. Then it is loaded or missing, and every waiting callback runs. A missing one is tried again when its
/// record expires, or from the next frame on if there is no default atlas. The default atlas stands in for missing atlases and for those that
/// are still being downloaded.
/// </summary>
sealed class AtlasCache(UIResourceManager service, UILoadResource loadedBundles, ResourceReferences references, PendingBundles bundles)
{
    /// <param name="mainAsset">The encoded image.</param>
    sealed record DecodeAtlasInfo(UIAtlas atlas, TextAsset mainAsset, bool isFrame);

    /// <summary>An atlas that is being loaded, and the callbacks that wait for it.</summary>
    sealed class PendingAtlas
    {
        public readonly List<voidDelegate> Callbacks = [];
        /// <summary>The bundles being loaded: the name may be requested as an ordinary atlas and as a frame effect.</summary>
        public readonly HashSet<string> Paths = [];
        public DecodeAtlasInfo? Decoding;
    }

    static readonly PropertyId alphaTexture = "_AlphaTex";

    readonly Dictionary<string, UIAtlas> AtlasDic = [];
    readonly HashSet<string> missing = [];
    readonly Dictionary<string, PendingAtlas> pending = [];
    UIAtlas? mdefaultAtlas;

    /// <summary>Names come from chat markup too. One with a folder in it could reach another atlas's bundle, and is never loaded.</summary>
    public static bool IsValidName(string? name) => !string.IsNullOrEmpty(name) && !name.AsSpan().ContainsAny('/', '\\');

    bool IsLoaded(string? name) => name is not null && AtlasDic.GetValueOrDefault(name) != null;
    UIAtlas? Usable(string name) => (missing.Contains(name) ? mdefaultAtlas : AtlasDic.GetValueOrDefault(name)).OrNull();
    bool IsDecoding(string name) => pending.GetValueOrDefault(name)?.Decoding is not null;

    PendingAtlas Pending(string name)
    {
        if (!pending.TryGetValue(name, out var load)) pending[name] = load = new();
        return load;
    }

    /// <summary>The atlas if it is loaded, or the default atlas while it is downloaded. The callback runs when a load has ended.</summary>
    public UIAtlas? GetAtlas(GameObject? obj, string name, voidDelegate? fun, bool frameEffect)
    {
        if (GetAtlasInternal(obj, name, fun, frameEffect) is { } atlas) return atlas;
        if (!IsValidName(name) || mdefaultAtlas == null || IsDecoding(name)) return null;
        if (!MustBeDownloaded(GetAtlasFullPath(name, frameEffect))) return null;
        JLog.Log("UIResourceManager.GetAtlas use default atlas.   atlasName[{0}]", name);
        return mdefaultAtlas;
    }

    UIAtlas? GetAtlasInternal(GameObject? obj, string name, voidDelegate? fun, bool frameEffect)
    {
        if (string.IsNullOrEmpty(name))
        {
            JLog.LogWarning("[Key path: err happens!] want to get empty atlas stack:{0}", UIHelper.GetStackTraceModelName());
            fun?.Invoke();
            return null;
        }
        if (Usable(name) is { } atlas)
        {
            // A stand-in is not referenced, so it expires and the real atlas is tried again.
            if (obj != null && IsLoaded(name)) references.AddResRefMap(obj, name, TypeOf(name));
            return atlas;
        }
        Request(name, fun, frameEffect);
        return null;
    }

    /// <summary>True while the sprite's atlas is being decoded. The sprite then waits for it.</summary>
    public bool CheckDecodingAtlas(UISprite sprite)
    {
        string name = sprite.AtlasName;
        if (!IsDecoding(name) || Usable(name) is not null) return false;
        pending[name].Callbacks.Add(sprite.WhenLoaded());
        return true;
    }

    /// <summary>Runs the callback when none of the atlases is being decoded any more.</summary>
    public void AfterDecoding(List<string> names, voidDelegate? fun)
    {
        if (names.Find(IsDecoding) is { } name) pending[name].Callbacks.Add(() => AfterDecoding(names, fun));
        else fun?.Invoke();
    }

    void Request(string name, voidDelegate? fun, bool frameEffect)
    {
        var load = Pending(name);
        if (fun is not null) load.Callbacks.Add(fun);
        string path = GetAtlasPath(name, frameEffect);
        if (!IsValidName(name))
        {
            JLog.LogWarning("[Key path: err happens!] {0} is not the name of an atlas", name);
            Fail(name, frameEffect);
        }
        else if (load.Decoding is null && !bundles.FailedThisFrame(path) && load.Paths.Add(path))
        {
            Load(path, AssetPRI.DownloadPRI_High, loader =>
            {
                load.Paths.Remove(path);
                InstantiateUIResource(name, loader, frameEffect);
                FinishIfReady(name);
            });
        }
        FinishIfReady(name);
    }

    void FinishIfReady(string name)
    {
        if (!pending.TryGetValue(name, out var load)) return;
        bool isLoading = load.Paths.Count > 0 && !IsLoaded(name);
        if (isLoading || load.Decoding is not null) return;
        pending.Remove(name);
        foreach (var callback in load.Callbacks) PendingBundles.RunSafely(callback, name);
    }

    /// <summary>Takes the atlas out of a bundle whose load has ended.</summary>
    public void InstantiateUIResource(string name, WWWLoader? loader, bool isFrame)
    {
        if (loader is null)
        {
            JLog.LogWarningOrError("[Key path: err happens!] In InstantiateUIResource loader = null");
            return;
        }
        if (IsDecoding(name) || IsLoaded(name) || loadedBundles.GetResourceInfo(loader.url) is not null) return;
        try
        {
            if (loader.loadedSuccess && TryInstantiate(name, loader, isFrame)) return;
        }
        catch (Exception e)
        {
            JLog.LogWarningOrError("[Key path: err happens!] atlas {0} is damaged: {1}", name, e.Message);
        }
        Fail(name, isFrame);
        if (!loader.loadedSuccess)
            ResService.Instance.FailedDownloads.TryRequestLater(loader.url, loader.url, () => RequestAgain(name), () => IsStillUsed(name));
    }

    /// <summary>When no widget names a missing atlas any more, nothing waits for its download, and the next widget requests it anew.</summary>
    bool IsStillUsed(string name)
    {
        if (UsersOf(name).Any()) return true;
        missing.Remove(name);
        return false;
    }

    void RequestAgain(string name)
    {
        missing.Remove(name);
        foreach (var user in UsersOf(name)) PendingBundles.RunSafely(user.RequestAtlasAgain, name);
    }

    static IEnumerable<IAtlasUser> UsersOf(string name) => GameObject.FindAll<IAtlasUser>(includeInactive: true).Where(user => user.UsesAtlas(name));

    /// <summary>False when the bundle has no usable atlas; true also while its texture is being decoded.</summary>
    bool TryInstantiate(string name, WWWLoader loader, bool isFrame)
    {
        if (loader.Load(name, typeof(GameObject)) is not GameObject template) return false;
        DestroyAtlasObject(name);   // left by an earlier attempt
        var instance = template.Clone(service.Transform);
        JLog.IfLog("[key:init atlas] [{0,-30}]time:{1:#0.000}", instance.Name, Time.RealNow);
        instance.Name = name;
        if (instance.Get<UIAtlas>() is not { } atlas) return false;
        if (atlas.spriteMaterial is not { } material)
        {
            JLog.LogWarningOrError("[Key path: err happens! show window] InstantiateUIResource waring atlas.spriteMaterial {0}", loader.url);
            return false;
        }
        loadedBundles.AddResourceInfo(loader.url, name);
        if (UITextures.WidgetShader is { } shader) material.Shader = shader;
        else JLog.LogWarningOrError(atlas.beWithPng ? "Unlit/Transparent Colored can't find" : "J/UI/Transparent_Colored can't find");

        if (atlas.beWithPng)
        {
            if (loader.Load(name, typeof(Texture)) is Texture stored) material.MainTexture = stored;
        }
        else if (loader.Load(name, typeof(TextAsset)) is not TextAsset image)
        {
            JLog.LogWarningOrError("[Key path: err happens!] When  {0} Atlas's texture is null", name);
            return false;
        }
        else if (UIHelper.UIUseAsynDecode)
        {
            material.MainTexture = null;
            Pending(name).Decoding = new(atlas, image, isFrame);
            UITextures.DecodeAsync(name, material, image, DecodeUIAtlasCallback, atlas.losslessWebp);
            return true;
        }
        else
        {
            material.MainTexture = UITextures.DecodeNow(image, atlas.losslessWebp);
            DestroyNow(image);
        }
        return TryRegister(name, atlas, isFrame);
    }

    void DecodeUIAtlasCallback(string name, TextureDecoderResponseInfo info)
    {
        if (pending.GetValueOrDefault(name) is not { Decoding: { } decoded } load) return;
        load.Decoding = null;
        DestroyNow(decoded.mainAsset);
        if (decoded.atlas == null || !TryRegister(name, decoded.atlas, decoded.isFrame)) Fail(name, decoded.isFrame);
        FinishIfReady(name);
    }

    /// <summary>False when the atlas has no texture.</summary>
    bool TryRegister(string name, UIAtlas atlas, bool isFrame)
    {
        if (atlas.texture is not { } texture) return false;
        texture.Filter = atlas.filterMode;
        if (!IsLoaded(name)) AtlasDic[name] = atlas;
        missing.Remove(name);
        Record(name, isFrame);
        return true;
    }

    /// <summary>Removes what was loaded, so that the atlas can be tried again.</summary>
    void Fail(string name, bool isFrame)
    {
        string path = GetAtlasPath(name, isFrame);
        bundles.MarkFailed(path);
        if (RecordOf(name, isFrame) is { } record)
        {
            loadedBundles.Remove(record);
            DestroyAtlasObject(name);
        }
        if (mdefaultAtlas == null) return;
        if (!IsLoaded(name)) missing.Add(name);
        Record(name, isFrame);
    }

    /// <summary>Notes the atlas without a user, so that it expires unless an object references it in time.</summary>
    void Record(string name, bool isFrame) => references.AddResRefMap(null, name, isFrame ? ResourceType.Type_Frame : ResourceType.Type_Atlas);

    ResourceInfo? RecordOf(string name, bool isFrame) => IsValidName(name) ? loadedBundles.GetResourceInfo(FullPath(GetAtlasPath(name, isFrame))) : null;

    /// <summary>The type it was loaded as: ordinary sprites may reference a frame-effect atlas too.</summary>
    ResourceType TypeOf(string name) => loadedBundles.Contains(GetAtlasPath(name, true)) ? ResourceType.Type_Frame : ResourceType.Type_Atlas;

    GameObject? ObjectOf(string name) => IsValidName(name) ? service.Transform.Find(name)?.GameObject : null;

    UIAtlas? FindInstance(string name)
    {
        if (ObjectOf(name) is not { } instance) return null;
        var atlas = instance.Get<UIAtlas>();
        if (atlas is null) JLog.LogWarning("[key path] find transform but no atlas font on it {0}", name);
        return atlas;
    }

    /// <summary>The atlas's own object holds the reference, so it stays until the next reload.</summary>
    public void PreLoadAtlas(string name)
    {
        if (FindInstance(name) is not null) Hold();
        else Request(name ?? "", Hold, false);

        void Hold()
        {
            if (ObjectOf(name!) is { } instance) references.AddResRefMap(instance, name!, TypeOf(name!));
        }
    }

    public void GetSpritesInAtlas(string name, LuaFunction callback)
    {
        if (GetAtlasInternal(null, name, Answer, false) is null) return;
        if (IsLoaded(name)) Answer();
        else callback.Dispose();   // only the default atlas stands in

        void Answer()
        {
            object?[] names = IsLoaded(name) ? [.. AtlasDic[name].spriteList.Select(static sprite => sprite.name)] : [];
            try { callback.LazyCall(names); }
            finally { callback.Dispose(); }
        }
    }

    public void PreLoadDefaultAtlas(string name, string spriteName)
    {
        if (string.IsNullOrEmpty(name) || string.IsNullOrEmpty(spriteName))
        {
            JLog.LogError("UIResourceManager.PreLoadDefaultAtlas parameter error.");
            return;
        }
        if (!DropOtherDefault(name)) return;
        if (FindInstance(name) is not null)
        {
            JLog.Log("UIResourceManager.PreLoadDefaultAtlas the default atlas already preload.  atlasname[{0}]", name);
            Use();
        }
        else Request(name, Use, false);

        void Use()
        {
            if (FindInstance(name) is not { } atlas) return;
            references.AddResRefMap(atlas.GameObject, name, TypeOf(name));
            atlas.UseAsDefaultAtlas(spriteName);
            if (DropOtherDefault(name)) mdefaultAtlas = atlas;
        }
    }

    /// <summary>False when this atlas is the default already.</summary>
    bool DropOtherDefault(string name)
    {
        if (mdefaultAtlas == null) return true;
        if (mdefaultAtlas.Name == name)
        {
            JLog.Log("UIResourceManager.PreLoadDefaultAtlas the default atlas already preload.  atlasname[{0}]", name);
            return false;
        }
        JLog.Log("UIResourceManager.PreLoadDefaultAtlas change the default atlas. oldAtlas[{0}] newAtlas[{1}]", mdefaultAtlas.Name, name);
        references.AddResRefMap(null, mdefaultAtlas.Name, TypeOf(mdefaultAtlas.Name));
        DropDefault();
        return true;
    }

    public void DropDefault() => mdefaultAtlas = null;

    /// <summary>Frees the atlas and its textures. One that is being decoded stays: it gets a new record when decoding ends.</summary>
    public void ReleaseAtlasData(string name, bool isFrame)
    {
        if (IsDecoding(name)) return;
        if (RecordOf(name, isFrame) is not { } record)
        {
            missing.Remove(name);
            JLog.Log("[Key path!error!] can't find atlasPath in LoadedResources! {0}", GetAtlasPath(name, isFrame));
            return;
        }
        AtlasDic.Remove(name);
        loadedBundles.Remove(record);
        if (FindInstance(name) is { } atlas) DestroyTextures(atlas);
        DestroyAtlasObject(name);
    }

    static void DestroyTextures(UIAtlas atlas)
    {
        if (atlas.spriteMaterial is not { } material) return;
        Texture? texture = material.OwnTexture(), alpha = material.Properties.GetTexture(alphaTexture);
        material.MainTexture = null;
        material.Set(alphaTexture, (Texture?)null);
        atlas.spriteMaterial = null;   // also drops its gray and blink materials
        DestroyNow(texture);
        if (!atlas.beWithPng) DestroyNow(alpha);
    }

    void DestroyAtlasObject(string name)
    {
        if (ObjectOf(name) is not { } instance) return;
        references.ReduceResRefCount(instance, name);
        DestroyNow(instance);
    }
}
