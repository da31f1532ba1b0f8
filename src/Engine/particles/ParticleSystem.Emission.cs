using System.Numerics;

namespace EbonEngine;

/// <summary>
/// The system's clock and emission. There is no per-frame update: any query first catches up, by spawning in order all particles
/// due since the last one.
/// </summary>
partial class ParticleSystem
{
    enum State { Stopped, Playing, Paused }

    /// <summary>Particles per second. More would stall the frame without a visible difference.</summary>
    const float MaxRate = 100_000;
    /// <summary>Limits the memory of one system.</summary>
    const int MaxCount = 100_000;
    /// <summary>In seconds. Beyond this, a double cannot resolve the interval between two particles.</summary>
    const double MaxStep = 1e9;

    readonly ParticleList particles = new();
    State state;
    /// <summary>Play was called while the system was disabled.</summary>
    bool playRequested;
    /// <summary>The engine time when Play was last called: a call in every frame or fixed step does not repeat the bursts each time.</summary>
    double playTime;
    /// <summary>System time in seconds: now, at the start of emission, and up to which particles have been spawned.</summary>
    double now, begun, emitted;
    /// <summary>The engine time at the last catch-up.</summary>
    double lastClockTime;
    /// <summary>When the next particle of the continuous emission is due.</summary>
    double nextContinuous;
    long cycle;
    int nextBurst, spawnCount, activeSeed;
    /// <summary>The emitter's position at the last emission; spawn positions are interpolated from it.</summary>
    Vector3? lastPosition;

    internal override void Join()
    {
        base.Join();
        lastClockTime = Engine.Current.Clock.Now;
        SortByTime(bursts);
        playTime = lastClockTime;
        if (playAutomatically || playRequested) Begin();
    }

    internal override void Leave()
    {
        base.Leave();
        state = State.Stopped;
        playRequested = false;
        particles.Clear();
    }

    void PlayThis()
    {
        if (!Running)
        {
            playRequested = true;
            return;
        }
        CatchUp();
        bool isRepeated = lastClockTime - playTime <= Time.Delta + 0.03;   // fixed steps are usually 0.02 seconds apart
        playTime = lastClockTime;
        if (state == State.Paused) state = State.Playing;
        else if (state == State.Stopped || !IsEmissionOpen || !isRepeated && HasSpentBursts()) Begin();
    }

    /// <summary>All bursts have come, and nothing else is emitted in the rest of the duration.</summary>
    bool HasSpentBursts()
    {
        if (rate > 0 || bursts.Length == 0) return false;
        Emit();
        return nextBurst >= bursts.Length;
    }

    void StopThis()
    {
        Emit();
        state = State.Stopped;
        playRequested = false;
    }

    void PauseThis()
    {
        Emit();
        if (state == State.Playing) state = State.Paused;
    }

    void ClearThis()
    {
        CatchUp();
        particles.Clear();
        if (state != State.Stopped && IsEmissionOpen) Rewind();
    }

    void Begin()
    {
        state = State.Playing;
        Rewind();
    }

    void Rewind()
    {
        begun = emitted = nextContinuous = now + (delay > 0 ? delay : 0);
        cycle = 0;
        nextBurst = 0;
        lastPosition = null;
        if (!particles.Items.IsEmpty) return; // the random sequence goes on beside the particles of the last run
        spawnCount = 0;
        TakeSeed();
    }

    void TakeSeed() => activeSeed = seed != 0 ? seed : GameRandom.Source.Next();

    static Burst[] SortByTime(Burst[] bursts)
    {
        Array.Sort(bursts, static (a, b) => a.Time.CompareTo(b.Time));
        return bursts;
    }

    /// <summary>The duration, with a minimum because stored values are not validated.</summary>
    double CycleLength => duration > 0.01f ? duration : 0.01;

    bool IsEmissionOpen => loop || now < begun + CycleLength;

    bool HasMore()
    {
        Emit();
        return IsEmissionOpen || !particles.Items.IsEmpty;
    }

    void CatchUp()
    {
        double clock = Engine.Current.Clock.Now;
        if (state != State.Paused) Pass((clock - lastClockTime) * playbackSpeed);
        lastClockTime = clock;
    }

    void Pass(double seconds)
    {
        if (!double.IsNaN(seconds)) now += Math.Clamp(seconds, -MaxStep, MaxStep);
    }

    /// <summary>After a change of the rate, the next particle is due within one interval of this time.</summary>
    void FitNextParticle(double time)
    {
        double from = Math.Max(time, begun);
        nextContinuous = Math.Clamp(nextContinuous, from, from + 1 / Math.Max(rate, 0)); // a clip may write a negative rate
    }

