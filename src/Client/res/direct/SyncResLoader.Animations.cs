using Client.Core;
using EbonEngine;

namespace Client.Res;

// Animation clips and controllers.
partial class SyncResLoader
{
    /// <param name="resName">The clip's name in the bundle.</param>
    /// <param name="resFile">The bundle, such as "model/lamp.ebon3d".</param>
    public static AnimationClip? LoadAnimationClipFromBundle(string resName, string resFile) =>
        LoadAnimationClipFromBundleInternal(resName, resFile, out _);

    /// <summary>As <see cref="LoadAnimationClipFromBundle"/>. The second result is true for a missing bundle that can be downloaded.</summary>
    /// <param name="resNeedDownLoad">The bundle is missing, and an asynchronous load would download it.</param>
    public static AnimationClip? LoadAnimationClipFromBundleInternal(string resName, string resFile, out bool resNeedDownLoad)
    {
        if (LoadBundle(resFile, out resNeedDownLoad) is { } bundle)
        {
            BundleFiles.DelayToUnload(bundle);
            return bundle.Load<AnimationClip>(resName);
        }
        JLog.LogWarningOrError("SyncResLoader: LoadAnimationClipFromBundle Failed. filePath = {0}", resFile);
        return null;
    }

    /// <summary>Gives the animator the controller of that name.</summary>
    public static bool LoadAnimationControllerFromBundle(string resName, string resFile, Animator animator)
    {
        if (LoadBundle(resFile, out _) is not { } bundle)
        {
            JLog.LogWarningOrError("SyncResLoader: LoadAnimationControllerFromBundle Failed. filePath = {0}", resFile);
            return false;
        }
        BundleFiles.DelayToUnload(bundle);
        if (bundle.Load<AnimatorController>(resName) is not { } controller)
        {
            JLog.LogWarningOrError("SyncResLoader: LoadAnimationControllerFromBundle can't find a AnimatorController. filePath = {0}", resFile);
            return false;
        }
        animator.Controller = controller;
        return true;
    }

    /// <summary>Gives the animator the bundle's first controller, if it has any.</summary>
    public static void LoadAnimatorFromBundle(Animator animator, string resFile)
    {
        if (LoadBundle(resFile, out _) is not { } bundle)
        {
            JLog.LogWarningOrError("SyncResLoader: LoadAnimatorFromBundle Failed. filePath = {0}", resFile);
            return;
        }
        BundleFiles.DelayToUnload(bundle);
        if (bundle.LoadAll().OfType<AnimatorController>().FirstOrDefault() is { } controller) animator.Controller = controller;
    }
}
