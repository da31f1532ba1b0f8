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
    const float HighestRate = 100_000;
    /// <summary>Limits the memory of one system.</summary>
    const int HighestCount = 100_000;
    /// <summary>In seconds. Beyond this, a double cannot resolve the interval between two particles.</summary>
    const double LongestStep = 1e9;

    readonly ParticleList particles = new();
    State state;
    /// <summary>Play was called while the system was disabled.</summary>
    bool wanted;
    /// <summary>System time in seconds: now, at the start of emission, and up to which particles have been spawned.</summary>
    double now, begun, emitted;
    /// <summary>The engine time at the last catch-up.</summary>
    double looked;
    /// <summary>When the next particle of the continuous emission is due.</summary>
    double nextSteady;
    long round;
    int nextBurst, born, chance;
    /// <summary>The emitter's position at the last emission; spawn positions are interpolated from it.</summary>
    Vector3? stood;

    internal override void Join()
    {
        base.Join();
        looked = Engine.Current.Clock.Now;
        InOrder(bursts);
        if (playsAtOnce || wanted) Begin();
    }

    internal override void Leave()
    {
        base.Leave();
        (state, wanted) = (State.Stopped, false);
        particles.Clear();
    }

    void PlayThis()
    {
        if (!Running)
        {
            wanted = true;
            return;
        }
        CatchUp();
        if (state == State.Paused) state = State.Playing;
        else if (state == State.Stopped || !IsEmissionOpen) Begin();
    }

    void StopThis()
    {
        Emit();
        (state, wanted) = (State.Stopped, false);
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
        begun = emitted = nextSteady = now + (delay > 0 ? delay : 0);
        (round, nextBurst, stood) = (0, 0, null);
        if (!particles.Items.IsEmpty) return;
        born = 0;
        TakeSeed();
    }

    void TakeSeed() => chance = seed != 0 ? seed : Random.Shared.Next();

    static Burst[] InOrder(Burst[] bursts)
    {
        Array.Sort(bursts, static (a, b) => a.Time.CompareTo(b.Time));
        return bursts;
    }

    /// <summary>The duration, with a minimum because stored values are not validated.</summary>
    double Round => duration > 0.01f ? duration : 0.01;

    bool IsEmissionOpen => loop || now < begun + Round;

    bool HasMore()
    {
        Emit();
        return IsEmissionOpen || !particles.Items.IsEmpty;
    }

    void CatchUp()
    {
        double clock = Engine.Current.Clock.Now;
        if (state != State.Paused) Pass((clock - looked) * playbackSpeed);
        looked = clock;
    }

    void Pass(double seconds)
    {
        if (!double.IsNaN(seconds)) now += Math.Clamp(seconds, -LongestStep, LongestStep);
    }

    /// <summary>Spawns all particles that are due.</summary>
    void Emit()
    {
        CatchUp();
        particles.Pass(now);
        if (state == State.Stopped || now <= emitted) return;
        double end = loop ? now : Math.Min(now, begun + Round);
        double interval = rate > 0 ? 1 / Math.Min(rate, HighestRate) : double.PositiveInfinity;
        PassUnseen(interval);
        var place = Transform.LocalToWorld;
        var (from, to) = (stood ?? place.Translation, place.Translation);
        while (true)
        {
            double steady = rate > 0 ? nextSteady : double.PositiveInfinity;
            double burst = nextBurst < bursts.Length ? begun + round * Round + bursts[nextBurst].Time : double.PositiveInfinity;
            double next = Math.Min(steady, burst);
            if (!(next < end)) break; // negated so that NaN ends the loop too
            place.Translation = Vector3.Lerp(from, to, (float)((next - emitted) / (now - emitted)));
            if (steady <= burst)
            {
                nextSteady = Math.Max(nextSteady + interval, Math.BitIncrement(nextSteady));
                Bear(next, place);
                continue;
            }
            int left = Math.Min(bursts[nextBurst].Count, HighestCount);
            while (left > 0 && Bear(next, place)) left--;
            born += Math.Max(left - 1, 0); // count the particles that did not fit
            if (++nextBurst == bursts.Length && loop) (round, nextBurst) = (round + 1, 0);
        }
        (emitted, stood) = (now, to);
    }

    /// <summary>Skips the particles that were born and died since the last catch-up, advancing only the counters.</summary>
    void PassUnseen(double interval)
    {
        double since = now - lifetime.Farthest;
        if (rate > 0 && nextSteady < since)
        {
            double unseen = Math.Floor((since - nextSteady) / interval);
            nextSteady += unseen * interval;
            born += (int)(long)unseen;
        }
        long rounds = (long)((since - begun) / Round) - 1;
        if (!loop || bursts.Length == 0 || rounds <= round) return;
        foreach (var burst in bursts) born += (int)(burst.Count * (rounds - round));
        round = rounds;
    }

    /// <summary>False if the particle was dropped, because the system is full or not emitting.</summary>
    bool Bear(double at, in Matrix4x4 place)
    {
        var dice = new Dice(chance, born++);
        if (!emitting || !particles.HasRoom(at, Math.Min(most, HighestCount))) return false;
        var (begin, direction) = Scatter(ref dice);
        direction *= speed.Take(ref dice);
        if (inWorld) (begin, direction) = (Vector3.Transform(begin, place), Vector3.TransformNormal(direction, place));
        particles.Add(new()
        {
            Born = at, Place = begin, Speed = direction, Lifetime = lifetime.Take(ref dice), Size = size.Take(ref dice),
            Angle = float.DegreesToRadians(angle.Take(ref dice)), Spin = float.DegreesToRadians(spin.Take(ref dice)),
            Color = Color.Lerp(color.From, color.To, dice.Next()),
        });
        return true;
    }

    /// <summary>A random position in the shape and a unit direction.</summary>
    (Vector3 Place, Vector3 Direction) Scatter(ref Dice dice)
    {
        switch (shape)
        {
            case EmitterShape.Box:
                return (new Vector3(dice.Next() - 0.5f, dice.Next() - 0.5f, dice.Next() - 0.5f) * box, Vector3.UnitZ);
            case EmitterShape.Sphere:
                float height = dice.Next() * 2 - 1;
                var outward = new Vector3(Around(ref dice) * MathF.Sqrt(1 - height * height), height);
                return (outward * radius * MathF.Cbrt(dice.Next()), outward);
            default:
                var place = Around(ref dice) * radius * MathF.Sqrt(dice.Next());
                var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(opening) * MathF.Sqrt(dice.Next()));
                return (new(place, 0), new(Around(ref dice) * sine, cosine));
        }
    }

    static Vector2 Around(ref Dice dice)
    {
        var (sine, cosine) = MathF.SinCos(dice.Next() * MathF.Tau);
        return new(cosine, sine);
    }
}
