namespace EbonEngine;

/// <summary>A movement that an <see cref="Animator"/> can be in.</summary>
public sealed record AnimatorState(string Name, AnimationClip? Clip, float Speed = 1);

/// <summary>States of which one plays at a time, beginning with the first. Later layers lie over the earlier ones.</summary>
public sealed record AnimatorLayer(string Name, AnimatorState[] States, float Weight = 1);

/// <summary>The movements of a kind of figure. Any number of animators use the same one.</summary>
public class AnimatorController : EngineObject
{
    /// <summary>One layer with a state for each clip, named like it.</summary>
    public AnimatorController(string name, params AnimationClip[] clips) :
        this(name, [new AnimatorLayer("Base", Array.ConvertAll(clips, static clip => new AnimatorState(clip.Name, clip)))]) { }

    public AnimatorController(string name, params AnimatorLayer[] layers) => (Name, Layers) = (name, layers);

    internal AnimatorLayer[] Layers { get; }

    /// <summary>Grows when a state gets another clip.</summary>
    internal virtual int Version => 0;
    internal virtual AnimationClip? ClipOf(AnimatorState state) => state.Clip.OrNull();

    /// <summary>Those of all states, each once.</summary>
    public AnimationClip[] Clips =>
        [.. Layers.SelectMany(static layer => layer.States).Select(ClipOf).OfType<AnimationClip>().Distinct()];
}

/// <summary>
/// Another controller with other clips in its states. Whoever shares it moves by a new clip as soon as it is set.
/// </summary>
public sealed class OverrideController(AnimatorController source) : AnimatorController(source.Name, source.Layers)
{
    readonly Dictionary<string, AnimationClip> clips = [];
    int version;

    /// <summary>What takes the place of the source's clip of that name; null gives it back its own.</summary>
    public AnimationClip? this[string name]
    {
        get => clips.GetValueOrDefault(name).OrNull();
        set
        {
            if (value == null) clips.Remove(name);
            else clips[name] = value;
            version++;
        }
    }

    public AnimationClip? GetClip(string name) => this[name];
    public void SetClip(string name, AnimationClip? clip) => this[name] = clip;

    internal override int Version => version + source.Version;
    internal override AnimationClip? ClipOf(AnimatorState state) =>
        source.ClipOf(state) is { } own ? this[own.Name] ?? own : null;
}
