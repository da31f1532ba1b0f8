namespace EbonEngine;

/// <summary>Plays clips by name, without a controller: for effects, doors and windows.</summary>
public sealed partial class Animation : ClipPlayer
{
    const float DefaultFade = 0.3f;

    [Stored] AnimationClip? clip;
    [Stored] List<AnimationClip?> clips = [];
    [Stored] PlayMode wrapMode;
    /// <summary>
    /// Plays the default clip whenever the component is enabled. After its object was hidden, the clip begins anew, unless it loops, stands
    /// still, runs backwards or was sampled.
    /// </summary>
    [Stored] public bool PlayAutomatically = true;

    readonly List<ClipState> states = [];
    readonly ClipMixer mixer = new();
    bool knowsStates;
    /// <summary>Buttons and toggles do this with what they play. It then stays as the player has left it.</summary>
    bool isSampled;

    /// <summary>The default clip, which <see cref="Play"/> plays without a name.</summary>
    public AnimationClip? Clip
    {
        get => clip.OrNull();
        set
        {
            clip = value;
            knowsStates = false;
        }
    }

    /// <summary>The wrap mode of all clips. Setting it overwrites that of every state.</summary>
    public PlayMode WrapMode
    {
        get => wrapMode;
        set
        {
            wrapMode = value;
            foreach (var state in States) state.WrapMode = value;
        }
    }

    /// <summary>One state per clip, named after it.</summary>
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

    /// <summary>Null when there is no such clip.</summary>
    public ClipState? GetState(string name)
    {
        foreach (var state in States)
            if (state.Name == name) return state;
        return null;
    }

    /// <summary>It plays by its own name, which must be a new one here: otherwise the earlier clip is played.</summary>
    public void AddClip(AnimationClip added)
    {
        clips.Add(added);
        knowsStates = false;
    }

    public bool IsPlaying
    {
        get
        {
            mixer.Last?.FinishRound();
            return mixer.Last is { IsOver: false } || mixer.IsChanging;
        }
    }
    /// <summary>True for the clip that was started last, until it and its fade end.</summary>
    public bool IsPlayingClip(string name) => IsPlaying && mixer.Last!.Name == name;

    /// <summary>Plays <see cref="Clip"/>. False without one.</summary>
    public bool Play() => Clip is { } own && Play(own.Name);
    /// <summary>
    /// Switches to the clip without a fade. One that still holds its end stays there: call <see cref="Stop()"/> before. False when there is no
    /// such clip.
    /// </summary>
    public bool Play(string name) => CrossFade(name, 0);

    /// <summary>
    /// A finished clip restarts, and so does one that has held its end until another replaced it: set its state's NormalizedTime to 1 before
    /// to show the end at once. Any other goes on from where it is, also one that was replaced before its end. False when there is no such clip.
    /// </summary>
    /// <param name="seconds">The length of the fade; 0.3 by default.</param>
    public bool CrossFade(string name, float seconds = DefaultFade)
    {
        if (GetState(name) is not { } state) return false;
        bool isReplaced = !mixer.Playing.Contains(state);
        if (state.IsOver || isReplaced && state.HasHeld) state.Rewind();
        if (mixer.Last != state) mixer.Play(state, seconds);
        return true;
    }

    /// <summary>Keeps the current pose and rewinds all clips.</summary>
    public void Stop()
    {
        mixer.Stop();
        foreach (var state in States) state.NormalizedTime = 0;
    }

    /// <summary>Applies the pose of the clip that is playing now, for example after its state's time was set.</summary>
    public void Sample()
    {
        isSampled = true;
        Pose();
    }

    protected override void OnEnabled()
    {
        if (PlayAutomatically) Play();
    }

    protected override void OnDisabled()
    {
        bool isHidden = PlayAutomatically && !isSampled && !GameObject.ActiveInHierarchy;
        // Rewound here and not when it is shown: until then, a script may set another time.
        if (isHidden && Clip is { } own && GetState(own.Name) is { Loops: false, Speed: > 0 } state) state.Rewind();
    }

    private protected override bool Advance(float seconds)
    {
        if (IsPlaying)
        {
            mixer.Advance(seconds);
            return true;
        }
        CatchUp(); // a culled player still has to apply the last frame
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
