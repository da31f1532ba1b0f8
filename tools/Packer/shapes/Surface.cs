using System.Numerics;
using EbonEngine;

namespace Packer;

/// <summary>The surface options of a mesh primitive: vertex colours, displacement and shading.</summary>
sealed class Surface
{
    Color32 bottom = new(255, 255, 255), top = new(255, 255, 255);
    float varied, rough, frequency, bend;

    /// <summary>Flat shading: one normal per triangle.</summary>
    public bool Flat { get; set; }

    /// <summary>Reads the next option if it is a surface option.</summary>
    public bool Take(ArgumentReader words)
    {
        if (words.Option("color"))
        {
            bottom = top = words.Color("the colour");
            if (words.Option("to")) top = words.Color("the upper colour");
        }
        else if (words.Option("varied")) varied = words.Number("the part");
        else if (words.Option("rough"))
        {
            rough = words.Number("the depth");
            frequency = words.Number("the bumps in a unit");
        }
        else if (words.Option("bend")) bend = words.Number("the height");
        else if (words.Option("flat")) Flat = true;
        else return false;
        return true;
    }

    /// <summary>Bends along z, as for a boat or an arched bridge, then displaces by noise. Coincident vertices stay together.</summary>
    public Vector3 Displace(Vector3 position)
    {
        position.Y += bend * position.Z * position.Z;
        if (rough == 0) return position;
        var at = position * frequency;
        var noise = new Vector3(
            ValueNoise.Fractal(new(at.Y + 31, at.Z), 1), ValueNoise.Fractal(new(at.Z + 57, at.X), 2), ValueNoise.Fractal(new(at.X + 83, at.Y), 3));
        return position + rough * (2 * noise - Vector3.One);
    }

    /// <param name="height">From 0 at the primitive's bottom to 1 at its top.</param>
    /// <param name="index">Vertices with the same index get the same random brightness.</param>
    public Color32 ColorAt(float height, int index)
    {
        float light = 1 + varied * (2 * ValueNoise.Random(index, 0, 0) - 1);
        return new(Mix(bottom.R, top.R, light), Mix(bottom.G, top.G, light), Mix(bottom.B, top.B, light), Mix(bottom.A, top.A, 1));

        byte Mix(byte low, byte high, float light) => (byte)Math.Clamp(float.Lerp(low, high, height) * light, 0, 255);
    }
}
