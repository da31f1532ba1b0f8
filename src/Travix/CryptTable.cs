namespace Travix;

/// <summary>The table used by the cipher and the string hash: 5 groups of 256 words, generated on first use. Thread-safe.</summary>
public static class CryptTable
{
    const int GroupSize = 256;
    const int Groups = 5;

    static readonly uint[] words = Generate();

    public static ReadOnlySpan<uint> Words => words;

    /// <summary>The last group, which the cipher draws from.</summary>
    internal static ReadOnlySpan<uint> BlockKeys => words.AsSpan(4 * GroupSize, GroupSize);

    /// <summary>
    /// The 32-bit hash of a string. Types 0, 1 and 2 are the three hashes of a path. Case and separators are significant. Throws
    /// for a character whose index is beyond the table.
    /// </summary>
    public static uint HashString(uint type, ReadOnlySpan<char> text)
    {
        uint hash = 0x7FED7FED, sum = 0xEEEEEEEE;
        foreach (char c in text)
        {
            ulong index = (ulong)type * GroupSize + c;
            if (index >= (uint)words.Length)
                throw new ArgumentOutOfRangeException(nameof(text), $"the character U+{(int)c:X4} has no hash of type {type}");
            hash = words[index] ^ (hash + sum);
            sum = c + hash + sum + (sum << 5) + 3;
        }
        return hash;
    }

    static uint[] Generate()
    {
        uint[] table = new uint[Groups * GroupSize];
        uint seed = 0x00100001u;
        for (int index = 0; index < GroupSize; index++)
            for (int group = 0; group < Groups; group++)
                table[group * GroupSize + index] = (Next(ref seed) << 16) | Next(ref seed);
        return table;

        static uint Next(ref uint seed) => (seed = (seed * 125 + 3) % 0x2AAAAB) & 0xFFFF;
    }
}
