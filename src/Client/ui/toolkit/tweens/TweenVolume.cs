using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Tweens the volume of an audio source, which is disabled while it is inaudible. Fade music with soundManager.SetBGMusicVolume instead:
/// while its source is disabled, music counts as switched off, and no other track plays.
/// </summary>
public sealed partial class TweenVolume() : ValueTween<float>(1)
{
    const float Silence = 0.01f;

    AudioSource? mSource;

    public AudioSource? audioSource
    {
        get
        {
            if (mSource != null) return mSource;
            mSource = GameObject.Get<AudioSource>() ?? GameObject.GetInChildren<AudioSource>(includeInactive: true);
            if (mSource == null)
            {
                JLog.LogMistake("TweenVolume needs an AudioSource to work with");
                Enabled = false;
            }
            return mSource;
        }
    }

    public override float value
    {
        get => audioSource is { } source ? source.Volume : 0;
        set { if (audioSource is { } source) source.Volume = value; }
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (audioSource is not { } source) return;
        source.Volume = from * (1 - factor) + to * factor;
        bool isAudible = source.Volume > Silence;
        if (isAudible == source.Enabled) return;
        source.Enabled = isAudible;
        if (isAudible && source.Interrupted) source.Play();
    }

    /// <inheritdoc cref="UITweener.Begin{T}(GameObject, float)"/>
    /// <param name="target">Needs an AudioSource on it or below it.</param>
    /// <param name="duration">Seconds.</param>
    /// <param name="targetVolume">From 0 to 1.</param>
    public static TweenVolume? Begin(GameObject? target, float duration, float targetVolume) =>
        RunTo(Begin<TweenVolume>(target, duration), targetVolume);
}
