using System.Diagnostics;
using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;
using static Client.Actor.ModelResourceManager.ResCacheType;

namespace Client.Actor;

// The animation bundle. All its models share one override controller, kept in its cache entry. A split bundle has only
// placeholder clips and the text "animinfo", which names the bundle of each real clip: the preloads are loaded here, and the
// others when they are first played.
partial class SkinObjectSpawn
{
    /// <summary>The time that one frame may spend on split clips.</summary>
    internal static TimeSpan ClipSlice { get; set; } = TimeSpan.FromSeconds(0.005);

    /// <summary>Split clips to load before the model is shown. Only the first models of an animation bundle wait for theirs.</summary>
    List<string> mPreLoadAnims = [];

    ModelResourceManager.ResValue? CachedAnimation => Cache.GetResCache(AnimationType, mAnimName);

    /// <summary>Gives the skeleton an animator with the shared controller, unless it has a controller of its own.</summary>
    void AddAnimClip(ModelResourceManager.ResValue entry)
    {
        Assets.SetDependAnimation(entry);
        // A change must not redirect the template, which other models still use, to another animation bundle.
        if (!IsChangingElement) entry.AddReferenceFac(mTemplateFactory);
        var animator = mTemplateGameObject!.GetOrAdd<Animator>();
        animator.Controller ??= entry.obj as AnimatorController;
        if (animator.Controller is null)
            JLog.LogWarning("[KeyPath] Load animatiorController failed, AnimName:{0}, trace:{1}", mAnimName, UIHelper.GetStackTraceModelName());
    }

    static void ShareController(ModelResourceManager.ResValue entry, EngineObject[] assets)
    {
        if (assets.OfType<AnimatorController>().FirstOrDefault() is { } controller) entry.obj ??= new OverrideController(controller);
    }

    static EngineObject[] ReadAll(WWWLoader loader) =>
        EbonInterfaceAdapter.LoadAll(loader.assetBundle) ?? throw new InvalidDataException($"{loader.url} cannot be read");

    /// <summary>Reads a bundle that holds all its clips.</summary>
    IEnumerable<Wait?> LoadAnimAsset(WWWLoader loader, bool inBackground)
    {
        if (CachedAnimation is null)
        {
            var request = inBackground ? loader.LoadAllAsync() : null;
            if (request is not null) yield return request;
            var assets = request?.Result is { Length: > 0 } read ? read : ReadAll(loader);
            if (request is not null && assets != request.Result)
                JLog.LogWarningOrError("CoroutineLoadAnimAsset failed {0}, {1}, {2}, {3}", mTemplateFactory!.GetTemplateKey(), request.Result?.Length
                    ?? 0, request.Done, assets.Length);
            ShareController(Cache.SetResCache(assets, AnimationType, mAnimName, mEntityType, completed: true)!, assets);
        }
        AddAnimClip(CachedAnimation!);
        if (!inBackground) yield return null;   // one asset per frame, as with meshes and materials
    }

    /// <summary>False for a bundle that is not split. The controller is bound at once, also while another model's preloads are loading.</summary>
    bool TryLoadBreakUpAnimInfo(WWWLoader loader)
    {
        if (loader.Load("animinfo", typeof(TextAsset)) is not TextAsset text) return false;
        if (CachedAnimation is null)
        {
            var animInfo = JsonHelper.ToObject<Dictionary<string, string?>>(text.Text.TrimStart('\uFEFF')) ?? [];
            var assets = ReadAll(loader);
            var entry = Cache.SetResCache(null, AnimationType, mAnimName, mEntityType, completed: false)!;
            entry.SetAnim2BundleName(animInfo);
            entry.SetAnimationLoadCompleted(animInfo.Count == 0);
            entry.SetPreLoadAnimCompleted(GetPreLoadAnims(entry).Count == 0);
            ShareController(entry, assets);
        }
        EngineObject.DestroyNow(text);
        AddAnimClip(CachedAnimation!);
        return true;
    }

    /// <summary>The preloads that are split clips and not loaded yet.</summary>
    List<string> GetPreLoadAnims(ModelResourceManager.ResValue entry) =>
        mPreLoadAnims.FindAll(name => !entry.GetOneAnimationLoadCompleted(name) && entry.BundleOf(name) is not null);

    /// <summary>The last stage of a load: a batch of split clips, unless the animation's preloads are complete.</summary>
    void CreateBreakUpAnimAsset()
    {
        if (Assets.Animation is not { } entry || entry.GetPreLoadAnimCompleted() || GetPreLoadAnims(entry) is not { Count: > 0 } names)
        {
            Assets.SetFinishedLoadAsset();
            return;
        }
        var batch = CreateBatch("BreakUpAnimLoadBatch", mRapidCreate);
        var clips = names.ConvertAll(name => (name, batch.Add(Locations.Bundle(entry.BundleOf(name)!))));
        Load(batch, CoroutineHandleLoadBreakUpAnimAsset(entry, clips), sliced: !mRapidCreate, Assets.SetFinishedLoadAsset);
    }

    static IEnumerable<Wait?> CoroutineHandleLoadBreakUpAnimAsset(ModelResourceManager.ResValue entry, List<(string Name, WWWLoader Loader)> clips)
    {
        long sliceStart = Stopwatch.GetTimestamp();
        foreach (var (name, loader) in clips)
        {
            if (!entry.GetOneAnimationLoadCompleted(name))
                entry.HandleLoadClipComplete(loader.Load(name, typeof(AnimationClip)) as AnimationClip, name, null, resNeedDownLoad: false, needCheck: true);
            // Before the yield: if the model is destroyed meanwhile, the next one finds no clip to load and would never set this.
            if (name == clips[^1].Name) entry.SetPreLoadAnimCompleted(true);
            if (Stopwatch.GetElapsedTime(sliceStart) <= ClipSlice) continue;
            yield return null;
            sliceStart = Stopwatch.GetTimestamp();
        }
    }
}
