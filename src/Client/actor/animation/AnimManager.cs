using System.Diagnostics.CodeAnalysis;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Plays one model's animations, through its animator or its GPU-skinning player, and fires the scripts' animation callbacks. Looping
/// and blending are left to the animator or player. The last request outlives the model's scene object, so that the next object can
/// resume it.
/// </summary>
/// <remarks>
/// A script asks for a clip with <c>PlayAnimation</c>. <see cref="SetAnimateCrossFade"/> only changes what is shown, as stories do. The model itself
/// calls <see cref="CatchUp"/> when its first object arrives, and <see cref="Continue"/> or <see cref="RestoreCurAnimation"/> after a change of the
/// object or a story.
/// </remarks>
sealed class AnimManager
{
    /// <summary>A state without a clip, which every animator may be asked for.</summary>
    const string EmptyState = "null";

    static bool warnedOfBakedModels;

    readonly AnimCallbacks callbacks = new();
    /// <summary>The playable clips and their lengths in seconds.</summary>
    readonly Dictionary<string, float> mClipList = [];
    /// <summary>Names that the bound object does not know, each of which has been logged.</summary>
    readonly HashSet<string> unknownNames = [];

    IAnimatedModel? mEntity;
    Animator? mAnimation;
    SkelvoPlayer? mPlayer;
    AnimationData mCurAnimData = AnimationData.None;
    bool bUseGPUSkin, isPaused;

    public bool IsPaused => isPaused;
    public string? CurrentAnimName => mCurAnimData.AnimationName;
    /// <summary>An older name of <see cref="CurrentAnimName"/>, kept for older games.</summary>
    public string? GetCurrenAnimationName() => CurrentAnimName;
    /// <summary>For scripts: whether it was asked for last. It may be over, or not have begun; callbacks ask <see cref="IsPlayingState"/>.</summary>
    public bool IsInPlayingState(string? animName) => CurrentAnimName == animName;

    Animator? Animator => mAnimation.OrNull();

    /// <summary>Binds the model's present scene object.</summary>
    public void OnInit(IAnimatedModel? entity)
    {
        if (entity is null) return;
        var animator = entity.ObjAnimation.OrNull();
        var behaviour = animator is null ? entity.ObjPlayerBehaviour.OrNull() : null;
        bUseGPUSkin = behaviour is not null && HardWareQuality.SupportAnimationInstance();
        if (bUseGPUSkin)
        {
            behaviour!.Enabled = true;
            behaviour.Init();
        }
        else if (behaviour is not null && !warnedOfBakedModels)
        {
            warnedOfBakedModels = true;
            JLog.LogWarning("Models that are baked for GPU skinning cannot move: CommonConst.OpenAnimationInstance is off, or the device does not support it.");
        }
        Bind(animator, bUseGPUSkin ? behaviour!.Player : null);
        mEntity = entity;
    }

    /// <summary>Unbinds the object and clears this model's state from its animator or player.</summary>
    public void Reset()
    {
        Bind(null, null);
        mEntity = null;
        mCurAnimData = AnimationData.None;
        isPaused = false;
        ClearAllAnimCallBack();
    }

    void Bind(Animator? animator, SkelvoPlayer? player)
    {
        // The previous object may go to the pool, and from there to another model.
        if (Animator is { } previous && previous != animator) previous.Speed = 1;
        if (mPlayer != player) mPlayer?.ResetForReuse();
        mAnimation = animator;
        mPlayer = player;

        unknownNames.Clear();
        mClipList.Clear();
        foreach (var clip in player?.res?.anim.clips ?? []) AddClip(clip.name, clip.length);
        AddControllerClips();
    }

    void AddControllerClips()
    {
        foreach (var clip in Animator?.Controller?.Clips ?? []) AddClip(clip.Name, clip.Length);
    }

    void AddClip(string name, float length)
    {
        if (!name.Contains(SplitClips.PlaceholderSuffix, StringComparison.Ordinal)) mClipList.TryAdd(name, length);
    }

    /// <summary>Whether the clip can be played now. Loads a split clip that is not loaded yet.</summary>
    public bool CheckAnimation([NotNullWhen(true)] string? animName)
    {
        if (string.IsNullOrEmpty(animName)) return false;
        if (bUseGPUSkin) return mPlayer is not null && mClipList.ContainsKey(animName);
        if (!TryLoadAnimAssetBeforePlay(animName) || Animator is null) return false;
        return animName == EmptyState || mClipList.ContainsKey(animName);
    }

    /// <summary>As <see cref="CheckAnimation"/>, but warns once of each name that the bound object does not know.</summary>
    bool CanPlay([NotNullWhen(true)] string? animName)
    {
        if (CheckAnimation(animName)) return true;
        bool hasClips = mPlayer is not null || Animator is not null;
        if (!string.IsNullOrEmpty(animName) && hasClips && unknownNames.Add(animName))
            JLog.LogWarning("A model cannot play the animation {0}. It has: {1}{2}", animName, string.Join(", ", ClipNames), Debugger.Traceback?.Invoke());
        return false;
    }

