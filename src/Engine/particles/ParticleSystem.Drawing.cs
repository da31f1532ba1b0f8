using System.Numerics;

namespace EbonEngine;

/// <summary>Bounds and quad generation.</summary>
partial class ParticleSystem
{
    /// <summary>The maximum number of columns or rows in a sprite sheet.</summary>
    const int MostPictures = 1024;

    LifeTable? life;
    readonly EmitterPath path = new();

    LifeTable Life => life ??= new(sizeOverLife, speedOverLife, colorOverLife);

    public override void FieldsChanged()
    {
        base.FieldsChanged();
        life = null;
    }

    /// <summary>Conservative: covers every position that any particle could reach, emitted or not.</summary>
    public override Bounds Bounds
    {
        get
        {
            var place = Transform.LocalToWorld;
            float way = speed.Farthest * lifetime.Farthest * Life.FarthestWay;
            var reach = (shape switch
            {
                EmitterShape.Box => new Bounds(Vector3.Zero, box + new Vector3(0, 0, way * 2)),
                _ => new Bounds(Vector3.Zero, new(2 * (radius + way))),
            }).Transform(place);
            if (inWorld)
            {
                CatchUp();
                // The emitter may have rotated since it emitted, so allow for any direction.
                var around = path.Follow(place.Translation, now, lifetime.Farthest);
                reach = new(around.Center, around.Size + new Vector3(reach.Size.Length()));
            }
            float fall = gravity * lifetime.Farthest * lifetime.Farthest / 2;
            float picture = size.Farthest * Life.LargestSize * MathF.Sqrt(2);
            return new(reach.Center - new Vector3(0, fall / 2, 0), reach.Size + new Vector3(picture, picture + Math.Abs(fall), picture));
        }
    }

    /// <summary>Hot: bench/ParticleBench watches it with 10,000 particles in 50 systems.</summary>
    internal override void Write(QuadBatch quads, Camera camera)
    {
        Emit();
        var items = particles.Items;
        if (items.IsEmpty) return;

        var room = quads.Take(items.Length);
        var places = room.Places;
        var uvs = room.Uvs;
        var colors = room.Colors;
        var view = camera.View;
        Vector3 right = new(view.M11, view.M21, view.M31), up = new(view.M12, view.M22, view.M32), fall = new(0, -gravity / 2, 0);
        var toWorld = inWorld ? Matrix4x4.Identity : Transform.LocalToWorld;
        bool isTurned = angle != default || spin != default;
        bool isSheet = columns > 1 || rows > 1;
        var moments = Life.Moments;
        int count = 0;
        foreach (ref readonly var particle in items)
        {
            float age = (float)(now - particle.Born), part = age / particle.Lifetime;
            if (part is not (>= 0 and < 1)) continue;
            float step = part * LifeTable.Steps;
            ref readonly var moment = ref moments[(int)step];
            ref readonly var next = ref moments[(int)step + 1];
            step -= (int)step;

            float way = particle.Lifetime * (moment.Way + (next.Way - moment.Way) * step);
            var place = Vector3.Transform(particle.Place + particle.Speed * way, toWorld) + fall * (age * age);
            float half = particle.Size * (moment.Size + (next.Size - moment.Size) * step) / 2;
            Vector3 x = right * half, y = up * half;
            if (isTurned)
            {
                var (sine, cosine) = MathF.SinCos(particle.Angle + particle.Spin * age);
                (x, y) = (x * cosine + y * sine, y * cosine - x * sine);
            }
            Vector3 rising = x + y, falling = x - y;
            places[count] = new(place - rising, place - falling, place + rising, place + falling);
            var color = particle.Color * moment.Color;
            colors[count] = new(color, color, color, color);
            uvs[count++] = isSheet ? PictureAt(part) : wholePicture;
        }
        quads.Keep(count);
    }

    static readonly Corners<Vector2> wholePicture = new(Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX);

    Corners<Vector2> PictureAt(float part)
    {
        int across = Math.Clamp(columns, 1, MostPictures), down = Math.Clamp(rows, 1, MostPictures), count = across * down;
        int picture = (int)(part * Math.Abs(rounds) * count) % count;
        var size = new Vector2(1f / across, 1f / down);
        var corner = new Vector2(picture % across, down - 1 - picture / across) * size;
        return new(corner, corner + new Vector2(0, size.Y), corner + size, corner + new Vector2(size.X, 0));
    }
}
