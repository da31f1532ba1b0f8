using System.Numerics;

namespace EbonEngine;

/// <summary>Bounds and quad generation.</summary>
partial class ParticleSystem
{
    /// <summary>The maximum number of columns or rows in a sprite sheet.</summary>
    const int MaxSheetSide = 1024;

    LifetimeTable? life;
    readonly EmitterPath path = new();
    /// <summary>The system time when a camera last tested whether it sees the system.</summary>
    double soughtUntil;

    LifetimeTable Life => life ??= new(sizeOverLife, speedOverLife, colorOverLife);

    public override void FieldsChanged()
    {
        base.FieldsChanged();
        life = null;
        FitNextParticle(emitted);
    }

    /// <summary>Conservative: covers every position that any particle could reach, emitted or not.</summary>
    public override Bounds Bounds
    {
        get
        {
            var matrix = Transform.LocalToWorld;
            float travel = speed.MaxAbs * lifetime.MaxAbs * Life.MaxTravel;
            var reach = (shape switch
            {
                EmitterShape.Box => new Bounds(Vector3.Zero, box + new Vector3(0, 0, travel * 2)),
                _ => new Bounds(Vector3.Zero, new(2 * (radius + travel))),
            }).Transform(matrix);
            if (inWorld)
            {
                CatchUp();
                // What was emitted while no camera was on would lie between two places of the emitter, and not on its way.
                if (now - Time.Delta * playbackSpeed - soughtUntil > lifetime.MaxAbs) lastPosition = null;
                soughtUntil = now;
                // The emitter may have rotated since it emitted, so allow for any direction.
                var around = path.Follow(matrix.Translation, now, lifetime.MaxAbs);
                reach = new(around.Center, around.Size + new Vector3(reach.Size.Length()));
            }
            float fall = gravity * lifetime.MaxAbs * lifetime.MaxAbs / 2;
            float diagonal = size.MaxAbs * Life.MaxSize * MathF.Sqrt(2);
            return new(reach.Center - new Vector3(0, fall / 2, 0), reach.Size + new Vector3(diagonal, diagonal + Math.Abs(fall), diagonal));
        }
    }

    /// <summary>Hot: bench/ParticleBench watches it with 10,000 particles in 50 systems.</summary>
    internal override void Write(QuadBatch quads, Camera camera)
    {
        Emit();
        var items = particles.Items;
        if (items.IsEmpty) return;

        var reserved = quads.Reserve(items.Length);
        var positions = reserved.Positions;
        var uvs = reserved.Uvs;
        var colors = reserved.Colors;
        var view = camera.View;
        Vector3 right = new(view.M11, view.M21, view.M31), up = new(view.M12, view.M22, view.M32), fall = new(0, -gravity / 2, 0);
        var toWorld = inWorld ? Matrix4x4.Identity : Transform.LocalToWorld;
        bool isRotated = angle != default || spin != default;
        bool isSheet = columns > 1 || rows > 1;
        var samples = Life.Samples;
        int count = 0;
        foreach (ref readonly var particle in items)
        {
            float age = (float)(now - particle.BirthTime), part = age / particle.Lifetime;
            if (part is not (>= 0 and < 1)) continue;
            float step = part * LifetimeTable.Steps;
            ref readonly var sample = ref samples[(int)step];
            ref readonly var next = ref samples[(int)step + 1];
            step -= (int)step;

            float travel = particle.Lifetime * (sample.Travel + (next.Travel - sample.Travel) * step);
            var position = Vector3.Transform(particle.Position + particle.Velocity * travel, toWorld) + fall * (age * age);
            float half = particle.Size * (sample.Size + (next.Size - sample.Size) * step) / 2;
            Vector3 x = right * half, y = up * half;
            if (isRotated)
            {
                var (sine, cosine) = MathF.SinCos(particle.Angle + particle.Spin * age);
                (x, y) = (x * cosine + y * sine, y * cosine - x * sine);
            }
            Vector3 rising = x + y, falling = x - y;
            positions[count] = new(position - rising, position - falling, position + rising, position + falling);
            var color = particle.Color * sample.Color;   // not interpolated: the steps are too fine to be seen
            colors[count] = new(color, color, color, color);
            uvs[count++] = isSheet ? SheetFrameAt(part) : wholeTexture;
        }
        quads.Commit(count);
    }

    static readonly Corners<Vector2> wholeTexture = new(Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX);

    Corners<Vector2> SheetFrameAt(float part)
    {
        int across = Math.Clamp(columns, 1, MaxSheetSide), down = Math.Clamp(rows, 1, MaxSheetSide), count = across * down;
        int frame = (int)(part * Math.Abs(cycles) * count) % count;
        var size = new Vector2(1f / across, 1f / down);
        var corner = new Vector2(frame % across, down - 1 - frame / across) * size;
        return new(corner, corner + new Vector2(0, size.Y), corner + size, corner + new Vector2(size.X, 0));
    }
}
