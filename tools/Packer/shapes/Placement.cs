using System.Numerics;
using EbonEngine;

namespace Packer;

/// <summary>The transform of a mesh primitive and of its copies. Options apply in the order in which they are written.</summary>
/// <param name="variant">The mesh's index in a series; it changes the seed of every random placement.</param>
sealed class Placement(int variant)
{
    readonly List<Func<int, Matrix4x4>> steps = [];

    public int Copies { get; private set; } = 1;

    public Matrix4x4 Of(int copy) => steps.Aggregate(Matrix4x4.Identity, (transform, step) => transform * step(copy));

    /// <summary>Reads the next option if it is a placement option.</summary>
    public bool Take(ArgumentReader words)
    {
        if (words.Option("at")) Add(Matrix4x4.CreateTranslation(words.Triple("the place")));
        else if (words.Option("turn")) Add(Matrix4x4.CreateFromQuaternion(Angles.FromEuler(words.Triple("the angles"))));
        else if (words.Option("scale")) Add(Matrix4x4.CreateScale(words.Triple("the scale")));
        else if (words.Option("around"))
        {
            Copy(words);
            int slots = words.Option("of") ? words.Integer("the number of places", Copies, 1024) : Copies;
            steps.Add(copy => Matrix4x4.CreateRotationY(MathF.Tau * copy / slots));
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
            var volume = words.Triple("the room");
            int seed = words.Integer("the seed", 0, int.MaxValue);
            steps.Add(copy => Scatter(volume, Varied(seed), copy));
        }
        else if (words.Option("spread"))
        {
            Copy(words);
            var volume = words.Triple("the room");
            int seed = words.Integer("the seed", 0, int.MaxValue);
            steps.Add(copy => Spread(volume, Varied(seed), copy));
        }
        else return false;
        return true;
    }

    int Varied(int seed) => unchecked(seed + variant * 7919);

    /// <summary>A random position in a box around the origin, with a random scale and no rotation.</summary>
    static Matrix4x4 Spread(Vector3 volume, int seed, int copy)
    {
        var position = new Vector3(ValueNoise.Random(copy, 0, seed), ValueNoise.Random(copy, 1, seed), ValueNoise.Random(copy, 2, seed)) - new Vector3(0.5f);
        return Matrix4x4.CreateScale(0.7f + 0.6f * ValueNoise.Random(copy, 3, seed)) * Matrix4x4.CreateTranslation(volume * position);
    }

    void Add(Matrix4x4 step) => steps.Add(_ => step);

    void Copy(ArgumentReader words)
    {
        if (Copies > 1) throw words.Error("it is copied already");
        Copies = words.Integer("the number of copies", 1, 1024);
    }

    /// <summary>A random position in a cylinder that stands on the ground, with a random scale, heading and slight tilt.</summary>
    static Matrix4x4 Scatter(Vector3 volume, int seed, int copy)
    {
        float distance = MathF.Sqrt(Random(0));
        float turn = Random(1) * MathF.Tau;
        var position = new Vector3(distance * MathF.Cos(turn) / 2, Random(2), distance * MathF.Sin(turn) / 2);
        return Matrix4x4.CreateScale(0.7f + 0.6f * Random(3)) * Matrix4x4.CreateRotationX(0.3f * (Random(4) - 0.5f))
            * Matrix4x4.CreateRotationY(Random(5) * MathF.Tau) * Matrix4x4.CreateTranslation(volume * position);

        float Random(int draw) => ValueNoise.Random(copy, draw, seed);
    }
}
