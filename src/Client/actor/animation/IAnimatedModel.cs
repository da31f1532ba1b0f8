using EbonEngine;

namespace Client.Actor;

/// <summary>What <see cref="AnimManager"/> needs of the model that owns it.</summary>
interface IAnimatedModel
{
    Animator? ObjAnimation { get; }
    /// <summary>Plays the clips of a model that is skinned on the GPU, whose object has no <see cref="Animator"/>.</summary>
    SkelvoPlayerBehaviour? ObjPlayerBehaviour { get; }

    /// <summary>
    /// Loads a split clip, which is one with a bundle of its own, unless it is loaded. False when that fails or the model has no template factory.
    /// </summary>
    bool TryLoadAnimAssetBeforePlay(string animName);
    /// <summary>True once after the template factory has replaced clips of the controller.</summary>
    bool CheckNeedRebind();
    void OnAnimationChanged(string? aniFrom, string? aniTo);
}
