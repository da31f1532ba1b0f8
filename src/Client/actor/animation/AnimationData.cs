using EbonEngine;

namespace Client.Actor;

/// <summary>Whether a request cross-fades from the current animation. The default is to fade.</summary>
public enum EAnimCrossFadeType { False, True, Default }

/// <summary>A request to play an animation.</summary>
struct AnimationData
{
    public string? AnimationName;
    public float AnimationSpeed;
    public PlayMode AnimWrapMode;
    public bool IsCrossFade;
    /// <summary>Normalized time without a cross-fade, seconds with one.</summary>
    public float StartTime;
    /// <summary>Seconds.</summary>
    public float FadeTime;
    public int layer;
    /// <summary>The number of the frame in which the animation was started.</summary>
    public int CurrentFrame;
    /// <summary>Game time in seconds.</summary>
    public float RequestTime;

    public static AnimationData None => new() { AnimationSpeed = 1, CurrentFrame = -1 };
}

/// <summary>How far an animation has come.</summary>
readonly record struct AnimationPoint(string Name, float NormalizedTime);
