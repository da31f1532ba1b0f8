using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Actor;

// Forwards to ModelAnimation and its driver.
partial class ModelData
{
    internal enum AnimCBTime { AnimStart, AnimEnd }

    public bool SetAnimation(string? animName, PlayMode wrapMode, EAnimCrossFadeType type, float startTime, int layer = 0) =>
        SetAnimation2(animName, wrapMode, type, startTime, CommonConst.CommonModelAnimationFadeTime, layer);

    /// <summary>Does nothing before an object has arrived. One that is asked of a stand-in is played by the real object.</summary>
    public bool SetAnimation2(string? animName, PlayMode wrapMode, EAnimCrossFadeType type, float startTime, float fadeTime, int layer = 0) =>
        Animation.Driver.PlayAnimation(animName, 1, startTime, wrapMode, type, fadeTime, layer);

    public void PlayAnimation(string? animName) => Animation.Driver.PlayAnimation(animName);
    public void SetBornAnimName(string? name) => Animation.BornAnimName = name;
    public string? GetCurrentAnimationName() => Animation.Driver.CurrentAnimName;
    public float GetCurrentAnimationNormalizedTime() => Animation.Driver.GetCurrentAnimationNormalizedTime();
    public bool IsInAnimationPlayingState(string? animName) => Animation.Driver.IsInPlayingState(animName);
    public void PauseAnimation() => Animation.Driver.PauseAnimation();
    public void ResumeAnimation() => Animation.Driver.ResumeAnimation();
    public void SetAnimationSpeed(float speed) => Animation.Driver.SetAnimationSpeed(speed);
    public float GetAnimateLength(string? anim_name) => IsInstanceObjValid() ? Animation.Driver.GetAnimateLength(anim_name) : 0;
    public void SetAnimateCrossFade(string? anim_name, float length) => Animation.Driver.SetAnimateCrossFade(anim_name, length);
    public bool GetAllAnimationLoadCompleted() => ObjectSpawn?.GetAllAnimationLoadCompleted() ?? true;
    internal void RestoreCurAnimation() => Animation.Driver.RestoreCurAnimation();

    /// <summary>If the animation is interrupted before, the callback waits for its next play.</summary>
    /// <param name="time">Normalized: 0 is the clip's start and 1 its end.</param>
    public string? RegisterAnimCallback(string? anim_name, LuaFunction? callback, AnimCBMode mode, float time, bool removeOldEvent = false) =>
        Animation.RegisterCallback(anim_name, callback, mode, time, removeOldEvent);

    internal string? RegisterAnimCallback(string? anim_name, LuaFunction? callback, AnimCBMode mode, AnimCBTime time, bool removeOldEvent = false) =>
        Enum.IsDefined(time) ? Animation.RegisterCallback(anim_name, callback, mode, time == AnimCBTime.AnimEnd ? 1 : 0, removeOldEvent) : null;

    public bool UnRegisterAnimCallback(string? key) => Animation.UnregisterCallback(key);
}
