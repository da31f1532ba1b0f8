namespace EbonEngine;

/// <summary>
/// The clips that contribute to a pose: one, or several during a cross-fade. Each fades in over all earlier ones, which keep
/// playing, so the pose stays continuous even when a fade is interrupted by another.
/// </summary>
sealed class ClipMixer
{
    /// <summary>Older clips have too little weight to be visible.</summary>
    const int MaxClips = 8;

    readonly List<ClipState> playing = [];

    public IReadOnlyList<ClipState> Playing => playing;
    /// <summary>The most recently started clip.</summary>
    public ClipState? Last => playing.Count > 0 ? playing[^1] : null;
    public bool IsChanging => playing.Count > 1;
    /// <summary>During a cross-fade, the clip that is fading out.</summary>
    public ClipState? Current => playing.Count > 1 ? playing[^2] : Last;

    public void Play(ClipState state, float fadeSeconds)
    {
        if (fadeSeconds <= 0) playing.Clear();
        // A clip that is restarted while it fades out plays twice: a copy finishes the fade.
        if (playing.IndexOf(state) is >= 0 and var before) playing[before] = state.Copy();
        if (playing.Count == MaxClips) playing.RemoveAt(0);
        state.FadeIn(playing.Count == 0 ? 0 : fadeSeconds);
        playing.Add(state);
    }

    public void Stop() => playing.Clear();

    public void Advance(float seconds)
    {
        if (!float.IsFinite(seconds)) return;
        foreach (var state in playing) state.Advance(seconds);
        for (int i = playing.Count - 1; i > 0; i--)
            if (playing[i].FadeWeight >= 1)
            {
                playing.RemoveRange(0, i);
                return;
            }
    }

    /// <param name="weight">The weight of the mixed result over the rig's current pose.</param>
    public void Pose(Rig rig, float weight)
    {
        if (playing.Count == 0) return;
        if (playing.Count > 1) rig.SaveBase();
        playing[0].Blend(rig, weight);
        for (int i = 1; i < playing.Count; i++)
        {
            var state = playing[i]; // animated values can trigger scripts that change this list
            rig.Stash();
            state.Blend(rig, weight);
            rig.BlendWithStash(state.FadeWeight);
        }
    }
}
