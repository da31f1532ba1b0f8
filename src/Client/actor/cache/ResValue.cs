using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

partial class ModelResourceManager
{
    /// <summary>
    /// One cached asset with its reference count. The entry of a split animation bundle also tracks which clips have been
    /// loaded from their own bundles, and hands each new one to the templates that use the animation.
    /// </summary>
    internal sealed class ResValue : IPooledObjSupporter
    {
        static readonly ObjectPool<ResValue> mPool = new();
        static int lastId;
        static ResValue() => mPool.Initialize(typeof(ResValue), null, 20, 200);

        readonly int id = ++lastId;
        readonly HashSet<string> loadCompletedAnim = [];
        readonly List<TemplateFactory> referenceFactory = [];
        /// <summary>Clip name to bundle path; null unless the animation is split.</summary>
        Dictionary<string, string?>? anim2BundleName;
        bool animationCompleted = true, preLoadAnimCompleted = true;

        /// <summary>The asset. For an animation, the override controller that all its models share.</summary>
        public EngineObject? obj;
        /// <summary>The assets of an animation bundle; for a split one, its clips in load order.</summary>
        public EngineObject?[]? objs;
        public int refCount;
        /// <summary>Real time at which the entry was made or lost its last reference.</summary>
        public float lastUseTime;
        /// <summary>Seconds added to the cache time.</summary>
        public float extraCacheTime;

        public static ResValue Create() => mPool.RentObject()!;
        public void Release() => mPool.GiveBackObject(id);
        /// <summary>Unique, because the pool uses it as the key.</summary>
        public override int GetHashCode() => id;

        public void Reset()
        {
            obj = null;
            objs = null;
            refCount = 0;
            lastUseTime = 0;
            extraCacheTime = 0;
            animationCompleted = true;
            preLoadAnimCompleted = true;
            anim2BundleName = null;
            loadCompletedAnim.Clear();
            referenceFactory.Clear();
        }

        public void SetAnimationLoadCompleted(bool completed) => animationCompleted = completed;
        public bool GetAnimationLoadCompleted() => animationCompleted;
        public void SetPreLoadAnimCompleted(bool completed) => preLoadAnimCompleted = completed;
        public bool GetPreLoadAnimCompleted() => preLoadAnimCompleted;
        public bool GetOneAnimationLoadCompleted(string animName) => anim2BundleName is null || loadCompletedAnim.Contains(animName);

        public void SetAnim2BundleName(Dictionary<string, string?>? info)
        {
            if (info is null) return;
            anim2BundleName = info;
            objs ??= new EngineObject[info.Count];
        }

        /// <summary>The bundle path of a split clip; null for any other name.</summary>
        public string? BundleOf(string animName) => anim2BundleName?.GetValueOrDefault(animName) is { Length: > 0 } path ? path : null;

        public void AddReferenceFac(TemplateFactory? factory)
        {
            if (factory is not null && !referenceFactory.Contains(factory)) referenceFactory.Add(factory);
        }

        public void RemoveReferenceFac(TemplateFactory factory) => referenceFactory.Remove(factory);

        /// <summary>Loads a split clip within the call. False when it is not listed or cannot be loaded; the next call tries again.</summary>
        public bool TryLoadAnimAssetBeforePlay(string animName)
        {
            if (animationCompleted || GetOneAnimationLoadCompleted(animName)) return true;
            if (BundleOf(animName) is not { } bundleName) return false;
            AnimationClip? clip;
            bool needsDownload;
            try
            {
                clip = SyncResLoader.LoadAnimationClipFromBundleInternal(animName, bundleName, out needsDownload);
            }
            catch (InvalidDataException e)
            {
                JLog.LogWarningOrError("The split clip {0} is damaged: {1}", animName, e.Message);
                return false;
            }
            return HandleLoadClipComplete(clip, animName, bundleName, needsDownload, needCheck: true);
        }

        /// <summary>Binds a split clip to its placeholder. If a template refuses it, the others keep it, but it does not count as loaded.</summary>
        public bool HandleLoadClipComplete(AnimationClip? clip, string animName, string? bundleName, bool resNeedDownLoad, bool needCheck)
        {
            if (GetOneAnimationLoadCompleted(animName)) return true;
            if (clip == null)
            {
                if (resNeedDownLoad)
                    JLog.LogWarningOrError("Split animation need download, check it. bundleName = {0}, animationName = {1}", bundleName, animName);
                return false;
            }

            // Also updates the models that have left their template by a part change.
            SplitClips.Bind(obj as AnimatorController, clip);
            bool success = true;
            foreach (var factory in referenceFactory) success &= factory.AddAnimClipToAllGameObject(clip);
            if (needCheck && !success)
            {
                JLog.LogWarningOrError("HandleLoadClipComplete add clip failed. animName = {0}, success = {1}", animName, success);
                return false;
            }

            objs![loadCompletedAnim.Count] = clip;
            loadCompletedAnim.Add(animName);
            if (loadCompletedAnim.Count >= anim2BundleName!.Count) animationCompleted = true;
            return true;
        }
    }
}
