using System.Numerics;
using EbonEngine;

namespace Packer;

/// <summary>The transform of a mesh primitive and of its copies. Options apply in the order in which they are written.</summary>
/// <param name="variant">The mesh's index in a series; it changes the seed of every random placement.</param>
sealed class Placement(int variant)
{
    readonly List<Func<int, Matrix4x4>> steps = [];

    public int Copies { get; private set; } = 1;

    public Matrix4x4 Of(int copy) => steps.Aggregate(Matrix4x4.Identity, (place, step) => place * step(copy));

    /// <summary>Reads the next option if it is a placement option.</summary>
    public bool Take(Words words)
    {
        if (words.Option("at")) Add(Matrix4x4.CreateTranslation(words.Triple("the place")));
        else if (words.Option("turn")) Add(Matrix4x4.CreateFromQuaternion(Angles.FromEuler(words.Triple("the angles"))));
        else if (words.Option("scale")) Add(Matrix4x4.CreateScale(words.Triple("the scale")));
        else if (words.Option("around"))
        {
            Copy(words);
            int places = words.Option("of") ? words.Whole("the number of places", Copies, 1024) : Copies;
            steps.Add(copy => Matrix4x4.CreateRotationY(MathF.Tau * copy / places));
        }
        else if (words.Option("row"))
        {
            Copy(words);
            var step = words.Triple("the way to the next");
            steps.Add(copy => Matrix4x4.CreateTranslation(step * copy));
        }
        else if (words.Option("scatter"))
        {
            Copy(words);
            var (room, seed) = (words.Triple("the room"), words.Whole("the seed", 0, int.MaxValue));
            steps.Add(copy => Somewhere(room, Varied(seed), copy));
        }
        else if (words.Option("spread"))
        {
            Copy(words);
            var (room, seed) = (words.Triple("the room"), words.Whole("the seed", 0, int.MaxValue));
            steps.Add(copy => Spread(room, Varied(seed), copy));
        }
        else return false;
        return true;
    }

    int Varied(int seed) => unchecked(seed + variant * 7919);

    /// <summary>A random position in a box around the origin, with a random scale and no rotation.</summary>
    static Matrix4x4 Spread(Vector3 room, int seed, int copy)
    {
        var place = new Vector3(Hills.Random(copy, 0, seed), Hills.Random(copy, 1, seed), Hills.Random(copy, 2, seed)) - new Vector3(0.5f);
        return Matrix4x4.CreateScale(0.7f + 0.6f * Hills.Random(copy, 3, seed)) * Matrix4x4.CreateTranslation(room * place);
    }

    void Add(Matrix4x4 step) => steps.Add(_ => step);

    void Copy(Words words)
    {
        if (Copies > 1) throw words.Error("it is copied already");
        Copies = words.Whole("the number of copies", 1, 1024);
    }

    /// <summary>A random position in a cylinder that stands on the ground, with a random scale, heading and slight tilt.</summary>
    static Matrix4x4 Somewhere(Vector3 room, int seed, int copy)
    {
        var (distance, turn) = (MathF.Sqrt(Chance(0)), Chance(1) * MathF.Tau);
        var place = new Vector3(distance * MathF.Cos(turn) / 2, Chance(2), distance * MathF.Sin(turn) / 2);
        return Matrix4x4.CreateScale(0.7f + 0.6f * Chance(3)) * Matrix4x4.CreateRotationX(0.3f * (Chance(4) - 0.5f))
            * Matrix4x4.CreateRotationY(Chance(5) * MathF.Tau) * Matrix4x4.CreateTranslation(room * place);

        float Chance(int draw) => Hills.Random(copy, draw, seed);
    }
}
