namespace Client.Core;

/// <summary>
/// Obfuscates resource file names: each letter is rotated within its alphabet by 1 to 25 places, taken from a random number
/// generator seeded with the key. Other characters are unchanged.
/// </summary>
public static class ROTEncrypt
{
    public static string Encode(string text) => TextEncrypt.Enabled ? Do(text, (int)TextEncrypt.Key, 1) : text;
    public static string Decode(string text) => TextEncrypt.Enabled ? Do(text, (int)TextEncrypt.Key, -1) : text;

    /// <param name="v">1 encodes, -1 decodes.</param>
    public static string Do(string text, int key, int v)
    {
        var random = new Generator(key);
        return string.Create(text.Length, (text, random, v), static (rotated, from) =>
        {
            for (int i = 0; i < rotated.Length; i++)
            {
                char c = from.text[i];
                int first = c is >= 'A' and <= 'Z' ? 'A' : c is >= 'a' and <= 'z' ? 'a' : 0;
                rotated[i] = first == 0 ? c : (char)(first + (c - first + 26 + from.v * from.random.Next(1, 26)) % 26);
            }
        });
    }

    /// <summary>
    /// Knuth's subtractive generator. A seeded System.Random is similar but gives a different sequence, because its second index
    /// starts at another position.
    /// </summary>
    sealed class Generator
    {
        readonly int[] seeds = new int[56];
        int next, nextPair = 31;

        public Generator(int seed)
        {
            int mj = 161803398 - (seed < 0 ? -seed : seed), mk = 1;   // Math.Abs would throw for the lowest int
            seeds[55] = mj;
            for (int i = 1; i < 55; i++)
            {
                int place = 21 * i % 55;
                seeds[place] = mk;
                mk = Positive(mj - mk);
                mj = seeds[place];
            }
            for (int round = 0; round < 4; round++)
                for (int i = 1; i < 56; i++)
                    seeds[i] = Positive(seeds[i] - seeds[1 + (i + 30) % 55]);
        }

        public int Next(int from, int below) => below - from < 2 ? from : from + (int)(Sample() * (below - from));

        double Sample()
        {
            next = next == 55 ? 1 : next + 1;
            nextPair = nextPair == 55 ? 1 : nextPair + 1;
            return (seeds[next] = Positive(seeds[next] - seeds[nextPair])) * (1.0 / int.MaxValue);
        }

        static int Positive(int value) => value < 0 ? value + int.MaxValue : value;
    }
}
