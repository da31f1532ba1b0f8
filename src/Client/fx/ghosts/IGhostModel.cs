using EbonEngine;

namespace Client.Fx;

/// <summary>What ghosts need of the model that they are copies of.</summary>
public interface IGhostModel
{
    /// <summary>Degrees about the world's x axis by which the model leans in the 2D view.</summary>
    float Tilt { get; }

    GameObject? GetInstanceObj();
    /// <summary>A new copy, which the caller owns.</summary>
    /// <param name="isRealRaw">It comes from the template, and so has nothing attached to it.</param>
    GameObject? GetRawGameObjectCopy(out bool isRealRaw);
    bool HaveChangedFashion();

    bool GetAllAnimationLoadCompleted();
    string? GetCurrentAnimationName();
    float GetCurrentAnimationNormalizedTime();
    float GetAnimateLength(string? anim_name);

    IReadOnlyList<AttachedFX> GetCurrentAnimList();
    IReadOnlyList<AttachedFX> GetStaticFxList();
    IReadOnlyList<AttachedFX> GetPlayOnceFxList();
}
