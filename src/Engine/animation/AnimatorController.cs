namespace EbonEngine;

/// <summary>A named clip that an <see cref="Animator"/> can play.</summary>
public sealed record AnimatorState(string Name, AnimationClip? Clip, float Speed = 1);

/// <summary>A set of states of which one plays at a time; the first is the default. Later layers are blended over earlier ones.</summary>
public sealed record AnimatorLayer(string Name, AnimatorState[] States, float Weight = 1);

/// <summary>The animation states of one kind of character, shared by any number of animators.</summary>
public class AnimatorController : EngineObject
{
    /// <summary>Creates one layer with a state per clip, named after the clip.</summary>
    public AnimatorController(string name, params AnimationClip[] clips) :
        this(name, [new AnimatorLayer("Base", Array.ConvertAll(clips, static clip => new AnimatorState(clip.Name, clip)))]) { }

    public AnimatorController(string name, params AnimatorLayer[] layers)
    {
        Name = name;
        Layers = layers;
    }

    internal AnimatorLayer[] Layers { get; }

    /// <summary>Incremented when a state's clip is replaced.</summary>
    internal virtual int Version => 0;
    internal virtual AnimationClip? ClipOf(AnimatorState state) => state.Clip.OrNull();

    /// <summary>The distinct clips of all states.</summary>
    public AnimationClip[] Clips =>
        [.. Layers.SelectMany(static layer => layer.States).Select(ClipOf).OfType<AnimationClip>().Distinct()];
}

/// <summary>A controller that replaces some clips of another. A replacement takes effect at once in every animator that shares it.</summary>
public sealed class OverrideController(AnimatorController source) : AnimatorController(source.Name, source.Layers)
{
    readonly Dictionary<string, AnimationClip> clips = [];
    int version;

    /// <summary>The replacement for the source's clip of that name; null restores the original.</summary>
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
