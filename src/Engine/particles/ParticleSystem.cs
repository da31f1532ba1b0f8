using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Many small pictures that come out of a shape, live for a while and go. How each of them moves is known from its
/// beginning, so time may jump, and a system that no camera sees costs only the look that finds this out.
/// </summary>
public sealed partial class ParticleSystem : QuadRenderer
{
    [Stored] bool playsAtOnce = true, loop = true, emitting = true, inWorld;
    [Stored] float duration = 5, delay, playbackSpeed = 1, rate = 10;
    [Stored] Burst[] bursts = [];
    [Stored] int most = 1000, seed;

    [Stored] Spread lifetime = 1, speed = 1, size = 1, angle = 0, spin = 0;
    [Stored] ColorSpread color = Color.White;
    [Stored] float gravity;

    [Stored] EmitterShape shape;
    [Stored] float radius, opening;
    [Stored] Vector3 box = Vector3.One;

    [Stored] Curve? sizeOverLife, speedOverLife;
    [Stored] ColorKey[] colorOverLife = [];
    [Stored] int columns = 1, rows = 1;
    [Stored] float rounds = 1;

    /// <summary>Begins whenever its object is activated or the system is switched on.</summary>
    public bool PlaysAtOnce { get => playsAtOnce; set => playsAtOnce = value; }
    /// <summary>Begins again after each <see cref="Duration"/>, with its bursts.</summary>
    public bool Loop { get => loop; set => loop = value; }
    /// <summary>Seconds for which particles are emitted.</summary>
    public float Duration { get => duration; set => duration = value; }
    /// <summary>Seconds from <see cref="Play"/> to the first particle.</summary>
    public float StartDelay { get => delay; set => delay = value; }
    /// <summary>Off, no particles are added; time goes on.</summary>
    public bool Emitting { get => emitting; set { Emit(); emitting = value; } }
    /// <summary>Particles per second.</summary>
    public float EmissionRate
    {
        get => rate;
        set
        {
            Emit();
            rate = Math.Max(value, 0);
            double from = Math.Max(now, begun);
            nextSteady = Math.Clamp(nextSteady, from, from + 1 / rate);
        }
    }
    public Burst[] Bursts { get => [.. bursts]; set => bursts = InOrder([.. value]); }
    /// <summary>How many there may be at a time.</summary>
    public int MostParticles { get => most; set => most = value; }
    /// <summary>The same seed gives the same particles. 0 gives others each time.</summary>
    public int Seed
    {
        get => seed;
        set
        {
            seed = value;
            if (born == 0) TakeSeed();
        }
    }
    /// <summary>How fast time passes for the system; at 0 it stands still.</summary>
    public float PlaybackSpeed { get => playbackSpeed; set { CatchUp(); playbackSpeed = value; } }

    /// <summary>The longest that a particle lives, in seconds. Shorter lives change in proportion.</summary>
    public float StartLifetime { get => lifetime.Most; set => lifetime = lifetime.UpTo(value); }
    /// <summary>The fastest that a particle begins, in units per second. Slower ones change in proportion.</summary>
    public float StartSpeed { get => speed.Most; set => speed = speed.UpTo(value); }
    /// <summary>The largest that a particle begins, in units of the world. Smaller ones change in proportion.</summary>
    public float StartSize { get => size.Most; set => size = size.UpTo(value); }
    public Color StartColor { get => color.From; set => color = value; }
    /// <summary>Units per second, each second.</summary>
    public float Gravity { get => gravity; set => gravity = value; }
    /// <summary>On, particles stay where they are when the object moves.</summary>
    public bool InWorld { get => inWorld; set => inWorld = value; }

    // The same for those who set up a system, with a range for each.
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Lifetimes { get => lifetime; set => lifetime = value; }
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Speeds { get => speed; set => speed = value; }
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Sizes { get => size; set => size = value; }
    /// <summary>How far each is turned at first, in degrees.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Angles { get => angle; set => angle = value; }
    /// <summary>How far each turns in a second, in degrees.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Spins { get => spin; set => spin = value; }
    [EditorBrowsable(EditorBrowsableState.Never)] public ColorSpread Colors { get => color; set => color = value; }

    public EmitterShape Shape { get => shape; set => shape = value; }
    /// <summary>Of the disc or the ball.</summary>
    public float Radius { get => radius; set => radius = value; }
    /// <summary>How far aside a cone's particles may fly, in degrees.</summary>
    public float Opening { get => opening; set => opening = value; }
    public Vector3 Box { get => box; set => box = value; }

    /// <summary>Over the parts of a life, from 0 to 1: times the size with which it began.</summary>
    public Curve? SizeOverLife { get => sizeOverLife; set => (sizeOverLife, life) = (value, null); }
    public Curve? SpeedOverLife { get => speedOverLife; set => (speedOverLife, life) = (value, null); }
    public ColorKey[] ColorOverLife { get => colorOverLife; set => (colorOverLife, life) = (value, null); }

    /// <summary>The texture holds so many pictures, which are shown one after the other, row by row from the top.</summary>
    public int SheetColumns { get => columns; set => columns = value; }
    public int SheetRows { get => rows; set => rows = value; }
    /// <summary>How often a life runs through all pictures.</summary>
    public float SheetRounds { get => rounds; set => rounds = value; }

    /// <summary>Particles are on their way or still to come. False while paused.</summary>
    public bool Playing => state == State.Playing && HasMore();
    public bool Paused => state == State.Paused;

    /// <summary>How many live now.</summary>
    public int ParticleCount
    {
        get
        {
            Emit();
            int count = 0;
            foreach (ref readonly var particle in particles.Items)
                if (particle.Ends > now) count++;
            return count;
        }
    }

    /// <summary>Goes on after a pause; begins anew once the last particle has been emitted. On a system that emits it changes nothing.</summary>
    public void Play(bool withChildren = true) => Each(withChildren, static system => system.PlayThis());

    /// <summary>Emits nothing more. What is on its way goes on to its end.</summary>
    public void Stop(bool withChildren = true) => Each(withChildren, static system => system.StopThis());

    /// <summary>Nothing moves until <see cref="Play"/>.</summary>
    public void Pause(bool withChildren = true) => Each(withChildren, static system => system.PauseThis());

    /// <summary>Takes away all particles. A system that still emits begins anew.</summary>
    public void Clear(bool withChildren = true) => Each(withChildren, static system => system.ClearThis());

    /// <summary>Lets so many seconds pass at once, also while it is paused.</summary>
    public void Advance(float seconds)
    {
        CatchUp();
        Pass(seconds);
    }

    /// <summary>Whatever is active below the object, too.</summary>
    void Each(bool withChildren, Action<ParticleSystem> act)
    {
        act(this);
        if (withChildren) Below(Transform, act);
    }

    static void Below(Transform parent, Action<ParticleSystem> act)
    {
        foreach (var child in parent.Children)
        {
            if (!child.GameObject.Active) continue;
            if (child.Get<ParticleSystem>() is { } system) act(system);
            Below(child, act);
        }
    }
}
