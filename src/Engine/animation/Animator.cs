namespace EbonEngine;

/// <summary>A snapshot of an <see cref="Animator"/> state.</summary>
/// <param name="NormalizedTime">1 at the end of the clip. It goes on growing, whether the clip loops or not.</param>
public readonly record struct AnimatorStateInfo(string Name, float NormalizedTime, float Length, bool Loops);

/// <summary>Animates a character with the layered states of a controller, and cross-fades between them.</summary>
public sealed partial class Animator : ClipPlayer
{
    sealed class Layer(AnimatorLayer source)
    {
        public readonly AnimatorLayer Source = source;
        public readonly ClipMixer Mixer = new();
        public float Weight = source.Weight;
    }

    [Stored] AnimatorController? controller;
    /// <summary>A multiplier for all layers; 0 stands still.</summary>
    [Stored] public float Speed = 1;

    Layer[] layers = [];
    /// <summary>The controller that the layers were built from.</summary>
    AnimatorController? played;
    int version;

    /// <summary>Changing it resets all layers to their default states.</summary>
    public AnimatorController? Controller { get => controller.OrNull(); set => controller = value; }

    public int LayerCount => Layers.Length;
    /// <param name="layer">From 0.</param>
    public float GetLayerWeight(int layer) => Layers[layer].Weight;
    /// <param name="layer">From 0.</param>
    /// <param name="weight">How far it covers the layers before it, from 0 to 1.</param>
    public void SetLayerWeight(int layer, float weight) => Layers[layer].Weight = Math.Clamp(weight, 0, 1);

    /// <summary>Layer -1, as by default, searches all layers.</summary>
    public bool HasState(string state, int layer = -1) => Find(state, layer) is not null;

    /// <summary>Switches to a state without a fade. Each call begins anew, so that a figure stands still if it is called in every frame.</summary>
    /// <param name="layer">From 0; -1, as by default, selects the first layer that has the state.</param>
    /// <param name="normalizedTime">Where to start, from 0 to 1.</param>
    public void Play(string state, int layer = -1, float normalizedTime = 0) => CrossFade(state, 0, layer, normalizedTime, inSeconds: false);

    /// <summary>Fades to a state while the previous one keeps playing. As <see cref="Play"/>, it is not for every frame.</summary>
    /// <param name="layer">From 0; -1, as by default, selects the first layer that has the state.</param>
    /// <param name="offset">Where to start in the new state, in seconds.</param>
    public void CrossFade(string state, float seconds, int layer = -1, float offset = 0) => CrossFade(state, seconds, layer, offset, inSeconds: true);

    void CrossFade(string name, float seconds, int layer, float offset, bool inSeconds)
    {
        if (Find(name, layer) is not { } place)
        {
            int layers = Layers.Length;
            Log.Warning(layer < layers ? $"{Name} has no state {name} to play." : $"{Name} cannot play {name} on layer {layer}: it has {layers}, counted from 0.");
            return;
        }
        var (found, source) = place;
        var state = new ClipState(name, played!.ClipOf(source), source.Speed);
        if (inSeconds) state.Time = offset;
        else state.NormalizedTime = offset;
        found.Mixer.Play(state, seconds);
    }

    /// <summary>Rewinds the current state of every layer.</summary>
    public void Restart()
    {
        foreach (var layer in Layers)
            if (layer.Mixer.Last is { } state) state.NormalizedTime = 0;
    }

    /// <summary>Resets all layers to their default states and the controller's weights.</summary>
    public void ResetStates() => Begin();

    /// <summary>During a transition, the state that is fading out.</summary>
    public AnimatorStateInfo CurrentState(int layer = 0) => InfoOf(Layers.ElementAtOrDefault(layer)?.Mixer.Current);
    /// <summary>The target of the transition; an empty state when there is no transition.</summary>
    public AnimatorStateInfo NextState(int layer = 0) => InTransition(layer) ? InfoOf(Layers[layer].Mixer.Last) : InfoOf(null);
    /// <summary>A cross-fade is under way.</summary>
    public bool InTransition(int layer = 0) => Layers.ElementAtOrDefault(layer)?.Mixer.IsChanging == true;

    static AnimatorStateInfo InfoOf(ClipState? state) =>
        state is null ? new("", 0, 0, false) : new(state.Name, state.NormalizedTime, state.Length, state.Clip?.Loops == true);

    private protected override bool Advance(float seconds)
    {
        foreach (var layer in Layers) layer.Mixer.Advance(seconds * Speed);
        return layers.Length > 0;
    }

    private protected override void Pose()
    {
        Rig.Begin();
        foreach (var layer in Layers)
            if (layer.Weight > 0) layer.Mixer.Pose(Rig, layer.Weight);
        Rig.Write();
    }

    (Layer, AnimatorState)? Find(string name, int at)
    {
        var all = Layers;
        for (int i = Math.Max(at, 0); i < (at < 0 ? all.Length : Math.Min(at + 1, all.Length)); i++)
            foreach (var state in all[i].Source.States)
                if (state.Name == name) return (all[i], state);
        return null;
    }

    /// <summary>Brought up to date first if the controller or its clips have changed.</summary>
    Layer[] Layers
    {
        get
        {
            if (!ReferenceEquals(played, Controller)) Begin();
            else if (played is not null && version != played.Version) ChangeClips();
            return layers;
        }
    }

    void Begin()
    {
        played = Controller;
        version = played?.Version ?? 0;
        layers = played is null ? [] : Array.ConvertAll(played.Layers, static layer => new Layer(layer));
        foreach (var layer in layers)
            if (layer.Source.States is [var first, ..]) layer.Mixer.Play(new(first.Name, played!.ClipOf(first), first.Speed), 0);
    }

    /// <summary>A state keeps its normalized time when its clip is replaced.</summary>
    void ChangeClips()
    {
        version = played!.Version;
        foreach (var layer in layers)
            foreach (var state in layer.Mixer.Playing)
                state.Clip = Array.Find(layer.Source.States, source => source.Name == state.Name) is { } source ? played.ClipOf(source) : null;
    }
}
