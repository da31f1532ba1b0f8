using EbonEngine;

namespace Packer;

/// <summary>
/// Synthesizes a sound from a recipe: one tone or noise burst per line, each with its length in seconds. Each rises to its volume and
/// then decays exponentially, like a plucked string.
/// </summary>
static class SoundRecipe
{
    const int Rate = 22050;
    const float Longest = 60, Attack = 0.004f;

    /// <summary>Returns a 16-bit mono WAV file.</summary>
    public static byte[] Mix(SourceLine recipe, Palette palette)
    {
        var samples = new List<float>();
        foreach (var line in recipe.Children) Add(line, new ArgumentReader(line, palette), samples);
        return samples.Count > 0 ? Wave(samples) : throw recipe.Error("the sound has no tone");
    }

    static void Add(SourceLine line, ArgumentReader words, List<float> samples)
    {
        if (line.Key is not ("tone" or "noise")) throw line.Error($"a sound has no '{line.Key}': tone, noise");
        float pitch = line.Key == "tone" ? words.Number("the pitch") : 0, length = words.Number("the length");
        float last = pitch;
        float volume = 0.5f;
        float start = 0f;
        float rise = Attack;
        while (words.More)
            if (words.Option("to")) last = words.Number("the last pitch");
            else if (words.Option("volume")) volume = words.Number("the volume");
            else if (words.Option("rise")) rise = Math.Max(Attack, words.Number("the time"));
            else if (words.Option("after")) start = words.Number("the start");
            else words.End();
        if (length <= 0 || start < 0 || start + length > Longest) throw line.Error($"a sound lasts at most {Longest} seconds");
        rise = Math.Min(rise, 0.9f * length); // without a fade at its end, a sound clicks

        int first = (int)(start * Rate);
        int count = (int)(length * Rate);
        while (samples.Count < first + count) samples.Add(0);
        uint random = 0x9E3779B9;
        float phase = 0, soft = 0;
        for (int i = 0; i < count; i++)
        {
            float at = (float)i / count, seconds = (float)i / Rate;
            float decay = Math.Max(0, seconds - rise) / (length - rise);
            float loudness = volume * Math.Min(1, seconds / rise) * MathF.Exp(-5 * decay) * (1 - decay);
            phase += float.Lerp(pitch, last, at) / Rate;
            random = random * 1664525 + 1013904223;
            soft += ((random >> 8) / (float)(1 << 23) - 1 - soft) * 0.4f;
            // A little of the octave above keeps a tone from sounding like a test signal.
            samples[first + i] += loudness * (line.Key == "noise" ? soft : 0.8f * float.SinPi(2 * phase) + 0.2f * float.SinPi(4 * phase));
        }
    }

    static byte[] Wave(List<float> samples) =>
        WaveFile.Encode([.. samples.Select(static s => (short)Math.Clamp(s * short.MaxValue, short.MinValue, short.MaxValue))], Rate);
}
