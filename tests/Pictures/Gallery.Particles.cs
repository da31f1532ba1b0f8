/*
 * Builds two particle scenes and draws their textures in code. Fire and Petals place a camera and
 * scenery, then get their emitters from AddSystem, which aims them upwards, and set rates, ranges
 * and curves on the result. Flame, Smoke, TumblingPetal and MistyHills are pixel functions handed
 * to Draw: they take x and y as parts of the picture's width and height, with y growing upwards,
 * and return one colour. Advance comes after the settings, so that the time it skips is simulated
 * with them. The fireflies move through Circling, which Fire adds to small spheres and which sets
 * their place at each update.
 */
using System.Numerics;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    static readonly Color night = new(0.07f, 0.08f, 0.14f);

    /// <summary>A camp fire at night: particle flames, embers and smoke, and fireflies with trails.</summary>
    static void Fire()
    {
        var camera = AddCamera(new(0, 1.7f, -5.2f), new(8, 0, 0), night);
        camera.FieldOfView = 45;
        AddSun(new(50, -30, 0), new(0.45f, 0.55f, 0.9f), 0.25f);
        // Fog and background share one colour, so the ground melts into the night instead of
        // ending at a visible edge.
        RenderSettings.FogColor = night;
        RenderSettings.FogStart = 5;
        RenderSettings.FogEnd = 16;
        Add(Mesh.CreatePlane(), Paint("Lit", new(0.20f, 0.21f, 0.22f)), Vector3.Zero, new(4, 1, 4));
        var glow = Paint("Additive", new(1, 0.42f, 0.12f, 0.5f), SoftSpot());
        // The glow lies 0.01 above the ground, because at the same height the two surfaces would
        // fight in the depth test.
        Add(Mesh.CreateQuad(), glow, new(0, 0.01f, 0), new(6.5f), new(90, 0, 0));
        Add(Mesh.CreateQuad(), Paint("Additive", new(1, 0.40f, 0.12f, 0.34f), glow.MainTexture), new(0, 1.3f, -1), new(3.6f, 2.6f, 1));

        var stone = Paint("Lit", new(0.62f, 0.50f, 0.42f));
        for (int i = 0; i < 11; i++)
        {
            // Dividing by 11, the number of stones, spaces them evenly: the last stops one step
            // short of the full turn, so it does not land on the first.
            float around = i / 11f * MathF.Tau;
            Add(Mesh.CreateSphere(), stone, new(MathF.Cos(around) * 0.78f, 0.08f, MathF.Sin(around) * 0.78f), new(0.34f, 0.26f, 0.3f), new(0, i * 40, 0));
        }
        var wood = Paint("Lit", new(0.30f, 0.19f, 0.13f));
        // A log looks the same after half a turn, so five steps of 36 degrees spread them evenly
        // over 180. The pitch alternates between -8 and 8 degrees, which keeps the crossing logs
        // from lying in one plane.
        for (int i = 0; i < 5; i++) Add(Mesh.CreateCube(), wood, new(0, 0.2f, 0), new(0.13f, 0.13f, 1.15f), new(i % 2 * 16 - 8, i * 36, 0));

        var flame = Draw(128, Flame);
        var smoke = Draw(64, Smoke);
        var flames = AddSystem("Flames", Paint("Additive", Color.White, flame), new(0, 0.2f, 0));
        flames.EmissionRate = 46;
        flames.Lifetimes = new(0.55f, 1.15f);
        flames.Speeds = new(0.9f, 1.7f);
        flames.Sizes = new(0.55f, 0.95f);
        flames.Radius = 0.26f;
        flames.ConeAngle = 9;
        flames.Angles = new(-18, 18);
        flames.Spins = new(-35, 35);
        flames.SizeOverLife = Curve.Through((0, 0.5f), (0.25f, 1), (1, 0.2f));
        // The first and last keys have alpha 0, so a flame fades in and out instead of popping.
        // The colour comes from here, as the texture is plain white and varies in alpha alone.
        flames.ColorOverLife = [new(0, new(1, 0.85f, 0.5f, 0)), new(0.12f, new(1, 0.62f, 0.24f, 0.6f)),
            new(0.5f, new(1, 0.32f, 0.08f, 0.55f)), new(1, new(0.7f, 0.08f, 0.03f, 0))];

        var embers = AddSystem("Embers", Paint("Additive", Color.White, SoftSpot()), new(0, 0.4f, 0));
        embers.EmissionRate = 14;
        embers.Lifetimes = new(1.2f, 2.8f);
        embers.Speeds = new(0.8f, 1.9f);
        embers.Sizes = new(0.025f, 0.06f);
        embers.Radius = 0.3f;
        embers.ConeAngle = 24;
        embers.Gravity = -0.15f;
        embers.InWorld = true;
        embers.ColorOverLife = [new(0, new(1, 0.8f, 0.4f)), new(0.6f, new(1, 0.45f, 0.12f)), new(1, new(0.8f, 0.1f, 0.02f, 0))];

        var fumes = AddSystem("Smoke", Paint("Sprite", new(0.34f, 0.34f, 0.42f), smoke), new(0, 1.1f, 0.2f));
        fumes.EmissionRate = 7;
        fumes.Lifetimes = new(2.6f, 4);
        fumes.Speeds = new(0.5f, 0.8f);
        fumes.Sizes = new(0.9f, 1.4f);
        fumes.Radius = 0.15f;
        fumes.ConeAngle = 10;
        fumes.Angles = new(0, 360);
        fumes.Spins = new(-20, 20);
        fumes.SharedMaterial!.RenderQueue = 2999;   // behind the flames
        fumes.SizeOverLife = Curve.Through((0, 0.4f), (1, 1.6f));
        fumes.ColorOverLife = [new(0, new(1, 1, 1, 0)), new(0.25f, new(1, 1, 1, 0.16f)), new(1, new(1, 1, 1, 0))];
        // The scene should start with a fire that already burns. The 4 matches the longest
        // lifetime above, that of the smoke, so the plume has had time to fill.
        foreach (var system in new[] { flames, embers, fumes }) system.Advance(4);

        for (int i = 0; i < 3; i++)
        {
            var fly = Add(Mesh.CreateSphere(), Paint("Unlit", new(1, 0.95f, 0.6f)), Vector3.Zero, new(0.035f));
            // Phase gives the three flies the values 0, 1 and 2. With equal phases they would sit
            // on top of each other, as Circling derives start, speed and orbit width from it.
            fly.Add<Circling>().Middle = new(0, 1.5f, 0);
            fly.Get<Circling>()!.Phase = i;
            var trail = fly.Add<TrailRenderer>();
            trail.SharedMaterial = Paint("Additive", Color.White);
            trail.Duration = 1.1f;
            trail.StartWidth = 0.03f;
            trail.PointDistance = 0.04f;
            trail.StartColor = new(1, 0.85f, 0.4f, 0.9f);
            trail.EndColor = new(0.5f, 0.9f, 0.3f, 0);
        }
    }

    /// <summary>Petals that tumble down before hills in the mist, some near and some far.</summary>
    static void Petals()
    {
        AddCamera(new(0, 2, -7), new(0, 0, 0), new(0.80f, 0.87f, 0.90f)).FieldOfView = 45;
        Add(Mesh.CreateQuad(), Paint("Unlit", Color.White, Draw(1024, MistyHills)), new(0, 2, 30), new(62, 35, 1));
        var sheet = Draw(512, TumblingPetal);
        (float Depth, float Size, int Rate)[] veils = [(9, 0.16f, 60), (3, 0.17f, 22), (-3, 0.18f, 5)];
        // The camera stands at z = -7, so the veils are 16, 10 and 4 away. The sizes are nearly
        // equal and perspective makes the near petals large; the rate drops with the distance,
        // because a near veil needs few petals to fill the view.
        foreach (var (depth, size, rate) in veils)
        {
            var petals = AddSystem("Petals", Paint("Sprite", Color.White, sheet), new(2, 7.5f, depth));
            // Replaces the upward aim set by AddSystem, so the petals leave downwards. The turn of
            // 14 degrees that follows is about the world's vertical axis: it leaves the fall
            // straight and sets the wide box askew to the view.
            petals.Transform.EulerAngles = new(90, 0, 0);
            petals.Transform.Rotate(new(0, 14, 0), Space.World);
            petals.Shape = EmitterShape.Box;
            petals.Box = new(22, 4, 1);
            // The rates differ, so they also serve as three different fixed seeds. The seed must
            // be set before Advance makes the first petals.
            petals.Seed = rate;
            petals.EmissionRate = rate;
            petals.Lifetimes = new(9, 12);
            petals.Speeds = new(0.7f, 1.2f);
            petals.Sizes = new(size, size * 1.7f);
            petals.Angles = new(0, 360);
            petals.Spins = new(-50, 50);
            petals.Colors = new(new(1, 0.96f, 0.97f), new(1, 0.76f, 0.83f));
            petals.SheetColumns = 4;
            petals.SheetRows = 4;
            // The sheet holds one full tumble, so a petal turns over eight times in its life: with
            // lifetimes of 9 to 12, once in about 1.1 to 1.5 seconds.
            petals.SheetCycles = 8;
            petals.ColorOverLife = [new(0, new(1, 1, 1, 0)), new(0.06f, Color.White), new(0.9f, Color.White), new(1, new(1, 1, 1, 0))];
            // Longer than the longest lifetime of 12, so the first petals have already gone and
            // the fall is in its steady state.
            petals.Advance(20);
        }
    }

    /// <summary>Three ridges, each paler than the one before it, below a low sun.</summary>
    static Color MistyHills(float x, float y)
    {
        var sky = Color.Lerp(new(0.99f, 0.90f, 0.82f), new(0.66f, 0.79f, 0.88f), (y - 0.3f) * 1.7f);
        // The quad is 62 by 35, a ratio of about 1.77. Stretching x by that measures distance in
        // equal units, or the sun would be an ellipse. Its centre is at x = 1.18 / 1.77, or about
        // 0.67.
        float sun = Vector2.Distance(new(x * 1.77f, y), new(1.18f, 0.60f));
        // Two ramps add up to the share of sky. The steep one jumps from 0 to 0.75 just outside
        // the radius 0.055 and makes the disc's edge; the slow one adds up to 0.25 by a distance
        // of 0.31 and makes the halo.
        var seen = Color.Lerp(new(1, 0.97f, 0.90f), sky, Math.Clamp((sun - 0.055f) * 400, 0, 0.75f) + Math.Clamp(sun * 0.8f, 0, 0.25f));
        // Runs from the farthest ridge to the nearest, with mean heights of 0.47, 0.36 and 0.25,
        // and lets each paint over what is behind it. Reversing the order would let the far ridges
        // cover the near ones.
        for (int ridge = 0; ridge < 3; ridge++)
        {
            float height = 0.47f - ridge * 0.11f + 0.05f * MathF.Sin(x * (7 + ridge * 3) + ridge * 2.1f)
                + 0.018f * MathF.Sin(x * 23 + ridge * 5) + 0.006f * MathF.Sin(x * 71 + ridge);
            var hill = Color.Lerp(new(0.72f, 0.78f, 0.84f), new(0.42f, 0.54f, 0.62f), ridge / 2f);
            // Mist thickens below the crest, from none at the top to 0.85 about 0.19 further down,
            // so the next crest stands out against a pale foot.
            var misty = Color.Lerp(hill, new(0.95f, 0.90f, 0.88f), Math.Clamp((height - y) * 4.5f, 0, 0.85f));
            // The factor goes from 0 to 1 within 1/700 of the height, about one and a half pixels
            // of the 1024, for a smooth outline. Elsewhere it is far outside that range, so this
            // relies on Color.Lerp to limit it.
            seen = Color.Lerp(seen, misty, (height - y) * 700 + 0.5f);
        }
        return seen;
    }

    /// <summary>
    /// Makes an emitter whose forward axis points up, with the given material. The caller sets the
    /// rest and then calls Advance.
    /// </summary>
    static ParticleSystem AddSystem(string name, Material material, Vector3 position)
    {
        var system = new GameObject(name).Add<ParticleSystem>();
        system.Transform.Position = position;
        system.Transform.EulerAngles = new(-90, 0, 0);
        system.SharedMaterial = material;
        return system;
    }

    /// <summary>The flame texture: round at the bottom, pointed at the top, brightest near its base.</summary>
    static Color Flame(float x, float y)
    {
        // The half width grows from zero at the base until y = 0.31, where it is about 0.22, then
        // tapers to zero at the tip.
        float width = 0.30f * MathF.Pow(Math.Clamp(1 - y, 0, 1), 0.8f) * MathF.Pow(Math.Clamp(y * 3.2f, 0, 1), 0.5f);
        // Distance from a slightly swaying centre line, in half widths. The lower limit avoids
        // dividing by zero at the base and the tip, where the width is zero.
        float aside = Math.Abs(x - 0.5f - 0.05f * MathF.Sin(y * 7)) / Math.Max(width, 0.001f);
        // Sideways the flame fades out at 1 / 0.62, or 1.6 half widths. The other two factors
        // bring it to zero at the top and bottom edges, so the quad's border stays invisible.
        float near = Math.Clamp(1 - aside * 0.62f, 0, 1) * Math.Clamp((1 - y) * 1.6f, 0, 1) * Math.Clamp(y * 7, 0, 1);
        // The polynomial is a smoothstep: it keeps 0 and 1 but flattens the slope at both, which
        // hides the ends of the ramps.
        return new(1, 1, 1, near * near * (3 - 2 * near));
    }

    static Color Smoke(float x, float y)
    {
        // Doubled, the distance is 1 at the middle of an edge and more in the corners, so the puff
        // is transparent before it meets the border.
        float away = Vector2.Distance(new(x, y), new(0.5f)) * 2;
        float lumps = 0.75f + 0.25f * MathF.Sin(x * 17 + MathF.Sin(y * 11) * 2) * MathF.Sin(y * 14 + 1);
        float near = Math.Clamp(1 - away, 0, 1) * lumps;
        return new(1, 1, 1, near * near * (3 - 2 * near));
    }

    /// <summary>A 4 x 4 sprite sheet of a tumbling petal. It is slightly off centre, so that it sways as it falls.</summary>
    static Color TumblingPetal(float x, float y)
    {
        // Pictures count from the top left, but y grows upwards, so the row is turned over. For x
        // = 0.6 and y = 0.9 the column is 2 and the row 3 - 3 = 0, which gives picture 2.
        int picture = (int)(x * 4) + (3 - (int)(y * 4)) * 4;
        // Sixteen pictures make one full turn, so the last leads back to the first without a jump.
        var (sine, cosine) = MathF.SinCos(picture / 16f * MathF.Tau);
        // Maps the cell to -1 to 1 and shrinks the petal to 0.75 of it. The margin leaves room for
        // the sideways shift by the sine, so that it does not spill into the next cell.
        float across = (x * 4 % 1 * 2 - 1 - sine * 0.12f) / 0.75f, along = (y * 4 % 1 * 2 - 1) / 0.75f;
        // Bends the petal and foreshortens it by the cosine. Pictures 4 and 12 are edge on with a
        // cosine of about zero; the limit of 0.14 leaves a thin sliver there and avoids a huge
        // quotient.
        along = (along - sine * 0.5f * (across * across - 0.2f)) / Math.Max(Math.Abs(cosine), 0.14f);

        float part = (along + 1) / 2;   // from the base to the notched tip
        // Must come before the square root below, which would get a negative number outside this
        // range and yield NaN.
        if (part is <= 0 or >= 1) return new(1, 0.9f, 0.93f, 0);
        float width = 0.8f * MathF.Sqrt(part * (1 - part * part * part * part)), notch = 0.88f + Math.Abs(across) * 0.5f;
        // Positive inside both the side outline and the notched tip, negative outside. The alpha
        // ramps up over the first 0.05 of it, which smooths the edge.
        float inside = Math.Min(width - Math.Abs(across), notch - part);
        float light = (cosine > 0 ? 1 : 0.94f) - 0.06f * Math.Abs(sine);
        return new(light, light * (0.80f + 0.20f * part), light * (0.85f + 0.15f * part), Math.Clamp(inside / 0.05f, 0, 1));
    }
}

/// <summary>Orbits a point and bobs up and down, with its own phase and speed.</summary>
public sealed partial class Circling : ScriptBehaviour
{
    public Vector3 Middle;
    public float Phase;

    protected override void OnUpdate()
    {
        // Computed from the clock rather than added up per frame, so the path does not depend on
        // the frame rate. Phase 0 runs at 0.9 with a radius of 1.5; phase 2 runs at 1.16 with a
        // head start of 4.8 and a radius of 2.
        float time = Time.Now * (0.9f + Phase * 0.13f) + Phase * 2.4f;
        Transform.Position = Middle + new Vector3(MathF.Cos(time) * (1.5f + Phase * 0.25f), MathF.Sin(time * 2.3f) * 0.3f, MathF.Sin(time) * 1.1f);
    }
}
