using Client.Core;
using Client.Res;
using EbonEngine;
using static Client.Actor.EntityType;

namespace Client.Actor;

// Bundle paths and batches. A spawn has one load at a time. When that is cancelled, has failed or is replaced, its batches
// still finish, but they only release their bundles.
partial class ObjectSpawn
{
    /// <summary>Bundle path patterns; "{0}" is the asset name.</summary>
    static readonly Dictionary<EntityType, string?> mResPath = new()
    {
        [MainRole] = "model/characters/{0}.ebon3d",
        [OtherRole] = "model/characters/{0}.ebon3d",
        [Weapon] = "model/characters/{0}.ebon3d",
        [NPC] = "model/npc/{0}.ebon3d",
        [Monster] = "model/monster/{0}.ebon3d",
        [AnimItem] = "model/item/{0}.ebon3d",
        [Item] = "model/item/{0}.ebon3d",
        [Mount] = "model/mount/{0}.ebon3d",
        [Pet] = "model/pet/{0}.ebon3d",
        [Wing] = "model/wing/{0}.ebon3d",
        [Sprite] = "model/sprite/{0}.ebon3d",
    };

    /// <summary>Identifies the present load.</summary>
    int loadNumber;
    /// <summary>
    /// Whether the textures in a material's configuration and the material of <see cref="ChangeMaterial"/> are named by path. The names in a
    /// description have been turned into paths already.
    /// </summary>
    protected bool mUseAbsolutePath;

    protected virtual AssetPRI Priority => mRapidCreate ? AssetPRI.DownloadPRI_High : AssetPRI.DownloadPRI_Common;

    public static void SetResPath(EntityType etype, string? path) => mResPath[etype] = path;

    /// <summary>The path of an asset's bundle below the bundle folder.</summary>
    /// <param name="isPath">The name is the path already.</param>
    public static string PathOf(EntityType type, string name, bool isPath) =>
        isPath ? name : mResPath.GetValueOrDefault(type)?.Replace("{0}", name) ?? "UnknowEntityType.ebon3d";

    protected string GetResPath(string name) => PathOf(mEntityType, name, mUseAbsolutePath);

    /// <summary>Cancels the current load, and with it a change of parts that is not complete.</summary>
    public virtual void CancelLoad()
    {
        loadNumber++;
        changing?.Assets.ClearDependResKey();
        changing = null;
    }

    /// <summary>The models of a template get the dummy; a change leaves the model as it was.</summary>
    /// <param name="notDownloaded">A bundle whose download has failed; null after another failure.</param>
    protected void FailLoad(string? notDownloaded = null)
    {
        var change = changing;
        CancelLoad();
        if (change is null) mTemplateFactory!.FailLoad(notDownloaded);
        else change.Failed(notDownloaded);
    }

    protected BundleRequest CreateBatch(string name, bool immediate)
    {
        int load = loadNumber;
        return new BundleRequest(name, Priority, immediate)
        {
            MustDownload = url =>
            {
                if (load != loadNumber) return;
                if (IsChangingElement) AssetNotFoundHandle2(name, url);
                else AssetNotFoundHandle(url);
            },
        };
    }

    /// <summary>A bundle of a change has to be downloaded first. The model keeps its look meanwhile.</summary>
    static void AssetNotFoundHandle2(string batchName, string url) =>
        JLog.Log("ChangeElement Resource not found !!! Wait for download!! {0}, {1}", batchName, url);

    /// <summary>A bundle of the template has to be downloaded first. Its models show the dummy meanwhile.</summary>
    void AssetNotFoundHandle(string url)
    {
        JLog.Log("ObjectSpawn asset {0} not found handle, using dummy asset instead !!! scenekey = {1}", url, mSceneKey);
        mTemplateFactory!.NoteAssetsMissing();
    }

    /// <summary>
    /// Starts the batch, runs the steps when its bundles are open, and then calls <paramref name="done"/>. An empty batch
    /// does all that within the call. A missing bundle, or a step that throws, fails the load.
    /// </summary>
    /// <param name="sliced">A step's yield is honoured; otherwise all steps run in one frame.</param>
    protected void Load(BundleRequest batch, IEnumerable<Wait?> steps, bool sliced, Action done)
    {
        int load = loadNumber;
        batch.Start(AssetLoadingComplete);

        void AssetLoadingComplete()
        {
            bool valid = batch.IsValid();   // logs a failure, even of a load that is no longer wanted
            if (load != loadNumber) return;
            if (valid) Routines.Start(CoroutineHandleLoadingComplete(batch.Keep(), steps, sliced, done));
            else FailLoad(batch.NotDownloaded);
        }
    }

    IEnumerator<Wait?> CoroutineHandleLoadingComplete(BundleRequest batch, IEnumerable<Wait?> steps, bool sliced, Action done)
    {
        int load = loadNumber;
        bool failed = false;
        using (batch)
        using (var step = steps.GetEnumerator())
            while (load == loadNumber && TryStep(step, ref failed))
                if (sliced) yield return step.Current;
        if (load != loadNumber) yield break;
        if (failed) FailLoad();
        else done();
    }

    bool TryStep(IEnumerator<Wait?> step, ref bool failed)
    {
        try
        {
            return step.MoveNext();
        }
        catch (Exception e)
        {
            JLog.LogWarningOrError("The model {0} cannot be built, scenekey = {1}: {2}", mTemplateFactory!.GetTemplateKey(), mSceneKey, e is InvalidDataException ? e.Message : e);
            failed = true;
            return false;
        }
    }

    /// <summary>The mesh holder from the cache, or else from its bundle into the cache.</summary>
    protected MeshHolder? LoadMeshAsset(WWWLoader loader, string path)
    {
        if (Cache.TryGetCacheMesh(path) is { } cached) return cached;
        var holder = loader.Load("meshHolder", typeof(MeshHolder)) as MeshHolder;
        Cache.SetResCache(holder, ModelResourceManager.ResCacheType.ObjectType, path, mEntityType);
        return holder;
    }
}
