using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.GameUI;

// From an atlas's name to the sprites that show it: its bundle opens, its object is put below the service's own, its
// picture is decoded, and everybody who waits is served. Whoever waits has a request under way or an atlas that is being
// decoded, and each of these ends in AnswerAtlas.
public sealed partial class UIResourceManager
{
    /// <summary>An atlas whose picture other threads decode.</summary>
    /// <param name="mainAsset">The picture as it is stored.</param>
    readonly record struct DecodeAtlasInfo(UIAtlas atlas, TextAsset mainAsset, bool isFrame);

    static readonly PropertyId alphaTexture = "_AlphaTex";

    /// <summary>What sprites get under a name: the atlas, or the default one while it cannot be had.</summary>
    readonly Dictionary<string, UIAtlas> AtlasDic = [];
    readonly Dictionary<string, DecodeAtlasInfo> DecodingAtlas = [];
    /// <summary>Sprites that are given the atlas of that name when it comes.</summary>
    readonly Dictionary<string, HashSet<UISprite>> mSyncSpriteList = [];

    UIAtlas? UsableAtlas(string? name) => string.IsNullOrEmpty(name) ? null : AtlasDic.GetValueOrDefault(name).OrNull();

    static bool IsStandIn(UIAtlas atlas, string name) => atlas.Name != name;

    /// <summary>The atlas if it is there, or the default one if it must be downloaded first. Otherwise the callback tells that it has come, or will not.</summary>
    internal UIAtlas? GetAtlas(GameObject? obj, string name, voidDelegate? fun, bool frameEffect)
    {
        if (GetAtlasInternal(obj, name, fun, frameEffect) is { } atlas) return atlas;
        if (string.IsNullOrEmpty(name) || mdefaultAtlas == null || DecodingAtlas.ContainsKey(name)) return null;
        if (!MustBeDownloaded(GetAtlasFullPath(name, frameEffect))) return null;
        JLog.Log("UIResourceManager.GetAtlas use default atlas.   atlasName[{0}]", name);
        return mdefaultAtlas;
    }

    UIAtlas? GetAtlasInternal(GameObject? obj, string name, voidDelegate? fun, bool frameEffect)
    {
        if (string.IsNullOrEmpty(name))
        {
            JLog.Log("[Key path: err happens!] want to get empty atlas stack:{0}", UIHelper.GetStackTraceModelName());
            fun?.Invoke();
            return null;
        }
        if (UsableAtlas(name) is { } atlas)
        {
            if (obj != null) CountFor(obj, atlas, name);
            return atlas;
        }
        RequestAtlas(name, fun, frameEffect);
        return null;
    }

    void RequestAtlas(string name, voidDelegate? fun, bool frameEffect)
    {
        string path = GetAtlasPath(name, frameEffect);
        if (HasJustFailed(path))
        {
            Tell(fun, path);
            AnswerAtlas(name);
            return;
        }
        if (DecodingAtlas.ContainsKey(name)) awaited.TryAdd(path, []); // its bundle has come already
        Await(path, AssetPRI.DownloadPRI_High, fun, loader =>
        {
            InstantiateUIResource(loader, frameEffect);
            if (!DecodingAtlas.ContainsKey(name)) AnswerAtlas(name);
        });
    }

    /// <summary>Loads all that are not here yet, in one batch.</summary>
    /// <param name="absolutePath">The list has paths of bundles, icons among them, and not names.</param>
    internal void GetAtlases(List<string>? atlasList, voidDelegate? fun, bool absolutePath)
    {
        var missing = new List<string>();
        foreach (string entry in atlasList ?? [])
        {
            string path = absolutePath ? entry : GetAtlasPath(entry, false);
            if (!mLoadedResources.Contains(path) && !missing.Contains(path)) missing.Add(path);
        }
        if (missing.Count == 0)
        {
            fun?.Invoke();
            return;
        }
        AddWWWLoaderQueueToBatch(missing[0], missing[1..], batch =>
        {
            foreach (var loader in batch.dependentLoaderQueue)
            {
                if (!IsIconPath(loader.url)) InstantiateUIResource(loader, false);
                else if (!loader.loadedSuccess) InstantiateIconResource(loader);
            }
            batch.BatchRefCount--;
            Tell(fun, missing[0]);
        }, AssetPRI.DownloadPRI_High);
    }

    /// <summary>For callers who look into the atlases at once.</summary>
    void AfterDecoding(List<string> names, voidDelegate? fun)
    {
        if (names.Find(DecodingAtlas.ContainsKey) is { } name) RequestAtlas(name, () => AfterDecoding(names, fun), false);
        else fun?.Invoke();
    }

    /// <summary>For sprites, before they ask for their atlas: they are given it when it comes. True for one that waits already.</summary>
    internal bool CheckDecodingAtlas(UISprite sp)
    {
        if (UsableAtlas(sp.AtlasName) is not null) return false;
        if (!mSyncSpriteList.TryGetValue(sp.AtlasName, out var waiting)) mSyncSpriteList[sp.AtlasName] = waiting = [];
        return !waiting.Add(sp);
    }

