namespace EbonEngine;

/// <summary>Where an <see cref="Animator"/> is in one of its states. The time is 1 at the end and goes on in a loop.</summary>
public readonly record struct AnimatorStateInfo(string Name, float NormalizedTime, float Length, bool Loops);

/// <summary>Moves a figure by the states of its controller, in layers, with soft changes between them.</summary>
public sealed partial class Animator : ClipPlayer
{
    sealed class Layer(AnimatorLayer source)
    {
        public readonly AnimatorLayer Source = source;
        public readonly ClipMixer Mixer = new();
        public float Weight = source.Weight;
    }

    [Stored] AnimatorController? controller;
    [Stored] public float Speed = 1;

    Layer[] layers = [];
    /// <summary>What the layers were made from.</summary>
    AnimatorController? played;
    int version;

    /// <summary>With another one the figure begins anew, in its first states.</summary>
    public AnimatorController? Controller { get => controller.OrNull(); set => controller = value; }

    public int LayerCount => Layers.Length;
    public float GetLayerWeight(int layer) => Layers[layer].Weight;
    public void SetLayerWeight(int layer, float weight) => Layers[layer].Weight = Math.Clamp(weight, 0, 1);

    /// <summary>Whether a state can be played there; -1 asks all layers.</summary>
    public bool HasState(string state, int layer = -1) => Find(state, layer) is not null;

    /// <summary>Goes over to a state at once. Layer -1 is the first one that has it.</summary>
    /// <param name="normalizedTime">From 0, its beginning, to 1, its end.</param>
    public void Play(string state, int layer = -1, float normalizedTime = 0) => CrossFade(state, 0, layer, normalizedTime, inSeconds: false);

    /// <summary>Goes over to a state within some seconds, while the one before it goes on.</summary>
    /// <param name="offset">The seconds at which the state begins.</param>
    public void CrossFade(string state, float seconds, int layer = -1, float offset = 0) => CrossFade(state, seconds, layer, offset, inSeconds: true);

    void CrossFade(string name, float seconds, int layer, float offset, bool inSeconds)
    {
        if (Find(name, layer) is not { } place)
        {
            Log.Warning($"{Name} has no state {name} to play.");
            return;
        }
        var (found, source) = place;
        var state = new ClipState(name, played!.ClipOf(source), source.Speed);
        if (inSeconds) state.Time = offset;
        else state.NormalizedTime = offset;
        found.Mixer.Play(state, seconds);
    }

    /// <summary>All layers begin their present state again.</summary>
    public void Restart()
    {
        foreach (var layer in Layers)
            if (layer.Mixer.Last is { } state) state.NormalizedTime = 0;
    }

    /// <summary>As new: all layers are in their first states again, with the controller's weights.</summary>
    public void ResetStates() => Begin();

    /// <summary>During a change it is still the state before.</summary>
    public AnimatorStateInfo CurrentState(int layer = 0) => InfoOf(Layers.ElementAtOrDefault(layer)?.Mixer.Current);
    /// <summary>The one that a change leads to; without a change nothing but zeros.</summary>
    public AnimatorStateInfo NextState(int layer = 0) => InTransition(layer) ? InfoOf(Layers[layer].Mixer.Last) : InfoOf(null);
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

    /// <summary>In line with the controller, whichever it is by now.</summary>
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

    /// <summary>States keep their share of time when they get another clip.</summary>
    void ChangeClips()
    {
        version = played!.Version;
        foreach (var layer in layers)
            foreach (var state in layer.Mixer.Playing)
                state.Clip = Array.Find(layer.Source.States, source => source.Name == state.Name) is { } source ? played.ClipOf(source) : null;
    }
}
