namespace EbonEngine;

/// <summary>The playback state of one clip: its time, speed and wrap mode.</summary>
public sealed class ClipState
{
    internal ClipState(string name, AnimationClip? clip, float speed = 1)
    {
        Name = name;
        Clip = clip;
        Speed = speed;
    }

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
    /// <summary>A multiplier; negative values play backwards.</summary>
    public float Speed { get; set; }
    public PlayMode WrapMode { get; set; }

    /// <summary>Seconds; 1 for a state without a clip.</summary>
    public float Length => Clip?.Length ?? 1;
    public float Time { get => (float)(Cycles * Length); set => Cycles = value / Length; }
    /// <summary>1 is the end of the clip, 2 the end of its second loop.</summary>
    public float NormalizedTime { get => (float)Cycles; set => Cycles = value; }

    PlayMode Mode => WrapMode != PlayMode.Default ? WrapMode : Clip?.Mode ?? PlayMode.Hold;

    internal bool Loops => Mode is PlayMode.Loop or PlayMode.PingPong;

    /// <summary>A non-looping clip has reached its end, or its start when it plays backwards.</summary>
    internal bool IsOver => Mode is PlayMode.Once or PlayMode.Default && (Speed < 0 ? Cycles <= 0 : Cycles >= 1);

    /// <summary>It has held its end for a while. A time that a script sets is at most 1.</summary>
    internal bool HasHeld => Mode is PlayMode.Hold && Speed > 0 && Cycles > 1;

    /// <summary>The fade-in progress from 0 to 1: this clip's weight over the earlier ones.</summary>
    internal float FadeWeight { get; private set; } = 1;

    /// <summary>The normalized time in double precision. NaN and infinity are ignored.</summary>
    double Cycles
    {
        get;
        set
        {
            if (double.IsFinite(value)) field = value;
        }
    }

    float fadeLength;
    /// <summary>When it last advanced.</summary>
    PlayMode lastMode;
    BoundClip? bound;

    internal void FadeIn(float seconds)
    {
        fadeLength = seconds;
        FadeWeight = seconds > 0 ? 0 : 1;
    }

    internal void Advance(float seconds)
    {
        lastMode = Mode;
        double step = seconds * Speed / Length;
        // However long it has been held at one end, a clip that is turned round moves at once.
        if (step < 0 && !Loops) Cycles = Cycles > 0 ? Math.Min(Cycles, 1) + step : Cycles;
        else Cycles += step;
        if (FadeWeight < 1) FadeWeight = Math.Min(1, FadeWeight + Math.Abs(seconds) / fadeLength);
    }

    internal void Blend(Rig rig, float weight)
    {
        if (Clip is not { } clip) return;
        if (bound?.Rig != rig) bound = rig.Bind(clip);
        rig.Blend(bound, clip.TimeAfter(Cycles, Mode), weight, valueWeight: weight * FadeWeight);
    }

    /// <summary>A playing loop that a script has told to end finishes its round first.</summary>
    internal void FinishRound()
    {
        bool wasLoop = lastMode is PlayMode.Loop or PlayMode.PingPong;
        if (wasLoop && !Loops && Cycles is < 0 or > 1) Time = Clip?.TimeAfter(Cycles, lastMode) ?? 0;
    }

    /// <summary>To the start, or to the end when playing backwards.</summary>
    internal void Rewind() => Cycles = Speed < 0 ? 1 : 0;

    internal ClipState Copy() => (ClipState)MemberwiseClone();
}
