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
    public float Time { get => (float)(rounds * Length); set => rounds = value / Length; }
    /// <summary>1 is the end, and 2 the end of the second round.</summary>
    public float NormalizedTime { get => (float)rounds; set => rounds = value; }

    PlayMode Mode => WrapMode != PlayMode.Default ? WrapMode : Clip?.Mode ?? PlayMode.Hold;

    /// <summary>Has come to the end that it goes towards, and has no other round to go.</summary>
    internal bool IsOver => Mode is PlayMode.Once or PlayMode.Default && (Speed < 0 ? rounds <= 0 : rounds >= 1);

    /// <summary>How much of the pose is this clip's; the rest belongs to those that played before.</summary>
    internal float Share { get; private set; } = 1;

    double rounds;
    float fadeLength;
    BoundClip? bound;

    internal void FadeIn(float seconds) => (fadeLength, Share) = (seconds, seconds > 0 ? 0 : 1);

    internal void Advance(float seconds)
    {
        rounds += seconds * Speed / Length;
        if (Share < 1) Share = Math.Min(1, Share + Math.Abs(seconds) / fadeLength);
    }

    internal void Lay(Rig rig, float weight)
    {
        if (Clip is not { } clip) return;
        bound ??= rig.Bind(clip);
        rig.Lay(bound, clip.TimeAfter(rounds, Mode), weight, weight * Share);
    }

    /// <summary>To where it starts from, seen in its direction.</summary>
    internal void Rewind() => rounds = Speed < 0 ? 1 : 0;

    /// <summary>Another one that goes on from here.</summary>
    internal ClipState Copy() => (ClipState)MemberwiseClone();

    /// <summary>The objects that the clip moves are looked for again.</summary>
    internal void Unbind() => bound = null;
}