    /// <summary>Those of split clips that are not loaded yet included.</summary>
    IEnumerable<string> ClipNames =>
        Animator?.Controller?.Clips.Select(static clip => clip.Name.Replace(SplitClips.PlaceholderSuffix, "")).Distinct() ?? mClipList.Keys;

    public bool TryLoadAnimAssetBeforePlay(string animName)
    {
        if (mEntity is null || !mEntity.TryLoadAnimAssetBeforePlay(animName)) return false;
        if (Animator is not { } animator) return true;
        if (!mClipList.ContainsKey(animName)) AddControllerClips();
        if (mEntity.CheckNeedRebind()) animator.Rebind();
        return true;
    }

    /// <summary>Seconds; 0 for a clip that cannot be played.</summary>
    public float GetAnimateLength(string? anim_name) => CheckAnimation(anim_name) ? mClipList.GetValueOrDefault(anim_name) : 0;

    /// <summary>False before an object has arrived. A clip that this one cannot play is remembered for the next one.</summary>
    public bool PlayAnimation(string? animName, float speedMultifer, float startTime, PlayMode animWrapMode,
        EAnimCrossFadeType fadeType, float fadeTime, int layer)
    {
        if (string.IsNullOrEmpty(animName)) return false;
        return ChangeAnimation(new AnimationData
        {
            AnimationName = animName,
            AnimationSpeed = speedMultifer,
            AnimWrapMode = animWrapMode == PlayMode.Default ? PlayMode.Hold : animWrapMode,
            IsCrossFade = fadeType is EAnimCrossFadeType.True or EAnimCrossFadeType.Default,
            StartTime = startTime,
            FadeTime = fadeTime,
            layer = layer,
        });
    }

    public bool ChangeAnimation(AnimationData next)
    {
        if (mEntity is not { } entity || !CheckCanPlayNext(mCurAnimData, next)) return false;
        string? previous = CurrentAnimName;
        PlayAnimationImpl(next);
        entity.OnAnimationChanged(previous, next.AnimationName);
        return true;
    }

    /// <summary>A loop is not restarted by asking for it again.</summary>
    public static bool CheckCanPlayNext(in AnimationData cur, in AnimationData next) =>
        cur.AnimWrapMode != PlayMode.Loop || next.AnimWrapMode != PlayMode.Loop || cur.AnimationName != next.AnimationName;

    void PlayAnimationImpl(in AnimationData next)
    {
        bool fades = next.IsCrossFade && !string.IsNullOrEmpty(CurrentAnimName);
        isPaused = false;
        mCurAnimData = next with { CurrentFrame = Time.Frame, RequestTime = Time.Now };
        if (!CanPlay(next.AnimationName)) return;
        ApplySpeed();
        if (fades) CrossFade(next.AnimationName, next.FadeTime, next.layer, next.StartTime);
        else Play(next.AnimationName, next.layer, next.StartTime);
        SetCurCallBackList(next.AnimationName);
    }

    /// <summary>Plays the clip from its start, without fading and without notifying the model.</summary>
    public void PlayAnimation(string? animName)
    {
        if (!CanPlay(animName)) return;
        isPaused = false;
        Restart(animName);
    }

    public void RestoreCurAnimation()
    {
        if (CanPlay(CurrentAnimName)) Restart(CurrentAnimName);
    }

    void Restart(string animName)
    {
        mCurAnimData.AnimationName = animName;
        mCurAnimData.CurrentFrame = Time.Frame;
        Play(animName, layer: 0, normalizedTime: 0);
        ApplySpeed();
        SetCurCallBackList(animName);
    }

    /// <summary>Where the object is in the current animation. Null while nothing plays.</summary>
    public AnimationPoint? Playing
    {
        get
        {
            bool plays = !string.IsNullOrEmpty(CurrentAnimName) && (mPlayer is not null || Animator is not null);
            return plays ? new(CurrentAnimName!, GetCurrentAnimationNormalizedTime()) : null;
        }
    }

    /// <summary>Goes on with the current animation, perhaps on a new object. Callbacks that have fired are not armed again.</summary>
    public void Continue(float normalizedTime)
    {
        if (!CheckAnimation(CurrentAnimName)) return;
        mPlayer?.Continue(CurrentAnimName, normalizedTime);
        Animator?.Play(CurrentAnimName, layer: 0, normalizedTime);
        ApplySpeed();
    }