    /// <summary>Spawns all particles that are due.</summary>
    void Emit()
    {
        CatchUp();
        particles.DropExpired(now);
        if (state == State.Stopped || now <= emitted) return;
        double end = loop ? now : Math.Min(now, begun + CycleLength);
        double interval = rate > 0 ? 1 / Math.Min(rate, MaxRate) : double.PositiveInfinity;
        SkipExpired(interval);
        using var shots = Engine.Current.Cameras.ShowShots(); // a system on a camera emits where it is seen, whoever asks
        var matrix = Transform.LocalToWorld;
        var (from, to) = (lastPosition ?? matrix.Translation, matrix.Translation);
        while (true)
        {
            double continuous = rate > 0 ? nextContinuous : double.PositiveInfinity;
            double burst = nextBurst < bursts.Length ? begun + cycle * CycleLength + bursts[nextBurst].Time : double.PositiveInfinity;
            double next = Math.Min(continuous, burst);
            if (!(next < end)) break; // negated so that NaN ends the loop too
            matrix.Translation = Vector3.Lerp(from, to, (float)((next - emitted) / (now - emitted)));
            if (continuous <= burst)
            {
                nextContinuous = Math.Max(nextContinuous + interval, Math.BitIncrement(nextContinuous));
                Spawn(next, matrix);
                continue;
            }
            int left = Math.Min(bursts[nextBurst].Count, MaxCount);
            while (left > 0 && Spawn(next, matrix)) left--;
            spawnCount += Math.Max(left - 1, 0); // those that did not fit count too; Spawn has counted the first
            if (++nextBurst == bursts.Length && loop)
            {
                cycle++;
                nextBurst = 0;
            }
        }
        emitted = now;
        lastPosition = to;
    }

    /// <summary>Skips the particles that were born and died since the last catch-up, advancing only the counters.</summary>
    void SkipExpired(double interval)
    {
        double since = now - lifetime.MaxAbs;
        if (rate > 0 && nextContinuous < since)
        {
            double unseen = Math.Floor((since - nextContinuous) / interval);
            nextContinuous += unseen * interval;
            spawnCount += (int)(long)unseen;   // by way of long it wraps, as if each had been counted
        }
        // One less, because the jump also skips the bursts before nextBurst in the cycle where it ends.
        long cycles = (long)((since - begun) / CycleLength) - 1;
        if (!loop || bursts.Length == 0 || cycles <= cycle) return;
        foreach (var burst in bursts) spawnCount += (int)(burst.Count * (cycles - cycle));
        cycle = cycles;
    }

    /// <summary>False if the particle was dropped, because the system is full or not emitting.</summary>
    bool Spawn(double at, in Matrix4x4 matrix)
    {
        var random = new ParticleRandom(activeSeed, spawnCount++);
        if (!emitting || !particles.HasRoom(at, Math.Min(maxCount, MaxCount))) return false;
        var (position, direction) = SampleShape(ref random);
        direction *= speed.Pick(ref random);
        if (inWorld)
        {
            position = Vector3.Transform(position, matrix);
            direction = Vector3.TransformNormal(direction, matrix);
        }
        particles.Add(new()
        {
            BirthTime = at, Position = position, Velocity = direction, Lifetime = lifetime.Pick(ref random), Size = size.Pick(ref random),
            Angle = float.DegreesToRadians(angle.Pick(ref random)), Spin = float.DegreesToRadians(spin.Pick(ref random)),
            Color = Color.Lerp(color.From, color.To, random.Next()),
        });
        return true;
    }

    /// <summary>A random position in the shape and a unit direction.</summary>
    (Vector3 Position, Vector3 Direction) SampleShape(ref ParticleRandom random)
    {
        switch (shape)
        {
            case EmitterShape.Box:
                return (new Vector3(random.Next() - 0.5f, random.Next() - 0.5f, random.Next() - 0.5f) * box, Vector3.UnitZ);
            case EmitterShape.Sphere:
                float height = random.Next() * 2 - 1;
                var outward = new Vector3(RandomOnCircle(ref random) * MathF.Sqrt(1 - height * height), height);
                return (outward * radius * MathF.Cbrt(random.Next()), outward);
            default:
                var onDisc = RandomOnCircle(ref random) * radius * MathF.Sqrt(random.Next());
                var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(coneAngle) * MathF.Sqrt(random.Next()));
                return (new(onDisc, 0), new(RandomOnCircle(ref random) * sine, cosine));
        }
    }

    static Vector2 RandomOnCircle(ref ParticleRandom random)
    {
        var (sine, cosine) = MathF.SinCos(random.Next() * MathF.Tau);
        return new(cosine, sine);
    }
}