    /// <summary>Makes an atlas of a bundle. Where none comes of it the default atlas stands in, if there is one.</summary>
    internal void InstantiateUIResource(WWWLoader? loader, bool isFrame)
    {
        if (loader is null)
        {
            JLog.LogWarningOrError("[Key path: err happens!] In InstantiateUIResource loader = null");
            return;
        }
        string path = loader.url;
        string name = Path.GetFileNameWithoutExtension(path);
        bool isThere = DecodingAtlas.ContainsKey(name) || UsableAtlas(name) is { } known && !IsStandIn(known, name);
        if (isThere || IsIconPath(path) || IsDynamicPath(path) || mLoadedResources.GetResourceInfo(path) is not null) return;
        try
        {
            if (loader.loadedSuccess && PlaceAtlas(loader, name, isFrame)) return;
        }
        catch (Exception e)
        {
            JLog.LogWarningOrError("[Key path: err happens!] atlas {0} is damaged: {1}", name, e.Message);
        }
        GiveUpAtlas(name, isFrame);
    }

    /// <summary>False when the bundle has no usable atlas. One whose picture is still being decoded counts as placed.</summary>
    bool PlaceAtlas(WWWLoader loader, string name, bool isFrame)
    {
        if (loader.Load(name, typeof(GameObject)) is not GameObject template) return false;
        DestroyNow(ObjectOf(name)); // what an earlier attempt has left
        var placed = template.Clone(Transform);
        JLog.IfLog("[key:init atlas] [{0,-30}]time:{1:#0.000}", placed.Name, Time.RealNow);
        placed.Name = name;
        if (placed.Get<UIAtlas>() is not { } atlas) return false;
        if (atlas.spriteMaterial is not { } material)
        {
            JLog.LogWarningOrError("[Key path: err happens! show window] InstantiateUIResource waring atlas.spriteMaterial {0}", loader.url);
            return false;
        }
        mLoadedResources.AddResourceInfo(loader.url, name);
        if (WidgetShader is { } shader) material.Shader = shader;
        else JLog.LogWarningOrError(atlas.beWithPng ? "Unlit/Transparent Colored can't find" : "J/UI/Transparent_Colored can't find");

        if (atlas.beWithPng)
        {
            if (loader.Load(name, typeof(Texture)) is Texture stored) material.MainTexture = stored;
        }
        else if (loader.Load(name, typeof(TextAsset)) is not TextAsset picture)
        {
            JLog.LogWarningOrError("[Key path: err happens!] When  {0} Atlas's texture is null", name);
            return false;
        }
        else if (UIHelper.UIUseAsynDecode)
        {
            material.MainTexture = null;
            DecodingAtlas[name] = new(atlas, picture, isFrame);
            Decode(name, material, picture, DecodeUIAtlasCallback, atlas.losslessWebp);
            return true;
        }
        else
        {
            material.MainTexture = WebPConvert.ConvertTextureImmediately(picture.Bytes.ToArray(), TextureCategory.UITexture, !atlas.losslessWebp, true);
            DestroyNow(picture);
        }
        return ShowAtlas(name, atlas, isFrame);
    }

    /// <summary>The picture always has alpha, which its own bytes tell the decoder when they are given again.</summary>
    static void Decode(string name, Material material, TextAsset picture, Action<string, TextureDecoderResponseInfo> callback, bool lossless)
    {
        byte[] bytes = picture.Bytes.ToArray();
        TexDecoder.AddMultiDecodeInfo(name, name, material, bytes, bytes, TextureCategory.UITexture, callback, lossless);
        TexDecoder.StartMultiDecode(name, TexDecodeType.WebP, TexDecodePriority.UI);
    }

    void DecodeUIAtlasCallback(string name, TextureDecoderResponseInfo info)
    {
        DecodingAtlas.Remove(name, out var decoded);
        DestroyNow(decoded.mainAsset);
        if (decoded.atlas == null || !ShowAtlas(name, decoded.atlas, decoded.isFrame)) GiveUpAtlas(name, decoded.isFrame);
        AnswerAtlas(name);
    }

    /// <summary>False when it has no picture.</summary>
    bool ShowAtlas(string name, UIAtlas atlas, bool isFrame)
    {
        if (atlas.texture is not { } picture) return false;
        picture.Filter = atlas.filterMode;
        UseAtlas(name, atlas, isFrame);
        return true;
    }

    /// <summary>Nothing of it stays, so that it can be tried again when the default atlas has had its time.</summary>
    void GiveUpAtlas(string name, bool isFrame)
    {
        string path = GetAtlasPath(name, isFrame);
        NoteFailure(path);
        if (mLoadedResources.GetResourceInfo(FullPath(path)) is { } record)
        {
            mLoadedResources.Remove(record);
            DestroyAtlasObject(name);
        }
        if (mdefaultAtlas != null) UseAtlas(name, mdefaultAtlas, isFrame);
    }

