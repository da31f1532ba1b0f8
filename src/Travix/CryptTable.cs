namespace Travix;

/// <summary>
/// The generated table of 5 groups of 256 words behind the cipher and the string hash.
/// It is made once, before its first use, on whichever thread comes first.
/// </summary>
public static class CryptTable
{
    const int GroupSize = 256;
    const int Groups = 5;

    static readonly uint[] words = Generate();

    public static ReadOnlySpan<uint> Words => words;

    /// <summary>The last group, which the cipher draws from.</summary>
    internal static ReadOnlySpan<uint> BlockKeys => words.AsSpan(4 * GroupSize, GroupSize);

    /// <summary>
    /// The 32-bit hash of a text. Types 0, 1 and 2 are the three hashes of a path.
    /// Case and separators count; a character that the type's part of the table does not reach is an error.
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
