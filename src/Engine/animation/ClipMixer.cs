namespace EbonEngine;

/// <summary>
/// The clips that make up a pose: one, or several while it changes. Each fades in over all those before it, which go on
/// meanwhile, so that nothing jumps even when a change is overtaken by the next.
/// </summary>
sealed class ClipMixer
{
    /// <summary>What is left of older ones cannot be seen any more.</summary>
    const int Most = 8;

    readonly List<ClipState> playing = [];

    public IReadOnlyList<ClipState> Playing => playing;
    /// <summary>The newest one.</summary>
    public ClipState? Last => playing.Count > 0 ? playing[^1] : null;
    public bool IsChanging => playing.Count > 1;
    /// <summary>During a change, the one that it leads away from.</summary>
    public ClipState? Current => playing.Count > 1 ? playing[^2] : Last;

    public void Play(ClipState state, float fadeSeconds)
    {
        if (fadeSeconds <= 0) playing.Clear();
        // One that comes back while it still fades out is two for a while.
        if (playing.IndexOf(state) is >= 0 and var before) playing[before] = state.Copy();
        if (playing.Count == Most) playing.RemoveAt(0);
        state.FadeIn(playing.Count == 0 ? 0 : fadeSeconds);
        playing.Add(state);
    }

    public void Stop() => playing.Clear();

    public void Advance(float seconds)
    {
        if (!float.IsFinite(seconds)) return;
        foreach (var state in playing) state.Advance(seconds);
        for (int i = playing.Count - 1; i > 0; i--)
            if (playing[i].Share >= 1)
            {
                playing.RemoveRange(0, i);
                return;
            }
    }

    /// <param name="weight">Of all of them together, over what the rig holds already.</param>
    public void Pose(Rig rig, float weight)
    {
        if (playing.Count == 0) return;
        if (playing.Count > 1) rig.KeepBelow();
        playing[0].Lay(rig, weight);
        for (int i = 1; i < playing.Count; i++)
        {
            var state = playing[i];   // values that it sets may run scripts, which play something else
            rig.SetAside();
            state.Lay(rig, weight);
            rig.MixWithOther(state.Share);
        }
    }
}
