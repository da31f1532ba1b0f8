namespace EbonEngine;

/// <summary>Plays clips on the object that carries them, without a controller: for effects, doors and windows.</summary>
public sealed partial class Animation : ClipPlayer
{
    const float UsualFade = 0.3f;

    [Stored] AnimationClip? clip;
    [Stored] List<AnimationClip?> clips = [];
    [Stored] PlayMode wrapMode;
    /// <summary>The clip begins whenever the component starts to run.</summary>
    [Stored] public bool PlayAutomatically = true;

    readonly List<ClipState> states = [];
    readonly ClipMixer mixer = new();
    bool knowsStates;

    /// <summary>What <see cref="Play()"/> plays.</summary>
    public AnimationClip? Clip
    {
        get => clip.OrNull();
        set => (clip, knowsStates) = (value, false);
    }

    /// <summary>What all clips do at their ends, unless their states say something else.</summary>
    public PlayMode WrapMode
    {
        get => wrapMode;
        set
        {
            wrapMode = value;
            foreach (var state in States) state.WrapMode = value;
        }
    }

    /// <summary>One for each clip; the clips' own names are theirs.</summary>
    public IReadOnlyList<ClipState> States
    {
        get
        {
            if (knowsStates) return states;
            knowsStates = true;
            if (Clip is { } first) Include(first);
            foreach (var one in clips)
                if (one != null) Include(one);
            return states;
        }
    }

    void Include(AnimationClip added)
    {
        if (!states.Exists(state => state.Name == added.Name)) states.Add(new(added.Name, added) { WrapMode = wrapMode });
    }

    public ClipState? GetState(string name)
    {
        foreach (var state in States)
            if (state.Name == name) return state;
        return null;
    }

    public void AddClip(AnimationClip added)
    {
        clips.Add(added);
        knowsStates = false;
    }

    public bool IsPlaying => mixer.Last is { IsOver: false };
    public bool IsPlayingClip(string name) => IsPlaying && mixer.Last!.Name == name;

    /// <summary>False when there is no such clip.</summary>
    public bool Play() => Clip is { } own && Play(own.Name);
    public bool Play(string name) => CrossFade(name, 0);

    /// <summary>A clip that is at its end begins again; one that plays goes on.</summary>
    public bool CrossFade(string name, float seconds = UsualFade)
    {
        if (GetState(name) is not { } state) return false;
        if (state.IsOver) state.Rewind();
        if (mixer.Last != state) mixer.Play(state, seconds);
        return true;
    }

    /// <summary>Everything stays where it is, and the clips begin anew when they are played again.</summary>
    public void Stop()
    {
        mixer.Stop();
        foreach (var state in States) state.NormalizedTime = 0;
    }

    /// <summary>Takes the pose of this moment, for those who have set a state's time.</summary>
    public void Sample() => Pose();

    protected override void OnEnabled()
    {
        if (PlayAutomatically) Play();
    }

    private protected override bool Advance(float seconds)
    {
        if (IsPlaying)
        {
            mixer.Advance(seconds);
            return true;
        }
        CatchUp();   // the end is still to be seen
        mixer.Stop();
        return false;
    }

    private protected override void Pose()
    {
        if (mixer.Last is null) return;
        Rig.Begin();
        mixer.Pose(Rig, 1);
        Rig.Write();
    }
}
