namespace EbonEngine;

/// <summary>A clip that plays: how far it is, and how fast it goes.</summary>
public sealed class ClipState
{
    internal ClipState(string name, AnimationClip? clip, float speed = 1) => (Name, Clip, Speed) = (name, clip, speed);

    public string Name { get; }
    public AnimationClip? Clip
    {
        get => field.OrNull();
        internal set
        {
            field = value;
            bound = null;
        }
    }
    /// <summary>Below 0 it goes backwards.</summary>
    public float Speed { get; set; }
    public PlayMode WrapMode { get; set; }

    /// <summary>Seconds; without a clip a state takes one.</summary>
    public float Length => Clip?.Length ?? 1;
    public float Time { get => (float)(Rounds * Length); set => Rounds = value / Length; }
    /// <summary>1 is the end, and 2 the end of the second round.</summary>
    public float NormalizedTime { get => (float)Rounds; set => Rounds = value; }

    PlayMode Mode => WrapMode != PlayMode.Default ? WrapMode : Clip?.Mode ?? PlayMode.Hold;

    /// <summary>Has come to the end that it goes towards, and has no other round to go.</summary>
    internal bool IsOver => Mode is PlayMode.Once or PlayMode.Default && (Speed < 0 ? Rounds <= 0 : Rounds >= 1);

    /// <summary>How much of the pose is this clip's; the rest belongs to those that played before.</summary>
    internal float Share { get; private set; } = 1;

    /// <summary>Since the clip's beginning. What is no number changes nothing.</summary>
    double Rounds
    {
        get;
        set
        {
            if (double.IsFinite(value)) field = value;
        }
    }

    float fadeLength;
    BoundClip? bound;

    internal void FadeIn(float seconds) => (fadeLength, Share) = (seconds, seconds > 0 ? 0 : 1);

    internal void Advance(float seconds)
    {
        Rounds += seconds * Speed / Length;
        if (Share < 1) Share = Math.Min(1, Share + Math.Abs(seconds) / fadeLength);
    }

    internal void Lay(Rig rig, float weight)
    {
        if (Clip is not { } clip) return;
        if (bound?.Rig != rig) bound = rig.Bind(clip);
        rig.Lay(bound, clip.TimeAfter(Rounds, Mode), weight, weight * Share);
    }

    /// <summary>To where it starts from, seen in its direction.</summary>
    internal void Rewind() => Rounds = Speed < 0 ? 1 : 0;

    /// <summary>Another one that goes on from here.</summary>
    internal ClipState Copy() => (ClipState)MemberwiseClone();
}