    /// <summary>The first atlas of a name keeps it; the default one gives way.</summary>
    void UseAtlas(string name, UIAtlas atlas, bool isFrame)
    {
        if (UsableAtlas(name) is not { } known || IsStandIn(known, name)) AtlasDic[name] = atlas;
        AddResRefMap(null, name, isFrame ? ResourceType.Type_Frame : ResourceType.Type_Atlas);
    }

    void AnswerAtlas(string name)
    {
        ProcessSyncRequest(name);
        Answer(GetAtlasPath(name, false));
        Answer(GetAtlasPath(name, true));
    }

    /// <summary>Gives the atlas to the sprites that wait for it. If there is none, their windows need not wait for them.</summary>
    void ProcessSyncRequest(string name)
    {
        if (!mSyncSpriteList.Remove(name, out var waiting)) return;
        foreach (var sprite in waiting)
        {
            if (sprite != null && sprite.AtlasName != name) continue; // it wants another one by now
            if (sprite != null && UsableAtlas(name) is { } atlas)
            {
                CountFor(sprite.GameObject, atlas, name);
                Tell(() =>
                {
                    sprite.atlas = atlas;
                    sprite.InitAfterLoadAtlas();
                }, name);
            }
            sprite!.CheckNeedOpenWindow();
        }
    }

    /// <summary>Who shows the default atlas does not keep it under this name: the right one is to be tried again after a while.</summary>
    void CountFor(GameObject obj, UIAtlas atlas, string name)
    {
        if (!IsStandIn(atlas, name)) AddResRefMap(obj, name, KindOfAtlas(name));
    }

    /// <summary>What it was loaded as. Ordinary sprites may show the frames of an effect too, and keep the same atlas with it.</summary>
    ResourceType KindOfAtlas(string name) => mLoadedResources.Contains(GetAtlasPath(name, true)) ? ResourceType.Type_Frame : ResourceType.Type_Atlas;

    /// <summary>For scripts: the atlas stays loaded until an update.</summary>
    public void PreLoadAtlas(string atlasname)
    {
        if (FindAtlas(atlasname) is not null) Hold();
        else RequestAtlas(atlasname, Hold, false);

        void Hold()
        {
            if (ObjectOf(atlasname) is { } placed) AddResRefMap(placed, atlasname, KindOfAtlas(atlasname));
        }
    }

    /// <summary>Calls the script once with the names of the atlas's pictures; without any when the atlas cannot be had.</summary>
    public void GetSpritesInAtlas(string name, LuaFunction callback)
    {
        if (GetAtlasInternal(null, name, Answer, false) is not { } atlas) return;
        if (IsStandIn(atlas, name)) callback.Dispose();
        else Answer();

        void Answer()
        {
            var found = UsableAtlas(name);
            object?[] names = found is null || IsStandIn(found, name) ? [] : [.. found.spriteList.Select(static sprite => sprite.name)];
            try { callback.LazyCall(names); }
            finally { callback.Dispose(); }
        }
    }

    GameObject? ObjectOf(string atlas) => Transform.Find(atlas)?.GameObject;

    /// <summary>The placed atlas of that name. Bundles without one may have been placed as well.</summary>
    UIAtlas? FindAtlas(string name)
    {
        if (ObjectOf(name) is not { } placed) return null;
        var atlas = placed.Get<UIAtlas>();
        if (atlas is null) JLog.Log("[key path] find transform but no atlas font on it {0}", name);
        return atlas;
    }

    /// <summary>The atlas and its textures. One that is being decoded again stays: it is counted anew when that is done.</summary>
    void ReleaseAtlasData(string name, string atlasPath)
    {
        if (DecodingAtlas.ContainsKey(name)) return;
        if (mLoadedResources.GetResourceInfo(FullPath(atlasPath)) is not { } record)
        {
            // The default atlas has stood in for it; but an atlas from the other folder may have come under that name since.
            if (UsableAtlas(name) is not { } shown || IsStandIn(shown, name)) AtlasDic.Remove(name);
            JLog.Log("[Key path!error!] can't find atlasPath in LoadedResources! {0}", atlasPath);
            return;
        }
        AtlasDic.Remove(name);
        mLoadedResources.Remove(record);
        if (FindAtlas(name) is { } atlas) DropPictures(atlas);
        DestroyAtlasObject(name);
    }

    /// <summary>The gray form of its material goes with it.</summary>
    static void DropPictures(UIAtlas atlas)
    {
        if (atlas.spriteMaterial is not { } material) return;
        Texture? picture = material.OwnTexture(), alpha = material.Properties.GetTexture(alphaTexture);
        material.MainTexture = null;
        material.Set(alphaTexture, (Texture?)null);
        atlas.spriteMaterial = null;
        DestroyNow(picture);
        if (!atlas.beWithPng) DestroyNow(alpha);
    }

    void DestroyAtlasObject(string name)
    {
        if (ObjectOf(name) is not { } placed) return;
        ReduceResRefCount(placed, name);
        DestroyNow(placed);
    }
}