    /// <summary>Shows what was asked for before the object was there, as far as it would have come by now: one that is over shows its end.</summary>
    /// <param name="idle">The loop that begins if there was no request.</param>
    public void CatchUp(string idle)
    {
        if (string.IsNullOrEmpty(CurrentAnimName) && CheckAnimation(idle))
            mCurAnimData = new() { AnimationName = idle, AnimationSpeed = mCurAnimData.AnimationSpeed, AnimWrapMode = PlayMode.Loop, RequestTime = Time.Now };
        float length = GetAnimateLength(CurrentAnimName);
        if (length <= 0)
        {
            RestoreCurAnimation();
            return;
        }
        // A cross-fade counts its start time in seconds, a plain start as a fraction of the clip.
        float start = mCurAnimData.IsCrossFade ? mCurAnimData.StartTime / length : mCurAnimData.StartTime;
        Continue(isPaused ? start : start + (Time.Now - mCurAnimData.RequestTime) * mCurAnimData.AnimationSpeed / length);
    }

    /// <summary>Drops a request to play that animation once. A loop stays.</summary>
    public void Forget(string? animName)
    {
        if (CurrentAnimName == animName && mCurAnimData.AnimWrapMode != PlayMode.Loop) mCurAnimData.AnimationName = null;
    }

    /// <summary>Changes what is shown; the current animation's name and its callbacks stay.</summary>
    /// <param name="movesPaused">For a story, in which a paused model moves until its animation returns. Otherwise it stays frozen.</param>
    public void SetAnimateCrossFade(string? anim_name, float length, bool movesPaused = false)
    {
        if (!CanPlay(anim_name)) return;
        mPlayer?.Play(anim_name);
        Animator?.CrossFade(anim_name, length, layer: 0);
        if (movesPaused) Animator?.Speed = mCurAnimData.AnimationSpeed;
        else ApplySpeed();
    }

    void Play(string animName, int layer, float normalizedTime)
    {
        mPlayer?.Play(animName);
        Animator?.Play(animName, layer, normalizedTime);
    }

    void CrossFade(string animName, float seconds, int layer, float offsetSeconds)
    {
        mPlayer?.CrossFade(animName, seconds);
        Animator?.CrossFade(animName, seconds, layer, offsetSeconds);
    }

    public void PauseAnimation()
    {
        isPaused = true;
        ApplySpeed();
    }

    /// <param name="movesPaused">For a story that goes on, as in <see cref="SetAnimateCrossFade"/>.</param>
    public void ResumeAnimation(bool movesPaused = false)
    {
        bool staysPaused = movesPaused && isPaused;
        isPaused = false;
        mPlayer?.Resume();
        ApplySpeed();
        isPaused = staysPaused;
    }

    /// <summary>The GPU-skinning player has no speed.</summary>
    public void SetAnimationSpeed(float speed)
    {
        if (mPlayer is not null) return;
        isPaused = false;
        mCurAnimData.AnimationSpeed = speed;
        ApplySpeed();
    }

    void ApplySpeed()
    {
        if (isPaused) mPlayer?.Stop();
        Animator?.Speed = isPaused ? 0 : mCurAnimData.AnimationSpeed;
    }

    /// <summary>During a cross-fade, the time of the animation that is fading in.</summary>
    public float GetCurrentAnimationNormalizedTime()
    {
        if (mPlayer is not null) return mPlayer.NormalizedTime;
        if (Animator is { } animator) return (animator.InTransition() ? animator.NextState() : animator.CurrentState()).NormalizedTime;
        JLog.LogError("[AnimManager] GetNormalize Failed!");
        return 0;
    }

    /// <summary>A loop of the GPU-skinning player may have skipped that time in a long frame, and begun again.</summary>
    public bool HasReached(float normalizedTime) => GetCurrentAnimationNormalizedTime() >= normalizedTime || mPlayer?.HasPlayedThrough == true;

    /// <summary>Whether its time can be read: an animator's animation runs from the frame after its start.</summary>
    public bool IsPlayingState(string? name)
    {
        if (CurrentAnimName != name) return false;
        return mPlayer is not null || Animator is not null && mCurAnimData.CurrentFrame != Time.Frame;
    }

    /// <summary>Fires the callbacks that are due. Runs for every model in every frame.</summary>
    public void Update() => callbacks.Fire(this);

    /// <summary>Takes ownership of the record unless it returns false. An interrupted animation keeps its callbacks for its next play.</summary>
    /// <param name="removeOld">Drops the earlier callbacks of the same animation.</param>
    public bool RegisterAnimCallback(AnimCBObject anim_cb, bool removeOld)
    {
        // The empty state can be played, but has no clip whose time could be reached.
        if (!CheckAnimation(anim_cb.anim_name) || !mClipList.ContainsKey(anim_cb.anim_name)) return false;
        if (callbacks.Add(anim_cb, removeOld)) SetCurCallBackList(CurrentAnimName);
        return true;
    }

    public void UnRegisterAnimCallback(string? key) => callbacks.Remove(key);
    public void ClearAllAnimCallBack() => callbacks.Clear();
    public void SetCurCallBackList(string? animName) => callbacks.Select(animName);
}
