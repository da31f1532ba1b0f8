using EbonEngine;

namespace Client.Res;

/// <summary>A clip that lives in a bundle of its own replaces the controller's placeholder clip "NAME_tmp" once it is loaded.</summary>
static class SplitClips
{
    public const string PlaceholderSuffix = "_tmp";

    /// <summary>False for a controller that has no overrides.</summary>
    public static bool Bind(AnimatorController? controller, AnimationClip clip)
    {
        if (controller is not OverrideController overrides) return false;
        string placeholder = clip.Name + PlaceholderSuffix;
        if (overrides[placeholder] != clip) overrides[placeholder] = clip;
        return true;
    }

    public static bool Bind(GameObject? target, AnimationClip clip) => Bind(target.OrNull()?.Get<Animator>()?.Controller, clip);
}
