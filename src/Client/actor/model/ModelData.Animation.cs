using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Actor;

// Forwards to ModelAnimation and its driver.
partial class ModelData
{
    internal enum AnimCBTime { AnimStart, AnimEnd }

    /// <inheritdoc cref="SetAnimation2"/>
    public bool SetAnimation(string? animName, PlayMode wrapMode, EAnimCrossFadeType type, float startTime, int layer = 0) =>
        SetAnimation2(animName, wrapMode, type, startTime, CommonConst.CommonModelAnimationFadeTime, layer);

    /// <summary>
    /// Plays a clip. False before an object has arrived, and for a loop that is playing already. One that is asked of a stand-in is played
    /// by the real object too, which goes on where it would be by then. A name that the model lacks only gives a warning.
    /// </summary>
    /// <param name="wrapMode">
    /// Whether asking again restarts the clip: not with 2, otherwise it does. The clip itself decides whether it loops. A GPU-skinned model
    /// goes on with a clip that is not over, and calls back again at once: call <see cref="PauseAnimation"/> before to restart it.
    /// </param>
    /// <param name="type">0 switches at once, 1 or 2 cross-fades.</param>
    /// <param name="startTime">Where the clip begins: in seconds with a cross-fade, from 0 to 1 without one.</param>
    /// <param name="fadeTime">Seconds.</param>
    /// <param name="layer">A layer of the model's controller; 0 is the first.</param>
    public bool SetAnimation2(string? animName, PlayMode wrapMode, EAnimCrossFadeType type, float startTime, float fadeTime, int layer = 0) =>
        Animation.Driver.PlayAnimation(animName, 1, startTime, wrapMode, type, fadeTime, layer);

    /// <summary>Starts the clip again without a fade, on the first layer. The effects of the animation before stay.</summary>
    public void PlayAnimation(string? animName) => Animation.Driver.PlayAnimation(animName);
    /// <summary>The animation with which the next real object begins, in place of whatever was asked for before. A looping clip goes on.</summary>
    public void SetBornAnimName(string? name) => Animation.BornAnimName = name;
    /// <summary>The last one that was asked for, even if the model lacks it or it is over.</summary>
    public string? GetCurrentAnimationName() => Animation.Driver.CurrentAnimName;
    /// <summary>0 at the clip's start and 1 at its end. It grows on in a loop, except for a GPU-skinned model.</summary>
    public float GetCurrentAnimationNormalizedTime() => Animation.Driver.GetCurrentAnimationNormalizedTime();
    /// <summary>This is the last animation that was asked for. It may be over.</summary>
    public bool IsInAnimationPlayingState(string? animName) => Animation.Driver.IsInPlayingState(animName);
    /// <summary>Until <see cref="ResumeAnimation"/> or the next animation.</summary>
    public void PauseAnimation() => Animation.Driver.PauseAnimation();
    public void ResumeAnimation() => Animation.Driver.ResumeAnimation();
    /// <summary>Lasts until <see cref="SetAnimation"/> begins an animation, and ends a pause. A GPU-skinned model has only one speed.</summary>
    /// <param name="speed">1 is normal.</param>
    public void SetAnimationSpeed(float speed) => Animation.Driver.SetAnimationSpeed(speed);
    /// <inheritdoc cref="AnimManager.GetAnimateLength"/>
    public float GetAnimateLength(string? anim_name) => IsInstanceObjValid() ? Animation.Driver.GetAnimateLength(anim_name) : 0;
    /// <summary>
    /// Changes what is shown; the current animation's name and its callbacks stay. Return to a loop with it too: <see cref="SetAnimation"/>
    /// takes that for playing already.
    /// </summary>
    /// <param name="length">Seconds of the fade.</param>
    public void SetAnimateCrossFade(string? anim_name, float length) => Animation.Driver.SetAnimateCrossFade(anim_name, length);
    /// <summary>False while clips of split animations are left that have not been played yet.</summary>
    public bool GetAllAnimationLoadCompleted() => ObjectSpawn?.GetAllAnimationLoadCompleted() ?? true;
    internal void RestoreCurAnimation() => Animation.Driver.RestoreCurAnimation();

    /// <summary>
    /// Calls back when a clip has come to a certain time, at once if it is past that, as a loop always is after its first round. If it is
    /// interrupted before, the callback waits for its next play. Null if it is refused, because the real object is not there or lacks the clip.
    /// </summary>
    /// <param name="mode">2 calls back each time that the clip is started, 0 and 1 only once.</param>
    /// <param name="time">Normalized: 0 is the clip's start and 1 its end.</param>
    /// <param name="removeOldEvent">Drops the earlier callbacks of the same clip.</param>
    /// <returns>The key for <see cref="UnRegisterAnimCallback"/>.</returns>
    public string? RegisterAnimCallback(string? anim_name, LuaFunction? callback, AnimCBMode mode, float time, bool removeOldEvent = false) =>
        Animation.RegisterCallback(anim_name, callback, mode, time, removeOldEvent);

    internal string? RegisterAnimCallback(string? anim_name, LuaFunction? callback, AnimCBMode mode, AnimCBTime time, bool removeOldEvent = false) =>
        Enum.IsDefined(time) ? Animation.RegisterCallback(anim_name, callback, mode, time == AnimCBTime.AnimEnd ? 1 : 0, removeOldEvent) : null;

    /// <returns>False before the model has its object; after that always true, even without such a callback.</returns>
    public bool UnRegisterAnimCallback(string? key) => Animation.UnregisterCallback(key);
}
