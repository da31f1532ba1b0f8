using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>Emits camera-facing particles: from a sphere outwards, from other shapes along the object's +z.</summary>
/// <remarks>
/// The particles' motion is a closed-form function of age, so time can jump, and a system outside every camera's view costs only a bounds test.
/// </remarks>
public sealed partial class ParticleSystem : QuadRenderer
{
    [Stored] bool playAutomatically = true, loop = true, emitting = true, inWorld;
    [Stored] float duration = 5, delay, playbackSpeed = 1, rate = 10;
    [Stored] Burst[] bursts = [];
    [Stored] int maxCount = 1000, seed;

    [Stored] Spread lifetime = 1, speed = 1, size = 1, angle = 0, spin = 0;
    [Stored] ColorSpread color = Color.White;
    [Stored] float gravity;

    [Stored] EmitterShape shape;
    [Stored] float radius, coneAngle;
    [Stored] Vector3 box = Vector3.One;

    [Stored] Curve? sizeOverLife, speedOverLife;
    [Stored] ColorKey[] colorOverLife = [];
    [Stored] int columns = 1, rows = 1;
    [Stored] float cycles = 1;

    /// <summary>Starts playing whenever the component is enabled or its object activated.</summary>
    public bool PlayAutomatically { get => playAutomatically; set => playAutomatically = value; }
    /// <summary>
    /// Repeats the emission, including the bursts, after each <see cref="Duration"/>. If it is set after the last burst, call <see cref="Play"/> too.
    /// </summary>
    public bool Loop { get => loop; set => loop = value; }
    /// <summary>Seconds for which particles are emitted.</summary>
    public float Duration { get => duration; set => duration = value; }
    /// <summary>Seconds from <see cref="Play"/> to the first particle.</summary>
    public float StartDelay { get => delay; set => delay = value; }
    /// <summary>If false, no particles are spawned, but time keeps running.</summary>
    public bool Emitting { get => emitting; set { Emit(); emitting = value; } }
    /// <summary>Particles per second.</summary>
    public float EmissionRate
    {
        get => rate;
        set
        {
            Emit();
            rate = Math.Max(value, 0);
            FitNextParticle(now);
        }
    }
    public Burst[] Bursts { get => [.. bursts]; set => bursts = SortByTime([.. value]); }
    /// <summary>The maximum number of living particles.</summary>
    public int MaxParticles { get => maxCount; set => maxCount = value; }
    /// <summary>
    /// The same seed gives the same particles. 0 picks a random seed for each run. Set it before the first particle: a later change
    /// takes effect after <see cref="Clear"/> and <see cref="Play"/>.
    /// </summary>
    public int Seed
    {
        get => seed;
        set
        {
            seed = value;
            if (spawnCount == 0) TakeSeed();
        }
    }
    /// <summary>A multiplier of the system's time; 0 freezes it.</summary>
    public float PlaybackSpeed { get => playbackSpeed; set { CatchUp(); playbackSpeed = value; } }

    /// <summary>The maximum lifetime in seconds. Setting it scales the whole range.</summary>
    public float StartLifetime { get => lifetime.Max; set => lifetime = lifetime.WithMax(value); }
    /// <summary>The maximum start speed per second, in units that grow with the object's scale. Setting it scales the whole range.</summary>
    public float StartSpeed { get => speed.Max; set => speed = speed.WithMax(value); }
    /// <summary>The maximum start size in world units. Setting it scales the whole range.</summary>
    public float StartSize { get => size.Max; set => size = size.WithMax(value); }
    public Color StartColor { get => color.From; set => color = value; }
    /// <summary>Downward acceleration in units per second squared.</summary>
    public float Gravity { get => gravity; set => gravity = value; }
    /// <summary>Simulates in world space, so that particles do not move with the emitter.</summary>
    public bool InWorld { get => inWorld; set => inWorld = value; }

    // The start values as ranges, for code that builds systems.
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Lifetimes { get => lifetime; set => lifetime = value; }
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Speeds { get => speed; set => speed = value; }
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Sizes { get => size; set => size = value; }
    /// <summary>The start rotation in degrees.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Angles { get => angle; set => angle = value; }
    /// <summary>The angular velocity in degrees per second.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)] public Spread Spins { get => spin; set => spin = value; }
    [EditorBrowsable(EditorBrowsableState.Never)] public ColorSpread Colors { get => color; set => color = value; }

    public EmitterShape Shape { get => shape; set => shape = value; }
    /// <summary>The radius of the cone's base or of the sphere.</summary>
    public float Radius { get => radius; set => radius = value; }
    /// <summary>The cone's half-angle in degrees.</summary>
    public float ConeAngle { get => coneAngle; set => coneAngle = value; }
    /// <summary>The size of the box, for that <see cref="Shape"/>.</summary>
    public Vector3 Box { get => box; set => box = value; }

    /// <summary>A multiplier of the start size, over the normalized lifetime from 0 to 1.</summary>
    public Curve? SizeOverLife
    {
        get => sizeOverLife;
        set
        {
            sizeOverLife = value;
            life = null;
        }
    }

    /// <summary>A multiplier of the start speed, over the normalized lifetime from 0 to 1.</summary>
    public Curve? SpeedOverLife
    {
        get => speedOverLife;
        set
        {
            speedOverLife = value;
            life = null;
        }
    }

    public ColorKey[] ColorOverLife
    {
        get => colorOverLife;
        set
        {
            colorOverLife = value;
            life = null;
        }
    }

    /// <summary>The texture is a sprite sheet with this many columns and rows, played row by row from the top.</summary>
    public int SheetColumns { get => columns; set => columns = value; }
    public int SheetRows { get => rows; set => rows = value; }
    /// <summary>How many times the sheet is played during one lifetime.</summary>
    public float SheetCycles { get => cycles; set => cycles = value; }

    /// <summary>Particles are alive or still to be emitted. False while paused and after <see cref="Stop"/>, even if particles are alive.</summary>
    public bool Playing => state == State.Playing && HasMore();
    public bool Paused => state == State.Paused;

    /// <summary>The number of living particles.</summary>
    public int ParticleCount
    {
        get
        {
            Emit();
            int count = 0;
            foreach (ref readonly var particle in particles.Items)
                if (particle.EndTime > now) count++;
            return count;
        }
    }

    /// <summary>
    /// Resumes after a pause, or restarts if the emission has finished: with an <see cref="EmissionRate"/> of 0, as soon as all bursts have come.
    /// Does nothing while the system is emitting.
    /// </summary>
    /// <param name="withChildren">True by default.</param>
    public void Play(bool withChildren = true) => Each(withChildren, static system => system.PlayThis());

    /// <summary>Stops the emission; existing particles live out their lifetime.</summary>
    /// <param name="withChildren">True by default.</param>
    public void Stop(bool withChildren = true) => Each(withChildren, static system => system.StopThis());

    /// <summary>Freezes the system until <see cref="Play"/>.</summary>
    /// <param name="withChildren">True by default.</param>
    public void Pause(bool withChildren = true) => Each(withChildren, static system => system.PauseThis());

    /// <summary>Removes all particles. A system that is still emitting restarts.</summary>
    /// <param name="withChildren">True by default.</param>
    public void Clear(bool withChildren = true) => Each(withChildren, static system => system.ClearThis());

    /// <summary>Jumps forward in time, even while paused.</summary>
    public void Advance(float seconds)
    {
        CatchUp();
        Pass(seconds);
    }

    /// <summary>Applies an action to this system and optionally to those of its active descendants.</summary>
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
